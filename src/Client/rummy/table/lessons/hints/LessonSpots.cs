using System.Numerics;
using Engine;
using rummy.controllers;
using SkiaSharp;

namespace rummy.views;

/// <summary>A place of the table that a lesson lights or points at.</summary>
public enum LessonSpot
{
    None,
    Deck,
    Pile,
    Hand,
    Sort,

    /// <summary>The button that passes, or ends the round.</summary>
    Action,

    /// <summary>The area for melds.</summary>
    Melds,

    /// <summary>The melds that lie there.</summary>
    LaidMelds,

    /// <summary>The first of the step's cards that is not selected yet, or else the last.</summary>
    Card,

    /// <summary>The lit slot of a meld on the table.</summary>
    Slot,

    /// <summary>Where in the hand the step's card should land.</summary>
    Gap,
}

/// <summary>Finds the spots on the canvas. It asks the table each time, so what it says holds in any window and while cards move.</summary>
public sealed class LessonSpots : Component
{
    /// <summary>A point in the strip of a hand card that its neighbour leaves uncovered, as parts of its size.</summary>
    private static readonly Vector2 CardGrip = new(.2f, .4f);

    /// <summary>A point in the player's half of the meld area.</summary>
    private static readonly Vector2 OwnMelds = new(.5f, .68f);

    /// <summary>A stack of tiles stands on a tilted table, so it reaches beyond its place: above with its last tile, below with its count.</summary>
    private const float StackRise = .18f;

    private BaseTableAnimationView? view;
    private Node? sort;
    private Node? action;
    private Func<TutorialStep?> step = static () => null;

    /// <summary>The picture of the hand that is shown now.</summary>
    private Node? PointingHand => Node.GetBelow<LessonPointer>(onlyActive: true)?.finger.GetBelow<Picture>()?.Node;

    private BaseTableAnimationView? Table => view.IsAlive() ? view : null;

    private TableAnimationsViewRummy51? MeldTable => Table as TableAnimationsViewRummy51;

    public void Init(BaseTableAnimationView table, Node? sort, Node? action, Func<TutorialStep?> step)
    {
        view = table;
        this.sort = sort;
        this.action = action;
        this.step = step;
    }

    /// <returns>Null if the table has no such place now.</returns>
    public Node? NodeOf(LessonSpot spot) => Table == null ? null : spot switch
    {
        LessonSpot.Deck => Table.DeckView.DeckArea,
        LessonSpot.Pile => Table.PileView.PileArea,
        LessonSpot.Hand => Table.HandView.GetHolder(),
        LessonSpot.Sort => sort,
        LessonSpot.Action => action,
        LessonSpot.Melds or LessonSpot.LaidMelds => MeldTable?.TableMelds.entireMeldView.Node,
        LessonSpot.Card => NextCard()?.Node,
        LessonSpot.Slot => MeldTable?.TableMelds.entireMeldView.Node.GetBelow<Rummy51Highlight>(onlyActive: true)?.Node,
        _ => null,
    };

    /// <inheritdoc cref="NodeOf"/>
    public SKRect? BoundsOf(LessonSpot spot)
    {
        if (spot == LessonSpot.Deck && Table is TableAnimationsViewTessora && NodeOf(spot)?.CanvasBounds is { } place)
            return SKRect.Inflate(place, 0, place.Height * StackRise);
        if (spot == LessonSpot.LaidMelds)
            return NodeOf(spot) is { } melds ? BoundsAround(melds.AllBelow<GamePieceView>().Select(piece => piece.Node)) : null;
        if (spot != LessonSpot.Hand || Table?.HandView is not { } hand || hand.GetHolder().Get<RackHolderView>() != null)
            return NodeOf(spot)?.CanvasBounds;
        // A fan's holder has no size. The cards of melds rise by their bodies, and one that is still on its way is not there yet.
        return BoundsAround(hand.Pieces.OfType<CardView>().Where(card => !card.IsAloft).Select(card => card.body));
    }

    /// <summary>Where a finger belongs.</summary>
    /// <inheritdoc cref="NodeOf"/>
    public Vector2? PointOf(LessonSpot spot) => (spot, NodeOf(spot)) switch
    {
        (LessonSpot.Gap, _) => GapPoint(),
        (LessonSpot.Melds, { } area) => area.ToCanvas(area.Size * OwnMelds),
        (LessonSpot.Card, { } card) when card.Get<CardView>() != null => card.ToCanvas(card.Size * CardGrip),
        (LessonSpot.Pile, { } pile) => (Table!.PileView.GetTopCard()?.Node ?? pile).Middle,
        (_, var node) => node?.Middle,
    };

    /// <summary>True if a press is meant for this button. All that is lit around it counts, and the hand that points at it.</summary>
    public bool IsAtButton(LessonSpot button, PointerEvent press) => NodeOf(button) is { } node
        && (PointingAreaView.Holds(node, press.Position, LessonShade.Margin) || PointingAreaView.Holds(PointingHand, press.Position));

    /// <returns>Null if there is no piece.</returns>
    private static SKRect? BoundsAround(IEnumerable<Node> pieces)
    {
        var bounds = pieces.Select(piece => piece.CanvasBounds).ToList();
        return bounds.Count == 0 ? null : bounds.Aggregate(SKRect.Union);
    }

    private GamePieceView? NextCard()
    {
        var cards = Table!.HandView.Pieces.FindAll(piece => step()?.PointsAt(piece) == true);
        return cards.Find(piece => !piece.isSelected) ?? cards.LastOrDefault();
    }

    private Vector2? GapPoint()
    {
        if (Table?.HandView is not { } hand || step() is not { } current)
            return null;
        var holder = hand.GetHolder();
        if (holder.Get<RackHolderView>() is { } rack)
            return rack.CanvasPointOf(rack.IndexToCell(Math.Clamp(current.insertIndex, 0, RackHolderView.ROWS * RackHolderView.COLUMNS - 1)));
        // A dragged card takes the nearest slot of the hand that it will make.
        var count = Math.Min(hand.NumOfCardsInHand, hand.BaseHandSize) + 1;
        var slot = hand.GetTargetPositionAndRotationForIndex(count, Math.Clamp(current.insertIndex, 0, count - 1));
        return holder.ToCanvas(slot.Position + holder.Size / 2);
    }
}
