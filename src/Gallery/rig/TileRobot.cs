using System.Numerics;
using rummy.models;
using rummy.views;

namespace Gallery;

/// <summary>Plays tiles with the pointer. It makes the moves of the Contract robot, and aims at the slots of the board.</summary>
public sealed class TileRobot : ContractRobot
{
    /// <summary>A quicker drag from the stock to the pile is a flick, which goes to the rack.</summary>
    protected override int DragSteps => 24;

    /// <summary>Gives a logged-in game a robot, which asks for a seat at the table.</summary>
    public static new TileRobot SitDown(TestGame game, IRummyMatch match) => SitDown<TileRobot>(game, match);

    protected override Vector2 PointOn(ContractMeldView meld, GamePieceView? piece, TableAnimationsViewRummy51 view)
    {
        var slot = piece == null ? null : view.TableMelds.GetAllMatchingHighlights(piece).Find(slot => slot.meldView == meld);
        return (slot == null || slot.IsJokerHighlight() ? JokerOrFirst(meld) : slot.Node).Middle;

        // The joker slot has no place before it is lit.
        static Engine.Node JokerOrFirst(ContractMeldView meld) => (meld.CardViews.Find(tile => tile.CardModel!.IsJoker) ?? meld.CardViews[0]).Node;
    }
}
