/*
 * Maps the number of Contract games played to a lesson type, and a lesson type to the ordered
 * steps that the player is led through. GetTutorialType chooses the lesson,
 * GetContractTutorialSteps picks the script, and the private helpers at the end make the steps
 * that recur. Each call builds a new list, so no progress is kept here. A step relies on those
 * before it: cards are selected before they are laid, and insert places depend on how many cards
 * are still held.
 */
using rummy.models;
using static rummy.controllers.GameController;
using static rummy.controllers.TutorialController;
using static rummy.controllers.TutorialStep;
using static rummy.controllers.TutorialTable;

namespace rummy.controllers;

/// <summary>The lessons of Contract. The cards that they name are those that the server deals for them.</summary>
public static class Rummy51Tutorial
{
    private const float ReadingTime = 5;

    /// <summary>
    /// After four games, or more than five, this gives None, for which GetContractTutorialSteps
    /// returns null. SecondGameTapAndHold never comes from here.
    /// </summary>
    public static FTUEType GetTutorialType() => TypeOfGame(GamesPlayedOf(GameType.Contract));

    /// <summary>The lesson of the match with this number. Tiles are taught in the same order.</summary>
    public static FTUEType TypeOfGame(int games) => games switch
    {
        1 => FTUEType.FirstGame,
        2 => FTUEType.SecondGameTapTap,
        3 => FTUEType.AddCard,
        5 => FTUEType.SwitchCard,
        _ => FTUEType.None,
    };

    /// <returns>Null for a type that has no script.</returns>
    public static List<TutorialStep>? GetContractTutorialSteps(FTUEType tutorialType) => tutorialType switch
    {
        FTUEType.FirstGame => GetFirstGameTutorialSteps(),
        FTUEType.SecondGameTapAndHold => GetSecondGameTutorialSteps(selectOneByOne: false),
        FTUEType.SecondGameTapTap => GetSecondGameTutorialSteps(selectOneByOne: true),
        FTUEType.AddCard => GetAddToMeldTutorialSteps(),
        FTUEType.SwitchCard => GetSwitchCardTutorialSteps(),
        _ => null,
    };

    /// <summary>
    /// The first lesson is a single turn of the player, so the turn's list is the whole script.
    /// </summary>
    public static List<TutorialStep> GetFirstGameTutorialSteps() => GetPlayerFirstGameTurn1();

    public static List<TutorialStep> GetPlayerFirstGameTurn1() => [CreatePickUpState(10), Sort(), new("KH"), TapDeck(13), new(TableStates.PassKnock)];

    /// <summary>
    /// Serves both second-game types. They differ only in whether the three hearts are selected one
    /// by one or together.
    /// </summary>
    public static List<TutorialStep> GetSecondGameTutorialSteps(bool selectOneByOne) =>
    [
        TapDeck(10),
        Sort(),
        CreateSelectStep("2H 3H 4H", selectOneByOne),
        LayMeld(),
        new("7C"),
        DragPile(),
        new(TableStates.PassKnock),
    ];

    /// <summary>The opponent starts, and his turn uses the first step up.</summary>
    public static List<TutorialStep> GetAddToMeldTutorialSteps() =>
    [
        new("7C"),
        TakeAnyCard(),
        CreateSelectStep("4H", selectOneByOne: true),
        new(TableStates.AddCard) { pointedCards = PointedCards("5H 6H 7H") },
        CreateSelectStep("6D 7D 8D 9D 0D", selectOneByOne: false),
        LayMeld(),
        Pause(),
    ];

    /// <inheritdoc cref="GetAddToMeldTutorialSteps"/>
    public static List<TutorialStep> GetSwitchCardTutorialSteps() =>
    [
        new("7C"),
        TakeAnyCard(),
        CreateSelectStep("AD", selectOneByOne: true),
        new(TableStates.Switch),
        CreateSelectStep("8C", selectOneByOne: true),
        new(TableStates.Switch),
        new(TableStates.PassKnock),
    ];

    /// <summary>The whole game in one lesson. No match starts it.</summary>
    public static List<TutorialStep> GetLongTutorialSteps() =>
        [.. GetLongTutorialPlayerTurn1(), .. GetLongTutorialOppoTurn1(), .. GetLongTutorialPlayerTurn2(), .. GetLongTutorialOppoTurn2(), .. GetLongTutorialPlayerTurn3()];

    /// <summary>
    /// Stops after the KC instead of going on to PassKnock, because the long lesson continues with
    /// further turns.
    /// </summary>
    public static List<TutorialStep> GetLongTutorialPlayerTurn1() => [TapDeck(10), Sort(), new("KC")];

    /// <summary>
    /// Empty, so the spread in GetLongTutorialSteps adds nothing and the KC is followed directly by
    /// DragPile of the second turn.
    /// </summary>
    public static List<TutorialStep> GetLongTutorialOppoTurn1() => [];

    /// <summary>
    /// Each LayMeld must directly follow the selection that it lays. The three melds take 3 + 3 + 4
    /// = 10 cards out of the hand before the 7C.
    /// </summary>
    public static List<TutorialStep> GetLongTutorialPlayerTurn2() =>
    [
        DragPile(),
        Pause(),
        CreateSelectStep("2H 3H 4H", selectOneByOne: false),
        LayMeld(),
        CreateSelectStep("QD KD AD", selectOneByOne: true),
        LayMeld(),
        CreateSelectStep("5S 6S 7S 8S", selectOneByOne: true),
        LayMeld(),
        new("7C"),
    ];

    /// <summary>
    /// Follows the opponent's stages in order: two drops, then an add. The two pauses at the end
    /// make 2 × 5 = 10 of reading time.
    /// </summary>
    public static List<TutorialStep> GetLongTutorialOppoTurn2() =>
    [
        CreateWaitForOpponent(OpponentStages.Drop),
        CreateWaitForOpponent(OpponentStages.Drop),
        CreateWaitForOpponent(OpponentStages.Add),
        new(TableStates.WaitForAnimation),
        Pause(),
        Pause(),
    ];

    /// <summary>
    /// The 5D is selected for the switch that brings the *J, and the next selection uses that *J
    /// with the 0D and 0C, so the switch can't move. The 0 stands for ten, as in the run 6D 7D 8D
    /// 9D 0D.
    /// </summary>
    public static List<TutorialStep> GetLongTutorialPlayerTurn3() =>
    [
        TapDeck(3),
        CreateSelectStep("5D", selectOneByOne: true),
        CreateSwitchStep("*J"),
        CreateSelectStep("*J 0D 0C", selectOneByOne: true),
        LayMeld(),
        new(TableStates.PassKnock),
    ];

    /// <summary>
    /// The card is taken by tapping, as dragging is off. The index is its place in the hand, so it
    /// falls to 3 in the long lesson once melds have been laid.
    /// </summary>
    private static TutorialStep TapDeck(int insertIndex) => CreateDrawState(insertIndex, canDrag: false, startDelay: Breather);

    /// <summary>No hand has a place 15, so a sort step always follows.</summary>
    private static TutorialStep DragPile() => new(draw: false, insertIdx: 15, canClick: false) { startDelay = Breather };

    /// <summary>
    /// Leaves the choice between deck and pile to the player, unlike TapDeck and DragPile.
    /// </summary>
    private static TutorialStep TakeAnyCard() => new(TableStates.DrawOrPickup) { insertIndex = 13 };

    private static TutorialStep Sort() => new(TableStates.Sort) { startDelay = Breather };

    private static TutorialStep LayMeld() => new(TableStates.AddMeld) { canDrag = false };

    /// <summary>
    /// Asks nothing of the player. The time goes into stepDelay, whereas the helpers above use
    /// startDelay to hold back a step that needs him.
    /// </summary>
    private static TutorialStep Pause() => new(TableStates.Delay) { stepDelay = ReadingTime };
}
