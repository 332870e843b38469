using System.Collections;
using System.Numerics;
using common.comm;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery;

/// <summary>Plays Gin for the player of its game, with the pointer at the table on screen.</summary>
public sealed class GinRobot : Component
{
    private const int DragSteps = 15;

    private double turnSeconds;
    private int moves;
    private Routine? gesture;

    /// <summary>Seconds of game time before each move.</summary>
    public double ThinkingTime { get; set; } = .3;

    /// <summary>Returns the move to make, or null to make none.</summary>
    public Func<RummyTable, GinMove?> Strategy { get; set; } = GinStrategy.Choose;

    private static GameController Controller => GameController.Instance;

    private bool IsHeldBack => gesture is { IsRunning: true } || Controller.GameEnded || Controller.IsInReconnect
        || GameServerManager.Instance.Commands_manager.IsHeld(CommandsManager.QueueTypes.Game);

    /// <summary>Gives a logged-in game a robot, which asks for a seat at the table.</summary>
    public static GinRobot SitDown(TestGame game, IRummyMatch match) => game.Do(() =>
    {
        Controller.StartConnectToTableFlow(match, searchingForPlayerPopup: null);
        return new Node(Controller.Node, "Robot").Add<GinRobot>();
    });

    protected override void OnUpdate()
    {
        if (Controller.currentTable is not { IsPlayerTurn: true } table || BaseTableAnimationView.Instance is not { IsAtRest: true } surface || IsHeldBack)
        {
            turnSeconds = 0;
            return;
        }
        turnSeconds += Host.Time.GameStep;
        if (turnSeconds < ThinkingTime || Strategy(table) is not { } move)
            return;
        turnSeconds = 0;
        gesture = Run(GestureFor(move, surface));
    }

    private IEnumerator GestureFor(GinMove move, BaseTableAnimationView surface)
    {
        // Not every second move, or a robot would always tap its draws and drag its discards.
        var drags = ++moves % 3 != 0;
        return move.Kind switch
        {
            Move.Pass => Tap(surface.ActionPoint),
            Move.Knock => Knock(surface),
            Move.Draw => drags ? Drag(surface.DeckPoint, surface.HandPoint) : Tap(surface.DeckPoint),
            Move.Pickup => drags ? Drag(surface.PilePoint, surface.FeltPoint) : Tap(surface.PilePoint),
            Move.DrawDiscard => Drag(surface.DeckPoint, surface.PilePoint),
            Move.Discard => drags ? Drag(surface.PointOf(move.Card!), surface.PilePoint) : Tap(surface.PointOf(move.Card!), times: 2),
            _ => throw new ArgumentException($"A Gin robot can't make the move {move.Kind}."),
        };
    }

    /// <summary>The table offers a knock by the melds that lie side by side, so the hand is sorted first.</summary>
    private IEnumerator Knock(BaseTableAnimationView surface)
    {
        yield return Run(Tap(surface.SortPoint));
        yield return Wait.Until(() => surface.IsAtRest);
        yield return Run(Tap(surface.ActionPoint));
    }

    private IEnumerator Tap(Vector2 point, int times = 1)
    {
        for (var left = times; left > 0; left--)
        {
            Host.Input.PointerPressed(point);
            yield return null;
            Host.Input.PointerReleased(point);
            yield return null;
        }
    }

    private IEnumerator Drag(Vector2 from, Vector2 to)
    {
        Host.Input.PointerPressed(from);
        for (var step = 1; step <= DragSteps; step++)
        {
            yield return null;
            Host.Input.PointerMoved(Vector2.Lerp(from, to, (float)step / DragSteps));
        }
        Host.Input.PointerReleased(to);
        yield return null;
    }
}
