using cardGames.models;
using common.models;
using Engine;
using rummy.models;

namespace Client.Tests;

public sealed class UserTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void WhoHearsOfANewBalanceReadsIt()
    {
        var user = new RummyUser();
        user.SetCoins(50);
        var heard = new List<string>();
        user.OnBalanceChange += () => heard.Add($"{user.GetCoins()} coins");
        user.OnDiamondsBalanceChange += () => heard.Add($"{user.GetDiamonds()} diamonds");
        user.OnXPChange += () => heard.Add($"level {user.GetLevel()}, {user.GetXPInLevel()} of {user.GetLevelTotalXP()}");
        user.Add_Coins(-100);
        user.Add_Diamonds(3);
        user.SetLevel(5, 1000, 0, updateView: false);
        user.SetXPInLevel(10, updateView: true);
        Assert.Equal(["-50 coins", "3 diamonds", "level 5, 10 of 1000"], heard);
        Assert.Equal(["balance -50", "diamonds 3", "level 5"], run.CrashReports.Metadata.Select(entry => $"{entry.Key} {entry.Value}"));
    }

    /// <param name="told">Balances in the order in which they arrive, some with their numbers.</param>
    [Theory]
    [InlineData("800#7 900#8", 900)]
    [InlineData("900#8 800#7", 900)]
    [InlineData("900#8 950#8", 950)]
    [InlineData("900#8 700 800", 800)]
    [InlineData("900#8 +50 800#7", 950)]
    public void AnOlderBalanceNeverReplacesANewerOne(string told, long coins)
    {
        var user = new RummyUser();
        foreach (var balance in told.Split(' ').Select(each => each.Split('#')))
        {
            run.Host.Step(.1);
            if (balance[0][0] == '+')
                user.Add_Coins(long.Parse(balance[0]));
            else
                user.SetCoins(new CoinBalance(long.Parse(balance[0]), balance.Length > 1 ? long.Parse(balance[1]) : 0, Host.Current.Time.Real));
        }
        Assert.Equal(coins, user.GetCoins());
    }

    /// <summary>As when something is bought on the end screen while a quest's prize is about to fly there.</summary>
    [Fact]
    public void AFlightTakesNoCoinsFromAnother()
    {
        var user = new RummyUser();
        user.SetCoins(50);
        var screen = new Node(run.Host.Root);
        user.HoldCoins(screen, 25);
        var bought = user.TakeUnseenCoins(screen, 20, shown: 5);
        bought.IsFlying = true;
        var prize = user.TakeUnseenCoins(screen, 25, shown: 5);
        bought.Coins = 0;
        Assert.Equal(25, user.ShownCoins);
        prize.Coins = 0;
        Assert.Equal(50, user.ShownCoins);
    }

    [Theory]
    [InlineData("game.rummy.kavrels", 3, 0, 0, 3, false)]
    [InlineData("game.rummy.kavrels", 0, 0, 3, 0, false)]
    [InlineData("game.rummy.brisko", 1, 2, 4, 2, false)]
    [InlineData("game.rummy.tessora", 1, 2, 4, 4, false)]
    [InlineData("game.rummy.tessora", 0, 0, 0, 0, true)]
    public void GamesOfAllBrandsCount(string brand, int gin, int contract, int tiles, int here, bool isNew)
    {
        run.Dispose();
        using var other = new GameRun(packageId: brand);
        var user = new RummyUser();
        user.SetGamesPlayed(new(gin, contract, tiles));
        Assert.Equal((here, gin + contract + tiles - here), (user.GetGamesPlayedInThisApp(), user.GetOtherGameGamesPlayed()));
        Assert.Equal((here == 0, isNew), (user.IsNeverPlayedInThisApp(), user.IsNeverPlayedInAnyApp()));
    }

    [Fact]
    public void TheFirstStoreStaysAndKeepsRummyUsersOnly()
    {
        var store = RummyModelManager.Instance;
        new Node(store.Node, "Second").Add<RummyModelManager>();
        Assert.Same(store, ModelManager.Instance);
        Assert.False(ModelManager.IsUserIDSet());
        var user = new RummyUser();
        store.SetUser(user);
        Assert.False(ModelManager.IsUserIDSet());
        user.SetID(7);
        Assert.True(ModelManager.IsUserIDSet());
        store.SetUser(new OtherGamesUser());
        Assert.Null(RummyModelManager.Instance.GetUser());
        run.Dispose();
        using var host = new HeadlessHost();
        Assert.False(ModelManager.IsUserIDSet());
    }

    [Fact]
    public void AnItemIsAddedOnce()
    {
        var inventory = new ItemsInventory();
        var updates = 0;
        inventory.OnInventoryUpdate += () => updates++;
        inventory.AddItem("7");
        inventory.AddItem("7");
        Assert.Equal((1, true, false), (updates, inventory.HasItem("7"), inventory.HasItem("8")));
    }

    private sealed class OtherGamesUser : User
    {
        public override bool IsNeverPlayedInThisApp() => true;

        public override bool IsNeverPlayedInAnyApp() => true;
    }
}
