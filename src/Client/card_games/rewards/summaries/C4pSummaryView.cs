/*
 * Presents a settled side bet as points times coins per point, in a panel that fades in, shows the
 * total and fades out again. Init must come first, since it fills the texts and stores the outcome
 * and payout that the later steps read. FadeInEquasion then starts the chain: a win rolls the
 * total up from zero, while a loss fades in the finished total. Both pause and end in
 * OnC4PSummaryComplete, which Skip enters early and which runs the caller's action after the
 * fade-out.
 */
using cardGames.models;
using common;
using common.utils;
using Engine;
using SkiaSharp;

namespace cardGames.views;

/// <summary>The phase of a coins-for-points match that works out points × coins = total.</summary>
[Element]
public sealed class C4pSummaryView : Component
{
    private const float RollTime = 2;
    /// <summary>
    /// Stretches the pause after a loss, which has no roll to fill the time: with the default
    /// delay, 1.2 × 1.4 = 1.68 seconds.
    /// </summary>
    private const float LongerAfterLoss = 1.4f;

    private Action? m_endFadeAction;
    private Tween? currTween;
    private long totalPayout;
    private bool won;

    public Picture c4pIcon = null!;
    public Group resultsPanelCG = null!;
    public Text pointsAmountText = null!;
    public Text pointsGapText = null!;
    public Text coinsPerPointText = null!;
    public Text maximumReachedText = null!;
    public Text totalCoinsText = null!;

    /// <summary>Counts in <see cref="totalCoinsText"/>.</summary>
    public BalanceRoller roller = null!;
    public float fadeTime = .2f;
    public float delayBeforeNextPhase = 1.2f;

    public void Init(SideBetContainer sideBetContainer, EndAs endAs)
    {
        if (!sideBetContainer.HasActiveSideBet)
            throw new ArgumentException("c4p summary tried to put values with empty data");
        won = endAs.IsWin();
        totalPayout = sideBetContainer.Payout;
        pointsAmountText.Content = sideBetContainer.PointsDiff + " pt";
        pointsGapText.Content = endAs.IsQuit() ? "penalty points\n\n" : "point gap\n\n";
        maximumReachedText.Node.Active = sideBetContainer.MaximumCoinsReached;
        maximumReachedText.Content = sideBetContainer.HasLostAll ? $"Maximum reached\nYou had {FormatUtils.FormatBalance(totalPayout)}" : "Maximum reached";
        coinsPerPointText.Content = (won ? SummaryTexts.Gold : "-") + Write(sideBetContainer.Factor);
        // A win starts at zero because the roller counts it up later; a loss shows its final
        // figure at once, without a minus when the payout is 0.
        totalCoinsText.Content = won ? SummaryTexts.Gold + Write(0) : SummaryTexts.SignOfLoss(totalPayout) + Write(totalPayout);
        if (!won)
            totalCoinsText.Tint = SKColors.White;
        // The roller rewrites the total while it counts, so it needs the same prefix as the
        // starting text.
        roller.prefix = SummaryTexts.Gold;
    }

    public void OverrideC4pIcon(string altIcon) => c4pIcon.Art = altIcon;

    /// <param name="endFadeAction">Runs when the summary has faded out.</param>
    public void FadeInEquasion(Action endFadeAction)
    {
        m_endFadeAction = endFadeAction;
        Node.Active = true;
        currTween = Node.FadeTo(1, fadeTime).Then(FadeInResultsAndCalc);
    }

    /// <summary>A count that is cut short keeps its last figure while the summary fades.</summary>
    public void Skip() => OnC4PSummaryComplete();

    private static string Write(long coins) => FormatUtils.FormatBalanceWithCoinSprite(coins, addSpace: true);

    private void FadeInResultsAndCalc()
    {
        var appearance = resultsPanelCG.FadeTo(1, fadeTime);
        if (won)
        {
            currTween = appearance.Then(RollUp);
        }
        else
        {
            // The total's fade starts together with the panel's rather than after it, so it has to
            // be invisible from the start.
            totalCoinsText.Opacity = 0;
            currTween = totalCoinsText.FadeTo(1, fadeTime).Then(() => Delay(delayBeforeNextPhase * LongerAfterLoss, OnC4PSummaryComplete));
        }
    }

    private void RollUp()
    {
        roller.OnDone = () => Delay(delayBeforeNextPhase, OnC4PSummaryComplete);
        roller.RollUpBalance(totalPayout, RollTime);
        CardGamesSoundsController.Instance.PlayCoinsForPoints();
    }

    private void OnC4PSummaryComplete()
    {
        // The count and the current fade are stopped first, so that neither goes on beneath the
        // fade-out.
        roller.StopRoutines();
        roller.Sequence?.Cancel();
        currTween?.Cancel();
        Node.FadeTo(0, fadeTime).Then(() =>
        {
            Node.Active = false;
            m_endFadeAction?.Invoke();
        });
    }
}
