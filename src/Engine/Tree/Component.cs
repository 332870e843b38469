using System.Collections;

namespace Engine;

/// <summary>
/// Behaviour of a node. Its members are set before <see cref="OnCreated"/>; the order of its life stands in src/Engine/README.md.
/// </summary>
public abstract class Component : TreeObject
{
    private bool enabled = true;

    public Node Node { get; internal set; } = null!;

    public Host Host => Node.Host;

    /// <summary>The component's own switch.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (this is IMeasured)
                Node?.InvalidateLayout();
            if (IsCreated)
                Life.Switch(this);
        }
    }

    /// <summary>Alive, switched on, on a node that is active.</summary>
    public bool IsRunning => IsOn;

    internal bool IsCreated { get; set; }
    internal bool IsOn { get; set; }
    internal bool IsStarted { get; set; }
    internal bool IsListed { get; set; }

    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }
    protected internal virtual void OnStarted() { }

    /// <summary>Once a step.</summary>
    protected internal virtual void OnUpdate() { }

    /// <summary>Once a step, after routines and animations: for what follows other nodes.</summary>
    protected internal virtual void OnLateUpdate() { }

    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }

    /// <summary>Called inside a change of the node's size, after the new size can be read.</summary>
    protected internal virtual void OnResized() { }

    /// <summary>
    /// Says that this component will look different from now on. A frame draws only what says so, moves or changes its size, so a visual that
    /// shows something else's state must notice when that changes.
    /// </summary>
    protected void Redraw()
    {
        Redraws++;
        if (Node != null)
            Host.Display.Moved();
    }

    /// <summary>Counts the calls of <see cref="Redraw"/>.</summary>
    internal int Redraws { get; private set; }

    /// <summary>Says that the order or the grouping of what is drawn changed.</summary>
    private protected void Reorder()
    {
        if (Node != null)
            Host.Display.Invalidate();
    }

    /// <summary>Destroys the component at the end of the step; its node stays.</summary>
    public void Destroy() => Host.Life.DestroyLater(this);

    public void DestroyNow() => Host.Life.Destroy(this);

    public override string ToString() => $"{GetType().Name} on {Node}";

    /// <summary>Starts a routine; its first part runs inside this call. On an inactive node nothing starts.</summary>
    public Routine Run(IEnumerator routine) => Host.Routines.Start(this, routine);

    public void StopRoutines() => Host.Routines.StopAll(this);

    /// <summary>Completes on the main thread; cancelled when the component is destroyed.</summary>
    public Task Until(Wait wait) => Host.Routines.Await(this, wait);

    /// <summary>Runs the action after a time; one of 0 inside the call. Goes on while the component is switched off.</summary>
    public Timer Delay(double seconds, Action action, Clock clock = Clock.Game) => Host.Timers.Delay(this, seconds, action, clock);

    public Timer Repeat(double first, double interval, Action action, Clock clock = Clock.Game) => Host.Timers.Repeat(this, first, interval, action, clock);

    /// <summary>Calls an operation of this component by its name, in the next step at the earliest.</summary>
    public Timer Call(string operation, double delay = 0, double interval = 0) =>
        Host.Timers.Call(this, Operations.Bind(this, operation), operation, delay, interval);

    /// <summary>Takes back the delayed calls of one operation, or all of this component's.</summary>
    public void CancelCalls(string? operation = null) => Host.Timers.Cancel(this, operation);
}
