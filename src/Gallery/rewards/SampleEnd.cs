/*
 * Reckons the outcome of a match locally and opens the end screen with it. The caller picks one of
 * the match presets for the table, describes the end in the record's properties and calls Show.
 * Show writes scores to the table, derives stake and winnings, lets Credit update the user, and
 * hands the figures to EndGameController. Screen gives access to the overlay afterwards.
 */
using cardGames;
using cardGames.models;
using cardGames.models.contests;
using common;
using common.models;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.rewards;

/// <summary>The end of a match at a sample table, with the figures that a server would send for it.</summary>
public sealed record SampleEnd(EndAs EndAs)
{
    public const int Experience = 180;
    public const int LevelBonus = 12_500;

    /// <summary>
    /// Null while no end screen is up, despite the type, so call Show first.
    /// </summary>
    public static ModularEndGameOverlay Screen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()!;

    /// <summary>
    /// How far the loser is behind: 38 gives 112 to 74.
    /// </summary>
    public int Gap { get; init; } = 38;

    public bool BringsLevel { get; init; }

    public bool IsCapped { get; init; }

    /// <summary>The coins that a quest has paid with the match. They are in the new balance, and fly in its own phase.</summary>
    public long QuestPrize { get; init; }

    /// <summary>The contest for which the match has counted.</summary>
    public Contest? Contest { get; init; }

    public static RummySitAndGoMatch PlainMatch() => new() { GameType = GameType.Gin, Buy_in = 2500, Target = 100, World_id = "2" };

    public static RummySitAndGoMatch KavrelsMatch()
    {
        var match = PlainMatch();
        // Thresholds and multipliers belong together by position, so keep both lists equally long.
        match.KavrelsThresholds = [10, 30, 50, 70];
        match.KavrelsMultipliers = [1, 2, 3, 5];
        return match;
    }

    public static RummySitAndGoMatch PointsMatch()
    {
        var match = PlainMatch();
        match.SubVariant = SubVariant.C4P;
        match.Coins4PointsFactor = 50;
        match.Coins4PointsCap = 10_000;
        match.Coins4PointsQuitPenaltyPoints = 25;
        return match;
    }

    /// <summary>Does what the match controller does at the end of a match: the player has his new balance before the screen opens.</summary>
    public void Show(RummyTable table)
    {
        // The table must already hold a match of this type.
        var match = (SingleMatch)table.RummyMatch!;
        var wins = EndAs.IsWin() || EndAs == EndAs.TieWin;
        OverlaysManager.Instance.HideAllOverlays();
        table.Score = wins ? (112, 112 - Gap) : (112 - Gap, 112);
        table.GetPlayer(0)!.Score = table.Score.Client;
        table.GetPlayer(1)!.Score = table.Score.Opponent;
        table.IsCapReachedOrOverriden = IsCapped;
        table.QuitMultiplier = 2;

        // Comes after the scores are set, because the multiplier follows from them.
        var kavrels = new KavrelsDataContainer(match, table, table.Score.Client, table.Score.Opponent, is2ndPlace: false);
        var multiplier = EndAs.IsQuit() ? table.QuitMultiplier : kavrels.MultiplierForGap;
        // In a points match with gap 38 this is 50 * 38 = 1900; after a quit the 25 penalty points
        // count instead, which makes 1250.
        var sideBet = (long)match.Coins4PointsFactor * (EndAs.IsQuit() ? match.Coins4PointsQuitPenaltyPoints : Gap);
        var stake = match.IsKavrelsMatch ? (long)(match.Buy_in * multiplier) : match.Buy_in + sideBet;
        var coins = wins ? match.Buy_in + stake : 0;
        table.KavrelsTotalLoss = wins ? 0 : stake;
        var experience = EndAs == EndAs.Quit ? 0 : Experience;
        // The buy-in counts as paid already. With a stake of 2500 + 1900 = 4400 a winner is
        // credited 6900, while a loser is charged only the 1900 beyond it.
        var levelUp = Credit(wins ? coins : match.Buy_in - stake, experience);
        EndGameController.Instance.InitAnswerContainer(2);
        EndGameController.Instance.InitializeEndGamePhases(EndAs, experience, coins, wins ? sideBet : -sideBet, null, levelUp, Contest, null, null, null, startAsSkip: false);
    }

    private LevelData? Credit(long coins, int experience)
    {
        const int Threshold = 1200;
        var store = RummyModelManager.Instance;
        var user = store.GetUser()!;
        var level = user.GetLevel();
        // With 180 points of experience, 1100 passes the threshold and leaves 80 for the next
        // level; 600 becomes 780 and stays below.
        var before = BringsLevel ? Threshold - 100 : Threshold / 2;
        store.TotalNumOfGames = 1;
        // The old values are stored before the user changes, in the store and the lobby controller
        // alike, so that the progress can be told from the new state.
        store.SetOldLevel(LobbyController.Instance.OldLevel = level);
        store.SetOldXP(LobbyController.Instance.OldXP = before);
        store.Old_threshold = LobbyController.Instance.OldThreshold = Threshold;
        store.SaveLastProgress();
        // Prize and bonus go into the balance only; the coins that Show passes to the phases leave
        // them out.
        user.Add_Coins(coins + QuestPrize + (BringsLevel ? LevelBonus : 0));
        user.SetLevel(BringsLevel ? level + 1 : level, Threshold, (before + experience) % Threshold, updateView: false);
        return BringsLevel ? new() { level = level + 1, levelBonus = new() { GoodsList = new() { CoinsValue = LevelBonus } } } : null;
    }
}
