using System.Collections;
using System.Numerics;
using common.comm;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery;

/// <summary>A movement of the pointer at a table: a drag, or without an end some taps.</summary>
/// <param name="HoldSeconds">How long the pointer rests before it moves.</param>
public sealed record Gesture(Vector2 From, Vector2? To = null, int Taps = 1, double HoldSeconds = 0);

/// <summary>Plays for the player of its game, with the pointer at the table on screen. It moves only in his turn, and when the table is at rest.</summary>
public abstract class TableRobot : Component
{
    /// <summary>The frames for which it looks at a card that it has taken. The table expects nobody to play one unseen.</summary>
    protected const int StepsToSee = 45;

    /// <summary>Of a clumsy robot. On a meld, a longer one would be a hold.</summary>
    private const double LongestTap = .15;

    private const int Slip = 6;

    private double turnSeconds;
    private Routine? gesture;

    /// <summary>Seconds of game time before each move.</summary>
    public double ThinkingTime { get; set; } = .3;

    /// <summary>It presses a piece anywhere, for a moment, and slips a little, as people do. Otherwise its gestures are exact.</summary>
    public bool IsClumsy { get; set; }

    public bool IsMoving => gesture is { IsRunning: true };

    /// <summary>Makes the gestures in the robot's place. Null for the robot's own, which need no window.</summary>
    public Func<Gesture, IEnumerator>? Hand { get; set; }

    /// <summary>The frames that a drag takes.</summary>
    protected virtual int DragSteps => 15;

    protected static GameController Controller => GameController.Instance;

    private bool IsHeldBack => IsMoving || Controller.GameEnded || Controller.IsInReconnect
        || GameServerManager.Instance.Commands_manager.IsHeld(CommandsManager.QueueTypes.Game);

    /// <summary>Gives the current game a robot. It plays until its node is destroyed.</summary>
    public static T Add<T>() where T : TableRobot, new() => new Node(Controller.Node, "Robot").Add<T>();

    /// <summary>Gives the table on screen a robot that knows its game, or the lesson that is played there.</summary>
    /// <param name="present">The one that sits there; it stays if it fits.</param>
    public static TableRobot ForTable(TableRobot? present)
    {
        var isLesson = Controller.IsInTutorial;
        if (present.IsAlive() && present is LessonRobot == isLesson)
            return present;
        present?.Node.DestroyNow();
        var robot = isLesson ? Add<LessonRobot>() : AddForGame();
        // The next table may have another game, since a program also takes its player back to a match of another brand.
        BaseTableAnimationView.Instance?.AtEnd(robot.Node.DestroyNow);
        return robot;
    }

    /// <summary>The robot that knows the game of the table on screen.</summary>
    public static TableRobot AddForGame() => BaseTableAnimationView.Instance switch
    {
        TableAnimationsViewTessora => Add<TileRobot>(),
        TableAnimationsViewRummy51 => Add<ContractRobot>(),
        _ => Add<GinRobot>(),
    };

    protected static T SitDown<T>(TestGame game, IRummyMatch match) where T : TableRobot, new() => game.Do(() =>
    {
        Controller.StartConnectToTableFlow(match, searchingForPlayerPopup: null);
        return Add<T>();
    });

    /// <returns>Null to make no move.</returns>
    protected abstract IEnumerator? NextGesture(RummyTable table, BaseTableAnimationView surface);

    protected override void OnUpdate()
    {
        if (Controller.currentTable is not { IsPlayerTurn: true } table || BaseTableAnimationView.Instance is not { IsAtRest: true } surface || IsHeldBack)
        {
            turnSeconds = 0;
            return;
        }
        turnSeconds += Host.Time.GameStep;
        if (turnSeconds < ThinkingTime || NextGesture(table, surface) is not { } next)
            return;
        turnSeconds = 0;
        gesture = Run(next);
    }

    /// <summary>Where it takes hold of a piece.</summary>
    protected Vector2 GripOf(GamePieceView piece) => (IsClumsy ? piece.VisiblePoint(Host.Random) : null) ?? piece.GripPoint;

    protected IEnumerator Tap(Vector2 point, int times = 1) => Make(new(point, Taps: times));

    /// <summary>Takes a card by a click.</summary>
    protected IEnumerator Take(Vector2 source)
    {
        yield return Run(Tap(source));
        yield return Wait.Seconds(StepsToSee * TestWorld.Frame);
    }

    /// <inheritdoc cref="Gesture"/>
    protected IEnumerator Drag(Vector2 from, Vector2 to, double holdSeconds = 0) => Make(new(from, to, HoldSeconds: holdSeconds));

    protected IEnumerator Make(Gesture gesture, int restingSteps = 0) =>
        Hand?.Invoke(gesture) ?? (gesture.To is { } to ? DragHere(gesture, to, restingSteps) : TapHere(gesture.From, gesture.Taps));

    private IEnumerator TapHere(Vector2 point, int times)
    {
        for (var left = times; left > 0; left--)
        {
            Host.Input.PointerPressed(point);
            yield return IsClumsy ? Wait.Seconds(Host.Random.NextDouble() * LongestTap) : null;
            Host.Input.PointerReleased(IsClumsy ? point + new Vector2(Host.Random.Next(-Slip, Slip + 1), 0) : point);
            yield return null;
        }
    }

    private IEnumerator DragHere(Gesture drag, Vector2 to, int restingSteps)
    {
        Host.Input.PointerPressed(drag.From);
        if (drag.HoldSeconds > 0)
            yield return Wait.Seconds(drag.HoldSeconds);
        for (var step = 1; step <= DragSteps + restingSteps; step++)
        {
            yield return null;
            Host.Input.PointerMoved(Vector2.Lerp(drag.From, to, Ease.Out.At(Math.Min(1, (float)step / DragSteps))));
        }
        Host.Input.PointerReleased(to);
        yield return null;
    }
}
