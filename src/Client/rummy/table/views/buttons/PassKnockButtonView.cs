using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The one action button of the Gin table: Pass for the opening card, Knock or Gin while the hand's deadwood allows it.</summary>
public sealed class PassKnockButtonView : TableFollower
{
    public const int GIN_VALUE = 0;

    private const double ContestPanelTime = 1;

    public enum ButtonState { Pass = 0, Knock = 1 }

    public Button button = null!;

    /// <summary>Says for how much the player would knock.</summary>
    public Text text = null!;

    public ShineEffect uiShiny = null!;
    public float fadeDuration = .35f;

    private ButtonState buttonState;
    private Tween? fade;
    private bool isClicked;
    private bool isShown;
    private bool drawDiscardOverride;

    /// <summary>The player has passed the opening card, and no turn has been played since.</summary>
    public bool HasPlayerPassed { get; set; }

    private bool IsRoundOver => table.State is RummyGameState.EndRound or RummyGameState.EndGame;

    public void Show(bool show, bool pass, int deadwood)
    {
        var group = Node.GetOrAdd<Group>();
        button.Node.Active = show && !IsRoundOver;
        if (!button.Node.Active)
        {
            fade?.Cancel();
            group.Opacity = 1;
            isShown = false;
            return;
        }
        if (!isShown)
        {
            group.Opacity = 0;
            fade = group.FadeTo(1, fadeDuration);
            isShown = true;
        }
        buttonState = pass ? ButtonState.Pass : ButtonState.Knock;
        uiShiny.Enabled = pass;
        var knock = deadwood == GIN_VALUE ? "Gin" : "Knock";
        button.Caption = pass ? "Pass" : knock;
        text.Content = $"for {deadwood}";
        text.Node.Active = !pass && deadwood != GIN_VALUE;
    }

    public void Hide() => Show(show: false, pass: true, deadwood: 0);

    public override void HandleEnterGameState(RummyGameState state)
    {
        switch (state)
        {
            case RummyGameState.Deal: HasPlayerPassed = false; break;
            case RummyGameState.PlayerPass: Show(show: true, pass: true, deadwood: 0); break;
            case RummyGameState.PlayerTurnDiscard: OnHandSorted(-1); break;
            case RummyGameState.EndRound: Hide(); break;
        }
    }

    public override void HandleExitGameState(RummyGameState state)
    {
        if (state == RummyGameState.Deal)
            HasPlayerPassed = false;
        else if (state is RummyGameState.PlayerPass or RummyGameState.PlayerTurnDiscard)
            Hide();
    }

    /// <param name="deadwood">-1 for the deadwood that the model has.</param>
    public void OnHandSorted(int deadwood)
    {
        if (CurrentTable?.State != RummyGameState.PlayerTurnDiscard)
            return;
        if (deadwood == -1)
            deadwood = Game.GetClientPlayer().Deadwood;
        if (drawDiscardOverride)
            drawDiscardOverride = false;
        else
            Show(deadwood >= 0 && deadwood <= table.MaximumDeadwood, pass: false, deadwood);
    }

    /// <summary>The button's click.</summary>
    public void Press()
    {
        OnClick();
        ResolveClick();
    }

    public void OnClick()
    {
        if (table.State == RummyGameState.WaitingForAck)
            Hide();
        else
            isClicked = true;
    }

    public void ResolveClick()
    {
        var wasClicked = isClicked;
        isClicked = false;
        // While a card is dragged or flies, the hand can't be put into the order of a knock.
        if (!wasClicked || IsRoundOver || BaseTableAnimationView.Instance is { draggedCard: not null } or { CardInTransit: not null })
            return;
        Game.WaitForCommand();
        Sounds.PlayPassKnockButtonClicked();
        if (buttonState == ButtonState.Knock)
        {
            Game.ArrangeOptimalHand(arrangeDone: null);
            Knock();
        }
        else
        {
            HasPlayerPassed = true;
            PassTurn();
        }
        Hide();
    }

    public void PassTurn()
    {
        TableView.Instance?.TableContentsView.PlayerChatPass();
        Game.SendPassTurn();
    }

    public void Knock()
    {
        TableView.Instance?.HideUIElements();
        Game.SendKnock();
        if (ContestPanelController.Instance is not { } contest)
            return;
        contest.ClosePanel();
        contest.Delay(ContestPanelTime, contest.HidePanel);
    }

    /// <summary>Skips the next offer, for a card that goes from the deck straight to the pile.</summary>
    public void OverrideHideButton() => drawDiscardOverride = true;

    public void OnAutoPassPlayed() => HasPlayerPassed = true;

    public override void RematchRefresh()
    {
        Hide();
        base.RematchRefresh();
    }

    /// <summary>Catches up with the table when it is set up, and after a reconnect.</summary>
    public void Refresh()
    {
        Hide();
        StartListeningToTableEvents();
        LoggerController.Write("Knock button reconnect with state: " + table.State);
        isShown = !IsRoundOver && table.State is not (RummyGameState.PlayerPass or RummyGameState.PlayerTurnDiscard);
        HandleEnterGameState(table.State);
    }

    protected override void Subscribe(RummyTable model) => Game.OnHandSorted += OnHandSorted;

    protected override void Unsubscribe(RummyTable model) => Singles.Find<GameController>()?.OnHandSorted -= OnHandSorted;

    protected override void OnCreated() => Hide();
}
