using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>The host's running tweens.</summary>
public sealed class Tweens
{
    private readonly Host host;
    private readonly List<Tween> running = [];
    private readonly ConditionalWeakTable<Node, Offsets[]> offsets = [];
    private List<Tween>? unplaced;

    internal Tweens(Host host) => this.host = host;

    /// <summary>What new tweens follow unless they are told otherwise.</summary>
    public Clock Clock { get; set; }

    /// <summary>Sequences are being put back, not played: they make no calls.</summary>
    internal bool IsMuted { get; private set; }

    internal void Add(Tween tween)
    {
        if (unplaced != null)
        {
            unplaced.Add(tween);
            return;
        }
        tween.Since = host.Time.Step;
        tween.Start();
        if (!tween.IsRunning || tween.IsListed)
            return;
        tween.IsListed = true;
        running.Add(tween);
    }

    /// <summary>Runs the action with all new tweens held back; those that it gave no place start after it.</summary>
    internal void Build(Action build)
    {
        var outer = unplaced;
        var own = unplaced = [];
        try
        {
            build();
        }
        finally
        {
            unplaced = outer;
        }
        foreach (var tween in own)
            Add(tween);
    }

    /// <summary>Takes a tween that was held back; false if it already runs.</summary>
    internal bool Take(Tween tween) => unplaced?.Remove(tween) == true;

    internal void Mute(Action action)
    {
        var before = IsMuted;
        IsMuted = true;
        action();
        IsMuted = before;
    }

    internal Offsets OffsetsOf(Node node, OffsetKind kind) =>
        offsets.GetValue(node, static node => [.. Enum.GetValues<OffsetKind>().Select(each => new Offsets(node, each))])[(int)kind];

    internal Tween[] Below(Node node) => running.Where(tween => tween.IsRunning && tween.Owner.NodeHere.IsWithin(node)).ToArray();

    internal void Step()
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            var elapsed = host.Time.StepOf(tween.Clock);
            if (!tween.IsRunning || tween.IsPaused || tween.Since == host.Time.Step || elapsed == 0)
                continue;
            try
            {
                tween.Advance(elapsed);
            }
            catch (Exception e)
            {
                host.Report(e, tween.Owner, "a tween");
                tween.Cancel();
            }
        }
        running.RemoveAll(static tween => !(tween.IsListed = tween.IsRunning));
    }
}
