using System.Text.Json.Nodes;

namespace LocalServer;

// What the head waiter says. The texts themselves lie on the content host, under these names.
public sealed partial class MiniGame
{
    /// <summary>The client shows the line on the screen of a lost or completed run too.</summary>
    private const string OnResult = "4";
    private const string ClosesByTap = "1";

    /// <summary>The client's letter for the state.</summary>
    private static string LetterOf(MiniGamePlan plan, State state, DateTimeOffset now) => state.Run?.State switch
    {
        RunState.Playing => "I",
        RunState.OnBomb => "D",
        RunState.Completed => "C",
        _ => plan.IsOfLobby && now < state.Rested ? "L" : "P",
    };

    /// <summary>All but the last line before a run wait for a tap, and the button that starts it comes with the last.</summary>
    private static JsonObject Greeting(MiniGamePlan plan, State state, DateTimeOffset now) => (LetterOf(plan, state, now), state.Run) switch
    {
        ("L", _) => Lines(Line("rest")),
        (_, null) when state.BestStage == 0 => Lines(Line("welcome", closes: ClosesByTap), Line("bomb-warning", closes: ClosesByTap), Line(Invitation(plan))),
        (_, null) => Lines(Line(Invitation(plan))),
        (_, { State: RunState.Playing } run) => Lines(Line(Offer(plan, run))),
        (_, var run) => Lines(Verdict(run)),
    };

    /// <summary>The first line comes when the chosen dome has been lifted, the second with the next dishes.</summary>
    private static JsonObject Comment(MiniGamePlan plan, State state, string action) => (action, state.Run) switch
    {
        (_, null) => Lines(),
        ("P", { State: RunState.Playing } run) => Lines(Line(PraiseOf(run.Lifted)), Line(Offer(plan, run))),
        ("R", _) => Lines(Line("revived")),
        (_, { State: RunState.Playing } run) => Lines(Line(Offer(plan, run))),
        (_, var run) => Lines(Verdict(run)),
    };

    private static string Invitation(MiniGamePlan plan) => plan.IsOfLobby ? "six-courses" : "ten-courses";

    private static string Offer(MiniGamePlan plan, MiniGameRun run) => run.Stage switch
    {
        var stage when stage == plan.Stages => "last-course",
        var stage when plan.SafeStages.Contains(stage) => "safe-course",
        var stage when plan.SuperStages.Contains(stage) => "super-course",
        _ => run.Course!.Others.Count == 2 ? "three-dishes" : "four-dishes",
    };

    private static string PraiseOf(DishKind lifted) => lifted switch
    {
        DishKind.Skip => "skipped",
        DishKind.EveryDish => "every-dish",
        _ => "prize",
    };

    private static JsonObject Verdict(MiniGameRun run) => Line(run.State == RunState.Completed ? "jackpot" : "bomb", opens: OnResult);

    private static JsonObject Lines(params JsonObject[] lines) => new() { ["ses"] = new JsonArray([.. lines]) };

    private static JsonObject Line(string id, string opens = "", string closes = "") => new() { ["sntcId"] = id, ["oId"] = opens, ["cId"] = closes };
}
