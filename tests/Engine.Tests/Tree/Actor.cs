using System.Collections;

namespace Engine.Tests;

/// <summary>Takes part in everything, remembers what it was told, and lets a test interfere there.</summary>
internal sealed class Actor : Visual, IPress, IClick, IDrag, IHover, IKeys, ISelectable
{
    public List<Actor> All = [];
    public Action<Actor, string>? Then;

    public List<string> Told { get; } = [];

    /// <summary>The first thing that it was told out of turn.</summary>
    public string? Fault
    {
        get
        {
            var (isOn, isStarted, isGone) = (false, false, false);
            for (var i = 0; i < Told.Count; i++)
            {
                var what = Told[i];
                var isRight = what switch
                {
                    "created" => i == 0,
                    "enabled" => !isOn && !isGone,
                    "started" => isOn && !isStarted,
                    "disabled" => isOn,
                    "destroyed" => !isOn && !isGone,
                    "resized" or "tween" or "delay" or "routine" or "task" or "call" => !isGone,
                    // Whoever waits for something hears of its end in any case.
                    "loaded" or "routine's end" or "tween's end" or "clip's end" => true,
                    _ => isOn && isStarted,
                };
                if (!isRight)
                    return $"{Node.Name}: '{what}' after {string.Join(", ", Told.Take(i).TakeLast(8))}";
                isOn = what == "enabled" || (isOn && what != "disabled");
                isStarted |= what == "started";
                isGone |= what == "destroyed";
            }
            return isOn ? $"{Node.Name} lives on after {string.Join(", ", Told.TakeLast(8))}" : null;
        }
    }

    public void Say(string what)
    {
        Told.Add(what);
        Then?.Invoke(this, what);
    }

    protected internal override void OnCreated()
    {
        All.Add(this);
        Say("created");
    }

    protected internal override void OnStarted()
    {
        Node.Get<Animator>()?.Play("clip").WhenEnded(_ => Say("clip's end"));
        Say("started");
        Run(Wait());
        _ = Await();
        this.Animate(0f, 1f, .02, _ => Say("tween")).WhenEnded(_ => Say("tween's end"));
        Delay(.01, () => Say("delay"));
    }

    private IEnumerator Wait()
    {
        try
        {
            yield return null;
            Say("routine");
            yield return Engine.Wait.Until(() => false);
        }
        finally
        {
            Say("routine's end");
        }
    }

    private async Task Await()
    {
        await Until(Engine.Wait.Step);
        Say("task");
    }

    protected internal override void OnEnabled() => Say("enabled");

    protected internal override void OnUpdate() => Say("update");

    protected internal override void OnLateUpdate() => Say("late update");

    protected internal override void OnDisabled() => Say("disabled");

    protected internal override void OnDestroyed() => Say("destroyed");

    protected internal override void OnResized() => Say("resized");

    protected internal override void Draw(Painter painter) => Say("draw");

    void IPress.OnPointerDown(PointerEvent e) => Say("down");

    void IPress.OnPointerUp(PointerEvent e) => Say("up");

    void IClick.OnPointerClick(PointerEvent e) => Say("click");

    void IDrag.OnBeginDrag(PointerEvent e) => Say("begin drag");

    void IDrag.OnDrag(PointerEvent e) => Say("drag");

    void IDrag.OnEndDrag(PointerEvent e) => Say("end drag");

    void IHover.OnPointerEnter(PointerEvent e) => Say("enter");

    void IHover.OnPointerExit(PointerEvent e) => Say("exit");

    bool IKeys.OnKeyDown(KeyPress key)
    {
        Say("key");
        return false;
    }

    void ISelectable.OnSelected() => Say("selected");

    void ISelectable.OnDeselected() => Say("deselected");
}
