namespace Engine;

public sealed partial class Node
{
    /// <summary>
    /// Makes the same branch again, as the last child of <paramref name="parent"/>. Public members of the components are
    /// taken over; those that lead to parts of this branch lead to the copy's. Of the listeners only those follow that a
    /// template named.
    /// </summary>
    public Node Copy(Node parent)
    {
        var copy = new BranchCopy().Of(this);
        parent.Attach(copy);
        return copy;
    }
}
