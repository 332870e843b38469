using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>Keeps its node on a spot of the table, or on the way from one to another. A clip moves it along that way.</summary>
[Element]
public sealed class LessonPointer : Component
{
    public LessonSpot from;

    /// <summary>Only a drag has it.</summary>
    public LessonSpot to;

    /// <summary>Hidden while the table has no such spot.</summary>
    public Node finger = null!;

    /// <summary>0 at the start of the way, 1 at its end.</summary>
    public float progress { get; set; }

    /// <summary>Null while the table has no such spot.</summary>
    public Vector2? Start => Node.GetAbove<LessonSpots>()?.PointOf(from);

    /// <inheritdoc cref="Start"/>
    public Vector2? End => Node.GetAbove<LessonSpots>()?.PointOf(to);

    protected override void OnLateUpdate()
    {
        var start = Start;
        finger.Active = start != null;
        if (start != null)
            Node.CanvasPosition = Vector2.Lerp(start.Value, End ?? start.Value, progress);
    }
}
