using System.Diagnostics.CodeAnalysis;
using cardGames.models;
using common;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>
/// The controller of the Contract table, and the base of that of the tiles. The player's melds, lay-offs and switches are shown before
/// the server has answered, and are taken back if it refuses. This file follows the table's states, and sets the table up.
/// </summary>
public partial class TableAnimationsViewRummy51 : BaseTableAnimationView
{
    private const float ElementsFadeTime = .25f;
    private const float MeldAreaFadeTime = .2f;
    private const int AvatarOrder = 10;

    public ContractIndicationPanelView contractIndicationPanel = null!;
    public PointingAreaView pointingAreaView = null!;
    public DeckIndicationsView deckIndicationsView = null!;
    public UndoButtonView undoButtonView = null!;

    private AskedMove askedMove;

    /// <summary>The player has left the match, and the server's answer is still to come.</summary>
    private bool isQuitting;

    /// <summary>Hides the faded buttons at the end of their fade.</summary>
    private Engine.Timer? hidingButtons;

    /// <summary>Raised on every entry into a state.</summary>
    public event Action<RummyGameState>? tableStateChanged;

    /// <summary>Raised on every entry into a state, with the name, connection state and seat letter of who is to move.</summary>
    public event Action<string, string, string>? playerInfo;

    /// <summary>Null while no Contract or tile table is on screen.</summary>
    public static new TableAnimationsViewRummy51? Instance => Singles.Find<TableAnimationsViewRummy51>();

    public Rummy51MeldManager TableMelds { get; private set; } = null!;

    public Rummy51SelectedCardController Selection { get; private set; } = null!;

    /// <summary>A play surface can be opened by itself, but played only in a table screen.</summary>
    [AllowNull]
    public TableContentsViewRummy51 tableContentsView
    {
        get => field ?? throw new InvalidOperationException($"{this} must lie in a table screen with a {nameof(TableContentsViewRummy51)}.");
        protected set;
    }

    /// <summary>What the player has tried with the melds, and the server hasn't answered yet.</summary>
    private enum AskedMove { None, Meld, Undo }

    /// <summary>A meld, a lay-off or a switch of the player waits for its answer.</summary>
    public bool isMeldAnimInProgress => askedMove == AskedMove.Meld || sentMelds.Count > 0;

    public bool isInUndoPhase => askedMove == AskedMove.Undo;

    protected static bool IsTileTable => Game.currentGameType == GameType.Tessora;

    protected IReadOnlyList<GamePieceView> Selected => Selection.currSelected;

    protected Rummy51HandView ContractHand => (Rummy51HandView)HandView;

    /// <summary>The opening card on the pile, until the first turn begins.</summary>
    protected GamePieceView? openCardObject { get => field.IsAlive() ? field : null; set; }

    private ButtonsSpinView Buttons => tableContentsView.ButtonsView;

    /// <summary>The player moves a piece in his hand while the opponent plays, and goes on with it whatever happens to the melds.</summary>
    private bool IsArranging => isDragging && table.IsOpponentTurn;

    public bool IsInMeldingAnimation() => isMeldAnimInProgress || wayOut != WayOut.None || isQuitting;

    public bool IsNotInMeldingAnimation() => !IsInMeldingAnimation();

    public override void TableStateEnter(RummyGameState state)
    {
        Host.Raise(tableStateChanged, state);
        if (table.GetPlayer(table.CurrentPlayer) is { } player)
            playerInfo?.Invoke(player.GetName(), player.PlayerState.ToString(), MultiPlayerUtils.IntToTablePosLetter(player.ServerPos));
        tableContentsView.GetHintsView()?.TableStateEnter(state);
        base.TableStateEnter(state);
        switch (state)
        {
            case RummyGameState.Initial:
                ResetTable();
                break;
            case RummyGameState.Deal:
                OppoHandCardsInfo.Instance?.UpdateOppoCurrentCardsLabel(0);
                InitializeTable();
                break;
            case RummyGameState.PlayerTurnDraw:
                deckIndicationsView.StartBlinking();
                break;
            case RummyGameState.PlayerTurnDiscard:
                deckIndicationsView.StopBlinking();
                DetectMeldsSafely();
                break;
        }
    }

    public override void TableStateExit(RummyGameState state)
    {
        tableContentsView.GetHintsView()?.TableStateExit(state);
        base.TableStateExit(state);
        // A lesson throws the card itself, and the table gets no release.
        if (state == RummyGameState.PlayerTurnDiscard)
            HideHighlights();
        if (state != RummyGameState.Deal)
            return;
        ClearRunFlags();
        contractIndicationPanel.Init(tableContentsView);
        ShowControls();
        // This also looks for the hand's melds, and so shows their points on the panel.
        tableContentsView.ResetSortButton();
    }

    /// <summary>Clears the table for a deal.</summary>
    public void InitializeTable()
    {
        // The model already has the new hand, and the old one on screen must not be written back to it.
        HandView.LockHand();
        ShuffleView?.StopAnimation();
        ClearRunFlags();
        ClearMelds();
        contractIndicationPanel.ShowHide(false);
        CleanLowFpsVisualBugs();
        ShowDeck(false);
        HandView.AllowMeldDetection(true);
        tableContentsView.ChangePlayerAvatarSortingOrder(AvatarOrder);
        DeckView.FadeDeckGraphics(ElementsFadeTime, fadeOut: false);
        ContractHand.SetRayCasting(true);
        Buttons.ResetsBtnSpinAnimatorState();
        Buttons.SetAnimatorEnabled(false);
        Buttons.SetSortButton(false);
        undoButtonView.EnableButton();
    }

    /// <summary>Called when the deal has turned up the opening card. <see cref="BaseTableAnimationView.OnOpenCardDone"/> then shows the round's banner.</summary>
    public override void StartGame(GamePieceView card)
    {
        ShowDeck(true);
        OpenHand();
        PlayStartGameTurnAnimation(card, action: null);
    }

    /// <param name="action">Runs last, since it hands out the first turn, which shows the sort button and the timer.</param>
    public override void PlayStartGameTurnAnimation(GamePieceView card, Action? action)
    {
        openCardObject ??= ShowDiscardedCard(card, out _);
        Buttons.SetAnimatorEnabled(true);
        tableContentsView.SetSortButton(false, 0);
        tableContentsView.timerView.Fade(0, immediate: true, null);
        Game.ArrangeOptimalHand(arrangeDone: null);
        action?.Invoke();
    }

    public override void PutRealCardInDiscardPile(GamePieceView card, bool handlePassOwnership)
    {
        if (handlePassOwnership)
        {
            openCardObject?.Node.DestroyNow();
            openCardObject = null;
        }
        base.PutRealCardInDiscardPile(card, handlePassOwnership);
    }

    public override void HandleReconnect(CardsList cards, CardsList discardPile, Action? callback)
    {
        askedMove = AskedMove.None;
        base.HandleReconnect(cards, discardPile, callback);
        ShowControls();
        Buttons.ResetsBtnSpinAnimatorState();
        ShowDeck(true);
        DeckView.FadeDeckGraphics(0, fadeOut: false);
        TableMelds.entireMeldView.FadeInMeldArea(0);
        deckIndicationsView.ResetAllHighlights();
        if (table.State == RummyGameState.PlayerTurnDraw)
            deckIndicationsView.StartBlinking();
        pointingAreaView.EnableDiscardBox();
        // The HUD is rebuilt after this, and resets the panel's order.
        Delay(1, () => tableContentsView.ChangePlayerAvatarSortingOrder(AvatarOrder), Clock.Real);
        ResetTapToWinElements();
        contractIndicationPanel.ResetIllegalContractTooltipElements();
        OppoHandCardsInfo.Instance?.ResetRemainingCardsTooltipElements();
        if (wayOut == WayOut.None)
            undoButtonView.EnableButton();
    }

    public override void ResetTable()
    {
        ClearRunFlags();
        ClearMelds();
    }

    public override void ResetTableBetweenRounds()
    {
        contractIndicationPanel.ShowHide(false);
        HideDeckAndPile();
        TableMelds.ClearExistingMelds();
        OppoHandCardsInfo.Instance?.Show(false);
    }

    public override void HideAndDestroyToRefresh(bool hideAndDestroyEverything)
    {
        TableMelds.entireMeldView.FadeOutMeldArea(0);
        // The selection still belongs to the hand whose order is remembered.
        MoveCardsBackToHandView();
        ForgetAttempt();
        base.HideAndDestroyToRefresh(hideAndDestroyEverything);
    }

    public override void BlockActionsWhileQuitting() => isQuitting = true;

    /// <summary>Called when the player has no piece left. A going out is still showing them.</summary>
    public void ClearHand()
    {
        if (wayOut == WayOut.None)
            HandView.ClearHand(rememberLastHand: true);
    }

    public override void UpdateOppoCurrentCardsInfo(int cardsCount) => OppoHandCardsInfo.Instance?.UpdateOppoCurrentCards(cardsCount);

    public override List<GamePieceView> GenerateCardView(string cards, Node? parent) => GetCardsView(CreateCardsFromString(cards), parent);

    public override void AnimPlayerKnockGin() => m_tableAnims.SetTrigger("ClientKnock");

    public override void PressKnockFromTutorial(Node rect) => rect.Get<Button>()?.Click();

    /// <returns>The key of the meld under the pointer, or null.</returns>
    public string? GetCurrentMeldOverForTutorial(PointerEvent e) => TableMelds.entireMeldView.GetCurrentMeldOver(e);

    public override void EnableMeldViewArea(bool enable)
    {
        if (enable)
            TableMelds.entireMeldView.FadeInMeldArea(MeldAreaFadeTime);
    }

    /// <summary>Fades the buttons that make way for the end of a round, or brings them back.</summary>
    public void FadeOutElementsForHunt(bool isFadeOut, float fadeTime)
    {
        var target = isFadeOut ? 0 : 1;
        Buttons.btnHunt.Node.GetOrAdd<Group>().FadeTo(target, fadeTime);
        undoButtonView.FadeButton(target, fadeTime);
        tableContentsView.SetSortButton(!isFadeOut, fadeTime);
        tableContentsView.kavrelsStatus?.Node.GetOrAdd<Group>().FadeTo(target, fadeTime);
        tableContentsView.userPlayerView.FadeDecksButton(target, fadeTime);
        hidingButtons?.Cancel();
        if (!isFadeOut)
            return;
        hidingButtons = Delay(fadeTime, () =>
        {
            Buttons.btnHunt.Node.Active = false;
            undoButtonView.HideButton();
        }, Clock.Real);
    }

    /// <summary>Every move opens the queue itself, so an animation that ends late would otherwise open it under the next deal.</summary>
    protected override bool MayReleaseQueue => CurrentTable?.State != RummyGameState.Deal;

    protected override void OnCreated()
    {
        base.OnCreated();
        TableMelds = Need<Rummy51MeldManager>();
        Selection = Need<Rummy51SelectedCardController>();
        GameSpecificAwake();
        ResetTapToWinElements();
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += OnGoingToBackground;
        background.OnBackFromBackground += OnBackFromBackground;
        AtEnd(() =>
        {
            background.OnGoingToBackground -= OnGoingToBackground;
            background.OnBackFromBackground -= OnBackFromBackground;
        });
    }

    protected void GameSpecificAwake() => tableContentsView = Node.GetAbove<TableView>()?.TableContentsView as TableContentsViewRummy51;

    private void ClearRunFlags()
    {
        goingOut?.Stop();
        askedMove = AskedMove.None;
        wayOut = WayOut.None;
        isQuitting = false;
    }

    private void EndMove(AskedMove move)
    {
        if (askedMove == move)
            askedMove = AskedMove.None;
    }

    private void ClearMelds()
    {
        if (!IsArranging)
        {
            MoveCardsBackToHandView();
            ForgetAttempt();
        }
        ForgetSentMoves();
        EnableUndoBtn(false);
        TableMelds.ClearExistingMelds();
        ContractIndicationPanelView.Reset(tableContentsView);
    }

    private void ShowControls()
    {
        tableContentsView.ChangePlayerAvatarSortingOrder(AvatarOrder);
        FadeOutElementsForHunt(isFadeOut: false, ElementsFadeTime);
        Buttons.FadeInGoingOutButton(ElementsFadeTime);
    }

    /// <summary>The other listeners must still see the change of state.</summary>
    private void DetectMeldsSafely()
    {
        try
        {
            HandView.DetectMelds();
        }
        catch (Exception e)
        {
            ResetCardInTransit();
            LoggerController.Error("Failed Detecting melds\n" + e.Message);
        }
    }

    private void OnGoingToBackground()
    {
        // The refresh on the way back leaves all pieces where they lie now, so a carried one has to be in its own place before.
        if (isDragging)
            MoveCardsBackToHandView();
        StopActiveDragging(returnCardToPlace: true);
        Selection.ClearCurrSelectedCards();
    }

    private void OnBackFromBackground(bool timedOut, TimeSpan away)
    {
        Selection.ClearCurrSelectedCards();
        if (wayOut == WayOut.None)
            ContractHand.SetRayCasting(true);
    }
}
