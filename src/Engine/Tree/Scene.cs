namespace Engine;

/// <summary>A part of the game that is loaded and unloaded as one. Several can be there at once.</summary>
public sealed class Scene : TreeObject
{
    private readonly Action<Scene>? loaded;
    private bool isReported;

    internal Scene(Host host, string name, Action<Scene>? loaded)
    {
        Name = name;
        this.loaded = loaded;
        Root = new Node(host, name) { SceneHere = this };
        Root.Fill();
    }

    public string Name { get; }

    /// <summary>As large as the canvas; everything of the scene lies below it.</summary>
    public Node Root { get; }

    public override string ToString() => Name;

    internal void ReportLoaded()
    {
        if (isReported)
            return;
        isReported = true;
        loaded?.Invoke(this);
    }
}
