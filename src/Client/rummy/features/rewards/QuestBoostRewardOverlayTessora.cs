/*
 * Lays out the boosts in a centred row, plays the clip, and then sends them off to the quest
 * strip. The clip calls FlyBoosts, which starts one sequence for each visible boost, staggered by
 * index. The first sequence starts the award counter, and the last one ends the overlay through
 * AnimationDone. A return from the background ends it as well.
 */
using System.Numerics;
using cardGames.views;
using common;
using Engine;

namespace rummy.views;

/// <summary>The quest boost of the tile table. Its boosts fly to the table's strip one after another.</summary>
public sealed class QuestBoostRewardOverlayTessora : QuestBoostRewardOverlay
{
    private const float ArrivalTurn = -14;
    private const double FadeDelay = .1;
    private const double FadeTime = .3;

    public double animationDuration = .55;

    /// <summary>Seconds between two boosts.</summary>
    public double delay = .15;
    public float boostSpacing = 264;
    public Ease scaleCurve = Ease.Cubic.In;
    public Ease yCurve = Ease.Back.In;
    public Ease titleScaleCurve = Ease.Back.In;
    public Group glowBg = null!;
    public Node title = null!;

    /// <summary>Where the boosts go if the table has no strip.</summary>
    public Node corner = null!;

    /// <summary>The last one closes the overlay, so there must be one, whatever the momentum is.</summary>
    private int BoostCount => Math.Clamp((int)Award.Momentum, 1, boosts.Count);

    public override void PlayAnimation()
    {
        foreach (var (index, boost) in boosts.Index())
        {
            boost.holder.Active = index < BoostCount;
            // Centres the row on 0: with the default spacing three boosts stand at -264, 0 and
            // 264, two at -132 and 132.
            boost.holder.X = (index - (BoostCount - 1) / 2f) * boostSpacing;
        }
        animator.Play("Award");
    }

    /// <summary>Called at the end of the clip.</summary>
    public void FlyBoosts()
    {
        var background = BackgroundController.Instance;
        background.OnBackFromBackground += ResetAnimation;
        AtEnd(() => background.OnBackFromBackground -= ResetAnimation);
        FadeOutGraphics();
        for (var i = 0; i < BoostCount; i++)
            OutAnimation(delay * i, boosts[i].holder, isFirst: i == 0, isLast: i == BoostCount - 1);
    }

    private void OutAnimation(double boostDelay, Node holder, bool isFirst, bool isLast)
    {
        // Both ends are read once, before the delay, so a strip that moves later is not followed.
        var start = holder.CanvasPosition;
        var target = TableBannerView.Instance?.GetQuestBoostWorldPosition() ?? corner.CanvasPosition;
        this.Sequence(flight =>
        {
            // The progress itself is linear, because each axis bends it with its own curve, which
            // makes the path an arc.
            flight.Insert(boostDelay, this.Animate(0f, 1f, animationDuration, part =>
                holder.CanvasPosition = start + (target - start) * new Vector2(Ease.Sine.InOut.At(part), yCurve.At(part)), Ease.Linear));
            flight.Join(holder.ScaleTo(0, animationDuration, scaleCurve));
            flight.Join(holder.TurnTo(ArrivalTurn, animationDuration, Ease.Sine.InOut));
            if (isFirst)
                flight.Call(StartAwardCounter);
            // A single boost is first and last at once, so the wait leaves the counter one
            // flight's time before the overlay ends. With more boosts the later landings give it
            // time.
            if (isLast)
                flight.Delay(isFirst ? animationDuration : 0).Call(AnimationDone);
        });
    }

    private void FadeOutGraphics()
    {
        glowBg.FadeTo(0, FadeTime, delay: FadeDelay);
        title.FadeTo(0, FadeTime, delay: FadeDelay);
        title.ScaleTo(0, FadeTime, titleScaleCurve, FadeDelay);
    }

    private void ResetAnimation(bool timedOut, TimeSpan awayTime) => AnimationDone();
}
