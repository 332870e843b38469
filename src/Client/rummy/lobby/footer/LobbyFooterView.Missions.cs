using cardGames;
using cardGames.models;
using common;
using common.utils;
using rummy.models;

namespace rummy.views;

public sealed partial class LobbyFooterView
{
    // These two kinds of challenge count coins, which are too many digits for the bar.
    private const int Earn_Coins = 4;
    private const int Sum_N_Bets = 19;

    public void DailyMissionButton_SetView()
    {
        missions.Clear();
        var controller = MissionController.Instance;
        if (!controller.UserOverMissionMinLevel())
        {
            LoggerController.Write("User is below min level for DailyMissions");
            missions.ShowLock($"lvl {controller.m_min_mission_level}");
        }
        else if (Store.DailyMissions is [var mission, ..] && !mission.IsExpired())
        {
            ShowMission(mission);
            return;
        }
        else
        {
            LoggerController.Warning(Store.DailyMissionExist ? "Daily Mission has expired" : "ModelManager doesn't contain DailyMissions list or list is empty");
            MissionsHolder.Active = false;
        }
        ServerPlayerStateController.Instance.Set("SUPER_MISSION_UNLOCKED", 0);
    }

    public void Btn_DailyMissions() => Popups.ShowDailyMissionsPopup(AddMode.ShowAndRemove, close_delegate: null);

    private static string ProgressText(Challenge challenge)
    {
        var total = challenge.TotalProgress;
        var reached = Math.Min(challenge.Progress, total);
        return challenge is RummyChallenge { Type: Earn_Coins or Sum_N_Bets }
            ? FormatUtils.FormatBuyInRoundDown((long)Math.Round(100.0 * reached / total)) + " %"
            : $"{FormatUtils.FormatBuyInRoundDown(reached)}/{FormatUtils.FormatBuyInRoundDown(total)}";
    }

    private void ShowMission(Mission mission)
    {
        var completed = mission.GetChallenges.Count(each => each.Status == MissionController.ChallengeStatus.Completed);
        var awarded = mission.GetChallenges.Count(each => each.Status == MissionController.ChallengeStatus.Awarded);
        var isOpen = completed != mission.GetNumChallenges() && awarded != mission.GetNumChallenges();
        if (isOpen && mission.GetActiveChallenge() is { Progress: > 0, TotalProgress: > 0 } active)
            missions.ShowProgress((float)active.Progress / active.TotalProgress, ProgressText(active));
        missions.ShowCount(completed);
    }
}
