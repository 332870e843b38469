/*
 * Keeps the HUD around the cards in step with the table model. OnCreated and OnEnabled fetch the
 * table from the store, and StartListeningToTableEvents hooks the state listener to it; from then
 * on the enter and exit handlers place the timer, count and panels as the states change. After a
 * reconnect RefreshViews doesn't wait for a change but rebuilds the look from the model's present
 * state. The table field has to be set before listening starts, since the handlers read it. The
 * pass flag carries what one state learned over to the next.
 */
using cardGames;
using common;
using Engine;
using rummy.controllers;
using rummy.models;
using static rummy.models.RummyGameState;

namespace rummy.views;

/// <summary>What lies around the cards: the players' panels, the timer, the deck's count and the sort button. It follows the table's state.</summary>
[Element]
public abstract partial class BaseTableContentsView : Component
{
    public const int CLIENT = GameController.CLIENT;

    private const int RaisedPanelOrder = 100;

    public PlayerView userPlayerView = null!;
    public PlayerView opponentPlayerView = null!;
    public BaseTimerView timerView = null!;

    /// <summary>The count on the deck; it has a text inside.</summary>
    public Node deckSizeIndicator = null!;
    public Node maxRoundsReachedText = null!;

    /// <summary>Null at a table whose game has no kavrels.</summary>
    public KavrelsStatusView? kavrelsStatus;

    public Picture? fullDeck;
    public Picture? fullDeckAnimation;
    public Picture? shakenObject;

    /// <summary>
    /// Seconds that ShowUIElements and HideUIElements give to the sort button's fade. Inside
    /// SetSortButton the parameter of the same name hides this field.
    /// </summary>
    public float fadeDuration = .4f;

    /// <summary>
    /// One listener serves the view for its whole life and is moved from table to table with Stop
    /// and Listen.
    /// </summary>
    private readonly TableStateListener states;
    /// <summary>
    /// The controller that was subscribed to. It is kept so that the handler is later removed from
    /// that same object, even if DeckController.Instance has changed meanwhile.
    /// </summary>
    private DeckController? decks;
    /// <summary>
    /// The latest fade, kept so that a new call can cancel it before it starts another on the same
    /// group.
    /// </summary>
    private Tween? sortButtonFade;

    /// <summary>It comes with the table's menu; null on a screen without one.</summary>
    private Button? m_gameRulesButton;

    /// <summary>The opponent may pass the open card. If the turn comes back while this is set, he has passed.</summary>
    private bool oppoHasPassOpportunity;

    /// <summary>
    /// The listener takes instance methods as its handlers, which a field initializer can't refer
    /// to, so it is created here.
    /// </summary>
    protected BaseTableContentsView() => states = new(HandleTableStateEnterChange, HandleTableStateExitChange);

    public Node Player => userPlayerView.Node;

    /// <summary>Null in a screen that is opened without a match.</summary>
    protected RummyTable? table { get; private set; }

    protected static RummyModelManager Store => RummyModelManager.Instance;

    /// <summary>
    /// For steps that make no sense without a table: they stop here with a clear message. Code for
    /// which null is a normal case reads the table field instead.
    /// </summary>
    private RummyTable Table => table ?? throw new InvalidOperationException("The HUD is to be filled, but the model has no table.");

    /// <summary>
    /// A range check on the enum's values, so it depends on their order. A state inserted between
    /// these two would count as a turn.
    /// </summary>
    private bool IsInTurn => Table.State is >= PlayerPass and <= OppoTurnDiscard;

    /// <summary>
    /// The root from which sibling views are searched. It requires a TableView above this node.
    /// </summary>
    private Node Screen => Node.GetAbove<TableView>()!.Node;

    public BaseTimerView GetTimerView() => timerView;

    public virtual void RematchRefresh()
    {
        // The old table is let go before the field takes the new one, and the new one is in the
        // field before listening starts, because StartListeningToTableEvents works on that field.
        StopListeningToTableEvents();
        table = Store.GetTable();
        StartListeningToTableEvents();
        timerView.ReturnTimerToNormal(animate: false);
        userPlayerView.RematchRefresh();
        opponentPlayerView.RematchRefresh();
    }

    public virtual void StartListeningToTableEvents()
    {
        // Makes repeated calls harmless: OnEnabled, RefreshViews and RematchRefresh may all come
        // here for the same table without adding the deck handler twice.
        if (table == null || states.IsListeningTo(table))
            return;
        // The listener may still follow a former table. Its deck handler goes too, or it would run
        // twice for one change.
        StopListening();
        states.Listen(table);
        ShowGameRules(true);
        ShowOrHideKavrelsStatus(true);
        // The deal may have begun before this view listened. If the cards came at 102 and the real
        // clock shows 105, the measurement starts from 3 seconds instead of 0.
        if (table.State == Deal)
            MitigateDealAnimationTime((float)(Host.Time.Real - GameController.Instance.DealtAt));
        decks = DeckController.Instance;
        decks.OnDeckChanged += UpdateFullDeckAndShakenObject;
    }

    public virtual void StopListeningToTableEvents()
    {
        // Unlike the private StopListening, which OnDisabled uses, this also detaches both
        // players' panels.
        StopListening();
        userPlayerView.StopListeningToTableStateChange();
        opponentPlayerView.StopListeningToTableStateChange();
    }

    /// <param name="refreshMAvatar">Also shows the players' faces and names anew.</param>
    public virtual void SetUpTable(bool refreshMAvatar)
    {
        // Reads the store directly and leaves the table field alone. The table, both its players
        // and the rules must exist by now.
        var current = Store.GetTable()!;
        var first = current.GetPlayer(0)!;
        var second = current.GetPlayer(1)!;
        foreach (var player in (RummyPlayer[])[first, second])
            LoggerController.Write($"{player.GetName()}: table position {player.GetTablePos()}, server position {player.ServerPos}");
        second.UpdateMelds(0, []);
        ShowDeckSize(GameController.Instance.RummyRules!.InitialDeckSize);
        SetPanelsActive(true);
        // The model's order of players says nothing about seats. If player 0 doesn't sit at
        // CLIENT, player 1 gets the user's panel and player 0 the opponent's.
        var isSwapped = first.GetTablePos() != CLIENT;
        userPlayerView.SetPlayer(isSwapped ? second : first, refreshMAvatar);
        opponentPlayerView.SetPlayer(isSwapped ? first : second, refreshMAvatar);
        UpdateFullDeckAndShakenObject();
    }

    /// <summary>Rebuilds the HUD from the table model, after a reconnect.</summary>
    public virtual void RefreshViews(bool refreshEverything)
    {
        // StartListeningToTableEvents quietly accepts a missing table, but the Table property just
        // after it throws, so a refresh without a table ends there.
        table = Store.GetTable();
        StartListeningToTableEvents();
        // The flag is derived from the present state, as the change to OppoPass may have been
        // missed. In any other state it becomes false, so that a pass from before the refresh
        // isn't announced.
        oppoHasPassOpportunity = Table.State == OppoPass;
        SetPanelsActive(true);
        userPlayerView.Refresh();
        opponentPlayerView.Refresh();
        timerView.Init(Table);
        userPlayerView.ResetSortingLayer();
        timerView.ReturnTimerToNormal(animate: false);
        if (IsInTurn)
        {
            ResumeTurn(refreshEverything);
        }
        else
        {
            ShowHideDeadWoodPanel(false);
            timerView.SetState(false);
        }
        if (Table.State == EndRound)
            Screen.GetBelow<BaseTableAnimationView>()!.HandleEndRoundReconnect();
        Screen.GetBelow<DrawFromDeckButtonView>()?.Refresh();
        Screen.GetBelow<PickFromDiscardButtonView>()?.Refresh();
    }

    public virtual void UpdateFullDeckAndShakenObject()
    {
        var graphics = TableGraphicsLoader.Instance;
        // Pictures that a layout leaves null are skipped by the conditional assignments.
        fullDeck?.Art = graphics.CardFullDeck;
        fullDeckAnimation?.Art = graphics.CardFullDeck;
        shakenObject?.Art = graphics.CardBack;
    }

    public void ShowUIElements()
    {
        ShowHideDeadWoodPanel(true);
        timerView.SetState(true);
        SetSortButton(true, fadeDuration);
        timerView.Fade(1, immediate: false, null);
        UpdateButtonKavrelsMultiplier();
    }

    public virtual void HideUIElements()
    {
        // The timer is switched off in the callback, after the fade; doing it at once would cut
        // the fade short.
        timerView.Fade(0, immediate: false, () => timerView.SetState(false));
        SetSortButton(false, fadeDuration);
        HideMatchButtons();
    }

    /// <summary>Hides at once what a refresh will show anew.</summary>
    public void TurnOffDynamicObjects(bool includingMAvatars)
    {
        timerView.SetState(false);
        ShowHideDeadWoodPanel(false);
        userPlayerView.AutoHideChatBubble(0);
        opponentPlayerView.AutoHideChatBubble(0);
        // Without this the faces stay on screen during the refresh. RefreshViews and SetUpTable
        // switch the panels on again.
        if (includingMAvatars)
            SetPanelsActive(false);
        HideMatchButtons();
    }

    /// <summary>Moves the timer to the player whose turn begins, and starts it.</summary>
    public void RestartTurnTimer(bool isClient)
    {
        PointTimer(isClient, animate: true);
        // The indicator is moved here for the client's turn only; the opponent's is moved by the
        // handler for entered states.
        if (isClient)
            ShowTurnIndicator(isClient: true, animateFromOtherState: true);
        timerView.StartTimer(resumingRound: false, Store.GetTable());
    }

    /// <summary>Only the tile table marks the turn on the players' panels.</summary>
    public virtual void ShowTurnIndicator(bool isClient, bool animateFromOtherState) { }

    /// <inheritdoc cref="ShowTurnIndicator"/>
    public virtual void ResetIndicators() { }

    public abstract void ResetSortButton();

    public abstract Node? GetSortButtonForTutorial();

    public abstract Group? GetSortButtonCanvas();

    public abstract void SetSortButton(bool state);

    /// <summary>Shows or hides the sort button with a fade of so many seconds.</summary>
    public virtual void SetSortButton(bool state, float fadeDuration)
    {
        if (GetSortButtonCanvas() is not { } group)
            return;
        // A fade-out still under way would work against the new fade on the same opacity.
        sortButtonFade?.Cancel();
        // The button must be active before it can fade in, but must stay active until it has faded
        // out. So (true, .4) activates it first, (false, .4) hides it after .4 seconds, and
        // (false, 0) hides it at once without a tween.
        if (state || fadeDuration <= 0)
            SetSortButton(state);
        if (state)
            sortButtonFade = group.FadeTo(1, Math.Max(0, fadeDuration));
        else if (fadeDuration > 0)
            sortButtonFade = group.FadeTo(0, fadeDuration).Then(() => SetSortButton(false));
    }

    /// <summary>Called after the deal. Only Gin sorts the hand by itself.</summary>
    public virtual void AutoSort() { }

    // Only Gin has a deadwood panel.
    public virtual void RefreshDeadWoodPanel() { }

    public virtual void SetDeadwoodPanelInitialPosition() { }

    public virtual void RaiseDeadwoodPanel() { }

    public virtual void ShowHideDeadWoodPanel(bool show) { }

    /// <summary>The button is for variants with a special rule, during a player's first games of them.</summary>
    public void ShowGameRules(bool flag)
    {
        if (!flag)
        {
            m_gameRulesButton?.Node.Active = false;
        }
        else if (Store.ActiveRummyMatch?.Variant is { } variant)
        {
            // Regular and the Kalooki range count as known games. The range relies on the order of
            // the enum's values. With no active match this branch is skipped and the button stays
            // as it was.
            var isSpecial = variant is not (Variant.Regular or (>= Variant.KalookiClassic and <= Variant.KalookiClassicJokers8));
            // The limit is inclusive: if it is 4, a count of 4 still shows the button and 5 hides
            // it.
            m_gameRulesButton?.Node.Active = isSpecial && RummyStateController.Instance.GetVariantNumberOfGamesPlayed(variant) <= GetMaxNumberOfGamesPerVariant(variant);
        }
    }

    /// <summary>
    /// The setting's key contains the variant's name in code, as in "GameRules_Regular", so
    /// renaming an enum member changes which setting is read.
    /// </summary>
    public static int GetMaxNumberOfGamesPerVariant(Variant variant) => LocalDataController.instance.GetSettingAsInt($"GameRules_{variant}", 4);

    public static void Button_OnRulesClicked() => RummyPopupManager.Instance.ShowGameRules(AddMode.ShowAndRemove);

    public virtual void ShowOrHideKavrelsStatus(bool flag) => kavrelsStatus?.Show(flag);

    public void UpdateButtonKavrelsMultiplier() => kavrelsStatus?.UpdateMultiplier();

    /// <summary>Called when the title of a round's end has gone, and the note has its place free.</summary>
    public void FinalRoundEndGame()
    {
        // A match of a single round gets no note. Once shown, the note stays until EnterDeal or
        // ShowTextTimer removes it.
        if (Store.ActiveRummyMatch is { NumOfRounds: not 1 } match && match.IsFinalRound(Table.GetRoundNumber()))
            maxRoundsReachedText.Active = true;
    }

    public void PlayerChatPass() => userPlayerView.ChatPass();

    public void PlayerFakeChat(string text) => userPlayerView.FakeChat(text);

    public void PlayerFakeAnimation(string id) => userPlayerView.FakeAnimation(id);

    /// <summary>Draws the player's panel above the cards.</summary>
    /// <param name="order">-1 keeps the panel's order.</param>
    public void ChangePlayerAvatarSortingOrder(int order = RaisedPanelOrder)
    {
        if (order != -1)
            userPlayerView.UpdateSortingLayer(order);
    }

    // A scene's completion may fill the HUD before it starts, so the first look is set here and not in OnStarted.
    protected override void OnCreated()
    {
        table = Store.GetTable();
        timerView.Init(table);
        // The button belongs to another view, so it is looked up through the common TableView. Any
        // link missing on the way gives null, and its later uses allow for that.
        m_gameRulesButton = Node.GetAbove<TableView>()?.Node.GetBelow<GameMenuView>()?.m_gameRulesButton;
        m_gameRulesButton?.Clicked += Button_OnRulesClicked;
        deckSizeIndicator.Active = false;
        // A duration of 0 hides the button at once, so nothing fades when the screen opens.
        SetSortButton(false, 0);
        textTimer.Active = false;
        SetDeadwoodPanelInitialPosition();
    }

    protected override void OnEnabled()
    {
        // The model may have got another table while this view was disabled and not listening.
        table = Store.GetTable();
        StartListeningToTableEvents();
        UpdateButtonKavrelsMultiplier();
    }

    protected override void OnDisabled() => StopListening();

    private void StopListening()
    {
        states.Stop();
        // Removing a handler that isn't subscribed does nothing, so this may be called repeatedly,
        // and before any table was followed.
        decks?.OnDeckChanged -= UpdateFullDeckAndShakenObject;
    }

    private void HandleTableStateEnterChange(RummyGameState state)
    {
        // False right after the deal, when the timer has just been shown again and its pointer is
        // to be set without a movement. From OppoPass to PlayerPass it is true, and the pointer
        // moves visibly.
        var animateFromOtherState = Table.PrevState != Deal;
        switch (state)
        {
            case Initial:
                timerView.SetState(false);
                break;
            case Deal:
                EnterDeal();
                break;
            case PlayerPass:
                ShowTurn(isClient: true, moveTimer: animateFromOtherState, moveIndicator: false);
                if (oppoHasPassOpportunity)
                    opponentPlayerView.ChatPass();
                break;
            case OppoPass:
                // Read when the turn comes back: PlayerPass or PlayerTurnDraw then lets the
                // opponent's panel say that he passed. The opponent's own draw or discard clears
                // it.
                oppoHasPassOpportunity = true;
                ShowTurn(isClient: false, moveTimer: animateFromOtherState, moveIndicator: animateFromOtherState);
                break;
            case PlayerTurnDraw:
                ShowTurn(isClient: true, moveTimer: false, moveIndicator: true);
                if (oppoHasPassOpportunity)
                    opponentPlayerView.ChatPass();
                oppoHasPassOpportunity = false;
                break;
            case PlayerTurnDiscard:
                // Here the view writes to the model: the number comes from the hand on screen, so
                // a hand view must exist below the TableView.
                Table.CardCountAtRoundStart = Screen.GetBelow<BaseHandView>()!.GetCardsInHand(true, false).Count;
                break;
            case OppoTurnDraw:
                oppoHasPassOpportunity = false;
                ShowTurn(isClient: false, moveTimer: animateFromOtherState, moveIndicator: true);
                break;
            case OppoTurnDiscard:
                oppoHasPassOpportunity = false;
                break;
            case EndRound or EndGame:
                ToastManager.Instance.HideToast();
                deckSizeIndicator.Active = false;
                // The timer is stopped but not hidden; HideRoundElements does that when EndRound
                // is left.
                timerView.StopTimer();
                break;
        }
    }

    private void HandleTableStateExitChange(RummyGameState state)
    {
        if (state == EndRound)
            HideRoundElements();
        if (state != Deal)
            return;
        // A refresh during the deal has left its "Round will start shortly" there.
        textTimer.Active = false;
        ShowUIElements();
        RaiseDeadwoodPanel();
        deckSizeIndicator.Active = true;
        // The first turn's clock starts here, after ShowUIElements has activated the timer.
        timerView.StartTimer(resumingRound: false, table);
        // This looks at the table's current state, not at the state being left, so a deal that
        // leads to no turn leaves the hand unsorted.
        if (IsInTurn)
            AutoSort();
    }

    private void EnterDeal()
    {
        HideRoundElements();
        maxRoundsReachedText.Active = false;
        userPlayerView.ResetPlace();
        opponentPlayerView.ResetPlace();
        ResetIndicators();
        oppoHasPassOpportunity = false;
        // Called without an argument, it measures this deal from 0.
        MitigateDealAnimationTime();
        UpdateButtonKavrelsMultiplier();
    }

    private void ResumeTurn(bool refreshEverything)
    {
        // StartListeningToTableEvents may have shown these buttons earlier in the same refresh, so
        // they are hidden again on a table that has a sign.
        if (refreshEverything && Table.RummyMatch is { } match && TableGraphicsLoader.GetTableHasSign(match.SubVariant, match.Variant, match.IsKavrelsMatch))
            HideMatchButtons();
        RefreshDeadWoodPanel();
        timerView.SetState(true);
        // An earlier HideUIElements may have left the timer faded to 0, so activating it isn't
        // enough.
        timerView.Fade(1, immediate: true, null);
        deckSizeIndicator.Active = true;
        // The round is under way, so the count comes from the model and not from the rules'
        // initial size as in SetUpTable.
        ShowDeckSize(Table.CardsRemainingInDeck);
        ResetSortButton();
        // Nothing is animated, because the turn didn't change hands; the screen only catches up
        // with it.
        ShowTurn(Table.CurrentPlayer == CLIENT, moveTimer: false, moveIndicator: false);
        timerView.StartTimer(resumingRound: true, table);
    }

    private void ShowTurn(bool isClient, bool moveTimer, bool moveIndicator)
    {
        PointTimer(isClient, moveTimer);
        ShowTurnIndicator(isClient, moveIndicator);
    }

    private void PointTimer(bool isClient, bool animate)
    {
        if (isClient)
            timerView.TurnTimerPointerToClient(animate);
        else
            timerView.TurnTimerPointerToOpponent(animate);
    }

    /// <summary>
    /// Used both on leaving EndRound and on entering the deal, so a deal that follows some other
    /// state also starts with these elements hidden.
    /// </summary>
    private void HideRoundElements()
    {
        textTimer.Active = false;
        timerView.SetState(false);
        deckSizeIndicator.Active = false;
    }

    private void HideMatchButtons()
    {
        ShowGameRules(false);
        ShowOrHideKavrelsStatus(false);
    }

    private void ShowDeckSize(int cards) => deckSizeIndicator.GetBelow<Text>()!.Content = $"{cards}";

    private void SetPanelsActive(bool active) => userPlayerView.Node.Active = opponentPlayerView.Node.Active = active;
}
