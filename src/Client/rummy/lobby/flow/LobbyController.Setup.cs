using System.Text.Json.Nodes;
using cardGames;
using cardGames.comm;
using cardGames.piggy.controllers;
using cardGames.quests;
using cardGames.views;
using common;
using common.comm;
using common.controllers;
using common.controllers.purchase;
using common.ims;
using common.models;
using common.utils;
using rummy.comm;
using rummy.models;
using rummy.views;
using sideGames;

namespace rummy.controllers;

/// <summary>From the login's answer to the end of the welcome overlay.</summary>
public sealed partial class LobbyController
{
    private const string LocalNotificationsExperiment = "34";
    private const int LOCAL_NOTIFIACTION_EXPERIMENT_ID = 2;
    private const int DefaultFirstGameExperiment = 11;

    /// <summary>In the frames after the login's answer open the banners and the cashier. To fill the lobby takes as long, so it waits for them.</summary>
    private const int FramesUntilLobby = 9;

    private int lastPlayer;

    /// <summary>Asks for the piggy bank and the quests in one batch. The lobby opens without waiting for the answer.</summary>
    public void MetaDataMultiRequest(bool welcomeOverlay)
    {
        UpdateHeader();
        var services = CommManagerJava.Instance;
        RequestSignature[] batch = [services.GetPiggy(completed: null, shouldSendRequest: false), services.GetQuests(completed: null, shouldSendRequest: false)];
        PiggyController.Instance.LockResetPiggyOnChangeUser();
        if (welcomeOverlay && m_welcome_overlay != null)
            m_welcome_overlay.UpdateProgress(1, InThisChain(HideWelcomeOverlay));
        else
            HideWelcomeOverlay();
        var take = InThisChain<(bool Success, JsonNode? Answer)>(outcome => TakeMetaData(outcome.Success, outcome.Answer));
        services.MultiRequest(batch, (success, answer) => take((success, answer)));
        NewTopicalsController.instance.InitializeTopical();
    }

    private void PostLoginSetup(LoginResult login, Action? finish)
    {
        var user = (RummyUser)login.User;
        PopupTiming.Instance.ForgetDebts();
        if (lastPlayer != user.GetID())
            TakeAwayPrizes();
        lastPlayer = user.GetID();
        // Whoever has left before he was told what a new level opens is told now, by the level that was noted then.
        if (State.GetLastLevelBeforePopups() == 0)
            State.SaveCurrentLevelForTableUnlock(user.GetLevel());
        Reach(.9f, funnelStep: 19);
        if (RummyStateController.Instance.GetLastTabTitle() is not ("fast" or "regular"))
            RummyStateController.Instance.SetLastTabTitle("regular");
        LoginStorage.Store(login);
        // Now, because after a sign-in in the lobby the player can sit down before the hybrid login's answer comes.
        Store.LastGameID = login.Common.ReconnectData?.GameId;
        Store.LastTableID = login.Common.ReconnectData?.TableID;
        Track(20);
        LoginStorage.CompleteAvatar(user);
        RummySoundsController.Instance.AdjustMusicAndSFX();
        Track(21);
        LobbyLeftPanelView.m_hourlyBonusTaken = login.Common.Bonuses.Find(bonus => bonus.Type == Bonus.BonusTypes.Hourly) is { IsEntitled: true };
        if (Facebook.IsLoggedIn())
            RequestFriends();
        StartOutsideServices(user);
        SideGamesController.Instance.InitSideGames(isFinal => Header?.UpdateCoinsWithoutComet(isFinal));
        Host.Raise(OnLogin);
        PrepareFeatures();
        finish?.Invoke();
        InvokingUtils.InvokeActionWithDelay(inFrames: true, FramesUntilLobby, InThisChain(() => OpenLobby(login.Common.ReconnectData)), this);
    }

    /// <summary>What still shows or offers a prize belongs to the player before.</summary>
    private static void TakeAwayPrizes()
    {
        if (OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>() is { } prize)
            OverlaysManager.Instance.HideOverlay(prize);
        Popups.RemovePopupsOfTypes(typeof(IPrizePopup));
    }

    private void OpenLobby(ReconnectData? runningGame)
    {
        SendHybridLogin(runningGame);
        if (Store.DailyMissionChallenges.Exists(challenge => challenge is { IsSuper: true, Status: MissionController.ChallengeStatus.Locked }))
            ServerPlayerStateController.Instance.Set("SUPER_MISSION_UNLOCKED", 0);
        if (IsLobbyScene)
            ShowLobby();
        ApplyExperiments();
    }

    /// <summary>Adverts, push messages, analytics, attribution and purchases all belong to one user.</summary>
    private static void StartOutsideServices(RummyUser user)
    {
        var adverts = VideoAdController.Instance;
        adverts.isAgentInitialized = false;
        adverts.InitAgentForRewardedVideo(user);
        adverts.InitInterstitials(user);
        CardGamesNotificator.Instance.SetUserTags(user);
        CardGamesNotificator.Instance.SavePushToken();
        var tracking = TrackingManager.Instance;
        tracking.SetUserProperties(user);
        tracking.StartAttribution(user.GetID(), HandleOneLinkReceived);
        tracking.InitConversionTracking(user.Total_Deposits, user.GetLevel());
        if (user.Days_From_Last_Login != 0 && TrackingManager.ReturnEvents.ElementAtOrDefault(user.Days_from_reg - 1) is { } returnEvent)
            tracking.TrackEvent(returnEvent, parameters: null);
        PurchaseController.Instance.InitPurchaser(Store.GetCashier(), CardGamesCommManager.Instance, IMSController.Instance, PurchaseController.ServerWantsInvoices);
    }

    private static void HandleOneLinkReceived(object? sender, EventArgs? args)
    {
        var token = OneLinkHandler.GetOneLinkBonusToken(sender, args);
        if (string.IsNullOrEmpty(token))
        {
            LoggerController.Error("Failed to retrieve bonus token from deep link");
            return;
        }
        LoggerController.Write("Found deep link bonus token: " + token);
        Instance.ClaimGeneralBonus(token);
    }

    private static void PrepareFeatures()
    {
        LoggerController.Instance.CheckGameCrashLog();
        MAvatarController.Instance.GetNewAvatarItemIds();
        PiggyController.Instance.ShowOrDeactivatePiggy();
        QuestsController.Instance.ClearQuestsInModelManager();
        CardGamesNotificator.Instance.SetUserMissionTags();
        DeckController.Instance.RequestOwnedDecks();
        Popups.PrepareCashierIMSPopup();
    }

    private static void ApplyExperiments()
    {
        if (GameController.Instance.experimentFTUE == 0)
        {
            GameController.Instance.experimentFTUE = DefaultFirstGameExperiment;
            TellCrashReporter("expNum", DefaultFirstGameExperiment);
        }
        if (ExperimentsManager.Instance.GetValue(LocalNotificationsExperiment) == LOCAL_NOTIFIACTION_EXPERIMENT_ID)
            LocalNotificationController.Instance.Init();
    }

    private void SendHybridLogin(ReconnectData? runningGame)
    {
        var goOn = InThisChain<bool>(isConfirmed => OnHybridLogin(isConfirmed ? null : runningGame));
        // It is refused while a tester's request is under way.
        if (((RummyCommManagerJava)CommManagerJava.Instance).SendLoginRequest(runningGame?.GameId, Read) == null)
            Read(success: false, answer: null);

        void Read(bool success, JsonNode? answer)
        {
            if (success)
                LoggerController.Write("Hybrid login request successful");
            else
                LoggerController.Error("Hybrid login request failed");
            // Only a clear no gives the game up: its stake is paid.
            goOn(!success || !answer.Has("sTr") || answer.Bool("sTr"));
        }
    }

    /// <param name="endedGame">The login has named it as running, but it is over; null if there is none.</param>
    private void OnHybridLogin(ReconnectData? endedGame)
    {
        if (endedGame != null && Store.LastGameID == endedGame.GameId)
            Store.LastGameID = Store.LastTableID = null;
        if (Store.LastGameID == null)
            RummyGameServerManager.Instance.Last_transaction_id = null;
        m_welcome_overlay?.UpdateProgress(.95f);
        MetaDataMultiRequest(welcomeOverlay: IsLoggingIn);
    }

    private void TakeMetaData(bool success, JsonNode? answer)
    {
        if (!success)
        {
            LoggerController.Error("MultiRequest failed");
            return;
        }
        foreach (var result in (answer.Member("res") as JsonArray ?? []).OfType<JsonObject>())
        {
            if (result["getPiggy"] is { } piggy)
                Host.Guard(() => TakePiggy(piggy), this, "reading the piggy bank");
            if (result["getQuests"] is { } quests)
                Host.Guard(() => TakeQuests(quests), this, "reading the quests");
        }
    }

    private static void TakePiggy(JsonNode answer)
    {
        if (answer.Text("sts") != "S")
        {
            LoggerController.Error("Error in piggy data from the multi-request command");
            return;
        }
        var piggy = PiggyController.Instance;
        if (!piggy.ShowOrDeactivatePiggy())
            return;
        if (CardGamesStateController.Instance.GetShouldShowPiggyUnlocked() && Player!.GetLevel() < piggy.MinPiggyLevel)
            piggy.LockResetPiggyOnChangeUser();
        else
            piggy.SetUserPiggy(answer);
    }

    private void TakeQuests(JsonNode answer)
    {
        if (answer.Text("sts") != "S")
        {
            LoggerController.Error("Error in GetQuests data from the multi-request command");
            return;
        }
        QuestsController.Instance.BuildQuestsModel(answer);
        Footer?.SetQuestOrTopicalButton();
    }
}
