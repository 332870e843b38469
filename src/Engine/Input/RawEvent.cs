using System.Numerics;

namespace Engine;

internal enum RawKind { Moved, Pressed, Released, Left, Wheel, KeyDown, KeyUp, Text, Composition, FocusLost }

/// <summary>What happened outside, until the step hands it on. Only the members of its kind are set.</summary>
internal readonly record struct RawEvent(RawKind Kind)
{
    /// <summary>0 is the mouse.</summary>
    public long Finger { get; init; }
    public PointerButton Button { get; init; }

    /// <summary>When it happened, in the host's real time. Null if only the step is known that hands it on.</summary>
    public double? Time { get; init; }

    /// <summary>A point of the canvas, or the wheel's notches.</summary>
    public Vector2 Point { get; init; }

    public KeyPress Key { get; init; }
    public string Text { get => field ?? ""; init; }
    public int Start { get; init; }
    public int Length { get; init; }
}
