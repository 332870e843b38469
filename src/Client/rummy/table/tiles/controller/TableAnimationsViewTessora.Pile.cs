using System.Numerics;
using cardGames.models;
using Engine;

namespace rummy.views;

// The pile, which shows its two top tiles, and the opponent's moves. None of his flights holds the Game queue.
public sealed partial class TableAnimationsViewTessora
{
    private const int TilesOnPile = 2;
    private const double PileSlideTime = .15;

    /// <summary>Where the upper of two tiles lies in the pile's holder. The lower one lies at its middle.</summary>
    public Vector2 secondTilePosition;

    private Node Pile => PileView.GetCardsHolder();

    protected override bool IsDiscardInSight => OppoDiscardAnim.IsInSight;

    public Node GetDiscardPile() => PileView.PileArea;

    public override bool IsOppoDiscardingAnim() => !OppoDiscardAnim.IsPlaying;

    public override void ForceOpponentAnimationFlag(bool isOn) => OppoDiscardAnim.SetDiscardComing(isOn);

    /// <param name="pos">The tile's index in the pile; -1 for the one that arrives next, or with <paramref name="fromModel"/> for the top one.</param>
    public override Vector3 GetDiscardPileHeight(bool fromModel, int pos)
    {
        if (pos < 0)
            pos = PileView.GetNumOfCards() - (fromModel ? 1 : 0);
        return new(pos > 0 ? secondTilePosition : Vector2.Zero, 0);
    }

    /// <param name="discard_pile">It is cut to its two top tiles, also if it is the model's own list.</param>
    public override void SetDiscardPile(CardsList discard_pile)
    {
        discard_pile.RemoveRange(0, Math.Max(0, discard_pile.Count - TilesOnPile));
        base.SetDiscardPile(discard_pile);
        OfferTopTile();
    }

    public override void SetDiscardCardPosition(GamePieceView gamePieceView, Vector3 pileHeightBeforeDiscarding)
    {
        gamePieceView.PlaceAt(pileHeightBeforeDiscarding);
        ((TileView)gamePieceView).Visual.ShowShadow(delay: 0, duration: 0);
    }

    public override GamePieceView ShowDiscardedCard(GamePieceView card, out Vector3 rotation)
    {
        var tile = base.ShowDiscardedCard(card, out rotation);
        SetDiscardCardPosition(tile, Vector3.Zero);
        OfferTopTile();
        return tile;
    }

    public override void AnimateOpponentDrawCard() => stackOppoDrawMediator.PlayOppoDraw();

    public override void OpponentPicksUpCard()
    {
        if (Game.IsInReconnect)
            return;
        Sounds.PlayPickUpCardFromPile();
        // The player's own flight may still be bringing this tile, and must report its landing before the tile is destroyed.
        if (PileView.GetTopCard() is TileView { IsTravelling: true })
            currSequence?.Finish();
        if (GetTopCardFromPile() is { } tile)
            FlyToOpponent<OppoPickUpAnim>(tile);
        OfferTopTile();
    }

    public override void OpponentThrowCard(Card card, bool releaseQueue)
    {
        base.OpponentThrowCard(card, releaseQueue);
        if (Game.IsInReconnect)
            return;
        var tile = GetCardsView([card], opponentHolder)[0];
        var flight = tile.Node.Get<OppoDiscardAnim>()!;
        flight.Setup(Pile, PlaceOnPile(), TrimPile);
        flight.StartAnimation();
        tile.WhenLanded(Sounds.PlayPlayerPlacingCardOnTable);
        OfferTopTile();
    }

    public override void MoveCardBackInHandReplacingJokerOpponent(GamePieceView jokerCard) => FlyToOpponent<OppoSwitchAnim>(jokerCard);

    private Vector2 PlaceOnPile() => GetDiscardPileHeight(fromModel: false, -1).AsVector2();

    private void FlyToOpponent<T>(GamePieceView tile) where T : OppoTileFlight
    {
        var flight = tile.Node.Get<T>()!;
        flight.Setup(opponentHolder, Vector2.Zero, completion: null);
        // A snapshot cancels the flight, and the tile lies nowhere then.
        flight.StartAnimation().WhenEnded(_ => tile.Node.Destroy());
    }

    private List<TileView> TilesOfPile() => [.. Pile.Children.Select(child => child.Get<TileView>()!)];

    /// <summary>Only the top tile takes a press, because that is the one that the server gives.</summary>
    private void OfferTopTile()
    {
        var tiles = TilesOfPile();
        foreach (var tile in tiles)
            tile.EnableRaycasting(tile == tiles[^1] && !tile.IsTravelling);
    }

    /// <summary>Called when a tile has landed. Tiles that are still in the air are left to their own landing.</summary>
    private void TrimPile()
    {
        var resting = TilesOfPile().FindAll(tile => !tile.IsAloft);
        var covered = resting.SkipLast(TilesOnPile).ToList();
        // They are seen until the next tile lies on them.
        if (resting is [.., var lower, _] && lower.Node.Position != Vector2.Zero)
            lower.Travel(new(Vector2.Zero, PileSlideTime, Ease.Out, Ease.Out) { IsTransit = false }, OfferTopTile).WhenEnded(_ => Remove());
        else
            Remove();
        OfferTopTile();

        void Remove() => covered.FindAll(tile => tile.IsAlive()).ForEach(tile => tile.Node.DestroyNow());
    }
}
