using static LocalServer.Answers;

namespace LocalServer;

// The testers' panel of the mini-game's screen. Its requests carry no digest, so they are no admin commands.
public sealed partial class MiniGame
{
    private void MapCheats(Commands commands)
    {
        void Cheat(string name, Action<Visit, MiniGamePlan, State, Request> change) => commands.Plain("minigame/cheats/" + name, (visit, request) =>
        {
            if (!Backend.IsTestMode)
                return Failure(NotAllowed, "Cheats need a server that was started with --tester.");
            if (PlanFor(visit) is not { } plan)
                return NoPlan();
            change(visit, plan, Progress(visit, plan), request);
            return Success();
        });

        Cheat("awardGems", (visit, _, _, request) => visit.Player.Belongings.Gems = Math.Max(0, visit.Player.Belongings.Gems + request.Int("qTy")));
        Cheat("awardTickets", (visit, _, _, request) =>
            visit.Player.Belongings.Tickets = Math.Clamp(visit.Player.Belongings.Tickets + request.Int("qTy"), 0, Belongings.MostTickets));
        Cheat("skipStages", (visit, _, _, request) => GoTo(visit, request.Int("nSI")));
        // A plan has one tier: the next one begins with a new supper.
        Cheat("skipTiers", (_, _, state, _) => state.Run = null);
        Cheat("purgeUserPlan", (_, _, state, _) => (state.Run, state.BestStage, state.Rested) = (null, 0, default));
    }

    /// <summary>Leads the player's run to this stage, or begins one there for nothing.</summary>
    public void GoTo(Visit visit, int stage)
    {
        var plan = PlanFor(visit) ?? throw new InvalidOperationException($"The player {visit.Player.Id} has no plan.");
        var state = Progress(visit, plan);
        var run = state.Run ??= new() { BuyIn = MiniGameKitchen.BuyInFor(visit.Player) };
        run.State = RunState.Playing;
        run.Stage = Math.Clamp(stage, 1, plan.Stages);
        Serve(visit, plan, state);
    }
}
