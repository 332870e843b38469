/*
 * Times how long the player stays in the discard phase. TableStateEnter starts a routine that
 * ticks once a second, reports every fifth second and shows the hint when the limit from
 * GetTimerLength is reached. Player activity restarts it through RefreshDiscardHintTimer, and
 * TableStateExit ends it and clears the field that permits such restarts.
 */
using System.Collections;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>Reminds a player who lingers in his discard phase. The fewer games he has played, the sooner.</summary>
[Element]
public sealed class HintsView : Component
{
    private const int SecondsBetweenReports = 5;
    private const int LongestWatch = 180;

    public Node discardHint = null!;

    /// <summary>
    /// Stays set after StopDiscardTimer or a finished watch; only TableStateExit nulls it, so
    /// RefreshDiscardHintTimer can still restart a stopped watch.
    /// </summary>
    private Routine? discardTimer;

    private static bool IsHintInTheWay => GameController.Instance.IsInTutorial
        || TableView.Instance?.TableContentsView is TableContentsViewRummy51 { ButtonsView.IsAnyButtonOn: true };

    /// <returns>Seconds until the hint.</returns>
    public static int GetTimerLength()
    {
        var settings = LocalDataController.instance;
        // Without a RummyUser this is null, both comparisons below are false, and the late-game
        // timer applies.
        var games = (RummyModelManager.Instance.GetUser() as RummyUser)?.GetGamesPlayedInThisApp();
        if (games <= settings.GetSettingAsInt("noDiscardEarlyGameThreshold", 5))
            return settings.GetSettingAsInt("noDiscardEarlyGameTimer", 6);
        if (games <= settings.GetSettingAsInt("noDiscardMiddleGameThreshold", 15))
            return settings.GetSettingAsInt("noDiscardMiddleGameTimer", 12);
        return settings.GetSettingAsInt("noDiscardLateGameTimer", 25);
    }

    public void TableStateEnter(RummyGameState state)
    {
        if (state == RummyGameState.PlayerTurnDiscard)
            PlayDiscardTimer();
    }

    public void TableStateExit(RummyGameState state)
    {
        if (state != RummyGameState.PlayerTurnDiscard)
            return;
        StopDiscardTimer();
        // A lesson can end in the opponent's turn, and asks for a new start of the seconds then too.
        discardTimer = null;
    }

    public void PlayDiscardTimer()
    {
        // Two running watches would send each report twice.
        discardTimer?.Stop();
        discardTimer = Run(WatchDiscard());
    }

    public void StopDiscardTimer()
    {
        HideDiscardHint();
        discardTimer?.Stop();
    }

    public void RefreshViews() => StopDiscardTimer();

    /// <summary>The player has done something, so the seconds start anew. Does nothing outside his discard phase.</summary>
    public void RefreshDiscardHintTimer()
    {
        if (discardTimer == null)
            return;
        StopDiscardTimer();
        PlayDiscardTimer();
    }

    public void ShowDiscardHint()
    {
        discardHint.Get<AnimationCallback>()?.Init(HideDiscardHint, andRemove: true);
        discardHint.Active = true;
    }

    private void HideDiscardHint() => discardHint.Active = false;

    /// <summary>
    /// With a limit of 12, the hint comes at second 12, after reports 1 and 2. The last report is
    /// 36, at second 180.
    /// </summary>
    private IEnumerator WatchDiscard()
    {
        var isHintShown = false;
        var timerLength = GetTimerLength();
        for (var seconds = 1; seconds <= LongestWatch; seconds++)
        {
            yield return Wait.Seconds(1);
            if (seconds % SecondsBetweenReports == 0)
                GameController.SendExtendedFunnelEvent(GameController.FunnelStep.NoDiscard, seconds / SecondsBetweenReports);
            // A hint that is blocked when due is tried again each second, so it appears once the
            // way is clear.
            if (isHintShown || seconds < timerLength || IsHintInTheWay)
                continue;
            isHintShown = true;
            ShowDiscardHint();
        }
    }
}
