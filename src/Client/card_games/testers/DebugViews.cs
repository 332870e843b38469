using Engine;

namespace common;

// For whoever looks for a fault in a screen: put one on a node, and take it away again.

/// <summary>Shows in its text how many steps the game makes in a second.</summary>
[Element]
public sealed class FPS_Counter : Component
{
    private const int StepsBetween = 60;

    private double smoothed = 1.0 / 60;
    private long steps;

    protected override void OnLateUpdate()
    {
        smoothed = smoothed * .8 + Host.Time.GameStep * .2;
        if (++steps % StepsBetween == 0)
            Node.Get<Text>()!.Content = $"{1 / smoothed:F0}";
    }
}

/// <summary>Shows in its text the drawing order in which it lies.</summary>
[Element]
public sealed class CanvasDebug : Component
{
    protected override void OnUpdate() => Node.Get<Text>()!.Content = Node.GetAbove<Canvas>() is { } canvas ? $"SO: {canvas.Order}" : "no OS";
}

/// <summary>Writes to the log when its node is switched on and off.</summary>
[Element]
public sealed class EnableDisableDebug : Component
{
    protected override void OnEnabled() => LoggerController.Write("TEST BUG ENABLED");

    protected override void OnDisabled() => LoggerController.Write("TEST BUG DISABLED");
}
