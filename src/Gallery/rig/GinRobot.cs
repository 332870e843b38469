using System.Collections;
using System.Numerics;
using cardGames.models;
using Engine;
using rummy.comm;
using rummy.models;
using rummy.views;

namespace Gallery;

/// <summary>Plays Gin for the player of its game, with the pointer at the table on screen.</summary>
public sealed class GinRobot : TableRobot
{
    private int moves;

    /// <summary>Returns the move to make, or null to make none.</summary>
    public Func<RummyTable, GinMove?> Strategy { get; set; } = GinStrategy.Choose;

    /// <summary>Gives a logged-in game a robot, which asks for a seat at the table.</summary>
    public static GinRobot SitDown(TestGame game, IRummyMatch match) => SitDown<GinRobot>(game, match);

    protected override IEnumerator? NextGesture(RummyTable table, BaseTableAnimationView surface) => Strategy(table) is { } move ? GestureFor(move, surface) : null;

    private IEnumerator GestureFor(GinMove move, BaseTableAnimationView surface)
    {
        // Not every second move, or a robot would always tap its draws and drag its discards.
        var drags = ++moves % 3 != 0;
        return move.Kind switch
        {
            Move.Pass => Tap(surface.ActionPoint),
            Move.Knock => Knock(surface),
            Move.Draw => drags ? Drag(surface.DeckPoint, surface.HandPoint) : Take(surface.DeckPoint),
            Move.Pickup => drags ? Drag(surface.PilePoint, surface.FeltPoint) : Take(surface.PilePoint),
            Move.DrawDiscard => Drag(surface.DeckPoint, surface.PilePoint),
            Move.Discard => drags ? Drag(GripOf(move.Card!, surface), surface.PilePoint) : Tap(GripOf(move.Card!, surface), times: 2),
            _ => throw new ArgumentException($"A Gin robot can't make the move {move.Kind}."),
        };
    }

    private Vector2 GripOf(Card card, BaseTableAnimationView surface) => GripOf(surface.HandView.GetCardViewFromCard(card));

    /// <summary>The table offers a knock by the melds that lie side by side, so the hand is sorted first.</summary>
    private IEnumerator Knock(BaseTableAnimationView surface)
    {
        yield return Run(Tap(surface.SortPoint));
        yield return Wait.Until(() => surface.IsAtRest);
        yield return Run(Tap(surface.ActionPoint));
    }
}
