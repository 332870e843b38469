using common;
using Engine;
using rummy.models;
using rummy.views;
using static rummy.controllers.TutorialStep;
using static rummy.controllers.TutorialTable;

namespace rummy.controllers;

// The lessons of a player's first matches.
public sealed partial class GameController
{
    public const int ALLOWED_FTUE_BUY_IN = 500;
    public const int NO_FTUE_START_THRESHOLD = 5;
    private const int GinGamesAgainstJoker = 2;
    private const int FirstExperimentWithNewLessons = 12;
    private const string RulesExperiment = "99";

    public enum FTUEType
    {
        None = 0,
        Classic = 1,
        Pass = 2,
        FirstGame = 3,
        New = 4,
        PassNew = 5,
        SecondGameTapAndHold = 6,
        SecondGameTapTap = 7,
        AddCard = 8,
        SwitchCard = 9,
        SecondGame = 10,
        ThirdGame = 11,
        FourthGame = 12,
        AddCardExtended = 13,
    }

    /// <summary>The player's arm of the experiment on the first games; 0 until the login has set it.</summary>
    public int experimentFTUE { get; set; }

    /// <summary>True in the arms of that experiment that have the newer Gin overlays, the joker as opponent and the tooltips.</summary>
    public bool HasNewLessons => experimentFTUE >= FirstExperimentWithNewLessons;

    /// <summary>Null unless the first-time rules are on.</summary>
    public FTUERullesController? ruleController { get; private set; }

    /// <summary>The running lesson of any game; null if there is none.</summary>
    public TutorialController? ginTutorialController { get; private set; }

    /// <summary>A scripted tutorial is running at this table.</summary>
    public bool IsInTutorial => ginTutorialController != null;

    /// <summary>True in the Gin games in which the player is new enough to have the joker as his opponent.</summary>
    public bool IsJokersGame => Store.GetUser() is RummyUser user && user.GetGamesPlayed().GinGamesPlayed <= GinGamesAgainstJoker
        && HasNewLessons
        && !LocalDataController.instance.GetSettingAsBool("FtueNewKillSwitch", false);

    /// <summary>The joker sits only at cheap Gin tables.</summary>
    public static bool IsJokersTable(RummyTable? table) => table?.RummyMatch is RummySitAndGoMatch { GameType: GameType.Gin, Buy_in: <= ALLOWED_FTUE_BUY_IN };

    /// <summary>The count includes a match from its first deal on. It is 0 while nobody is logged in.</summary>
    public static int GamesPlayedOf(GameType game) => (Store.GetUser() as RummyUser)?.GetGamesPlayed().Of(game) ?? 0;

    public static bool IsFtueAllowedForMatch(RummySitAndGoMatch match) => match is { Buy_in: <= ALLOWED_FTUE_BUY_IN, SubVariant: SubVariant.Regular }
        && match.Variant == (MultiAppManager.GetApp() == MultiAppManager.App.Kavrels ? Variant.Regular : Variant.KalookiClassic);

    /// <summary>The button that the last step of a Contract or tile lesson presses; null if it has none.</summary>
    public static Node? GetPassKnockButton(FTUEType tessoraTutorialType)
    {
        var buttons = (TableView.Instance?.TableContentsView as TableContentsViewRummy51)?.ButtonsView;
        return tessoraTutorialType switch
        {
            FTUEType.FirstGame or FTUEType.SwitchCard or FTUEType.AddCardExtended => buttons?.btnHunt.Node,
            FTUEType.SecondGameTapTap => buttons?.btnGoingOut.Node,
            _ => null,
        };
    }

    /// <summary>A Gin script that no match starts.</summary>
    public static List<TutorialStep> GetGinTutorialSteps() =>
    [
        CreatePickUpState(10),
        new(TableStates.Sort),
        new("KS"),
        CreateDrawState(5, canClick: false, startDelay: TutorialController.Breather),
        new("0C"),
        new(TableStates.Delay) { stepDelay = 15, stepId = 6 },
        new(draw: true, insertIdx: 10, canDrag: false) { stepId = 5 },
        new(TableStates.PassKnock),
    ];

    /// <summary>A tile script that no match starts.</summary>
    public static List<TutorialStep> GetTessoraTutorialSteps() =>
        [new(TableStates.DrawOrPickup), CreateSelectStep("AH 2H 3H", selectOneByOne: true), new(TableStates.AddMeld), new(TableStates.Delay) { stepDelay = 5 }];

    /// <summary>True if the player's count of the table's game has a lesson, and no setting has switched that off.</summary>
    public bool IsStartFTUE(RummyUser rummyUser)
    {
        var game = Table.RummyMatch!.GameType;
        var games = rummyUser.GetGamesPlayed().Of(game);
        return (game, games) switch
        {
            (GameType.Gin, _) => games == 1 && IsOn("FtueKillSwitch") && IsOn("FtueNewKillSwitch"),
            (GameType.Contract, 1) => IsOn("FtueKillSwitchV9A"),
            (GameType.Contract, 2) => IsOn("FtueKillSwitchV9B"),
            (GameType.Contract, 3) => IsOn("FtueKillSwitchV9C"),
            (GameType.Contract, _) => games == 5 && IsOn("FtueKillSwitchV9E"),
            (GameType.Tessora, _) => games is 1 or 2 or 3 or 5,
            _ => throw new ArgumentException($"The game {game} has no lessons."),
        };

        static bool IsOn(string killSwitch) => !LocalDataController.instance.GetSettingAsBool(killSwitch, false);
    }

    /// <summary>Called with the first deal of a match, when its table is on screen.</summary>
    public void StartFirstTimeUserExperienceMode(RummySitAndGoMatch match)
    {
        LoggerController.Write("StartFirstTimeUserExperienceMode");
        if (Store.GetUser() is not RummyUser user || !IsFtueAllowedForMatch(match) || !IsStartFTUE(user) || AnimationView == null)
            return;
        if (match.GameType == GameType.Gin)
        {
            InitializeFTUE2(user.GetGamesPlayed().GinGamesPlayed);
            var type = RummyGinTutorial.GetTutorialType();
            StartTutorial(type, RummyGinTutorial.GetGinTutorialSteps(type), AnimationView.PassKnockView?.Node);
        }
        else if (match is { GameType: GameType.Contract, Variant: Variant.KalookiClassic })
        {
            var type = Rummy51Tutorial.GetTutorialType();
            StartTutorial(type, Rummy51Tutorial.GetContractTutorialSteps(type), GetPassKnockButton(type));
        }
        else if (match is { GameType: GameType.Tessora, Variant: Variant.KalookiClassic })
        {
            var type = TessoraTutorial.GetTutorialType();
            StartTutorial(type, TessoraTutorial.GetTutorialSteps(type), GetPassKnockButton(type));
            TableView.Instance?.Node.GetBelow<TessoraTutorialRaycastCatcher>()?.Init(ginTutorialController);
        }
    }

    /// <summary>Starts the first-time rules of Gin, which then last for the whole run.</summary>
    public void InitializeFTUE2(int games)
    {
        if (ExperimentsManager.Instance.GetValue(RulesExperiment) != 0)
            return;
        if (ruleController == null)
        {
            var rules = ruleController = new();
            rules.SetTooltipControllerAction += () =>
            {
                if (TableView.Instance?.Node.Find("ToolTips") is { } parent)
                    rules.SetTooltipController(new(parent));
            };
        }
        ruleController.Games = games;
    }

    /// <summary>Ends the running lesson, if there is one.</summary>
    public void SkipTutorial() => ginTutorialController?.SkipTutorial();

    /// <summary>Called by a lesson that has ended.</summary>
    public void KillTutorial()
    {
        ginTutorialController = null;
        (TableView.Instance?.TableContentsView as TableContentsViewRummy51)?.GetHintsView()?.RefreshDiscardHintTimer();
    }

    /// <summary>Without a script or an overlay the match is played without guidance.</summary>
    private void StartTutorial(FTUEType type, List<TutorialStep>? steps, Node? passKnockButton)
    {
        SkipTutorial();
        if (steps != null && RummyOverlaysManager.Instance.ShowFTUEOverlay(type) is TutorialOverlay overlay)
            ginTutorialController = new(Table, steps, overlay, passKnockButton);
    }
}
