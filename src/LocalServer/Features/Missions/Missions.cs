using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>
/// Counts matches and purchases for each player's daily mission and his ad-hoc ones. A daily challenge's prize and an ad-hoc
/// mission's own prize are claimed; the prize of an ad-hoc challenge is paid as it is reached.
/// </summary>
public sealed partial class Missions : Feature
{
    public const int AdHocLevel = 5;

    private const int FirstId = 1_000;
    private const int MissionIsOver = 500;
    private const int OtherDaysKept = 7;

    private sealed class State
    {
        /// <summary>At most one of each kind.</summary>
        public List<PlayerMission> Missions = [];

        /// <summary>The daily missions before the present one. When the machine's clock was wrong and is put right, one of them goes on.</summary>
        public List<PlayerMission> OtherDays = [];

        /// <summary>The prizes of finished missions, by their ids. They outlast their missions.</summary>
        public Dictionary<int, WaitingPrize> Waiting = [];

        /// <summary>
        /// The prizes of daily challenges that were done, but not collected before the next day's mission began, and those that a purchase has won
        /// after its mission's end. The next login brings them.
        /// </summary>
        public Reward LeftBehind = new();

        /// <summary>The challenge that the latest purchase has counted for, by its mission's id. That answer may have to be written again.</summary>
        public Dictionary<int, int> Bought = [];
    }

    private sealed record WaitingPrize(MissionKind Kind, Reward Prize, long Winnings);

    /// <summary>Ids are unique among all players, because a device keeps what has been seen of a mission by its id alone.</summary>
    private sealed class Ids
    {
        public int Last = FirstId;
    }

    [Switch("The next login begins a new mission of this kind, whatever the player's level; null for none.")]
    public MissionKind? Next { get; set; }

    [Switch("The missions of the next login end a minute after it.")]
    public bool EndInAMinute { get; set; }

    [Switch("New ad-hoc missions have this many challenges, from 1 to 5.")]
    public int Stages
    {
        get;
        set => field = value is >= 1 and <= MissionPlans.MostStages ? value : throw new ArgumentException($"A mission can't have {value} stages. Give 1 to 5.");
    } = 3;

    [Switch("New ad-hoc missions promise additional coins, with their last challenge and as a whole.")]
    public bool PromiseAdditionalCoins { get; set; }

    [Switch("Every claim of a challenge's or a mission's prize is refused.")]
    public bool RefuseClaims { get; set; }

    [Switch("At the next login a prize of 1,000 coins waits, as if the player had finished a mission with the id 1.")]
    public bool LeavePrize { get; set; }

    public override void Map(Commands commands)
    {
        commands.Plain("getChallenges", Tell);
        commands.Plain("swapChallenge", Tell);
        commands.Plain("cheatMission", Cheat);
        commands.Signed("claimChallengePrize", (visit, request) => ClaimChallenges(visit, request, order => order == request.Int("oId")));
        commands.Signed("claimChallengesPrizes", (visit, request) => ClaimChallenges(visit, request, _ => true));
        commands.Signed("claimMissionPrize", ClaimMission);
    }

    public override void AtFirstLogin(Visit visit)
    {
        if (visit.Player.IsSample)
            Today(visit).Challenges[0].Progress = 2;
    }

    public override void BeforeLogin(Visit visit, LoginDetails login)
    {
        // A new day's mission leaves the last one's prizes behind.
        Today(visit);
        var state = visit.Player.Of<State>();
        Presents.Keep(visit, state.LeftBehind);
        state.LeftBehind = new();
    }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        if (Next is { } kind)
            Begin(visit, kind);
        Renew(visit, MissionKind.PlayOnly);
        // Only those who have bought something before are asked to buy more.
        if (visit.Player.Of<Purchases.State>().Count > 0)
            Renew(visit, MissionKind.PurchaseOnly);
        if (EndInAMinute)
            Running(visit).ForEach(mission => mission.Ends = visit.Now.AddMinutes(1));
        if (LeavePrize)
            visit.Player.Of<State>().Waiting[1] = new(MissionKind.PlayOnly, new() { Coins = 1_000 }, Winnings: 0);
        Next = null;
        EndInAMinute = LeavePrize = false;
        Describe(visit, answer);
    }

    /// <summary>Begins no mission: a client whose day has turned at a table asks for the new one in the lobby.</summary>
    public override void DuringMatch(Visit visit, TableOffer table, JsonObject data) =>
        data["mCs"] = new JsonArray([.. visit.Player.Of<State>().Missions.Where(mission => visit.Now < mission.Ends).Select(mission => new JsonObject
        {
            ["id"] = mission.Id,
            ["mTe"] = (int)mission.Kind,
            ["iCe"] = IsOpen(mission, visit, visit.Player.Level) && mission.Active?.CountsAt(table.BuyIn, table.TopMultiplier) == true ? 1 : 0,
        })]);

    public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData)
    {
        var changes = new JsonArray();
        var levelBefore = visit.Player.Level - (match.BringsLevel ? 1 : 0);
        // A mission that begins only now is not counted: the client doesn't know it yet.
        foreach (var mission in visit.Player.Of<State>().Missions.Where(mission => visit.Now < mission.Ends && IsOpen(mission, visit, levelBefore)))
        {
            if (mission.Active is not { } challenge || !challenge.CountsAt(match.BuyIn, match.TopMultiplier))
                continue;
            challenge.Count(match, visit.Brand);
            PayIfDone(visit, mission, challenge);
            changes.Add(Report(visit, mission, challenge));
        }
        if (changes.Count > 0)
            endData["chs"] = changes;
    }

    public override void AfterPurchase(Visit visit, Package package)
    {
        var state = visit.Player.Of<State>();
        state.Bought = [];
        foreach (var mission in state.Missions.Where(mission => (package.Ordered ?? visit.Now) < mission.Ends))
        {
            if (mission.Active is not { IsPurchase: true } challenge)
                continue;
            challenge.Progress++;
            if (visit.Now < mission.Ends)
            {
                PayIfDone(visit, mission, challenge);
                state.Bought[mission.Id] = mission.OrderOf(challenge);
            }
            else if (challenge.IsDone)
            {
                // The mission has ended during the payment, and the client has forgotten it.
                challenge.IsPaid = true;
                state.LeftBehind += PlayerMission.PayoutOf(challenge).Goods;
                KeepPrizeIfDone(visit, mission);
            }
        }
    }

    public override void DescribePurchase(Visit visit, Package package, JsonObject answer)
    {
        var state = visit.Player.Of<State>();
        var changed = state.Missions.Where(mission => state.Bought.ContainsKey(mission.Id));
        answer["chs"] = new JsonArray([.. changed.SelectMany(mission => ChangedChallenges(mission).Select(challenge => Report(visit, mission, challenge)))]);

        // Earlier purchases count for the next challenge too, and clients know no progress of one that was locked.
        IEnumerable<PlayerChallenge> ChangedChallenges(PlayerMission mission)
        {
            var bought = mission.Challenges[state.Bought[mission.Id] - 1];
            return bought.IsDone && mission.Active is { } opened ? [bought, opened] : [bought];
        }
    }

    /// <summary>Returns the missions that have not ended, the daily one first. Don't keep them beyond the visit.</summary>
    public List<PlayerMission> Running(Visit visit) =>
        [Today(visit), .. visit.Player.Of<State>().Missions.Where(mission => !mission.IsDaily && visit.Now < mission.Ends)];

    private static PlayerMission? Find(Visit visit, MissionKind kind) => visit.Player.Of<State>().Missions.Find(mission => mission.Kind == kind && visit.Now < mission.Ends);

    private static void PayIfDone(Visit visit, PlayerMission mission, PlayerChallenge challenge)
    {
        if (mission.IsDaily || !challenge.IsDone || challenge.IsPaid)
            return;
        Pay(visit, challenge);
        KeepPrizeIfDone(visit, mission);
    }

    private static void KeepPrizeIfDone(Visit visit, PlayerMission mission)
    {
        if (mission.Active == null)
            visit.Player.Of<State>().Waiting[mission.Id] = new(mission.Kind, mission.Prize, mission.Challenges.Sum(each => each.Winnings));
    }

    private static void Pay(Visit visit, PlayerChallenge challenge)
    {
        challenge.IsPaid = true;
        visit.Give(PlayerMission.PayoutOf(challenge).Goods);
    }

    /// <summary>With the two purchase kinds the client adds a challenge's coins itself, so the balance in this answer must lack them.</summary>
    private static JsonObject Report(Visit visit, PlayerMission mission, PlayerChallenge challenge)
    {
        if (challenge.IsPaid && mission.Kind is MissionKind.PurchaseOnly or MissionKind.PurchaseAndPlay)
            visit.CoinsThatClientAdds += PlayerMission.PayoutOf(challenge).Goods.Coins;
        return mission.DescribeChange(challenge);
    }

    private bool IsOpen(PlayerMission mission, Visit visit, int level) =>
        !mission.IsDaily || !int.TryParse(Get<Settings>().Text(visit.Brand, "MinDailyMissionsLevel"), out var lowest) || level >= lowest;

    private PlayerMission Today(Visit visit)
    {
        var state = visit.Player.Of<State>();
        if (state.Missions.Find(IsToday) is { } running)
            return running;
        if (state.OtherDays.Find(IsToday) is not { } today)
            return Begin(visit, MissionKind.Daily);
        Put(today, state);
        return today;

        bool IsToday(PlayerMission mission) => mission.IsDaily && visit.Now.SecondsUntil(mission.Ends, atMost: TimeSpan.FromDays(1)) > 0;
    }

    private static bool IsDue(Visit visit, MissionKind kind) => visit.Player.Level >= AdHocLevel && Find(visit, kind) == null;

    private void Renew(Visit visit, MissionKind kind)
    {
        if (IsDue(visit, kind))
            Begin(visit, kind);
    }

    private PlayerMission Begin(Visit visit, MissionKind kind)
    {
        var mission = kind == MissionKind.Daily ? MissionPlans.Daily(visit) : MissionPlans.AdHoc(visit, kind, Stages, PromiseAdditionalCoins);
        mission.Id = ++Shared<Ids>().Last;
        mission.Began = visit.Now;
        Put(mission, visit.Player.Of<State>());
        return mission;
    }

    /// <summary>Puts the mission in the place of the present one of its kind.</summary>
    private static void Put(PlayerMission mission, State state)
    {
        if (mission.IsDaily && state.Missions.Find(other => other.IsDaily) is { } otherDay)
        {
            foreach (var challenge in otherDay.Uncollected.ToList())
            {
                challenge.IsPaid = true;
                state.LeftBehind += PlayerMission.PayoutOf(challenge).Goods;
            }
            state.OtherDays = [.. state.OtherDays.Append(otherDay).Except([mission]).TakeLast(OtherDaysKept)];
        }
        state.Missions.RemoveAll(other => other.Kind == mission.Kind);
        state.Missions.Add(mission);
    }

    private JsonObject Tell(Visit visit, Request request) => Describe(visit, Success());

    private JsonObject Describe(Visit visit, JsonObject answer)
    {
        var missions = Running(visit);
        var prizes = visit.Player.Of<State>().Waiting;
        answer["msns"] = new JsonArray([.. missions.Select(mission => mission.Describe(visit))]);
        answer["mAGs"] = new JsonArray([.. prizes.Select(prize => new JsonObject
        {
            ["mId"] = prize.Key,
            ["mTe"] = (int)prize.Value.Kind,
            ["gLt"] = prize.Value.Prize.Describe(),
        })]);
        answer["nMDe"] = missions[0].Ends.ToUnixTimeSeconds();
        answer["nMDIl"] = visit.Now.SecondsUntil(missions[0].Ends);
        return answer;
    }

    private JsonObject ClaimChallenges(Visit visit, Request request, Func<int, bool> isClaimed)
    {
        // A click in the day's last moment still counts, as long as the next day's mission has not taken this one's place.
        if (RefuseClaims || visit.Player.Of<State>().Missions.Find(mission => mission.Id == request.Int("mId")) is not { } mission)
            return NothingToClaim();
        var claimed = mission.Uncollected.Where(challenge => isClaimed(mission.OrderOf(challenge))).ToList();
        if (claimed.Count == 0)
            return NothingToClaim();
        claimed.ForEach(challenge => Pay(visit, challenge));
        var prizes = claimed.Select(challenge => new JsonObject { ["oId"] = mission.OrderOf(challenge), ["rGs"] = PlayerMission.PayoutOf(challenge).Describe() });
        return Success(("cBe", visit.Player.Coins), ("cPs", new JsonArray([.. prizes])));
    }

    private JsonObject ClaimMission(Visit visit, Request request)
    {
        var state = visit.Player.Of<State>();
        var id = request.Int("mId");
        if (RefuseClaims || !state.Waiting.Remove(id, out var waiting))
            return NothingToClaim();
        state.Missions.Find(mission => mission.Id == id)?.IsPaid = true;
        var payout = new Payout(waiting.Prize, waiting.Winnings);
        visit.Give(payout.Goods);
        return Success(("cBe", visit.Player.Coins), ("rGs", payout.Describe()));
    }

    /// <summary>Sets a challenge's progress, and finishes those before it. What has been paid stays done, so that nothing is paid twice.</summary>
    private JsonObject Cheat(Visit visit, Request request)
    {
        if (!Backend.IsTestMode)
            return Failure(NotAllowed, "Missions can be set only in test mode.");
        var (id, order) = (request.Int("mId"), request.Int("oId"));
        var found = Running(visit).Find(mission => mission.Id == id);
        if (found == null && id > FirstId && id <= Shared<Ids>().Last)
            return Failure(MissionIsOver, $"The mission {id} has ended.");
        if (found is not { } mission || order < 1 || order > mission.Challenges.Count)
            return Failure(NotThere, $"The player has no mission {request.Text("mId")} with a challenge {order}.");
        foreach (var challenge in mission.Challenges.Take(order).Where(challenge => !challenge.IsPaid))
        {
            challenge.Progress = mission.OrderOf(challenge) == order ? Math.Clamp(request.Int("cPs"), 0, challenge.Goal) : challenge.Goal;
            PayIfDone(visit, mission, challenge);
        }
        return Success();
    }
}
