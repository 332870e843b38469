using System.Text.Json.Nodes;
using LocalServer;

namespace Client.Tests;

public sealed class SlotServerTests
{
    private const string ThreeGems = "gem seven bell gem bell clover gem orange melon orange horseshoe clover cherries melon bell";
    private const string FiveNothing = "seven bell orange cherries melon clover bell orange seven clover horseshoe melon orange cherries bell";

    [Theory]
    [InlineData("bell Z melon cherries bell horseshoe seven Z bell", "0 0 0 50 0")]
    [InlineData("cherries Z gem orange seven melon cherries Z gem", "0 0 0 0 0")]
    [InlineData("seven Z gem melon Z gem seven Z gem", "0 0 200 0 0")]
    [InlineData("gem orange gem gem melon gem gem cherries gem", "2 0 0 0 0")]
    [InlineData("orange Z seven bell orange bell seven Z orange", "0 0 0 12 0")]
    [InlineData("seven Z orange bell orange bell orange Z seven", "0 0 0 0 12")]
    public void EachLineOfThreeReelsCountsWhereItsSymbolsAreSeen(string names, string pays) =>
        Assert.Equal(pays, string.Join(' ', SlotMachine.Three.Judge(names.Split(' ')).Pays));

    [Fact]
    public void TheMachinesPayBackAboutWhatTheyTake()
    {
        foreach (var machine in new[] { SlotMachine.Three, SlotMachine.Five })
        {
            var random = new Random(1);
            var spins = Enumerable.Range(0, 100_000).Select(_ => machine.Spin(random)).ToList();
            var free = 1 - spins.Average(spin => spin.FreeGames);
            Assert.InRange(spins.Average(spin => spin.Pays.Sum()) / free, .91, .99);
            Assert.InRange(spins.Average(spin => spin.Pays.Any(pay => pay > 0) ? 1 : 0), .2, .3);
        }
    }

    [Fact]
    public async Task ASpinNeedsOnlyTheTokenAndPlaysTheMachineThatThisLoginHasInitialised()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        Assert.StartsWith("401", await Send(server, "nobody", "initThreeReelsSlot", "{}"));
        Assert.Equal(("spinThreeReelsSlot", 5002), Error(await Ask(server, token, "spinThreeReelsSlot", """{"tBt":100}""")));

        var start = await Ask(server, token, "initThreeReelsSlot", """{"sMId":1}""");
        Assert.Equal("initThreeReelsSlot 25000 2", $"{start.Key} {start.Value!["cBe"]} {start.Value["iTIx"]}");
        foreach (var (bet, error) in new[] { (150, Slots.InvalidBet), (-100, Slots.InvalidBet), (0, Slots.InvalidBet) })
            Assert.Equal(("spinThreeReelsSlot", error), Error(await Ask(server, token, "spinThreeReelsSlot", $$"""{"tBt":{{bet}}}""")));
        server.Backend.Get<Slots>().NextResult = "cherries Z seven orange cherries gem bell Z cherries";
        var spin = await Ask(server, token, "spinThreeReelsSlot", """{"tBt":200}""");
        Assert.Equal("26600 1800 [0,0,0,1800,0]", $"{spin.Value!["cBe"]} {spin.Value["tPt"]} {spin.Value["lPts"]!.ToJsonString()}");

        Assert.Equal("initFiveReelsSlot", (await Ask(server, token, "initThreeReelsSlot", """{"sMId":7}""")).Key);
        Assert.Equal(("spinFiveReelsSlot", Slots.InvalidBet), Error(await Ask(server, token, "spinThreeReelsSlot", """{"tBt":1}""")));
        server.Backend.Visit(1001, visit => visit.Player.Coins = 99);
        Assert.Equal(("spinFiveReelsSlot", Slots.TooFewCoins), Error(await Ask(server, token, "spinThreeReelsSlot", """{"tBt":100}""")));
        Assert.Equal(99, server.CoinsOf(1001));
    }

    [Fact]
    public async Task FreeGamesCostNothingAndArePlayedForTheBetThatWonThem()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        await Ask(server, token, "initThreeReelsSlot", """{"sMId":7}""");
        var trace = new List<string>();
        foreach (var (names, bet) in new[] { (ThreeGems, 100), (FiveNothing, 3200), ("bell bell bell " + FiveNothing[FiveNothing.IndexOf("cherries")..], 3200) })
        {
            server.Backend.Get<Slots>().NextResult = names;
            var answer = (await Ask(server, token, "spinThreeReelsSlot", $$"""{"tBt":{{bet}}}""")).Value!;
            trace.Add($"{answer["cBe"]} {answer["fSLt"]}/{answer["fSWn"]}");
        }
        Assert.Equal(["24900 10/10", "24900 9/10", "24900 8/10"], trace);
        var again = (await Ask(server, token, "initThreeReelsSlot", """{"sMId":7}""")).Value!;
        Assert.Equal("0 8", $"{again["iTIx"]} {again["fSAe"]}");
    }

    /// <summary>The lines and pays that players see are written by a script from the server's figures.</summary>
    [Fact]
    public void TheMachinesTemplatesAgreeWithTheServersTable()
    {
        var machines = Path.Combine(AppContext.BaseDirectory, "content", "hosted", "sideGamesAssets", "Slots3");
        string Read(int reels, string file) => File.ReadAllText(Path.Combine(machines, $"2_Slots{reels}_0_1.bundle", "templates", file));
        foreach (var (symbol, pays) in SlotMachine.Three.PayTable)
            Assert.Contains($"symbol=\"{symbol}\" pays=\"x{pays[0]}\"", Read(3, "pieces/PayTableOfThree.xml"));
        foreach (var (symbol, pays) in SlotMachine.Five.PayTable)
            Assert.Contains($"symbol=\"{symbol}\" three=\"{(pays[0] == 0 ? "-" : $"x{pays[0]}")}\" four=\"x{pays[1]}\" five=\"x{pays[2]}\"", Read(5, "pieces/PayTableOfFive.xml"));

        // A line pays on the server just where its template crosses five equal symbols.
        var lines = Read(5, "GamePrefab.xml").Split("<winLineSequense>").Skip(1).Select(text => text[..9].Split(' ')).ToList();
        Assert.Equal(20, lines.Count);
        foreach (var (index, rows) in lines.Index())
        {
            var names = Enumerable.Range(0, 15).Select(place => place % 3 == int.Parse(rows[place / 3]) ? "bell" : place % 2 == 0 ? "clover" : "gem").ToArray();
            Assert.Equal(50, SlotMachine.Five.Judge(names).Pays[index]);
        }
    }

    private static Task<string> Send(BareServer server, string token, string command, string body) => server.Send("POST", "/api/" + command, body, ("Auth-Token", token));

    private static async Task<KeyValuePair<string, JsonNode?>> Ask(BareServer server, string token, string command, string body) =>
        JsonNode.Parse((await Send(server, token, command, body))["200 ".Length..])!.AsObject().Single();

    private static (string, int) Error(KeyValuePair<string, JsonNode?> answer) => (answer.Key, (int)answer.Value!["eNr"]!);
}
