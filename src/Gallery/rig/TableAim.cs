using System.Numerics;
using cardGames.models;
using Engine;
using rummy.views;

namespace Gallery;

/// <summary>Where on the canvas a player points to use the table on screen.</summary>
public static class TableAim
{
    /// <summary>Enough to hit the narrow strip of a card in a full hand.</summary>
    private const int PointsTried = 50;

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
            && (table.ShuffleView is { InOpponentDiscardAnimation: false, InForecedOpponentDiscardAnimation: false }
                || table is TableAnimationsViewTessora { AreTilesAtRest: true })
            && table is not TableAnimationsViewRummy51 { isMeldAnimInProgress: true } and not TableAnimationsViewRummy51 { isInUndoPhase: true };

        public Vector2 PointOf(Card card) => table.HandView.GetCardViewFromCard(card).GripPoint;

        /// <inheritdoc cref="PointAt"/>
        public Vector2 PointOf(Card card, float x, float y) => table.HandView.GetCardViewFromCard(card).Node.PointAt(x, y);
    }

    extension(TableAnimationsViewRummy51 table)
    {
        /// <summary>Between the two lines of melds.</summary>
        public Vector2 MeldAreaPoint => table.pointingAreaView.meldAreaBox.Middle;
    }

    extension(GamePieceView piece)
    {
        /// <summary>
        /// The middle of a tile, or in the strip of a hand card that its neighbour leaves uncovered. People press anywhere: see <see cref="VisiblePoint"/>.
        /// </summary>
        public Vector2 GripPoint => piece is TileView ? piece.Node.Middle : piece.Node.PointAt(.2f, .4f);

        /// <summary>Some point at which the pointer finds the piece; null if it is covered. A card that has risen isn't seen where it was.</summary>
        public Vector2? VisiblePoint(Random random) => Enumerable.Range(0, PointsTried).Select(_ => (Vector2?)((piece as CardView)?.body ?? piece.Node).AnyPoint(random))
            .FirstOrDefault(point => piece.Host.Input.Find(point!.Value).FirstOrDefault()?.IsWithin(piece.Node) == true);
    }

    extension(Node node)
    {
        /// <summary>
        /// A point on it or beside it, in parts of its width and height: (0, 0) is its upper left corner, (1, 1) its lower right one, and (1.5, 0) lies half its
        /// width beside the upper right one. It turns with the node.
        /// </summary>
        public Vector2 PointAt(float x, float y) => node.ToCanvas(node.Size * new Vector2(x, y));

        /// <summary>Some point of its rectangle, but not on the very edge.</summary>
        public Vector2 AnyPoint(Random random) => node.PointAt(.05f + .9f * random.NextSingle(), .05f + .9f * random.NextSingle());
    }
}
