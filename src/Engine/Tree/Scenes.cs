namespace Engine;

/// <summary>What a scene is made of. It may prepare over several steps, on other threads too, before it fills the scene at once.</summary>
public abstract class SceneContent
{
    /// <summary>From 0 to 1; at 1 the scene can be filled.</summary>
    public abstract float Progress { get; }

    /// <summary>Makes the scene's nodes; they come to life together afterwards.</summary>
    public abstract void Fill(Node root);

    /// <summary>Content that needs no preparation.</summary>
    public static SceneContent From(Action<Node> fill) => new Ready(fill);

    private sealed class Ready(Action<Node> fill) : SceneContent
    {
        public override float Progress => 1;

        public override void Fill(Node root) => fill(root);
    }
}

/// <summary>A scene on its way.</summary>
public sealed class SceneLoad
{
    internal SceneLoad(string name, bool isAdditive, SceneContent? content) => (Name, IsAdditive, Content) = (name, isAdditive, content);

    public string Name { get; }

    /// <summary>Up to 1. A held scene waits at the content's full progress with <see cref="IsDone"/> still false.</summary>
    public float Progress => IsDone ? 1 : Content?.Progress ?? 0;

    /// <summary>While set, the prepared scene does not appear.</summary>
    public bool IsHeld { get; set; }

    public bool IsDone { get; internal set; }

    /// <summary>The scene, once it is there; null also when loading failed.</summary>
    public Scene? Scene { get; internal set; }

    /// <summary>For routines: over when loading has ended in any way.</summary>
    public Wait Completion => Wait.Until(() => IsDone);

    internal bool IsAdditive { get; }
    internal SceneContent? Content { get; }
}

/// <summary>The host's scenes: any number beside each other, of which one is the active one.</summary>
public sealed class Scenes
{
    private readonly Host host;
    private readonly List<Scene> all = [];
    private readonly List<SceneLoad> loading = [];
    private readonly Scene kept;

    internal Scenes(Host host)
    {
        this.host = host;
        kept = new Scene(host, "Kept", null);
        host.Root.Attach(kept.Root);
    }

    /// <summary>Finds the content of a scene by its name.</summary>
    public Func<string, SceneContent>? Source { get; set; }

    /// <summary>The scenes that are there, without the one that holds kept nodes.</summary>
    public IReadOnlyList<Scene> All => all;

    /// <summary>The scene that the game counts as the present one; new views go there.</summary>
    public Scene? Active { get; private set; }

    /// <summary>Raised when all of a scene is created and enabled, before it starts.</summary>
    public event Action<Scene>? Loaded;
    public event Action<Scene>? Unloaded;
    public event Action<Scene?>? ActiveChanged;

    /// <summary>Loads a scene from <see cref="Source"/>; without <paramref name="additive"/> it takes the place of all others.</summary>
    public SceneLoad Load(string name, bool additive = false, bool held = false)
    {
        SceneContent? content = null;
        host.Guard(
            () => content = (Source ?? throw new InvalidOperationException($"Scene '{name}' can't load: Scenes.Source is not set."))(name),
            kept.Root, $"loading scene '{name}'");
        var load = new SceneLoad(name, additive, content) { IsHeld = held };
        if (content == null)
            load.IsDone = true;
        else
            loading.Add(load);
        return load;
    }

    /// <summary>Shows a scene at once.</summary>
    public Scene Open(string name, SceneContent content, bool additive = false)
    {
        var before = additive ? [] : all.ToArray();
        var scene = new Scene(host, name, Report);
        host.Guard(() => content.Fill(scene.Root), scene.Root, $"filling scene '{name}'");
        all.Add(scene);
        var becomesActive = Active == null || !additive;
        // What comes to life in it finds it as the present one.
        if (becomesActive)
            Active = scene;
        host.Root.Attach(scene.Root, host.Root.Children.Count - 1);
        // Something in it may have gone on to another scene already.
        if (becomesActive && Active == scene)
            host.Raise(ActiveChanged, scene);
        foreach (var old in before)
            Unload(old);
        return scene;
    }

    public void Activate(Scene scene)
    {
        if (!all.Contains(scene))
            throw new ArgumentException($"Scene '{scene}' is not loaded and can't become the active one.");
        if (Active == scene)
            return;
        Active = scene;
        host.Raise(ActiveChanged, scene);
    }

    public void Unload(Scene scene)
    {
        if (!all.Remove(scene))
            return;
        scene.Root.DestroyNow();
        scene.End(host);
        if (Active == scene)
        {
            Active = all.LastOrDefault();
            host.Raise(ActiveChanged, Active);
        }
        host.Raise(Unloaded, scene);
    }

    /// <summary>Moves a node to where it survives the end of its scene.</summary>
    public void Keep(Node node) => kept.Root.Attach(node, keepPlace: true);

    public bool IsKept(Node node) => node.Scene == kept;

    internal void Step()
    {
        for (var i = 0; i < loading.Count; i++)
        {
            var load = loading[i];
            try
            {
                if (load.IsHeld || load.Content!.Progress < 1)
                    continue;
                load.Scene = Open(load.Name, load.Content, load.IsAdditive);
            }
            catch (Exception e)
            {
                host.Report(e, null, $"loading scene '{load.Name}'");
            }
            loading.RemoveAt(i--);
            load.IsDone = true;
        }
    }

    private void Report(Scene scene) => host.Raise(Loaded, scene);
}
