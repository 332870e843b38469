namespace Engine;

/// <summary>Searches. They include inactive nodes unless they say otherwise.</summary>
public sealed partial class Node
{
    /// <summary>The node of that name below this one: a direct child first, else each child is searched in turn the same way.</summary>
    public Node? Find(string name) => Find(name, static (node, wanted) => node.Name == wanted);

    /// <summary>The same search for a part of the name.</summary>
    public Node? FindPart(string part) => Find(part, static (node, wanted) => node.Name.Contains(wanted, StringComparison.Ordinal));

    /// <summary>Follows names from child to child: "Buttons/Yes".</summary>
    public Node? FindPath(string path)
    {
        var node = this;
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            node = name == ".." ? node.Parent : node.children.Find(child => child.Name == name);
            if (node == null)
                return null;
        }
        return node;
    }

    private Node? Find(string wanted, Func<Node, string, bool> fits)
    {
        foreach (var child in children)
        {
            if (fits(child, wanted))
                return child;
        }
        foreach (var child in children)
        {
            if (child.Find(wanted, fits) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>This node's own component of a type, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T found)
                return found;
        }
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first component of a type on this node or below.</summary>
    public T? GetBelow<T>(bool onlyActive = false) where T : class => AllBelow<T>(onlyActive).FirstOrDefault();

    /// <summary>The nearest component of a type on this node or above.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var node = this; node != null; node = node.Parent)
        {
            if (node.Get<T>() is { } found)
                return found;
        }
        return null;
    }

    /// <summary>All components of a type on this node and below, parents first.</summary>
    public IEnumerable<T> AllBelow<T>(bool onlyActive = false) where T : class
    {
        if (onlyActive && !IsActive)
            yield break;
        foreach (var component in components)
        {
            if (component is T found)
                yield return found;
        }
        foreach (var child in children)
        {
            foreach (var found in child.AllBelow<T>(onlyActive))
                yield return found;
        }
    }

    public bool IsWithin(Node other)
    {
        for (var node = this; node != null; node = node.Parent)
        {
            if (node == other)
                return true;
        }
        return false;
    }
}
