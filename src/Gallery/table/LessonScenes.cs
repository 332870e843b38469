/*
 * Shows the tutorial in three forms: lessons played at a server table, rule tooltips on a
 * SampleTable, and scripts printed as text. A LessonScene looks its SampleLesson up by name, makes
 * it due before the table is fetched, and lets a LessonRobot play up to the step that was clicked.
 * The sealed lesson classes only pass a name. RuleTooltipsScene and UnusedLessonsScene need no
 * robot, because they call the tooltips and the script builders directly.
 */
using Engine;
using rummy.controllers;
using rummy.models;

namespace Gallery.table;

/// <summary>A lesson against the rig's server. Follow it by hand, or click the steps in their order, and a robot plays up to each.</summary>
public abstract class LessonScene(string name) : PlayedTableScene(SampleLesson.Named(name).Table)
{
    /// <summary>Lets the hint come in, and its hand press, before a picture is taken.</summary>
    private const double SettleSeconds = .6;

    /// <summary>
    /// An argument to the base constructor can't read an instance field, so the lesson is looked up
    /// there and once more here, with the same name.
    /// </summary>
    private readonly SampleLesson lesson = SampleLesson.Named(name);

    public override string Name => "Lesson: " + lesson.Name;

    public override string Brand => lesson.Brand;

    public override void Prepare(TestGame game)
    {
        game.LogIn();
        // Needs the logged-in player, and has to run before base.Prepare, which fetches the table.
        // The base classes log in as well, so LogIn must bear being called twice.
        lesson.MakeDue(game);
        base.Prepare(game);
    }

    public override void Build(Stage stage)
    {
        base.Build(stage);
        var robot = TableRobot.Add<LessonRobot>();
        robot.ThinkingTime = .1;
        // Runs at once and not on a click, so the scene opens at the lesson's first step. It also
        // replaces the completion check that base.Build has set.
        PlayUpTo(lesson.FirstStep);
        // The second argument of Range is a count, not an end. With a first step of 2 and a last
        // step of 5, it starts at 3 and yields three numbers: 3, 4 and 5. A last step below the
        // first would make Range throw.
        foreach (var step in Enumerable.Range(lesson.FirstStep + 1, lesson.LastStep - lesson.FirstStep))
            stage.Step($"Step {step}", () => PlayUpTo(step));

        void PlayUpTo(int index)
        {
            var game = GameController.Instance;
            var time = stage.Host.Time;
            // The game time of the latest check that found the step not yet reached. It moves
            // along while the robot plays, so the settling time counts from the arrival and not
            // from the click.
            var busyAt = time.Game;
            // Compares with "at least", so a step that the lesson has already passed stops the
            // robot at once. Clicking an earlier step doesn't rewind the lesson.
            robot.StopsAt = _ => game.ginTutorialController!.TutorialTable.GetCurrentStep >= index;
            stage.IsComplete = () =>
            {
                // With a tutorial controller, the step must be reached and also be playable.
                // Without one, it is enough that the table is past the deal. While there is no
                // table yet, the comparison with null is false, and the wait goes on.
                var isThere = game.ginTutorialController is { } running
                    ? running.PlayableStep != null && running.TutorialTable.GetCurrentStep >= index
                    : game.currentTable?.State > RummyGameState.Deal;
                if (!isThere)
                    busyAt = time.Game;
                return time.Game - busyAt > SettleSeconds;
            };
        }
    }
}

/// <summary>
/// The names passed here and in the classes below are the keys for SampleLesson.Named, so a changed
/// spelling has to be changed there too.
/// </summary>
public sealed class GinLessonScene() : LessonScene("gin");

public sealed class PassLessonScene() : LessonScene("pass");

public sealed class ContractHuntLessonScene() : LessonScene("contract hunt");

public sealed class ContractMeldLessonScene() : LessonScene("contract meld");

public sealed class ContractLayOffLessonScene() : LessonScene("contract lay-off");

public sealed class ContractJokerLessonScene() : LessonScene("contract jokers");

public sealed class TileHuntLessonScene() : LessonScene("tile hunt");

public sealed class TileMeldLessonScene() : LessonScene("tile meld");

public sealed class TileLayOffLessonScene() : LessonScene("tile lay-off");

public sealed class TileLongLayOffLessonScene() : LessonScene("tile long lay-off");

public sealed class TileJokerLessonScene() : LessonScene("tile jokers");

/// <summary>The tooltips of the first-time rules. No match shows them while the experiments stay as they are.</summary>
public sealed class RuleTooltipsScene : SampleTableScene
{
    /// <summary>
    /// Game seconds from showing a tooltip until its step counts as complete. Time alone decides;
    /// the tooltip itself isn't asked.
    /// </summary>
    private const double ShowSeconds = 1.8;

    public override void Prepare(TestGame game)
    {
        // The login in the base class must come first, because the next line expects to find a
        // user.
        base.Prepare(game);
        ((RummyUser)RummyModelManager.Instance.GetUser()!).SetGamesPlayed(new(ginGames: 10, 0, 0));
        GameController.Instance.experimentFTUE = 12;
    }

    public override void Build(Stage stage)
    {
        var table = new SampleTable(stage.Root);
        table.Refresh(GameState.Play, RummyGameState.PlayerTurnDiscard);
        var place = table.Screen.Node.Find("ToolTips")!;
        var rules = GinFTUERulesController.Instance!;
        foreach (var (name, rule) in new[] { ("Knock", FTUERule.KNOCK), ("Ace", FTUERule.RUN_ACE), ("Undercut", FTUERule.UNDERCUT_CLIENT), ("Target", FTUERule.TRAGET_PT) })
        {
            Step(name, () =>
            {
                var queue = new ToolTipsController(place);
                queue.AddIntoStack(rule, priority: 1);
                queue.Execute(rule);
            });
        }
        Step("Second round", rules.SecondRound);
        Step("Best sort", () => rules.PriorityManager(rules.bestSortTooltip));
        Step("First gin", () => rules.PriorityManager(rules.firstGinTooltip));
        Step("Last round", rules.MaxRounds);
        Step("A sample", () => ToolTipsController.TestTooltip(place));

        // Wraps stage.Step for all tooltips: it clears what is there, shows the new one, and
        // starts the clock only after that.
        void Step(string name, Action show) => stage.Step(name, () =>
        {
            // Tooltips may hang below the given place or below the rules' own node, so both are
            // cleared. ToList copies the children first, so that destroying them can't disturb the
            // enumeration.
            place.Children.Concat(rules.Node.Children).ToList().ForEach(tooltip => tooltip.DestroyNow());
            show();
            var shownAt = stage.Host.Time.Game;
            stage.IsComplete = () => stage.Host.Time.Game - shownAt > ShowSeconds;
        });
    }
}

/// <summary>The scripts that no match starts, and that have neither a deal nor an overlay.</summary>
public sealed class UnusedLessonsScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var list = stage.OpenText("Script", """<Plate size="1500 1040"><Text name="Steps" fill="40 20" fontSize="30" minFontSize="26"/></Plate>""").GetBelow<Text>()!;
        Show(Rummy51Tutorial.GetLongTutorialSteps());
        stage.Step("Third Gin match", () => Show(RummyGinTutorial.GetThirdGameTutorialSteps()));
        stage.Step("Gin with a pause", () => Show(GameController.GetGinTutorialSteps()));
        stage.Step("Contract meld by holding", () => Show(Rummy51Tutorial.GetSecondGameTutorialSteps(selectOneByOne: false)));
        stage.Step("Tile meld by holding", () => Show(TessoraTutorial.GetSecondGameTutorialSteps(selectOneByOne: false)));
        stage.Step("One tile run", () => Show(GameController.GetTessoraTutorialSteps()));

        // Replaces the whole text with one line for each step, in the order of the script. The
        // TutorialTable only counts and hands out the steps here; nothing is played.
        void Show(List<TutorialStep> steps)
        {
            var script = new TutorialTable(steps);
            list.Content = string.Join('\n', Enumerable.Range(0, script.NumOfSteps).Select(index => script.GetStep(index)));
        }
    }
}
