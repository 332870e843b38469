using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers;
using Engine;
using Gallery.quests;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The prizes of quests: each is paid once, and outlasts its quest.</summary>
public sealed class QuestPrizeTests : QuestRun
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AReportThatComesOnlyInTheLobbyStillBringsThePrize(bool isLostAtFirst)
    {
        World.Faults.Add(isLostAtFirst
            ? Fault.CutAfter(Target.Command("quests/endGameSingle"), times: 3)
            : Fault.Delay(Target.Command("quests/endGameSingle"), 4.5, times: 1) with { After = true });
        GinRobot.SitDown(Game, Game.FetchTable(Table));
        World.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        SampleQuests.Win(Game);
        World.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null);
        Game.ReturnToLobby();
        Assert.NotNull(Game.DifferenceInBalances());
        World.Run(isLostAtFirst ? 12 : 5);
        Assert.Equal((null, "Original Active 5: 780 AAAA"), (Game.DifferenceInBalances(), State));
        AssertSameGoods();
    }

    [Fact]
    public void APrizeWhoseReportComesOnTheEndScreenIsCountedOnlyAsItFlies()
    {
        World.Faults.Add(Fault.Delay(Target.Command("quests/endGameSingle"), 3, times: 1) with { After = true });
        var prize = SampleQuests.Held.Stages[3].ImsGoodsList!.CoinsValue;
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        Assert.InRange(RunPanel(prize), 2, 10);
    }

    /// <summary>The buttons for a rematch or the lobby come before the panel has reached the prize.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheLobbyShowsThePrizeOfAStageUnlessTheEndScreenHasShownIt(bool isSeen)
    {
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        if (isSeen)
            RunPanel();
        Game.ReturnToLobby();
        var hasShown = false;
        for (var seconds = 0; seconds < 10; seconds++)
        {
            World.Run(1);
            if (Popups.GetOpenPopup is RewardPopupBase)
            {
                hasShown = true;
                Game.Press("Claim");
            }
            else if (Popups.GetOpenPopup is { IsClosing: false })
            {
                Popups.HidePopup();
            }
        }
        Assert.Equal((!isSeen, CoinsOnServer), (hasShown, Coins));
        AssertSameGoods();
    }

    [Fact]
    public void APrizeWhoseReportComesAfterTheQuestsEndIsNotLost()
    {
        World.Faults.Add(Fault.CutAfter(Target.Command("quests/endGameSingle"), times: 5));
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        Assert.NotEqual(CoinsOnServer, Coins);
        Assert.Null(Game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
        World.Backend.Get<Quests>().Next = QuestKind.Boost;
        Game.FetchQuests();
        World.Run(20);
        Assert.Equal((CoinsOnServer, "Boost Active 1: 0 "), (Coins, State));
        AssertSameGoods();
        Game.Host.TakeErrors();
    }

    [Fact]
    public void APrizeThatIsLeftBehindWaitsForTheEndOfTheNextMatch()
    {
        Game.LeadToEndOfStage(5);
        var endScreen = Game.PlayToEndScreen(Table, SampleQuests.Win);
        Assert.Equal(cardGames.quests.models.QuestState.Complete, SampleQuests.Held.State);
        World.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), 4, times: 1));
        endScreen.EndGameUserControls.NewMatchClicked();
        World.RunUntil(() =>
        {
            Assert.IsNotType<QuestRewardPopup>(Popups.GetOpenPopup);
            return GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal and < RummyGameState.EndGame };
        });
        Game.FetchQuests();
        World.Run(3);
        Assert.Null(Popups.GetOpenPopup);
        Assert.Null(Game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));

        GameController.Instance.GoToLobby(LobbyController.Instance.OnBackToLobbyAfterGame);
        World.RunUntil(() =>
        {
            if (Popups.GetOpenPopup is { IsClosing: false } and not QuestRewardPopup)
                Popups.HidePopup();
            return Popups.GetOpenPopup is QuestRewardPopup;
        });
    }

    /// <summary>On a slow line he goes on before the prize has come, and what he has opened meanwhile comes back.</summary>
    [Theory]
    [InlineData("", "Quest")]
    [InlineData("Quest", "Quest")]
    [InlineData("Avatar", "Quest Avatar")]
    [InlineData("Quest Avatar", "Avatar Quest")]
    public void AStagesPrizeLeadsToOneScreenOfTheQuest(string opened, string expected)
    {
        Game.BeginQuest(QuestKind.Boost);
        Game.FinishStages(2);
        World.Faults.Add(Fault.Delay(Target.Command("quests/collectStagePrizes"), 6, times: 1));
        CollectFromPopup();
        Game.Host.PressKey(KeyCode.Escape);
        World.RunUntil(() => !Popups.IsPopupShown);
        foreach (var name in opened.Split(' '))
        {
            if (name == "Quest")
                Controller.FooterButtonClicked();
            else if (name == "Avatar")
                Popups.ShowMavatarCreationPopup(AddMode.ShowAndKeep, close_delegate: null);
            World.Run(1);
        }
        WaitFor<RewardPopupBase>();
        // The back key takes no prize away, and a double click collects it once.
        Game.Host.PressKey(KeyCode.Escape);
        World.Run(1);
        var collect = Game.Host.FindButton("Claim")!.Node.Middle;
        Game.Host.Click(collect);
        World.Run(.2);
        Game.Host.Click(collect);
        World.Run(2);

        var shown = new List<string>();
        for (; Popups.GetOpenPopup is { } popup; World.Run(1))
        {
            shown.Add(popup is QuestPopup ? "Quest" : popup is AvatarCreationPopup ? "Avatar" : $"{popup}");
            Popups.HidePopup();
        }
        Assert.Equal((expected, "Boost Active 3: 150 CA"), (shown.Join(" "), State));
    }

    [Fact]
    public void AListThatIsOlderThanAClaimDoesNotOfferItsPrizeAgain()
    {
        Game.BeginQuest(QuestKind.Boost);
        Game.FinishStages(1);
        World.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), 2, times: 1) with { After = true });
        Controller.CheckIfNeedToGetQuests();
        World.Step();
        Controller.CollectStageFromPopup(1);
        World.Run(3);
        Assert.EndsWith(" A", State);
    }

    /// <summary>Where the device's clock is fast, the quest ends there first.</summary>
    [Fact]
    public void AStageIsCreditedAlsoIfTheQuestHasEndedOnlyOnTheDevice()
    {
        Game.LeadToEndOfStage(4);
        World.SetClock(TimeSpan.FromSeconds(-3));
        World.Backend.Get<Quests>().EndsInAMinute = true;
        Game.FetchQuests();
        Game.PlayToEndScreen(Table, _ =>
        {
            World.RunUntil(() => Controller.GetActiveQuest() == null, gameSeconds: 60);
            SampleQuests.Win(Game);
        });
        World.RunUntil(() => Game.DifferenceInBalances() == null);
    }

    [Fact]
    public void APrizeThatIsShownCanBeClaimedAfterTheQuestHasExpired()
    {
        World.Backend.Get<Quests>().EndsInAMinute = true;
        Game.FetchQuests();
        Game.FinishStages(5);
        var popup = WaitFor<QuestRewardPopup>();
        var expired = SampleQuests.Held;
        var expected = CoinsOnServer + expired.Stages[^1].ImsGoodsList!.CoinsValue;
        // Below the level of timed events another quest follows at once, and takes this one's place on the server.
        World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Level = Turns.FirstEventLevel - 1);
        World.Run(62);
        World.Faults.Add(Fault.Delay(Target.Command("quests/collectStagePrizes"), 1));
        popup.ClaimButtonClicked();
        World.RunUntil(() => Controller.GetActiveQuest() is { } next && next.QuestId != expired.QuestId && Popups.GetOpenPopup is not QuestRewardPopup);
        Assert.Equal((expected, expected), (Coins, CoinsOnServer));
    }

    [Fact]
    public void TheEndScreenOfContractAlsoBeginsWithoutTheStagesPrize()
    {
        Game.Dispose();
        var run = World.Launch("ann", "brisko").RunToLobby();
        World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => { visit.Player.Level = Turns.FirstQuestLevel; });
        run.Dispose();
        run = World.Launch("ann", "brisko").RunToLobby();
        World.RunUntil(() => Controller.GetActiveQuest() != null);
        run.CountEveryTableForQuest();
        run.LeadToEndOfStage(1);
        PopupManager.Instance.RemoveAllPopups();
        var offer = Rooms.Tables.First(each => each is { Game: "C", Rounds: 1 });
        var before = Coins;
        ContractRobot.SitDown(run, run.FetchTable(offer));
        World.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null, gameSeconds: 1800);
        World.Run(1);
        Assert.Equal((before - offer.BuyIn, 2), (Box, SampleQuests.Held.CurrentStageData.CurrentStageNum));
        World.RunUntil(() => Box == CoinsOnServer);
    }

    [Fact]
    public void ASkipShowsWhatTheMatchHasCostBeforeTheStagesPrizeFlies()
    {
        Game.LeadToEndOfStage(4);
        World.Backend.Get<Tables>().Deal = "undercut";
        World.Backend.Get<Matchmaking>().PlayerSeat = "N";
        GinRobot.SitDown(Game, Game.FetchTable(Table));
        World.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null, gameSeconds: 600);
        OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()!.Skip();
        World.Run(.5);
        Assert.Equal(Coins - SampleQuests.Held.Stages[3].ImsGoodsList!.CoinsValue, Box);
    }

    [Fact]
    public void AnEarlySkipLeavesTheLastPrizeWithinReach()
    {
        Game.LeadToEndOfStage(5);
        Game.PlayToEndScreen(Table, _ =>
        {
            SampleQuests.Win(Game);
            World.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null);
            World.Run(.3);
            OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()!.Skip();
        });
        RunPanel();
        Game.Press("Collect");
        WaitFor<QuestRewardPopup>();
    }

    /// <summary>The panel's other press leads to the quest's popup, which offers the last prize too.</summary>
    [Theory]
    [InlineData(QuestKind.Original)]
    [InlineData(QuestKind.Boost)]
    public void TheLastPrizeCanBeCollectedFromTheQuestsPopupOnTheEndScreen(QuestKind kind)
    {
        Game.BeginQuest(kind);
        Game.LeadToEndOfStage(5);
        if (kind == QuestKind.Boost)
            Game.Ask<common.ims.model.IMSGoodsList>(Controller.ClaimAllStages);
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        RunPanel();
        Assert.Equal(cardGames.quests.models.QuestState.Complete, SampleQuests.Held.State);
        Controller.OpenQuestPopup();
        WaitFor<IMSQuestOpenTablePopup>();
        World.Run(8);
        Game.Press("Collect");
        WaitFor<RewardPopupBase>();
        World.RunUntil(() => Game.Host.Sound.Sounds.Any(sound => sound.Clip.Name == "cues/collect-glitter"), gameSeconds: 1);
        Game.Press("Claim");
        World.RunUntil(() => NewTopicalsController.instance.IsActive);
        World.Run(2);
        Assert.Equal((null, CoinsOnServer, null), (Controller.GetActiveQuest(), Coins, Popups.GetOpenPopup));
        Assert.False(((ITopHeaderInTablePanel)TableBannerView.Instance!.InGamePanel!).Node.IsActive);
    }

    /// <summary>It would vanish with the deal before he has taken it.</summary>
    [Theory]
    [InlineData(QuestKind.Original, "Collect")]
    [InlineData(QuestKind.Boost, "YOUR PRIZES AWAIT!")]
    public void ThePanelLeadsToNoPrizeWhileThePlayerWaitsForARematch(QuestKind kind, string button)
    {
        Game.BeginQuest(kind);
        Game.LeadToEndOfStage(5);
        World.Backend.Get<Tables>().OpponentsRematchAnswer = LocalServer.RematchAnswer.Never;
        var screen = Game.PlayToEndScreen(Table, SampleQuests.Win);
        RunPanel();
        screen.EndGameUserControls.RematchClicked();
        Game.Press(button);
        World.Run(1);
        Assert.Null(Popups.GetOpenPopup);
        EndGameController.Instance.HandleRematchAnswer(1, accept: false);
        Game.Press(button);
        World.Run(1);
        Assert.NotNull(Popups.GetOpenPopup);
    }

    [Fact]
    public void APrizeOnTheEndScreenOutlastsTheQuest()
    {
        Game.LeadToEndOfStage(5);
        World.Backend.Get<Quests>().EndsInAMinute = true;
        Game.FetchQuests();
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        var expected = Coins + SampleQuests.Held.Stages[^1].ImsGoodsList!.CoinsValue;
        World.Run(62);
        Game.Press("Collect");
        WaitFor<QuestRewardPopup>().ClaimButtonClicked();
        World.RunUntil(() => Coins == expected && NewTopicalsController.instance.IsActive);
    }

    /// <param name="logsIn">Then only the server knows of the prizes, and greets the player with them.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ThePrizesOfABoostQuestOutlastIt(bool logsIn)
    {
        World.Backend.Get<Quests>().EndsInAMinute = true;
        Game.BeginQuest(QuestKind.Boost);
        Game.FinishStages(2);
        var expected = Coins + SampleQuests.Held.Stages.Take(2).Sum(stage => stage.ImsGoodsList!.CoinsValue);
        if (logsIn)
        {
            Game.Dispose();
            World.Run(62);
            var next = World.Launch(SamplePlayer.Device).RunToLobby();
            WaitFor<GeneralBonusPopup>();
            next.Press("Collect");
            World.RunUntil(() => Popups.GetOpenPopup is not GeneralBonusPopup);
        }
        else
        {
            Assert.NotNull(Game.Host.Root.GetBelow<QuestLobbyRewardView>(onlyActive: true));
            World.Run(62);
            // No table promises bags any more, neither in the lobby nor in the popup.
            Assert.Null(Game.Host.Root.GetBelow<QuestLobbyRewardView>(onlyActive: true));
            for (var stage = 1; stage <= 2; stage++)
            {
                WaitFor<IMSQuestOpenTablePopup>();
                World.Run(8);
                Game.Press("Collect");
                WaitFor<RewardPopupBase>();
                Game.Press("Claim");
            }
        }
        World.RunUntil(() => NewTopicalsController.instance.IsActive);
        Assert.Equal((expected, expected), (CoinsOnServer, Coins));
        AssertSameGoods();
    }

    [Fact]
    public void APurchaseOnTheEndScreenLeavesTheMatchsCoinsToItsOwnFlights()
    {
        GinRobot.SitDown(Game, Game.FetchTable(Table));
        World.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        SampleQuests.Win(Game);
        World.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null);
        var shown = Box;
        CashierController.Instance.BuyPackage("1", default);
        Game.Press("Pay");
        var result = WaitFor<PurchasePopup>();
        World.RunUntil(() => result.m_ok_button.Active);
        Game.Press("OK");
        Assert.Equal(shown + 20_000, Box);
        while (Box != CoinsOnServer)
        {
            var before = Box;
            World.Step();
            Assert.InRange(Box - before, 0, 5_000);
        }
    }
}
