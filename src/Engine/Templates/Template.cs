namespace Engine;

/// <summary>A template in the colours of one theme, ready to be opened any number of times. Views have members of this type for what they make at run time.</summary>
public sealed class Template
{
    private readonly Lazy<Plan> plan;

    internal Template(string name, Func<Plan> compile)
    {
        Name = name;
        plan = new(compile);
    }

    public string Name { get; }

    /// <summary>Makes the template's nodes, sets all values and attaches them: they are created and enabled in this call, and start later.</summary>
    public Node Open(Node parent)
    {
        var node = plan.Value.Make(parent.Host).Nodes[0];
        parent.Attach(node);
        return node;
    }

    /// <summary>The same, for the component that the caller goes on with.</summary>
    public T Open<T>(Node parent) where T : class
    {
        var node = Open(parent);
        return node.GetBelow<T>() ?? throw new InvalidOperationException($"The template '{Name}' has no {typeof(T).Name}.");
    }

    public override string ToString() => Name;
}
