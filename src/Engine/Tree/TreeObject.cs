using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>What can be destroyed: nodes, components and scenes.</summary>
public abstract class TreeObject
{
    private List<Action>? atEnd;

    internal bool Dead { get; private set; }

    /// <summary>Its destruction has begun: it never comes to life again, whatever its last callbacks do.</summary>
    internal bool IsEnding { get; set; }

    /// <summary>Runs when this object is destroyed; at once if that has happened. Dispose the answer to take it back.</summary>
    public EndCall AtEnd(Action action)
    {
        if (Dead)
            action();
        else
            (atEnd ??= []).Add(action);
        return new EndCall(this, action);
    }

    internal void Forget(Action action) => atEnd?.Remove(action);

    /// <summary>Marks the object and tells whoever is bound to its life. A callback may bind new things: they end at once.</summary>
    internal void End(Host host)
    {
        Dead = IsEnding = true;
        if (Interlocked.Exchange(ref atEnd, null) is not { } calls)
            return;
        foreach (var call in calls)
            host.Guard(call, this, "what ends with it");
    }
}

public readonly record struct EndCall(TreeObject Owner, Action Action) : IDisposable
{
    public void Dispose() => Owner.Forget(Action);
}

public static class Living
{
    /// <summary>False for null and for what was destroyed.</summary>
    public static bool IsAlive([NotNullWhen(true)] this TreeObject? thing) => thing is { Dead: false };
}
