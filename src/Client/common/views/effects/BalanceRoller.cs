using System.Collections;
using common.utils;
using Engine;

namespace common;

/// <summary>Counts a number up from 0 and lets it pulse when it has arrived.</summary>
[Element]
public sealed class BalanceRoller : Component
{
    private const int FramesPerSecond = 60;

    private float baseScale = 1;
    private long finalAmount;

    /// <summary>Null for the first text below this node.</summary>
    public Text? balanceText;

    /// <summary>False counts in steps that are <see cref="updateRate"/> seconds apart.</summary>
    public bool everyFrame = true;

    public double updateRate = .1;
    public bool useFormattingWithCoin;
    public int coinIndex = 1;

    /// <summary>Stands before every figure, such as the tag of a material.</summary>
    public string prefix = "";
    public bool addSpace = true;

    /// <summary>Seconds of each half of a pulse.</summary>
    public float punchInterval = .35f;

    /// <summary>A factor of the text's own scale.</summary>
    public float punchScale = 1.1f;

    public int numOfPunches = 2;

    /// <summary>The pulse of the last roll.</summary>
    public Sequence? Sequence { get; set; }

    /// <summary>Called when the pulse ends, or by <see cref="Skip"/>.</summary>
    public Action? OnDone { get; set; }

    private Text Number => balanceText ??= Node.GetBelow<Text>()
        ?? throw new InvalidOperationException($"{this} has no text to count in: set balanceText, or put a text below it.");

    protected override void OnCreated() => baseScale = Number.Node.Scale.X;

    public Routine RollUpBalance(long amount, float totalTime, float delay = 0)
    {
        finalAmount = amount;
        return Run(Roll(amount, totalTime, delay));
    }

    /// <summary>Stops all rolls and shows the amount. A pulse that has begun goes on.</summary>
    public void Skip(bool doOnDone)
    {
        StopRoutines();
        Number.Content = useFormattingWithCoin ? Format(finalAmount) : FormatUtils.FormatBalance(finalAmount);
        if (doOnDone)
            OnDone?.Invoke();
    }

    private IEnumerator Roll(long amount, float totalTime, float delay)
    {
        yield return Wait.Seconds(delay);
        var steps = everyFrame ? CountFrames(amount, totalTime) : CountSteps(totalTime);
        var pause = everyFrame ? Wait.Step : Wait.Seconds(updateRate);
        for (var step = 1; step <= steps; step++)
        {
            Number.Content = Format(amount / steps * step);
            yield return pause;
        }
        Number.Content = Format(amount);
        Sequence = Animations.Sequence(this, Pulse, Ease.Sine.InOut);
        Sequence.Then(() => OnDone?.Invoke());
    }

    private static int CountFrames(long amount, float totalTime)
    {
        var frames = (int)MathF.Round(totalTime * FramesPerSecond);
        // With round steps the last digits would stand still.
        return frames > 0 && amount % frames == 0 ? frames + 1 : frames;
    }

    private int CountSteps(float totalTime) => updateRate > 0 ? Math.Max(1, (int)MathF.Round(totalTime / (float)updateRate)) : 0;

    private void Pulse(Sequence pulse)
    {
        for (var i = 0; i < numOfPunches; i++)
            pulse.Append(Number.ScaleTo(baseScale * punchScale, punchInterval)).Append(Number.ScaleTo(baseScale, punchInterval));
    }

    private string Format(long value) =>
        prefix + (useFormattingWithCoin ? FormatUtils.FormatBalanceWithCoinSprite(value, coinIndex, addSpace, toTheLeft: true) : FormatUtils.FormatBuyIn(value));
}
