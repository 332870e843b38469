using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

// The player's moves. Each returns 0, or the error for which it was refused.
public sealed partial class MiniGame
{
    private const int UnknownAction = 2;
    private const int InsufficientEntryFee = 3;
    private const int InvalidGameFlow = 4;

    private const int Unchanged = -1;

    private const int SkullId = 40;
    private const int SkipId = 41;
    private const int WinAllId = 42;

    private JsonObject Play(Visit visit, Request request)
    {
        if (PlanFor(visit) is not { } plan || request.Text("pTe") != plan.Type)
            return NoPlan();
        var state = Progress(visit, plan);
        var owned = visit.Player.Belongings;
        var action = request.Text("aTe");
        var error = action switch
        {
            "M" => Begin(visit, plan, state, TryPayWithTicket),
            "G" => Begin(visit, plan, state, (_, _, _) => TryPayGems(owned, FeeInGems)),
            "P" => Lift(visit, plan, state),
            "R" => Revive(visit, plan, state),
            "C" => Collect(visit, plan, state),
            "Q" => GiveUp(visit, plan, state),
            _ => UnknownAction,
        };
        if (error != 0)
            return Failure(error, $"The action '{action}' can't be carried out now.");
        // The client adds collected goods by itself, but for the coins.
        var isCollected = action == "C";
        var answer = Success(
            ("aTe", action),
            ("pId", plan.Id),
            ("sTe", LetterOf(plan, state, visit.Now)),
            ("rLt", (state.Run?.CostsLeft ?? MiniGameRun.ReviveCosts).Length),
            ("cBe", visit.Player.Coins),
            ("uMb", isCollected ? Unchanged : owned.Tickets),
            ("uGb", isCollected ? Unchanged : owned.Gems),
            ("uATp", (state.Run?.Won ?? new()).Describe()),
            ("aSe", Comment(plan, state, action)));
        AddCourse(answer, state);
        return answer;
    }

    private int Begin(Visit visit, MiniGamePlan plan, State state, Func<Visit, MiniGamePlan, State, bool> tryPay)
    {
        if (state.Run != null)
            return InvalidGameFlow;
        if (!tryPay(visit, plan, state))
            return InsufficientEntryFee;
        state.Run = new() { BuyIn = MiniGameKitchen.BuyInFor(visit.Player) };
        Serve(visit, plan, state);
        return 0;
    }

    private static bool TryPayWithTicket(Visit visit, MiniGamePlan plan, State state)
    {
        if (plan.IsOfLobby)
            return visit.Now >= state.Rested;
        var owned = visit.Player.Belongings;
        if (owned.Tickets < FeeInTickets)
            return false;
        owned.Tickets -= FeeInTickets;
        return true;
    }

    private static bool TryPayGems(Belongings owned, int gems)
    {
        if (owned.Gems < gems)
            return false;
        owned.Gems -= gems;
        return true;
    }

    private int Lift(Visit visit, MiniGamePlan plan, State state)
    {
        if (state.Run is not { State: RunState.Playing } run)
            return InvalidGameFlow;
        if (run.Lift(plan))
            Serve(visit, plan, state);
        return 0;
    }

    private int Revive(Visit visit, MiniGamePlan plan, State state)
    {
        if (state.Run is not { State: RunState.OnBomb, CostsLeft: [var cost, ..] } run)
            return InvalidGameFlow;
        if (!TryPayGems(visit.Player.Belongings, cost))
            return InsufficientEntryFee;
        run.Revives++;
        run.State = RunState.Playing;
        Serve(visit, plan, state, isRevived: true);
        return 0;
    }

    private static int Collect(Visit visit, MiniGamePlan plan, State state)
    {
        if (state.Run is not { MayCollect: true } run)
            return InvalidGameFlow;
        visit.Give(run.Won);
        End(visit, plan, state);
        return 0;
    }

    private static int GiveUp(Visit visit, MiniGamePlan plan, State state)
    {
        if (state.Run == null)
            return InvalidGameFlow;
        End(visit, plan, state);
        return 0;
    }

    private static void End(Visit visit, MiniGamePlan plan, State state)
    {
        state.Run = null;
        if (plan.IsOfLobby)
            state.Rested = visit.Now + rest;
    }

    /// <summary>Draws the dishes of the stage that the run has reached.</summary>
    private void Serve(Visit visit, MiniGamePlan plan, State state, bool isRevived = false)
    {
        var run = state.Run!;
        state.BestStage = Math.Max(state.BestStage, run.Stage);
        run.Course = MiniGameKitchen.Draw(visit, plan, run, isRevived, NextDish);
    }

    private static void AddCourse(JsonObject answer, State state)
    {
        if (state.Run is { State: RunState.Playing, Course: { } course })
            answer["sPs"] = new JsonObject { ["gLt"] = Describe(course.Chosen), ["rmGs"] = new JsonArray([.. course.Others.Select(Describe)]) };
    }

    private static JsonArray Describe(Dish dish) => dish.Kind switch
    {
        DishKind.Bomb => Sign(SkullId),
        DishKind.Skip => Sign(SkipId, dish.Stages),
        DishKind.EveryDish => Sign(WinAllId),
        _ => dish.Prize.Describe(),
    };

    private static JsonArray Sign(int id, int count = 1) => new(new JsonObject { ["gTe"] = "BF", ["id"] = id, ["quy"] = count });

    private static JsonArray Numbers(int[] numbers) => new([.. numbers.Select(number => JsonValue.Create(number))]);
}
