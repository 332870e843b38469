using cardGames.comm;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.comm;
using Engine;
using LocalServer;
using platform;
using rummy.comm;

namespace Client.Tests;

/// <summary>What a player sees of the troubles with the main server.</summary>
public sealed class NoticeTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private int answers;

    public NoticeTests()
    {
        game = world.Join();
        game.LogIn();
    }

    private static PopupManager Popups => PopupManager.Instance;

    private static RestClient Client => RummyCommManager.Instance.Rest_Client;

    private SaveWarning? Warning => game.Host.Root.GetBelow<SaveWarning>();

    public void Dispose() => world.Dispose();

    private void Send() => Client.SendRequest(new("reconnect", [], (_, _) => answers++));

    private T WaitFor<T>() where T : PopupBase
    {
        world.RunUntil(Popups.IsPopupOfTypeShown<T>, what: typeof(T).Name);
        game.Host.Run(.6);
        return (T)Popups.GetOpenPopup!;
    }

    [Fact]
    public void ALoginElsewhereIsTold()
    {
        world.Faults.Add(Fault.Error(Target.Command(), 801));
        Send();
        Assert.StartsWith("Another device is connected", WaitFor<MessagePopup>().Message);
    }

    [Fact]
    public void AServerThatCannotSaveIsExplainedOnceInEachOutage()
    {
        LoggerController.Instance.Node.Add(new SaveWatch(() => world.Backend.WriteError));
        var player = ModelManager.Instance.GetUser()!.GetID();
        for (var outage = 0; outage < 2; outage++)
        {
            // A folder with the name of a file keeps it from being written.
            var obstacle = Directory.CreateDirectory(Path.Combine(world.Backend.Folder, "state", $"player-{player}.json.new"));
            Assert.ThrowsAny<SystemException>(Save);
            world.Run(.1);
            Assert.Contains(obstacle.FullName, Warning?.m_reason.Content);
            game.Press("OK");
            Assert.ThrowsAny<SystemException>(Save);
            world.Run(.1);
            Assert.Null(Warning);
            obstacle.Delete();
            Save();
            world.Run(.1);
        }

        void Save() => world.Backend.Visit(player, visit => visit.Give(new() { Coins = 1 }));
    }

    [Theory]
    [InlineData(803, typeof(BanUserPopup))]
    [InlineData(5002, typeof(MaintenancePopup))]
    public void ABanAndMaintenanceCoverEverything(int error, Type notice)
    {
        world.Faults.Add(Fault.Error(Target.Command(), error));
        Popups.ShowWaitingIndication(true);
        Send();
        world.Run(1);
        game.Host.PressKey(KeyCode.Escape);
        world.Run(1);
        var shown = Popups.GetOpenPopup!;
        Assert.IsType(notice, shown);
        Assert.True(game.Host.Input.Find(shown.Node.Middle)[0].IsWithin(shown.Node));
    }

    [Fact]
    public void OnlyThePlayerSendsALostRequestAgain()
    {
        var sentAgain = 0;
        game.Host.Log.Written += line => sentAgain += line.Text.StartsWith("Sending request again") ? 1 : 0;
        world.Faults.Add(Fault.CutAfter(Target.Command(), times: 2));
        Send();
        WaitFor<MessagePopup>();
        Popups.ShowMessagePopup("Something else", AddMode.ShowAndKeep);
        game.Host.Run(1);
        Popups.HidePopup();
        game.Host.Run(1);
        Assert.Equal(0, sentAgain);
        game.Host.Click(WaitFor<MessagePopup>().m_ok.Node);
        world.RunUntil(() => answers == 1);
        game.Host.TakeErrors();
    }

    [Fact]
    public void ASilentServerLeavesNobodyWaiting()
    {
        var services = (RummyCommManagerJava)CommManagerJava.Instance;
        var told = new List<string>();
        var isSlow = false;
        world.Faults.Add(new(Target.Command(), FaultKind.Silence));
        Client.SlowConnectionCallback += slow => isSlow = slow;
        RummyCommManager.Instance.SessionTimeOut += () => told.Add("session over");
        RummyCommManager.Instance.GetContestsDynamicData([], null);
        services.SendLoginRequest(null, (success, _) => told.Add($"services {success}"));
        world.Run(6);
        Assert.Equal((false, true), (isSlow, services.isAdminRequestInProcess));
        world.Run(25);
        Assert.Equal(["services False"], told);
        Assert.False(services.isAdminRequestInProcess);
        world.Step(3500);
        Assert.Single(told);
        world.Step(100);
        Assert.Equal("session over", told[^1]);
    }

    [Fact]
    public void WhoIsConnectedElsewhereSeesOnePopup()
    {
        Client.Login_token = "stolen";
        Send();
        WaitFor<DisconnectPopup>();
        Assert.Equal((1, 0), (Popups.ActivePopupCount, answers));
        game.Host.TakeErrors();
    }
}
