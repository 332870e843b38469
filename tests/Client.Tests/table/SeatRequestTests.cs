using cardGames.views.popups;
using common;
using common.comm;
using common.ims.views;
using LocalServer;
using rummy.controllers;
using rummy.models;

namespace Client.Tests;

public sealed class SeatRequestTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly RummySitAndGoMatch match = new() { GameType = GameType.Gin, Buy_in = 100 };

    public SeatRequestTests()
    {
        match.SetID("7");
        // The fault counts the requests that reach the server.
        world.Faults.Add(Fault.Silence(Target.FromClient("C1"), times: 1));
    }

    private static GameController Controller => GameController.Instance;

    private bool HasAskedForSeat => !world.Faults.All.Any(fault => fault.Target == Target.FromClient("C1"));

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(SamplePlayer.Device, 2.1)]
    [InlineData("newcomer", 0)]
    public void OnlyAFirstMatchConnectsWithoutGraceTime(string device, double seconds)
    {
        var game = world.Join(device);
        game.LogIn();
        var begin = game.Host.Time.Game;
        Controller.StartConnectToTableFlow(match, null);
        world.RunUntil(() => HasAskedForSeat);
        Assert.Equal(seconds, game.Host.Time.Game - begin, .1);
        Assert.Same(Controller, SceneUtils.Instance.GetStoredComponent<GameController>());
        Assert.Equal((match, "7"), (RummyModelManager.Instance.ActiveRummyMatch, RummyModelManager.Instance.LastTableID));
    }

    [Theory]
    [InlineData(SamplePlayer.Device)]
    [InlineData("newcomer")]
    public void ACancelledSearchSendsNothingAndShowsNothing(string device)
    {
        world.Join(device).LogIn();
        Controller.StartConnectToTableFlow(match, null);
        Controller.CancelMatch();
        world.Run(5);
        Assert.Equal((false, false, false), (HasAskedForSeat, GameServerManager.Instance.IsConnected, PopupManager.Instance.IsPopupShown));
    }

    [Theory]
    [InlineData(SamplePlayer.Device)]
    [InlineData("newcomer")]
    public void ASecondCancelClosesNoOtherPopupAndEveryNewSearchCanBeCancelled(string device)
    {
        world.Join(device).LogIn();
        for (var search = 0; search < 2; search++)
        {
            Controller.StartConnectToTableFlow(match, null);
            Controller.CancelMatch();
        }
        PopupManager.Instance.ShowMessagePopup("News", AddMode.ShowAndRemove);
        Controller.CancelMatch();
        world.Run(5);
        Assert.Equal((false, false, true), (HasAskedForSeat, GameServerManager.Instance.IsConnected, PopupManager.Instance.IsPopupShown));

        Controller.StartConnectToTableFlow(match, null);
        world.RunUntil(() => HasAskedForSeat);
    }

    [Fact]
    public void ASeatThatIsRefusedForLackOfCoinsLeavesNoConnectionOpen()
    {
        world.Faults.Clear();
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemovePopups();
        var table = game.FetchTable(TestTables.SingleRound);
        world.Backend.Visit(LiveMatch.PlayerId, visit => { visit.Player.Coins = 0; });
        LobbyController.Instance.ConnectToTable(table);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is InsufficientFundsPopup or IMSPopup);
        world.Run(1);
        Assert.Empty(world.Backend.Peers);
    }

    [Fact]
    public void ARefusedConnectionIsToldAndNotTriedAgain()
    {
        world.Join().LogIn();
        world.Faults.Add(Fault.Missing(Target.Connect, times: 1));
        Controller.ConnectToTable(match);
        world.Run(20);
        Assert.StartsWith("Cannot connect to server", Assert.IsAssignableFrom<MessagePopup>(PopupManager.Instance.GetOpenPopup).Message);
        Assert.Empty(world.Backend.Peers);
        Assert.Null(Controller.RummyRules);
    }
}
