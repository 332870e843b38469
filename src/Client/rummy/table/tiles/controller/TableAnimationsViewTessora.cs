using cardGames.models;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>
/// The controller of the tile table. The rules of play are those of the Contract table; what differs is how pieces lie and move.
/// This file has the start and the end of a round, and the resets.
/// </summary>
public sealed partial class TableAnimationsViewTessora : TableAnimationsViewRummy51
{
    private const float StackScale = .92f;

    public FirstTileAnimation firstTileAnimation = null!;
    public ShuffleAnimation stackAnimator = null!;
    public StackOppoDrawMediator stackOppoDrawMediator = null!;

    /// <summary>Null while no tile table is on screen.</summary>
    public static new TableAnimationsViewTessora? Instance => Singles.Find<TableAnimationsViewTessora>();

    public TessoraHandView TileHand => (TessoraHandView)HandView;

    public RackHolderView Rack => TileHand.holder;

    public BoardView Board => MeldArea.boardView;

    private TessoraEntireMeldView MeldArea => (TessoraEntireMeldView)TableMelds.entireMeldView;

    /// <summary>Called when the deal has ended.</summary>
    public void ShowFirstTile()
    {
        openCardObject = table.DiscardPile.FirstOrDefault() is { } opening ? firstTileAnimation.SetTile(opening) : null;
        Sounds.PlayDealingLastCard();
        firstTileAnimation.StartFirstTileAnimation();
    }

    public void ShowDeckAndPile(bool show) => deckIndicationsView.ShowPileAndStack(show);

    /// <summary>Called when the opening tile has landed. The player may arrange his rack; the first turn begins when the round's banner has gone.</summary>
    public void StartGameAfterDeal()
    {
        roundNumberAnimationGO.InitPlayerStartOppoStartAnim(table, StartFirstTurn);
        tableContentsView.ButtonsView.SetAnimatorEnabled(true);
        tableContentsView.SetSortButton(true, 0);
        tableContentsView.timerView.Fade(0, immediate: true, null);
        ShowDeck(true);
        OpenHand();
        HandView.DetectMelds();
        OppoHandCardsInfo.ShowIfWanted();
    }

    public override void TableStateEnter(RummyGameState state)
    {
        if (state is RummyGameState.PlayerTurnDraw or RummyGameState.OppoTurnDraw)
            MeldArea.RememberPlaces();
        base.TableStateEnter(state);
    }

    public override void HideAndDestroyToRefresh(bool hideAndDestroyEverything)
    {
        MeldArea.RememberPlaces();
        base.HideAndDestroyToRefresh(hideAndDestroyEverything);
    }

    public override void Show3DObjects(bool show)
    {
        stackAnimator.Node.Active = show;
        if (show)
            stackAnimator.Node.Scale = new(StackScale);
    }

    public override void HandleReconnect(CardsList cards, CardsList discardPile, Action? callback)
    {
        StopDeal();
        ShowDeckAndPile(CurrentTable?.State < RummyGameState.EndRound);
        base.HandleReconnect(cards, discardPile, callback);
    }

    /// <summary>Whatever overtakes a round's end can overtake a deal too, also a snapshot that rebuilds no round.</summary>
    public override void StopEndRoundAnimation()
    {
        base.StopEndRoundAnimation();
        StopDeal();
    }

    /// <summary>Going out has faded the timers, and the server's clock has run on.</summary>
    public override void ResumeTurn()
    {
        base.ResumeTurn();
        tableContentsView.timerView.Fade(1, immediate: false, null);
    }

    public override void HideDeckAndPile()
    {
        base.HideDeckAndPile();
        stackAnimator.HideStack();
        ShowDeckAndPile(false);
    }

    public override void ResetTable()
    {
        base.ResetTable();
        ResetMeldArea();
        OppoDiscardAnim.ResetIsPlaying();
        stackAnimator.Node.Scale = new(StackScale);
    }

    public override void ResetMeldArea() => MeldArea.InitBoardView();

    public override void OnUndoClicked()
    {
        // The click clears the list of what has been laid in this turn.
        RememberHomes();
        base.OnUndoClicked();
    }

    public override void RevertTableState(Dictionary<string, (string Cards, string Undoable)> allMelds, string? handCards)
    {
        RememberHomes();
        base.RevertTableState(allMelds, handCards);
    }

    /// <summary>The rack stays as the player has laid it out, and the tiles that come back take their old cells in it.</summary>
    public override void RevertHand(CardsList cards)
    {
        TileHand.BringBack(HandView.KeepOnly(cards), from: tile => TakePlaceOf(tile)?.Place);
        HandView.UnlockHand();
        TileHand.SetJokersCardCount();
    }

    /// <summary>The tile table keeps its look.</summary>
    public override void AnimTableToEndRound() => Contents?.FinalRoundEndGame();

    public override void EnableMeldViewArea(bool enable) { }

    // There is no hint for the last tile.
    public override void PlayTapToWinTweenAnim() { }

    protected override void SetupLastCard(GamePieceView lastCard, float tweenTime) { }

    /// <summary>A hunt lays its melds one by one too.</summary>
    protected override bool IsPlayGoingOut() => true;

    protected override float PlayHuntMeldsAnimation(List<string> meldIds, List<Meld> melds, Dictionary<string, GamePieceView> pieces) => 1;

    /// <summary>The upper row goes first. Within a row a meld is compared only with the one that is first so far, so this is no full sort.</summary>
    protected override void ReorderMelds(List<List<GamePieceView>> allMelds)
    {
        static TileCell CellOf(List<GamePieceView> meld) => ((TileView)meld[0]).GetOrigin();

        List<List<GamePieceView>> upper = [];
        List<List<GamePieceView>> lower = [];
        foreach (var meld in Enumerable.Reverse(allMelds))
        {
            var row = CellOf(meld).Row == 0 ? lower : upper;
            row.Insert(row.Count > 0 && CellOf(meld).Column < CellOf(row[0]).Column ? 0 : row.Count, meld);
        }
        allMelds.Clear();
        allMelds.AddRange([.. upper, .. lower]);
    }

    private void RememberHomes()
    {
        if (TableMelds.IsHasUndoCards())
            TileHand.RememberHomes(TableMelds.UndoCards.Cast<TileView>());
    }

    private void StopDeal()
    {
        stackAnimator.StopAllAnimations();
        firstTileAnimation.DestroyTileOnReconnect();
    }

    private void StartFirstTurn()
    {
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 8);
        if (openCardObject is { } opening)
            PutRealCardInDiscardPile(opening, handlePassOwnership: true);
        else
            Game.HandlePassOwnershipAndStartGame();
    }
}
