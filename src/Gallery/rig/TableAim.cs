using System.Numerics;
using cardGames.models;
using rummy.views;

namespace Gallery;

/// <summary>Where on the canvas a player points to use the table on screen.</summary>
public static class TableAim
{
    extension(BaseTableAnimationView table)
    {
        public Vector2 DeckPoint => table.DeckView.DeckArea.Middle;

        public Vector2 PilePoint => table.PileView.PileArea.Middle;

        public Vector2 HandPoint => table.HandView.GetHolder().CanvasPosition;

        /// <summary>Empty felt, beside the pile.</summary>
        public Vector2 FeltPoint => table.PilePoint + new Vector2(320, 0);

        public Vector2 ActionPoint => table.PassKnockView!.button.Node.Middle;

        public Vector2 SortPoint => table.Node.GetBelow<SortButtonView>()!.Node.Middle;

        /// <summary>Nothing flies, and no card of the hand is on its way to a slot.</summary>
        public bool IsAtRest => !table.IsCardInTransit() && !table.HandView.Pieces.Exists(piece => piece.IsTravelling)
            && table.ShuffleView is { InOpponentDiscardAnimation: false, InForecedOpponentDiscardAnimation: false };

        /// <summary>In the strip of a hand card that its neighbour leaves uncovered.</summary>
        public Vector2 PointOf(Card card)
        {
            var piece = table.HandView.GetCardViewFromCard(card).Node;
            return piece.ToCanvas(piece.Size * new Vector2(.2f, .4f));
        }
    }
}
