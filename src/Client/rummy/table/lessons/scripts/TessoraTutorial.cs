/*
 * Chooses the lesson of a tile match and builds its ordered steps. The type comes from
 * Rummy51Tutorial.TypeOfGame, so a change to that table changes both games; only the lay-off
 * lesson can be swapped for a longer one by an experiment. GetTutorialSteps then picks the script,
 * whose parts are put together from the private helpers. The helpers for a single step turn
 * dragging off, so a step that should allow it has to be made directly.
 */
using common;
using rummy.models;
using static rummy.controllers.GameController;
using static rummy.controllers.TutorialController;
using static rummy.controllers.TutorialStep;
using static rummy.controllers.TutorialTable;

namespace rummy.controllers;

/// <summary>The lessons of the tile game. Tiles have the codes of cards, and the places to put them are the cells of the rack.</summary>
public static class TessoraTutorial
{
    private const string LayOffExperiment = "35";
    private const int ArmWithLongLayOff = 2;
    private const float ReadingTime = 3;

    public static FTUEType GetTutorialType()
    {
        // In the third match the type is AddCard, which becomes AddCardExtended if the
        // experiment's value is 2. Other matches don't read the experiment.
        var type = Rummy51Tutorial.TypeOfGame(GamesPlayedOf(GameType.Tessora));
        return type == FTUEType.AddCard && ExperimentsManager.Instance.GetValue(LayOffExperiment) == ArmWithLongLayOff ? FTUEType.AddCardExtended : type;
    }

    /// <returns>Null for a type that has no script.</returns>
    public static List<TutorialStep>? GetTutorialSteps(FTUEType tutorialType)
    {
        var steps = tutorialType switch
        {
            FTUEType.FirstGame => GetFirstGameTutorialSteps(),
            FTUEType.SecondGameTapAndHold => GetSecondGameTutorialSteps(selectOneByOne: false),
            FTUEType.SecondGameTapTap => GetSecondGameTutorialSteps(selectOneByOne: true),
            FTUEType.AddCard => GetAddToMeldTutorialSteps(),
            FTUEType.SwitchCard => GetSwitchCardTutorialSteps(),
            FTUEType.AddCardExtended => GetAddToMeldExtendedTutorialSteps(),
            _ => null,
        };
        // None is an ordinary result, for example in the fourth match, so it gives null without an
        // error. Any other type without a script is logged, and the caller still gets null.
        if (steps == null && tutorialType != FTUEType.None)
            LoggerController.Error($"wrong FTUE type {tutorialType} passed to Tessora Tutorial");
        return steps;
    }

    public static List<TutorialStep> GetFirstGameTutorialSteps() => GetPlayerFirstGameTurn1();

    /// <summary>
    /// The rack is sorted after each tile taken, since cells 21 and 19 are only where the tile is
    /// first put.
    /// </summary>
    public static List<TutorialStep> GetPlayerFirstGameTurn1() =>
        [CreateAddTileStep(draw: false, 21), Sort(), new("KH"), TapStock(19, Breather), Sort(), Tap(TableStates.PassKnock)];

    /// <summary>
    /// The 7C and the tile taken after it turn clicks off, while the other steps turn dragging off,
    /// so the lesson practises both gestures.
    /// </summary>
    public static List<TutorialStep> GetSecondGameTutorialSteps(bool selectOneByOne) =>
    [
        TapStock(19, Breather),
        Sort(),
        CreateSelectStep("2H 3H 4H", selectOneByOne, canDrag: false),
        Tap(TableStates.AddMeld),
        new("7C", canClick: false),
        CreateAddTileStep(draw: false, 8, canClick: false, startDelay: Breather),
        Tap(TableStates.PassKnock),
    ];

    public static List<TutorialStep> GetAddToMeldTutorialSteps() =>
        [.. FirstLayOff(), .. LayFiveInARow(), new(TableStates.Delay) { stepDelay = ReadingTime }];

    /// <summary>
    /// The first lay-off puts the 8H on 5H 6H 7H, so the second must point at all four tiles, 5H to
    /// 8H, when the 4H goes to the low end. Swapping the two would name a meld that isn't there
    /// yet.
    /// </summary>
    public static List<TutorialStep> GetAddToMeldExtendedTutorialSteps() =>
        [.. FirstLayOff(), Select("4H"), LayOff("5H 6H 7H 8H"), .. LayFiveInARow(), Sort(), Tap(TableStates.PassKnock)];

    /// <summary>The opponent starts, and his turn uses the first step up.</summary>
    public static List<TutorialStep> GetSwitchCardTutorialSteps() =>
    [
        new("JS"),
        TapStock(Anywhere),
        Select("AD"),
        Tap(TableStates.Switch),
        Select("8C"),
        Tap(TableStates.Switch),
        Sort(),
        new(TableStates.PassKnock),
    ];

    /// <inheritdoc cref="GetSwitchCardTutorialSteps"/>
    private static TutorialStep[] FirstLayOff() => [new("AS"), TapStock(Anywhere), Select("8H"), LayOff("5H 6H 7H")];

    /// <summary>
    /// Selects the five together and then lays them; the selection has to come first.
    /// </summary>
    private static TutorialStep[] LayFiveInARow() => [CreateSelectStep("6D 7D 8D 9D 0D", selectOneByOne: false, canDrag: false), Tap(TableStates.AddMeld)];

    /// <summary>
    /// The delay defaults to 0, which the lessons use where the opponent has just had his turn; the
    /// others pass Breather.
    /// </summary>
    private static TutorialStep TapStock(int cell, float startDelay = 0) => CreateAddTileStep(draw: true, cell, canDrag: false, startDelay: startDelay);

    private static TutorialStep Sort() => new(TableStates.Sort) { canDrag = false, startDelay = Breather };

    private static TutorialStep Select(string tile) => CreateSelectStep(tile, selectOneByOne: true, canDrag: false);

    /// <summary>
    /// The argument names the meld already on the table, not the tile to add, which the Select
    /// before it has chosen.
    /// </summary>
    private static TutorialStep LayOff(string meld) => new(TableStates.AddCard) { pointedCards = PointedCards(meld), canDrag = false };

    private static TutorialStep Tap(TableStates phase) => new(phase) { canDrag = false };
}
