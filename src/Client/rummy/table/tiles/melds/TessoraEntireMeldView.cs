using cardGames.models;
using Engine;

namespace rummy.views;

/// <summary>The melds of the tile table. It shares its node with the board, on which it finds them their cells.</summary>
public sealed class TessoraEntireMeldView : EntireMeldView
{
    public BoardView boardView = null!;

    private readonly List<TessoraMeldView> meldsView = [];

    private List<(Card Tile, TileCell Cell)> rememberedTiles = [];

    public void InitBoardView() => boardView.Init(BoardView.MAX_MELD_SIZE, BoardView.DEFAULT_NUM_OF_ROWS);

    /// <summary>Notes where the melds lie now, so that they come back there when an undo or a refresh lays all of them out again.</summary>
    public void RememberPlaces()
    {
        // A refresh can clear the board twice before it is filled again.
        if (meldsView.Count > 0)
            rememberedTiles = [.. meldsView.SelectMany(meld => meld.GetTileViews()).Select(tile => (tile.CardModel!, tile.GetOrigin()))];
    }

    public override List<ContractMeldView> GetAllMeldViews() => [.. meldsView];

    /// <summary>Looks at what lies under the pointer, beneath the carried tile.</summary>
    public override bool IsOverMeld(PointerEvent eventData, ContractMeldView meld) =>
        meld.CardViews.Contains(boardView.GetTileView(boardView.CellAt(eventData.Position))!) || meld.Slots.Any(slot => slot.IsOverHighlight(eventData));

    /// <summary>Also makes the board follow a move that has been taken back.</summary>
    public override void RepositionMeldViewAfterUpdate()
    {
        foreach (var tile in boardView.GetTileViewsList().Except(meldsView.SelectMany(meld => meld.GetTileViews())))
            tile.SelfDisplace(andRemoveHolder: true);
        foreach (var meld in meldsView)
        {
            meld.TakeBackTiles();
            meld.PositionAddIndicators();
        }
    }

    /// <param name="time">The tiles take their own time.</param>
    public override void FadeOutMeldArea(float time) => meldsView.ForEach(meld => meld.FadeOut());

    // The board never fades or glows.
    public override void FadeInMeldArea(float time) { }

    public override void FadeOutTableElementsForEndRound() { }

    public override void SetMeldAreaGlow(bool enable) { }

    public override Node? GetMeldAreaImageFotTutorial() => null;

    protected override void SetCardVisualAfterAdd(GamePieceView cardView, bool isPlayer) { }

    protected override void InitMeldView(string meldId, ContractMeldView meldView, bool isPlayer, bool fromUndo)
    {
        var meld = (TessoraMeldView)meldView;
        meldsView.Add(meld);
        var isAnimated = !fromUndo && TableAnimationsViewRummy51.Instance is not { isInUndoPhase: true };
        if (!meld.AddCardsToMeldView(fromUndo ? RememberedPlaceOf(meld) : null, isPlayer, isAnimated))
            LayAnew();
        RepositionMeldViewAfterUpdate();
    }

    protected override void RemoveMeldView(ContractMeldView meldView) => meldsView.Remove((TessoraMeldView)meldView);

    protected override void ClearAllMeldViews() => meldsView.Clear();

    protected override void UpdateMeldArea(ADD_TO_MELD_MODE addToMeldMode, GamePieceView cardView, GamePieceView anchorTile, int differenceFromAnchor, ContractMeldView meldView)
    {
        var wanted = boardView.GetCoordsOfTileView((TileView)anchorTile).Beside(differenceFromAnchor);
        if (addToMeldMode == ADD_TO_MELD_MODE.TAKE_JOKER)
        {
            // The table controller flies the joker away.
            boardView.DisplaceTile(wanted)?.GetTileInput().ClearHolder();
            AddTile((TileView)cardView, wanted);
        }
        else if (MakeRoom(wanted, right: addToMeldMode == ADD_TO_MELD_MODE.RIGHT) is { } cell)
        {
            AddTile((TileView)cardView, cell);
        }
        else
        {
            LayAnew();
        }
    }

    /// <returns>The free place where most of the meld's tiles are in their remembered cells; null if there is none.</returns>
    private TileCell? RememberedPlaceOf(TessoraMeldView meld)
    {
        var tiles = meld.GetTileViews();
        var places = from tile in tiles.Index()
                     from remembered in rememberedTiles
                     where remembered.Tile == tile.Item.CardModel
                     select remembered.Cell.Beside(-tile.Index);
        return places.GroupBy(place => place).Where(place => boardView.HasRoomFor(place.Key, tiles.Count)).MaxBy(place => place.Count())?.Key;
    }

    /// <returns>The free cell at the meld's end; null if a neighbour can't give way.</returns>
    private TileCell? MakeRoom(TileCell wanted, bool right)
    {
        var inner = wanted.Beside(right ? -1 : 1);
        // At the board's edge the meld moves inwards, and the tile takes the cell of its end.
        if (!boardView.IsPositionValid(wanted))
            return boardView.ShiftMelds(inner, !right) == BoardView.Shift.NoRoom ? null : inner;
        return boardView.ShiftMelds(wanted, right) switch
        {
            BoardView.Shift.MadeRoom => wanted,
            BoardView.Shift.MovedMeld => inner,
            _ => null,
        };
    }

    private void AddTile(TileView tile, TileCell cell)
    {
        boardView.InsertTile(tile, cell);
        tile.Move(TessoraMeldView.playerMeldTransitionTime);
    }

    private void LayAnew() => boardView.LayAnew(meldsView.Select(meld => meld.GetTileViews()));
}
