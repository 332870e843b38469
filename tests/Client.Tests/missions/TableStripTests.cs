using cardGames;
using cardGames.models;
using cardGames.quests.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using Engine;
using Gallery.missions;
using Gallery.rewards;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

public sealed class TableStripTests : MissionRun
{
    private TableBannerView OpenStrip()
    {
        Game.CountEveryTable();
        Store.SetActiveMatch(new RummyActiveMatch(SampleEnd.PlainMatch()));
        Game.GiveSample("");
        var strip = Game.Host.Templates.Open("TableStrip", Game.Host.Root).Get<TableBannerView>()!;
        strip.Init(isFromLoseFocus: false);
        World.RunUntil(() => strip.Node.GetBelow<AdHocMissionInGameBannerView>() != null);
        World.Step();
        return strip;
    }

    /// <summary>Closed, the panel is narrow.</summary>
    [Fact]
    public void AMissionThatCountsCoinsShowsItsWholeFigure()
    {
        Game.LogIn();
        var figure = OpenStrip().dailyMissionInGameView.Node.AllBelow<Text>().Single(text => text.Node.Name == "ProgressBarText");
        foreach (var count in (string[])["5000/10K", "12.5K/15K", "100K/150K"])
        {
            figure.Content = count;
            Assert.False(figure.Layout.IsCut, $"{count} is cut.");
        }
    }

    [Fact]
    public void OneTooltipIsOpenAtATimeAndBothEndWithTheirMissions()
    {
        Server.EndInAMinute = true;
        Game.LogIn();
        var strip = OpenStrip();
        var panel = strip.dailyMissionInGameView;
        Assert.Equal((true, false), After("MissionPanel", seconds: 1));
        Assert.Equal((false, false), After("MissionPanel", seconds: 1));
        Assert.Equal((false, true), After("MissionButton", seconds: 1));
        Assert.Equal((true, false), After("MissionPanel", seconds: 1));
        Assert.Equal((false, false), After("MissionButton", seconds: 3.5));

        // A table that is rebuilt hides the strip for a moment.
        strip.TurnOff();
        strip.Node.Active = true;
        World.Skip(TimeSpan.FromSeconds(60));
        World.Run(1.5);
        Assert.Equal((false, true), (panel.Node.Active, Banner().Node.Get<AdHocMissionInGameBannerView>()!.expiredContainer!.Active));

        // The mission's panel loads the banners anew when it opens.
        AdHocMissionInGameBannerController Banner() => strip.Node.GetBelow<AdHocMissionInGameBannerController>()!;

        (bool, bool) After(string button, double seconds)
        {
            Game.Press(button);
            World.Run(seconds);
            return (panel.IsTooltipOpen, Banner().isTooltipOpened);
        }
    }

    [Fact]
    public void AtTheTurnOfTheDayThePanelComesBackWithTheNextMission()
    {
        Server.EndInAMinute = true;
        Game.LogIn();
        var panel = OpenStrip().dailyMissionInGameView;
        // Every mission counts here.
        Store.GetActiveMatch()!.Match!.Buy_in = 1_000_000;
        var first = SampleMissions.Held(MissionKind.Daily).Number;
        World.Skip(TimeSpan.FromSeconds(60));
        World.RunUntil(() => !panel.Node.IsActive);
        World.RunUntil(() => SampleMissions.Held(MissionKind.Daily) is var next && next.Number != first);
        Assert.True(panel.Node.IsActive);
        Assert.Equal(MissionController.Instance.GetTitleFromDailyChallenge(SampleMissions.Held(MissionKind.Daily).GetActiveChallenge()!), panel.m_title.Content);
    }

    [Theory]
    [InlineData("a press")]
    [InlineData("a quest that unfolds")]
    [InlineData("a rebuilt table")]
    public void TheOthersMakeWayForTheOpenMissionAndComeBackAfter(string end)
    {
        Game.LogIn();
        var strip = OpenStrip();
        Game.Press("MissionPanel");
        World.Run(1);
        Assert.True(strip.m_topicals.CanvasBounds.Bottom < 0);
        if (end == "a press")
            Game.Press("MissionPanel");
        else if (end == "a quest that unfolds")
            strip.HandleQuestPanel(show: true);
        else
            strip.TurnOff();
        World.Run(1.5);
        Assert.Equal(strip.m_mission.CanvasBounds.Top, strip.m_topicals.CanvasBounds.Top);
    }

    [Fact]
    public void PanelsThatMakeWayTakeNoClicks()
    {
        Game.LogIn();
        var strip = OpenStrip();
        Assert.True(IsClickable());
        strip.IsHandOpen = true;
        Assert.False(IsClickable());
        strip.IsHandOpen = false;
        Assert.True(IsClickable());

        bool IsClickable() => Game.Host.ReachableButtons().Any(button => button.Node.Name == "MissionPanel");
    }

    [Fact]
    public void TheStripBindsEitherQuestPanelAndSlidesItAside()
    {
        var strip = OpenStrip();
        foreach (var (version, type) in new[] { (QuestVersion.Boost, typeof(GameQuestBoostPanelView)), (QuestVersion.Original, typeof(GameQuestPanelView)) })
        {
            Store.SetQuests(new([new() { QuestVersion = version }]));
            strip.UpdateGamePanelReference(isQuest: true);
            Assert.IsType(type, strip.InGamePanel);
            Assert.Same(strip.InGamePanel.Node, Assert.Single(strip.m_questParent.Children, panel => panel.IsActive));
        }
        var quest = strip.InGamePanel!.Node;
        strip.HandleMissionPanel(show: true);
        World.Run(1);
        Assert.True(quest.CanvasBounds.Bottom < 0);
        strip.HandleMissionPanel(show: false);
        World.Run(1);
        Assert.Equal(strip.m_mission.CanvasBounds.Top, quest.CanvasBounds.Top);

        strip.m_questParent.Children[1].Get<Canvas>()!.Order += 3;
        strip.OverrideSortingOrderForQuestAndMission(21000);
        Assert.Equal([21000, 21003], strip.m_questParent.AllBelow<Canvas>().Select(canvas => canvas.Order));

        strip.TurnOff();
        SampleMissions.Held(MissionKind.Daily).Active_challenge_index = -1;
        strip.Node.Active = true;
        Assert.False(strip.dailyMissionInGameView.Node.IsActive);
    }
}

public sealed class MissionsAfterAMatchTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ARealMatchLeadsThroughItsPrizesToTheCounter(bool skips)
    {
        using var match = new LiveMatch("gin", TestTables.SingleRound);
        var (world, game) = (match.World, match.Game);
        game.ChangeMissions(mission =>
        {
            mission.Challenges.ForEach(challenge => challenge.Bet = 100);
            if (mission.Kind == MissionKind.PlayOnly)
                mission.Challenges = [new() { Kind = ChallengeKind.WinRoundsWithGin, Goal = 1, Prize = new() { Coins = 700 } }];
        });
        world.RunUntil(() => TableBannerView.Instance?.dailyMissionInGameView.IsTooltipOpen == true);
        var strip = TableBannerView.Instance!;
        var panel = strip.dailyMissionInGameView;
        world.RunUntil(() => strip.Node.GetBelow<AdHocMissionInGameBannerView>() != null);
        world.RunUntil(() => game.Host.FindButton("SkipButton") != null, gameSeconds: 90);
        if (skips)
            game.Press("SkipButton");

        foreach (var isOfMission in new[] { false, true })
        {
            world.RunUntil(() => PopupManager.Instance.GetOpenPopup is AdHocMissionClaimPopup);
            Assert.Equal(isOfMission, ((AdHocMissionClaimPopup)PopupManager.Instance.GetOpenPopup!).IsAMission);
            Assert.False(SampleEnd.Screen.EndGameUserControls.Node.Active);
            game.TakePrize();
        }
        world.RunUntil(() => game.Host.FindButton("LobbyButton") != null);
        world.Run(1.5);
        match.AssertBalanceAgrees();
        Assert.Equal(MissionController.Instance.GetTitleFromDailyChallenge(SampleMissions.Held(MissionKind.Daily).GetChallenges[1]), panel.m_title.Content);
        Assert.Equal("1", panel.m_unclaimedText.Content);

        game.Press("MissionPanel");
        world.Run(1);
        game.Press("Collect");
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is AdHocMissionClaimPopup);
        game.TakePrize();
        match.AssertBalanceAgrees();
        Assert.False(panel.m_unclaimedContainer.Active);
    }

    [Fact]
    public void APrizeFromTheLobbyThatComesDuringAMatchPutsNoWaitingSignOverIt()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        game.SetProgress(MissionKind.Daily, order: 1);
        var match = game.FetchTable(TestTables.Kavrels);
        game.Press("Missions");
        world.Faults.Add(Fault.Delay(Target.Command("claimChallengePrize"), seconds: 12, times: 1));
        world.Faults.Add(Fault.Delay(Target.Command("getChallenges"), seconds: 5));
        game.Press("Collect");
        game.Host.PressKey(KeyCode.Escape);
        game.Do(() => LobbyController.Instance.ConnectToTable(match));
        world.Run(14);
        Assert.Equal((false, false), (LobbyController.Instance.IsLobbyScene, CardGamesPopupManager.Instance.IsWaitingIndicationOn()));
    }

    [Fact]
    public void PlayInTheMissionsPopupLeadsToANewGame()
    {
        using var match = new LiveMatch("gin", TestTables.SingleRound);
        var (world, game) = (match.World, match.Game);
        game.ChangeMissions(mission => mission.Challenges.ForEach(challenge => (challenge.Bet, challenge.Goal) = (100, 9)));
        world.RunUntil(() => game.Host.FindButton("LobbyButton") != null, gameSeconds: 120);
        world.RunUntil(() => game.Host.Root.GetBelow<AdHocMissionEndGameBannerView>(onlyActive: true) != null);
        world.Run(2);
        var gameId = match.OnServer.GameId;
        game.Host.Click(game.Host.Root.GetBelow<AdHocMissionEndGameBannerView>(onlyActive: true)!.Node);
        world.Run(2);
        game.Press("Play");
        world.RunUntil(() => match.OnServer.GameId != gameId);
        Assert.Equal(TestTables.SingleRound.Id, match.OnServer.Table.Id);
    }

    /// <param name="hasQuest">The quest's report of the match has the whole balance before the tap.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheCoinsOfAMixedMissionsStageAreAddedOnceAtTheTap(bool hasQuest)
    {
        using var match = new LiveMatch("gin", hasQuest ? Rooms.Tables.First(table => table is { Game: "G", World: 3, Rounds: 1 }) : TestTables.SingleRound);
        var (world, game) = (match.World, match.Game);
        game.ChangeMissions(mission =>
        {
            if (mission.Kind != MissionKind.PlayOnly)
                return;
            mission.Id += 100;
            mission.Kind = MissionKind.PurchaseAndPlay;
            mission.Challenges[0] = new() { Kind = ChallengeKind.Play, Goal = 1, Prize = new() { Coins = 700 } };
        });
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is AdHocMissionClaimPopup, gameSeconds: 120);
        game.TakePrize();
        world.RunUntil(() => game.Host.FindButton("LobbyButton") != null);
        world.Run(1.5);
        match.AssertBalanceAgrees();
        // The quest's coins are still to fly.
        world.RunUntil(() => CardGamesPopupManager.Instance.Lobby_coins_balance!.Amount == ModelManager.Instance.GetUser()!.GetCoins());
    }
}
