/*
 * Checks when an absence from the game brings a reminder, and when a tester's notification is
 * delivered. The constructor logs a player in and moves the clock to 8:00 of the next day, so each
 * test starts in daytime. Tests then move the clock and minimise the game through Leave, and read
 * the collected headers.
 */
using cardGames;
using LocalServer;

namespace Client.Tests;

public sealed class ReminderTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly List<string> shown = [];
    private readonly TestGame game;

    public ReminderTests()
    {
        game = world.Join(SamplePlayer.Device, configure: platform => platform with { ShowNotification = (header, _) => shown.Add(header) });
        game.LogIn();
        SkipTo(hour: 8);
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void RemindersKeepTheirGapTheirDailyLimitAndTheSwitch()
    {
        var reminders = LocalNotificationController.Instance;
        reminders.Init();
        // Five seconds away are too short, while the default of 11 seconds in Leave is enough.
        Assert.False(Leave(afterMinutes: 0, seconds: 5));
        Assert.True(Leave(afterMinutes: 1));
        Assert.StartsWith("Anouk, ", shown[0]);
        Assert.False(Leave(afterMinutes: 20));
        world.Skip(TimeSpan.FromMinutes(31));
        // The flag holds back the reminder of the absence that follows at once, although the gap
        // has passed.
        reminders.goingOutsideNoNotification = true;
        Assert.False(Leave(afterMinutes: 0));
        // The page opened in a window beside the game, and the player stayed.
        reminders.goingOutsideNoNotification = true;
        // By now the flag has lapsed. With the one shown earlier, two more make three that day, so
        // the third absence here meets the daily limit.
        Assert.Equal([true, true, false], [Leave(afterMinutes: 31), Leave(afterMinutes: 31), Leave(afterMinutes: 31)]);

        SkipTo(hour: 8);
        Assert.True(Leave(afterMinutes: 0));
        // The machine slept before it was due, and is woken to play.
        world.Skip(TimeSpan.FromMinutes(31));
        game.Host.SetMinimised(true);
        world.Sleep(TimeSpan.FromHours(1));
        game.Host.SetMinimised(false);
        world.Run(1);
        // Three from the first day and one from the second; the reminder that fell due during the
        // sleep must not appear on waking.
        Assert.Equal(4, shown.Count);

        // The last one came while the machine's clock was ahead.
        world.Sleep(TimeSpan.FromDays(-30));
        Assert.True(Leave(afterMinutes: 0));

        CardGamesStateController.Instance.SaveNotifications(0);
        Assert.False(Leave(afterMinutes: 31));
    }

    /// <summary>
    /// Nothing is shown at night: 22:30 plus 60 minutes is 23:30, so it waits until 7:00, 8.5 hours
    /// after the start. 0:30 plus 10 minutes also waits until 7:00, but 13:00 is kept.
    /// </summary>
    [Theory]
    [InlineData(22.5, 60, 8.5)]
    [InlineData(.5, 10, 6.5)]
    [InlineData(12, 60, 1)]
    public void ATestersNotificationWaitsForTheMorning(double hour, int minutes, double hoursUntilShown)
    {
        SkipTo(hour);
        NotificationController.Instance.TestNotification("Replaced", "", minutes);
        // The second call replaces the first, so one header is expected.
        NotificationController.Instance.TestNotification("Test", "", minutes);
        world.Skip(TimeSpan.FromHours(hoursUntilShown) - TimeSpan.FromMinutes(1));
        Assert.Empty(shown);
        world.Skip(TimeSpan.FromMinutes(2));
        Assert.Equal(["Test"], shown);
    }

    /// <summary>
    /// Goes to the next calendar day even if the hour is still ahead today, which also starts a new
    /// daily count. Fractions are minutes: 22.5 is 22:30.
    /// </summary>
    private void SkipTo(double hour) => world.Skip(world.Now.LocalDateTime.Date.AddDays(1).AddHours(hour) - world.Now.LocalDateTime);

    /// <summary>Returns true if the absence has brought a reminder.</summary>
    private bool Leave(int afterMinutes, int seconds = 11)
    {
        world.Skip(TimeSpan.FromMinutes(afterMinutes));
        var before = shown.Count;
        // First away, then back for 15 seconds; the step lets the game notice the change before
        // the clock jumps.
        foreach (var isAway in new[] { true, false })
        {
            game.Host.SetMinimised(isAway);
            world.Step();
            world.Skip(TimeSpan.FromSeconds(isAway ? seconds : 15));
        }
        return shown.Count > before;
    }
}
