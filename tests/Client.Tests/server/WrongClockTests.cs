using System.Globalization;
using System.Text.Json.Nodes;
using common.utils;
using LocalServer;

namespace Client.Tests;

/// <summary>
/// A machine's clock can be wrong for one start: its battery was empty, or another system on the machine keeps other hours.
/// Once it is right again, the player has at least what he would have without that start.
/// </summary>
public sealed class WrongClockTests
{
    private const int Day = 24;
    private const int Year = 365 * Day;
    private const int Ann = 1001;

    /// <param name="time">Of the right starts. A day of bonuses begins at 0:00, one of missions at 8:00, and a season on February 6th at 8:00.</param>
    /// <param name="hoursOff">The wrong clocks, one after another.</param>
    [Theory]
    [InlineData("2040-02-01 01:00", -2)]
    [InlineData("2040-02-01 23:00", 2)]
    [InlineData("2040-02-06 09:00", -2)]
    [InlineData("2040-02-06 07:00", 2)]
    [InlineData("2040-02-06 09:00", -Day)]
    [InlineData("2040-02-06 07:00", Day)]
    [InlineData("2040-02-01 12:00", -Year)]
    [InlineData("2040-02-01 12:00", Year)]
    [InlineData("2040-02-06 07:00", -2, -Day, -Year, 2, Day, Year)]
    public async Task AStartWithAWrongClockTakesNothingFromAlbumMissionAndBonuses(string time, params int[] hoursOff)
    {
        await using var server = await BareServer.Start();
        await using var other = await BareServer.Start();
        var start = DateTimeOffset.Parse(time, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal);
        // The wrong clock comes on the evening before, between two starts of a day, and before a day's only one.
        foreach (var (day, wrongDay) in new (int, int?)[] { (-2, null), (-1, null), (0, null), (1, 0), (1, 1), (2, 2), (3, null) })
        {
            if (wrongDay is { } from)
            {
                foreach (var hours in hoursOff)
                    await Play(server, start.AddDays(from).AddHours(hours));
            }
            var has = await Play(server, start.AddDays(day));
            var should = await Play(other, start.AddDays(day));
            Assert.Equal("", string.Join(", ", should.Where(figure => has[figure.Key] < figure.Value).Select(figure => $"day {day}: {figure.Key} {has[figure.Key]}, not {figure.Value}")));
            foreach (var played in new[] { server, other })
                Advance(played);
        }
    }

    [Fact]
    public async Task AGiftThatWasOpenedWhileTheClockWasAheadKeepsNobodyWaiting()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn(SamplePlayer.Device);
        server.Backend.Get<Albums>().Change(Ann, (_, album) => album.Gifts.Kavrels = 3 * AlbumGifts.Price);
        var answers = "";
        foreach (var hours in new[] { Day, -Day, 0 })
        {
            server.Clock.AdjustTime(server.Clock.GetUtcNow().AddHours(hours));
            answers += (await server.Command(token, "collectibles/openGift")).Text("sts");
        }
        Assert.Equal("SSF", answers);
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(-1_800)]
    public async Task AClockThatIsSetBackBringsTheHourlyBonusAfterAnHourAndNotAtOnce(int seconds)
    {
        await using var server = await BareServer.Start();
        var answers = "";
        foreach (var passed in new[] { 0, seconds, 3_599, 1 })
        {
            server.Clock.AdjustTime(server.Clock.GetUtcNow().AddSeconds(passed));
            answers += (await server.Command(server.LogIn("ann"), "claimBonus", """{"bTe":1}""")).Text("sts");
        }
        Assert.Equal("SFFS", answers);
    }

    [Fact]
    public async Task TwoSystemsThatDisagreeAboutTheHourBringADaysBonusOnce()
    {
        await using var server = await BareServer.Start();
        var start = server.Clock.GetUtcNow().Date;
        var answers = "";
        foreach (var hour in new[] { 1, Day + 1, -4 + Day, Day + 2, -3 + Day, Day + 3 })
        {
            server.Clock.AdjustTime(start.AddHours(hour));
            answers += (await server.Command(server.LogIn("ann"), "claimBonus", """{"bTe":12}""")).Text("sts");
        }
        Assert.Equal("SSFFFF", answers);
    }

    /// <summary>Starts a game: asks for what it asks for, and claims the daily bonus.</summary>
    /// <returns>What the player has. More is better.</returns>
    private static async Task<Dictionary<string, long>> Play(BareServer server, DateTimeOffset time)
    {
        server.Clock.AdjustTime(time);
        server.Backend.Get<TimedBonuses>().WinningLine = 0;
        var login = JsonNode.Parse(server.Backend.Get<Accounts>().LogIn(SamplePlayer.Device).ToJsonString());
        var token = login.Member("plr").Text("lTn");
        // The first list may name an album that has ended while the player was away.
        await server.Command(token, "collectibles/getAlbumsList");
        var listed = (await server.Command(token, "collectibles/getAlbumsList")).Array("aALt")[0];
        var album = await server.Command(token, "collectibles/getAlbumData", $$"""{"aId":{{listed.Int("aId")}}}""");
        var archive = (await server.Command(token, "collectibles/getAlbumsArchive")).Array("aALt");
        // That is the one which the client takes for the live one.
        Assert.Equal(archive.Max(each => each.Int("aId")), listed.Int("aId"));
        var mission = login.Array("msns")[0];
        var bonus = login.Array("bDa").Single(record => record.Int("bTe") == (int)BonusType.Daily);
        await server.Command(token, "claimBonus", """{"bTe":12}""");
        return new()
        {
            ["cards"] = album.Int("cCs"),
            ["packs"] = album.Array("cPDa").Count,
            ["kavrels"] = album.Int("nDSs"),
            ["the last album's end"] = -archive.Max(each => each.Long("eDe")),
            ["progress in the mission"] = mission.Array("chs").Sum(challenge => challenge.Int("uCPs")),
            ["the mission's end"] = -login.Long("nMDe"),
            ["the day in a row"] = bonus.Int("nSp"),
            ["coins"] = server.CoinsOf(Ann),
        };
    }

    /// <summary>Wins a card and a kavrel, and comes on with the day's mission.</summary>
    private static void Advance(BareServer server)
    {
        server.Backend.Get<Albums>().Change(Ann, (_, album) =>
        {
            album.Copies.Add(album.Plan.Cards.First(card => !album.Has(card)).Id, 1);
            album.Gifts.Kavrels++;
        });
        server.Backend.Visit(Ann, visit => server.Backend.Get<Missions>().Running(visit)[0].Challenges[0].Progress++);
    }
}
