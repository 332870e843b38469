using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>
/// The mini-game "Midnight Supper". The dishes of a stage are drawn one answer ahead: the payment, the revive or the pick before
/// brings them, and the pick itself only tells how the run goes on.
/// </summary>
public sealed partial class MiniGame : Feature
{
    private const int PlanDoesNotExist = 1;

    private const int FeeInTickets = 1;
    private const int FeeInGems = 10;

    private const string Folder = "MiniGame/";
    private const string MissingFile = "missing";

    private static readonly TimeSpan rest = TimeSpan.FromHours(4);

    private sealed class State
    {
        /// <summary>The plan to which the rest belongs.</summary>
        public int Plan;

        /// <summary>Counted from 1; 0 before the first run.</summary>
        public int BestStage;

        /// <summary>Null until the player pays.</summary>
        public MiniGameRun? Run;

        /// <summary>When a plan of the lobby's kind can be played for nothing again.</summary>
        public DateTimeOffset Rested;

        /// <summary>What runs had won when their plan ended. The next login brings it as a bonus.</summary>
        public Reward Owed = new();
    }

    private DateTimeOffset? earlyEnd;

    [Switch("The dish under the chosen dome of each stage that is drawn from now on: \"prize\", \"bomb\", \"skip\" or \"everyDish\"; null draws it.")]
    public DishKind? NextDish { get; set; }

    [Switch("The plan ends in a minute. A client learns of it when it asks for the plan.")]
    public bool EndsInAMinute
    {
        get => earlyEnd != null;
        set => earlyEnd = value ? DateTimeOffset.FromUnixTimeSeconds(Backend.Time.GetUtcNow().AddMinutes(1).ToUnixTimeSeconds()) : null;
    }

    [Switch("There is no plan.")]
    public bool HasNoPlan { get; set; }

    [Switch("The plan is one of the lobby's kind: six stages, free, with a rest of four hours that gems cut short.")]
    public bool IsOfLobby { get; set; }

    [Switch("This file of the game is missing on the content host: \"icon\", \"screen\" or \"texts\".")]
    public string Missing { get; set; } = "";

    public override void Map(Commands commands)
    {
        commands.Plain("minigame/getActivePlan", (visit, _) => PlanFor(visit) is { } plan ? Success([.. Describe(plan)]) : NoPlan());
        commands.Plain("minigame/getUserPlanProgress", TellProgress);
        commands.Plain("minigame/play", Play);
        MapCheats(commands);
    }

    public override void AtFirstLogin(Visit visit)
    {
        visit.Player.Belongings.Tickets = 3;
        if (!visit.Player.IsSample)
            visit.Player.Belongings.Gems = 20;
        else if (PlanFor(visit) is { } plan)
            Progress(visit, plan).BestStage = 7;
    }

    public override void BeforeLogin(Visit visit, LoginDetails login)
    {
        if (PlanFor(visit) is { } plan)
            Progress(visit, plan);
        var state = visit.Player.Of<State>();
        Presents.Keep(visit, state.Owed);
        state.Owed = new();
    }

    private bool IsOpenTo(Visit visit) => int.TryParse(Get<Settings>().Text(visit.Brand, "MiniGameMinLevel"), out var first) && visit.Player.Level >= first;

    /// <summary>Returns null if the player has no plan now.</summary>
    private MiniGamePlan? PlanFor(Visit visit)
    {
        if (HasNoPlan || !IsOpenTo(visit))
            return null;
        var plan = MiniGamePlan.At(visit.Now, IsOfLobby);
        plan = plan with { Ends = earlyEnd ?? plan.Ends };
        return visit.Now < plan.Ends ? plan : null;
    }

    /// <summary>Returns what the player has done in this plan. A new one begins anew.</summary>
    private static State Progress(Visit visit, MiniGamePlan plan)
    {
        var state = visit.Player.Of<State>();
        if (state.Plan == plan.Id)
            return state;
        if (state.Run is { MayCollect: true } run)
            state.Owed += run.Won;
        (state.Plan, state.BestStage, state.Run, state.Rested) = (plan.Id, 0, null, default);
        return state;
    }

    private static JsonObject NoPlan() => Failure(PlanDoesNotExist, "There is no such plan now.");

    private (string, JsonNode?)[] Describe(MiniGamePlan plan)
    {
        string Path(string name, string file) => Folder + (Missing == name ? MissingFile + file : file);
        return
        [
            ("pId", plan.Id),
            ("tPe", plan.Type),
            ("sDe", plan.Begins.ToUnixTimeSeconds()),
            ("eDe", plan.Ends.ToUnixTimeSeconds()),
            ("tCp", Belongings.MostTickets),
            ("bAs", new JsonArray(Path("screen", "midnight-supper.bundle"))),
            // The client takes the second icon.
            ("iAs", new JsonArray("", Path("icon", "midnight-supper.svg"))),
            ("lPh", Path("texts", "midnight-supper.json")),
        ];
    }

    private JsonObject TellProgress(Visit visit, Request request)
    {
        if (PlanFor(visit) is not { } plan || request.Text("pTe") != plan.Type)
            return NoPlan();
        var state = Progress(visit, plan);
        var owned = visit.Player.Belongings;
        var answer = Success(
            ("pId", plan.Id),
            ("pTe", plan.Type),
            ("sTe", LetterOf(plan, state, visit.Now)),
            ("nSs", plan.Stages),
            ("tMSr", state.BestStage),
            ("cSe", state.Run?.Stage ?? 1),
            ("sSs", Numbers(plan.SafeStages)),
            ("cEn", state.Rested.ToUnixTimeSeconds()),
            ("cBe", visit.Player.Coins),
            ("uMb", new JsonObject { ["id"] = "T", ["quy"] = owned.Tickets }),
            ("mEFt", plan.IsOfLobby ? 0 : FeeInTickets),
            ("uGb", new JsonObject { ["id"] = "G", ["quy"] = owned.Gems }),
            ("gEFt", FeeInGems),
            ("rCs", Numbers(state.Run?.CostsLeft ?? MiniGameRun.ReviveCosts)),
            ("tRs", MiniGameRun.ReviveCosts.Length),
            ("uATp", (state.Run?.Won ?? new()).Describe()),
            ("tJp", new JsonObject { ["jts"] = MiniGameKitchen.Jackpot(state.Run?.BuyIn ?? MiniGameKitchen.BuyInFor(visit.Player)).Describe() }),
            ("aSe", Greeting(plan, state, visit.Now)));
        if (plan.SuperStages.Length > 0)
            answer["sUSs"] = Numbers(plan.SuperStages);
        AddCourse(answer, state);
        return answer;
    }
}
