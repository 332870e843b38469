/*
 * Fills the daily missions' button from the first mission in the store. DailyMissionButton_SetView
 * picks one of three outcomes: a lock below the minimum level, the mission through ShowMission, or
 * a hidden button when the mission is missing or expired. ShowHolder also works out the bar's
 * width again, as hiding a button changes it.
 */
using cardGames;
using cardGames.models;
using common;
using common.utils;
using rummy.models;
using static rummy.controllers.RummyMissionController;

namespace rummy.views;

public sealed partial class LobbyFooterView
{
    public void DailyMissionButton_SetView()
    {
        missions.Clear();
        var controller = MissionController.Instance;
        if (!controller.UserOverMissionMinLevel())
        {
            LoggerController.Write("User is below min level for DailyMissions");
            missions.ShowLock($"lvl {controller.Min_daily_mission_level}");
        }
        else if (Store.DailyMissions is [var mission, ..] && !mission.IsExpired())
        {
            ShowMission(mission);
            ShowHolder(true);
            return;
        }
        else
        {
            LoggerController.Warning(Store.DailyMissionExist ? "Daily Mission has expired" : "ModelManager doesn't contain DailyMissions list or list is empty");
            ShowHolder(false);
        }
        // Reached only when no mission is shown, since that branch returns early.
        MissionController.ResetSuperMissionSeen();
    }

    public void Btn_DailyMissions() => Popups.ShowDailyMissionsPopup(AddMode.ShowAndRemove, close_delegate: null);

    /// <summary>The button goes with a day's missions, and comes back with those of the next.</summary>
    private void ShowHolder(bool isShown)
    {
        MissionsHolder.Active = isShown;
        SetFooterWidth();
    }

    private static string ProgressText(Challenge challenge)
    {
        // Progress beyond the goal is cut to it, so 15 of 10 counts as 10 of 10. For coins, 250000
        // of 1000000 becomes 25 before formatting. ShowMission calls this only with a total above
        // 0, which the division relies on.
        var total = challenge.TotalProgress;
        var reached = Math.Min(challenge.Progress, total);
        // These two kinds of challenge count coins, which are too many digits for the bar.
        return challenge is RummyChallenge { Type: ChallengeType.Earn_Coins or ChallengeType.Sum_N_Bets }
            ? FormatUtils.FormatBuyInRoundDown((long)Math.Round(100.0 * reached / total)) + " %"
            : $"{FormatUtils.FormatBuyInRoundDown(reached)}/{FormatUtils.FormatBuyInRoundDown(total)}";
    }

    private void ShowMission(Mission mission)
    {
        var completed = mission.GetChallenges.Count(each => each.Status == MissionController.ChallengeStatus.Completed);
        var awarded = mission.GetChallenges.Count(each => each.Status == MissionController.ChallengeStatus.Awarded);
        // A mission is closed when its challenges are all completed or all awarded, and only an
        // open one gets a bar. The count below takes the completed ones, without those already
        // awarded.
        var isOpen = completed != mission.GetNumChallenges() && awarded != mission.GetNumChallenges();
        if (isOpen && mission.GetActiveChallenge() is { Progress: > 0, TotalProgress: > 0 } active)
            missions.ShowProgress((float)active.Progress / active.TotalProgress, ProgressText(active));
        missions.ShowCount(completed);
    }
}
