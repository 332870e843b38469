using System.Numerics;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>
/// A press that a gate has admitted, as the table is to see it. The pointer's own event names the gate as its target, and counts
/// quick presses on two different cards as a double tap, so the table gets an event of its own.
/// </summary>
public sealed class GatedGesture
{
    private readonly PointerEvent forwarded;
    private readonly Input input;
    private readonly Node receiver;
    private Node? dragged;

    /// <param name="receiver">Gets the events, or the nearest node above it that takes them.</param>
    /// <param name="piece">The piece that counts as pressed, if there is one.</param>
    /// <param name="previous">The gesture before this one.</param>
    public GatedGesture(TutorialStep step, PointerEvent press, Node receiver, GamePieceView? piece, GatedGesture? previous)
    {
        Step = step;
        Piece = piece;
        this.receiver = receiver;
        input = receiver.Host.Input;
        // The table discards a card on a double tap, so no other step may see one.
        IsDoubleTap = step.tutorialPhase == TutorialTable.TableStates.Discard && press.ClickCount > 1 && previous?.Piece == piece && previous?.Step == step;
        var target = piece?.Node ?? receiver;
        forwarded = new()
        {
            PressPosition = press.PressPosition,
            PressTime = press.PressTime,
            PressTarget = target,
            Target = target,
            ClickCount = IsDoubleTap ? 2 : 1,
        };
    }

    /// <summary>The step that has admitted the press. It can be over before the release.</summary>
    public TutorialStep Step { get; }

    public GamePieceView? Piece { get; }

    public bool IsDoubleTap { get; }

    public bool IsDragging => dragged != null;

    /// <summary>True once the table has had a piece at the pointer.</summary>
    public bool HasCarried { get; private set; }

    public void Press() => input.Send<IPress>(receiver, At(forwarded.PressPosition), static (handler, e) => handler.OnPointerDown(e));

    /// <summary>A tap counts where it was admitted, even if the pointer has slipped since.</summary>
    public void Release() => Release(forwarded.PressPosition);

    public void Release(Vector2 point) => input.Send<IPress>(dragged ?? receiver, At(point), static (handler, e) => handler.OnPointerUp(e));

    /// <summary>Offers the drag, which the table takes when the pointer has gone far enough.</summary>
    public void BeginDrag(Vector2 point) => dragged = input.Send<IDrag>(receiver, At(point), static (handler, e) => handler.OnBeginDrag(e));

    public void Drag(Vector2 point, BaseTableAnimationView table)
    {
        input.Send<IDrag>(dragged, At(point), static (handler, e) => handler.OnDrag(e));
        HasCarried |= table.draggedCard != null;
    }

    public void EndDrag(Vector2 point)
    {
        input.Send<IDrag>(dragged, At(point), static (handler, e) => handler.OnEndDrag(e));
        dragged = null;
    }

    /// <summary>Ends the drag without a move. A gate that goes away must do this, since nobody would tell the table of the release.</summary>
    public void Abort(BaseTableAnimationView table)
    {
        (table as TableAnimationsViewRummy51)?.SetTapAndHoldOff();
        if (!IsDragging)
            return;
        table.StopActiveDragging(returnCardToPlace: true);
        EndDrag(forwarded.Position);
    }

    /// <summary>Discards the dragged piece wherever it is. Outside the player's discard phase it goes back into the hand.</summary>
    public void Throw(BaseTableAnimationView table)
    {
        if (table.draggedCard is { } piece && table.GetTableModel.State == RummyGameState.PlayerTurnDiscard)
        {
            table.ThrowCardFromAnywhere(piece, autoDiscard: false, releaseQueue: false);
            table.CancelAllDragging();
        }
        Abort(table);
    }

    /// <summary>Called after a drag. If something else has ended it, such as a popup, the step is shown again, or given up if its card has been taken.</summary>
    public void Recover(TutorialController lesson)
    {
        if (!HasCarried || lesson.OpenStep != Step || lesson.View.GetTableModel.State == RummyGameState.WaitingForAck)
            return;
        if (lesson.PlayableStep == Step)
            lesson.RefreshState();
        else if (Step.TakesCard)
            lesson.SkipTutorial();
    }

    private PointerEvent At(Vector2 point)
    {
        forwarded.Position = point;
        forwarded.Time = input.Pointer.Time;
        return forwarded;
    }
}
