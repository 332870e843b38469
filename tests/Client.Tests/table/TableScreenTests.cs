using common;
using Gallery.table;
using rummy.controllers;
using rummy.models;
using static rummy.models.RummyGameState;

namespace Client.Tests;

public sealed class TableScreenTests : TableScreenRun
{
    [Fact]
    public void StepsPlayInTheirOrderAndOneThatComesAfterTheEndWaits()
    {
        Open(PlayerTurnDraw);
        var played = "";
        Add("a");
        Add("b");
        Screen.AddDelayBetweenAnimationEvents(.2f);
        Game.Host.Time.Scale = 0;
        Screen.PlayNextAnimationEvent();
        Add("c");
        Assert.Equal(("ab", false), (played, Screen.DidAnimationQueueEnded()));
        for (var frame = 0; frame < 15; frame++)
            World.Step();
        Assert.Equal(("abc", true), (played, Screen.DidAnimationQueueEnded()));
        Add("d");
        World.Step();
        Assert.Equal("abc", played);
        Screen.PlayNextAnimationEvent();
        Assert.Equal("abcd", played);

        void Add(string name) => Screen.AddAnimationEvent(() =>
        {
            played += name;
            Screen.AnimationEventDone(name);
        });
    }

    [Theory]
    [InlineData(GameState.Deal, Deal, "timer at player, deadwood, sort, 31")]
    [InlineData(GameState.Pass, OppoPass, "timer at opponent, deadwood, sort, 31")]
    [InlineData(GameState.Play, PlayerTurnDiscard, "timer at player, deadwood, sort, 24")]
    [InlineData(GameState.BetweenRounds, EndRound, "next round in: | 20 sec")]
    public void ARefreshShowsWhatBelongsToTheServersState(GameState serverState, RummyGameState state, string expected)
    {
        Open(OppoTurnDraw);
        Table.Refresh(serverState, state);
        World.Run(1.5);
        var gin = (rummy.views.TableContentsViewGIN)Hud;
        string[] shown =
        [
            Timer.animatedTimer.Node.IsActive ? $"timer at {(Timer.Along == 1 ? "player" : "opponent")}" : "",
            gin.clientDeadwoodPanel.Node.IsActive ? "deadwood" : "",
            gin.sortButton.IsActive ? "sort" : "",
            Read(Hud.textTimer),
            state == EndRound ? "" : Read(Hud.deckSizeIndicator),
        ];
        Assert.Equal(expected, string.Join(", ", shown.Where(part => part != "")));
    }

    [Fact]
    public void ARefreshThatFindsTheGameOverLeadsToTheLobby()
    {
        Open(PlayerTurnDraw);
        BaseAsyncSceneLoader.Instance.CurrentScene = BaseAsyncSceneLoader.ActiveScene.Game;
        Table.Refresh(GameState.BetweenRounds, EndGame);
        Assert.Equal("You will return to the lobby now", Read(Hud.textTimer));
        Assert.Contains("end game", Assert.Single(Game.Host.TakeErrors()).Text);
        World.Run(4);
        Assert.DoesNotContain(Game.Host.Scenes.All, scene => scene.Name == "Lobby");
        World.RunUntil(() => Game.Host.Scenes.Active?.Name == "Lobby", gameSeconds: 5);
    }

    [Theory]
    [InlineData(WinType.Points, 100, 0, SubVariant.Regular, "Round: 3 | TARGET: 100Pt.")]
    [InlineData(WinType.Rounds, 0, 5, SubVariant.Regular, "Round: 3/5")]
    [InlineData(WinType.Both, 80, 3, SubVariant.Regular, "Round: 3/3 | TARGET: 80Pt.")]
    [InlineData(WinType.Both, 80, 1, SubVariant.Regular, "Single Round")]
    [InlineData(WinType.Rounds, 1, 1, SubVariant.Regular, "Single Round")]
    [InlineData(WinType.Rounds, 1, 1, SubVariant.Turbo, "Turbo")]
    public void TheHeaderSaysHowTheMatchIsWon(WinType winType, int target, int rounds, SubVariant sub, string expected)
    {
        Open(PlayerTurnDraw, match: new() { GameType = GameType.Gin, Buy_in = 500, WinType = winType, Target = target, NumOfRounds = rounds, SubVariant = sub });
        var header = Screen.HeaderView;
        Assert.Equal($"Gin Rummy | {expected} | 500 entry", Read(header.gameNameText.Node.Parent!));
        Assert.Equal(rounds == 3, header.roundNumberText.Color == header.lastRoundColor);
        Model.State = EndRound;
        Assert.False(Hud.maxRoundsReachedText.Active);
        Hud.FinalRoundEndGame();
        Assert.Equal(rounds == 3, Hud.maxRoundsReachedText.Active);
    }

    [Fact]
    public void TheCountdownRunsUnseenUntilItsStepAndNamesTheFinalRound()
    {
        Open(PlayerTurnDraw, match: new() { GameType = GameType.Gin, WinType = WinType.Rounds, NumOfRounds = 4 });
        Model.State = EndRound;
        Hud.StartCountDownToNextRound(-1, startShown: false);
        World.Run(2.5);
        Assert.False(Hud.textTimer.Active);
        Hud.ShowCountdownPanel();
        Assert.Equal("final round in: | 3 sec", Read(Hud.textTimer));
        World.Run(3);
        Assert.Equal("final round in: | 0 sec", Read(Hud.textTimer));
        World.Run(1);
        Assert.False(Hud.textTimer.Active);
    }

    [Fact]
    public void ASeatShowsItsPassItsChatItsStateAndItsPoints()
    {
        Open(OppoPass);
        var seat = Hud.opponentPlayerView.Node;
        var opponent = Model.GetPlayer(1)!;
        Model.State = PlayerTurnDraw;
        Assert.Equal("Mirela | 48 Pt. | Pass", Read(seat));
        World.Run(2);
        opponent.Chat("", "Hello");
        World.Run(2);
        Assert.Equal("Mirela | 48 Pt. | Hello", Read(seat));
        World.Run(.6);
        Model.State = OppoTurnDraw;
        Model.State = PlayerTurnDraw;
        opponent.Chat("A3", "no text");
        opponent.UpdateState(PlayerState.AFK);
        opponent.UpdateState(PlayerState.Bot);
        opponent.Score = 60;
        GameController.Instance.RaiseScoresUpdated();
        Assert.Equal("Auto play | 60 Pt.", Read(seat));
    }

    [Theory]
    [InlineData(4, "7/4")]
    [InlineData(0, "7/Gin")]
    public void TheDeadwoodStandsOverTheRoundsOwnLimitAndLeavesWithTheRound(int limit, string expected)
    {
        Open(PlayerTurnDraw);
        Model.SetMaximumDeadwood(limit);
        GameController.Instance.RaiseHandSorted(7);
        Assert.Equal(expected, Hud.userPlayerView.deadwoodValue!.Content);
        Screen.HideUIElements();
        World.Run(1);
        Assert.Equal("", Hud.userPlayerView.deadwoodValue.Content);
    }

    [Fact]
    public void AHudThatWasSwitchedOffListensAgain()
    {
        Open(OppoPass);
        Hud.Node.Active = false;
        Hud.Node.Active = true;
        Model.State = PlayerPass;
        Model.GetPlayer(1)!.UpdateState(PlayerState.Auto_Play_Disconnect);
        Assert.Equal("Disconnected | 48 Pt. | Pass", Read(Hud.opponentPlayerView.Node));
    }

    [Fact]
    public void AClosedScreenLeavesNoSubscriptionBehind() => Assert.Empty(Game.Host.FindLeaks(() =>
    {
        var table = new SampleTable(Game.Host.Root, timeBank: 60);
        table.Refresh(GameState.Play, OppoTurnDraw, secondsLeft: 0);
        World.Run(.5);
        table.Screen.Node.DestroyNow();
        World.Run(.5);
    }));
}
