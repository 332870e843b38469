/*
 * Gathers what the match has paid into one EndGameAwards and queues the phases that show it: the
 * kind of match, the awards and a new level. The views are filled while the phases are queued, and
 * play or skip later. Each Add method adds exactly one phase, an empty one if there is nothing to
 * show.
 */
using cardGames;
using cardGames.models;
using common.models;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

// The phases that show what the match has paid.
public sealed partial class RummyEndGameController
{
    private const string WilderIcon = "coins-4";

    private static EndGameAwards AwardsFor(EndAs endAs, long xpPayout, long totalCoinsPayout, long c4pPayout)
    {
        var match = Table.RummyMatch as SingleMatch;
        var kavrels = new KavrelsDataContainer(match, Table, Table.GetScore(GameController.CLIENT), Table.GetScore(1), is2ndPlace: false,
            GameController.Instance.UsedVoucher);
        // A multiplier match has no side bet, whatever its variant.
        var hasSideBet = !kavrels.IsMultiplierMatch && Table.RummyMatch!.SubVariant is SubVariant.C4P or SubVariant.C4P_2 or SubVariant.C4P_3 or SubVariant.C4PQ;
        var sideBet = new SideBetContainer(hasSideBet ? match : null, c4pPayout, Table.IsCapReachedOrOverriden);
        // A quit costs the match's fixed penalty points. Otherwise the gap counts without its
        // sign: 85 to 60 and 60 to 85 both give 25.
        if (sideBet.HasActiveSideBet)
            sideBet.OverridePoints(endAs.IsQuit() ? match!.Coins4PointsQuitPenaltyPoints : Math.Abs(Table.GetScore(GameController.CLIENT) - Table.GetScore(1)));
        return new(endAs, xpPayout, sideBet, kavrels, totalCoinsPayout);
    }

    private void AddKindSummaryPhase(ModularEndGameOverlay outcome, EndGameAwards awards)
    {
        // After a quit a kavrels match gets no summary of its own and goes on to the side bet's
        // test.
        if (awards.KavrelsData is { } kavrels && !awards.EndAs.IsQuit())
        {
            outcome.KavrelsSummary.SetData(awards.EndAs.IsWin(), kavrels);
            AddPhase(outcome.KavrelsSummary.Play, outcome.KavrelsSummary.Skip);
        }
        else if (awards.sideBet.HasActiveSideBet)
        {
            outcome.C4PSummary.Init(awards.sideBet, awards.EndAs);
            AddPhase(outcome.C4PSummary.FadeInEquasion, outcome.C4PSummary.Skip);
            if (Table.RummyMatch!.SubVariant is not (SubVariant.C4P_2 or SubVariant.C4P_3))
                return;
            outcome.C4PSummary.OverrideC4pIcon(WilderIcon);
            outcome.AwardingSummary.OverrideC4pIcon(WilderIcon);
        }
        else
        {
            AddEmptyPhase();
        }
    }

    private void AddAwardingPhase(ModularEndGameOverlay outcome, EndGameAwards awards)
    {
        // Call this once for a match: for a summary that isn't won, SetAwards also counts the
        // payout into the coin box, and a second call would count it again.
        var summary = outcome.SetAwards(awards);
        AddPhase(summary.Play, summary.Skip);
    }

    private void AddLevelUpPhase(ModularEndGameOverlay outcome, LevelData? levelUp)
    {
        if (levelUp == null)
        {
            AddEmptyPhase();
            return;
        }
        outcome.LevelUpSubPopup.Setup(levelUp.level, levelUp.levelBonus);
        AddPhase(outcome.LevelUpSubPopup.Play, outcome.LevelUpSubPopup.Disable);

        // Without a visit to the avatar creator the player's level stands in for the stored one, and it has risen already.
        var store = ModelManager.Instance;
        // Takes the lower level. If the player rises from 7 to 8 without a visit, 8 and 7 give 7;
        // a last visit at level 5 gives 5, so the levels since then are covered too.
        var seenLevel = Math.Min(CardGamesStateController.Instance.GetLastLevelInAvatarCreatorPopup(), (int)store.GetOldLevel());
        MAvatarController.Instance.UserLeveledUp(seenLevel, store.GetUser()!.GetLevel());
    }
}
