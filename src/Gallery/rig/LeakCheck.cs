using System.Runtime.CompilerServices;
using Engine;

namespace Gallery;

/// <summary>The one check that something leaves nothing behind: no node, routine, timer, tween, picture, bundle or subscription.</summary>
public static class LeakCheck
{
    /// <summary>Runs a visit once, so that caches and pools fill, and then again; what the later visits leave is a leak.</summary>
    /// <param name="visit">Opens something, steps, and closes it again. It must not keep what it opened in a variable outside.</param>
    /// <returns>One line for each kind of leak.</returns>
    public static IReadOnlyList<string> FindLeaks(this HeadlessHost host, Action visit, int times = 1)
    {
        var before = Visit(host, visit, 1);
        var created = new List<WeakReference<Component>>();
        void Note(Component component) => created.Add(new(component));
        host.ComponentCreated += Note;
        Census after;
        try { after = Visit(host, visit, times); }
        finally { host.ComponentCreated -= Note; }
        GC.Collect();
        var leaks = new List<string>();
        if (after != before)
            leaks.Add($"Before: {before}. After: {after}.");
        // A subscription that stayed is found by what it keeps from the garbage collector.
        var kept = created.Select(reference => reference.TryGetTarget(out var component) && !component.IsAlive() ? component.GetType().Name : null);
        leaks.AddRange(kept.OfType<string>().CountBy(type => type).Select(each => $"Destroyed but still referred to: {each.Value} × {each.Key}."));
        return leaks;
    }

    // A call of its own, so that no local variable holds what was visited.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static Census Visit(HeadlessHost host, Action visit, int times)
    {
        for (var left = times; left > 0; left--)
            host.Do(visit);
        // The engine's lists of what to update, draw and point at drop the destroyed when they are next used.
        host.Input.PointerLeft();
        host.Run(2 * TestWorld.Frame);
        host.Picture().Dispose();
        return host.TakeCensus();
    }
}
