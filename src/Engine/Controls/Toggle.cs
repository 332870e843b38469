namespace Engine;

/// <summary>A button that stays on or off. Below a <see cref="ToggleGroup"/> one of several is on.</summary>
public class Toggle : Button
{
    private const double TurnTime = .15;

    private bool on;
    private float shown;

    /// <summary>The player or the game turned it on or off.</summary>
    public event Action<bool>? Changed;

    public bool On
    {
        get => on;
        set
        {
            if (on == value)
                return;
            on = value;
            if (!IsCreated)
                return;
            this.Animate(() => shown, Show, on ? 1 : 0, IsStarted ? TurnTime : 0).On(Clock.Real);
            Group?.TakeChange(this);
            Host.Raise(Changed, on);
        }
    }

    /// <summary>What is seen only while it is on.</summary>
    public Visual[] OnLooks { get; set; } = [];

    /// <summary>Slides from the left end to the right one.</summary>
    public Node? Knob { get; set; }

    private ToggleGroup? Group => Node.GetAbove<ToggleGroup>();

    protected internal override void OnCreated()
    {
        Show(on ? 1 : 0);
        base.OnCreated();
    }

    protected override void OnClick()
    {
        if (!on || Group is null or { AllowsNone: true })
            On = !on;
    }

    private void Show(float part)
    {
        shown = part;
        foreach (var look in OnLooks)
            look.Opacity = part;
        if (Knob == null)
            return;
        var from = Host.RightToLeft ? 1 - part : part;
        Knob.AnchorMin = Knob.AnchorMax = new(from, .5f);
        Knob.Pivot = Knob.Pivot with { X = from };
    }
}
