namespace Engine;

/// <summary>How long a tween takes: a number of seconds, or as long as its way needs at a speed.</summary>
public readonly record struct Pace
{
    internal double Seconds { get; private init; }
    internal double Speed { get; private init; }

    /// <param name="speed">Units, degrees or whatever the value counts in, per second.</param>
    public static Pace At(double speed) => speed > 0
        ? new() { Speed = speed }
        : throw new ArgumentOutOfRangeException(nameof(speed), speed, "A speed must be above 0.");

    public static implicit operator Pace(double seconds) => new() { Seconds = Math.Max(0, seconds) };

    internal double For(double distance) => Speed > 0 ? distance / Speed : Seconds;
}
