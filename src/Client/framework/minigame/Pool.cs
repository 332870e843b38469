using System.Diagnostics;

namespace Velmora.Bits.Minigame;

/// <summary>Keeps objects for another use instead of leaving them to the garbage collector.</summary>
public class Pool<T>(Func<T> create, int capacity = 0, Action<T>? onSpawned = null, Action<T>? onDespawned = null) where T : class
{
    private readonly Func<T> _factory = create ?? throw new ArgumentNullException(nameof(create));

    public int FreeCount => Free.Count;

    protected Stack<T> Free { get; } = new(Math.Max(0, capacity));

    /// <summary>Makes new objects until that many are free.</summary>
    public void Prewarm(int targetCount)
    {
        for (var missing = targetCount - FreeCount; missing > 0; missing--)
            Free.Push(_factory());
    }

    public T Spawn()
    {
        var spawned = Free.TryPop(out var free) ? free : _factory();
        onSpawned?.Invoke(spawned);
        return spawned;
    }

    public virtual void Despawn(T target)
    {
        ArgumentNullException.ThrowIfNull(target);
        RefuseIfFree(target);
        onDespawned?.Invoke(target);
        Free.Push(target);
    }

    /// <summary>Searches all free objects, so only development builds do it.</summary>
    [Conditional("DEBUG")]
    private void RefuseIfFree(T target)
    {
        if (Free.Contains(target, ReferenceEqualityComparer.Instance))
            throw new ArgumentException("Target is already despawned!", nameof(target));
    }
}
