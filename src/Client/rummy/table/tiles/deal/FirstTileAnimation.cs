using System.Numerics;
using cardGames.models;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Flies the opening tile from the stack to the pile, and then starts the round.</summary>
[Element]
public sealed class FirstTileAnimation : Component
{
    public Template tilePrefab = null!;
    public Node StartLocation = null!;
    public Node EndLocation = null!;
    public double duration = .7;

    /// <summary>How high the tile is at half time.</summary>
    public float yPosAdd = 220;
    public Ease animationCurveOfX = Ease.Sine.InOut;
    public Vector3 sway = new(-15, 0, 12);

    private TileView? tile;

    private static TableAnimationsViewTessora Controller => Singles.Get<TableAnimationsViewTessora>();

    /// <summary>Lays the tile on the stack, face down.</summary>
    public TileView SetTile(Card tileValue)
    {
        DestroyTileOnReconnect();
        tile = tilePrefab.Open<TileView>(StartLocation);
        tile.SetCard(tileValue, changeName: true, showFace: false);
        tile.EnableRaycasting(false);
        return tile;
    }

    /// <summary>Without an opening tile the round starts at once, with an empty pile.</summary>
    public void StartFirstTileAnimation()
    {
        Controller.ShowDeckAndPile(true);
        var opening = tile;
        if (!opening.IsAlive())
        {
            StartRound();
            return;
        }
        EndLocation.Attach(opening.Node, keepPlace: true);
        opening.Visual.ShowShadow(delay: 0, duration / 3);
        opening.TurnOver(duration / 3, delay: duration / 6);
        opening.Travel(new(Vector2.Zero, duration, animationCurveOfX, Ease.Quart.Out) { Height = yPosAdd, Sway = sway, IsTransit = false }, StartRound);
    }

    /// <summary>The flight ends with the tile, and starts no round.</summary>
    public void DestroyTileOnReconnect()
    {
        if (tile.IsAlive())
            tile.Node.DestroyNow();
        tile = null;
    }

    private void StartRound()
    {
        // From here on the tile is the pile's.
        tile = null;
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 7);
        Controller.StartGameAfterDeal();
    }
}
