using Engine;

namespace common;

/// <summary>Finds root objects, and one component of each type, across the loaded scenes. It knows what was there at the last refresh.</summary>
public sealed class SceneUtils : Component
{
    private readonly HashSet<Node> rootObjects = [];
    private readonly Dictionary<Type, Component> cachedComponents = [];

    /// <summary>Root objects that survive scene changes.</summary>
    public List<Node> protectedRootObjects = [];
    public bool LogObjects = true;

    public static SceneUtils Instance => Singles.Get<SceneUtils>();

    protected override void OnCreated()
    {
        if (!Singles.First(this))
        {
            Node.DestroyNow();
            return;
        }
        if (!Host.Scenes.IsKept(Node))
            Host.Scenes.Keep(Node);
        RefreshComponents();
    }

    public void RefreshComponents()
    {
        rootObjects.Clear();
        cachedComponents.Clear();
        if (Host.Scenes.Active is { } scene)
            rootObjects.UnionWith(scene.Root.Children);
        rootObjects.UnionWith(protectedRootObjects);
        rootObjects.RemoveWhere(root => !root.IsAlive());
        foreach (var component in rootObjects.SelectMany(root => root.AllBelow<Component>()))
            cachedComponents.TryAdd(component.GetType(), component);
        if (LogObjects)
            LogFound();
    }

    public Node? GetRootObject(string name) => rootObjects.FirstOrDefault(root => root.IsAlive() && root.Name == name)
        ?? Fail<Node>($"no game object called {name} found");

    /// <summary>Finds exactly this type, no subclass of it.</summary>
    public T? GetStoredComponent<T>() where T : Component =>
        cachedComponents.GetValueOrDefault(typeof(T)) is { } found && found.IsAlive() ? (T)found : Fail<T>($"No component of type {typeof(T).Name} found");

    public void AddUndestroyableRootObject(Node rootObject)
    {
        if (!rootObject.IsSceneRoot)
            Fail<Node>($"{rootObject.Name} is not root object and won't be added to the protected list");
        else
            protectedRootObjects.Add(rootObject);
    }

    private static T? Fail<T>(string reason) where T : class
    {
        LoggerController.Error(reason);
        return null;
    }

    private void LogFound()
    {
        LoggerController.Write("game objects at root found:");
        rootObjects.Each(root => LoggerController.Write(root.Name));
        LoggerController.Write("cached components:");
        cachedComponents.Keys.Each(type => LoggerController.Write(type.Name));
    }
}
