using cardGames;
using cardGames.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.topicals.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.models;
using Engine;
using Gallery.quests;
using Gallery.topicals;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views.popups;

namespace Client.Tests;

/// <summary>The sample player's timed event in the lobby: how far he is, his chests, and the event's end.</summary>
public sealed class TimedEventTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public TimedEventTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
    }

    private static NewTopicalsController Events => NewTopicalsController.instance;

    private static PopupManager Popups => PopupManager.Instance;

    private static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    private Topicals Server => world.Backend.Get<Topicals>();

    private long CoinsOnServer => world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins);

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(0, "0 0", "0/0", "0/0")]
    [InlineData(5, "0 12", "5/12", "5/12")]
    [InlineData(12, "12 12", "12/12", "0/0")]
    [InlineData(13, "12 36", "13/36", "1/24")]
    [InlineData(500, "150 0", "150/150", "150/150")]
    public void ProgressRunsFromOneChestToTheNext(int points, string neighbours, string wholeBar, string fromLastChest)
    {
        game.BeginEvent(points);
        var (last, next) = Events.GetLastAndNextCheckpoints();
        Assert.Equal(neighbours, $"{last.Threshold} {next.Threshold}");
        Assert.Equal(wholeBar, Events.GetCurrentProgressionText(formatted: false));
        var (reached, target) = Events.GetCurrentRelativeProgression(relativeProgression: true);
        Assert.Equal(fromLastChest, $"{reached}/{target}");
    }

    [Theory]
    [InlineData(0, new int[0], "FREE!", "0/12", "1/12")]
    [InlineData(12, new[] { 0 }, "12/12", "12/36", "13/36")]
    public void OnceAChestIsCollectedThePointsLeadToTheNextOne(int points, int[] paid, string before, string after, string withNewPoints)
    {
        game.BeginEvent(points);
        game.Change(running => running.Paid = [.. paid]);
        game.FetchEvent();
        // Nobody else asks for the points after the claim.
        world.Faults.Add(Fault.Cut(Target.Command("topicalactivity/getUserPlanProgress")));
        OpenPopup();
        var score = Assert.IsType<RummyTopicalsPopupV2>(Popups.GetOpenPopup).progressBar.scoreText;
        Assert.Equal(before, score.Content);
        game.Press("Collect");
        TakePrize();
        Assert.Equal(after, score.Content);
        Assert.Null(game.Host.FindButton("Collect"));
        game.Change(running => running.Points++);
        world.Faults.Clear();
        world.RunUntil(() => score.Content == withNewPoints);
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void AChestIsPaidOnceAndTheLastOneBringsARicherRow()
    {
        game.BeginEvent(points: 160);
        game.Change(running => running.Paid = [0, 1, 2, 3]);
        game.FetchEvent();
        foreach (var (prize, next) in new[] { (50_000, "150/150"), (30_000, "10/18") })
        {
            OpenPopup();
            var before = CoinsOnServer;
            var popup = Popups.GetOpenPopup;
            game.Press("Collect");
            // A second click, on the other chest or the same one, does nothing while the first claim is under way.
            popup!.Node.AllBelow<rummy.RummyTopicalV2Chest>().ToList().ForEach(chest => chest.OnCollectButtonClicked());
            Assert.True(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
            TakePrize();
            Assert.False(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
            Assert.Equal((before + prize, before + prize), (CoinsOnServer, Coins));
            Assert.Equal(next, Events.GetCurrentProgressionText(formatted: false));
        }
        // The new row has replaced the old one's popup.
        Assert.IsType<RummyTopicalsPopupV2>(Popups.GetOpenPopup);
        Assert.Equal(1, Popups.ActivePopupCount);
        Assert.Equal([7_500, 7_500], Events.CurrentlyActiveTopical!.TopicalProgressBarCheckpoints.Take(2)
            .Select(chest => Events.GetGoodsListForCheckpoint(new() { orderID = chest.OrderId }).CoinsValue));
    }

    [Fact]
    public void AnEventWhoseRefreshWasLostComesBackAlsoAfterManyMatches()
    {
        game.BeginEvent();
        // As each return from a match does it.
        for (var match = 0; match < 8; match++)
        {
            TurnsController.Instance.AwaitNext();
            world.Skip(TimeSpan.FromMinutes(10));
        }
        world.Faults.Add(Fault.Cut(Target.Command("topicalactivity/getActivePlans"), times: 2));
        Events.NewTopicalKeysReceived([]);
        world.RunUntil(() => Events.CurrentlyActiveTopical == null);
        world.RunUntil(() => Events.CurrentlyActiveTopical != null, gameSeconds: 10);
        game.Host.TakeErrors();
    }

    [Fact]
    public void ThePopupOpensAlsoForTwoChestsAtTheSamePoints()
    {
        game.BeginEvent(points: 12);
        var chests = Events.CurrentlyActiveTopical!.ProgressData.TopicalProgressPoints;
        chests[1] = chests[1] with { Status = TopicalProgressBarCheckpoint.Collected };
        chests[2] = chests[2] with { Threshold = chests[1].Threshold };
        Events.OpenTopicalPopup(AddMode.ShowAndRemove);
        world.Run(2);
        Assert.IsType<RummyTopicalsPopupV2>(Popups.GetOpenPopup);
        Assert.Empty(game.Host.TakeErrors());
    }

    [Fact]
    public void AMessageThatComesBeforeTheEventOpensItsPopupWhenItIsThere()
    {
        game.BeginEvent();
        game.Dispose();
        world.Backend.Get<Messages>().Sample = "timed-event";
        world.Launch(SamplePlayer.Device).RunToLobby();
        world.RunUntil(FindsEventPopup, gameSeconds: 60);
    }

    [Theory]
    [InlineData(10, true)]
    [InlineData(60, false)]
    public void AMessagesWishForAnEventThatIsNotThereYetEndsSoon(double secondsBefore, bool opens)
    {
        game.Dispose();
        var run = world.Launch(SamplePlayer.Device).RunToLobby();
        ServerPlayerStateController.Instance.Set("Topical_FTUE_Shown", 1);
        Events.OpenForMessage(AddMode.DontShowIfPopupShown);
        world.Run(secondsBefore);
        run.BeginEvent();
        var hasOpened = false;
        for (var step = 0; step < 1_200 && !hasOpened; step++)
        {
            world.Step();
            hasOpened = FindsEventPopup();
        }
        Assert.Equal((true, opens), (Events.IsActive, hasOpened));
    }

    [Fact]
    public void TheChestsThatWereReadyWhenTheEventEndsAreHandedOutSoonAfter()
    {
        game.Dispose();
        var run = world.Launch(SamplePlayer.Device).RunToLobby();
        run.BeginEvent(points: 13);
        Server.EndsInAMinute = true;
        run.FetchEvent();
        OpenPopup();
        Assert.NotNull(run.Host.FindButton("Collect"));
        world.RunUntil(() => Popups.GetOpenPopup is GenericMessagePopup { m_title.Content: "WHOOPS!" }, gameSeconds: 70);
        run.Press("OK");
        world.RunUntil(() => Popups.GetOpenPopup is GeneralBonusPopup, gameSeconds: 60);
    }

    [Fact]
    public void AChestThatAMatchHasReachedIsHandedOutAfterItAlsoIfTheEventHasEndedMeanwhile()
    {
        game.Dispose();
        var run = world.Launch(SamplePlayer.Device).RunToLobby();
        run.BeginEvent(points: 5);
        run.Change(running => running.Paid = [0]);
        Server.EndsInAMinute = true;
        run.FetchEvent();
        Popups.RemoveAllPopups();
        LobbyController.Instance.ConnectToTable(RummyModelManager.Instance.GetSingleRummyMatch("111"));
        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal }, gameSeconds: 30);
        world.Backend.Get<TableEvents>().Reward(new(ModelManager.Instance.GetUser()!.GetID(), MomentKind.GinOrHunt));
        world.RunUntil(() => Events.CurrentlyActiveTopical is { TopicalPoints: 15, IsOver: true }, gameSeconds: 70);
        world.Run(1);

        GameController.Instance.SendQuitGameCommand();
        world.Run(2);
        GameController.Instance.GoToLobby(LobbyController.Instance.OnBackToLobbyAfterGame);
        world.RunUntil(() => Popups.GetOpenPopup is GeneralBonusPopup, gameSeconds: 60);
    }

    [Fact]
    public void ANewRowWaitsBehindAnotherPopup()
    {
        game.BeginEvent(points: 160);
        OpenPopup();
        Popups.ShowMessagePopup("A prize", AddMode.ShowAndKeep);
        game.Change(running => running.Row = 1);
        Events.UpdateTopicalProgress();
        world.Run(2);
        Assert.IsType<MessagePopup>(Popups.GetOpenPopup);
        Popups.HidePopup();
        world.Run(2);
        Assert.IsType<RummyTopicalsPopupV2>(Popups.GetOpenPopup);
        Assert.Equal(1, Popups.ActivePopupCount);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void AFailedClaimCanBeRepeatedAndThePlayerHasThePrizeBeforeHeCollectsIt(bool wasPaidAtFirst, bool laterBalanceComesFirst)
    {
        game.BeginEvent();
        if (wasPaidAtFirst)
            world.Faults.Add(Fault.CutAfter(Target.Command("topicalactivity/collectStagePrizes")));
        else
            Server.RefuseClaims = true;
        OpenPopup();
        game.Press("Collect");
        world.RunUntil(() => Popups.GetOpenPopup is GenericMessagePopup);
        Assert.NotEmpty(game.Host.TakeErrors());
        Server.RefuseClaims = false;
        world.Faults.Clear();
        OpenPopup();
        game.Press("Collect");
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>() != null);
        Assert.Equal((CoinsOnServer, true), (Coins, Events.isCurrentlyCollecting));
        if (laterBalanceComesFirst)
        {
            var before = Coins;
            BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Hourly);
            world.RunUntil(() => Coins > before);
        }
        OverlaysManager.Instance.EndScene();
        Assert.Equal((CoinsOnServer, false), (Coins, Events.isCurrentlyCollecting));
    }

    [Fact]
    public void TheGameCanEndWhileAPrizeIsShown()
    {
        game.BeginEvent();
        OpenPopup();
        game.Press("Collect");
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>() != null);
        Assert.Null(Record.Exception(game.Host.Dispose));
    }

    [Theory]
    [InlineData(EventRequest.Plans)]
    [InlineData(EventRequest.Configurations)]
    [InlineData(EventRequest.Progress)]
    public void WithoutAllThreeAnswersThereIsNoEventAndEverybodyHearsOfIt(EventRequest failing)
    {
        game.BeginEvent();
        var heard = new List<bool>();
        Events.OnTopicalsDataReceived += topical => heard.Add(topical != null);
        Server.Failing = failing;
        Events.InitializeTopical();
        world.RunUntil(() => heard.Count > 0);
        Assert.Equal([false], heard);
        Assert.False(Events.IsActive);
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void AnEventEndsInItsPopupAndInTheLobby()
    {
        game.BeginEvent();
        Server.EndsInAMinute = true;
        game.FetchEvent();
        OpenPopup();
        world.Skip(TimeSpan.FromSeconds(62));
        world.Run(2);
        Assert.Equal("This event has ended...\nDon't worry, more Chests are coming soon", Assert.IsType<GenericMessagePopup>(Popups.GetOpenPopup).m_message.Content);
        Assert.Null(Events.CurrentlyActiveTopical);
        // The next turn is a quest's.
        Events.InitializeTopical();
        world.Run(2);
        Assert.Null(Events.CurrentlyActiveTopical);
    }

    /// <summary>The client forgets an event that is over.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ALoginBringsTheChestsThatAnEndedEventHasLeft(bool nextEventBeginsBefore)
    {
        game.BeginEvent(points: 40);
        var before = CoinsOnServer;
        var ready = Events.GetCheckpointsWithState(ProgressBarCheckpointState.ReadyToCollect)
            .Sum(chest => Events.GetGoodsListForCheckpoint(new() { orderID = chest.OrderId }).CoinsValue);
        Assert.NotEqual(0, ready);
        world.Skip(Turns.Length);
        if (nextEventBeginsBefore)
        {
            game.FetchQuests();
            world.Skip(Turns.Length);
            game.FetchEvent();
            Assert.Equal(0, Events.CurrentlyActiveTopical!.TopicalPoints);
        }
        for (var logins = 0; logins < 2; logins++)
        {
            game.LogIn();
            game.CollectGreeting();
            Assert.Equal((before + ready, before + ready), (CoinsOnServer, Coins));
        }
    }

    [Fact]
    public void BelowTheLevelOfEventsThePlayerBeforeLeavesNothing()
    {
        game.BeginEvent();
        game.LogIn("somebody-else");
        Events.InitializeTopical();
        Assert.Null(Events.CurrentlyActiveTopical);
        Events.FooterButtonClicked();
        world.Run(1);
        Assert.Equal("CONTENT LOCKED\nThis feature will unlock as soon as you reach Level 17!", Assert.IsType<MessagePopup>(Popups.GetOpenPopup).Message);
    }

    [Theory]
    [InlineData("getActivePlans")]
    [InlineData("getInGameConfigurations")]
    [InlineData("getUserPlanProgress")]
    public void AnotherLoginDuringTheFetchIsNoError(string command)
    {
        game.BeginEvent();
        world.Faults.Add(Fault.Delay(Target.Command("topicalactivity/" + command), .5, times: 1));
        Events.InitializeTopical();
        world.Run(.3);
        game.LogIn("somebody-else");
        world.Run(1);
        Assert.Empty(game.Host.TakeErrors());
    }

    [Fact]
    public void AMissingBundleLeavesTheEventPlayable()
    {
        game.BeginEvent();
        Server.BundleIsMissing = true;
        game.FetchEvent();
        Assert.NotEmpty(game.Host.TakeErrors());
        Assert.True(Events.IsActive);
        OpenPopup();
        Assert.IsType<RummyTopicalsPopupV2>(Popups.GetOpenPopup);
    }

    [Fact]
    public void PicturesThatWereLostComeWhenTheLineIsBack()
    {
        world.Faults.Add(Fault.Cut(Target.Content("*Topicals/*")));
        game.BeginEvent();
        Assert.NotEmpty(game.Host.TakeErrors());
        world.Faults.Clear();
        world.RunUntil(() => Events.GetLoadedTopicalSprite(NewTopicalsController.Topical_Header_AssetName) != null);
        world.RunUntil(() => Events.GetLoadedTopicalSprite(NewTopicalsController.Topical_Theme_Large) != null);
    }

    [Fact]
    public void TheBackKeyDoesNotReachThePopupBelowAPrize()
    {
        game.BeginEvent();
        OpenPopup();
        game.Press("Collect");
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>() != null);
        PressBack();
        Assert.IsType<RummyTopicalsPopupV2>(Popups.GetOpenPopup);
        TakePrize();
        PressBack();
        Assert.Null(Popups.GetOpenPopup);
    }

    private void PressBack()
    {
        game.Host.PressKey(KeyCode.Escape);
        world.Run(1);
    }

    /// <summary>Closes whatever else has opened.</summary>
    private static bool FindsEventPopup()
    {
        if (Popups.GetOpenPopup is { IsClosing: false } and not RummyTopicalsPopupV2)
            Popups.HidePopup();
        return Popups.GetOpenPopup is RummyTopicalsPopupV2;
    }

    private void OpenPopup()
    {
        Popups.RemovePopups();
        Events.OpenTopicalPopup(AddMode.ShowAndRemove);
        world.Run(1);
    }

    private void TakePrize()
    {
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>() != null);
        world.Run(1);
        game.Press("Collect");
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>() == null);
        world.Run(1);
    }
}
