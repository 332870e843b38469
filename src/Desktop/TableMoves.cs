using System.Collections;
using System.Numerics;
using common;
using Engine;
using Gallery;
using rummy.views;

namespace Desktop;

/// <summary>Knows a sensible next move at the table, and what a hand must do for it. So a script plays lessons and whole matches without any idea of rummy.</summary>
internal sealed class TableMoves : Component
{
    /// <summary>In seconds. Whoever makes no use of a move for so long may get another one.</summary>
    private const double Lifetime = 5;

    /// <summary>In seconds, after the press: time for the second tap, and for the table to take it.</summary>
    private const double Aftermath = .5;

    private TableRobot? robot;
    private string? next;
    private int count;

    /// <summary>Null while there is nothing to do. A new move has a new number: "7 tap 640,360 2", or "8 drag 640,360 700,600 0.7" with the seconds to hold still.</summary>
    public string? Next => PopupManager.Instance.IsPopupShown ? null : next;

    protected override void OnUpdate()
    {
        if (BaseTableAnimationView.Instance == null)
            return;
        var seated = TableRobot.ForTable(robot);
        if (seated == robot)
            return;
        next = null;
        robot = seated;
        robot.Hand = Ask;
    }

    private IEnumerator Ask(Gesture gesture)
    {
        var since = Host.Time.Real;
        count++;
        next = gesture.To is { } to
            ? FormattableString.Invariant($"{count} drag {Pixel(gesture.From)} {Pixel(to)} {gesture.HoldSeconds}")
            : FormattableString.Invariant($"{count} tap {Pixel(gesture.From)} {gesture.Taps}");
        var pointer = Host.Input.Pointer;
        while (pointer.PressTime <= since && Host.Time.Real < since + Lifetime)
            yield return null;
        next = null;
        if (pointer.PressTime <= since)
            yield break;
        yield return Wait.Until(() => Host.Time.Real > pointer.PressTime + Aftermath && pointer is { Pressed: null, Dragged: null });
    }

    private string Pixel(Vector2 point) => FormattableString.Invariant($"{point.X * Host.Density:0},{point.Y * Host.Density:0}");
}
