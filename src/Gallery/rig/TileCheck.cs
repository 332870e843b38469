using rummy.views;

namespace Gallery;

/// <summary>What must hold at a tile table whenever nothing moves.</summary>
public static class TileCheck
{
    extension(TableAnimationsViewTessora table)
    {
        public List<TileView> AllTiles => [.. table.Node.AllBelow<TileView>()];

        public bool AreTilesAtRest => !OppoDiscardAnim.IsPlaying && !table.AllTiles.Exists(tile => tile.IsTravelling);

        /// <summary>Null if every tile lies in its cell or on the pile, only the right ones take a press, and no two melds touch.</summary>
        public string? Disorder => table.AllTiles.Select(tile => FaultOf(tile, table)).FirstOrDefault(fault => fault != null) ?? FaultOfMelds(table);
    }

    private static string? FaultOf(TileView tile, TableAnimationsViewTessora table)
    {
        var input = tile.GetTileInput();
        var pile = table.PileView;
        var isOnPile = tile.Node.Parent == pile.GetCardsHolder();
        if (!isOnPile && (!tile.HasCell || input.holder!.CellAt(tile.Node.CanvasPosition) != tile.GetOrigin()))
            return $"{tile} is not in its cell {tile.GetOrigin()}.";
        if (isOnPile && (tile.HasCell || tile.Node.Index < pile.GetNumOfCards() - 2))
            return $"{tile} has a cell, or lies too deep in the pile.";
        if (tile.IsAloft || tile.Node.Lift != 0 || tile.Node.Scale.X != 1 || tile.air.Scale.X != 1)
            return $"{tile} has not come to rest.";
        if (input.holder is not RackHolderView && tile.Visual.RimColor != null)
            return $"{tile} has left the rack, but still wears a rim.";
        return input.boxCollider.Touchable == (!isOnPile || tile == pile.GetTopCard()) ? null : $"The hit box of {tile} is wrong.";
    }

    private static string? FaultOfMelds(TableAnimationsViewTessora table)
    {
        var groups = table.Board.GetGroups();
        var melds = table.TableMelds.entireMeldView.GetAllMeldViews();
        var areSame = groups.Count == melds.Count && melds.TrueForAll(meld => groups.Exists(meld.CardViews.SequenceEqual));
        var found = groups.Select(group => string.Concat(group.Select(tile => tile.CardModel)));
        return areSame ? null : $"The board has the groups {string.Join(' ', found)}, which are not its melds.";
    }
}
