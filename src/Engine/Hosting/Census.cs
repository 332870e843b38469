namespace Engine;

/// <summary>How much a host holds. Two counts around a screen's life are equal if the screen left nothing behind.</summary>
public readonly record struct Census(int Nodes, int Components, int Routines, int Timers, int Tweens, int Pictures, int Bundles);

public abstract partial class Host
{
    /// <summary>Raised for every component, before its <c>OnCreated</c>.</summary>
    public event Action<Component>? ComponentCreated;

    public Census TakeCensus() => new(
        Nodes: CountNodes(Root),
        Components: Root.AllBelow<Component>().Count(),
        Routines: Routines.Count,
        Timers: Timers.Count,
        Tweens: Tweens.Below(Root).Length,
        Pictures: Pictures.OpenHolds,
        Bundles: Bundles.Count);

    internal void NoteCreated(Component component) => ComponentCreated?.Invoke(component);

    private static int CountNodes(Node node) => 1 + node.Children.Sum(CountNodes);
}
