using Engine;
using static rummy.views.EntireMeldView;

namespace rummy.views;

/// <summary>One meld on the tile board. Its node covers the whole board, so that its tiles and slots use the board's positions.</summary>
public sealed class TessoraMeldView : ContractMeldView
{
    public const double playerMeldTransitionTime = .25;
    public const double delayBetweenPlayerTiles = .015;
    public const double opponentMeldTransitionTime = .33;
    public const double delayBetweenOpponentTiles = .01;

    /// <summary>How far an end slot lies from the middle of its cell, away from the meld, in cell widths.</summary>
    private const float SlotOffset = .06425f;

    /// <summary>They lie over the end tiles, and stand in for the full slots at the board's edge and beside another meld.</summary>
    public Rummy51Highlight halfLeftHighlight = null!;
    public Rummy51Highlight halfRightHighlight = null!;

    public TileCell meldOrigin => GetTileViews()[0].GetOrigin();

    public override IEnumerable<Rummy51Highlight> Slots => [.. base.Slots, halfLeftHighlight, halfRightHighlight];

    private BoardView boardView => ((TessoraEntireMeldView)entireMeldView).boardView;

    private TileCell LastCell => GetTileViews()[^1].GetOrigin();

    private bool IsLeftHalf => meldOrigin.Column == 0 || boardView.IsOccupied(meldOrigin.Beside(-2));

    private bool IsRightHalf => LastCell.Column == boardView.Columns - 1 || boardView.IsOccupied(LastCell.Beside(2));

    public List<TileView> GetTileViews() => [.. CardViews.Cast<TileView>()];

    /// <summary>Gives the new meld its cells, and flies its tiles there.</summary>
    /// <param name="place">The meld's first cell; null for the first free place.</param>
    /// <returns>False if the board has no place for it as it is.</returns>
    public bool AddCardsToMeldView(TileCell? place, bool isPlayer, bool isAnimated)
    {
        var tiles = GetTileViews();
        foreach (var tile in tiles)
        {
            meldHolder.Attach(tile.Node, keepPlace: true);
            tile.Visual.Decolor(immediately: false);
        }
        if ((place ?? boardView.GetFirstFreeSpace(tiles.Count)) is not { } first)
            return false;
        foreach (var (i, tile) in tiles.Index())
        {
            boardView.InsertTile(tile, first.Beside(i));
            if (!isAnimated)
                tile.Move(0);
            else if (isPlayer)
                tile.Move(playerMeldTransitionTime, delay: i * delayBetweenPlayerTiles);
            else
                tile.Move(opponentMeldTransitionTime + i * delayBetweenOpponentTiles);
        }
        return true;
    }

    /// <summary>Gives a joker whose switch was refused its cell again.</summary>
    public void TakeBackTiles()
    {
        var tiles = GetTileViews();
        var anchor = tiles.FindIndex(tile => tile.GetTileInput().holder == boardView);
        foreach (var (i, tile) in tiles.Index().Where(each => each.Item.GetTileInput().holder != boardView))
        {
            boardView.InsertTile(tile, tiles[anchor].GetOrigin().Beside(i - anchor));
            tile.Move(playerMeldTransitionTime);
        }
    }

    public void PositionAddIndicators()
    {
        leftHighlight?.Node.Position = boardView.TargetPosition(meldOrigin.Beside(-1), -SlotOffset);
        rightHighlight?.Node.Position = boardView.TargetPosition(LastCell.Beside(1), SlotOffset);
        halfLeftHighlight.Node.Position = boardView.TargetPosition(meldOrigin, -BoardView.HalfSlotOffset);
        halfRightHighlight.Node.Position = boardView.TargetPosition(LastCell, BoardView.HalfSlotOffset);
    }

    /// <summary>In a gap of one column the full slots of both neighbours lie crosswise, so a tile would find the wrong meld by them.</summary>
    public override Rummy51Highlight? GetHighlight(ADD_TO_MELD_MODE addMode) => addMode switch
    {
        ADD_TO_MELD_MODE.LEFT when IsLeftHalf => halfLeftHighlight,
        ADD_TO_MELD_MODE.RIGHT when IsRightHalf => halfRightHighlight,
        _ => base.GetHighlight(addMode),
    };

    public override void ToggleLeftHighlight(bool isOn)
    {
        Toggle(halfLeftHighlight, isOn && IsLeftHalf);
        Toggle(leftHighlight, isOn && !IsLeftHalf);
    }

    public override void ToggleRightHighlight(bool isOn)
    {
        Toggle(halfRightHighlight, isOn && IsRightHalf);
        Toggle(rightHighlight, isOn && !IsRightHalf);
    }

    public override void FadeOut()
    {
        var reveal = (TessoraLoserCardView)Node.GetAbove<TableView>()!.LoserCardView!;
        foreach (var tile in CardViews.Where(tile => tile.IsAlive()))
            tile.FadeCard(reveal.fadeOutDuration, delay: 0, reveal.fadeOutEase, andDestroy: true, onDone: null);
    }

    // The slots of tiles don't pulse, and the joker slot covers no neighbour.
    public override void ShowHideHighlightAnimation(Rummy51Highlight highlight, bool isOn) { }

    public override void ClearJokerHighlightFromMeld() { }

    protected override void PlaceJoker(int index) => jokerHighlight!.Node.Position = boardView.TargetPosition(meldOrigin.Beside(index));
}
