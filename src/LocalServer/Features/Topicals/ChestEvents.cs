using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>
/// A timed event of its own kind: what brings points in the others brings keys here. Keys open a chest, and the server chooses the next
/// one. Each chest holds hearts, which lead to further prizes. Players get it only by a switch, in place of the usual event.
/// </summary>
public sealed class ChestEvents : Feature
{
    private const string ArtFolder = "ChestEvents";

    /// <summary>The kinds of chests, from plain to precious.</summary>
    /// <param name="Keys">What it takes to open one.</param>
    /// <param name="Hearts">What comes with its prize.</param>
    /// <param name="Chance">In percent.</param>
    private sealed record Kind(int Keys, int Hearts, int Chance);

    private static readonly Kind[] kinds = [new(10, 20, 35), new(15, 30, 30), new(20, 50, 20), new(30, 80, 10), new(40, 150, 5)];

    /// <summary>The hearts of each checkpoint.</summary>
    private static readonly int[] checkpoints = [100, 300, 600];

    private sealed class State
    {
        /// <summary>The turn to which all this belongs; 0 for a player who never had this kind of event.</summary>
        public int Turn;
        public long Keys;
        public long Hearts;

        /// <summary>The current chest's kind, from 1.</summary>
        public int Chest = 1;

        /// <summary>The first chest is free.</summary>
        public bool IsFirst = true;
        public HashSet<int> Collected = [];
    }

    [Switch("The kind of the chest that follows the next one to be opened, from 1 to 5; null for chance.")]
    public int? NextChest
    {
        get;
        set => field = value is null or >= 1 and <= 5 ? value : throw new ArgumentException($"There is no chest of kind {value}. Give 1 to 5.");
    }

    [Switch("The player with this id gets a new event of chests, in place of his quest or event. Only the gallery shows it.")]
    public void Begin(int playerId) => Backend.Visit(playerId, visit =>
    {
        var turn = Get<Turns>().Begin(visit, TurnKind.TimedEvent);
        visit.Player.Of<State>().Turn = turn.Number;
        Restart(visit);
    });

    /// <summary>Gives a player keys and hearts, for tests and the gallery.</summary>
    public void Give(int playerId, int keys, int hearts) => Backend.Visit(playerId, visit =>
    {
        if (Find(visit) is not { } state)
            throw new ArgumentException($"Player {playerId} has no event of chests. Begin one first.");
        state.Keys += keys;
        state.Hearts += hearts;
    });

    /// <summary>For testers: begins the running event anew.</summary>
    /// <returns>False if the player has none of this kind.</returns>
    public bool Restart(Visit visit)
    {
        if (Find(visit) is not { } state)
            return false;
        state.Keys = state.Hearts = 0;
        state.Chest = 1;
        state.IsFirst = true;
        state.Collected = [];
        return true;
    }

    /// <summary>For testers.</summary>
    /// <returns>False if the player has no event of this kind.</returns>
    public bool ChangeKeys(Visit visit, Func<long, long> change)
    {
        if (Find(visit) is not { } state)
            return false;
        state.Keys = Math.Max(0, change(state.Keys));
        return true;
    }

    /// <summary>The client reads its keys with the event, so no message tells of them.</summary>
    public override IEnumerable<SocketMessage> AtMoment(Visit visit, TableMoment moment)
    {
        if (Find(visit) is { } state && moment.Kind != MomentKind.Return
            && EventFilter.For(visit.Brand).FirstOrDefault(filter => filter.Fits(moment.Table)) is { } filter)
            state.Keys += moment.Count * filter.PointsFor(moment.Kind);
        return [];
    }

    /// <summary>Returns the running event with the player's progress; null if he has none of this kind.</summary>
    public JsonObject? Describe(Visit visit)
    {
        if (Find(visit) is not { } state)
            return null;
        var answer = DescribeProgress(visit, state);
        answer["tId"] = state.Turn;
        answer["eDe"] = Get<Turns>().Running(visit)!.EndsAt.ToUnixTimeSeconds();
        answer["tTBPh"] = new EventTheme("orchard").Felt;
        answer["lBPh"] = $"{ArtFolder}/lounge.bundle";
        answer["cVDa"] = new JsonArray([.. kinds.Select((_, index) => new JsonObject
        {
            ["cId"] = index + 1,
            ["cAId"] = index + 1,
            ["cBPh"] = $"{ArtFolder}/chest-{index + 1}.svg",
            ["cGVw"] = $"{ArtFolder}/chest-{index + 1}.bundle",
        })]);
        answer["cADa"] = new JsonArray([.. kinds.Select((_, index) => new JsonObject { ["cId"] = index + 1, ["gLt"] = PrizeOf(visit.Player, index + 1).Describe() })]);
        answer["dFr"] = new JsonArray([.. EventFilter.For(visit.Brand).Select(filter => filter.Describe())]);
        return answer;
    }

    /// <summary>Opens the current chest. The answer has its prize and the next chest.</summary>
    public JsonObject OpenChest(Visit visit)
    {
        if (Find(visit) is not { } state || state.Keys < KeysFor(state))
            return NothingToClaim();
        var prize = PrizeOf(visit.Player, state.Chest);
        visit.Give(prize);
        state.Keys -= KeysFor(state);
        state.Hearts += kinds[state.Chest - 1].Hearts;
        state.Chest = NextChest ?? Draw(visit.Random);
        state.IsFirst = false;
        NextChest = null;
        return SuccessWith(DescribeProgress(visit, state), ("sPs", prize.Describe()), ("cBe", visit.Player.Coins));
    }

    /// <summary>Pays the prize of a checkpoint on the bar of hearts, once.</summary>
    public JsonObject CollectCheckpoint(Visit visit, Request request)
    {
        var id = request.Int("cOId");
        if (Find(visit) is not { } state || id < 1 || id > checkpoints.Length || state.Hearts < checkpoints[id - 1] || !state.Collected.Add(id))
            return NothingToClaim();
        var prize = PrizeOfCheckpoint(visit.Player, id);
        visit.Give(prize);
        return Success(("gLt", prize.Describe()), ("cBe", visit.Player.Coins), ("tPCs", DescribeCheckpoints(visit.Player, state)));
    }

    private State? Find(Visit visit)
    {
        var state = visit.Player.Of<State>();
        return Get<Turns>().Running(visit) is { Kind: TurnKind.TimedEvent } turn && turn.Number == state.Turn ? state : null;
    }

    private static int KeysFor(State state) => state.IsFirst ? 0 : kinds[state.Chest - 1].Keys;

    private static int Draw(Random random)
    {
        var percent = random.Next(100);
        var kind = 0;
        for (; percent >= kinds[kind].Chance; kind++)
            percent -= kinds[kind].Chance;
        return kind + 1;
    }

    /// <summary>From half a buy-in to ten, with packs from the second kind on and vouchers with the best two.</summary>
    private static Reward PrizeOf(Player player, int kind)
    {
        var buyIn = Rooms.Of(player).CheapestBuyIn;
        double[] buyIns = [.5, 1, 2, 4, 10];
        return new()
        {
            Coins = (long)(buyIn * buyIns[kind - 1]),
            Packs = kind == 1 ? [] : [new(Count: 1, Rarity: kind)],
            Vouchers = kind < 4 ? [] : [new(Count: kind - 3, buyIn)],
        };
    }

    private static Reward PrizeOfCheckpoint(Player player, int id) => id switch
    {
        1 => new() { Coins = 2 * Rooms.Of(player).CheapestBuyIn },
        2 => new() { Packs = [new(Count: 1, Rarity: 3)] },
        _ => new() { Coins = 10 * Rooms.Of(player).CheapestBuyIn },
    };

    private static JsonObject DescribeProgress(Visit visit, State state) => new()
    {
        ["iBe"] = state.Keys,
        ["sTd"] = KeysFor(state),
        ["sAId"] = state.Chest,
        ["cGTs"] = PrizeOf(visit.Player, state.Chest).Describe(),
        ["pBe"] = state.Hearts,
        ["tPCs"] = DescribeCheckpoints(visit.Player, state),
    };

    private static JsonArray DescribeCheckpoints(Player player, State state) => [.. checkpoints.Select((hearts, index) => new JsonObject
    {
        ["cOId"] = index + 1,
        ["tHd"] = hearts,
        ["cSTs"] = state.Collected.Contains(index + 1) ? "A" : state.Hearts >= hearts ? "C" : "I",
        ["gLt"] = PrizeOfCheckpoint(player, index + 1).Describe(),
    })];
}
