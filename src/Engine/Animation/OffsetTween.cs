/*
 * Moves a property by replacing, at each step, the amount this tween added before with the amount
 * it wants now, and leaves the last amount in place when it ends.
 */
using System.Numerics;

namespace Engine;

/// <summary>Adds an amount to a property of a node; several at once add up.</summary>
internal sealed class OffsetTween : Tween
{
    private readonly Offsets offsets;
    private readonly Func<float, Vector3> way;
    private readonly Ease ease;
    private Vector3 added, kept;

    internal OffsetTween(TreeObject owner, Node node, OffsetKind kind, Func<float, Vector3> way, double length, Ease? ease, double delay)
        : base(owner, node.Host, delay)
    {
        offsets = node.Host.Tweens.OffsetsOf(node, kind);
        (this.way, this.ease, Length) = (way, ease ?? Ease.Out, length);
    }

    private protected override void Begin()
    {
        // Must come before the reset: what an earlier run left over would otherwise count as kept
        // in this one.
        Keep();
        kept = default;
    }

    private protected override void Show(double part, int rounds)
    {
        // If way(1) is 10, one round is done and way now gives 5, the total is 15, less what was
        // kept already.
        var wanted = way(ease.At((float)part)) + rounds * way(1) - kept;
        offsets.Change(added, wanted);
        added = wanted;
        if (!IsRunning)
            Keep();
    }

    internal override void OnEnd(bool finished)
    {
        base.OnEnd(finished);
        Keep();
    }

    private void Keep()
    {
        offsets.Keep(added);
        kept += added;
        added = default;
    }
}
