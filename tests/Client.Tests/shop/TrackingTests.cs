using System.Text.Json.Nodes;
using common;
using common.controllers;
using LocalServer;

namespace Client.Tests;

public sealed class TrackingTests : IDisposable
{
    private readonly TestWorld world = new();

    private static TrackingManager Tracking => TrackingManager.Instance;

    private Events Events => world.Backend.Get<Events>();

    public void Dispose() => world.Dispose();

    [Fact]
    public void EventsAreCountedForEachPlayerAndALinkIsReportedOnce()
    {
        world.Backend.Get<Settings>().Set("SendAppsFlyerEventsToFirebase", false);
        var game = world.Join();
        var links = new List<string?>();
        foreach (var device in new[] { "ann", "ann", "bob" })
        {
            Events.DeepLink = device == "bob" ? "WELCOME" : "";
            Tracking.StartAttribution(game.LogIn(device).User.GetID(), (sender, link) => links.Add(OneLinkHandler.GetOneLinkBonusToken(sender, link)));
            Tracking.TrackOneTimeEvent("Winner");
            Tracking.TrackIncrementalEvent("Spins", 2, [3, 4]);
            Tracking.TrackIncrementalEvent("Level", 5, [5], incremental: false);
            world.Run(.1);
        }
        var sent = Events.Latest.Where(tracked => tracked.Name is not ("start" or "uninstall token")).Select(tracked => $"{tracked.Player} {tracked.Name}");
        Assert.Equal(["1001 Level5", "1001 Level5", "1001 Spins4", "1001 Winner", "1002 Level5", "1002 Winner"], sent.Order());
        Assert.Equal(["WELCOME"], links);
        // The token had come before the first start.
        Assert.Equal(["1001"], Events.Latest.Where(tracked => tracked.Name == "uninstall token").Select(tracked => $"{tracked.Player}"));
    }

    [Theory]
    [InlineData(2, "[1,10,50]", 57)]
    [InlineData(3, "[1,500,900]", 0)]
    [InlineData(2, "[1]", 25)]
    public void TheConversionValueHasADigitForSpendingRetentionAndLevel(int payingPlace, string payingThresholds, int expected)
    {
        var settings = world.Backend.Get<Settings>();
        settings.Set("ConversionPaying", payingThresholds);
        settings.Set("ConversionLevels", "[5,12,20]");
        settings.Set("ConversionImportance", new JsonObject { ["Paying"] = payingPlace, ["Retention"] = 1, ["Levels"] = 0 });
        world.Join();
        Tracking.InitConversionTracking(totalDeposits: 99.5f, level: 1);
        Tracking.ParseConversionEvent("Third_day_user");
        Tracking.ParseConversionEvent("Reached_level_12");
        Assert.Equal(expected, Tracking.CalculateConversionValue());
    }
}
