using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>The three requests from which a client builds a timed event.</summary>
public enum EventRequest { Plans, Configurations, Progress }

/// <summary>
/// Timed events, whose points open chests. <see cref="Turns"/> decides when a player has one. Points are counted here, move by move;
/// a client only hears of them.
/// </summary>
public sealed partial class Topicals : Feature
{
    private sealed class State
    {
        /// <summary>The latest event. It outlasts its turn, so that a click in the last moment still brings the prize.</summary>
        public PlayerEvent? Event;

        /// <summary>The prizes of chests that were ready, but not collected before the next event began. The next login brings them.</summary>
        public Reward LeftBehind = new();

        public void LeaveEvent()
        {
            while (Event?.NextReady is { } place)
                LeftBehind += Event.Collect(place);
        }
    }

    [Switch("The next login begins a new timed event in place of whatever runs.")]
    public bool BeginsAtOnce { get; set; }

    [Switch("The next timed event that is fetched ends in a minute.")]
    public bool EndsInAMinute { get; set; }

    [Switch("This request fails: plans, configurations or progress; null for none.")]
    public EventRequest? Failing { get; set; }

    [Switch("Every claim of a chest is refused.")]
    public bool RefuseClaims { get; set; }

    [Switch("The next timed event that is fetched names a bundle that can't be loaded.")]
    public bool BundleIsMissing { get; set; }

    public override void Map(Commands commands)
    {
        commands.Signed("topicalactivity/getActivePlans", Unless(EventRequest.Plans, TellPlans));
        commands.Signed("topicalactivity/getInGameConfigurations", Unless(EventRequest.Configurations, TellConfigurations));
        commands.Signed("topicalactivity/getUserPlanProgress", Unless(EventRequest.Progress, TellProgress));
        commands.Signed("topicalactivity/collectStagePrizes", (visit, request) => Chests.Describe(visit) != null ? Chests.OpenChest(visit) : Claim(visit, request));
        commands.Signed("topicalactivity/collectProgressbarCheckpointPrizes", (visit, request) => Chests.CollectCheckpoint(visit, request));

        commands.Admin("admin/topicalactivity/purgeUserPlan", Changing(
            (running, _) => (running.Row, running.Points, running.Paid) = (0, 0, []), (visit, _) => Chests.Restart(visit)));
        commands.Admin("admin/topicalactivity/resetTopicalItemsBalance", Changing(
            (running, _) => running.Points = 0, (visit, _) => Chests.ChangeKeys(visit, _ => 0)));
        commands.Admin("admin/topicalactivity/awardTopicalItems", Changing(
            (running, request) => running.Points += request.Int("qty"), (visit, request) => Chests.ChangeKeys(visit, keys => keys + request.Int("qty"))));
        commands.Admin("admin/topicalactivity/setBalance", Changing(
            (running, request) => running.Points = request.Int("iBe"), (visit, request) => Chests.ChangeKeys(visit, _ => request.Int("iBe"))));
        commands.Admin("admin/topicalactivity/restartFirstTimeUserExperience", (visit, _) =>
        {
            Flags.Of(visit.Player)["tF"] = 0;
            return Success();
        });
    }

    /// <summary>The other kind of timed event. It comes only by its switch, and takes the place of this one.</summary>
    private ChestEvents Chests => Get<ChestEvents>();

    /// <summary>A client that logs in forgets an event that has ended, so the chests that were ready become a bonus now.</summary>
    public override void BeforeLogin(Visit visit, LoginDetails login)
    {
        var state = visit.Player.Of<State>();
        if (Running(visit) == null)
            state.LeaveEvent();
        Presents.Keep(visit, state.LeftBehind);
        state.LeftBehind = new();
    }

    public override IEnumerable<SocketMessage> AtMoment(Visit visit, TableMoment moment)
    {
        if (Running(visit) is not { } running || EventFilter.For(visit.Brand).FirstOrDefault(filter => filter.Fits(moment.Table)) is not { } filter)
            return [];
        if (moment.Kind == MomentKind.Return)
            return running.MatchId == moment.MatchId ? [Report(running, NoTableEvent, points: 0)] : [];
        var points = moment.Count * filter.PointsFor(moment.Kind);
        running.Earn(points, moment.MatchId);
        return [Report(running, filter.IdOf(moment.Kind), points)];
    }

    /// <summary>Returns the player's event, or null while he has none. Don't keep it beyond the visit.</summary>
    public PlayerEvent? Running(Visit visit) =>
        visit.Player.Of<State>().Event is { } latest
        && Get<Turns>().Running(visit) is { Kind: TurnKind.TimedEvent } turn && turn.Number == latest.Id
            ? latest
            : null;

    /// <summary>Names an award that no move has earned: the match's total alone counts.</summary>
    private const int NoTableEvent = -1;

    private static SocketMessage Report(PlayerEvent running, int eventId, int points) =>
        new("PB", running.Id, 1, eventId, points, running.Next.Points, running.Points, running.Next.Kind, running.MatchId, running.MatchPoints);

    private static PlayerEvent Begin(Visit visit, Turn turn)
    {
        var state = visit.Player.Of<State>();
        state.LeaveEvent();
        return state.Event = new() { Id = turn.Number, Number = state.Event?.Number + 1 ?? 0, BuyIn = Rooms.Of(visit.Player).CheapestBuyIn };
    }

    private CommandHandler Unless(EventRequest step, CommandHandler answer) =>
        (visit, request) => Failing == step ? Failure(NotThere, "This request is switched off.") : answer(visit, request);

    /// <param name="changeChests">Does the same to an event of chests; returns false if the player has none.</param>
    private CommandHandler Changing(Action<PlayerEvent, Request> change, Func<Visit, Request, bool> changeChests) => (visit, request) =>
    {
        if (changeChests(visit, request))
            return Success();
        if (Running(visit) is not { } running)
            return Failure(NotThere, "The player has no timed event.");
        change(running, request);
        return Success();
    };

    private JsonObject TellPlans(Visit visit, Request request)
    {
        if (!BeginsAtOnce && Chests.Describe(visit) is { } chests)
            return Success(("cEt", chests), ("pls", new JsonArray()));
        var turns = Get<Turns>();
        var turn = BeginsAtOnce ? turns.Begin(visit, TurnKind.TimedEvent) : visit.Player.Level < Turns.FirstEventLevel ? null : turns.Bring(visit);
        if (turn is not { Kind: TurnKind.TimedEvent })
            return Success(("pls", new JsonArray()));
        if (EndsInAMinute)
            turns.EndAt(visit, visit.Now.AddMinutes(1));
        var running = Running(visit) ?? Begin(visit, turn);
        var theme = EventTheme.Of(running.Number);
        var plan = new JsonObject
        {
            ["tId"] = running.Id,
            ["sDe"] = turn.StartsAt.ToUnixTimeSeconds(),
            ["eDe"] = turns.Running(visit)!.EndsAt.ToUnixTimeSeconds(),
            ["iBPh"] = BundleIsMissing ? "Topicals/missing.bundle" : Backend.Hosted.Stamped(theme.Bundle),
            ["lBPh"] = Backend.Hosted.Stamped(theme.PopupBundle),
            ["tTBPh"] = theme.Felt,
            ["iAId"] = 1,
        };
        BeginsAtOnce = EndsInAMinute = BundleIsMissing = false;
        return Success(("pls", new JsonArray(plan)));
    }

    private JsonObject TellConfigurations(Visit visit, Request request)
    {
        if (Running(visit) is not { } running)
            return Success(("iGCn", new JsonArray()));
        var filters = EventFilter.For(visit.Brand).Select(filter => filter.Describe());
        return Success(("iGCn", new JsonArray(new JsonObject { ["pId"] = running.Id, ["dFr"] = new JsonArray([.. filters]) })));
    }

    /// <summary>The latest event's answer still comes after its end, for a match that was begun before it.</summary>
    private JsonObject TellProgress(Visit visit, Request request) => visit.Player.Of<State>().Event is { } latest
        ? Success(("iBe", latest.Points), ("tSs", latest.DescribeChests()))
        : Success(("iBe", 0), ("tSs", new JsonArray()));

    private JsonObject Claim(Visit visit, Request request)
    {
        var place = request.Int("oId");
        if (RefuseClaims || visit.Player.Of<State>().Event is not { } latest || !latest.IsReady(place))
            return NothingToClaim();
        var prize = latest.Collect(place);
        visit.Give(prize);
        return Success(("cBe", visit.Player.Coins), ("sPs", prize.Describe()), ("iBe", latest.Points), ("tSs", latest.DescribeChests()));
    }
}
