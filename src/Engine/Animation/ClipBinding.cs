/*
 * Resolves the paths and names in a clip to channels and operations once, in the constructor, so
 * that Show and Call needn't search the nodes again. A track or call that can't be resolved leaves
 * a message in Problems and is left out, while the rest still works. After that, Show writes the
 * values for a given time, Call makes one call by its index, and Read takes the present values,
 * which Show can blend from.
 */
using System.Reflection;

namespace Engine;

/// <summary>A clip with the nodes and components that it moves and calls, below one node.</summary>
internal sealed class ClipBinding
{
    private readonly record struct Line(Channel Channel, Curve Curve);

    private readonly record struct Target(TimedCall Call, Component Component, MethodInfo Operation);

    private readonly List<Line> lines = [];
    /// <summary>
    /// In the order of clip.Calls, which is by time. Unresolved calls leave no gap, so an index
    /// here can differ from the one in the clip.
    /// </summary>
    private readonly List<Target> targets = [];

    public ClipBinding(Clip clip, Node top)
    {
        Clip = clip;
        foreach (var track in clip.Tracks)
        {
            // Both ways to fail set problem: Find when there is no owner, Channel.Open when the
            // member doesn't fit.
            var owner = Find(top, track.Node, track.Component, out var problem);
            if (owner != null && Channel.Open(owner, track.Member, out problem) is { } channel)
                lines.Add(new(channel, track.Curve));
            else
                Problems.Add(problem!);
        }
        foreach (var call in clip.Calls)
        {
            if (Find(top, call, out var problem) is { } target)
                targets.Add(target);
            else
                Problems.Add(problem);
        }
    }

    public Clip Clip { get; }

    public List<string> Problems { get; } = [];

    public int CallCount => targets.Count;

    /// <summary>False when something it moves or calls was destroyed.</summary>
    public bool IsWhole => lines.TrueForAll(line => line.Channel.IsAlive) && targets.TrueForAll(target => target.Component.IsAlive());

    public double TimeOf(int call) => targets[call].Call.Time;

    public void Call(int call)
    {
        var (what, component, operation) = targets[call];
        // The component may have been destroyed since the constructor found it, for instance by an
        // earlier call.
        if (component.IsAlive())
            component.Host.Guard(() => Operations.Invoke(component, operation, what.Argument), component, what.Operation);
    }

    /// <summary>The values as they are, to go over from.</summary>
    public float[] Read() => lines.Select(line => line.Channel.IsAlive ? line.Channel.Value : 0).ToArray();

    /// <param name="before">What was seen before the clip, while it is blended in.</param>
    public void Show(double time, float[]? before, double blend)
    {
        // before[i] belongs to lines[i]: Read returns a value for dead channels too, so the
        // indices stay in step.
        for (var i = 0; i < lines.Count; i++)
        {
            var (channel, curve) = lines[i];
            if (!channel.IsAlive)
                continue;
            var value = channel.IsSwitch ? curve.Held((float)time) : curve.At((float)time);
            // With 10 before, 20 in the clip and a blend of 0.25 this gives 12.5. Switches take
            // the clip's value at once.
            if (before != null && !channel.IsSwitch)
                value = before[i] + (value - before[i]) * (float)blend;
            channel.Value = value;
        }
    }

    private static TreeObject? Find(Node top, string path, string? component, out string? problem)
    {
        problem = null;
        if ((path == "" ? top : top.FindPath(path)) is not { } node)
        {
            problem = $"there is no node '{path}' below {top}.{Nearest.Hint(path, AllBelow(top).Select(below => below.Name))}";
            return null;
        }
        if (component == null)
            return node;
        if (node.Components.FirstOrDefault(c => IsA(c.GetType(), component)) is { } found)
            return found;
        problem = $"{node} has no {component}.{Nearest.Hint(component, node.Components.Select(c => c.GetType().Name))}";
        return null;
    }

    /// <summary>
    /// Compares simple names up the chain of base types, so a track may name a base class;
    /// interfaces don't count.
    /// </summary>
    private static bool IsA(Type? type, string name) => type != null && (type.Name == name || IsA(type.BaseType, name));

    private static Target? Find(Node top, TimedCall call, out string problem)
    {
        if (Find(top, call.Node, null, out var missing) is not Node node)
        {
            problem = missing!;
            return null;
        }
        // The first component with a fitting operation gets the call, even if later ones have one
        // too.
        foreach (var component in node.Components)
        {
            if (Operations.Find(component.GetType(), call.Operation, call.Argument?.GetType()) is { } operation)
            {
                problem = "";
                return new(call, component, operation);
            }
        }
        var names = node.Components.SelectMany(c => Operations.Names(c.GetType())).Distinct();
        var argument = call.Argument == null ? "without parameters" : $"that takes a {call.Argument.GetType().Name}";
        problem = $"no component of {node} has an operation '{call.Operation}' {argument}." + Nearest.Hint(call.Operation, names);
        return null;
    }

    private static IEnumerable<Node> AllBelow(Node node) => node.Children.SelectMany(child => AllBelow(child).Prepend(child));
}
