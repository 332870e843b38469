namespace Quillnet;

/// <summary>A queue that one thread fills and another empties at one go.</summary>
public sealed class SafeQueue<T>
{
    private readonly Queue<T> queue = new();

    public void Enqueue(T item)
    {
        lock (queue)
            queue.Enqueue(item);
    }

    /// <summary>False when there was nothing to take.</summary>
    public bool TryDequeueAll(out T[] items)
    {
        lock (queue)
        {
            items = [.. queue];
            queue.Clear();
            return items.Length > 0;
        }
    }
}
