using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Deals the player's tiles from the stack. They lie on the rack at once.</summary>
[Element]
public sealed class ShuffleAnimation : Component
{
    public Template tile = null!;

    /// <summary>The top of the stack, where the dealt tiles start.</summary>
    public Node targetObject = null!;

    private List<TileCell> defaultCells = [];

    private static TableAnimationsViewTessora Controller => Singles.Get<TableAnimationsViewTessora>();

    public void Init(int numOfTiles, int tilesPerRow, int firstTilePosition) => defaultCells = TessoraHandView.GetDefaultPositions(numOfTiles, tilesPerRow, firstTilePosition);

    public void DropTiles() => StartShuffleAnimation();

    public void HideStack() => NotBuilt.Yet();

    public void StopAllAnimations() => NotBuilt.Yet();

    public void StartShuffleAnimation()
    {
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 5);
        foreach (var (index, cell) in defaultCells.Index())
        {
            var dealt = tile.Open<TileView>(targetObject);
            Controller.TileHand.SetDealtTile(dealt, index, cell);
            dealt.Move(0);
        }
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 6);
        Controller.ShowFirstTile();
    }
}
