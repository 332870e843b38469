namespace Engine;

public enum Clock
{
    /// <summary>Slows and stops with <see cref="Time.Scale"/>.</summary>
    Game,

    /// <summary>Measures how long something takes. On some systems it stands still while the machine sleeps.</summary>
    Real,

    /// <summary>
    /// The system's time of day, for what is due at a certain one. It goes on while the machine sleeps, and jumps when somebody sets it.
    /// Only waits can follow it; an animation on it runs in real time.
    /// </summary>
    Wall,
}

/// <summary>The host's clocks. They stand still within a step.</summary>
public sealed class Time
{
    /// <summary>The most that one step adds to game time, so that a stall skips no animation.</summary>
    public const double LongestStep = .1;

    /// <summary>Sums of steps fall short of round numbers by a rounding error; that must not cost a whole step. The wall clock counts in ticks.</summary>
    internal const double Slack = 1e-5;

    private double scale = 1;

    /// <summary>Seconds of game time since the start.</summary>
    public double Game { get; private set; }

    /// <summary>Seconds of real time since the start.</summary>
    public double Real { get; private set; }

    /// <summary>The system's clock as it was at the beginning of the step.</summary>
    public DateTimeOffset Now { get; internal set; }

    public double GameStep { get; private set; }
    public double RealStep { get; private set; }

    /// <summary>Counts the steps; the first is 1.</summary>
    public long Step { get; private set; }

    /// <summary>How fast game time runs; 0 stops it.</summary>
    public double Scale { get => scale; set => scale = Math.Max(0, value); }

    /// <summary>In seconds; the wall clock counts from 1970 on.</summary>
    public double Of(Clock clock) => clock switch
    {
        Clock.Game => Game,
        Clock.Real => Real,
        _ => (Now - DateTimeOffset.UnixEpoch).TotalSeconds,
    };

    public double StepOf(Clock clock) => clock == Clock.Game ? GameStep : RealStep;

    internal void Advance(double elapsed)
    {
        Step++;
        RealStep = Math.Max(0, elapsed);
        GameStep = Math.Min(RealStep * scale, LongestStep);
        Real += RealStep;
        Game += GameStep;
    }
}
