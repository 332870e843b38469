using System.Text.Json.Nodes;
using common;
using common.utils;
using LocalServer;

namespace Client.Tests;

public sealed class BonusServerTests
{
    [Fact]
    public async Task TheRowOfDaysGrowsEndsOnItsLastDayAndStartsAnewAfterAGap()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        server.Backend.Get<TimedBonuses>().WinningLine = 9;
        var paid = new List<long>();
        foreach (var days in new[] { 0, 0, 1, 1, 1, 1, 1, 1, 2, 1 })
        {
            server.Clock.Advance(TimeSpan.FromDays(days));
            var award = (await server.Command(token, "claimBonus", """{"bTe":12}""")).Member("bAd");
            paid.Add(award == null ? 0 : award.Long("cGs") - 50_000);
        }
        Assert.Equal([1_000, 0, 2_000, 3_000, 5_000, 7_500, 10_000, 10_000, 1_000, 2_000], paid);
    }

    /// <summary>The clock begins at noon, and the client shows the second day's amount since the first claim.</summary>
    [Fact]
    public async Task WhoeverHasTheDailyBonusOpenAtMidnightGetsTheAmountThatHeSees()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        server.Backend.Get<TimedBonuses>().WinningLine = 9;
        async Task<long> Claim() => (await server.Command(token, "claimBonus", """{"bTe":12}""")).Member("bAd").Long("cGs") - 50_000;
        Assert.Equal(1_000, await Claim());
        server.Clock.Advance(TimeSpan.FromHours(36.1));
        Assert.Equal(2_000, await Claim());

        // A login in between has shown the first day's.
        server.Clock.Advance(TimeSpan.FromHours(48));
        token = server.LogIn("ann");
        Assert.Equal(1_000, await Claim());
    }

    [Fact]
    public async Task AfterAClockThatWasAheadTheNextBonusesComeAsSoonAsEver()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        async Task<string> Claim() => string.Concat(
            (await server.Command(token, "claimBonus", """{"bTe":1}""")).Text("sts"),
            (await server.Command(token, "claimBonus", """{"bTe":12}""")).Text("sts"));
        void MoveClock(int hours) => server.Backend.Get<Bonuses>().MoveClock(new(Player: 1001, hours));
        MoveClock(240);
        Assert.Equal("SS", await Claim());
        MoveClock(-240);
        token = server.LogIn("ann");
        Assert.Equal("FS", await Claim());
        server.Clock.Advance(TimeSpan.FromHours(1));
        Assert.Equal("SF", await Claim());
        server.Clock.Advance(TimeSpan.FromHours(23));
        Assert.Equal("SS", await Claim());
    }

    [Fact]
    public async Task NothingIsPaidThatWasNotEarnedOrOfferedAndNothingTwice()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        (string Command, string Body, long Coins)[] claims =
        [
            ("claimBonus", """{"bTe":4}""", 0),
            ("claimBonus", """{"bTe":10}""", 0),
            ("claimBonus", """{"bTe":19}""", 0),
            ("claimBonus", """{"bTe":5}""", 0),
            ("claimBonus", """{"bTe":5,"bTn":"Welcome"}""", 5_000),
            ("claimBonus", """{"bTe":5,"bTn":"WELCOME "}""", 0),
            ("claimDynamicBonus", """{"aVe":7}""", 0),
            ("claimDynamicBonus", """{"aVe":{"vae":"lobby-video"}}""", 0),
            ("claimDynamicBonus", """{"aVe":{"vae":"sample-gift-1"}}""", 0),
            ("claimDynamicBonus", """{"aVe":{"vae":"welcome-gift"}}""", 2_000),
            ("claimDynamicBonus", """{"aVe":{"vae":"welcome-gift"}}""", 0),
        ];
        foreach (var (command, body, coins) in claims)
        {
            var before = server.CoinsOf(1001);
            var answer = await server.Command(token, command, body);
            Assert.Equal((body, coins, coins > 0 ? "S" : "F"), (body, server.CoinsOf(1001) - before, answer.Text("sts")));
        }
    }

    [Fact]
    public async Task ANumberedClaimIsAnsweredAgainAsOfTodayAlsoAfterARestart()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        async Task<string> Claim(string number)
        {
            var answer = await server.Command(token, "claimBonus" + number, """{"bTe":1}""");
            return $"{answer.Text("sts")} {answer.Long("cBe")} {answer.Member("bAd").Long("cGs")} {answer.Member("bAd").Long("nSIl")}";
        }
        Assert.Equal("S 30000 5000 3600", await Claim("?claim=7"));
        server.Clock.Advance(TimeSpan.FromMinutes(20));
        await server.Restart();
        server.Backend.Visit(1001, visit => visit.Player.Coins += 1);
        Assert.Equal("S 30001 5000 2400", await Claim("?claim=7&retry=1"));
        Assert.Equal(["F 0 0 0", "F 0 0 0"], [await Claim("?claim=8"), await Claim("")]);
        server.Clock.Advance(TimeSpan.FromMinutes(40));
        Assert.Equal(["S 30001 5000 0", "S 35001 5000 3600"], [await Claim("?claim=7"), await Claim("?claim=8")]);
    }

    [Fact]
    public async Task EveryOfferedTableCanBeFetchedAndSuitsThePlayersBrandAndLevel()
    {
        await using var server = await BareServer.Start();
        Assert.Distinct(Rooms.Tables.Concat(SpecialTables.All).Concat(TestTables.All).Select(table => table.Id));
        server.LogIn("ann");
        var token = server.LogIn("bob");
        foreach (var brand in Enum.GetValues<Brand>())
        {
            foreach (var (level, locations) in new[] { (1, "L1"), (5, "JKR1 L1"), (7, "F6 JKR1 L1 M1"), (20, "F2 F6 JKR1 L1 M1") })
            {
                server.Backend.Visit(1001, visit => visit.Player.Level = level);
                var login = server.Backend.Get<Accounts>().LogIn("ann", brand);
                var zones = JsonNode.Parse(login["ims"]!["iZMp"]!.ToJsonString())!.AsObject().Select(zone => zone.Value).ToList();
                Assert.Equal(locations, string.Join(' ', zones.Select(zone => zone.Text("lon")).Intersect(["F2", "F6", "JKR1", "L1", "M1"]).Order()));
                foreach (var table in zones.Where(zone => zone.Text("tId") == "OT").SelectMany(zone => zone.Member("dCt").Array("cot")))
                {
                    var fetched = await server.Command(token, "getTable", $$"""{"gTId":"{{table.Text("tId")}}"}""");
                    Assert.Equal((table.Text("gVt"), brand.Game(), true), (fetched.Text("gVt"), fetched.Text("gId"), fetched.Int("mLl") <= level));
                }
            }
        }
    }
}
