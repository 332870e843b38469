using System.Numerics;
using common;
using Engine;
using SkiaSharp;

namespace rummy.views;

// How the fan makes room for a dragged piece, and closes again.
public abstract partial class BaseHandView
{
    public const float NEIGHBORS_EXTRA_HEIGTH = 32;

    /// <summary>How far beyond the middle between two slots a dragged piece must be to go back, as a part of the way between them.</summary>
    private const float Steadiness = .25f;

    /// <summary>Seconds for which a dragged piece must stay between the same neighbours.</summary>
    private const double TimeOfRest = .2;

    /// <summary>How far a piece moves towards its slot in one frame.</summary>
    public const float MAX_STEP = 5;

    private Engine.Timer? resting;

    /// <summary>The line of the canvas above which a piece that must stay in the hand can't be dragged.</summary>
    public float YDragBarrier => handArea.CanvasBounds.Top;

    /// <summary>What its pieces cover of the canvas when they rest.</summary>
    public virtual SKRect Bounds => (defaultPositionsAndRotations.Find(NumOfCardsInHand) ?? [])
        .Zip(Pieces, (slot, piece) => piece.BoundsAt(GetHolder().ToCanvas(slot.Position))).Aggregate(GetHolder().CanvasBounds, SKRect.Union);

    public virtual void SlideCardInToFan(GamePieceView draggedCard)
    {
        // To attach it once more would put it last, and its place decides where it goes.
        if (draggedCard.Node.Parent != GetHolder())
            GetHolder().Attach(draggedCard.Node, keepPlace: true);
        DragCardInHand(draggedCard);
    }

    public void SlideCardOufOfFan(GamePieceView draggedCard)
    {
        auxiliryHand.Attach(draggedCard.Node, keepPlace: true);
        draggedCard.Node.Angles = Vector3.Zero;
        draggedCard.ShowMeldIndication(false);
    }

    /// <summary>
    /// The place in the order whose slot is the nearest to where the piece is now. A piece that has left its home goes back past a neighbour only when it
    /// is clearly nearer there, or a trembling finger would make the two change places to and fro.
    /// </summary>
    public int FindDraggedCardIndex(GamePieceView card)
    {
        var slots = defaultPositionsAndRotations.Find(NumOfCardsInHand) ?? [];
        var (own, home) = (card.Node.Index, HomeOf(card));
        return slots.Zip(slots.Skip(1)).Index().Count(border =>
        {
            var isOnWayHome = border.Index >= Math.Min(own, home) && border.Index < Math.Max(own, home);
            var part = .5f + (isOnWayHome ? Steadiness * Math.Sign(home - own) : 0);
            return card.Node.X > float.Lerp(border.Item.First.Position.X, border.Item.Second.Position.X, part);
        });
    }

    /// <summary>Puts the dragged piece between its neighbours, in order and in angle.</summary>
    /// <returns>Its index.</returns>
    public int DragCardInHand(GamePieceView card)
    {
        var index = FindDraggedCardIndex(card);
        var dealt = defaultPositionsAndRotations[BaseHandSize];
        var full = defaultPositionsAndRotations[BaseHandSize + 1];
        var left = index == 0 ? full[0] : dealt[index - 1];
        var right = index == BaseHandSize ? full[index] : dealt[index];
        var gap = right.Position.X - left.Position.X;
        var part = gap > 0 ? Math.Clamp((card.Node.X - left.Position.X) / gap, 0, 1) : 0;
        card.Node.Angles = new(0, 0, float.Lerp(left.Angle, right.Angle, part));
        if (card.Node.Index != index)
        {
            card.Node.MoveTo(index);
            GetCardsInHand();
        }
        return index;
    }

    /// <summary>Takes several pieces in, side by side at the slots over which they are let go.</summary>
    public void TakeIn(IReadOnlyList<GamePieceView> group)
    {
        foreach (var piece in group)
            piece.LeaveFor(GetHolder());
        var middle = group.Average(piece => piece.Node.X);
        var slots = defaultPositionsAndRotations[NumOfCardsInHand];
        var first = Enumerable.Range(0, NumOfCardsInHand - group.Count + 1)
            .MinBy(index => MathF.Abs((slots[index].Position.X + slots[index + group.Count - 1].Position.X) / 2 - middle));
        foreach (var (index, piece) in group.Index())
            piece.Node.MoveTo(first + index);
        GetCardsInHand();
    }

    /// <summary>Marks the melds when the dragged piece rests. On its way it breaks melds that it only passes.</summary>
    public void DetectMeldsAtRest()
    {
        resting?.Cancel();
        resting = Delay(TimeOfRest, DetectMelds);
    }

    /// <summary>Keeps a dragged piece in the hand, wherever the pointer is above it.</summary>
    public void HoldAtBarrier(GamePieceView piece)
    {
        var place = piece.Node.CanvasPosition;
        if (place.Y > YDragBarrier)
            return;
        piece.Node.CanvasPosition = place with { Y = YDragBarrier };
        DragCardInHand(piece);
    }

    /// <summary>One frame of the fan: every piece takes a step towards its slot, and the neighbours of a dragged piece rise.</summary>
    protected void FollowFan()
    {
        if (!HandArrangementAllowed || NumOfCardsInHand == 0)
            return;
        if (Game.GameEnded)
        {
            Enabled = false;
            return;
        }
        if (defaultPositionsAndRotations.Find(NumOfCardsInHand) is not { } slots)
        {
            GiveUpBrokenHand();
            return;
        }
        var dragged = TableController.draggedCard;
        int? gap = null;
        if (dragged?.Node.Parent == GetHolder())
        {
            var before = dragged.Node.Index;
            if (TableController.IsDraggingInHand)
                gap = DragCardInHand(dragged);
            else
                HoldAtBarrier(dragged);
            if (dragged.Node.Index != before)
                DetectMeldsAtRest();
        }
        var children = GetHolder().Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i].Get<GamePieceView>() is { IsTravelling: false } piece && piece != dragged)
                StepTowards(piece.Node, slots[i], isLifted: i == gap - 1 || i == gap + 1);
        }
    }

    private static void StepTowards(Node piece, FanSlot slot, bool isLifted)
    {
        var target = slot.Position + (isLifted ? slot.Up * NEIGHBORS_EXTRA_HEIGTH : Vector2.Zero);
        var way = target - piece.Position;
        piece.Position = way.Length() <= MAX_STEP ? target : piece.Position + Vector2.Normalize(way) * MAX_STEP;
        piece.Turn = slot.Angle;
    }

    /// <summary>No hand of this game has so many or so few pieces, so the table is out of step with the server.</summary>
    private void GiveUpBrokenHand()
    {
        LoggerController.Error($"HandTransform.childCount = {NumOfCardsInHand}   i = 0");
        Enabled = false;
        TableController.StopAllTweens();
        TableController.StopShuffleViewAnimations();
        TableController.ShuffleView?.TurnOffAllAnimations();
        Game.ReconnectForRefresh(fullRefresh: false);
    }
}
