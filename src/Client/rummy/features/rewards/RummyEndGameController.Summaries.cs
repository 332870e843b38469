using cardGames;
using cardGames.models;
using common;
using common.models;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

// The phases that show what the match has paid.
public sealed partial class RummyEndGameController
{
    private static EndGameAwards AwardsFor(EndAs endAs, long xpPayout, long totalCoinsPayout, long c4pPayout)
    {
        var match = Table.RummyMatch as SingleMatch;
        var kavrels = new KavrelsDataContainer(match, Table, Table.GetScore(GameController.CLIENT), Table.GetScore(1), is2ndPlace: false);
        var hasSideBet = !kavrels.IsMultiplierMatch && Table.RummyMatch!.SubVariant is SubVariant.C4P or SubVariant.C4P_2 or SubVariant.C4P_3 or SubVariant.C4PQ;
        var sideBet = new SideBetContainer(hasSideBet ? match : null, c4pPayout, Table.IsCapReachedOrOverriden);
        if (sideBet.HasActiveSideBet)
            sideBet.OverridePoints(endAs.IsQuit() ? match!.Coins4PointsQuitPenaltyPoints : Math.Abs(Table.GetScore(GameController.CLIENT) - Table.GetScore(1)));
        return new(endAs, xpPayout, sideBet, kavrels, totalCoinsPayout);
    }

    private void AddKindSummaryPhase(ModularEndGameOverlay outcome, EndGameAwards awards)
    {
        NotBuilt.Yet();
        AddEmptyPhase();
    }

    private void AddAwardingPhase(ModularEndGameOverlay outcome, EndGameAwards awards)
    {
        outcome.SetAwards(awards);
        NotBuilt.Yet();
        AddEmptyPhase();
    }

    private void AddLevelUpPhase(ModularEndGameOverlay outcome, LevelData? levelUp)
    {
        NotBuilt.Yet();
        AddEmptyPhase();
    }
}
