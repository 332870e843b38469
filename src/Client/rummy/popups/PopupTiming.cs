using cardGames;
using cardGames.models;
using common;
using common.controllers;
using Engine;
using platform;
using rummy.ims;
using rummy.models;
using rummy.utils;
using rummy.views;
using sideGames;

namespace rummy.controllers;

/// <summary>
/// Finds the right moment for popups and overlays that open by themselves: one after the other, and never in the middle of something else. What has
/// just been answered to the player goes to <see cref="ShowAnswer"/>, and what can wait for a quiet lobby to <see cref="Owe"/>.
/// </summary>
public sealed class PopupTiming : Component
{
    /// <summary>Seconds of real time on the screen after which the player has seen something. A minimised window shows nothing.</summary>
    public const double SecondsToBeSeen = 1;

    /// <summary>In the order in which they came. The first one may be on the screen.</summary>
    private readonly List<Debt> debts = [];

    /// <summary>For how long the first debt has been on the screen; null while it waits.</summary>
    private double? secondsShown;

    /// <param name="ComesOnce">Nobody will ask for it again, so it stays until the player has seen it.</param>
    /// <param name="OpensAfterMatch">It needn't wait for the lobby.</param>
    private sealed record Debt(Action Show, bool ComesOnce, bool OpensAfterMatch, int? PlayerId);

    public static PopupTiming Instance => Singles.Get<PopupTiming>();

    public bool OwesNothing => debts.Count == 0;

    /// <summary>True while something may open by itself. A minimised game goes on, but nobody would see it, and a long absence takes all popups away.</summary>
    public bool IsLobbyAtRest => IsLobbyFree && !Host.IsInBackground && !RummyMiniGameController.Instance.IsOnItsWay && !RummyIMSController.Instance.IsGiftUnderWay
        && !VideoAdController.Instance.IsBusy && !PlatformWindow.IsAnyOpen;

    /// <summary>True while the player is in the lobby, nothing lies over it, and no login, load, search or way back to a match is under way.</summary>
    public bool IsLobbyFree => Lobby is { IsLobbyScene: true, IsLoggingIn: false, IsWaitingForAdmission: false }
        && !AsyncSceneLoader.Instance.IsLoading && !Popups.IsWaitingIndicationOn()
        && GameController.Instance is { IsInReconnect: false, SearchingForPlayers: false }
        && Popups.ActivePopupCount == 0 && !SideGamesController.Instance.IsMiniGameOpen()
        && OverlaysManager.Instance is { IsOverlayShown: false, IsFirstTimeOverlaySeen: false };

    /// <summary>True from the choice of a table, or of a rematch, to the end of the match, and during each login and change of scene.</summary>
    public bool IsPlayerOccupied => Lobby.IsLoggingIn || AsyncSceneLoader.Instance.IsLoading
        || GameController.Instance.SearchingForPlayers || Popups.IsPopupOfTypeGoingToBeShown<SearchingForPlayerPopup>() || EndGameController.Instance.waitingForRematch
        || RunningMatch != null;

    /// <summary>The id of the match that the player is in the middle of; null if he isn't.</summary>
    public string? RunningMatch => !Lobby.IsLobbyScene && GameController.Instance is { GameEnded: false, currentTable: { State: < RummyGameState.EndGame } table }
        ? table.Game_id
        : null;

    private bool IsEndScreenAtRest => EndGameController.Instance.HasShownAll && !IsPlayerOccupied && !Host.IsInBackground
        && Popups.ActivePopupCount == 0 && !Popups.IsWaitingIndicationOn();

    private static int? PlayerId => ModelManager.Instance.GetUser()?.GetID();

    private static LobbyController Lobby => LobbyController.Instance;

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    protected override void OnCreated()
    {
        if (!Singles.First(this))
            return;
        Host.Scenes.Loaded += OnSceneLoaded;
        AtEnd(() => Host.Scenes.Loaded -= OnSceneLoaded);
    }

    protected override void OnUpdate()
    {
        // What is still being fetched isn't on the screen either.
        if (!Host.IsInBackground && !Popups.IsWaitingIndicationOn())
            secondsShown += Host.Time.RealStep;
        PayDebts();
    }

    /// <summary>
    /// Opens what the answer to the player's own request has brought, such as a prize or a refusal. He sees it at once, or back in the lobby if he
    /// has gone on to a match since he asked. What he has opened since then stays below it and comes back.
    /// </summary>
    /// <param name="show">Opens a popup with <see cref="AddMode.ShowAndKeep"/>.</param>
    /// <param name="askedFrom">
    /// The popup from which he has asked. It gives way to the answer if it is still there, and tells whether he asked during this very match.
    /// Without it the answer never opens over a match.
    /// </param>
    public void ShowAnswer(Action show, PopupBase? askedFrom = null)
    {
        var isStillThere = askedFrom?.Match is { } match && match == RunningMatch;
        if (IsPlayerOccupied && !isStillThere)
            Owe(show, comesOnce: true);
        else
            show();
        Popups.HidePopup(askedFrom);
    }

    /// <summary>Opens something as soon as the lobby is at rest, after all that was owed before. What is owed twice opens once.</summary>
    /// <param name="show">Looks by itself whether there is still a reason to open anything.</param>
    /// <param name="comesOnce">True keeps it until the player has seen it, also over matches and logins; else the next lobby asks for it again.</param>
    /// <param name="opensAfterMatch">True lets it open on the end screen too, when that has shown everything.</param>
    public void Owe(Action show, bool comesOnce = false, bool opensAfterMatch = false)
    {
        if (!debts.Exists(debt => debt.Show == show))
            debts.Add(new(show, comesOnce, opensAfterMatch, PlayerId));
        PayDebts();
    }

    /// <summary>For the end of a visit, and for each login: another player may come.</summary>
    public void ForgetDebts()
    {
        debts.RemoveAll(debt => !debt.ComesOnce || debt.PlayerId != PlayerId);
        secondsShown = null;
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (scene.Name != GameScenes.Lobby)
            ForgetDebts();
    }

    /// <summary>Shows the first debt that opens something, and the next one when that has gone.</summary>
    private void PayDebts()
    {
        while (debts is [var next, ..])
        {
            if (secondsShown is { } seconds)
            {
                // Whoever has closed it sooner has seen it too.
                if (!IsLobbyAtRest && seconds < SecondsToBeSeen)
                    return;
                debts.RemoveAt(0);
                secondsShown = null;
                continue;
            }
            if (!IsLobbyAtRest)
            {
                if (!IsEndScreenAtRest || debts.Find(debt => debt.OpensAfterMatch) is not { } open)
                    return;
                debts.Remove(open);
                debts.Insert(0, next = open);
            }
            secondsShown = 0;
            next.Show();
        }
    }
}
