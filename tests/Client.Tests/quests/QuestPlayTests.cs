using cardGames;
using cardGames.models;
using cardGames.quests;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.controllers;
using common.ims;
using Engine;
using Gallery.quests;
using Gallery.topicals;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>Whole matches against the real server, from the lobby to the end screen and back.</summary>
public sealed class QuestPlayTests : IDisposable
{
    private static readonly TableOffer table = Rooms.Tables.First(table => table is { Game: "G", World: 3, Rounds: 1 });

    private readonly TestWorld world = new(seed: 3);
    private readonly TestGame game;

    public QuestPlayTests()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.RunUntil(() => QuestsController.Instance.GetActiveQuest() != null);
    }

    private static QuestsController Controller => QuestsController.Instance;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    private static long Box => Popups.Lobby_coins_balance!.Amount;

    private static string State
    {
        get
        {
            var quest = SampleQuests.Held;
            var stages = quest.CompletedStages.Select(stage => stage.StageState.ToString()[0]).Join("");
            return $"{quest.QuestVersion} {quest.State} {quest.CurrStageIndex + 1}: {quest.CurrentStageData.CurrentQuestPoints} {stages}";
        }
    }

    private long CoinsOnServer => world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins);

    public void Dispose() => world.Dispose();

    [Fact]
    public void AnOriginalQuestIsPlayedToItsEndAndABoostQuestFollows()
    {
        Assert.Equal("Original Active 4: 680 AAA", State);
        var prize = SampleQuests.Held.Stages[3].ImsGoodsList!.CoinsValue;
        game.PlayToEndScreen(table, SampleQuests.Win);
        Assert.InRange(RunPanel(prize), 2, 10);
        // The momentum from before this match had lapsed. The new one must outlast the replay.
        Assert.Equal(("Original Active 5: 780 AAAA", 1), (State, SampleQuests.Held.CurrentMomentumData.CurrentMomentumQuestPoints));
        game.ReturnToLobby();

        // Leaving brings no points, and the end screen comes all the same if the report is lost.
        world.Backend.Get<Quests>().ReportFails = true;
        game.PlayToEndScreen(table, SampleQuests.Quit);
        world.Backend.Get<Quests>().ReportFails = false;
        game.ReturnToLobby();
        Assert.Equal("Original Active 5: 780 AAAA", State);
        game.PlayToEndScreen(table, SampleQuests.Win);
        RunPanel();
        game.ReturnToLobby();
        Assert.Equal("Original Active 5: 880 AAAA", State);
        game.PlayToEndScreen(table, SampleQuests.Win);
        RunPanel();
        Assert.Equal("Original Complete 5: 1000 AAAAC", State);

        game.Press("Collect");
        var popup = WaitFor<QuestRewardPopup>();
        world.Backend.Get<Quests>().RefuseClaims = true;
        var before = Coins;
        popup.ClaimButtonClicked();
        WaitFor<GenericMessagePopup>();
        Popups.HidePopup();
        world.RunUntil(() => !Popups.IsPopupShown);
        Assert.Equal((before, before), (Coins, Box));
        world.Backend.Get<Quests>().RefuseClaims = false;

        // The prize waits in the lobby, after what greets the player there.
        game.ReturnToLobby();
        world.RunUntil(() => Popups.IsPopupShown);
        Popups.HidePopup();
        popup = WaitFor<QuestRewardPopup>();
        popup.ClaimButtonClicked();
        world.RunUntil(() => NewTopicalsController.instance.IsActive);
        world.Run(.3);
        Assert.Equal((before + 50_000, CoinsOnServer, Coins, null), (Coins, Coins, Box, Controller.GetActiveQuest()));
        AssertSameGoods();
        EndEvent();
        Assert.Equal("Boost Active 1: 0 ", State);
        game.Host.TakeErrors();
    }

    [Theory]
    [InlineData("kavrels", "brisko", "C")]
    [InlineData("brisko", "kavrels", "G")]
    [InlineData("tessora", "kavrels", "G")]
    public void AMatchCountsAlsoIfItIsResumedInAnotherBrand(string brand, string next, string nextGame)
    {
        game.Dispose();
        var first = world.Launch(SamplePlayer.Device, brand).RunToLobby();
        var played = Enum.Parse<Brand>(brand, ignoreCase: true).Game();
        LobbyController.Instance.ConnectToTable(first.FetchTable(Rooms.Tables.First(offer => offer is { World: 3, Rounds: 1 } && offer.Game == played)));
        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        first.Dispose();
        var other = world.Launch(SamplePlayer.Device, next);
        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        world.Run(2);
        SampleQuests.Win(other);
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() is { EndGameUserControls.Node.Active: true }, 120);
        Assert.Equal("Original Active 5: 780 AAAA", State);

        // The brand's own tables count after it.
        SampleQuests.ReturnToLobby(other);
        world.Run(3);
        Assert.NotNull(RummyQuestsController.Instance.GetQuestForMatch(other.FetchTable(Rooms.Tables.First(offer => offer.Game == nextGame && offer.World == 3))));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AReportThatComesOnlyInTheLobbyStillBringsThePrize(bool isLostAtFirst)
    {
        world.Faults.Add(isLostAtFirst
            ? Fault.CutAfter(Target.Command("quests/endGameSingle"), times: 3)
            : Fault.Delay(Target.Command("quests/endGameSingle"), 4.5, times: 1) with { After = true });
        GinRobot.SitDown(game, game.FetchTable(table));
        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        SampleQuests.Win(game);
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null);
        game.ReturnToLobby();
        Assert.NotNull(game.DifferenceInBalances());
        world.Run(isLostAtFirst ? 12 : 5);
        Assert.Equal((null, "Original Active 5: 780 AAAA"), (game.DifferenceInBalances(), State));
        AssertSameGoods();
    }

    [Fact]
    public void APrizeWhoseReportComesOnTheEndScreenIsCountedOnlyAsItFlies()
    {
        world.Faults.Add(Fault.Delay(Target.Command("quests/endGameSingle"), 3, times: 1) with { After = true });
        var prize = SampleQuests.Held.Stages[3].ImsGoodsList!.CoinsValue;
        game.PlayToEndScreen(table, SampleQuests.Win);
        Assert.InRange(RunPanel(prize), 2, 10);
    }

    [Fact]
    public void APrizeWhoseReportComesAfterTheQuestsEndIsNotLost()
    {
        world.Faults.Add(Fault.CutAfter(Target.Command("quests/endGameSingle"), times: 5));
        game.PlayToEndScreen(table, SampleQuests.Win);
        Assert.NotEqual(CoinsOnServer, Coins);
        Assert.Null(game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
        world.Backend.Get<Quests>().Next = QuestKind.Boost;
        game.FetchQuests();
        world.Run(20);
        Assert.Equal((CoinsOnServer, "Boost Active 1: 0 "), (Coins, State));
        AssertSameGoods();
        game.Host.TakeErrors();
    }

    [Fact]
    public void AListThatComesAtATableWhichDoesNotCountShowsNoPanel()
    {
        var cheapest = Rooms.Tables.Where(offer => offer is { Game: "G", Rounds: 1 }).MinBy(offer => offer.BuyIn)!;
        game.PlayToEndScreen(cheapest, _ =>
        {
            game.FetchQuests();
            world.Run(1);
            Assert.Null(game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
            SampleQuests.Win(game);
        });
        game.FetchQuests();
        world.Run(1);
        Assert.Null(game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
    }

    [Fact]
    public void APrizeThatIsLeftBehindWaitsForTheEndOfTheNextMatch()
    {
        game.LeadToEndOfStage(5);
        var endScreen = game.PlayToEndScreen(table, SampleQuests.Win);
        Assert.Equal(cardGames.quests.models.QuestState.Complete, SampleQuests.Held.State);
        world.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), 4, times: 1));
        endScreen.EndGameUserControls.NewMatchClicked();
        world.RunUntil(() =>
        {
            Assert.IsNotType<QuestRewardPopup>(Popups.GetOpenPopup);
            return GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal and < RummyGameState.EndGame };
        });
        game.FetchQuests();
        world.Run(3);
        Assert.Null(Popups.GetOpenPopup);
        Assert.Null(game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));

        GameController.Instance.GoToLobby(LobbyController.Instance.OnBackToLobbyAfterGame);
        world.RunUntil(() =>
        {
            if (Popups.GetOpenPopup is { IsClosing: false } and not QuestRewardPopup)
                Popups.HidePopup();
            return Popups.GetOpenPopup is QuestRewardPopup;
        });
    }

    /// <summary>The tables' badges and the end screen count bags, so each must bring as much as any other.</summary>
    [Theory]
    [InlineData(5_000, 3, 30)]
    [InlineData(15_000, 6, 60)]
    public void TwiceAsManyBagsFillABoostQuestTwiceAsFar(int buyIn, int bags, int points)
    {
        game.BeginQuest(QuestKind.Boost);
        GinRobot.SitDown(game, game.FetchTable(Rooms.Tables.First(table => table is { Game: "G", World: 3 } && table.BuyIn == buyIn)));
        world.RunUntil(() => Controller.questBoostAwardsList.Count == 3);
        Assert.Equal((bags, points), (Controller.questBoostAwardsList.Sum(award => award.BagsCount), Controller.questBoostAwardsList.Sum(award => award.DicePoints)));
    }

    [Fact]
    public void ABoostQuestCountsItsBagsHoweverTheMatchEndsAndPaysEachPrizeOnce()
    {
        game.BeginQuest(QuestKind.Boost);
        // The server's promise survives a reconnect, and the panel shows what has come by then.
        game.PlayToEndScreen(table, _ =>
        {
            world.RunUntil(() => Controller.questBoostAwardsList.Count == 3);
            var turns = Controller.questBoostAwardsList.Select(award => award.TurnNumber).ToList();
            Assert.Equal((3, true), (turns.Distinct().Count(), turns.All(turn => turn is >= 2 and <= 6)));
            LiveMatch.Cut();
            world.Run(10);
            Assert.Equal(turns, Controller.questBoostAwardsList.Select(award => award.TurnNumber));
            SampleQuests.Quit(game);
        });
        RunPanel();
        Assert.Equal("Boost Active 1: 30 ", State);
        game.ReturnToLobby();

        game.FinishStages(2);
        var expected = Coins + SampleQuests.Held.Stages[1].ImsGoodsList!.CoinsValue;
        // The first claim is paid, but its answer is lost.
        world.Faults.Add(Fault.CutAfter(Target.Command("quests/collectStagePrizes")));
        CollectFromPopup();
        WaitFor<GenericMessagePopup>();
        world.Faults.Clear();
        game.Host.TakeErrors();
        CollectFromPopup();
        WaitFor<RewardPopupBase>();
        Assert.Equal((expected, expected, expected, "Boost Active 3: 150 CA"), (Coins, Box, CoinsOnServer, State));
        Popups.RemovePopups();

        Assert.NotNull(game.Host.Root.GetBelow<QuestLobbyRewardView>(onlyActive: true));
        game.FinishStages(5);
        // No match brings bags any more.
        Assert.Null(game.Host.Root.GetBelow<QuestLobbyRewardView>(onlyActive: true));
        expected += SampleQuests.Held.Stages.Where(stage => stage.CurrentStageNum != 2).Sum(stage => stage.ImsGoodsList!.CoinsValue);
        Controller.ShowQuestAwardPopup();
        WaitFor<QuestBoostRewardSummaryPopup>();
        game.Press("Click to continue");
        var claim = WaitFor<QuestRewardPopup>();
        claim.ClaimButtonClicked();
        world.RunUntil(() => NewTopicalsController.instance.IsActive);
        world.Run(.3);
        Assert.Equal((expected, expected, expected), (Coins, Box, CoinsOnServer));
        AssertSameGoods();
        EndEvent();
        Assert.Equal("Original Active 1: 0 ", State);
    }

    [Fact]
    public void AListThatIsOlderThanAClaimDoesNotOfferItsPrizeAgain()
    {
        game.BeginQuest(QuestKind.Boost);
        game.FinishStages(1);
        world.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), 2, times: 1) with { After = true });
        Controller.CheckIfNeedToGetQuests();
        world.Step();
        Controller.CollectStageFromPopup(1);
        world.Run(3);
        Assert.EndsWith(" A", State);
    }

    [Fact]
    public void AQuestThatExpiresGoesAlsoFromItsPopupAndFromTheTable()
    {
        world.Backend.Get<Quests>().EndsInAMinute = true;
        game.FetchQuests();
        var first = SampleQuests.Held.QuestId;
        var expired = new List<int>();
        Controller.OnQuestTimerExpires += expired.Add;
        Controller.OpenQuestPopup();
        WaitFor<IMSQuestOpenTablePopup>();
        CardGamesPopupManager.Instance.ShowQuestInfoPopup(isBoost: false, close_delegate: null);
        world.Run(62);
        Assert.Equal([first], expired);
        world.RunUntil(() => NewTopicalsController.instance.IsActive && !Popups.IsPopupOfTypeGoingToBeShown<QuestPopup>());
        Assert.Null(Controller.GetActiveQuest());

        Popups.RemovePopups();
        world.Backend.Get<Quests>().EndsInAMinute = true;
        game.BeginQuest(QuestKind.Original);
        game.PlayToEndScreen(table, _ =>
        {
            world.Run(61);
            SampleQuests.Win(game);
        });
        Assert.Equal((null, false), (Controller.GetActiveQuest(), Controller.IsQuestPlayedAtTable));
    }

    /// <summary>Below the level of timed events the next quest follows at once.</summary>
    [Fact]
    public void AMatchWhoseQuestEndsMeanwhileCountsForNone()
    {
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Level = Turns.FirstEventLevel - 3);
        world.Backend.Get<Quests>().EndsInAMinute = true;
        var ended = game.BeginQuest(QuestKind.Boost);
        game.PlayToEndScreen(table, _ =>
        {
            world.RunUntil(() => Controller.questBoostAwardsList.Count == 3);
            world.Run(63);
            var isBannerShown = TableBannerView.Instance!.GetQuestBannerLocation().Children.Any(panel => panel.IsActive);
            Assert.Equal((0, false, null), (Controller.questBoostAwardsList.Count, isBannerShown, MatchItems.OfThisMatch().Boost));
            SampleQuests.Win(game);
        });
        // A rematch would count for the next one.
        world.RunUntil(() => Controller.GetActiveQuest() is { } next && next.QuestId != ended.QuestId);
        Assert.Equal((CoinsOnServer, "Original Active 1: 0 "), (Coins, State));
    }

    /// <summary>Where the device's clock is fast, the quest ends there first.</summary>
    [Fact]
    public void AStageIsCreditedAlsoIfTheQuestHasEndedOnlyOnTheDevice()
    {
        game.LeadToEndOfStage(4);
        world.SetClock(TimeSpan.FromSeconds(-3));
        world.Backend.Get<Quests>().EndsInAMinute = true;
        game.FetchQuests();
        game.PlayToEndScreen(table, _ =>
        {
            world.RunUntil(() => Controller.GetActiveQuest() == null, gameSeconds: 60);
            SampleQuests.Win(game);
        });
        world.RunUntil(() => game.DifferenceInBalances() == null);
    }

    [Fact]
    public void TheNextQuestComesAlsoIfTheAnswerWithItIsLost()
    {
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Level = Turns.FirstEventLevel - 3);
        world.Backend.Get<Quests>().EndsInAMinute = true;
        var ended = game.BeginQuest(QuestKind.Boost);
        world.Run(50);
        world.Faults.Add(Fault.Cut(Target.Command("quests/getQuests"), times: 4));
        world.RunUntil(() => Controller.GetActiveQuest() is { } next && next.QuestId != ended.QuestId);
        game.Host.TakeErrors();
    }

    /// <param name="leavesOnPoorLine">The server doesn't hear that the player has quit, and goes on with the match for some minutes.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AQuestThatEndsInAMatchWithoutAnEndScreenIsFollowedByAnEvent(bool leavesOnPoorLine)
    {
        world.Backend.Get<Quests>().EndsInAMinute = true;
        game.FetchQuests();
        PopupManager.Instance.RemoveAllPopups();
        LobbyController.Instance.ConnectToTable(game.FetchTable(table));
        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        world.Run(62);
        if (leavesOnPoorLine)
        {
            world.Faults.Add(Fault.Silence(Target.FromClient()));
            GameController.Instance.SendQuitGameCommand();
        }
        else
        {
            world.Backend.Get<TableEvents>().AutoWin(ModelManager.Instance.GetUser()!.GetID());
        }
        GameController.Instance.GoToLobby();
        world.RunUntil(() => NewTopicalsController.instance.IsActive, gameSeconds: leavesOnPoorLine ? 400 : 30);
    }

    [Fact]
    public void ALobbyWithoutQuestAndEventAsksAFewTimesAndTheNextLobbyAgain()
    {
        const int MostRequests = 1000;
        var level = ModelManager.Instance.GetUser()!.GetLevel();
        SetLevelOnServer(1);
        // The delay does no harm. It counts the requests.
        world.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), .1, MostRequests));
        Controller.EraseQuest(Controller.GetActiveQuest()!.QuestId, shouldUseReactivation: true);
        for (var minute = 0; minute < 90; minute++)
        {
            world.Skip(TimeSpan.FromMinutes(1));
            world.Run(.5);
        }
        Assert.InRange(MostRequests - world.Faults.All.Single().Times!.Value, 4, 12);
        Assert.True(Controller.IsNextDue);

        SetLevelOnServer(level);
        PopupManager.Instance.RemoveAllPopups();
        LobbyController.Instance.ConnectToTable(game.FetchTable(table));
        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        GameController.Instance.SendQuitGameCommand();
        world.RunUntil(() => !Controller.IsNextDue);

        void SetLevelOnServer(int newLevel) => world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit =>
        {
            world.Backend.Get<Turns>().EndAt(visit, visit.Now);
            visit.Player.Level = newLevel;
        });
    }

    /// <summary>Both panels open by themselves at the first deal, and each needs the whole strip.</summary>
    [Fact]
    public void TheQuestsPanelUnfoldsInPlaceOfTheMissionsAndLaterMakesWayForIt()
    {
        LobbyController.Instance.ConnectToTable(game.FetchTable(table));
        world.RunUntil(() => TableBannerView.Instance is { InGamePanel: GameQuestPanelView { IsOpen: true } });
        var strip = TableBannerView.Instance!;
        var quest = (GameQuestPanelView)strip.InGamePanel!;
        Assert.Equal((strip.m_mission.CanvasBounds.Top, false), (quest.Node.CanvasBounds.Top, strip.dailyMissionInGameView.IsTooltipOpen));
        world.RunUntil(() => !quest.IsOpen);
        world.Run(1);
        game.Press("MissionPanel");
        world.Run(1);
        Assert.Equal((true, true), (quest.Node.CanvasBounds.Bottom < 0, strip.dailyMissionInGameView.IsTooltipOpen));
        world.RunUntil(() => !strip.dailyMissionInGameView.IsTooltipOpen);
        world.Run(1);
        Assert.Equal(strip.m_mission.CanvasBounds.Top, quest.Node.CanvasBounds.Top);
    }

    /// <summary>The panel is dead while a rematch is being asked for, and neither after the opponent's no nor in the next match.</summary>
    [Theory]
    [InlineData(LocalServer.RematchAnswer.No)]
    [InlineData(LocalServer.RematchAnswer.Never)]
    public void ARematchThatDoesNotComeGivesTheQuestsPanelBack(LocalServer.RematchAnswer answer)
    {
        game.BeginQuest(QuestKind.Boost);
        world.Backend.Get<Tables>().OpponentsRematchAnswer = answer;
        var controls = game.PlayToEndScreen(table, SampleQuests.Win).EndGameUserControls;
        // Whoever leaves has gone before his own refusal comes back.
        world.Faults.Add(Fault.Delay(Target.ToClient("CE"), .3));
        controls.RematchClicked();
        world.Run(controls.preventClickTime + 1);
        PressPanel();
        if (answer == LocalServer.RematchAnswer.No)
        {
            WaitFor<IMSQuestOpenTablePopup>();
            return;
        }
        Assert.False(Popups.IsPopupShown);
        game.ReturnToLobby();
        game.PlayToEndScreen(table, _ =>
        {
            world.Run(8);
            PressPanel();
            world.Run(1);
            Assert.True(TableBannerView.Instance!.Node.GetBelow<QuestBoostTooltipsView>()!.note.Active);
            SampleQuests.Win(game);
        });

        static void PressPanel() => ((GameQuestBoostPanelView)TableBannerView.Instance!.InGamePanel!).ButtonPanelClicked();
    }

    [Fact]
    public void AListThatComesAfterTheDealStillBringsTheMatchsPrize()
    {
        world.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), 12, times: 1));
        Controller.ClearQuestsInModelManager();
        Controller.CheckIfNeedToGetQuests();
        game.PlayToEndScreen(table, _ =>
        {
            Assert.Null(Controller.GetActiveQuest());
            world.RunUntil(() => Controller.GetActiveQuest() != null);
            SampleQuests.Win(game);
        });
        RunPanel();
        Assert.Equal((null, "Original Active 5: 780 AAAA"), (game.DifferenceInBalances(), State));
        Assert.False(TableBannerView.Instance!.GetQuestBannerLocation().Active);
    }

    [Fact]
    public void EachBagIsAnnouncedOnceAlsoIfTheConnectionBreaksInALaterRound()
    {
        game.BeginQuest(QuestKind.Boost);
        PopupManager.Instance.RemoveAllPopups();
        GinRobot.SitDown(game, game.FetchTable(Rooms.Tables.First(table => table is { Game: "G", World: 3, Rounds: 0 })));
        var announced = 0;
        var wasShown = false;
        world.RunUntil(() => Look() && GameController.Instance.currentTable is { IsPlayerTurn: true } running && running.GetRoundNumber() == 2, gameSeconds: 900);
        LiveMatch.Cut();
        world.RunUntil(() => Look() && GameController.Instance.currentTable!.GetRoundNumber() == 3 || GameController.Instance.GameEnded, gameSeconds: 900);
        Assert.Equal(3, announced);

        bool Look()
        {
            var isShown = OverlaysManager.Instance.GetActiveOverlay<QuestBoostRewardOverlay>() != null;
            announced += isShown && !wasShown ? 1 : 0;
            wasShown = isShown;
            return true;
        }
    }

    [Fact]
    public void ARematchShowsNothingOfAFinishedQuest()
    {
        world.Backend.Get<Tables>().OpponentsRematchAnswer = LocalServer.RematchAnswer.Yes;
        game.LeadToEndOfStage(5);
        var screen = game.PlayToEndScreen(table, SampleQuests.Win);
        RunPanel();
        var panel = TableBannerView.Instance!.GetQuestBannerLocation();
        Assert.Equal(("Original Complete 5: 1000 AAAAC", true), (State, panel.IsActive));
        screen.EndGameUserControls.RematchClicked();
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() == null && GameController.Instance is { GameEnded: false });
        Assert.False(panel.IsActive);
    }

    /// <summary>The lobby announces a first quest also to a player whom testers have raised beyond the level of timed events.</summary>
    [Fact]
    public void EverybodyBeginsWithAQuest()
    {
        var newcomer = world.Join().LogIn().User.GetID();
        world.Backend.Visit(newcomer, visit =>
        {
            visit.Player.Level = Turns.FirstEventLevel;
            Assert.Equal(TurnKind.Quest, world.Backend.Get<Turns>().Bring(visit)?.Kind);
        });
    }

    /// <summary>Ends are told in whole seconds, so the server's own comes up to a second later.</summary>
    [Theory]
    [InlineData(TurnKind.Quest)]
    [InlineData(TurnKind.TimedEvent)]
    public void WhatHasEndedIsFollowedByTheNext(TurnKind kind)
    {
        if (kind == TurnKind.TimedEvent)
            game.BeginEvent();
        world.Backend.Get<Quests>().EndsInAMinute = world.Backend.Get<Topicals>().EndsInAMinute = true;
        foreach (var tenth in new[] { 8, 2 })
        {
            world.RunUntil(() => world.Now.Millisecond / 100 == tenth);
            Controller.CheckIfNeedToGetQuests();
            NewTopicalsController.instance.InitializeTopical();
        }
        world.Run(70);
        Assert.Equal((kind == TurnKind.TimedEvent, kind == TurnKind.Quest), (Controller.GetActiveQuest() != null, NewTopicalsController.instance.IsActive));
    }

    [Fact]
    public void AQuestThatFollowsAnEventGetsItsButtonInTheLobby()
    {
        BeginEventThatEndsInAMinute();
        world.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), 1));
        world.RunUntil(() => Controller.GetActiveQuest() != null, gameSeconds: 90);
        world.Run(1);
        Assert.True(LobbyFooterView.Instance!.questsFooterButtonView.Node.IsActive);
    }

    [Fact]
    public void ARematchCountsForTheQuestThatFollowsAnEventOnTheEndScreen()
    {
        world.Backend.Get<Tables>().OpponentsRematchAnswer = LocalServer.RematchAnswer.Yes;
        BeginEventThatEndsInAMinute();
        var screen = game.PlayToEndScreen(table, SampleQuests.Win);
        var panel = TableBannerView.Instance!.topicalsInGameView.Node;
        Assert.True(panel.IsActive);
        world.RunUntil(() => Controller.GetActiveQuest() != null, gameSeconds: 70);
        Assert.False(panel.IsActive);
        screen.EndGameUserControls.RematchClicked();
        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        Assert.Equal((true, false), (Controller.IsQuestPlayedAtTable, panel.IsActive));
    }

    /// <summary>A player who has lost much is in a cheaper room than his quest.</summary>
    [Fact]
    public void TheTablesInTheQuestsPopupCountForIt()
    {
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins = 12_000);
        game.Dispose();
        world.Launch(SamplePlayer.Device).RunToLobby();
        world.RunUntil(() => Controller.GetActiveQuest() != null);
        var tables = RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(IMSController.Instance.FindIZoneByTemplateId("QT")!);
        Assert.Equal(4, tables.Count);
        Assert.All(tables, table => Assert.NotNull(RummyQuestsController.Instance.GetQuestForMatch(table)));
    }

    [Fact]
    public void WhoeverHasHardlyACoinIsOfferedTheCheapestTableForHisEvent()
    {
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins = 120);
        game.Dispose();
        world.Launch(SamplePlayer.Device).RunToLobby();
        var offered = RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(IMSController.Instance.GetTopicalZone()!);
        Assert.Equal(100, Assert.Single(offered).Buy_in);
    }

    [Fact]
    public void APrizeThatIsShownCanBeClaimedAfterTheQuestHasExpired()
    {
        world.Backend.Get<Quests>().EndsInAMinute = true;
        game.FetchQuests();
        game.FinishStages(5);
        var popup = WaitFor<QuestRewardPopup>();
        var expired = SampleQuests.Held;
        var expected = CoinsOnServer + expired.Stages[^1].ImsGoodsList!.CoinsValue;
        // Below the level of timed events another quest follows at once, and takes this one's place on the server.
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Level = Turns.FirstEventLevel - 1);
        world.Run(62);
        world.Faults.Add(Fault.Delay(Target.Command("quests/collectStagePrizes"), 1));
        popup.ClaimButtonClicked();
        world.RunUntil(() => Controller.GetActiveQuest() is { } next && next.QuestId != expired.QuestId && Popups.GetOpenPopup is not QuestRewardPopup);
        Assert.Equal((expected, expected), (Coins, CoinsOnServer));
    }

    [Fact]
    public void TheEndScreenOfContractAlsoBeginsWithoutTheStagesPrize()
    {
        game.Dispose();
        var run = world.Launch("ann", "brisko").RunToLobby();
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => { visit.Player.Level = Turns.FirstQuestLevel; });
        run.Dispose();
        run = world.Launch("ann", "brisko").RunToLobby();
        world.RunUntil(() => Controller.GetActiveQuest() != null);
        run.CountEveryTableForQuest();
        run.LeadToEndOfStage(1);
        PopupManager.Instance.RemoveAllPopups();
        var offer = Rooms.Tables.First(each => each is { Game: "C", Rounds: 1 });
        var before = Coins;
        ContractRobot.SitDown(run, run.FetchTable(offer));
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null, gameSeconds: 1800);
        world.Run(1);
        Assert.Equal((before - offer.BuyIn, 2), (Box, SampleQuests.Held.CurrentStageData.CurrentStageNum));
        world.RunUntil(() => Box == CoinsOnServer);
    }

    [Fact]
    public void AnEarlySkipLeavesTheLastPrizeWithinReach()
    {
        game.LeadToEndOfStage(5);
        game.PlayToEndScreen(table, _ =>
        {
            SampleQuests.Win(game);
            world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null);
            world.Run(.3);
            OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()!.Skip();
        });
        RunPanel();
        game.Press("Collect");
        WaitFor<QuestRewardPopup>();
    }

    [Fact]
    public void AMomentumThatLapsesAtTheTableStaysAway()
    {
        world.Backend.Get<Quests>().MomentumEndsInAMinute = true;
        game.FetchQuests();
        game.PlayToEndScreen(table, _ =>
        {
            var panel = TableBannerView.Instance!.Node.GetBelow<GameQuestPanelView>(onlyActive: true)!;
            world.Run(10);
            Assert.Equal("1.5X", panel.m_factorText.Content);
            world.Run(55);
            panel.ButtonPanelClicked();
            world.Run(3);
            Assert.Equal("1X", panel.m_factorText.Content);
            SampleQuests.Win(game);
        });
    }

    [Fact]
    public void AMomentumThatLapsesInThePopupPromisesNoWrongFactor()
    {
        world.Backend.Get<Quests>().MomentumEndsInAMinute = true;
        game.FetchQuests();
        Controller.OpenQuestPopup();
        var popup = WaitFor<IMSQuestOpenTablePopup>();
        Assert.Equal("X1.5 to X2", Factors());
        world.Run(62);
        Assert.Equal("X1 to ", Factors());

        string Factors() => $"{popup.Node.Find("MomentumTextLeft")!.Get<Text>()!.Content} to {popup.Node.Find("MomentumTextRight")!.Get<Text>()!.Content}";
    }

    [Fact]
    public void TheMarkerOfAStageStaysOnItsBar()
    {
        game.BeginQuest(QuestKind.Original);
        Controller.OpenQuestPopup();
        var stage = WaitFor<IMSQuestOpenTablePopup>().Node.Find("Step1")!;
        world.Run(2);
        var (marker, bar) = (stage.Find("ProgressIndication")!, stage.Find("ProgressBarBG")!);
        Assert.Equal("0%", marker.GetBelow<Text>()!.Content);
        Assert.Equal(bar.X - bar.Width / 2, marker.X - marker.Width / 2, 1f);
    }

    /// <summary>The panel's other press leads to the quest's popup, which offers the last prize too.</summary>
    [Theory]
    [InlineData(QuestKind.Original)]
    [InlineData(QuestKind.Boost)]
    public void TheLastPrizeCanBeCollectedFromTheQuestsPopupOnTheEndScreen(QuestKind kind)
    {
        game.BeginQuest(kind);
        game.LeadToEndOfStage(5);
        if (kind == QuestKind.Boost)
            game.Ask<common.ims.model.IMSGoodsList>(Controller.ClaimAllStages);
        game.PlayToEndScreen(table, SampleQuests.Win);
        RunPanel();
        Assert.Equal(cardGames.quests.models.QuestState.Complete, SampleQuests.Held.State);
        Controller.OpenQuestPopup();
        WaitFor<IMSQuestOpenTablePopup>();
        world.Run(8);
        game.Press("Collect");
        WaitFor<RewardPopupBase>();
        game.Press("Claim");
        world.RunUntil(() => NewTopicalsController.instance.IsActive);
        world.Run(2);
        Assert.Equal((null, CoinsOnServer, null), (Controller.GetActiveQuest(), Coins, Popups.GetOpenPopup));
        Assert.False(((ITopHeaderInTablePanel)TableBannerView.Instance!.InGamePanel!).Node.IsActive);
    }

    [Fact]
    public void APrizeOnTheEndScreenOutlastsTheQuest()
    {
        game.LeadToEndOfStage(5);
        world.Backend.Get<Quests>().EndsInAMinute = true;
        game.FetchQuests();
        game.PlayToEndScreen(table, SampleQuests.Win);
        var expected = Coins + SampleQuests.Held.Stages[^1].ImsGoodsList!.CoinsValue;
        world.Run(62);
        game.Press("Collect");
        WaitFor<QuestRewardPopup>().ClaimButtonClicked();
        world.RunUntil(() => Coins == expected && NewTopicalsController.instance.IsActive);
    }

    [Fact]
    public void AQuestWithoutAPrizeLeavesTheEndScreenWithItsTime()
    {
        world.Backend.Get<Quests>().EndsInAMinute = true;
        game.BeginQuest(QuestKind.Original);
        game.PlayToEndScreen(table, SampleQuests.Win);
        RunPanel();
        Assert.NotNull(game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
        world.RunUntil(() => NewTopicalsController.instance.IsActive, gameSeconds: 60);
        Assert.Null(game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
    }

    /// <param name="logsIn">Then only the server knows of the prizes, and greets the player with them.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ThePrizesOfABoostQuestOutlastIt(bool logsIn)
    {
        world.Backend.Get<Quests>().EndsInAMinute = true;
        game.BeginQuest(QuestKind.Boost);
        game.FinishStages(2);
        var expected = Coins + SampleQuests.Held.Stages.Take(2).Sum(stage => stage.ImsGoodsList!.CoinsValue);
        if (logsIn)
        {
            game.Dispose();
            world.Run(62);
            var next = world.Launch(SamplePlayer.Device).RunToLobby();
            WaitFor<GeneralBonusPopup>();
            next.Press("Collect");
            world.RunUntil(() => Popups.GetOpenPopup is not GeneralBonusPopup);
        }
        else
        {
            Assert.NotNull(game.Host.Root.GetBelow<QuestLobbyRewardView>(onlyActive: true));
            world.Run(62);
            // No table promises bags any more, neither in the lobby nor in the popup.
            Assert.Null(game.Host.Root.GetBelow<QuestLobbyRewardView>(onlyActive: true));
            for (var stage = 1; stage <= 2; stage++)
            {
                WaitFor<IMSQuestOpenTablePopup>();
                world.Run(8);
                game.Press("Collect");
                WaitFor<RewardPopupBase>();
                game.Press("Claim");
            }
        }
        world.RunUntil(() => NewTopicalsController.instance.IsActive);
        Assert.Equal((expected, expected), (CoinsOnServer, Coins));
        AssertSameGoods();
    }

    [Fact]
    public void APurchaseOnTheEndScreenLeavesTheMatchsCoinsToItsOwnFlights()
    {
        GinRobot.SitDown(game, game.FetchTable(table));
        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        SampleQuests.Win(game);
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null);
        CashierController.Instance.BuyPackage("1", default);
        game.Press("Pay");
        var result = WaitFor<PurchasePopup>();
        world.RunUntil(() => result.m_ok_button.Active);
        game.Press("OK");
        while (Box != CoinsOnServer)
        {
            var before = Box;
            world.Step();
            Assert.InRange(Box - before, 0, 5_000);
        }
    }

    private void CollectFromPopup()
    {
        Popups.RemovePopups();
        Controller.OpenQuestPopup();
        WaitFor<IMSQuestOpenTablePopup>();
        world.Run(8);
        game.Press("Collect");
    }

    private T WaitFor<T>() where T : PopupBase
    {
        world.RunUntil(() => Popups.GetOpenPopup is T { IsClosing: false, Node.Scale.X: 1 });
        world.Run(.5);
        return (T)Popups.GetOpenPopup!;
    }

    /// <summary>Lets the panel replay the match. The coin box ends on the balance, and never shows more.</summary>
    /// <returns>For how long the box has lacked just these coins, which have still to fly.</returns>
    private double RunPanel(long unseen = 0)
    {
        var secondsUnseen = 0.0;
        var highest = Math.Max(Box, CoinsOnServer);
        for (var seconds = 0.0; seconds < 15; seconds += TestWorld.Frame)
        {
            world.Step();
            Assert.InRange(Box, 0, highest);
            Assert.False(game.Host.Root.GetBelow<CometOverlay>(onlyActive: true)?.Node.Get<TouchArea>()!.Touchable ?? false);
            if (Box == Coins - unseen)
                secondsUnseen += TestWorld.Frame;
        }
        Assert.Equal((CoinsOnServer, CoinsOnServer), (Coins, Box));
        return secondsUnseen;
    }

    /// <summary>Quests and timed events take turns.</summary>
    private void EndEvent()
    {
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => world.Backend.Get<Turns>().EndAt(visit, visit.Now));
        game.FetchQuests();
    }

    private void BeginEventThatEndsInAMinute()
    {
        game.BeginEvent();
        world.Backend.Get<Topicals>().EndsInAMinute = true;
        game.FetchEvent();
        game.FetchQuests();
        Assert.Null(Controller.GetActiveQuest());
    }

    private void AssertSameGoods()
    {
        var owned = world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Belongings.Vouchers.Sum(vouchers => vouchers.Count));
        Assert.Equal(owned, ModelManager.Instance.Vouchers.Sum(group => group.Count));
    }
}
