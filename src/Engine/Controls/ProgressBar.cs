namespace Engine;

/// <summary>Shows how much of something is reached.</summary>
[Element]
public sealed class ProgressBar : Component
{
    private float amount;

    /// <summary>Raised with the new amount.</summary>
    public event Action<float>? Changed;

    /// <summary>From 0 to 1.</summary>
    public float Amount
    {
        get => amount;
        set
        {
            var before = amount;
            amount = Math.Clamp(value, 0, 1);
            if (!IsCreated || amount == before)
                return;
            Show();
            Host.Raise(Changed, amount);
        }
    }

    /// <summary>The filled part.</summary>
    public Node? Filled { get; set; }

    /// <summary>How far it lies within the bar.</summary>
    public float Inset { get; set; } = 4;

    /// <summary>The amount up to which the filled part is the same round piece.</summary>
    public float Least => Node.CurrentSize is { X: > 0 } size ? Math.Min(1, size.Y / size.X) : 0;

    /// <summary>Goes to an amount instead of jumping there.</summary>
    public Tween<float> Grow(float to, Pace pace, Ease? ease = null) => this.Animate(() => amount, value => Amount = value, Math.Clamp(to, 0, 1), pace, ease);

    protected internal override void OnCreated() => Show();

    protected internal override void OnResized() => Show();

    private void Show()
    {
        if (Filled == null)
            return;
        var size = Node.CurrentSize;
        var start = Host.RightToLeft ? 1 : 0;
        Filled.Active = amount > 0;
        Filled.Pivot = new(start, .5f);
        Filled.AnchorMin = Filled.AnchorMax = new(start, .5f);
        Filled.X = start == 0 ? Inset : -Inset;
        // A little is still a round piece.
        Filled.Size = new(Math.Max(size.Y, size.X * amount) - 2 * Inset, size.Y - 2 * Inset);
    }
}
