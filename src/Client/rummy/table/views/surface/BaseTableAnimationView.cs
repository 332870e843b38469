using cardGames.models;
using common;
using common.comm;
using common.utils;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>
/// The controller of a table's play surface. It turns the player's gestures into moves, animates what the table model reports,
/// and releases the Game queue when an animation that a command waited for has ended. This file follows the table's states.
/// </summary>
public abstract partial class BaseTableAnimationView : TableFollower
{
    /// <summary>Seconds after which the player may draw even if the opponent's discard has never reported its end.</summary>
    private const double LongestOpponentDiscard = 1.2;
    private const int NoGlobalTimer = -1;

    public Template cardPrefab = null!;

    /// <summary>The parent of pieces that are shown for the opponent.</summary>
    public Node opponentHolder = null!;

    private RummyPlayer? followedPlayer;
    private Engine.Timer? openingPile;

    /// <summary>Null while no table is on screen.</summary>
    public static BaseTableAnimationView? Instance => Singles.Find<BaseTableAnimationView>();

    public DrawFromDeckButtonView DeckView { get; protected set; } = null!;

    public PickFromDiscardButtonView PileView { get; protected set; } = null!;

    public BaseHandView HandView { get; protected set; } = null!;

    /// <summary>Only Gin has it.</summary>
    public PassKnockButtonView? PassKnockView { get; protected set; }

    /// <summary>Tiles are dealt without it.</summary>
    public ShuffleView? ShuffleView { get; protected set; }

    public MeldManager MeldManager { get; protected set; } = null!;

    public RummyTable GetTableModel => table;

    /// <summary>The last state that the table has left.</summary>
    public RummyGameState lastState { get; private set; }

    /// <summary>True in the player's discard phase.</summary>
    public bool CanDiscardFromHandOnly => table.State == RummyGameState.PlayerTurnDiscard;

    protected virtual bool MayReleaseQueue => true;

    protected static BaseTableContentsView? Contents => TableView.Instance?.TableContentsView;

    public override void StopListeningToTableEvents()
    {
        base.StopListeningToTableEvents();
        DeckView.StopListeningToTableEvents();
        PileView.StopListeningToTableEvents();
    }

    public void RematchRefresh(bool isGin)
    {
        Enabled = true;
        RematchRefresh();
        DeckView.RematchRefresh();
        PileView.RematchRefresh();
        if (isGin)
            PassKnockView?.RematchRefresh();
    }

    public sealed override void HandleEnterGameState(RummyGameState state) => TableStateEnter(state);

    public sealed override void HandleExitGameState(RummyGameState state) => TableStateExit(state);

    public virtual void TableStateExit(RummyGameState state)
    {
        if (state == RummyGameState.WaitingForAck)
            return;
        // That his turn is near stays true from one phase of the opponent's turn to the next.
        foreach (var hint in ErrorsConsts.OfPhase(state).Where(hint => hint != ErrorsConsts.AlmostYourTurn || !table.IsOpponentTurn))
            ToastManager.Instance.HideToast(hint);
        lastState = state;
        switch (state)
        {
            case RummyGameState.Deal:
                Follow(table.GetPlayer(GameController.CLIENT));
                ShowDeck(true);
                HandView.NormalSortingOrder();
                OpenHand();
                Show3DObjects(true);
                break;
            case RummyGameState.PlayerTurnDiscard or RummyGameState.OppoTurnDiscard:
                PassKnockView?.HasPlayerPassed = false;
                break;
            // When the last round ends the match, the opponent still has to lay his cards open.
            case RummyGameState.EndRound or RummyGameState.EndGame when table.State != RummyGameState.EndGame:
                OppoHandCardsInfo.Instance?.Show(false);
                break;
        }
    }

    public virtual void TableStateEnter(RummyGameState state)
    {
        switch (state)
        {
            case RummyGameState.Initial:
                ShowDeck(false);
                break;
            case RummyGameState.Deal:
                ClearLastRound();
                ShowDeck(false);
                HandView.AllowMeldDetection(true);
                break;
            case RummyGameState.PlayerTurnDraw:
                ValidateNumberOfCardsInHand();
                // The limit of an earlier turn must not open the pile while this turn's card is on its way there.
                openingPile?.Cancel();
                openingPile = Delay(LongestOpponentDiscard, () => ShuffleView?.ResetDiscardAnimationFlag());
                break;
            case RummyGameState.EndRound:
                StopActiveDragging(returnCardToPlace: false);
                HandView.Enabled = false;
                HandView.HideAllMeldIndications();
                HandView.ResetCardsPositions();
                TableView.Instance?.HideUIElements();
                break;
            case RummyGameState.EndGame:
                Enabled = false;
                break;
        }
    }

    /// <summary>Removes what the end of the last round has left, if its animations were too slow to do so.</summary>
    public void CleanLowFpsVisualBugs()
    {
        MeldManager.DestroyAllCards();
        Contents?.StopCountDownToNextRound();
    }

    /// <summary>A hand that has its extra card before the draw is out of step with the server.</summary>
    public void ValidateNumberOfCardsInHand()
    {
        if (table.GlobalTimerInitialValue == NoGlobalTimer && HandView.NumOfCardsInHand == HandView.BaseHandSize + 1)
            Game.SendReconnectToGameCommand(RummyModelManager.Instance.LastGameID);
    }

    /// <summary>Lets the next held command through.</summary>
    /// <param name="delay">Seconds of real time.</param>
    public void ReleaseGameQueue(float delay = 0) => Delay(delay, () =>
    {
        if (MayReleaseQueue)
            GameServerManager.Instance.Commands_manager.EnableCommandsQueue(CommandsManager.QueueTypes.Game, nameof(ReleaseGameQueue));
    }, Clock.Real);

    protected override void OnCreated()
    {
        Singles.Newest(this);
        DeckView = Need<DrawFromDeckButtonView>();
        PileView = Need<PickFromDiscardButtonView>();
        HandView = Need<BaseHandView>();
        MeldManager = Need<MeldManager>();
        PassKnockView = Node.GetBelow<PassKnockButtonView>();
        ShuffleView = Node.GetBelow<ShuffleView>();
        // It brings a carried piece back, as a popup does, and asks no question.
        this.CloseWithBackKey(() => isDragging, CancelPress);
    }

    // The end of a game switches off the gestures alone: the controller must still see the table leave that state.
    protected override void OnDisabled() { }

    protected override void Subscribe(RummyTable model)
    {
        Follow(model.GetPlayer(GameController.CLIENT));
        PopupManager.Instance.OnPopupShown += CancelDragOnPopupShown;
        Host.Input.Interrupted += CancelPress;
        if (Game.RummyRules is not { } rules)
            return;
        HandView.SetDefaultHandSize();
        if (rules.HandSize != rules.DefaultHandSize)
            HandView.InitSpecialHandSize(rules.HandSize);
    }

    protected override void Unsubscribe(RummyTable model)
    {
        Follow(null);
        Singles.Find<PopupManager>()?.OnPopupShown -= CancelDragOnPopupShown;
        Host.Input.Interrupted -= CancelPress;
        model.OnStateEnter -= StartPassTutorial;
    }

    /// <summary>The player still holds what he has pressed, so its end is neither a click nor a drop.</summary>
    private void CancelPress() => CancelDragOnPopupShown(popupShown: true);

    protected T Need<T>() where T : class => Node.GetBelow<T>() ?? throw new InvalidOperationException($"{this} needs a {typeof(T).Name} on its node or below.");

    /// <summary>A deal or a reconnect may seat new player objects at the same table.</summary>
    private void Follow(RummyPlayer? player)
    {
        followedPlayer?.OnCardAddedToHand -= OnCardAddedToHand;
        followedPlayer = player;
        followedPlayer?.OnCardAddedToHand += OnCardAddedToHand;
    }

    private void ClearLastRound()
    {
        if (MeldManager.HasOpenCards)
        {
            MeldManager.FoldCards();
            Contents?.StopCountDownToNextRound();
            return;
        }
        CleanLowFpsVisualBugs();
        ResetTableAnimator();
    }

    protected void OpenHand()
    {
        HandView.UnlockHand();
        HandView.AllowMeldDetection(true);
    }

    private void OnCardAddedToHand(Card card, bool fromDeck)
    {
        // A card that the server has taken for the player is only now setting off; its landing releases the queue.
        if (!autoTakenCard.IsAlive())
            ReleaseGameQueue();
    }
}
