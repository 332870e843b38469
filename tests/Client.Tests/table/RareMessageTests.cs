using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.comm;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.views;
using static Client.Tests.LiveMatch;
using EndAs = cardGames.EndAs;

namespace Client.Tests;

/// <summary>What a server seldom says in the middle of a match. None of it may leave the player at a dead table.</summary>
public sealed class RareMessageTests
{
    /// <summary>The player sits at N and it is his turn. ID stands for the game's id.</summary>
    public static TheoryData<string, string?, bool> Messages => new()
    {
        { "CM{ID,W,50,60}", "game lost turn sync", true },
        { "CM{ID,N,50,90}", "total global timer mismatch", true },
        { "CM{17,W,50,60}", null, false },
        { "CF{1}", null, false },
        { "CF{2}", null, true },
        { "CF{3}", "session time out shouldn't be a cause", false },
        { "CF{4}", "unhandled disconnect command", false },
        { "PB{1,1,1,5,100,5,1,ID,5}", null, false },
        { "RH{0}", null, false },
        { "C7{ID,1}", null, false },
    };

    [Theory]
    [MemberData(nameof(Messages))]
    public void PlayGoesOn(string message, string? error, bool refreshes)
    {
        using var match = AtOwnTurn(TestTables.TimeBank);

        match.Receive(message);
        if (refreshes)
            match.RunThroughReconnect();
        else
            match.World.Run(.2);

        Assert.Equal(error == null ? [] : [true], match.Game.Host.TakeErrors().Select(logged => logged.Text.Contains(error ?? "no error")));
        Assert.Equal((message == "CF{1}", false), (Controller.UnderFullMaintenance, Controller.IsInReconnect));
        match.PlayOn();
    }

    [Theory]
    [InlineData("C7{17,0}")]
    [InlineData("C7{ID,0}")]
    public void AQuitWithNothingToShowLeadsToTheLobby(string answer)
    {
        using var match = AtOwnTurn();

        match.Receive(answer);

        match.World.RunUntil(() => IsInLobby, gameSeconds: 2);
        match.World.Run(40);
        Assert.Equal((true, true, null), (IsInLobby, Controller.GameEnded, Controller.EndedAs));
    }

    [Fact]
    public void AnOpponentWithoutTimeLosesAndTheWinnerGainsALevel()
    {
        using var match = AtOwnTurn(TestTables.TimeBank);
        var user = ModelManager.Instance.GetUser()!;
        var level = user.GetLevel();
        var levelUp = new JsonObject { ["lel"] = level + 1, ["xTd"] = 900, ["bAd"] = new JsonObject { ["cGs"] = 100 } };
        var record = Block.Packed(new JsonObject { ["cBe"] = 777, ["xp"] = 5, ["lUp"] = levelUp });

        match.Receive($"C5{{ID,T,W,{record},{{3,8}}}}");
        match.World.RunUntil(() => Message != null);

        Assert.Equal("You won!\nYour opponent's inactive, so this win is yours!", Message);
        match.World.RunUntil(() => Controller.EndedAs == EndAs.OpponentQuit, gameSeconds: 4);
        Assert.Equal((777, level + 1, 5, (8, 3)), (user.GetCoins(), user.GetLevel(), user.GetXPInLevel(), Model!.Score));
    }

    [Fact]
    public void AMatchThatEndsDuringANewLoginIsNoLongerLogged()
    {
        using var match = AtOwnTurn();
        match.World.Faults.Add(Fault.Silence(Target.ToClient("CD")));
        match.Events.AutoWin(PlayerId);
        Assert.True(LoggerController.Instance.LogInGame);

        LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();

        match.World.RunUntil(() => IsInLobby && LobbyController.Instance.IsLoggingIn);
        match.World.RunUntil(() => !LobbyController.Instance.IsLoggingIn, gameSeconds: 60);
        Assert.False(LoggerController.Instance.LogInGame);
    }

    [Theory]
    [InlineData("session time-out")]
    [InlineData("login elsewhere")]
    [InlineData("another device")]
    public void ANewLoginLeadsBackToTheMatch(string reason)
    {
        using var match = AtOwnTurn();
        var oldTable = Surface;
        if (reason == "session time-out")
        {
            match.Game.Host.SetMinimised(true);
            match.World.Step();
            match.World.Skip(TimeSpan.FromSeconds(181));
            match.Game.Host.SetMinimised(false);
        }
        else
        {
            match.Receive(reason == "login elsewhere" ? "RH{1}" : "CF{0}");
            match.World.RunUntil(() => PopupManager.Instance.GetOpenPopup is DisconnectPopup);
            match.World.Run(1);
            match.Game.Press("Reconnect");
        }

        match.World.RunUntil(() => !oldTable.IsAlive());
        Assert.False(GameServerManager.Instance.IsConnected);

        match.World.RunUntil(() => Surface != null && !Controller.GameEnded && !Controller.IsInReconnect, gameSeconds: 30);
        match.PlayOn();
    }

    [Theory]
    [InlineData(GameState.Deal, 10, false)]
    [InlineData(GameState.Pass, 9, true)]
    public void ASnapshotOfADealIsPlayedAndOneWithAShortHandIsAskedForAgain(GameState state, int cards, bool isRefused)
    {
        using var match = AtOwnTurn();

        RefreshWith(match, state, cards);

        Assert.Equal((isRefused, isRefused ? 1 : 0), (Controller.IsInReconnect, match.Game.Host.TakeErrors().Count));
        match.World.RunUntil(() => !Controller.IsInReconnect, gameSeconds: 6);
        match.PlayOn();
    }

    [Fact]
    public void TheSnapshotTellsThatTheOpponentIsBack()
    {
        using var match = AtOwnTurn();
        var plate = TableView.Instance!.Node.AllBelow<PlayerView>().Single(view => !view.AmIClient);
        match.Receive("C6{ID,W,2}");
        match.World.RunUntil(() => plate.disconnectedText.Active);

        RefreshWith(match, GameState.Pass, cards: 10);

        Assert.Equal((false, true), (plate.disconnectedText.Active, plate.playerName.Node.Active));
    }

    /// <summary>Answers a refresh in the server's place: it is the player's turn, and the opponent is a person who is connected.</summary>
    private static void RefreshWith(LiveMatch match, GameState state, int cards)
    {
        var table = Model!;
        var hand = new CardsList([.. Controller.GetPlayerHand().Take(cards)]);
        match.World.Faults.Add(Fault.Silence(Target.FromClient("C8"), times: 1));
        Controller.ReconnectForRefresh(fullRefresh: false);
        match.Receive($"C8{{0,ID,{{{{8,Bob,,,12,FR,W,0}}}},{hand},,W,N,{(int)state},20,20,1,{table.CardsRemainingInDeck},{table.DiscardPile},,{{0,0}},{table.TopDeckCard},1,{{}},-1,10,,0,,0}}");
        match.World.Run(.5);
    }
}
