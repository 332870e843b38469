using System.Numerics;
using common;
using Engine;
using Gallery;
using rummy.views.overlays;

namespace Benchmarks;

/// <summary>
/// Looks at every visible node of a game in every step, and notes what no eye should meet: what shows or is gone for a few steps only, and what
/// moves far or changes its size in a single one, while it rests before and after. For the eye, what comes in the place of something that looks the same
/// is still that thing.
/// </summary>
internal sealed class MotionWatch(Host host)
{
    /// <summary>In steps. Nobody means to show or hide anything for so short a time.</summary>
    private const int Flash = 5;

    /// <summary>In canvas units.</summary>
    private const float ShortestJump = 25;
    private const float SmallestArea = 400;

    /// <summary>Nobody takes what appears farther away for what has gone.</summary>
    private const float LongestJump = 250;

    /// <summary>A change of size counts if it is greater than this, and the node rests if it is less than <see cref="Rest"/>.</summary>
    private const float Growth = 1.25f;
    private const float Rest = 1.03f;

    private const float FaintestOpacity = .1f;
    private const int Memory = 4;

    private readonly Dictionary<Node, Track> tracks = [];
    private int step;
    private int coveredUntil = 1;

    /// <summary>Tells of the seconds since the start, of what was seen, the path of its node, and figures.</summary>
    public event Action<double, string, string, string>? Seen;

    public double Time => step * TestWorld.Frame;

    /// <summary>The lobby is built behind the welcome, and scenes change behind a curtain.</summary>
    private bool IsCovered => host.Root.AllBelow<Component>(onlyActive: true)
        .Any(part => part is transitionAnimationListener or WelcomeOverlay && part.Node.Get<Group>() is not { Opacity: < .5f });

    /// <summary>Call it once in each step.</summary>
    public void Look()
    {
        step++;
        if (IsCovered)
        {
            tracks.Clear();
            coveredUntil = step + 1;
            return;
        }
        Visit(host.Root, opacity: 1, above: null);
        var gone = tracks.Values.Where(track => track.Last.Step < step - Flash).ToList();
        tracks.Values.Where(track => track.Last.Step == step).Each(Judge);
        JudgeHeirs();
        gone.Where(track => track.Last.Step > coveredUntil).Each(JudgeLife);
        gone.ForEach(track => tracks.Remove(track.Node));
    }

    /// <returns>True if the node or anything below it can be seen.</returns>
    private bool Visit(Node node, float opacity, Track? above)
    {
        if (!node.IsActive)
            return false;
        if (node.Get<Group>() is { } group)
            opacity = group.IgnoresGroups ? group.Opacity : opacity * group.Opacity;
        if (opacity < FaintestOpacity)
            return false;
        if (!tracks.TryGetValue(node, out var track))
            track = new(node, above, step);
        var isSeen = node.Visual is { IsRunning: true } visual and not (Picture { Art: null, Image: null } or Text { Content: "" })
            && visual.Opacity * opacity > FaintestOpacity;
        track.Look = isSeen ? LookOf(node.Visual!) : null;
        foreach (var child in node.Children)
            isSeen |= Visit(child, opacity, track);
        if (!isSeen)
            return false;
        if (tracks.TryAdd(node, track))
            track.Path = $"{node}";
        if (track.Sights.Count > 0 && track.Last.Step < step - 1)
        {
            if (above?.Last.Step != track.Last.Step)
                Tell(track, step, $"gone for {step - 1 - track.Last.Step} steps");
            track.Sights.Clear();
        }
        var bounds = node.CanvasBounds;
        track.Sights.Add(new(step, new(bounds.MidX, bounds.MidY), new(bounds.Width, bounds.Height)));
        if (track.Sights.Count > Memory)
            track.Sights.RemoveAt(0);
        return true;
    }

    /// <summary>Looks at what happened one step ago, since only now it is known whether the node has come to rest.</summary>
    private void Judge(Track track)
    {
        if (track.Sights is not [.., var from, var to, var now])
            return;
        var jump = to.Middle - from.Middle;
        var longestRest = jump.Length() / 6;
        if (jump.Length() > ShortestJump)
        {
            var movesAlone = track.Above == null || Vector2.Distance(track.Above.MoveAt(to.Step), jump) > ShortestJump / 3;
            if (movesAlone && track.MoveAt(from.Step).Length() < longestRest && Vector2.Distance(to.Middle, now.Middle) < longestRest)
                Tell(track, to.Step, "jumps", $" from {from.Middle.X:0}, {from.Middle.Y:0}");
        }
        else if (track.Node.Visual is not (null or Text) && Change(from, to) > Growth && Change(to, now) < Rest)
        {
            Tell(track, to.Step, "snaps", $" from {from.Size.X:0} × {from.Size.Y:0}");
        }
    }

    private static float Change(Sight a, Sight b) => MathF.Max(a.Size.X / b.Size.X, b.Size.X / a.Size.X);

    /// <returns>Null for what can't be told from others.</returns>
    private static object? LookOf(Visual visual) => visual switch
    {
        Picture picture => picture.Art ?? (object?)picture.Image,
        Text text => text.Content,
        _ => visual.Node.Name == visual.GetType().Name ? null : visual.Node.Name,
    };

    /// <summary>Compares what came one step ago and rests with what had just gone near it, and looked the same.</summary>
    private void JudgeHeirs()
    {
        var came = tracks.Values.Where(track => track is { Look: not null, Sights.Count: 2 } && track.First == step - 1 && track.Last.Step == step).ToList();
        if (came.Count == 0)
            return;
        var left = tracks.Values.Where(track => track.Look != null && track.Last.Step > coveredUntil && track.Last.Step < step - 1).ToLookup(track => track.Look);
        var told = new HashSet<Track>();
        foreach (var heir in came)
        {
            if (left[heir.Look].Where(track => !track.HasHeir).MinBy(DistanceTo) is not { } former || DistanceTo(former) > LongestJump)
                continue;
            former.HasHeir = true;
            var pause = heir.First - former.Last.Step - 1;
            var jumps = DistanceTo(former) > ShortestJump && heir.MoveAt(step).Length() < DistanceTo(former) / 6;
            var snaps = heir.Node.Visual is not Text && Change(former.Last, heir.Sights[0]) > Growth && Change(heir.Sights[0], heir.Last) < Rest;
            if (!(pause > 0 || jumps || snaps) || !told.Add(heir.Top))
                continue;
            var (_, middle, size) = former.Last;
            var before = $"{size.X:0} × {size.Y:0} at {middle.X:0}, {middle.Y:0}";
            Tell(heir, heir.First, "replaces", $" what was {before} and has been gone for {pause} steps: {former.Path}");

            float DistanceTo(Track track) => Vector2.Distance(track.Last.Middle, heir.Sights[0].Middle);
        }
    }

    /// <summary>Tells of what was seen only for a moment, unless all around it was.</summary>
    private void JudgeLife(Track track)
    {
        var steps = track.Last.Step - track.First + 1;
        var wentWithAbove = track.Above is { } above && above.First == track.First && above.Last.Step == track.Last.Step;
        if (steps <= Flash && track.First > coveredUntil && !wentWithAbove)
            Tell(track, track.First, $"flashes for {steps} steps");
    }

    private void Tell(Track track, int at, string what, string figures = "")
    {
        var (_, middle, size) = track.Last;
        var isOnScreen = middle.X > 0 && middle.Y > 0 && middle.X < host.Root.Width && middle.Y < host.Root.Height;
        if (isOnScreen && size.X * size.Y > SmallestArea)
            Seen?.Invoke(at * TestWorld.Frame, what, track.Path, $"{size.X:0} × {size.Y:0} at {middle.X:0}, {middle.Y:0}{figures}");
    }

    private readonly record struct Sight(int Step, Vector2 Middle, Vector2 Size);

    /// <param name="above">That of the parent.</param>
    /// <param name="first">The step in which the node was first seen.</param>
    private sealed class Track(Node node, Track? above, int first)
    {
        public Node Node => node;
        public Track? Above => above;

        /// <summary>The highest node that has come with this one.</summary>
        public Track Top => above?.First == first ? above.Top : this;

        /// <summary>What makes two nodes look the same; null for one that only holds others.</summary>
        public object? Look { get; set; }

        /// <summary>Another node has been found that has taken its place.</summary>
        public bool HasHeir { get; set; }
        public int First => first;

        /// <summary>A node that has been destroyed doesn't know it any more.</summary>
        public string Path { get; set; } = "";

        /// <summary>The last few.</summary>
        public List<Sight> Sights { get; } = new(Memory + 1);

        public Sight Last => Sights.Count > 0 ? Sights[^1] : default;

        public Vector2 MoveAt(int step)
        {
            var at = Sights.FindIndex(sight => sight.Step == step);
            return at > 0 ? Sights[at].Middle - Sights[at - 1].Middle : default;
        }
    }
}
