using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>The flight of the winner's last tile: it rises with a trail, slams onto the pile and bounces. The tile is this component's until it is destroyed.</summary>
[Element]
public sealed class TessoraPlayerTileAnimation : Component
{
    private const float ShadowOpacity = .44f;
    private const double ShadowShare = .55;
    private const float HuntExtraTurn = 10;

    /// <summary>The tile's parent while it rises. The waypoints are its children.</summary>
    public Node lastTileHolder = null!;
    public Node[] waypoints = [];
    public Visual Shadow = null!;
    public Template GoOutParticles = null!;
    public Template TessoraParticles = null!;

    public double durationOfFirst = .9;
    public Ease curveOfTransform = Ease.Sine.InOut;
    public float scaleUp = 2.2f;
    public Ease ScaleEase = Ease.Out;

    /// <summary>Degrees by which the tile leans when it has risen.</summary>
    public float RotateOfZ = 14;

    /// <summary>The slam takes a third of it, and the bounce the rest.</summary>
    public double durationOfSecond = .54;
    public float YJump = 40;

    private TileView? tile;
    private Tween? shadowFade;

    /// <param name="onAnimationDone">Runs when the tile lands, unless the flight is killed before.</param>
    public void StartTessoraAnimation(TileView lastTile, bool oppWin, bool wonByTessora, Action onAnimationDone)
    {
        KillPlayerWinAnimation();
        tile = lastTile;
        lastTile.LeaveCellForDrag();
        lastTile.SelfDisplace(andRemoveHolder: true);
        lastTile.EnableRaycasting(false);
        lastTileHolder.Attach(lastTile.Node, keepPlace: true);
        var particles = (wonByTessora ? TessoraParticles : GoOutParticles).Open<LastTileParticles>(lastTile.Node);
        particles.Node.MoveTo(index: 0);
        var table = Singles.Get<TableAnimationsViewTessora>();
        var pile = table.PileView.GetCardsHolder();
        var place = table.GetDiscardPileHeight(fromModel: false, -1).AsVector2();
        Shadow.Node.CanvasPosition = pile.ToCanvas(place + pile.Size / 2);
        FadeShadow(ShadowOpacity, ShadowShare * durationOfFirst);
        FirstTranslate(lastTile, oppWin, wonByTessora).Then(() => SecondTranslate(lastTile, pile, place, () =>
        {
            particles.Slam();
            PlayBounce(lastTile);
            onAnimationDone();
        }));
    }

    /// <summary>Destroys the tile, and with it its particles and every part of its flight.</summary>
    public void KillPlayerWinAnimation()
    {
        if (tile.IsAlive())
            tile.Node.DestroyNow();
        tile = null;
        HideShadow();
    }

    public void HideShadow() => FadeShadow(0, seconds: 0);

    public void FadeOutTile(float seconds, Ease ease)
    {
        if (tile.IsAlive())
            tile.FadeCard(seconds, delay: 0, ease, andDestroy: true, onDone: null);
    }

    private Tween FirstTranslate(TileView flying, bool oppWin, bool wonByTessora)
    {
        var lean = flying.Node.X > 0 ? -RotateOfZ : RotateOfZ + (wonByTessora ? HuntExtraTurn : 0);
        if (oppWin)
        {
            flying.Node.Scale = Vector2.Zero;
            flying.TurnOver(durationOfFirst / 3, delay: durationOfFirst / 4);
        }
        return flying.Sequence(rise =>
        {
            rise.Join(flying.MoveAlong(Route.Smooth([.. waypoints.Select(point => point.Position)]), durationOfFirst, curveOfTransform));
            rise.Join(flying.ScaleTo(scaleUp, durationOfFirst, ScaleEase));
            rise.Join(flying.TurnTo(lean, durationOfFirst, Ease.Sine.InOut));
            if (wonByTessora)
                rise.Join(flying.Animate(-360f, 0f, durationOfFirst, turn => flying.air.Turn = turn, Ease.Cubic.InOut));
        });
    }

    private void SecondTranslate(TileView flying, Node pile, Vector2 place, Action landed)
    {
        // It lies beside the pile's holder and not in it, where it would be counted and trimmed.
        pile.Parent!.Attach(flying.Node, keepPlace: true);
        FadeShadow(0, durationOfSecond / 3);
        flying.Travel(new(pile.Position + place, durationOfSecond / 3, Ease.In, Ease.Cubic.In) { IsTransit = false }, landed);
    }

    private void PlayBounce(TileView flying) =>
        flying.Travel(new(flying.Node.Position, durationOfSecond * 2 / 3, Ease.Linear, Ease.Linear) { Height = YJump, IsTransit = false });

    private void FadeShadow(float opacity, double seconds)
    {
        shadowFade?.Cancel();
        shadowFade = Shadow.FadeTo(opacity, seconds, Ease.Sine.InOut);
    }
}
