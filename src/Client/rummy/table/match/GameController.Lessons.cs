using common;
using rummy.models;

namespace rummy.controllers;

// The lessons of a player's first matches, and the funnel events that follow him through them.
public sealed partial class GameController
{
    public const int ALLOWED_FTUE_BUY_IN = 500;
    public const int NO_FTUE_START_THRESHOLD = 5;
    private const int GinGamesAgainstJoker = 2;
    private const int FirstExperimentWithJoker = 12;

    public enum FunnelStep { LoadingScene = 0, FTUE = 1, EndGame = 2, SkipTutorial = 3, NoDiscard = 4 }

    /// <summary>The player's arm of the experiment on the first games; 0 until the login has set it.</summary>
    public int experimentFTUE { get; set; }

    /// <summary>Null unless the first-time rules are on.</summary>
    public FTUERulesController? ruleController { get; set; }

    /// <summary>A scripted tutorial is running at this table.</summary>
    public bool IsInTutorial => NotBuilt.YetReturns(false);

    /// <summary>True in the Gin games in which the player is new enough to have the joker as his opponent.</summary>
    public bool IsJokersGame => Store.GetUser() is RummyUser user && user.GetGamesPlayed().GinGamesPlayed <= GinGamesAgainstJoker
        && experimentFTUE >= FirstExperimentWithJoker
        && !LocalDataController.instance.GetSettingAsBool("FtueNewKillSwitch", false);

    /// <summary>The joker sits only at cheap Gin tables.</summary>
    public static bool IsJokersTable(RummyTable? table) => table?.RummyMatch is RummySitAndGoMatch { GameType: GameType.Gin, Buy_in: <= ALLOWED_FTUE_BUY_IN };

    public static bool IsFtueAllowedForMatch(RummySitAndGoMatch match) => NotBuilt.YetReturns(false);

    public static void SendExtendedFunnelEvent(FunnelStep step, int internalStep, int? games = null) => NotBuilt.Yet();

    public void StartFirstTimeUserExperienceMode(RummySitAndGoMatch match) => NotBuilt.Yet();

    public void SkipTutorial() => NotBuilt.Yet();
}
