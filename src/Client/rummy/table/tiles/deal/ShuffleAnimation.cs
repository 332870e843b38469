using System.Numerics;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Drops the stack onto the table, and deals from it to both racks. The deal's steps follow real time, and its flights game time.</summary>
[Element]
public sealed class ShuffleAnimation : Component
{
    /// <summary>The opening tile doesn't wait for the last dealt one, so every tile must have set off within this time.</summary>
    private const double TimeForAllStarts = 1;
    private const double OpponentsFlightShare = .6;

    public Template tile = null!;

    /// <summary>The top of the stack, where the dealt tiles start.</summary>
    public Node targetObject = null!;
    public Node oppoRackTarget = null!;

    public double durationOfTranslate = .4;
    public double durationOfFlip = .2;
    public double TileSpawnDelay = .055;

    /// <summary>Seconds between the two rows.</summary>
    public double TileSpawnPause = .2;

    /// <summary>Seconds from a tile's landing until it turns over.</summary>
    public double AnimPause = .05;
    public Ease animationCurveOfX = Ease.Out;
    public Ease animationCurveOfY = Ease.Sine.InOut;
    public float height = 70;
    public Vector3 sway = new(-15, 12, 24);

    private readonly List<Engine.Timer> steps = [];
    private readonly List<Tween> allTweens = [];
    private readonly List<TileView> oppoDealTiles = [];
    private List<TileCell> defaultCells = [];

    private static TableAnimationsViewTessora Controller => Singles.Get<TableAnimationsViewTessora>();

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private Animator Stack => Node.Get<Animator>()!;

    public void Init(int numOfTiles, int tilesPerRow, int firstTilePosition) => defaultCells = TessoraHandView.GetDefaultPositions(numOfTiles, tilesPerRow, firstTilePosition);

    /// <summary>The drop's clip calls <see cref="PlayDropingSound"/> and <see cref="StartShuffleAnimation"/>.</summary>
    public void DropTiles()
    {
        Controller.ShowDeck(true);
        Stack.Play("Drop");
    }

    public void HideStack() => Stack.Play("Hide");

    /// <summary>Ends the deal without its opening tile. The tiles of the rack are the hand's to remove.</summary>
    public void StopAllAnimations()
    {
        Stack.Play("Reset");
        ForgetDeal();
    }

    public void PlayDropingSound() => Sounds.PlayDeckShuffle();

    public void StartShuffleAnimation()
    {
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 5);
        ForgetDeal();
        var firstRow = (defaultCells.Count + 1) / 2;
        foreach (var (index, cell) in defaultCells.Index())
        {
            var dealt = tile.Open<TileView>(targetObject);
            Controller.TileHand.SetDealtTile(dealt, index, cell);
            dealt.SetCard(sprite: null);
            dealt.Node.Active = false;
            Schedule(TileSpawnDelay * index + (index < firstRow ? 0 : TileSpawnPause), () => Translate(dealt, cell));
        }
        DealOpp();
        Sounds.PlayIncomingRowTiles(top: true);
        steps.Add(Delay(TileSpawnPause + TileSpawnDelay * firstRow, () => Sounds.PlayIncomingRowTiles(top: false)));
        Schedule(durationOfTranslate + AnimPause + durationOfFlip + TimeForAllStarts, EndDeal);
    }

    private void Schedule(double seconds, Action step) => steps.Add(Delay(seconds, step, Clock.Real));

    private void Translate(TileView dealt, TileCell cell)
    {
        dealt.Node.Active = true;
        var way = new TileWay(Controller.Rack.TargetPosition(cell), durationOfTranslate, animationCurveOfX, animationCurveOfY)
        {
            Height = height,
            Sway = sway,
            IsTransit = false,
        };
        allTweens.Add(dealt.Travel(way).Then(() => allTweens.Add(dealt.TurnOver(durationOfFlip, AnimPause).Then(() => dealt.EnableRaycasting(true)))));
    }

    private void DealOpp()
    {
        var firstRow = (defaultCells.Count + 1) / 2;
        for (var i = 0; i < defaultCells.Count; i++)
            Schedule(TileSpawnDelay * (i % firstRow) + (i < firstRow ? 0 : TileSpawnPause), PlayOppoDeal);
    }

    private void PlayOppoDeal()
    {
        var dealt = tile.Open<TileView>(targetObject);
        oppoDealTiles.Add(dealt);
        oppoRackTarget.Attach(dealt.Node, keepPlace: true);
        var way = new TileWay(Vector2.Zero, OpponentsFlightShare * durationOfTranslate, Ease.Sine.InOut, Ease.Out) { Height = height, EndScale = 0, IsTransit = false };
        var count = oppoDealTiles.Count;
        allTweens.Add(dealt.Travel(way).Then(() => OppoHandCardsInfo.Instance?.ShowBacks(count)));
    }

    private void EndDeal()
    {
        // After a stall the flights are behind. Each one that is finished here adds its tile's turn to the list.
        for (var i = 0; i < allTweens.Count; i++)
            allTweens[i].Finish();
        ForgetDeal();
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 6);
        Controller.ShowFirstTile();
    }

    private void ForgetDeal()
    {
        steps.ForEach(step => step.Cancel());
        steps.Clear();
        allTweens.ForEach(tween => tween.Cancel());
        allTweens.Clear();
        oppoDealTiles.ForEach(dealt => dealt.Node.DestroyNow());
        oppoDealTiles.Clear();
    }
}
