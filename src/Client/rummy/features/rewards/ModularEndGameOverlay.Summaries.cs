using cardGames;
using cardGames.models;
using cardGames.views;
using common;
using common.utils;
using Engine;

namespace rummy.views;

// The views of the phases that show what the match has paid.
public sealed partial class ModularEndGameOverlay
{
    private const string KavrelsExplainedFlag = "Was_Kavrels_FTUE_Shown";

    private KavrelsEndGameFTUE? segFTUEoverlay;

    public KavrelsSummaryView KavrelsSummary = null!;
    public C4pSummaryView C4PSummary = null!;
    public AwardingSummaryView AwardingSummary = null!;
    public KavrelsAwardingSummaryView KavrelsAwardingSummary = null!;
    public LevelUpSubPopup LevelUpSubPopup = null!;

    /// <returns>The summary that shows them.</returns>
    public AwardingSummaryBase SetAwards(EndGameAwards awards)
    {
        AwardingSummaryBase summary = awards.KavrelsData == null ? AwardingSummary : KavrelsAwardingSummary;
        if (awards.KavrelsData is { } kavrels)
            KavrelsAwardingSummary.Init(awards.EndAs, awards.XpPayout, kavrels, awards.Multiplier, awards.CoinsPayout, awards.KavrelsTotalLoss);
        else
            AwardingSummary.Init(awards.EndAs, awards.XpPayout, awards.sideBet, awards.CoinsPayout);
        EndGameUserControls.packInventoryButton = summary.itemRewards.collectibleSection.Get<Button>();
        // A payout that doesn't fly is counted here, and nowhere else.
        if (!summary.Won)
            AddAmountToCoinbox(awards.CoinsPayout);
        return summary;
    }

    /// <summary>
    /// Wraps what follows a flight of comets. A flight also reports its end when it is cut off because the screen goes,
    /// so the action waits for the next step, and is dropped if the screen has gone by then.
    /// </summary>
    public Action WhileShown(Action action) => () =>
    {
        if (this.IsAlive())
            InvokingUtils.InvokeNextFrame(action, this);
    };

    /// <summary>Called by the clip.</summary>
    public void ShowKavrelsFTUE_Tooltip() => segFTUEoverlay?.OpenToolTip(KavrelsEndGameFTUE.CurrentStep);

    /// <summary>The flag is 0 only for players who began as newcomers; the others are never shown the explanation.</summary>
    private void ExplainFirstKavrelsWin()
    {
        var flags = ServerPlayerStateController.Instance;
        if (!showKavrelsAwardingSummary || endedAs != EndAs.Win || flags.GetInt(KavrelsExplainedFlag, -1) != 0)
            return;
        segFTUEoverlay = OverlaysManager.Instance.ShowKavrelsEndGameFTUE(this);
        flags.Set(KavrelsExplainedFlag, 1);
    }

    private void ShowLastNotes()
    {
        if (segFTUEoverlay.IsAlive())
            segFTUEoverlay.OpenToolTip(KavrelsEndGameFTUE.PayoutStep);
        KavrelsAwardingSummary.ShowCoinsLimitReached();
    }
}
