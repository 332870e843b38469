using System.Numerics;
using Engine;
using rummy.views;

namespace rummy.controllers;

/// <summary>The selection of tiles. They stay in the order in which they were selected, and need not be neighbours.</summary>
public sealed class TessoraSelectedCardController : Rummy51SelectedCardController
{
    private const double MoveByTapTime = .22;
    private const double GatherTime = .15;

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
    public override void TranslateGamePieceInHandByClick(PointerEvent eventData, Action? onMoveDone)
    {
        var tile = (TileView)currSelected[0];
        var hand = (TessoraHandView)Controller.HandView;
        var index = hand.WorldToIndex(eventData.Position);
        DeselectCards(tile);
        if (index == -1 || hand.holder.IsOccupied(hand.holder.IndexToCell(index)))
            return;
        hand.MoveTileToPosition(tile, index, () =>
        {
            onMoveDone?.Invoke();
            hand.SetHand();
            hand.DetectMelds();
        }, MoveByTapTime);
    }

    /// <summary>Three or more selected tiles are dragged together, if the player takes one of them. Otherwise he drags only that.</summary>
    public void TakeAlong(TileView dragTile)
    {
        if (!currSelected.Contains(dragTile) || currSelected.Count == 2)
            DeselectAllCards();
        else if (currSelected.Count > 2 && LieSideBySide())
            DisplaceGroup(dragTile);
        else if (currSelected.Count > 2)
            GatherGroup(dragTile);
    }

    /// <summary>Lets the other selected tiles follow the dragged one. If they do not lie side by side, the selection is dropped instead.</summary>
    public void DisplaceGroup(TileView dragTile)
    {
        if (!LieSideBySide())
        {
            ClearCurrSelectedCards();
            return;
        }
        foreach (var tile in currSelected.Cast<TileView>().Where(tile => tile != dragTile))
        {
            tile.LeaveCellForDrag();
            dragTile.Node.Attach(tile.Node, keepPlace: true);
        }
    }

    /// <summary>Brings the other selected tiles to the dragged one, wherever they lie in the rack, and lets them follow it.</summary>
    public void GatherGroup(TileView dragTile)
    {
        OrganizeMeld();
        var held = selected.IndexOf(dragTile);
        foreach (var (i, tile) in currSelected.Cast<TileView>().Index().Where(each => each.Item != dragTile))
        {
            tile.LeaveCellForDrag();
            dragTile.Node.Attach(tile.Node, keepPlace: true);
            tile.Node.MoveTo(new Vector2((i - held) * RackHolderView.Instance.CellSize.X, 0), GatherTime, Ease.Out);
        }
    }

    public bool LieSideBySide()
    {
        var cells = currSelected.Cast<TileView>().Select(tile => tile.GetOrigin()).OrderBy(cell => cell.Column).ToList();
        return cells.Index().All(each => each.Item == cells[0].Beside(each.Index));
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
