namespace Engine;

/// <summary>What a template comes to: a list of nodes to make and values to set. It never changes.</summary>
internal sealed class Plan(NodePlan[] nodes, int components)
{
    /// <summary>Where a member's value is written, or else the element of the node.</summary>
    public FilePlace PlaceOf(int node, string? member = null)
    {
        var values = nodes[node].Components.SelectMany(component => component.Settings).Where(setting => setting.Name == member);
        return values.Select(setting => setting.Place).FirstOrDefault(nodes[node].Written);
    }

    /// <summary>Builds the branch out of the tree, with all values set. The first node holds the others.</summary>
    public Made Make(Host host)
    {
        var made = new Made(new Node[nodes.Length], new Component[components]);
        foreach (var plan in nodes)
        {
            var node = made.Nodes[plan.Index] = new Node(host, plan.Name);
            plan.Place.Apply(node);
            if (plan.Parent >= 0)
                made.Nodes[plan.Parent].Attach(node);
            foreach (var component in plan.Components)
                node.Add(made.Components[component.Index] = (Component)Activator.CreateInstance(component.Type)!);
        }
        foreach (var plan in nodes)
        {
            foreach (var component in plan.Components)
                Fill(made.Components[component.Index], component.Settings, made);
        }
        return made;
    }

    private static void Fill(Component component, List<Setting> settings, Made made)
    {
        foreach (var setting in settings)
        {
            try { setting.Apply(component, made); }
            catch (Exception e) { component.Host.Report(e, component, $"{setting.Place}: setting {setting.Name}"); }
        }
    }
}

/// <summary>The nodes and components of one branch under construction.</summary>
internal sealed record Made(Node[] Nodes, Component[] Components);

/// <summary>Gives a member its value; what leads to other parts leads to those of the same branch.</summary>
internal delegate object? Value(Made made);

internal sealed record Setting(FilePlace Place, string Name, Action<object, Made> Apply);

internal sealed record NodePlan(int Index, int Parent, string Name, FilePlace Written, PlacePlan Place, List<ComponentPlan> Components);

internal sealed record ComponentPlan(int Index, Type Type, FilePlace Place)
{
    public List<Setting> Settings { get; } = [];

    /// <summary>The file in which the parts that it names by its members are written.</summary>
    public string OwnFile { get; init; } = Place.File;

    /// <summary>Whether attributes without a dot reach it.</summary>
    public bool TakesAttributes { get; init; }
}
