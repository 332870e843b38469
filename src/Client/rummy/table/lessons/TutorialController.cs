using System.Numerics;
using common;
using common.comm;
using Engine;
using rummy.models;
using rummy.views;
using static rummy.controllers.TutorialTable;
using static rummy.views.TutorialOverlay;

namespace rummy.controllers;

/// <summary>
/// Plays the script of a lesson at an ordinary table. It makes no move: a gate lets the player's allowed gestures through, and the
/// table's events end each step. This file starts the steps and ends the lesson.
/// </summary>
public sealed partial class TutorialController
{
    /// <summary>The start delay of a step that would otherwise crowd the move before it.</summary>
    public const float Breather = .7f;

    private const double RetryTime = .1;
    private const double EmergencySortDelay = 1;
    private const int SoundOfLessonDone = 2;

    // Kept, because a lesson also ends when the program does, and the single instances may be gone by then.
    private readonly GameController game = GameController.Instance;
    private readonly GameServerManager server = GameServerManager.Instance;
    private readonly BackgroundController background = BackgroundController.Instance;

    private readonly RummyTable table;

    /// <summary>The next step's start, or the time-out of a pause.</summary>
    private Engine.Timer? pending;

    private double delayStartTime;
    private int piecesAtStepStart;

    public TutorialController(RummyTable table, List<TutorialStep> tutorialSteps, TutorialOverlay overlay, Node? passKnockButton, bool showSkipTutorial = true)
    {
        this.table = table;
        TutorialOverlay = overlay;
        TutorialTable = new(tutorialSteps);
        View = overlay.tableAnimationsView ?? throw new InvalidOperationException("A lesson needs a table on screen.");
        ReListenToTableEvents();
        Init(passKnockButton, showSkipTutorial);
    }

    /// <summary>Raised with the phase of every step that starts.</summary>
    public event Action<TableStates>? OnTutorialTableStateEnter;

    /// <summary>Raised when the lesson ends at a table that stays.</summary>
    public event Action? OnTutorialSkipped;

    /// <summary>Raised when the pause at the end of a script starts.</summary>
    public event Action? ExternalPassRaycasts;

    /// <summary>Says whether a piece has landed at an index. Without it, its place among the hand's pieces decides.</summary>
    public Func<GamePieceView, int, bool>? ExternalPositionValidator { get; set; }

    public TutorialOverlay TutorialOverlay { get; }

    public TutorialTable TutorialTable { get; }

    public BaseTableAnimationView View { get; }

    /// <summary>Null before the first step and after the end. A step that is done stays current until the next one starts.</summary>
    public TutorialStep? currentStep { get; private set; }

    /// <summary>The current step, unless it is done and the next one only waits for its delay, or until everything lies.</summary>
    public TutorialStep? OpenStep { get; private set; }

    /// <summary>The open step, if the table is in the phase in which the player can do it. The gates admit no gesture without one.</summary>
    public TutorialStep? PlayableStep => OpenStep switch
    {
        { TakesCard: true } when table.State is RummyGameState.PlayerPass or RummyGameState.PlayerTurnDraw => OpenStep,
        { TakesCard: false } when table.State == RummyGameState.PlayerTurnDiscard => OpenStep,
        _ => null,
    };

    public bool IsOver { get; private set; }

    private Host Host => game.Host;

    /// <summary>The next hint may shade the place to which it flies.</summary>
    private bool IsMeldOnItsWay =>
        View is TableAnimationsViewRummy51 { TableMelds.entireMeldView: var melds } && melds.Node.AllBelow<GamePieceView>().Any(piece => piece.IsAloft);

    private bool IsInPlay => table.State is >= RummyGameState.WaitingForAck and <= RummyGameState.OppoTurnDiscard;

    public static bool IsTutorialStageSkippable(TableStates state) => state is TableStates.PickUp or TableStates.Draw or TableStates.DrawOrPickup;

    public static bool IsDraggableStep(TutorialStep step) => step.TakesCard || step.tutorialPhase is TableStates.Discard or TableStates.Switch or TableStates.AddCard;

    public void ExecuteNextStep() => ExecuteStep(TutorialTable.LoadNextStep());

    public void ExecuteStep(int step)
    {
        if (TutorialTable.HasStep(step))
            ExecuteStep(TutorialTable.GetStep(step, alsoSetState: true));
    }

    /// <summary>Starts the current step again, or else the first one.</summary>
    public void RefreshState() => ExecuteStep(currentStep ?? TutorialTable.LoadNextStep());

    /// <param name="step">Null ends the lesson.</param>
    public void ExecuteStep(TutorialStep? step)
    {
        if (IsOver)
            return;
        CloseStep();
        if (step == null)
        {
            TutorialOverlay.Node.Get<TutorialSoundManager>()?.PlaySound(SoundOfLessonDone);
            SkipTutorial();
            return;
        }
        if (step.tutorialPhase == TableStates.Sort)
            PrepareForSort();
        if (View.draggedCard != null || IsMeldOnItsWay)
        {
            pending = TutorialOverlay.Delay(RetryTime, () => ExecuteStep(step), Clock.Real);
        }
        else if (step.startDelay > 0)
        {
            LoggerController.Write($"delaying step by {step.startDelay} sec");
            pending = TutorialOverlay.Delay(step.startDelay, () =>
            {
                step.startDelay = 0;
                ExecuteStep(step);
            }, Clock.Real);
        }
        else
        {
            StartStep(step);
        }
    }

    /// <summary>Opens the whole table to view, and takes the hint away.</summary>
    public void OppoTurn()
    {
        TutorialOverlay.SwitchMask(TableVisibility.All);
        if (currentStep != null)
            TutorialOverlay.StopAnimation(currentStep.stepId);
    }

    /// <summary>The topmost piece at a point of the canvas, if the current step names its card.</summary>
    public GamePieceView? GetPointedCard(Vector2 point)
    {
        if (currentStep is not { tutorialPhase: TableStates.Discard or TableStates.Select or TableStates.AddMeld } step)
            return null;
        // A named card that lies under its neighbour must not answer to a press on that neighbour.
        var piece = Host.Input.Find(point).Select(hit => hit.GetAbove<GamePieceView>()).FirstOrDefault(View.HandView.Pieces.Contains!);
        return step.PointsAt(piece) ? piece : null;
    }

    public void TapToSkip()
    {
        if (OpenStep is { tutorialPhase: TableStates.Delay } step && Host.Time.Real - delayStartTime >= step.minTime)
            ExecuteNextStep();
    }

    /// <summary>Ends the lesson; the match goes on. Further calls do nothing.</summary>
    public void SkipTutorial()
    {
        if (IsOver)
            return;
        Detach();
        TutorialOverlay.Leave();
        if (IsInPlay)
            FreeHand();
        Host.Raise(OnTutorialSkipped);
    }

    /// <summary>Ends the lesson and leaves its views alone. That is enough when they go with their scene.</summary>
    public void Detach()
    {
        if (IsOver)
            return;
        IsOver = true;
        pending?.Cancel();
        currentStep = OpenStep = null;
        StopListeningToTableEvents();
        server.Socket_Disconnected_Event -= SkipTutorialOnDisconnect;
        background.OnBackFromBackground -= EmergencySortHand;
        game.KillTutorial();
    }

    private static TableVisibility? MaskOf(TableStates phase) => phase switch
    {
        TableStates.PickUp or TableStates.Discard => TableVisibility.PickUpAndDiscard,
        TableStates.Draw => TableVisibility.Draw,
        TableStates.Sort => TableVisibility.BestSort,
        TableStates.PassKnock => TableVisibility.PassKnock,
        TableStates.Delay => TableVisibility.Delay,
        TableStates.Select or TableStates.DrawOrPickup => TableVisibility.All,
        _ => null,
    };

    private void Init(Node? passKnockButton, bool showSkipTutorial)
    {
        var screen = TableView.Instance!;
        var meldArea = (View as TableAnimationsViewRummy51)?.TableMelds.entireMeldView.GetMeldAreaImageFotTutorial();
        TutorialOverlay.Init(this, screen.TableContentsView.GetSortButtonForTutorial(), passKnockButton, meldArea, showSkipTutorial, screen.HeaderView.ShowHowToPlayButton);
        if (TutorialTable.GetStep(TutorialTable.NumOfSteps - 1).tutorialPhase == TableStates.PassKnock)
            TutorialTable.AddActionToLastStep(TutorialOverlay.HideSkipButton);
        server.Socket_Disconnected_Event += SkipTutorialOnDisconnect;
        background.OnBackFromBackground += EmergencySortHand;
    }

    private void CloseStep()
    {
        pending?.Cancel();
        OpenStep = null;
        if (currentStep != null)
            TutorialOverlay.StopAnimation(currentStep.stepId);
    }

    private void StartStep(TutorialStep step)
    {
        var phase = step.tutorialPhase;
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.FTUE, step.stepId);
        currentStep = OpenStep = step;
        piecesAtStepStart = View.HandView.NumOfCardsInHand;
        TutorialOverlay.PlayAnimation(step.stepId);
        LoggerController.Write("executing: " + step);
        TutorialOverlay.PassRaycast(TutorialOverlay.IaAlwaysAllowInteractions() || phase == TableStates.WaitForTurnState);
        if (phase == TableStates.Initial)
            OppoTurn();
        else if (MaskOf(phase) is { } mask)
            TutorialOverlay.SwitchMask(mask);
        step.OnStepEnter?.Invoke();
        Host.Raise(OnTutorialTableStateEnter, phase);
        if (phase != TableStates.Delay)
            return;
        delayStartTime = Host.Time.Real;
        if (step.stepId == TutorialTable.NumOfSteps - 1)
            Host.Raise(ExternalPassRaycasts);
        pending = TutorialOverlay.Delay(step.stepDelay, ExecuteNextStep, Clock.Real);
    }

    /// <summary>Every look at the hand's melds counts as a sort, and may turn the sort button into another one. So none is taken until the press.</summary>
    private void PrepareForSort()
    {
        View.HandView.AllowMeldDetection(false);
        if (View is not TableAnimationsViewRummy51 { tableContentsView.ButtonsView: var buttons })
            return;
        buttons.SetHuntButton(false);
        buttons.SetGoingOutButton(false);
    }

    private void FreeHand()
    {
        var hand = View.HandView;
        hand.UnlockHand();
        if (hand.allowMeldDetection)
            return;
        hand.AllowMeldDetection(true);
        hand.DetectMelds();
    }

    private void SkipTutorialOnDisconnect(bool tryReconnect) => SkipTutorial();

    /// <summary>The refresh after the background ends the lesson, which may have left the hand half sorted.</summary>
    private void EmergencySortHand(bool timeout, TimeSpan timeInBackground)
    {
        background.OnBackFromBackground -= EmergencySortHand;
        View.Delay(EmergencySortDelay, () =>
        {
            if (View.HandView.NumOfCardsInHand == 0 || View.GetTableModel is { IsPlayerTurn: false, IsOpponentTurn: false })
                return;
            View.HandView.AllowMeldDetection(true);
            View.Node.GetBelow<SortButtonView>()?.OnClickOptimal();
        });
    }
}
