using common;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>No message names a lesson, so client and server must each come to the same one.</summary>
public sealed class LessonChoiceTests : IDisposable
{
    private readonly TestWorld world = new(seed: 5);

    public void Dispose() => world.Dispose();

    // Of the lobby's tables, 111 and 1101 are where a newcomer is led, 103 is a turbo table, 113 costs 500 and 114 more. The others are test tables.
    [Theory]
    [InlineData("kavrels", 1, 111, "", "GinLesson", "gin")]
    [InlineData("kavrels", 1, 113, "", "GinLesson", "gin")]
    [InlineData("kavrels", 1, 114, "", null, null)]
    [InlineData("kavrels", 1, 103, "", null, null)]
    [InlineData("kavrels", 1, 9002, "", null, null)]
    [InlineData("kavrels", 1, 9101, "", null, null)]
    [InlineData("kavrels", 1, 111, "FtueKillSwitch", null, null)]
    [InlineData("kavrels", 2, 111, "FtueKillSwitch", "PassLesson", "pass")]
    [InlineData("kavrels", 2, 111, "FtueNewKillSwitch", null, null)]
    [InlineData("kavrels", 3, 111, "", null, null)]
    [InlineData("brisko", 1, 1101, "FtueKillSwitchV9B", "ContractHuntLesson", "hunt")]
    [InlineData("brisko", 1, 9101, "FtueKillSwitchV9A", null, null)]
    [InlineData("brisko", 2, 9101, "FtueKillSwitchV9B", null, null)]
    [InlineData("brisko", 3, 9101, "FtueKillSwitchV9C", null, null)]
    [InlineData("brisko", 4, 9101, "", null, null)]
    [InlineData("brisko", 5, 9101, "FtueKillSwitchV9E", null, null)]
    [InlineData("brisko", 1, 9103, "", null, null)]
    [InlineData("brisko", 1, 9001, "", null, null)]
    [InlineData("tessora", 2, 9216, "FtueKillSwitchV9B", "TileMeldLesson", "meld")]
    [InlineData("tessora", 4, 9201, "", null, null)]
    [InlineData("tessora", 6, 9201, "", null, null)]
    public void ClientAndServerChooseTheSameLesson(string brand, int number, int tableId, string killSwitch, string? overlay, string? deal)
    {
        if (killSwitch != "")
            world.Backend.Get<Settings>().Set(killSwitch, true);
        var table = world.Backend.Get<Lobby>().FindTable($"{tableId}")!;
        var game = new SampleLesson("", brand, number, table).Begin(world, SamplePlayer.Device);
        if (table.Game == "G" && number == 2)
            world.RunUntil(() => GameController.Instance.currentTable!.IsPlayerTurn);

        var shown = OverlaysManager.Instance.IsOverlayShown ? OverlaysManager.Instance.GetShownOverlay.Node.Name : null;
        Assert.Equal((overlay, deal == null ? null : "lesson-" + deal), (shown, game.MatchOnServer()!.Lesson));
    }

    [Fact]
    public void ALessonWaitsWhileThePlayerGoesOnWithAPerson()
    {
        var fourth = new SampleLesson("", "brisko", 4, TestTables.Classic);
        var matchmaking = world.Backend.Get<Matchmaking>();
        matchmaking.OpponentAfterSeconds = -1;
        var friend = new WirePlayer(world, "friend");
        friend.AskFor(fourth.Table.Id);
        var game = fourth.Begin(world);
        matchmaking.OpponentAfterSeconds = 1;
        for (var match = 1; match <= 2; match++)
        {
            friend.Await("C3");
            world.RunUntil(() => GameController.Instance.currentTable!.State is >= RummyGameState.PlayerTurnDraw and < RummyGameState.EndRound);
            Assert.False(GameController.Instance.IsInTutorial);
            friend.Quit();
            RunToEndOfMatch(game);
            friend.AnswerRematch(match == 1);
            if (match == 1)
                Controls()!.RematchClicked();
        }

        Controls()!.NewMatchClicked();

        world.RunUntil(() => GameController.Instance.IsInTutorial, gameSeconds: 60);
        Assert.Equal("lesson-jokers", game.MatchOnServer()!.Lesson);
    }

    // The other tests sit down at test tables with a count that was set for them. These are the lobby's own tables, and the count is earned.
    [Theory]
    [InlineData("kavrels", "gin", "pass")]
    [InlineData("brisko", "hunt", "meld")]
    [InlineData("tessora", "hunt", "meld")]
    public void ANewcomerIsLedIntoHisFirstLessonAndANewGameBringsTheSecond(string brand, string first, string second)
    {
        var game = world.Launch("newcomer", brand);
        world.RunUntil(() => GameController.Instance.IsInTutorial, gameSeconds: 90);
        var table = GameController.Instance.currentTable!;
        TableRobot.Add<LessonRobot>().ThinkingTime = .05;
        world.RunUntil(() => game.MatchOnServer()!.Score > 0, gameSeconds: 60);
        Assert.Equal(("lesson-" + first, false), (game.MatchOnServer()!.Lesson, game.MatchOnServer()!.HasLeftLesson));

        world.RunUntil(() => table.State == RummyGameState.EndGame || (table.IsPlayerTurn && table.GetRoundNumber() == 2), gameSeconds: 90);
        if (table.IsPlayerTurn)
            TableView.Instance!.HeaderView.menuView.QuitMatch();
        RunToEndOfMatch(game);
        Controls()!.NewMatchClicked();
        world.RunUntil(() => GameController.Instance.IsInTutorial || OverlaysManager.Instance.GetActiveOverlay<PassTutorialOverlay>() != null, gameSeconds: 60);
        Assert.Equal("lesson-" + second, game.MatchOnServer()!.Lesson);
    }

    [Fact]
    public void TheCountsAgreeAfterAReturnAQuitARematchAndARestart()
    {
        var tables = world.Backend.Get<Tables>();
        tables.OpponentsRematchAnswer = RematchAnswer.Yes;
        var game = new SampleLesson("", "brisko", 1, TestTables.ClassicSingleRound).Begin(world);
        TableRobot.Add<LessonRobot>().ThinkingTime = .05;
        world.RunUntil(() => Controls()?.Node.Active == true, gameSeconds: 120);
        var first = game.MatchOnServer()!.GameId;
        Controls()!.RematchClicked();
        world.RunUntil(() => GameController.Instance.IsInTutorial);
        Assert.NotEqual(first, game.MatchOnServer()!.GameId);
        Assert.Equal((2, "lesson-meld"), (Count(), game.MatchOnServer()!.Lesson));

        // The deal has counted this match, so the return to it must not.
        GameController.Instance.StartReconnectFlow();
        RunThroughReturn();
        Assert.Equal((2, false), (Count(), GameController.Instance.IsInTutorial));

        game.Dispose();
        game = world.Launch(brand: "brisko");
        RunThroughReturn();
        Assert.Equal(2, Count());
        TableView.Instance!.HeaderView.menuView.QuitMatch();
        world.RunUntil(() => game.MatchOnServer()!.State == MatchState.GameOver);
        Assert.Equal(2, Count());
        game.LogIn();
        Assert.Equal(2, Count());

        static int Count() => GameController.GamesPlayedOf(GameType.Contract);

        void RunThroughReturn()
        {
            world.RunUntil(() => RummyGameServerManager.Instance.BlockIncomingPlayCommands, gameSeconds: 60);
            world.RunUntil(() => !RummyGameServerManager.Instance.BlockIncomingPlayCommands);
        }
    }

    [Fact]
    public void ALaterDealStartsNoLessonAgain()
    {
        var game = SampleLesson.Named("gin").Begin(world);
        // He is back at the table before the deal.
        world.Backend.Get<Tables>().SecondsBetweenRounds = 15;
        TableRobot.Add<LessonRobot>().ThinkingTime = .05;
        world.RunUntil(() => game.MatchOnServer()!.State == MatchState.BetweenRounds, gameSeconds: 60);
        world.Run(1);
        LiveMatch.Cut();
        world.RunUntil(
            () => GameController.Instance.currentTable is { State: > RummyGameState.Deal and < RummyGameState.EndRound } table && table.GetRoundNumber() == 2,
            gameSeconds: 60);
        Assert.False(GameController.Instance.IsInTutorial);
        Assert.InRange(game.MatchOnServer()!.SecondsLeft, 1, 30);
    }

    [Fact]
    public void ANewcomerGetsTheComputerWhichDropsItsScriptWhenHeStrays()
    {
        var ann = new WirePlayer(world, "ann", isNewcomer: true);
        var ben = new WirePlayer(world, "ben");
        ben.AskFor(TestTables.Regular.Id);
        ann.SitDown(TestTables.Regular);
        Assert.Equal(("lesson-gin", null), (ann.View.Lesson, ben.View.Lesson));

        // The script would have the computer draw, and throw its ace.
        ann.Play("{2}");
        ann.Play("{3,9D}");
        world.RunUntil(() => ann.View is { HasLeftLesson: true, IsPlayersTurn: true });
        Assert.Contains("AH", ann.View.OpponentHand);
    }

    private static EndGameUserControls? Controls() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()?.EndGameUserControls;

    private void RunToEndOfMatch(TestGame game) => world.RunUntil(() =>
    {
        // The end screen waits for popups such as that of a new level.
        if (PopupManager.Instance.IsPopupShown)
            game.Host.PressKey(KeyCode.Escape);
        return Controls()?.Node.Active == true;
    }, gameSeconds: 90);
}
