namespace Engine;

/// <summary>
/// A place in the tree that carries components. A node without a way up to a scene is out of the tree: nothing of it
/// lives until it is attached, so a whole branch can be made and filled first.
/// </summary>
public sealed partial class Node : TreeObject
{
    private readonly List<Node> children = [];
    private readonly List<Component> components = [];
    private bool active = true;

    public Node(Host host, string name = "Node")
    {
        Host = host;
        Name = name;
    }

    /// <summary>Makes a child. Give it its components in <paramref name="fill"/>: they come to life together after it.</summary>
    public Node(Node parent, string name = "Node", Action<Node>? fill = null) : this(parent.Host, name)
    {
        fill?.Invoke(this);
        parent.Attach(this);
    }

    public Host Host { get; }
    public string Name { get; set; }
    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => children;
    public IReadOnlyList<Component> Components => components;

    /// <summary>The drawing component, if the node shows something itself.</summary>
    public Visual? Visual { get; private set; }

    /// <summary>The node's own switch; see <see cref="IsActive"/>.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || IsEnding)
                return;
            active = value;
            Parent?.InvalidateLayout();
            Host.Life.Refresh(this);
        }
    }

    /// <summary>Switched on, and so is everything above it up to the scene.</summary>
    public bool IsActive { get; internal set; }

    public Scene? Scene => Top.SceneHere;

    /// <summary>Lies directly in a scene, below no other node of it.</summary>
    public bool IsSceneRoot => Parent?.SceneHere != null;

    internal Scene? SceneHere { get; init; }
    internal bool IsRoot { get; init; }
    internal bool ShouldBeActive => active && !IsEnding && (IsRoot || Parent is { IsActive: true });

    private Node Top
    {
        get
        {
            var node = this;
            while (node.SceneHere == null && node.Parent != null)
                node = node.Parent;
            return node;
        }
    }

    public int Index => Parent?.children.IndexOf(this) ?? 0;

    public override string ToString() => Parent is { IsRoot: false } ? $"{Parent}/{Name}" : Name;

    /// <summary>Puts the child at <paramref name="index"/>, or last. It keeps the place it has on the canvas if asked, else its place within its parent.</summary>
    public void Attach(Node child, int index = -1, bool keepPlace = false)
    {
        if (Dead || child.Dead)
            throw new InvalidOperationException($"{child} can't go below {this}: {(Dead ? "the parent" : "the child")} was destroyed. Test IsAlive first.");
        if (child.IsEnding)
            throw new InvalidOperationException($"{child} can't go below {this}: it is being destroyed. Move it before that, in OnDisabled at the latest.");
        for (var above = this; above != null; above = above.Parent)
        {
            if (above == child)
                throw new InvalidOperationException($"{child} can't go below {this}, which lies within it.");
        }
        var place = keepPlace ? child.WorldMatrix : default;
        child.Parent?.Remove(child);
        child.Parent = this;
        children.Insert(index < 0 || index > children.Count ? children.Count : index, child);
        child.ParentChanged();
        if (keepPlace)
            child.WorldMatrix = place;
        InvalidateLayout();
        Host.Life.Refresh(child);
    }

    /// <summary>Takes the node out of the tree; it is switched off there but stays alive.</summary>
    public void Detach()
    {
        if (Parent is not { } parent)
            return;
        parent.Remove(this);
        Parent = null;
        ParentChanged();
        Host.Life.Refresh(this);
    }

    /// <summary>Moves the node among its siblings: later ones are drawn over earlier ones.</summary>
    public void MoveTo(int index)
    {
        if (Parent is not { } parent)
            return;
        parent.children.Remove(this);
        parent.children.Insert(index < 0 || index > parent.children.Count ? parent.children.Count : index, this);
        parent.InvalidateLayout();
        Host.Display.Invalidate();
    }

    /// <summary>Destroys the node with all below it at the end of the step. Until then it is alive and keeps its place.</summary>
    public void Destroy() => Host.Life.DestroyLater(this);

    public void DestroyNow() => Host.Life.Destroy(this);

    public void DestroyChildren()
    {
        foreach (var child in children.ToArray())
            child.Destroy();
    }

    public T Add<T>(Action<T>? set = null) where T : Component, new()
    {
        var component = new T();
        Add(component, set == null ? null : () => set(component));
        return component;
    }

    public void Add(Component component, Action? set = null)
    {
        if (Dead)
            throw new InvalidOperationException($"{this} was destroyed and can't take a {component.GetType().Name}. Test IsAlive first.");
        if (component.Node != null)
            throw new InvalidOperationException($"{component} already has a node.");
        if (component is Visual visual)
        {
            if (Visual != null)
                throw new InvalidOperationException($"{this} already shows a {Visual.GetType().Name}: put the {component.GetType().Name} on a child.");
            Visual = visual;
        }
        component.Node = this;
        components.Add(component);
        Host.Display.Invalidate();
        InvalidateLayout();
        set?.Invoke();
        if (IsActive)
            Host.Life.Wake(component);
    }

    private void Remove(Node child)
    {
        children.Remove(child);
        InvalidateLayout();
    }

    internal void Drop(Component component)
    {
        components.Remove(component);
        if (component == Visual)
            Visual = null;
        Host.Display.Invalidate();
        InvalidateLayout();
    }

    internal void Leave()
    {
        Parent?.Remove(this);
        Parent = null;
        Host.Display.Invalidate();
    }
}
