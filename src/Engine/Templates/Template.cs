using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>A template in the colours of one theme, ready to be opened any number of times. Views have members of this type for what they make at run time.</summary>
public sealed class Template
{
    private readonly Func<HashSet<string>, Plan> compile;
    private readonly HashSet<string> uses = new(StringComparer.OrdinalIgnoreCase);
    private Plan? plan;

    /// <param name="compile">Makes the plan, and adds the names on which it depends to the set.</param>
    internal Template(string name, Func<HashSet<string>, Plan> compile)
    {
        Name = name;
        this.compile = compile;
    }

    public string Name { get; }

    /// <summary>Makes the template's nodes, sets all values and attaches them: they are created and enabled in this call, and start later.</summary>
    public Node Open(Node parent)
    {
        Compile(parent.Host);
        using var piece = parent.Host.Frames?.Begin($"opening {Name}");
        var node = plan.Make(parent.Host).Nodes[0];
        parent.Attach(node);
        return node;
    }

    /// <summary>The same, for the component that the caller goes on with.</summary>
    public T Open<T>(Node parent) where T : class
    {
        var node = Open(parent);
        return node.GetBelow<T>() ?? throw new InvalidOperationException($"The template '{Name}' has no {typeof(T).Name}.");
    }

    /// <summary>Does what only the first opening has to do, so that it won't hold up the frame in which the template is opened.</summary>
    public void Prepare(Host host) => Compile(host);

    [MemberNotNull(nameof(plan))]
    private void Compile(Host host)
    {
        if (plan != null)
            return;
        using var piece = host.Frames?.Begin($"compiling {Name}");
        plan = compile(uses);
    }

    internal bool IsCompiled => plan != null;

    internal void ForgetPlanIfItUses(string[] names)
    {
        if (uses.Overlaps(names))
            plan = null;
    }

    public override string ToString() => Name;
}
