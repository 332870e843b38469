/*
 * Answers the client's two slot machine commands: one names a machine and gets its bets, the other
 * plays a spin. The first stores the machine's number in the player's state, and a spin is refused
 * while that number is 0, as it is after each login. SlotMachine supplies the bets and the
 * results; the code here checks and takes the bet, counts free games and credits the win. A login
 * resets only the machine's number, so free games still open in the state can be played once their
 * machine is initialised again.
 */
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>The slot machines: each login plays the one that it has initialised last.</summary>
public sealed class Slots : Feature
{
    public const int MinLevel = 8;

    public const int InvalidBet = 900;
    public const int TooFewCoins = 1001;
    private const int ReLoginRequired = 5002;

    private const int FiveReelsId = 7;
    private const string MinLevelSetting = "MinCasinoLevel";

    /// <summary>The bet that is chosen at first lets the player spin this often.</summary>
    private const int FirstSpins = 50;

    private sealed class State
    {
        /// <summary>The number by which the client has named the machine; 0 before it has.</summary>
        public int Machine;
        public int FreeGamesLeft;
        public int FreeGamesWon;

        /// <summary>Free games are played for the bet that has won them.</summary>
        public int FreeBet;
    }

    [Switch("The names on the reels after the next spin, divided by blanks: three for each reel, from the left and from the top; Z in the middle stops between two symbols.")]
    public string NextResult { get; set; } = "";

    [Switch("The three-reel machine has a new version, which clients download at their next start.")]
    public bool HasNewVersion { get; set; }

    public override void Map(Commands commands)
    {
        // The answer is named after the machine, not the command: an "sMId" of 7 is answered as
        // "initFiveReelsSlot".
        commands.ByToken("initThreeReelsSlot", Initialise, (_, request) => $"init{MachineOf(request.Int("sMId")).Name}ReelsSlot");
        commands.ByToken("spinThreeReelsSlot", Spin, (player, _) => $"spin{MachineOf(player.Of<State>().Machine).Name}ReelsSlot");
    }

    public override void DefaultSettings(Brand brand, JsonObject settings)
    {
        settings[MinLevelSetting] = MinLevel;
        settings["Slot3MachineVersion"] = HasNewVersion ? 2 : 1;
    }

    /// <summary>The carousel's page is the only way to the machine.</summary>
    public override void AddMessages(Delivery delivery)
    {
        var visit = delivery.Visit;
        // A setting that is no number hides the page from everyone.
        if (int.TryParse(Get<Settings>().Text(visit.Brand, MinLevelSetting), out var level) && visit.Player.Level >= level)
            delivery.Add(new("slot-machine") { Location = "L1", Source = Promotions.Bundle("page-slots"), Action = ZoneAction.SlotMachine, Order = 9 });
    }

    public override void BeforeLogin(Visit visit, LoginDetails login) => visit.Player.Of<State>().Machine = 0;

    /// <summary>
    /// Every number but 7 means three reels, even the 0 of a login without a machine.
    /// </summary>
    private static SlotMachine MachineOf(int id) => id == FiveReelsId ? SlotMachine.Five : SlotMachine.Three;

    private static JsonObject Initialise(Visit visit, Request request)
    {
        var state = visit.Player.Of<State>();
        state.Machine = request.Int("sMId");
        var bets = MachineOf(state.Machine).Bets;
        // Bets ascend, so the count less one is the index of the highest affordable bet. With
        // 5,000 coins the limit is 100: of bets 50, 100 and 200 two fit, which gives index 1. If
        // none fits, the lowest is chosen.
        var affordable = bets.Count(bet => bet <= visit.Player.Coins / FirstSpins);
        var chosen = HasFreeGames(state) ? bets.Index().First(bet => bet.Item == state.FreeBet).Index : Math.Max(0, affordable - 1);
        return Success(
            ("cBe", visit.Player.Coins),
            ("iTIx", chosen),
            ("bLt", new JsonArray([.. bets])),
            ("pTMr", new JsonArray([.. bets.Select(bet => bet / bets[0])])),
            ("fSAe", HasFreeGames(state) ? state.FreeGamesLeft : 0),
            ("eNr", 0));
    }

    /// <summary>
    /// Free games wait, uncounted, while the other machine is played.
    /// </summary>
    private static bool HasFreeGames(State state) => state.Machine == FiveReelsId && state.FreeGamesLeft > 0;

    private JsonObject Spin(Visit visit, Request request)
    {
        var state = visit.Player.Of<State>();
        if (state.Machine == 0)
            return Failure(ReLoginRequired, "This login has not initialised a machine.");
        var machine = MachineOf(state.Machine);
        var bet = request.Int("tBt");
        if (!machine.Bets.Contains(bet))
            return Failure(InvalidBet, $"A bet of {bet} is none of the machine's.");
        if (HasFreeGames(state))
        {
            // Replaces the requested bet, which still had to be a valid one.
            bet = state.FreeBet;
            state.FreeGamesLeft--;
        }
        else
        {
            if (!visit.TryPay(bet))
                return Failure(TooFewCoins, $"The player has {visit.Player.Coins} coins and bets {bet}.");
            // A paid spin on five reels begins a new count of free games won; three reels leave it
            // alone.
            state.FreeGamesWon = state.Machine == FiveReelsId ? 0 : state.FreeGamesWon;
        }

        var result = NextResultOf(machine) ?? machine.Spin(visit.Random);
        if (result.FreeGames > 0)
        {
            // Added, because a free game can win more: with 3 left, playing one that brings 10
            // leaves 12.
            state.FreeGamesLeft += result.FreeGames;
            state.FreeGamesWon += result.FreeGames;
            state.FreeBet = bet;
        }
        // Each line is rounded down before the sum, so the total matches the lines sent: two lines
        // of 0.5 at a bet of 25 pay 12 each, 24 together.
        var pays = result.Pays.Select(times => (int)(times * bet)).ToArray();
        visit.Give(new() { Coins = pays.Sum() });
        // Asks for the machine and not for HasFreeGames, so that the last free game still reports
        // the total won.
        var hasFreeGames = state.Machine == FiveReelsId;
        return Success(
            ("cBe", visit.Player.Coins),
            ("tPt", pays.Sum()),
            ("sRt", new JsonArray([.. result.Names])),
            ("lPts", new JsonArray([.. pays])),
            ("fSLt", hasFreeGames ? state.FreeGamesLeft : 0),
            ("fSWn", hasFreeGames ? state.FreeGamesWon : 0),
            ("eNr", 0));
    }

    /// <summary>A chosen result waits for a machine with as many reels.</summary>
    private SlotResult? NextResultOf(SlotMachine machine)
    {
        var names = NextResult.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (names.Length != machine.NameCount)
            return null;
        // Cleared so that it serves a single spin.
        NextResult = "";
        return machine.Judge(names);
    }
}
