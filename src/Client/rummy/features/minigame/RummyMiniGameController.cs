using System.Collections;
using cardGames;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using Engine;
using rummy.comm;
using rummy.views;
using Velmora.Bits.Minigame;
using Velmora.Bits.SharedAssets;
using Velmora.Bits.VelmoraRestNetworking;

namespace rummy.controllers;

/// <summary>Connects the game to the framework's mini-game: fetches its plan for the lobby's button, and opens it for everybody who asks.</summary>
public sealed class RummyMiniGameController : Component
{
    private int playerId;
    private int? endedPlan;

    /// <summary>How often the plan that has ended here has been reported as ended.</summary>
    private int endings;

    /// <summary>How often the question for the plan, or for the player's progress in it, has been lost since both were answered.</summary>
    private int losses;
    private Engine.Timer? nextPlan;
    private Routine? wish;

    public static RummyMiniGameController Instance => Singles.Get<RummyMiniGameController>();

    /// <summary>The level from which the mini-game and its gems are shown.</summary>
    public int minLevel => LocalDataController.instance.GetSettingAsInt("MiniGameMinLevel", 14);

    /// <summary>True while the player waits for the game to open.</summary>
    public bool IsOnItsWay => wish is { IsRunning: true };

    /// <summary>The player before had a plan, and it isn't known yet whether this one has.</summary>
    public bool IsAwaitingPlan { get; private set; }

    private static MiniGamesController Game => MiniGamesController.Instance;

    private static MiniGameModel Model => MiniGameModel.Instance;

    private static int Level => ModelManager.Instance.GetUser()?.GetLevel() ?? 0;

    /// <summary>Starts the framework's controller, or hands it the addresses of a new login. The footer calls it on every refresh.</summary>
    public void Initialize()
    {
        var features = CommManagerJava.Instance.Rest_Client.APIServerUrl;
        var login = CardGamesCommManager.Instance.Rest_Client.APIServerUrl;
        if (MiniGamesController.IsInitialized)
        {
            Game.Renew(features, login);
            return;
        }
        MiniGamesController.Initialize(GameAdapter.Instance, useSocket: false, features, login);
        ((MiniGameRestImpl)Game.Comms).RestClient.DuplicateLoginCallback = EndWithLogin;
    }

    /// <summary>Another player must not see what the one before him had.</summary>
    public void TakePlayer(int id)
    {
        if (playerId == id)
            return;
        playerId = id;
        IsAwaitingPlan = Model.ActivePlan != null;
        Model.Clear();
    }

    public async void CheckMiniGameUnlocked()
    {
        if (Level < minLevel)
        {
            WaitForLevel(true);
            LobbyFooterView.Instance?.MiniGameButtonLocked();
            return;
        }
        await InitializeMiniGame();
        if (LobbyFooterView.Instance is not { } footer)
            return;
        footer.MiniGameButtonUpdate();
        footer.SetFooterWidth();
        footer.SetAlbumSiblingIndex();
        // A login doesn't wait for the plan, without which there is nothing to point at.
        if (!LobbyController.Instance.IsLoggingIn)
            LobbyController.Instance.ShowMiniGameLobbyFTUE();
    }

    /// <summary>
    /// Opens the game when the player has closed all that lies over the lobby, such as a store. Without a plan there is nothing to open, and
    /// a game that lies below a late prize comes back by itself.
    /// </summary>
    public void OpenMiniGame()
    {
        if (Model.ActivePlan != null && !IsOnItsWay && Game.MiniGamePopupRef == null)
            wish = Run(OpenInFreeLobby());
    }

    /// <summary>Opens the game with its rules. Without a plan there is nothing to open.</summary>
    public async void OpenMiniGameInfo()
    {
        if (Model.ActivePlan == null)
            return;
        if (Game.IsExpired())
            await InitializeMiniGame();
        else
            AskForProgress(openPopup: false);
        await Game.OpenMiniGameInfo(Model, showLoadingPopup: true, VelmoraPopupAddMode.AddToQueueEnd);
    }

    protected override void OnCreated()
    {
        Singles.First(this);
        var settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
        Model.onRefreshModel += StoreGems;
        Model.onExpiration += FetchNextPlan;
        CardGamesCommManager.Instance.OnLoginTokenChanged += token => VelmoraRestClient.LoginToken = token;
        AtEnd(() => settings.RemoveRemoteSettingsLoadedListener(ReadSettings));
    }

    private static void ReadSettings() => Model.minRecordStage = LocalDataController.instance.GetSettingAsInt("MiniGame_MinRecordStage", 6) - 2;

    /// <summary>The lobby's header shows them before any plan has been loaded.</summary>
    private static void StoreGems()
    {
        if (Model.ActivePlan != null)
            ServerPlayerStateController.Instance.Set("GemsBalance", (float)Model.SecondaryItemCurrency.balance);
    }

    /// <summary>Whatever is still to be asked would only be refused again.</summary>
    private static void EndWithLogin()
    {
        VelmoraRestClient.InvalidateLoginToken();
        CardGamesCommManager.Instance.Rest_Client.ReportDuplicateLogin();
    }

    private static void AskForProgress(bool openPopup) =>
        Game.SendMiniGameGetUserPlanProgressCommand(Model.Plan, openPopup, VelmoraPopupAddMode.AddToQueueEnd);

    private static IEnumerator OpenInFreeLobby()
    {
        var timing = PopupTiming.Instance;
        yield return Wait.Until(() => timing.IsLobbyFree || timing.IsPlayerOccupied);
        if (timing.IsPlayerOccupied)
            yield break;
        AskForProgress(openPopup: true);
        // The player's progress takes a moment. If he has chosen a table by then, say, the game must not open over the search.
        yield return Wait.While(() => timing.IsLobbyFree && Game.IsWishedFor);
        Game.DropWish();
    }

    private async Task InitializeMiniGame()
    {
        // The lobby can be there before anybody has logged in, and when another device has taken the player's place.
        if (VelmoraRestClient.LoginToken is null or "" or RestEnvelope.InvalidToken)
            return;
        var asker = playerId;
        var hasPlan = await Game.SendMiniGameGetActivePlansCommand();
        IsAwaitingPlan &= asker != playerId;
        FetchProgress(hasPlan);
    }

    /// <summary>Without the tickets and gems that it tells, the lobby's button would not show that the player can play.</summary>
    private async void FetchProgress(bool hasPlan)
    {
        var hasProgress = Model.Plan == MiniGameModel.PlanType.None || await Game.Comms.GetUserPlanProgress(Model.Plan);
        if (hasPlan && hasProgress)
            losses = 0;
        else
            FetchPlanIn(GrowingPause.After(++losses));
    }

    /// <summary>The server may still give the plan that has ended by this clock. Its progress then reports the end again, and so leads back here.</summary>
    private void FetchNextPlan()
    {
        endings = endedPlan == Model.ActivePlan ? endings + 1 : 1;
        endedPlan = Model.ActivePlan;
        FetchPlanIn(GrowingPause.After(endings));
    }

    private void FetchPlanIn(double pause)
    {
        nextPlan?.Cancel();
        nextPlan = Delay(pause, CheckMiniGameUnlocked, Clock.Real);
    }

    private void WaitForLevel(bool isWaiting)
    {
        var parser = RummyCommManager.Instance.GetRummyModelParser();
        parser.LevelUp -= HandleLevelUp;
        if (isWaiting)
            parser.LevelUp += HandleLevelUp;
    }

    private async void HandleLevelUp(int newLevel)
    {
        if (newLevel < minLevel)
            return;
        WaitForLevel(false);
        await InitializeMiniGame();
    }
}
