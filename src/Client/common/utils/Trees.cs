namespace common;

/// <summary>Lazy walks through trees whose nodes know their children.</summary>
public static class Trees
{
    /// <summary>Each node before its children.</summary>
    public static IEnumerable<T> AsDFS<T>(T head, Func<T, IEnumerable<T>> childrenFunc)
    {
        yield return head;
        foreach (var child in childrenFunc(head))
        {
            foreach (var node in AsDFS(child, childrenFunc))
                yield return node;
        }
    }

    /// <summary>Level by level.</summary>
    public static IEnumerable<T> AsBFS<T>(T head, Func<T, IEnumerable<T>> childrenFunc)
    {
        var open = new Queue<T>([head]);
        while (open.TryDequeue(out var node))
        {
            yield return node;
            foreach (var child in childrenFunc(node))
                open.Enqueue(child);
        }
    }

    /// <summary>The children of <paramref name="head"/>, followed by the descendants of each in turn.</summary>
    public static IEnumerable<T> Descendants<T>(T head, Func<T, IEnumerable<T>> childrenFunc)
    {
        foreach (var child in childrenFunc(head))
            yield return child;
        foreach (var child in childrenFunc(head))
        {
            foreach (var node in Descendants(child, childrenFunc))
                yield return node;
        }
    }
}
