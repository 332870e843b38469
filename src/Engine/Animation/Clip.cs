namespace Engine;

/// <summary>A movement that was drawn up beforehand: values over time, and calls at set times. Many animators can play the same one.</summary>
/// <param name="Length">In seconds.</param>
public sealed record Clip(string Name, double Length, bool Loops = false)
{
    public IReadOnlyList<Track> Tracks { get; init; } = [];

    /// <summary>In the order in which they are made; those of the same time as they were given.</summary>
    public IReadOnlyList<TimedCall> Calls { get; init => field = value.OrderBy(call => call.Time).ToArray(); } = [];
}

/// <summary>What one number of a node or component does in a clip.</summary>
/// <param name="Member">A settable member: a number, a switch (on from 0.5), or one part of a place or colour ("Opacity", "Position.X", "Tint.Alpha").</param>
/// <param name="Curve">Its times are seconds since the start of the clip.</param>
/// <param name="Node">The path from the animator's node; empty for that node.</param>
/// <param name="Component">The type that has the member; the node itself if null.</param>
public sealed record Track(string Member, Curve Curve, string Node = "", string? Component = null);

/// <summary>Calls an operation at a time of the clip.</summary>
/// <param name="Node">The path from the animator's node; empty for that node.</param>
public sealed record TimedCall(double Time, string Operation, object? Argument = null, string Node = "");
