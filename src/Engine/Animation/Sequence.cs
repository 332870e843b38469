/*
 * Plays tweens and calls along one time line. The build function fills items while the constructor
 * runs; after that the list is closed and marks holds every moment at which something begins or
 * ends. Show turns the eased part into a target time, and RunTo or RunBackTo moves there from mark
 * to mark, handing each inner tween its local time and making the calls. The field at is the time
 * reached so far, and all moves start from it.
 */
namespace Engine;

/// <summary>
/// Tweens and calls in a set order: made by <see cref="Animations.Sequence"/>, whose function gives each its place. It is
/// a tween itself, so it can be repeated, played backwards and put into another one.
/// </summary>
public sealed class Sequence : Tween
{
    /// <summary>
    /// Lies before 0, so that a run to 0 still counts as a move and reaches what begins there.
    /// </summary>
    private const double BeforeStart = -1;

    private sealed record Item(double Start, double End, Tween? Tween, Action? Call);

    private readonly List<Item> items = [];
    private readonly Ease ease;
    private double[] marks = [];
    private double lastStart;
    private double at = BeforeStart;
    private bool isBuilt;

    internal Sequence(TreeObject owner, Host host, Action<Sequence> build, Ease ease) : base(owner, host, 0)
    {
        this.ease = ease;
        host.Tweens.Build(() => build(this));
        // Closes the list only after the build function has run; marks need the final Length,
        // which a delay at the end may have pushed beyond the last item.
        isBuilt = true;
        marks = items.SelectMany(item => new[] { item.Start, item.End }).Append(Length).Distinct().Order().ToArray();
    }

    /// <summary>Begins when everything before has ended.</summary>
    public Sequence Append(Tween tween) => Insert(Length, tween);

    /// <summary>Begins together with the one before.</summary>
    public Sequence Join(Tween tween) => Insert(lastStart, tween);

    /// <summary>Begins at a time of the sequence.</summary>
    public Sequence Insert(double time, Tween tween)
    {
        if (!Host.Tweens.Take(tween))
            throw new InvalidOperationException("This tween already runs. Make it within the function that builds the sequence.");
        if (double.IsInfinity(tween.Span))
            throw new InvalidOperationException("A tween without an end has no place in a sequence. Loop the sequence, or give it a number of times.");
        return Add(new(time, time + tween.Span, tween, null));
    }

    public Sequence Delay(double seconds)
    {
        // A Join after a delay begins at its end: after 2 seconds of tween and a delay of 1, at 3.
        lastStart = Length += seconds;
        return this;
    }

    /// <summary>Calls when everything before has ended.</summary>
    public Sequence Call(Action action) => Call(Length, action);

    /// <summary>Calls at a time of the sequence.</summary>
    public Sequence Call(double time, Action action) => Add(new(time, time, null, action));

    private Sequence Add(Item item)
    {
        if (isBuilt)
            throw new InvalidOperationException("This sequence already runs. Give it all its parts in the function that builds it.");
        items.Add(item);
        lastStart = item.Start;
        // An item inserted early may end before the others, so the length only grows. Join follows
        // the item added last, not the one that ends last.
        Length = Math.Max(Length, item.End);
        return this;
    }

    private protected override void Begin() { }

    private protected override void Show(double part, int rounds)
    {
        // An ease may overshoot, but there is nothing before 0 or after Length to show.
        var target = Math.Clamp(ease.At((float)part), 0, 1) * Length;
        if (target > at + Slack)
            RunTo(target);
        else if (target < at - Slack)
            RunBackTo(target);
    }

    private protected override void Reset()
    {
        // Puts the values back without making calls; then at leaves 0, so that what begins at 0
        // comes again in the next round.
        Host.Tweens.Mute(() => RunBackTo(0));
        at = BeforeStart;
    }

    private protected override void Turn(bool isForwards, Looping how)
    {
        // A round backwards needs everything at its end first; the calls on that way are left out.
        if (!isForwards)
            Host.Tweens.Mute(() => RunTo(Length));
        else if (how == Looping.Again)
            Reset();
        else
            RenewItems();
    }

    internal override void Renew()
    {
        base.Renew();
        RenewItems();
    }

    internal override void OnEnd(bool finished)
    {
        base.OnEnd(finished);
        foreach (var item in items)
            item.Tween?.End(finished);
    }

    /// <summary>
    /// Unlike Reset, this leaves the values where they stand and only lets the items start afresh.
    /// </summary>
    private void RenewItems()
    {
        at = BeforeStart;
        foreach (var item in items)
            item.Tween?.Renew();
    }

    // It stops wherever something begins or ends, so that a call finds everything as it is at its time, however long the step is.
    private void RunTo(double target)
    {
        var move = Moves;
        for (var next = 0; at < target;)
        {
            while (next < marks.Length && marks[next] <= at)
                next++;
            // A mark within Slack beyond the target counts as reached, so rounding can't put off a
            // call.
            var stop = next < marks.Length && marks[next] <= target + Slack ? marks[next] : target;
            foreach (var item in items)
            {
                // Takes what overlaps the stretch. With A from 0 to 1, then a call, then B from 1
                // to 3, a step from .8 to 1.5 stops at 1: A gets its end, the call is made, B gets
                // 0; the next stretch gives B .5.
                if (item.Start < stop && item.End > at)
                    item.Tween?.MoveWithin(stop - item.Start);
            }
            // Set before the calls, so that one which moves the sequence starts from the true
            // time.
            at = stop;
            foreach (var item in items)
            {
                if (item.Start != stop)
                    continue;
                item.Tween?.MoveWithin(0);
                if (!Call(item, move))
                    return;
            }
        }
    }

    private void RunBackTo(double target)
    {
        var move = Moves;
        for (var next = marks.Length - 1; at > target;)
        {
            while (next >= 0 && marks[next] >= at)
                next--;
            var stop = next >= 0 && marks[next] >= target - Slack ? marks[next] : target;
            // Goes through the items in reverse, so that where two change the same value the
            // earlier one has the last word.
            for (var i = items.Count - 1; i >= 0; i--)
            {
                var item = items[i];
                if (item.Start > at || item.End < stop)
                    continue;
                // Back at or before its start, a tween is rewound; otherwise it gets its local
                // time. From 3 to .5 in the example of RunTo, B is rewound at the stop at 1 and A
                // then moves to .5.
                if (item.Start >= stop)
                    item.Tween?.Rewind();
                else
                    item.Tween?.MoveWithin(stop - item.Start);
            }
            at = stop;
            for (var i = items.Count - 1; i >= 0; i--)
            {
                if (items[i].Start == stop && !Call(items[i], move))
                    return;
            }
        }
    }

    /// <summary>False if the call ended, moved or paused the sequence.</summary>
    private bool Call(Item item, int move)
    {
        // Muting leaves out only the call; the tweens still move.
        if (item.Call != null && !Host.Tweens.IsMuted)
            Host.Guard(item.Call, Owner, "a call in a sequence");
        return Moves == move;
    }
}
