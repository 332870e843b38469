using System.Numerics;
using Engine;
using rummy.models;

namespace rummy.views;

// The ways of the player's tiles into the rack and onto the pile.
public sealed partial class TableAnimationsViewTessora
{
    private const double SettleTime = .175;
    private const double QuickDiscardTime = .2;

    /// <summary>A tile that is fewer cell widths from its place on the pile is just put down.</summary>
    private const float QuickDiscardDistance = 3;

    /// <param name="toHolder">The rack or the pile.</param>
    /// <param name="positionOffset">The place on the pile.</param>
    public override void TranslateCard(GamePieceView card, Node toHolder, Action? on_translation_complete,
        Vector3? positionOffset = null, Vector3? addRotation = null, Vector2? customScale = null)
    {
        var tile = (TileView)card;
        if (draggedCard == tile)
            CancelAllDragging();
        tile.Visual.Decolor(immediately: false);
        if (toHolder == Rack.Node)
        {
            tile.SelfInsertToHolder(Rack);
            KeepAsCurrent(tile.Move(TRANSLATION_TIME, Ease.Linear).Then(() => on_translation_complete?.Invoke()));
        }
        else
        {
            KeepAsCurrent(StartFlightToPile(tile, (positionOffset ?? Vector3.Zero).AsVector2(), on_translation_complete + TrimPile));
        }
        OfferTopTile();
    }

    /// <summary>Gives a tile that a flight has brought to the rack its cell.</summary>
    public override void TranslateImmediately(GamePieceView card, Node toHolder, Action? on_translation_complete)
    {
        var tile = (TileView)card;
        tile.SelfInsertToHolder(Rack);
        tile.Move(SettleTime, Ease.Linear);
        on_translation_complete?.Invoke();
    }

    public override void MoveCardToHand(GamePieceView card, Action? on_translation_complete, bool isWait, Action? translateCard = null)
    {
        if (isWait)
            Game.WaitForCommand();
        HandView.LockHand();
        comingCard = card;
        on_translation_complete += JoinRack;
        if (translateCard == null)
        {
            TranslateCard(card, Rack.Node, on_translation_complete);
        }
        else
        {
            var cell = ((TileView)card).GetTileInput().RackCell = Rack.GetFirstFreeCell();
            foreach (var flight in card.Node.Components.OfType<PlayerTileFlight>())
                flight.Setup(Rack.Node, Rack.TargetPosition(cell), () => TranslateImmediately(card, Rack.Node, on_translation_complete));
            translateCard();
            OfferTopTile();
        }
        LowerAll();
    }

    public override FanSlot GetInsertCardTargetPosition(GamePieceView? piece = null) => new(Rack.TargetPosition(Rack.GetFirstFreeCell()), 0);

    public void MoveCardBackInHand(TileView card) => MoveCardToHand(card, () => card.WhenLanded(Sounds.PlayMoveTileInRack), isWait: false);

    /// <summary>All have their cells before the first one lands: alone in the rack, it would look as if the player could go out.</summary>
    public override void MoveCardsBackToHandView()
    {
        foreach (var tile in Selected.Cast<TileView>().Where(tile => tile.IsAlive()))
            tile.SelfInsertToHolder(Rack);
        base.MoveCardsBackToHandView();
    }

    public override void DeselectAndPutBackCardInHand(GamePieceView gamePiece) => ((TileView)gamePiece).ReInsert();

    public override void MoveCardBackInHandReplacingJokerPlayer(GamePieceView jokerCard) => MoveCardToHand(jokerCard, on_translation_complete: null, isWait: true);

    /// <summary>The joker's flight has made the table wait for an answer, and a refusal names no state.</summary>
    public override void RevertSwitch()
    {
        base.RevertSwitch();
        if (table.State == RummyGameState.WaitingForAck)
            Game.PhaseToDiscard();
    }

    /// <summary>The joker goes to the cell that the other tile has left.</summary>
    protected override void SetJokerInsertIndex(GamePieceView jokerCard, GamePieceView selectedCard) =>
        ((TileView)jokerCard).GetTileInput().RackCell = ((TileView)selectedCard).GetTileInput().RackCell;

    private void JoinRack()
    {
        comingCard = null;
        HandView.UnlockHand();
        HandView.DetectMelds();
        RaiseMoveCardToHand();
    }

    private Tween StartFlightToPile(TileView tile, Vector2 place, Action landed)
    {
        tile.SelfDisplace(andRemoveHolder: true);
        Pile.Attach(tile.Node, keepPlace: true);
        if (Vector2.Distance(tile.Node.CanvasPosition, Pile.ToCanvas(place + Pile.Size / 2)) < QuickDiscardDistance * TileFlight.Unit)
        {
            tile.Visual.ShowShadow(delay: 0, QuickDiscardTime);
            tile.IsAloft = true;
            return tile.Travel(new(place, QuickDiscardTime, Ease.Out, Ease.Out)).Then(landed);
        }
        var flight = tile.Node.Get<TileDiscardAnimation>()!;
        flight.Setup(Pile, place, landed);
        return flight.StartAnimation();
    }
}
