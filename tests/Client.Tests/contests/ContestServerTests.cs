using System.Text.Json.Nodes;
using LocalServer;

namespace Client.Tests;

public sealed class ContestServerTests
{
    private const int PlayerId = 1001;

    [Fact]
    public async Task FourWinsReachTheMoneyAllAnswersAgreeAndThePrizeIsPaidOnce()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann", Brand.Kavrels);
        async Task<JsonNode> Ask(string command, string body = "{}") => await server.Command(token, command, body);
        JsonArray Play(MatchOutcome outcome, int buyIn, string subVariant = "R") =>
            server.Backend.Visit(PlayerId, visit => visit.EndMatch(new(outcome, "G", buyIn) { SubVariant = subVariant }))["mLBs"]!.AsArray();
        static long OwnPoints(JsonArray boards) => boards[0]!["pLs"]!.AsArray().SingleOrDefault(row => (int)row!["uky"]! == PlayerId)?["pts"]!.GetValue<long>() ?? 0;

        Assert.Empty(Play(MatchOutcome.Won, 500));
        server.Backend.Visit(PlayerId, visit => visit.Player.Level = 10);
        Assert.Empty(Play(MatchOutcome.Won, 250));
        server.Clock.Advance(TimeSpan.FromMinutes(25));
        Assert.Equal(
            [0, 20_000, 32_500],
            [OwnPoints(Play(MatchOutcome.Lost, 5_000)), OwnPoints(Play(MatchOutcome.Won, 5_000, "W")), OwnPoints(Play(MatchOutcome.Lost, 5_000, "S"))]);
        Assert.Equal([1_000, 2_000, 3_000, 4_000], Enumerable.Range(0, 4).Select(_ => OwnPoints(Play(MatchOutcome.Won, 500))).ToList());

        await server.Restart();
        var listed = (await Ask("getContests"))["cOts"]!["oGg"]![0]!;
        var which = $$"""{"ctId":{{listed["ctId"]}},"ctIds":[{{listed["ctId"]}}]}""";
        var figures = (await Ask("getContestsDynamicData", which))["data"]![0]!;
        var rows = (await Ask("getContestsLeaderBoard", which))["pLs"]!.AsArray();
        var around = (await Ask("getContestsMiniLeaderBoard", which))["pLs"]!.AsArray();
        Assert.Equal($"{listed["rak"]} {listed["tPs"]} {listed["tPPl"]}", $"{figures["rak"]} {figures["tPs"]} {figures["pPl"]}");
        Assert.Equal(((int)listed["tPs"]!, PlayerId, PlayerId), (rows.Count, (int)rows[(int)listed["rak"]! - 1]!["uky"]!, (int)around[1]!["uky"]!));

        server.Clock.Advance(TimeSpan.FromSeconds((int)listed["tTs"]! + (int)listed["gTe"]! - 1));
        Assert.Empty(Play(MatchOutcome.Won, 500));
        Assert.Empty((await Ask("getContestsAwards"))["cAd"]!.AsArray());
        server.Clock.Advance(TimeSpan.FromSeconds(1));
        var prize = (long)(await Ask("getContestsAwards"))["cAd"]!.AsArray().Single()!["pre"]!;
        var coins = server.CoinsOf(PlayerId);
        Assert.Equal("S F", $"{(await Ask("claimContestPrize", which))["sts"]} {(await Ask("claimContestPrize", which))["sts"]}");
        Assert.Equal(coins + prize, server.CoinsOf(PlayerId));
    }

    [Fact]
    public async Task PlayersOfOneServerAreRankedTogetherAndEachPlaceIsPaidOnce()
    {
        await using var server = await BareServer.Start();
        server.Backend.Get<Contests>().Rivals = 0;
        string[] names = ["ann", "bob", "eve", "gone"];
        var tokens = names.Select(name => server.LogIn(name)).ToList();
        foreach (var (index, name) in names.Index())
        {
            var look = new JsonObject { ["avr"] = new JsonObject { ["n"] = name } };
            await server.Command(tokens[index], "updateUserInfo", look.ToJsonString());
            server.Backend.Visit(PlayerId + index, visit =>
            {
                visit.Player.Level = 10;
                visit.EndMatch(new(name is "bob" or "gone" ? MatchOutcome.Won : MatchOutcome.Lost, "G", 500));
            });
        }
        await server.Command(tokens[^1], "revokeUser");
        tokens.RemoveAt(3);
        var contest = (await server.Command(tokens[0], "getContests"))["cOts"]!["oGg"]![0]!;
        async Task<string> Rows(string token) => string.Join(' ', (await server.Command(token, "getContestsLeaderBoard", $$"""{"ctId":{{contest["ctId"]}}}"""))["pLs"]!.AsArray()
            .Select(row => $"{row!["rak"]}:{row["avr"]!["n"]}:{row["pts"]}"));

        Assert.All(tokens, token => Assert.Equal("1:bob:1000 2:ann:500 3:eve:500", Rows(token).Result));

        server.Clock.Advance(TimeSpan.FromSeconds((int)contest["tTs"]! + (int)contest["gTe"]!));
        Assert.Equal(["2 3150", "1 5250", "3 2100"], tokens.Select(token => server.Command(token, "getContestsAwards").Result["cAd"]!.AsArray().Single()!)
            .Select(prize => $"{prize["rak"]} {prize["pre"]}"));
    }

    [Fact]
    public async Task EveryColumnOfThePaytableSharesTheWholePoolAmongPlayersWhoAreThere()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        var ids = (await server.Command(token, "getContests"))["cOts"]!["oGg"]![0]!["pOTs"]!.ToJsonString();
        var table = (await server.Command(token, "getContestsPayTable", $$"""{"pOTs":{{ids}}}"""))["pOTs"]![0]!;
        static (int From, int To) Range(string text) => cardGames.comm.CardGamesModelParser.GetIntRangeFromString(text);
        var places = table["place"]!.AsArray().Select(place => Range((string)place!)).ToList();

        var covered = 0;
        foreach (var (players, shares) in table["num_pl"]!.AsObject())
        {
            Assert.Equal(covered + 1, Range(players).From);
            Assert.Equal(100, shares!.AsArray().Zip(places, (share, place) => (double)share! * (place.To - place.From + 1)).Sum());
            Assert.True(places[shares.AsArray().Count - 1].To <= Range(players).From);
            covered = Range(players).To;
        }
        Assert.Equal(int.MaxValue, covered);
    }
}
