using Engine;
using rummy.views;

namespace rummy.controllers;

/// <summary>The selection of tiles. They stay in the order in which they were selected, and need not be neighbours.</summary>
public sealed class TessoraSelectedCardController : Rummy51SelectedCardController
{
    private const double MoveByTapTime = .22;

    /// <summary>Null while no tile table is on screen.</summary>
    public static new TessoraSelectedCardController? Instance => Singles.Find<TessoraSelectedCardController>();

    /// <summary>Only a tile that lies in the rack rises.</summary>
    public override Tween? VisuallySelectCard(GamePieceView piece, bool isSelect, float duration, bool onlyHighlight)
    {
        if (piece is not TileView tile || !tile.IsAlive() || tile.Visual.IsSelected == isSelect || (isSelect && !tile.HasCell))
            return null;
        return isSelect ? tile.Visual.SelectTile(immediately: false) : tile.Visual.DeselectTile(immediately: duration == 0);
    }

    /// <summary>A selected tile has never left its cell, so lowering it at once is all that it takes.</summary>
    public override void DeselectAllAndMoveBackImmediately() => ClearCurrSelectedCards();

    /// <summary>Moves the selected tile to the tapped cell of the rack, if that is empty.</summary>
    public override void TranslateGamePieceInHandByClick(PointerEvent eventData, Action<PointerEvent>? onMoveDone)
    {
        var tile = (TileView)currSelected[0];
        var hand = (TessoraHandView)Controller.HandView;
        var index = hand.WorldToIndex(eventData.Position);
        DeselectCards(tile);
        if (index == -1 || hand.holder.IsOccupied(hand.holder.IndexToCell(index)))
            return;
        hand.MoveTileToPosition(tile, index, () =>
        {
            onMoveDone?.Invoke(eventData);
            hand.SetHand();
            hand.DetectMelds();
        }, MoveByTapTime);
    }

    /// <summary>Lets the other selected tiles follow the dragged one. If they do not lie side by side, the selection is dropped instead.</summary>
    public void DisplaceGroup(TileView dragTile)
    {
        var tiles = currSelected.Cast<TileView>().OrderBy(tile => tile.GetOrigin().Column).ToList();
        if (tiles.Index().Any(each => each.Item.GetOrigin() != tiles[0].GetOrigin().Beside(each.Index)))
        {
            ClearCurrSelectedCards();
            return;
        }
        foreach (var tile in tiles.Where(tile => tile != dragTile))
        {
            tile.LeaveCellForDrag();
            dragTile.Node.Attach(tile.Node, keepPlace: true);
        }
    }

    protected override bool DeselectOtherCardsIfNeededAfterSelect(GamePieceView piece) => KeepWhatCanMeld(piece);

    /// <summary>The numbers of a run in the making need not follow each other yet.</summary>
    protected override bool IsPartOfMeld(List<GamePieceView> pieces)
    {
        var tiles = pieces.Select(piece => piece.CardModel!).Where(tile => !tile.IsJoker).ToList();
        var numbers = tiles.DistinctBy(tile => tile.Rank).Count();
        var colors = tiles.DistinctBy(tile => tile.Suit).Count();
        return (numbers == 1 && colors == tiles.Count) || (colors == 1 && numbers == tiles.Count);
    }
}
