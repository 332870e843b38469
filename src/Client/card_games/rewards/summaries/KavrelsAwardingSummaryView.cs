/*
 * Plays the result of a kavrels match: a winner's coins roll up while his multiplier badge is
 * stamped onto its target, and a loser's remaining cost is taken out of the coin box. Init must
 * run first, because it settles the outcome, the amounts and the visible parts that the other
 * methods read. OnPlay and OnSkipped both bring a win to the full amount with the badge in place,
 * one over time and the other at once. In a play, ShowRewards follows the stamp, or the fade-in
 * alone after a loss.
 */
using cardGames.models;
using common;
using Engine;

namespace cardGames.views;

/// <summary>What a kavrels match has paid or cost. A winner's multiplier is stamped beside his coins while they roll up.</summary>
public class KavrelsAwardingSummaryView : AwardingSummaryBase
{
    private const double StampTime = .5;
    private const float RollTime = 1.1f;
    private const double NoteTime = 4.5;

    private long coinsAmount;

    /// <summary>What the multiplier has cost. The buy-in was paid when the match began.</summary>
    private long lostCoins;
    private bool maxCoinsReached;

    public Node winPanel = null!;
    public GoldKavrelView winKavrelMultiplier = null!;
    public GoldKavrelView loseKavrelMultiplier = null!;

    /// <summary>The place, turn and scale on which the stamped badge ends. It is the badge's sibling.</summary>
    public Node targetPosition = null!;
    public Text matchPayout = null!;
    public BalanceRoller balanceRoller = null!;
    public Text coinsNote = null!;

    /// <summary>Says that the player has left the match.</summary>
    public Text summaryText = null!;
    public Node toolTipButton = null!;
    public Node toolTipOpQuitButton = null!;
    public KavrelsAwardingSummaryTooltipView tooltip = null!;
    public Node maxCoinsTooltip = null!;

    /// <param name="totalLoss">What a lost match has cost, with what was paid at its start.</param>
    public void Init(EndAs endedAs, long xpPayout, KavrelsDataContainer kavrelsData, float multiplier, long coinsPayout, long totalLoss,
        ModularEndgameAvatars? avatarsData = null, bool overrideHideTooltip = false)
    {
        LoggerController.Write($"Kavrels summary: {endedAs}, {xpPayout} xp, {multiplier}x, {coinsPayout} coins won, {totalLoss} lost");
        Prepare(endedAs.IsWin(), xpPayout);
        coinsAmount = coinsPayout;
        // Only what goes beyond the buy-in is still to be taken: a total loss of 500 with 200 paid
        // at the start leaves 300. A total below the buy-in gives 0, since a negative loss would
        // add coins.
        lostCoins = Won ? 0 : Math.Max(0, totalLoss - kavrelsData.PaidAtStart);
        maxCoinsReached = Won && kavrelsData.MaximumCoinsReached;
        winPanel.Active = Won;
        loseKavrelMultiplier.Node.Active = !Won;
        (Won ? winKavrelMultiplier : loseKavrelMultiplier).Init(multiplier, gold: Won, GoldKavrelView.NeedsSmallFont(multiplier));
        // A win starts at zero for the roller to count up. A loss shows the whole cost including
        // the buy-in, though only lostCoins leaves the coin box.
        matchPayout.Content = Won ? WriteWin(0) : Style.FormatAmount(totalLoss);
        coinsNote.Content = Won ? "Coins won" : "Coins lost";
        summaryText.Node.Active = endedAs == EndAs.Quit && SaysMatchOver;

        toolTipOpQuitButton.Active = endedAs == EndAs.OpponentQuit && !overrideHideTooltip;
        toolTipButton.Active = !endedAs.IsQuit() && !overrideHideTooltip;
        if (toolTipButton.Active)
            tooltip.Setup(kavrelsData, avatarsData);
    }

    /// <summary>
    /// Does nothing unless the match was won at the coin limit, as found by Init. The note grows in
    /// for .3 seconds, starts to close 4.5 seconds after the call and is gone .22 seconds later.
    /// </summary>
    public void ShowCoinsLimitReached()
    {
        if (!maxCoinsReached)
            return;
        maxCoinsTooltip.Active = true;
        maxCoinsTooltip.Scale = new(.01f);
        maxCoinsTooltip.FadeTo(1, .3);
        maxCoinsTooltip.ScaleTo(1, .3);
        EndGameOverlay.Delay(NoteTime, () =>
        {
            maxCoinsTooltip.FadeTo(0, .22);
            maxCoinsTooltip.ScaleTo(0, .22).Then(() => maxCoinsTooltip.Active = false);
        });
    }

    protected virtual string WriteWin(long coins) => Style.FormatAmount(coins);

    /// <summary>
    /// A subclass that returns false keeps summaryText hidden even when the player has quit.
    /// </summary>
    protected virtual bool SaysMatchOver => true;

    protected virtual void PlayStampSound() => CardGamesSoundsController.Instance.EndGameKavrelStamp();

    protected virtual void ShineAfterSkip() => winKavrelMultiplier.Shine();

    protected override void OnPlay(Tween fadeIn) => fadeIn.Then(() =>
    {
        if (!Won)
        {
            ShowRewards();
            return;
        }
        // The roll takes 1.1 seconds and the stamp .5, so the rewards set off while the coins are
        // still counting.
        balanceRoller.RollUpBalance(coinsAmount, RollTime);
        StampKavrel(StampTime).Then(() =>
        {
            winKavrelMultiplier.Shine();
            ShowRewards();
            PlayStampSound();
        });
    });

    protected override void OnSkipped()
    {
        if (!Won)
            return;
        // The roller has to stop before the final amount is written, or its next step would
        // overwrite it.
        balanceRoller.StopRoutines();
        matchPayout.Content = WriteWin(coinsAmount);
        StampKavrel(seconds: 0).Then(ShineAfterSkip);
    }

    /// <summary>
    /// Moves, turns, scales and fades in the badge side by side. The fade takes at most .175
    /// seconds; with 0 seconds, as after a skip, it takes none either, so the badge is there at
    /// once.
    /// </summary>
    private Sequence StampKavrel(double seconds)
    {
        var badge = winKavrelMultiplier.Node;
        return this.Sequence(Stamp, Ease.Sine.In);

        void Stamp(Sequence stamp) => stamp
            .Join(badge.MoveTo(targetPosition.Position, seconds))
            .Join(badge.TurnTo(targetPosition.Turn, seconds))
            .Join(badge.ScaleTo(targetPosition.Scale, seconds))
            .Join(badge.FadeTo(1, Math.Min(seconds, .175), Ease.Linear));
    }

    /// <summary>
    /// The coin box changes only after initialCometDelay. The loss goes in as a negative amount, so
    /// lostCoins itself must stay zero or positive.
    /// </summary>
    private void ShowRewards()
    {
        FlyXpComet();
        if (Won)
            EndGameOverlay.FlyCoinsComet(coinsAmount, winPanel, extraDelay: initialCometDelay);
        else
            EndGameOverlay.Delay(initialCometDelay, () => EndGameOverlay.AddAmountToCoinbox(-lostCoins));
        itemRewards.Reveal();
    }
}
