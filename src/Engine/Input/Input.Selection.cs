namespace Engine;

public sealed partial class Input
{
    /// <summary>The node that keys and typed text go to.</summary>
    public Node? Selected { get; private set; }

    /// <summary>True when the player got there by keys: only then a control needs to show that it is selected.</summary>
    public bool IsSelectedByKeys { get; private set; }

    /// <summary>Selects a node in place of the one before; null selects nothing. Inactive nodes can't be selected.</summary>
    public void Select(Node? node) => Select(node, false);

    /// <summary>If the selection lies in a branch that is about to go, what takes its place is selected. So whoever uses keys can go on there.</summary>
    public void HandOn(Node branch, Node successor)
    {
        if (Selected?.IsWithin(branch) == true)
            Select(successor, IsSelectedByKeys);
    }

    private void Select(Node? node, bool byKeys)
    {
        if (node is { IsActive: false })
            node = null;
        IsSelectedByKeys = byKeys;
        if (node == Selected)
            return;
        var before = Selected;
        Selected = node;
        if (before != null)
            Call<ISelectable, Input>(before, this, static (handler, _) => handler.OnDeselected());
        if (node != null && node == Selected)
            Call<ISelectable, Input>(node, this, static (handler, _) => handler.OnSelected());
    }

    /// <summary>A press selects what it meets, and keeps the selection when it stays within it.</summary>
    internal void SelectAt(Node? pressed)
    {
        for (var node = pressed; node != null; node = node.Parent)
        {
            // The margin of a field belongs to its text.
            var taker = Running<TextField>(node) is { CanBeUsed: true } field ? field.Entry.Node : node;
            if (taker != Selected && !CanBeSelected(taker))
                continue;
            Select(taker);
            return;
        }
        Select(null);
    }

    /// <summary>Called while a branch is switched off, before its components know.</summary>
    internal void Forget()
    {
        pointing.Forget();
        if (Selected is { IsActive: false })
            Select(null);
    }

    private bool CanBeSelected(Node node) => Any<ISelectable>(node, static handler => handler.CanBeSelected, ifItFails: false);

    private bool SelectNext(int direction)
    {
        var stops = new List<Node>();
        Collect(host.Root, stops);
        if (stops.Count == 0 || (stops.Count == 1 && stops[0] == Selected))
            return false;
        var at = stops.IndexOf(Selected!);
        if (at < 0 && direction < 0)
            at = 0;
        Select(stops[(at + direction + stops.Count) % stops.Count], true);
        return true;
    }

    // The selected node is in the list in any case, as the place to go on from.
    private void Collect(Node node, List<Node> into)
    {
        if (!node.IsActive)
            return;
        if (node == Selected || (CanBeSelected(node) && CanReach(node)))
            into.Add(node);
        foreach (var child in node.Children)
            Collect(child, into);
    }

    /// <summary>Keys use only what the pointer could use as well: nothing that lies under a popup or is out of sight.</summary>
    internal bool CanReach(Node? node)
    {
        if (node == null || !node.Reacts)
            return false;
        var middle = node.Middle;
        var size = host.Root.Size;
        return middle.X >= 0 && middle.Y >= 0 && middle.X < size.X && middle.Y < size.Y
            && host.Display.FindTop(middle) is { } top && top.IsWithin(node);
    }
}
