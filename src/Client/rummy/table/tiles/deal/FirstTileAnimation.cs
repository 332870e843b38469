using cardGames.models;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Brings the opening tile to the pile, and then starts the round. The tile lies there at once.</summary>
[Element]
public sealed class FirstTileAnimation : Component
{
    public Template tilePrefab = null!;
    public Node EndLocation = null!;

    private TileView? tile;

    public TileView SetTile(Card tileValue)
    {
        DestroyTileOnReconnect();
        tile = tilePrefab.Open<TileView>(EndLocation);
        tile.SetCard(tileValue, changeName: true, showFace: true);
        tile.EnableRaycasting(false);
        return tile;
    }

    public void StartFirstTileAnimation()
    {
        var controller = Singles.Get<TableAnimationsViewTessora>();
        controller.ShowDeckAndPile(true);
        tile?.Visual.ShowShadow(delay: 0, duration: 0);
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 7);
        controller.StartGameAfterDeal();
    }

    public void DestroyTileOnReconnect()
    {
        if (tile.IsAlive())
            tile.Node.DestroyNow();
        tile = null;
    }
}
