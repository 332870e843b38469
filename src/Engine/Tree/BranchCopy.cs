using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

internal sealed class BranchCopy
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> Events = new();
    private static readonly ConcurrentDictionary<Type, bool> Holders = new();

    private readonly Dictionary<TreeObject, TreeObject> copies = [];
    private readonly List<(Component From, Component To)> components = [];

    public Node Of(Node top)
    {
        var copy = CopyNode(top);
        // Containers go first. A setter that reads a size makes them arrange, and with their default settings they would lose a given width.
        foreach (var (from, to) in components.OrderBy(pair => pair.From is not Container))
        {
            foreach (var member in Members.Of(from.GetType()).All)
            {
                var value = Led(member.Type, member.Get(from));
                // Setters may do more than store, and some refuse what would change nothing.
                if (!Equals(member.Get(to), value))
                    member.Set(to, value);
            }
            foreach (var listeners in EventsOf(from.GetType()))
                listeners.SetValue(to, Led(listeners.FieldType, listeners.GetValue(from)));
        }
        return copy;
    }

    private Node CopyNode(Node node)
    {
        var copy = new Node(node.Host, node.Name);
        copy.TakePlaceOf(node);
        copies[node] = copy;
        foreach (var component in node.Components)
        {
            var made = Make(component);
            copies[component] = made;
            components.Add((component, made));
            copy.Add(made);
        }
        foreach (var child in node.Children)
            copy.Attach(CopyNode(child));
        return copy;
    }

    private static Component Make(Component like)
    {
        try { return (Component)Activator.CreateInstance(like.GetType())!; }
        catch (MissingMethodException) { throw new InvalidOperationException($"{like} can't be copied: {like.GetType().Name} needs a public constructor without parameters."); }
    }

    /// <summary>The value as the copy has it.</summary>
    private object? Led(Type type, object? value)
    {
        if (value == null || type.IsValueType || type == typeof(string))
            return value;
        if (value is TreeObject part)
            return copies.GetValueOrDefault(part, part);
        if (value is Delegate listeners)
            return Led(listeners);
        if (PartTypes.ItemOf(type) is { } item)
            return PartTypes.MakeList(type, item, [.. ((System.Collections.IEnumerable)value).Cast<object?>().Select(each => Led(item, each))]);
        return HoldsParts(type) ? CopyData(value) : value;
    }

    private Delegate? Led(Delegate listeners)
    {
        Delegate? led = null;
        foreach (var listener in listeners.GetInvocationList())
        {
            if (listener.Target is NamedCall call)
                led = Delegate.Combine(led, listener.Method.CreateDelegate(listener.GetType(), call.On((Component)copies.GetValueOrDefault(call.Target, call.Target))));
        }
        return led;
    }

    private object CopyData(object data)
    {
        var copy = Activator.CreateInstance(data.GetType())!;
        foreach (var member in Members.Of(data.GetType()).All)
            member.Set(copy, Led(member.Type, member.Get(data)));
        return copy;
    }

    /// <summary>Plain data is shared with the copy, unless it leads to parts of the tree.</summary>
    private static bool HoldsParts(Type type) => Holders.GetOrAdd(type, static type => type.GetConstructor([]) != null
        && Members.Of(type).All.Any(member => PartTypes.IsPart(PartTypes.ItemOf(member.Type) ?? member.Type)));

    /// <summary>The listeners of an event are in a field of its name, in the class that declares it.</summary>
    private static FieldInfo[] EventsOf(Type type) => Events.GetOrAdd(type, static type => type.GetEvents(BindingFlags.Instance | BindingFlags.Public)
        .Select(happening => happening.DeclaringType!.GetField(happening.Name, BindingFlags.Instance | BindingFlags.NonPublic))
        .OfType<FieldInfo>().ToArray());
}
