using cardGames;
using cardGames.collectibles.controllers;
using common;
using rummy.models;

namespace rummy.controllers;

/// <summary>Shows what has opened for the player since the last look, and what has ended.</summary>
public sealed partial class LobbyController
{
    private const long AlbumWithoutDate = -1;

    /// <summary>The popup about the end of the album is still owed.</summary>
    private bool m_shouldShowTimesUp;

    /// <summary>The player's level at the latest <see cref="HandleUnlockTable"/>.</summary>
    private int levelOfUnlockCheck;

    private static CardGamesStateController State => CardGamesStateController.Instance;

    /// <summary>The tables that open above one level and up to another; of those with the same stake and rules only the first.</summary>
    public static List<RummySitAndGoMatch> TablesUnlockedBetween(int oldLevel, int newLevel)
    {
        var unlocked = new List<RummySitAndGoMatch>();
        foreach (var match in RummyWorlds().SelectMany(world => world.GetSingleMatches()))
        {
            var isNew = match.Min_level > oldLevel && match.Min_level <= newLevel;
            if (isNew && !unlocked.Exists(other => other.Buy_in == match.Buy_in && VariantsMatching(other, match) && other.SubVariant == match.SubVariant))
                unlocked.Add(match);
        }
        return unlocked;
    }

    public void HandleUnlockTable()
    {
        levelOfUnlockCheck = Player?.GetLevel() ?? 0;
        var checkedLevel = State.GetLastLevelBeforePopups();
        if (checkedLevel > 0 && TablesUnlockedBetween(checkedLevel, levelOfUnlockCheck) is { Count: > 0 } tables)
            Popups.ShowTableUnlockedOverlay(tables, close_delegate: null);
        // The handler stays, and the popup manager lasts for the whole run.
        Popups.OnLastPopupClosed -= SaveLevelOfUnlockCheck;
        Popups.OnLastPopupClosed += SaveLevelOfUnlockCheck;
    }

    public void UpdateContestsLock()
    {
        if (Player is not { } user)
            return;
        var minLevel = ContestsController.Instance.Min_contests_level;
        if (user.GetLevel() < minLevel)
        {
            State.SetShouldShowContestsUnlocked();
        }
        else if (State.GetShouldShowContestsUnlocked() && State.GetLastLevelBeforePopups() < minLevel)
        {
            // The end screen shows it as one of its own phases.
            if (IsLobbyScene)
                PopupTiming.Instance.Owe(AnnounceContests, comesOnce: true);
            else
                AnnounceContests();
        }
    }

    public void ShowDailyMissionLobbyFTUE() => PopupTiming.Instance.Owe(ExplainMissions);

    public void ShowTopicalLobbyFTUE() => PopupTiming.Instance.Owe(ExplainTimedEvents);

    public void ShowMiniGameLobbyFTUE() => PopupTiming.Instance.Owe(ExplainMiniGame);

    public bool GetShouldShowTimesUp() => m_shouldShowTimesUp;

    public void SetShouldShowTimesUp(bool shouldShow) => m_shouldShowTimesUp = shouldShow;

    public void HideCollectiblesIndicators() => Lobby_view?.MatchViews.Each(tile => tile.HideCollectibles());

    /// <summary>A flag that was never set owes nothing.</summary>
    private static bool IsNewToPlayer(string firstTimeFlag) => ServerPlayerStateController.Instance.GetInt(firstTimeFlag, -1) == 0;

    private static void ExplainMissions()
    {
        if (Store.DailyMissionExist && MissionController.Instance.UserOverMissionMinLevel() && IsNewToPlayer("DailyMission_FTUE_Shown"))
            OverlaysManager.Instance.ShowDailyMissionLobbyFTUE();
    }

    /// <summary>Without an event it asks for one, whose arrival leads here again.</summary>
    private static void ExplainTimedEvents()
    {
        var events = NewTopicalsController.instance;
        if (!events.IsTopicalRequirementsFilled() || !IsNewToPlayer("Topical_FTUE_Shown"))
            return;
        if (events.IsActive)
            OverlaysManager.Instance.ShowTopicalLobbyFTUE();
        else
            events.InitializeTopical();
    }

    private static void ExplainMiniGame()
    {
        if (Player?.GetLevel() >= RummyMiniGameController.Instance.minLevel && IsNewToPlayer("MiniGame_FTUE_Shown"))
            OverlaysManager.Instance.ShowMiniGameLobbyFTUE();
    }

    private static void AnnounceContests()
    {
        // An end screen may have done it since.
        if (!State.GetShouldShowContestsUnlocked())
            return;
        State.ClearShouldShowContestsUnlocked();
        Popups.ShowContestsUnlockPopup(AddMode.ShowAndRemove, close_delegate: null);
    }

    private void SaveLevelOfUnlockCheck()
    {
        // The last round's score is a popup too. It closes after the level has risen, but before the end screen has announced what that opens.
        if (Player?.GetLevel() == levelOfUnlockCheck)
            State.SaveCurrentLevelForTableUnlock(levelOfUnlockCheck);
        _ = Host.Preferences.Flush();
    }

    /// <summary>Owes the player the word that a season has ended while he was away. The footer asks for it, because it forgets the ended album then.</summary>
    internal void HandleAlbumStates()
    {
        if (CardGamesCollectiblesController.Instance.Basecontroller.collectiblesModel.albums is not [var album, ..] || album.endDate > Host.Time.Now.ToUnixTimeSeconds())
            return;
        HideCollectiblesIndicators();
        if (album.endDate == AlbumWithoutDate)
            return;
        m_shouldShowTimesUp = State.ShouldShowAlbumTimesUp() != 0;
        if (m_shouldShowTimesUp && Lobby_view is { Node.IsActive: true })
            PopupTiming.Instance.Owe(ShowAlbumTimesUp);
    }

    private void ShowAlbumTimesUp()
    {
        m_shouldShowTimesUp = false;
        State.SetShowAlbumTimesUp(false);
        Popups.ShowAlbumsTimesUpPopup(AddMode.DontShowIfPopupShown);
    }
}
