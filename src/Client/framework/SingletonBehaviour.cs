using Engine;

namespace Velmora.Bits;

/// <summary>A component that exists once and outlives scene changes. It is found or made when it is first asked for.</summary>
public abstract class SingletonBehaviour<T> : Component where T : SingletonBehaviour<T>, new()
{
    private static readonly PerHost<bool> applicationIsQuitting = new();

    /// <summary>Throws once the instance has been destroyed. Code that runs during shutdown uses <see cref="Singles.Find{T}()"/>.</summary>
    public static T instance => Singles.Find<T>() ?? Provide(Host.Current);

    private static T Provide(Host host)
    {
        if (applicationIsQuitting.Value || !host.Root.IsAlive())
            throw new InvalidOperationException($"instance of '{typeof(T).FullName}' asked for after shutdown");
        // One on an inactive node has not registered yet.
        var found = host.Root.AllBelow<T>().ToList();
        if (found.Count == 0)
            return Create(host);
        var present = found[0];
        Singles.First(present);
        if (found.Count > 1)
        {
            host.Log.Error("more than one component of a single-instance type found, using the first");
            return present;
        }
        host.Scenes.Keep(present.Node);
        host.Log.Info($"using the instance found in the scene: {present.Node.Name}");
        return present;
    }

    private static T Create(Host host)
    {
        var node = new Node(host, "(singleton) " + typeof(T).FullName);
        var created = node.Add<T>();
        host.Scenes.Keep(node);
        host.Log.Info($"{typeof(T).FullName} was created on '{node.Name}' because an instance is needed, and now survives scene loads");
        return created;
    }

    protected override void OnCreated()
    {
        Singles.First((T)this);
        if (Singles.Find<T>() != this)
            Node.DestroyNow();
    }

    protected override void OnDestroyed()
    {
        if (Singles.Find<T>() == this)
            applicationIsQuitting.Value = true;
    }
}
