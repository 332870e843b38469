using cardGames.models;
using LocalServer;
using rummy.models;

namespace Client.Tests;

public sealed class RoomsTests : IDisposable
{
    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    private static List<RummyWorld> Worlds => [.. RummyModelManager.Instance.Worlds!.OfType<RummyWorld>()];

    [Theory]
    [InlineData("kavrels", GameType.Gin)]
    [InlineData("brisko", GameType.Contract)]
    [InlineData("tessora", GameType.Tessora)]
    public void EachBrandOffersItsOwnGameInTablesThatTheLobbyCanShow(string brand, GameType game)
    {
        world.Join(brand: brand).LogIn();
        Assert.Equal("1:3 2:3 3:3 4:3 5:3 6:1 7:1", string.Join(' ', Worlds.Select(room => $"{room.GetID()}:{room.Pages.Count}")));
        Assert.All(Worlds.SelectMany(room => room.Pages), page => Assert.InRange(page.NumOfMatches, 1, 5));
        Assert.All(Worlds.SelectMany(room => room.GetSingleMatches()), table =>
        {
            Assert.Equal(game, table.GameType);
            Assert.True(game != GameType.Gin || table.IsKavrelsMatch || table.Coins4PointsFactor > 0, $"The Gin table {table.GetID()} has no tile.");
        });
        Assert.Distinct(Rooms.Tables.Select(table => table.Id));

        // At the table a contest's panel promises more points for both kinds.
        Assert.All(ModelManager.Instance.ContestsLists.OngoingContests.Select(contest => (RummyTableFilterData)contest.TableFilterData!), filter =>
        {
            var kinds = Worlds.SelectMany(room => room.GetSingleMatches()).Where(table => table.Buy_in >= filter.MinBuyIn && table.Buy_in <= filter.MaxBuyIn);
            Assert.Superset(new HashSet<SubVariant> { SubVariant.C4P, SubVariant.C4P_2 }, kinds.Select(table => table.SubVariant).ToHashSet());
        });
    }

    [Fact]
    public void ANewcomerFindsHisFirstGameAndTheSamplePlayerHerLimits()
    {
        var sample = world.Join(SamplePlayer.Device).LogIn().User;
        var first = (RummySitAndGoMatch)Worlds[0].GetPageByName("Regular")!.Matches[0];
        Assert.Equal((Variant.Regular, SubVariant.Regular, 1, true), (first.Variant, first.SubVariant, first.Min_level, first.Buy_in <= 500));
        var tables = Worlds.SelectMany(room => room.GetSingleMatches()).ToList();
        Assert.Contains(tables, table => !table.IsLocked() && table.Buy_in > sample.GetCoins());
        Assert.Contains(tables, table => table.IsLocked() && table.World!.LowestUnlockLevel <= sample.GetLevel());
    }

    [Theory]
    [InlineData(1, 0, 3, "1")]
    [InlineData(4, 9_000_000, 3, "1")]
    [InlineData(20, 49_999, 3, "2")]
    [InlineData(20, 50_000, 3, "3")]
    [InlineData(60, 5_000_000_000, 3, "7")]
    [InlineData(60, 5_000_000_000, 2, "1")]
    public void TheLobbyOpensOnTheDearestOpenRoomThatThePlayerCanAffordOnceHeKnowsTheGame(int level, long coins, int matches, string room)
    {
        var game = world.Join();
        world.Backend.Visit(game.LogIn().User.GetID(), visit =>
        {
            visit.Player.Level = level;
            visit.Player.Coins = coins;
            visit.Player.Of<Profiles.State>().Games["G"] = matches;
        });
        game.LogIn();
        Assert.Equal(room, RummyModelManager.Instance.InitialWorldId);
    }
}
