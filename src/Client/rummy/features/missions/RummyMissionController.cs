using cardGames;
using cardGames.models;
using common;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

/// <summary>Knows the challenges of rummy: what they are called, and which tables count for them.</summary>
public sealed partial class RummyMissionController : MissionController
{
    /// <summary>The server's numbers. A challenge's first threshold is its goal; the second is the M of its name.</summary>
    public enum ChallengeType
    {
        Play_X_Games = 1,
        Win_X_Games = 2,
        Win_X_Games_Row = 3,
        Earn_Coins = 4,
        Win_N_Games_With_M_Points = 5,
        Win_N_Games_In_M_Rounds = 7,
        Earn_N_Points = 18,
        Sum_N_Bets = 19,
        Win_N_Game_With_Multiplier_M_Plus = 23,
        Win_N_Game_With_Multiplier_M_Plus_In_A_Row = 24,
        Win_N_Kavrels = 25,
        Purchase_1_Time = 26,
        Purchase_2_Times = 27,
        Purchase_3_Times = 28,
        Purchase_4_Times = 29,
        Purchase_5_Times = 30,
        Purchase_6_Times = 31,
        Win_N_Rounds = 32,
        Win_Gin_N_Rounds = 33,
        Level_Up = 34,
    }

    /// <summary>Up to this goal the last action is the last step; above it, the last tenth.</summary>
    private const int LargestSmallGoal = 9;

    public static new RummyMissionController Instance => Engine.Singles.Get<RummyMissionController>();

    /// <summary>Only the bet and the multiplier decide. The challenge's table filter has no say.</summary>
    public override bool IsChallengeActiveInActiveMatch(Challenge? challenge, Match? match)
    {
        match ??= Store.GetActiveMatch()?.Match;
        if (challenge == null || match == null || !FitsBet(challenge, match.Buy_in))
            return false;
        if (TypeOf(challenge) is not (ChallengeType.Win_N_Game_With_Multiplier_M_Plus or ChallengeType.Win_N_Game_With_Multiplier_M_Plus_In_A_Row))
            return true;
        return match is SingleMatch { KavrelsMultipliers.Length: > 0 } table && table.MaxMultiplier >= SecondThreshold(challenge);
    }

    public override bool ShouldShowDailyMissionButtonInGame()
    {
        if (!UserOverMissionMinLevel() || Store.GetMission(Mission.MissionTypes.Standard) is not { } mission)
            return false;
        var isRunning = !mission.IsExpired() && !IsMissionFinished(mission.Status);
        Show_daily_mission_button_in_game = isRunning && IsChallengeActiveInActiveMatch(mission.GetActiveChallenge(), match: null);
        return Show_daily_mission_button_in_game;
    }

    /// <summary>Opens the daily missions, whatever the arguments say.</summary>
    public override void DailyMissionButtonClicked(Mission.MissionTypes missionType, bool claim, AddMode addmode) =>
        Popups.ShowDailyMissionsPopup(AddMode.ShowAndRemove, close_delegate: null);

    public override void ValidateMissionActiveForLobby(Challenge? challenge)
    {
        LobbyFooterView.Instance?.DailyMissionButton_SetView();
        if (!Store.DailyMissionExist || LobbyMainPanelView.Instance is not { } lobby)
            return;
        lobby.MatchViews.Each(tile => tile.SetDailyMissionIconState(!Store.HasDailyMissionExpired));
        if (Store.HasDailyMissionExpired)
            RaiseDailyMissionExpired();
    }

    /// <summary>The values of the push tags: a prize waits, one action is missing, the super challenge is being played, and the active index.</summary>
    /// <returns>Null without a daily mission.</returns>
    public string[]? getMissionTagData()
    {
        if (Store.GetMission(Mission.MissionTypes.Standard) is not { } mission)
            return null;
        if (mission.IsExpired())
            return ["false", "false", "false", "0"];
        var active = mission.GetActiveChallenge();
        return
        [
            Tag(mission.GetChallenges.Exists(challenge => challenge.Status == ChallengeStatus.Completed)),
            Tag(active != null && IsAtLastAction(active.Progress, active.TotalProgress)),
            Tag(active is { IsSuper: true, Status: ChallengeStatus.InProgress }),
            $"{mission.Active_challenge_index}",
        ];

        static string Tag(bool value) => value ? "true" : "false";
    }

    private static bool IsAtLastAction(int progress, int goal) => goal <= LargestSmallGoal ? progress == goal - 1 : 9L * goal <= 10L * progress;

    private static ChallengeType TypeOf(Challenge challenge) => ((RummyChallenge)challenge).Type;

    private static int SecondThreshold(Challenge challenge) => challenge.Thresholds.ElementAtOrDefault(1);

    private static bool FitsBet(Challenge challenge, long buyIn)
    {
        switch (challenge.Bet_operator)
        {
            case BetOperator.Max:
                return buyIn <= challenge.Bet;
            case BetOperator.Min:
                return buyIn >= challenge.Bet;
            case BetOperator.Exact:
                return buyIn == challenge.Bet;
            default:
                LoggerController.Error("Error in switch -- RummyMissionController --> IsChallengeActiveInActiveMatch --> challenge.Bet_operator");
                return false;
        }
    }
}
