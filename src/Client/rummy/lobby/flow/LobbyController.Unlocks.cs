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
            State.ClearShouldShowContestsUnlocked();
            Popups.ShowContestsUnlockPopup(AddMode.ShowAndRemove, close_delegate: null);
        }
    }

    public void ShowDailyMissionLobbyFTUE()
    {
        if (Store.DailyMissionExist && MissionController.Instance.UserOverMissionMinLevel() && IsOwed("DailyMission_FTUE_Shown"))
            WhenNoPopupIsOpen(OverlaysManager.Instance.ShowDailyMissionLobbyFTUE);
    }

    public void ShowTopicalLobbyFTUE()
    {
        if (NewTopicalsController.instance.IsTopicalRequirementsFilled() && IsOwed("Topical_FTUE_Shown"))
            WhenNoPopupIsOpen(defeeredShowTopicalFtue);
    }

    public void ShowMiniGameLobbyFTUE()
    {
        if (Player?.GetLevel() >= RummyMiniGameController.Instance.minLevel && IsOwed("MiniGame_FTUE_Shown"))
            WhenNoPopupIsOpen(OverlaysManager.Instance.ShowMiniGameLobbyFTUE);
    }

    public bool GetShouldShowTimesUp() => m_shouldShowTimesUp;

    public void SetShouldShowTimesUp(bool shouldShow) => m_shouldShowTimesUp = shouldShow;

    public void HideCollectiblesIndicators() => Lobby_view?.MatchViews.Each(tile => tile.HideCollectibles());

    /// <summary>A flag that was never set owes nothing.</summary>
    private static bool IsOwed(string firstTimeFlag) => ServerPlayerStateController.Instance.GetInt(firstTimeFlag, -1) == 0;

    /// <param name="show">Takes itself off the popup manager's event once it has shown its overlay.</param>
    private static void WhenNoPopupIsOpen(Action show)
    {
        Popups.OnLastPopupClosed -= show;
        if (Popups.IsPopupShown)
            Popups.OnLastPopupClosed += show;
        else
            show();
    }

    /// <summary>What still waited for the end of the lobby's popups must not appear over a table. Its flag stays, so the next visit shows it.</summary>
    private void DropWaitingFirstTimeOverlays()
    {
        Popups.OnLastPopupClosed -= OverlaysManager.Instance.ShowDailyMissionLobbyFTUE;
        Popups.OnLastPopupClosed -= defeeredShowTopicalFtue;
        Popups.OnLastPopupClosed -= OverlaysManager.Instance.ShowMiniGameLobbyFTUE;
    }

    private void defeeredShowTopicalFtue()
    {
        Popups.OnLastPopupClosed -= defeeredShowTopicalFtue;
        if (!NewTopicalsController.instance.IsActive)
            NewTopicalsController.instance.InitializeTopical();
        OverlaysManager.Instance.ShowTopicalLobbyFTUE();
    }

    private void SaveLevelOfUnlockCheck()
    {
        // The last round's score is a popup too. It closes after the level has risen, but before the end screen has announced what that opens.
        if (Player?.GetLevel() == levelOfUnlockCheck)
            State.SaveCurrentLevelForTableUnlock(levelOfUnlockCheck);
        _ = Host.Preferences.Flush();
    }

    private void HandleAlbumStates()
    {
        if (CardGamesCollectiblesController.Instance.Basecontroller.collectiblesModel.albums is not [var album, ..] || album.endDate > Host.Time.Now.ToUnixTimeSeconds())
            return;
        HideCollectiblesIndicators();
        if (album.endDate == AlbumWithoutDate)
            return;
        m_shouldShowTimesUp = State.ShouldShowAlbumTimesUp() != 0;
        if (m_shouldShowTimesUp && Lobby_view is { Node.IsActive: true })
        {
            m_shouldShowTimesUp = false;
            State.SetShowAlbumTimesUp(false);
            Popups.ShowAlbumsTimesUpPopup(AddMode.DontShowIfPopupShown);
        }
    }
}
