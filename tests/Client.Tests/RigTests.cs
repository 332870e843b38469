using System.Text;
using common;
using common.models;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.models;

namespace Client.Tests;

public sealed class RigTests
{
    private static long ClaimHourlyBonus(TestGame game) =>
        game.Ask<long>(paid => RummyCommManager.Instance.ClaimBonus(new(Bonus.BonusTypes.Hourly), (_, _, awarded) => paid(awarded?.GoodsList.CoinsValue ?? 0)));

    [Fact]
    public void TheHourlyBonusFollowsTheWorldsClockAndSurvivesARestart()
    {
        using var world = new TestWorld();
        var guest = world.Join();
        guest.LogIn();
        Assert.Equal([5000, 0], new[] { ClaimHourlyBonus(guest), ClaimHourlyBonus(guest) });
        world.Skip(TimeSpan.FromHours(2));
        Assert.Equal(world.Now, guest.Host.Time.Now, TimeSpan.FromMilliseconds(1));
        Assert.Equal([5000, 0], new[] { ClaimHourlyBonus(guest), ClaimHourlyBonus(guest) });
        world.StartServer();
        Assert.Equal(35_000, guest.LogIn().User.GetCoins());
    }

    [Fact]
    public void TheSameSeedGivesTheSameRun()
    {
        Assert.Equal(Play(seed: 7), Play(seed: 7));
        Assert.NotEqual(Play(seed: 7), Play(seed: 8));

        static List<string> Play(int seed)
        {
            using var world = new TestWorld(seed);
            var trace = new List<string>();
            var games = Enumerable.Range(1, 4).Select(number => world.Join($"device-{number}")).ToList();
            // All ask in the same step, so only the order of the requests decides who gets which id.
            foreach (var game in games)
            {
                game.Do(() => RummyCommManager.Instance.Login(new(game.Device, "", 2, 1), (_, result) =>
                    trace.Add($"{game.Device} is {result!.User.GetID()} in step {game.Host.Time.Step}, draws {game.Host.Random.Next()}"), null));
            }
            world.RunUntil(() => trace.Count == games.Count);
            return [.. trace, $"The server draws {world.Backend.Random.Next()}"];
        }
    }

    [Fact]
    public void TwoGamesShareNoInstances()
    {
        using var world = new TestWorld();
        var ann = world.Join(SamplePlayer.Device);
        var bob = world.Join();
        ann.LogIn();
        bob.LogIn();
        static int Level() => RummyModelManager.Instance.GetUser()!.GetLevel();
        Assert.Equal((20, 1), (ann.Do(Level), bob.Do(Level)));
        Assert.Contains("2 hosts", Assert.Throws<InvalidOperationException>(() => Level()).Message);
        bob.Dispose();
        Assert.Equal(20, Level());
    }

    [Theory]
    [InlineData(3, WebResult.Success, 3)]
    [InlineData(60, WebResult.ConnectionError, 10)]
    public void HeldRequestsAndTimeOutsRunOnTheWorldsClock(double delay, WebResult result, double seconds)
    {
        using var world = new TestWorld();
        var host = world.Join().Host;
        world.Faults.Add(Fault.Delay(Target.Web(), delay));
        var begin = host.Time.Real;
        var request = host.Web.Send(new(world.Server.Address + Settings.PathFor("kavrels")) { TimeOut = TimeSpan.FromSeconds(10) });
        world.RunUntil(() => request.IsDone);
        Assert.Equal(result, request.Answer!.Result);
        Assert.Equal(seconds, host.Time.Real - begin, 2 * TestWorld.Frame);
    }

    [Fact]
    public void AStoppedServerFailsHeldAndLaterRequestsAtOnce()
    {
        using var world = new TestWorld();
        var host = world.Join().Host;
        var address = world.Server.Address + Settings.PathFor("kavrels");
        world.Faults.Add(Fault.Delay(Target.Web(), 30));
        var held = host.Web.Get(address);
        world.Step();
        world.StopServer();
        var later = host.Web.Get(address);
        world.Step();
        Assert.Equal((WebResult.ConnectionError, WebResult.ConnectionError), (held.Answer?.Result, later.Answer?.Result));
    }

    [Fact]
    public void AGameThatEndsLosesItsSockets()
    {
        using var world = new TestWorld();
        var game = world.Join();
        new Quillnet.Client().Connect("anywhere", 0);
        world.Step();
        Assert.Single(world.Server.Game.Connections);
        game.Dispose();
        Assert.Empty(world.Server.Game.Connections);
    }

    [Fact]
    public void SocketsRunOverQueuesAndEndOnBothSides()
    {
        using var world = new TestWorld();
        world.Join();
        var client = new Quillnet.Client();
        List<string> Events()
        {
            world.Step();
            var events = new List<string>();
            while (client.GetNextMessage(out var message))
                events.Add(message.data == null ? $"{message.eventType}" : Encoding.UTF8.GetString(message.data));
            return events;
        }
        client.Connect("anywhere", 0);
        Assert.Equal(["Connected"], Events());
        world.Server.Game.Connections.Single().Send("last words");
        world.Server.Game.CutAll();
        Assert.Equal(["last words", "Disconnected"], Events());
        client.Connect("anywhere", 0);
        Events();
        client.Disconnect();
        Assert.Equal(["Disconnected"], Events());
        Assert.Empty(world.Server.Game.Connections);
        world.StopServer();
        client.Connect("anywhere", 0);
        Assert.Equal(["Disconnected"], Events());
    }

    [Fact]
    public void AButtonIsPressedOnlyWhereAPlayerCanReachIt()
    {
        using var world = new TestWorld();
        var game = world.Join();
        game.Host.Scenes.Open("Test", SceneContent.From(root => new Node(root, "Collect", node => node.Size = root.Size).Add<Button>()));
        Assert.NotNull(game.Host.FindButton("Collect"));
        PopupManager.Instance.ShowMessagePopup("Hello", AddMode.ShowAndRemove);
        Assert.Contains("'OK'", Assert.Throws<InvalidOperationException>(() => game.Press("Collect")).Message);
        game.Press("OK");
        world.RunUntil(() => !PopupManager.Instance.IsPopupShown);
    }

    [Fact]
    public void TheLeakCheckFindsWhatStays()
    {
        using var host = new HeadlessHost(192, 108);
        var keeper = new Node(host.Root).Add<Group>();
        IReadOnlyList<string> Leaks(Action<Group> use) => host.FindLeaks(() =>
        {
            var view = new Node(host.Root).Add<Group>();
            use(view);
            view.Node.Destroy();
        });
        Assert.Empty(Leaks(view => view.Delay(100, () => { })));
        Assert.Single(Leaks(_ => new Node(host.Root)));
        Assert.Single(Leaks(_ => keeper.Delay(100, () => { })));
        Assert.Single(Leaks(_ => host.Pictures.Hold("emblem-kavrels")));
        Assert.Equal(["Destroyed but still referred to: 1 × Group."], Leaks(view => host.Resized += () => view.Enabled = false));
    }
}
