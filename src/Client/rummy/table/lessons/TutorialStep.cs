using cardGames.models;
using common;
using rummy.models;
using rummy.views;
using static rummy.controllers.TutorialTable;

namespace rummy.controllers;

/// <summary>One thing that a lesson asks of the player, or waits for.</summary>
public sealed class TutorialStep
{
    public const int Anywhere = -1;

    /// <summary>As a step's id: the script replaces it with the step's index.</summary>
    public const int NoHint = -1;

    /// <summary>As a step's id: the overlay's own hint for an extra sort step.</summary>
    public const int SeparateSortHint = -7;

    private const int LastGinIndex = 10;
    private const int LastContractIndex = 15;

    public TableStates tutorialPhase = TableStates.PassKnock;

    /// <summary>The card to discard, the cards to select, or those of the meld to lay off on.</summary>
    public List<Card> pointedCards = [];

    /// <summary>The place in the hand, or the cell of the rack, where a card that is taken should land.</summary>
    public int insertIndex = Anywhere;

    public bool canClick = true;
    public bool canDrag = true;
    public bool canArrangeHand;

    /// <summary>The number of its hint in the overlay.</summary>
    public int stepId = NoHint;

    /// <summary>Runs every time the step starts.</summary>
    public Action? OnStepEnter;

    /// <summary>Seconds before the step starts.</summary>
    public float startDelay;

    /// <summary>Seconds that a <see cref="TableStates.Delay"/> step lasts.</summary>
    public float stepDelay;

    /// <summary>Seconds before a tap may end a <see cref="TableStates.Delay"/> step.</summary>
    public float minTime = 1;

    /// <summary>The cards are selected by one tap each, not by holding their meld.</summary>
    public bool selectOneByOne;

    public OpponentStages opponentStage;
    public RummyGameState TurnState;

    public TutorialStep() { }

    public TutorialStep(TableStates tableState)
    {
        tutorialPhase = tableState;
        if (tableState == TableStates.Discard)
            throw new ArgumentException("tried to create tutorial discard step without providing target card");
        if (tableState == TableStates.Initial)
            LoggerController.Warning("tutorial step set to initial. are you sure that what you wanted?");
        else if (TakesCard)
            LoggerController.Warning("tutorial step set to add card. it is better to use the dedicated factory mehtods.");
    }

    public TutorialStep(string cardToDiscard, bool canClick = true, bool canDrag = true) : this(new Card(cardToDiscard), canClick, canDrag) { }

    public TutorialStep(Card cardToDiscard, bool canClick = true, bool canDrag = true)
    {
        tutorialPhase = TableStates.Discard;
        pointedCards = [cardToDiscard];
        this.canClick = canClick;
        this.canDrag = canDrag;
    }

    /// <param name="draw">From the deck; otherwise from the pile.</param>
    public TutorialStep(bool draw, int insertIdx, bool canClick = true, bool canDrag = true)
        : this(draw, insertIdx, canClick, canDrag, LastContractIndex, "draw/pickup", "draw/pickup") { }

    private TutorialStep(bool draw, int insertIdx, bool canClick, bool canDrag, int? lastIndex, string kind, string verb = "draw")
    {
        if (!canClick && !canDrag)
            throw new ArgumentException($"tried to create a {kind} tutorial step without the means to {verb}");
        if (!canClick && (insertIdx < Anywhere || insertIdx > lastIndex))
            throw new ArgumentException($"tried to create a {kind} tutorial step with illegal insert index");
        tutorialPhase = draw ? TableStates.Draw : TableStates.PickUp;
        insertIndex = insertIdx;
        this.canClick = canClick;
        this.canDrag = canDrag;
    }

    public bool TakesFromDeck => tutorialPhase is TableStates.Draw or TableStates.DrawOrPickup;

    public bool TakesFromPile => tutorialPhase is TableStates.PickUp or TableStates.DrawOrPickup;

    public bool TakesCard => TakesFromDeck || TakesFromPile;

    /// <summary>The step ends with a meld, a lay-off or a joker switch.</summary>
    public bool LaysDown => tutorialPhase is TableStates.AddMeld or TableStates.AddCard or TableStates.Switch;

    public bool SelectsByHolding => tutorialPhase == TableStates.Select && !selectOneByOne;

    public static TutorialStep CreatePickUpState(int insertIdx, bool canClick = true, bool canDrag = true) =>
        new(draw: false, insertIdx, canClick, canDrag, LastGinIndex, "pickup");

    public static TutorialStep CreateDrawState(int insertIdx, bool canClick = true, bool canDrag = true, float startDelay = 0) =>
        new(draw: true, insertIdx, canClick, canDrag, GameController.Instance.RummyRules?.HandSize, "draw") { startDelay = startDelay };

    public static TutorialStep CreateAddTileStep(bool draw, int insertIdx, bool canClick = true, bool canDrag = true, float startDelay = 0) =>
        new(draw, insertIdx, canClick, canDrag, RackHolderView.ROWS * RackHolderView.COLUMNS - 1, "draw") { startDelay = startDelay };

    /// <param name="cardsToSelectNames">Card codes with blanks between them.</param>
    public static TutorialStep CreateSelectStep(string cardsToSelectNames, bool selectOneByOne, float startDelay = 0, bool canDrag = true) =>
        new(TableStates.Select) { pointedCards = PointedCards(cardsToSelectNames), selectOneByOne = selectOneByOne, startDelay = startDelay, canDrag = canDrag };

    public static TutorialStep CreateSwitchStep(string cardToSwitch) => new(TableStates.Switch) { pointedCards = PointedCards(cardToSwitch), canDrag = false };

    public static TutorialStep CreateWaitForOpponent(OpponentStages opponentStage) => new(TableStates.WaitForOpponent) { opponentStage = opponentStage };

    /// <inheritdoc cref="CreateSelectStep"/>
    public static List<Card> PointedCards(string cardsToSelectNames) => [.. cardsToSelectNames.Split(' ').Select(code => new Card(code))];

    public bool PointsAt(GamePieceView? piece) => piece?.CardModel is { } card && pointedCards.Contains(card);

    public override string ToString() =>
        $"{tutorialPhase}  d:{string.Concat(pointedCards)}  idx:{insertIndex}  clk:{canClick}  drg:{canDrag}  "
        + $"sId:{stepId}  arng:{canArrangeHand}  stpEtr:{OnStepEnter?.Method.Name}";
}
