namespace Engine;

/// <summary>
/// Creates, switches, starts, updates and destroys what stands in the tree. Every pass goes through a list taken before
/// it, parents first, and leaves out what was destroyed or switched off on the way.
/// </summary>
internal sealed class Life(Host host)
{
    private readonly Stack<List<Component>> spare = new();
    private readonly List<Component> starting = [];
    private readonly List<Component> updating = [];
    private readonly List<Component> lateUpdating = [];
    private readonly List<TreeObject> doomed = [];
    private int lateUpdated;

    /// <summary>Brings a branch in line with its switches and its parents, after either changed.</summary>
    public void Refresh(Node top)
    {
        host.Display.Invalidate();
        if (top.IsActive == top.ShouldBeActive)
            return;
        var list = Take();
        var gone = top.IsActive;
        Mark(top, list);
        if (gone)
            PutToSleep(list);
        else
            Wake(list, top);
        Give(list);
    }

    public void Wake(Component component)
    {
        var list = Take();
        list.Add(component);
        Wake(list, null);
        Give(list);
    }

    private void Wake(List<Component> list, Node? top)
    {
        foreach (var component in list)
        {
            if (component.IsCreated || component.IsEnding || !component.Node.IsActive)
                continue;
            component.IsCreated = true;
            host.NoteCreated(component);
            host.Guard(component.OnCreated, component, nameof(Component.OnCreated));
        }
        foreach (var component in list)
            Switch(component);
        if (top?.SceneHere is { } scene)
            scene.ReportLoaded();
    }

    private void PutToSleep(List<Component> list)
    {
        // First all routines, then the news: a listener may switch the branch on again and start new ones.
        foreach (var component in list)
            host.Routines.StopAll(component);
        host.Input.Forget();
        foreach (var component in list)
            Switch(component);
    }

    /// <summary>Tells a component that it was switched on or off, by itself or with its node.</summary>
    public static void Switch(Component component)
    {
        var on = component.IsCreated && !component.IsEnding && component.Enabled && component.Node.IsActive;
        if (on == component.IsOn)
            return;
        component.IsOn = on;
        var host = component.Host;
        host.Display.Invalidate();
        if (on)
            host.Life.SwitchOn(component);
        else
            host.Guard(component.OnDisabled, component, nameof(Component.OnDisabled));
    }

    private void SwitchOn(Component component)
    {
        if (!component.IsStarted)
            starting.Add(component);
        if (!component.IsListed)
        {
            component.IsListed = true;
            var hooks = Hooks.Of(component);
            if (hooks.Update)
                updating.Add(component);
            if (hooks.LateUpdate)
                lateUpdating.Add(component);
        }
        host.Guard(component.OnEnabled, component, nameof(Component.OnEnabled));
    }

    /// <summary>Starts what was switched on since the last time, and what that brings along.</summary>
    public void Start()
    {
        for (var i = 0; i < starting.Count; i++)
        {
            var component = starting[i];
            if (component.IsStarted || !component.IsOn)
                continue;
            component.IsStarted = true;
            host.Guard(component.OnStarted, component, nameof(Component.OnStarted));
        }
        starting.Clear();
    }

    public void Update()
    {
        var count = updating.Count;
        for (var i = 0; i < count; i++)
        {
            var component = updating[i];
            if (!component.IsOn || !component.IsStarted)
                continue;
            try { component.OnUpdate(); }
            catch (Exception e) { host.Report(e, component, nameof(Component.OnUpdate)); }
        }
    }

    /// <summary>Reaches each component once in a step: a second call is for those that came since the first.</summary>
    public void LateUpdate()
    {
        for (Start(); lateUpdated < lateUpdating.Count; Start())
        {
            var component = lateUpdating[lateUpdated++];
            if (!component.IsOn || !component.IsStarted)
                continue;
            try { component.OnLateUpdate(); }
            catch (Exception e) { host.Report(e, component, nameof(Component.OnLateUpdate)); }
        }
    }

    private static void Compact(List<Component> list)
    {
        var kept = 0;
        for (var i = 0; i < list.Count; i++)
        {
            if (list[i].IsOn)
                list[kept++] = list[i];
            else
                list[i].IsListed = false;
        }
        list.RemoveRange(kept, list.Count - kept);
    }

    public void DestroyLater(TreeObject thing)
    {
        if (!thing.Dead)
            doomed.Add(thing);
    }

    public void EndStep()
    {
        DestroyDoomed();
        Compact(updating);
        Compact(lateUpdating);
        lateUpdated = 0;
    }

    private void DestroyDoomed()
    {
        // What a destroyed object dooms goes in the same step.
        for (var i = 0; i < doomed.Count; i++)
        {
            if (doomed[i] is Node node)
                Destroy(node);
            else if (doomed[i] is Component component)
                Destroy(component);
        }
        doomed.Clear();
    }

    public void Destroy(Component component)
    {
        if (component.IsEnding)
            return;
        component.IsEnding = true;
        Switch(component);
        Finish(component);
        component.Node.Drop(component);
    }

    public void Destroy(Node node)
    {
        node.Active = false;
        // Somebody who was told of that may have been faster.
        if (node.IsEnding)
            return;
        var (nodes, list) = (new List<Node>(), Take());
        Collect(node, nodes, list);
        // Some may have been switched on again.
        foreach (var component in list)
            Switch(component);
        foreach (var component in list)
            Finish(component);
        Give(list);
        foreach (var each in nodes)
            each.End(host);
        node.Leave();
    }

    private void Finish(Component component)
    {
        if (component.IsCreated)
            host.Guard(component.OnDestroyed, component, nameof(Component.OnDestroyed));
        component.End(host);
        host.Routines.StopAll(component);
    }

    private static void Collect(Node node, List<Node> nodes, List<Component> list)
    {
        node.IsEnding = true;
        nodes.Add(node);
        foreach (var component in node.Components)
        {
            if (component.IsEnding)
                continue;
            component.IsEnding = true;
            list.Add(component);
        }
        foreach (var child in node.Children)
            Collect(child, nodes, list);
    }

    private static void Mark(Node node, List<Component> list)
    {
        node.IsActive = node.ShouldBeActive;
        list.AddRange(node.Components);
        foreach (var child in node.Children)
        {
            if (child.IsActive != child.ShouldBeActive)
                Mark(child, list);
        }
    }

    private List<Component> Take() => spare.TryPop(out var list) ? list : [];

    private void Give(List<Component> list)
    {
        list.Clear();
        spare.Push(list);
    }
}
