using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>The two hints in which a hand carries a tile: from the pile to a cell of the rack, and from the rack to the pile.</summary>
[Element]
public sealed class TessoraTutorialDynamicElements : Component
{
    private const double ClickTime = .166;
    private const double CarryTime = .9;
    private const double PickUpSetsOff = .25;
    private const double PickUpFades = 1;
    private const float RestingTurn = 5;
    private const float ClickTurn = -13.5f;
    private static readonly Vector2 ClickWay = new(-20, 25);

    public float fadeTime = .15f;

    // Each hand is a child of its tile.
    public Node hand1 = null!;
    public Node tile1 = null!;
    public Node hand2 = null!;
    public Node tile2 = null!;

    /// <summary>The cell of the rack to which the first tile is carried.</summary>
    public int cellNumber1 = 13;

    /// <summary>A frame that marks that cell.</summary>
    public Node? secondaryMask;

    private LessonSpots? Spots => Node.GetAbove<LessonSpots>();

    /// <summary>The middle of a cell of the rack, on the canvas.</summary>
    public static Vector2 GetTargetCellPosition(int cellIdx) => RackHolderView.Instance.CanvasPointOf(RackHolderView.Instance.IndexToCell(cellIdx));

    /// <param name="step">"Pick Up" or "Discard"; any other does nothing.</param>
    public void PlayStep(string step)
    {
        if (step == "Pick Up")
        {
            Prepare(tile1, hand1, TableAnimationsViewTessora.Instance?.PileView.GetTopCard());
            PickUpAnim().Loop();
        }
        else if (step == "Discard")
        {
            Prepare(tile2, hand2, Spots?.NodeOf(LessonSpot.Card)?.Get<GamePieceView>());
            DiscardAnim().Loop();
        }
    }

    public Tween HandClickAnimation(Node hand) => hand.Sequence(click => click
        .Append(hand.TurnTo(RestingTurn + ClickTurn, ClickTime, Ease.Sine.InOut).From(RestingTurn))
        .Join(hand.MoveTo(hand.Position + ClickWay, fadeTime, Ease.Sine.InOut).From(hand.Position)));

    public Tween PickUpAnim()
    {
        Host.Log.Info("pick up animation has been called");
        return Carry(tile1, hand1, LessonSpot.Pile, () => GetTargetCellPosition(cellNumber1), setsOff: PickUpSetsOff, fades: PickUpFades, endTurn: RestingTurn);
    }

    public Tween DiscardAnim() => Carry(tile2, hand2, LessonSpot.Card, () => Spots?.PointOf(LessonSpot.Pile), setsOff: fadeTime, fades: CarryTime, endTurn: 0);

    protected override void OnLateUpdate()
    {
        if (secondaryMask is { IsActive: true } && TableAnimationsViewTessora.Instance != null)
            secondaryMask.CanvasPosition = GetTargetCellPosition(cellNumber1);
    }

    private static void Prepare(Node tile, Node hand, GamePieceView? shown)
    {
        tile.Active = hand.Active = true;
        hand.Turn = RestingTurn;
        tile.GetOrAdd<Group>().Opacity = 0;
        if (shown != null)
            tile.GetBelow<Picture>()!.Art = shown.GetSpriteForShine();
    }

    /// <summary>Both ends of the way are asked for in every frame, so that the hint follows a change of the window.</summary>
    private Tween Carry(Node tile, Node hand, LessonSpot from, Func<Vector2?> to, double setsOff, double fades, float endTurn)
    {
        var group = tile.GetOrAdd<Group>();
        return this.Sequence(way => way
            .Insert(0, this.Animate(0f, 0f, setsOff, Place))
            .Insert(0, group.FadeTo(1, fadeTime, Ease.Sine.InOut).From(0))
            .Insert(0, HandClickAnimation(hand))
            .Insert(setsOff, hand.TurnTo(endTurn, CarryTime, Ease.Sine.InOut).From(RestingTurn + ClickTurn))
            .Insert(setsOff, this.Animate(0f, 1f, CarryTime, Place, Ease.Sine.InOut))
            .Insert(fades, group.FadeTo(0, fadeTime, Ease.Sine.InOut).From(1)));

        void Place(float part)
        {
            if (tile.IsActive && Spots?.PointOf(from) is { } start && to() is { } end)
                tile.CanvasPosition = Vector2.Lerp(start, end, part);
        }
    }
}

/// <summary>Starts one of those hints when it is shown for the first time.</summary>
[Element]
public sealed class TessoraTutorialDynamicCaller : Component
{
    public string step = "";

    private bool wasCalled;

    protected override void OnEnabled()
    {
        if (wasCalled)
            return;
        wasCalled = true;
        Node.GetAbove<TessoraTutorialDynamicElements>()?.PlayStep(step);
    }
}
