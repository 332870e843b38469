using cardGames.models;
using common;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>What a match without a multiplier has paid, with its side bet if it had one.</summary>
public class AwardingSummaryView : AwardingSummaryBase
{
    private long coinsAmount;

    /// <summary>Negative if it was lost; null without a side bet.</summary>
    private long? c4pAmount;

    public Node gameSummaryTitle = null!;
    public bool alwaysShowGameSummmary;
    public FlexibleCoinsCometOrigin matchPayout = null!;

    /// <summary>In a template that has it, it shows the coins in place of <see cref="matchPayout"/>'s own text.</summary>
    public Text? matchPayoutText;
    public Node c4pSubPanel = null!;
    public Picture c4pOrigin = null!;
    public Text c4pPayout = null!;
    public TapAwayNote c4pTooltip = null!;
    public Node normalTooltipTexts = null!;
    public Node maxReachedTooltipTexts = null!;
    public Text tooltipPointsGap = null!;
    public Text tooltipFactor = null!;
    public Text tooltipTotal = null!;
    public Text tooltipMaxTotal = null!;
    public float altTooltipHeight = 190;
    public float initialLoseC4pDelay = .15f;
    public Node genericTooltipButton = null!;
    public Text genericTooltipText = null!;

    /// <summary>Stands before the amounts of a side bet that was won, in its tooltip.</summary>
    protected virtual string WonPrefix => "";

    /// <param name="coinsPayout">Without the side bet.</param>
    public void Init(EndAs endedAs, long xpPayout, SideBetContainer sideBet, long coinsPayout, string? tooltip_text = null)
    {
        Prepare(CountsAsWin(endedAs), xpPayout);
        coinsAmount = coinsPayout;
        gameSummaryTitle.Active = !Won || alwaysShowGameSummmary;
        if (TitleFor(endedAs) is { } title)
            gameSummaryTitle.GetBelow<Text>()!.Content = title;
        matchPayout.Node.Active = Won;
        matchPayout.SetBalance(coinsPayout, showCoinSprite: false);
        matchPayoutText?.Content = FormatUtils.FormatRoundedNumber(coinsPayout);

        c4pSubPanel.Active = sideBet.HasActiveSideBet;
        if (sideBet.HasActiveSideBet)
        {
            c4pAmount = Won ? sideBet.Payout : -sideBet.Payout;
            c4pPayout.Content = WriteSideBet(c4pAmount.Value);
            InitC4pTooltip(sideBet, endedAs);
        }
        genericTooltipButton.Active = !tooltip_text.IsNullOrEmpty();
        genericTooltipText.Content = tooltip_text ?? "";
    }

    public void OverrideC4pIcon(string altIcon) => c4pOrigin.Art = altIcon;

    public void OpenC4pTooltip() => c4pTooltip.Open();

    protected virtual bool CountsAsWin(EndAs endedAs) => endedAs.IsWin() || endedAs == EndAs.TieWin;

    /// <returns>Null keeps the template's title.</returns>
    protected virtual string? TitleFor(EndAs endedAs) => endedAs switch
    {
        EndAs.TieWin or EndAs.TieLose => "It's a Tie!",
        EndAs.Quit => "Match Over",
        _ => null,
    };

    protected virtual string WriteSideBet(long coins) => (Won ? "<color=white>" : "") + FormatUtils.FormatRoundedNumber(coins);

    /// <summary>A loser's payout is in the coin box from the start; only his side bet is still to be taken out.</summary>
    protected virtual void ShowLoss()
    {
        if (c4pAmount is { } lost)
            Delay(initialLoseC4pDelay + initialCometDelay, () => EndGameOverlay.AddAmountToCoinbox(lost));
    }

    protected override void OnPlay(Tween fadeIn)
    {
        itemRewards.Reveal();
        fadeIn.Then(FlyComets);
    }

    private void FlyComets()
    {
        FlyXpComet();
        if (!Won)
        {
            ShowLoss();
            return;
        }
        EndGameOverlay.FlyCoinsComet(coinsAmount + (c4pAmount ?? 0), matchPayout.GetOrigin, extraDelay: initialCometDelay);
        if (c4pAmount != null)
            EndGameOverlay.FlyCoinsComet(0, c4pOrigin.Node, extraDelay: initialCometDelay);
    }

    private void InitC4pTooltip(SideBetContainer sideBet, EndAs endedAs)
    {
        static string Write(long coins) => FormatUtils.FormatBalanceWithCoinSprite(coins);

        maxReachedTooltipTexts.Active = sideBet.MaximumCoinsReached;
        normalTooltipTexts.Active = !sideBet.MaximumCoinsReached;
        if (sideBet.MaximumCoinsReached)
        {
            c4pTooltip.Node.Height = altTooltipHeight;
            tooltipMaxTotal.Content = (endedAs.IsWin() ? WonPrefix : SummaryTexts.SignOfLoss(sideBet.Payout)) + Write(sideBet.Payout);
            return;
        }
        var sign = Won ? WonPrefix : "-";
        tooltipPointsGap.Content = endedAs is EndAs.Win or EndAs.Lose ? $"point gap {sideBet.PointsDiff} pt" : "quit penalty";
        tooltipFactor.Content = sign + Write(sideBet.Factor);
        tooltipTotal.Content = sign + Write(sideBet.Payout);
    }
}
