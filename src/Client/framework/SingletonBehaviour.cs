using Engine;

namespace Velmora.Bits;

/// <summary>A component that exists once and outlives scene changes. It is found or made when it is first asked for.</summary>
public abstract class SingletonBehaviour<T> : Component where T : SingletonBehaviour<T>, new()
{
    private sealed class Registration
    {
        public T? Instance;
        public bool ApplicationIsQuitting;
    }

    private static readonly PerHost<Registration> registration = new(() => new());

    /// <summary>The one instance; null once the program is ending.</summary>
    public static T? instance
    {
        get
        {
            var host = Host.Current;
            var registered = registration.Value;
            if (registered.ApplicationIsQuitting)
            {
                host.Log.Warning($"instance of '{typeof(T).FullName}' asked for after shutdown");
                return null;
            }
            lock (registered)
            {
                if (registered.Instance.IsAlive())
                    return registered.Instance;
                var found = host.Root.AllBelow<T>().ToList();
                registered.Instance = found.FirstOrDefault();
                if (found.Count > 1)
                {
                    host.Log.Error("more than one component of a single-instance type found, using the first");
                    return registered.Instance;
                }
                if (registered.Instance is { } present)
                {
                    host.Scenes.Keep(present.Node);
                    host.Log.Info($"using the instance found in the scene: {present.Node.Name}");
                    return present;
                }
                return Create(host, registered);
            }
        }
    }

    private static T Create(Host host, Registration registered)
    {
        var node = new Node(host, "(singleton) " + typeof(T).FullName);
        registered.Instance = node.Add<T>();
        host.Scenes.Keep(node);
        host.Log.Info($"{typeof(T).FullName} was created on '{node.Name}' because an instance is needed, and now survives scene loads");
        return registered.Instance;
    }

    protected override void OnCreated()
    {
        var registered = registration.Value;
        if (registered.Instance.IsAlive() && registered.Instance != this)
        {
            Node.DestroyNow();
            return;
        }
        registered.Instance = (T)this;
        Host.Quitting += Quit;
        AtEnd(() => Host.Quitting -= Quit);
    }

    protected override void OnDestroyed()
    {
        if (registration.Value.Instance == this)
            Quit();
    }

    private static void Quit() => registration.Value.ApplicationIsQuitting = true;
}
