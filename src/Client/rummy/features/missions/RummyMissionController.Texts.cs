using cardGames.models;
using common;
using common.utils;
using static rummy.controllers.RummyMissionController.ChallengeType;

namespace rummy.controllers;

// What challenges are called. A type that this client doesn't know reads "N/A", so that the others can still be shown.
public sealed partial class RummyMissionController
{
    private const int GoalWithoutThresholds = 5;
    private const string UnknownTitle = "Unsupported challenge type: ";
    private const string UnknownDescription = "Error in requesting mission text: ";

    private static readonly PluralFormatProvider plurals = new();

    public override string GetTitleFromDailyChallenge(Challenge challenge) => Write(DailyFormat(challenge), challenge, UnknownTitle);

    public override string GetDescriptionFromDailyChallenge(Challenge challenge) =>
        Write(DailyFormat(challenge) == null ? null : FormatUtils.FormatBuyInRoundDown(challenge.Bet) + " tables & above", challenge, UnknownDescription);

    public override string GetTitleFromChallenge(Challenge challenge) => Write(AdHocFormat(challenge), challenge, UnknownTitle);

    public override string GetDescriptionFromChallenge(Challenge challenge) => Write(AdHocFormat(challenge), challenge, UnknownDescription);

    public override string GetMissionIcon(Challenge challenge) => challenge.IsSuper ? "mission-super" : TypeOf(challenge) switch
    {
        Play_X_Games => "mission-play",
        Win_X_Games_Row => "mission-row",
        Earn_Coins => "mission-coins",
        Sum_N_Bets => "mission-buy-in",
        Win_N_Game_With_Multiplier_M_Plus or Win_N_Game_With_Multiplier_M_Plus_In_A_Row or Win_N_Kavrels => "mission-multiplier",
        Win_N_Rounds => "mission-rounds",
        Win_Gin_N_Rounds => "mission-gin",
        >= Purchase_1_Time and <= Purchase_6_Times => "icon-bag",
        _ => "mission-win",
    };

    private static int GoalOf(Challenge challenge) => challenge.Thresholds.FirstOrDefault(GoalWithoutThresholds);

    private static string Write(string? format, Challenge challenge, string complaint)
    {
        if (format != null)
            return string.Format(plurals, format, GoalOf(challenge), SecondThreshold(challenge));
        LoggerController.Error(complaint + TypeOf(challenge));
        return "N/A";
    }

    private static string? DailyFormat(Challenge challenge) => TypeOf(challenge) switch
    {
        Earn_Coins => $"Earn {FormatUtils.FormatBuyInRoundDown(GoalOf(challenge))} coins",
        Sum_N_Bets => $"{FormatUtils.FormatBuyInRoundDown(GoalOf(challenge))} total buy-in",
        Win_N_Kavrels => "Win <sprite=2>{0:kavrel;kavrels}",
        var type => SharedFormat(type),
    };

    private static string? AdHocFormat(Challenge challenge) => TypeOf(challenge) switch
    {
        Earn_Coins => $"Earn {FormatUtils.FormatPrice(GoalOf(challenge))} coins",
        Win_N_Games_With_M_Points => "Win {0:game;games} with {1:point;points}",
        Win_N_Games_In_M_Rounds => "Win {0:game;games} in {1:round;rounds}",
        Sum_N_Bets => $"Buy in a total of {FormatUtils.FormatPrice(GoalOf(challenge))}",
        Win_N_Kavrels => "Win & collect {0:kavrel;kavrels}",
        Purchase_1_Time => "Buy any",
        >= Purchase_2_Times and <= Purchase_6_Times and var type => $"Make {type - Purchase_1_Time + 1} purchases",
        Level_Up => "Level up {0:time;times}",
        var type => SharedFormat(type),
    };

    private static string? SharedFormat(ChallengeType type) => type switch
    {
        Play_X_Games => "Play {0:game;games}",
        Win_X_Games => "Win {0:game;games}",
        Win_X_Games_Row => "Win {0:game;games} in a row",
        Win_N_Game_With_Multiplier_M_Plus => "Win {0:game;games}-  <sprite=2>{1}x & up",
        Win_N_Game_With_Multiplier_M_Plus_In_A_Row => "Win {0:game;games}-  <sprite=2>{1}x & up in a row",
        Win_N_Rounds => "Win {0:round;rounds}",
        Win_Gin_N_Rounds => "Win {0:round;rounds} with Gin",
        _ => null,
    };
}
