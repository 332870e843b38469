namespace Engine;

/// <summary>What a value goes through, and how long that way is.</summary>
internal readonly record struct Way<T>(Func<float, T> At, double Distance);

/// <summary>Changes one value.</summary>
public sealed class Tween<T> : Tween
{
    private readonly Arithmetic<T> math = Arithmetic.Of<T>();
    private readonly Func<T> get;
    private readonly Action<T> set;
    private readonly Func<T, Way<T>> plan;
    private readonly Pace pace;
    private readonly Ease ease;
    private readonly bool isOffset;
    private Way<T> way;
    private (bool IsSet, T Value) start;
    private T added = default!;

    /// <param name="plan">The way from where the value stands, or for an offset the way that is added to it.</param>
    internal Tween(TreeObject owner, Host host, Func<T> get, Action<T> set, Func<T, Way<T>> plan, Pace pace, Ease? ease, double delay, bool isOffset = false)
        : base(owner, host, delay)
    {
        (this.get, this.set, this.plan, this.pace, this.ease, this.isOffset) = (get, set, plan, pace, ease ?? Ease.Out, isOffset);
        Length = pace.Speed > 0 ? pace.For(plan(get()).Distance) : pace.Seconds;
    }

    /// <summary>Begins at this value instead of the one that stands there.</summary>
    public Tween<T> From(T value)
    {
        start = (true, value);
        if (pace.Speed > 0)
            Length = pace.For(plan(value).Distance);
        if (!HasFinished)
            BeginAnew();
        return this;
    }

    private protected override void Begin()
    {
        way = plan(start.IsSet ? start.Value : get());
        added = way.At(0);
    }

    private protected override void Show(double part, int rounds)
    {
        var value = way.At(ease.At((float)part));
        if (rounds > 0)
            value = math.Add(value, math.Scale(math.Subtract(way.At(1), way.At(0)), rounds));
        if (!isOffset)
        {
            set(value);
            return;
        }
        set(math.Add(get(), math.Subtract(value, added)));
        added = value;
    }
}
