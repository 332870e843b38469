namespace Engine;

/// <summary>Game time slows and stops with <see cref="Time.Scale"/>; real time doesn't.</summary>
public enum Clock { Game, Real }

/// <summary>The host's clocks. They stand still within a step.</summary>
public sealed class Time
{
    /// <summary>The most that one step adds to game time, so that a stall skips no animation.</summary>
    public const double LongestStep = .1;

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

    public double Of(Clock clock) => clock == Clock.Game ? Game : Real;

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
