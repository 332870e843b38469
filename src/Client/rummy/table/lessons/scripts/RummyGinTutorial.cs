/*
 * Chooses the Gin lesson from the games played and from whether new lessons are on, and builds its
 * steps. A type from GetTutorialType doesn't guarantee a script, so callers of GetGinTutorialSteps
 * must handle null.
 */
using cardGames;
using rummy.models;
using static rummy.controllers.GameController;
using static rummy.controllers.TutorialStep;
using static rummy.controllers.TutorialTable;

namespace rummy.controllers;

/// <summary>The lessons of Gin. The cards that they name are those that the server deals for them.</summary>
public static class RummyGinTutorial
{
    public static FTUEType GetTutorialType()
    {
        var isNew = GameController.Instance.HasNewLessons;
        // Without new lessons the third game falls through to None, while the first two only
        // change their type.
        return GamesPlayedOf(GameType.Gin) switch
        {
            1 => isNew ? FTUEType.FirstGame : FTUEType.Classic,
            2 => isNew ? FTUEType.PassNew : FTUEType.Pass,
            3 when isNew => FTUEType.ThirdGame,
            _ => FTUEType.None,
        };
    }

    /// <returns>Null for a type that has no script.</returns>
    public static List<TutorialStep>? GetGinTutorialSteps(FTUEType tutorialType)
    {
        if (tutorialType is FTUEType.Classic or FTUEType.FirstGame)
            return GetFirstGameTutorialSteps();
        // Pass and PassNew end here too, so the second game has a type but no steps.
        if (tutorialType != FTUEType.ThirdGame)
            return null;
        // Recorded when the steps are requested, not when they are finished, so ask for them only
        // to start the lesson.
        ServerPlayerStateController.Instance.Set("FTUE_ThirdGame_Shown", 1);
        return GetThirdGameTutorialSteps();
    }

    public static List<TutorialStep> GetFirstGameTutorialSteps() =>
    [
        CreatePickUpState(10),
        new(TableStates.Sort),
        new("KS"),
        new(draw: false, insertIdx: 5, canClick: false) { startDelay = TutorialController.Breather },
        new("0C"),
        TapDeck(),
        new(TableStates.PassKnock),
    ];

    public static List<TutorialStep> GetThirdGameTutorialSteps() => [TapDeck(), TapDeck(), new("0C"), TapDeck(), new(TableStates.PassKnock)];

    private static TutorialStep TapDeck() => CreateDrawState(10, canDrag: false);
}
