using cardGames;
using cardGames.models;
using Engine;
using Gallery.topicals;
using LocalServer;
using rummy.views;

namespace Client.Tests;

/// <summary>The points of a timed event at a real table, where each moment brings its own: 2, 5 and 10, and 3 for kavrels.</summary>
public sealed class EventAtTableTests : IDisposable
{
    private readonly LiveMatch match = LiveMatch.AtOwnTurn();
    private readonly List<int> shown = [];

    public EventAtTableTests()
    {
        match.Game.BeginEvent(points: 13);
        Events.NewRoundStarted(newGame: true, missionsPresent: false);
    }

    private static NewTopicalsController Events => NewTopicalsController.instance;

    private static TopicalsInGameView Panel => TableBannerView.Instance!.topicalsInGameView;

    /// <summary>The awards whose keys have come, and the panel's text.</summary>
    private string Shown => $"{string.Join(' ', shown)}: {Panel.progressBarText.Content}";

    public void Dispose() => match.Dispose();

    [Fact]
    public void ThePanelNamesKavrelsOnlyWhereTheTablePaysThem()
    {
        var table = (SingleMatch)ModelManager.Instance.GetActiveMatch()!.Match!;
        Assert.Equal("Opponent pick up, Knock, Gin", ListedAt(thresholds: []));
        Assert.Equal("Opponent pick up, Kavrels, Knock, Gin", ListedAt(thresholds: [10, 30]));

        string ListedAt(int[] thresholds)
        {
            table.KavrelsThresholds = thresholds;
            Events.NewRoundStarted(newGame: true, missionsPresent: false);
            match.World.Step();
            return string.Join(", ", Panel.eventsListContainer.AllBelow<TopicalEventListItem>().Select(line => line.eventTitle.Content));
        }
    }

    [Fact]
    public void QuickAwardsAreShownOneAfterAnother()
    {
        Earn(MomentKind.OpponentPickedUp, MomentKind.Knock, MomentKind.GinOrHunt, MomentKind.Kavrels);
        Run(9);
        Assert.Equal("1 3 4: 30/36", Shown);
        // The points for kavrels wait for the match's summary, and come once.
        Events.TriggerKavrelsEvent();
        Events.TriggerKavrelsEvent();
        Run(3);
        Assert.Equal(("1 3 4 2: 33/36", 20, false), (Shown, Events.TopicalAwardSum, Events.animationPlaying));
    }

    [Fact]
    public void AwardsAndTheirCountWaitForTheStrip()
    {
        var strip = TableBannerView.Instance!;
        Earn(MomentKind.OpponentPickedUp);
        Run(.5);
        strip.Node.Active = false;
        Earn(MomentKind.Knock);
        Run(3);
        Assert.Equal([1], shown);
        strip.Node.Active = true;
        Run(6);
        Assert.Equal("1 3: 20/36", Shown);

        Earn(MomentKind.GinOrHunt);
        match.World.RunUntil(() => Panel.progressBarText.Content == "24/36");
        strip.Node.Active = false;
        Run(1);
        strip.Node.Active = true;
        Run(3);
        Assert.Equal("30/36", Panel.progressBarText.Content);
    }

    [Fact]
    public void AnAwardWaitsWhileTheMissionsPanelHasTheStrip()
    {
        var strip = TableBannerView.Instance!;
        strip.HandleMissionPanel(show: true);
        Run(.5);
        Earn(MomentKind.Knock);
        Run(2);
        Assert.Equal((true, 0), (Panel.Node.CanvasBounds.Bottom < 0, shown.Count));
        strip.HandleMissionPanel(show: false);
        Run(3);
        Assert.Single(shown);
    }

    [Fact]
    public void AwardsThatALostConnectionKeepsAwayComeWithTheReturn()
    {
        Earn(MomentKind.OpponentPickedUp);
        Run(.5);
        LiveMatch.Cut();
        Earn(MomentKind.Knock);
        match.RunThroughReconnect();
        Run(8);
        Assert.Equal((7, 7), (Events.TopicalAwardSum, Events.TopicalInGameAwardsList.Sum(award => award.AwardedTopicalPoints)));
        Assert.Equal("20/36", Panel.progressBarText.Content);
    }

    [Fact]
    public void AfterTheMatchThePanelCountsTheChestsThatAreStillReady()
    {
        Panel.ShowUnclaimedCounter();
        Assert.Equal("2", Panel.unclaimedCounterText.Content);
        foreach (var left in new[] { true, false })
        {
            match.Game.Change(running => running.Collect(left ? 0 : 1));
            Events.UpdateTopicalProgress();
            Run(1);
            Assert.Equal(left, Panel.unclaimedCounterContainer.Active);
        }
    }

    [Fact]
    public void OnTheEndScreenTheMissionsPanelDoesNotCoverThePoints()
    {
        var strip = TableBannerView.Instance!;
        strip.Node.Active = strip.m_missionParent.Active = true;
        strip.MovePanelsToEndGamePositions();
        Panel.CloseIfOpen();
        Events.PlayEndGameAnimation(showOnlyOnMovingStage: false, emptyEndgameExtraData: false);
        Earn(MomentKind.GinOrHunt);
        match.World.RunUntil(() => Panel.eventAnimator.Node.IsActive);
        Run(1.2);
        // The key is wider than its panel, so it reaches over the next one.
        var rim = new Node(Panel.eventAnimator.Node, "Rim") { AnchorMin = new(1, .5f), AnchorMax = new(1, .5f), Position = new(-20, 0), Size = new(4) };
        rim.Add<Shape>();
        match.World.Step();
        Assert.True(strip.dailyMissionInGameView.Node.CanvasBounds.Contains(rim.Middle.X, rim.Middle.Y));
        Assert.True(match.Game.Host.CanClick(rim));
    }

    [Fact]
    public void ANewMatchForgetsWhatTheLastOneHasEarned()
    {
        Earn(MomentKind.Kavrels, MomentKind.OpponentPickedUp, MomentKind.Knock);
        Run(.5);
        Events.NewRoundStarted(newGame: true, missionsPresent: false);
        Events.TriggerKavrelsEvent();
        Run(5);
        Assert.Equal([1], shown);
        Assert.Equal((0, 0), (Events.TopicalAwardSum, Events.TopicalInGameAwardsList.Count));
        Earn(MomentKind.GinOrHunt);
        Run(1);
        Assert.Equal([1, 4], shown);
    }

    [Fact]
    public void AfterTheEventsEndTheMatchKeepsItsPointsAndTheNextOneDoesNotCount()
    {
        match.World.Backend.Get<Topicals>().EndsInAMinute = true;
        match.Game.FetchEvent();
        Events.NewRoundStarted(newGame: true, missionsPresent: false);
        Earn(MomentKind.Knock);
        match.Plays = true;
        Run(65);
        var earned = Events.TopicalAwardSum;
        Assert.NotEqual(0, earned);
        Earn(MomentKind.Knock);
        Run(1);
        Assert.Equal((true, earned), (Events.IsTopicalActiveOnTable, Events.TopicalAwardSum));
        ModelManager.Instance.TopicalModel = null;
        Events.NewRoundStarted(newGame: true, missionsPresent: false);
        Assert.False(Events.IsTopicalActiveOnTable);
    }

    private void Earn(params MomentKind[] moments) => Array.ForEach(moments, kind => match.Events.Reward(new(LiveMatch.PlayerId, kind)));

    private void Run(double seconds)
    {
        for (var left = seconds; left > 0; left -= .1)
        {
            match.World.Run(.1);
            if (Events is { animationPlaying: true, TopicalAward: { } award } && (shown.Count == 0 || shown[^1] != award.GameEventId))
                shown.Add(award.GameEventId);
        }
    }
}
