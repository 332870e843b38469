using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>
/// Counts matches for each player's quest and pays its prizes. An original quest pays a stage with the match that finishes it, and
/// only the last one is claimed; all prizes of a boost quest are. <see cref="Turns"/> decides when a player has a quest.
/// </summary>
public sealed partial class Quests : Feature
{
    private const int MatchesFromEndOfSample = 3;

    private sealed class State
    {
        /// <summary>The latest quest. It outlasts its turn, so that a click in the last moment still brings the prize.</summary>
        public PlayerQuest? Quest;

        /// <summary>The quest before it. The next one may begin before the client has the report or the prize.</summary>
        public PlayerQuest? Former;

        /// <summary>The id of the quest for which the latest match has counted, or 0. Files from before this was kept have null, and mean the latest quest.</summary>
        public int? CountedFor;

        /// <summary>The bags of the running match; null until the client has asked for them.</summary>
        public List<BagAward>? Promised;

        /// <summary>The prizes that the latest match has paid.</summary>
        public Reward PaidByMatch = new();

        /// <summary>The lowest buy-in of the tables that the client's popup offers; null until it has them.</summary>
        public int? LowestOffered;
    }

    [Switch("The next request for a quest begins a new one of this kind in place of whatever runs; null for the usual order.")]
    public QuestKind? Next { get; set; }

    [Switch("The next quest that is fetched ends in a minute.")]
    public bool EndsInAMinute { get; set; }

    [Switch("The next quest that is fetched has a momentum that ends in a minute.")]
    public bool MomentumEndsInAMinute { get; set; }

    [Switch("The request for what a match has brought fails. The match counts all the same.")]
    public bool ReportFails { get; set; }

    [Switch("Every claim of a quest's prizes is refused.")]
    public bool RefuseClaims { get; set; }

    [Switch("The bundle with the icons of boost quests can't be loaded.")]
    public bool BundleIsMissing { get; set; }

    public override void Map(Commands commands)
    {
        commands.Signed("quests/getQuests", Tell);
        commands.Signed("quests/endGameSingle", Report);
        commands.Signed("quests/collectStagePrizes", Claim);
        // The features' request after a bid, which no rummy game has.
        commands.Signed("quests/deliveryPlanPostBid", (_, _) => Success());
        commands.Admin("admin/quests/progressStage", FinishStages);
        commands.Admin("admin/quests/resetAll", BeginAnew);
    }

    /// <summary>The sample player is about to finish an original quest.</summary>
    public override void AtFirstLogin(Visit visit)
    {
        if (!visit.Player.IsSample)
            return;
        var quest = Begin(visit, Get<Turns>().Begin(visit, TurnKind.Quest));
        // Three wins in a row bring 100, 100 and, with the momentum, 150 points.
        quest.Points = quest.Stages[^1].Target - 100 * MatchesFromEndOfSample - 20;
        quest.Stages.Take(quest.StagesDone).ToList().ForEach(stage => stage.IsPaid = true);
    }

    /// <summary>A client that logs in forgets the quests that have ended, so nobody will claim their prizes.</summary>
    public override void BeforeLogin(Visit visit, LoginDetails login)
    {
        var state = visit.Player.Of<State>();
        var ended = new[] { state.Former, state.Quest }.OfType<PlayerQuest>().Where(quest => quest != Running(visit));
        foreach (var stage in ended.SelectMany(quest => quest.Unpaid))
        {
            stage.IsPaid = true;
            Presents.Keep(visit, stage.Prize);
        }
    }

    public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData)
    {
        var state = visit.Player.Of<State>();
        var promised = state.Promised;
        state.Promised = null;
        state.PaidByMatch = new();
        state.CountedFor = 0;
        if (Running(visit) is not { IsComplete: false } quest || !quest.CountsAt(match.Game, match.BuyIn))
            return;
        state.CountedFor = quest.Id;
        // The table has promised its bags also if the game's request at the first deal was lost.
        if (quest.Kind == QuestKind.Boost)
            promised ??= QuestPlans.DrawBags(visit, quest, match.BuyIn);
        quest.Count(match.Outcome, promised?.Sum(bag => bag.Points) ?? 0, visit.Now);
        if (quest.Kind == QuestKind.Original)
            PayPassedStages(visit, quest);
    }

    /// <summary>Answers which bags the turns of a match will bring. After a reconnect they are the same.</summary>
    public JsonObject DescribePromises(Visit visit, Request request)
    {
        var state = visit.Player.Of<State>();
        if (Running(visit) is not { Kind: QuestKind.Boost, IsComplete: false } quest
            || Get<Tables>().Look(visit.Player.Id) is not { State: not MatchState.GameOver } match || !quest.CountsAt(match.Table.Game, match.Table.BuyIn))
            return Success();
        state.Promised ??= QuestPlans.DrawBags(visit, quest, match.Table.BuyIn);
        return Success(("qDADa", new JsonArray([.. state.Promised.Select(bag => new JsonObject
        {
            ["qId"] = quest.Id,
            ["tNm"] = bag.Turn,
            ["bId"] = bag.Rank,
            ["bCt"] = bag.Count,
            ["dPs"] = bag.Points,
        })])));
    }

    /// <summary>Returns the player's quest, or null while he has none. Don't keep it beyond the visit.</summary>
    public PlayerQuest? Running(Visit visit) =>
        visit.Player.Of<State>().Quest is { } quest && Get<Turns>().Running(visit) is { Kind: TurnKind.Quest } turn && turn.Number == quest.Id ? quest : null;

    private PlayerQuest Begin(Visit visit, Turn turn)
    {
        var state = visit.Player.Of<State>();
        var isFirst = state.Quest == null;
        var kind = Next ?? (isFirst || state.Quest!.Kind == QuestKind.Boost ? QuestKind.Original : QuestKind.Boost);
        Next = null;
        state.Former = state.Quest;
        // The popup of a quest that follows in the lobby still offers the tables of the latest messages, and they must count.
        var bet = Math.Min(Rooms.Of(visit.Player).CheapestBuyIn, state.LowestOffered ?? int.MaxValue);
        return state.Quest = QuestPlans.Plan(visit, turn.Number, kind, bet);
    }

    private JsonObject Tell(Visit visit, Request request)
    {
        // A login asks for the quest first, and must not get one beside that event.
        if (Get<Topicals>().BeginsAtOnce)
            return Success(("uQDa", new JsonArray()));
        var turns = Get<Turns>();
        if ((Next == null ? turns.Bring(visit) : turns.Begin(visit, TurnKind.Quest)) is not { Kind: TurnKind.Quest } turn)
            return Success(("uQDa", new JsonArray()));
        var quest = Running(visit) ?? Begin(visit, turn);
        // Whoever resumes a match in another brand plays on for the same quest.
        var played = Get<Tables>().RunningMatchOf(visit.Player)?.Table.Game ?? visit.Brand.Game();
        // Clients take the letters of the other two games for their own, but all know this one.
        quest.Game = QuestPlans.IsGin(played) || played == visit.Brand.Game() ? played : QuestPlans.AnyContract;
        if (EndsInAMinute)
            turns.EndAt(visit, visit.Now.AddMinutes(1));
        if (MomentumEndsInAMinute)
        {
            quest.MomentumLevel = Math.Max(1, quest.MomentumLevel);
            quest.MomentumEnds = visit.Now.AddMinutes(1);
        }
        EndsInAMinute = MomentumEndsInAMinute = false;
        var answer = quest.Describe(turns.Running(visit)!, visit.Now);
        answer["qTTPh"] = Backend.Hosted.Stamped("RummyBrisko/tableGraphics/Dynamic/quest.jpg");
        if (quest.Kind == QuestKind.Boost)
            answer["qTBPh"] = BundleIsMissing ? "Quests/missing.bundle" : "Quests/boost.bundle";
        return Success(("uQDa", new JsonArray(answer)));
    }

    /// <summary>Only reports: the match has been counted at its end. After a restart nobody may ever ask.</summary>
    private JsonObject Report(Visit visit, Request request)
    {
        if (ReportFails)
            return Failure(NotThere, "The quest's report is switched off.");
        var state = visit.Player.Of<State>();
        return Find(state, state.CountedFor ?? state.Quest?.Id) is { } quest
            ? quest.DescribeAfterMatch(state.PaidByMatch, visit.Player.Coins, visit.Now)
            : Success(("qId", 0));
    }

    private static PlayerQuest? Find(State state, int? id) => new[] { state.Quest, state.Former }.FirstOrDefault(quest => quest?.Id == id);

    /// <summary>The coins come to the client with the report, so the match's own balance still lacks them.</summary>
    private static void PayPassedStages(Visit visit, PlayerQuest quest)
    {
        var passed = quest.Unpaid.FindAll(stage => stage != quest.Stages[^1]);
        Pay(visit, passed);
        visit.CoinsThatClientAdds += passed.Sum(stage => stage.Prize.Coins);
        visit.Player.Of<State>().PaidByMatch = Sum(passed.Select(stage => stage.Prize));
    }

    private static void Pay(Visit visit, List<PlayerQuestStage> stages)
    {
        foreach (var stage in stages)
        {
            stage.IsPaid = true;
            visit.Give(stage.Prize);
        }
    }

    /// <summary>Pays those of the named stages that are done and not yet paid. The turn ends with the last prize.</summary>
    private JsonObject Claim(Visit visit, Request request)
    {
        if (RefuseClaims || Find(visit.Player.Of<State>(), request.Int("qId")) is not { } quest)
            return NothingToClaim();
        var ids = (request.Body["sIds"] as JsonArray ?? []).Select(id => id?.ToString()).ToHashSet();
        var claimed = quest.Unpaid.FindAll(stage => ids.Contains($"{quest.IdOf(stage)}"));
        if (claimed.Count == 0)
            return NothingToClaim();
        Pay(visit, claimed);
        if (quest.IsComplete && quest.Unpaid.Count == 0 && Running(visit) == quest)
            Get<Turns>().EndAt(visit, visit.Now);
        return Success(
            ("sIds", new JsonArray([.. claimed.Select(stage => JsonValue.Create(quest.IdOf(stage)))])),
            ("gLt", Sum(claimed.Select(stage => stage.Prize)).Describe()),
            ("cBe", visit.Player.Coins));
    }

    private static Reward Sum(IEnumerable<Reward> prizes) => prizes.Aggregate(new Reward(), (sum, prize) => sum + prize);

    /// <summary>Finishes the stages up to this number, as matches would. Stages that are done stay so.</summary>
    private JsonObject FinishStages(Visit visit, Request request)
    {
        var stage = request.Int("sNr");
        if (Running(visit) is not { } quest || quest.Id != request.Int("qId") || stage < 0 || stage > quest.Stages.Count)
            return Failure(NotThere, $"The player has no quest {request.Text("qId")} with a stage {request.Text("sNr")}.");
        if (stage > 0)
            quest.Points = Math.Max(quest.Points, quest.Stages[stage - 1].Target);
        if (quest.Kind == QuestKind.Original)
            PayPassedStages(visit, quest);
        return Success();
    }

    /// <summary>The next request begins the player's first quest again.</summary>
    private JsonObject BeginAnew(Visit visit, Request request)
    {
        if (Running(visit) != null)
            Get<Turns>().EndAt(visit, visit.Now);
        visit.Player.Of<State>().Quest = null;
        return Success();
    }
}
