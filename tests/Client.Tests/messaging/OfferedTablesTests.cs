using cardGames.models;
using common.ims;
using LocalServer;
using rummy.comm;

namespace Client.Tests;

public sealed class OfferedTablesTests
{
    /// <summary>The tiles of these two messages name the entry alone, and at a table for points a defeat costs up to six times as much.</summary>
    [Theory]
    [InlineData("kavrels")]
    [InlineData("brisko")]
    [InlineData("tessora")]
    public void NoTableForPointsIsOfferedWhereOnlyItsEntryIsShown(string brand)
    {
        using var world = new TestWorld();
        var game = world.Join(SamplePlayer.Device, brand);
        game.LogIn();
        // With these coins one of the offered tables would be for points in every brand.
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins = 100_000);
        game.GiveSample("contest-leaderboard");
        foreach (var template in new[] { "TT", "CLB" })
        {
            var tables = RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(IMSController.Instance.FindIZoneByTemplateId(template)!);
            Assert.InRange(tables.Count, 3, 4);
            Assert.All(tables, table => Assert.True(table.IsKavrelsMatch || table.Coins4PointsFactor == 0, $"{template}: {table.Buy_in}"));
        }
    }
}
