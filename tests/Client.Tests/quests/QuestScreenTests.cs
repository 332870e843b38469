using cardGames;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.ims;
using common.utils;
using Engine;
using Gallery.quests;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.views;

namespace Client.Tests;

/// <summary>What the quest's panel at the table and its popup show.</summary>
public sealed class QuestScreenTests : QuestRun
{
    [Fact]
    public void AListThatComesAtATableWhichDoesNotCountShowsNoPanel()
    {
        var cheapest = Rooms.Tables.Where(offer => offer is { Game: "G", Rounds: 1 }).MinBy(offer => offer.BuyIn)!;
        Game.PlayToEndScreen(cheapest, _ =>
        {
            Game.FetchQuests();
            World.Run(1);
            Assert.Null(Game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
            SampleQuests.Win(Game);
        });
        Game.FetchQuests();
        World.Run(1);
        Assert.Null(Game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
    }

    /// <summary>Both panels open by themselves at the first deal, and each needs the whole strip.</summary>
    [Fact]
    public void TheQuestsPanelUnfoldsInPlaceOfTheMissionsAndLaterMakesWayForIt()
    {
        LobbyController.Instance.ConnectToTable(Game.FetchTable(Table));
        World.RunUntil(() => TableBannerView.Instance is { InGamePanel: GameQuestPanelView { IsOpen: true } });
        var strip = TableBannerView.Instance!;
        var quest = (GameQuestPanelView)strip.InGamePanel!;
        Assert.Equal((strip.m_mission.CanvasBounds.Top, false), (quest.Node.CanvasBounds.Top, strip.dailyMissionInGameView.IsTooltipOpen));
        World.RunUntil(() => !quest.IsOpen);
        World.Run(1);
        Game.Press("MissionPanel");
        World.Run(1);
        Assert.Equal((true, true), (quest.Node.CanvasBounds.Bottom < 0, strip.dailyMissionInGameView.IsTooltipOpen));
        World.RunUntil(() => !strip.dailyMissionInGameView.IsTooltipOpen);
        World.Run(1);
        Assert.Equal(strip.m_mission.CanvasBounds.Top, quest.Node.CanvasBounds.Top);
    }

    /// <summary>The panel is dead while a rematch is being asked for, and neither after the opponent's no nor in the next match.</summary>
    [Theory]
    [InlineData(LocalServer.RematchAnswer.No)]
    [InlineData(LocalServer.RematchAnswer.Never)]
    public void ARematchThatDoesNotComeGivesTheQuestsPanelBack(LocalServer.RematchAnswer answer)
    {
        Game.BeginQuest(QuestKind.Boost);
        World.Backend.Get<Tables>().OpponentsRematchAnswer = answer;
        var controls = Game.PlayToEndScreen(Table, SampleQuests.Win).EndGameUserControls;
        // Whoever leaves has gone before his own refusal comes back.
        World.Faults.Add(Fault.Delay(Target.ToClient("CE"), .3));
        controls.RematchClicked();
        World.Run(controls.preventClickTime + 1);
        // On the end screen the momentum lies open, and belongs to the panel's button.
        Game.Host.Click(Panel().momentumTimer.Node);
        if (answer == LocalServer.RematchAnswer.No)
        {
            WaitFor<IMSQuestOpenTablePopup>();
            return;
        }
        Assert.False(Popups.IsPopupShown);
        Game.ReturnToLobby();
        Game.PlayToEndScreen(Table, _ =>
        {
            World.Run(8);
            Panel().ButtonPanelClicked();
            World.Run(1);
            Assert.True(TableBannerView.Instance!.Node.GetBelow<QuestBoostTooltipsView>()!.note.Active);
            SampleQuests.Win(Game);
        });

        static GameQuestBoostPanelView Panel() => (GameQuestBoostPanelView)TableBannerView.Instance!.InGamePanel!;
    }

    [Fact]
    public void ABoostQuestThatMakesWayForTheMissionLeavesTheEndScreensCoinsFree()
    {
        Game.BeginQuest(QuestKind.Boost);
        Game.LeadToEndOfStage(1);
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        Assert.NotNull(Game.Host.FindButton("YOUR PRIZES AWAIT!"));
        // As for everybody who has no prize of a mission to collect: the panel opens only then.
        TableBannerView.Instance!.dailyMissionInGameView.HideUnclaimedCounter();
        Game.Press("MissionPanel");
        World.Run(1);
        Game.Host.Click(Popups.Lobby_coins_balance!.Node);
    }

    [Fact]
    public void EachBagIsAnnouncedOnceAlsoIfTheConnectionBreaksInALaterRound()
    {
        Game.BeginQuest(QuestKind.Boost);
        PopupManager.Instance.RemoveAllPopups();
        GinRobot.SitDown(Game, Game.FetchTable(Rooms.Tables.First(table => table is { Game: "G", World: 3, Rounds: 0 })));
        var announced = 0;
        var wasShown = false;
        World.RunUntil(() => Look() && GameController.Instance.currentTable is { IsPlayerTurn: true } running && running.GetRoundNumber() == 2, gameSeconds: 900);
        LiveMatch.Cut();
        World.RunUntil(() => Look() && GameController.Instance.currentTable!.GetRoundNumber() == 3 || GameController.Instance.GameEnded, gameSeconds: 900);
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
        World.Backend.Get<Tables>().OpponentsRematchAnswer = LocalServer.RematchAnswer.Yes;
        Game.LeadToEndOfStage(5);
        var screen = Game.PlayToEndScreen(Table, SampleQuests.Win);
        RunPanel();
        var panel = TableBannerView.Instance!.GetQuestBannerLocation();
        Assert.Equal(("Original Complete 5: 1000 AAAAC", true), (State, panel.IsActive));
        screen.EndGameUserControls.RematchClicked();
        World.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() == null && GameController.Instance is { GameEnded: false });
        Assert.False(panel.IsActive);
    }

    [Fact]
    public void TheBarOfAStageIsHeardForAsLongAsItGrows()
    {
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        var panel = Game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true)!;
        World.RunUntil(() => panel.m_progressBar_image.Amount == 0);
        World.RunUntil(() => panel.m_progressBar_image.Amount > 0);
        World.RunUntil(() =>
        {
            var isGrowing = panel.m_progressBar_image.Amount < 1;
            Assert.Equal(isGrowing, SoundsController.Instance.EffectSources.Any(source => source is { IsPlaying: true, Cue: "QuestBarSlider(True)" }));
            return !isGrowing;
        });
    }

    /// <summary>A player who has lost much is in a cheaper room than his quest.</summary>
    [Fact]
    public void TheTablesInTheQuestsPopupCountForIt()
    {
        World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins = 12_000);
        Game.Dispose();
        World.Launch(SamplePlayer.Device).RunToLobby();
        World.RunUntil(() => Controller.GetActiveQuest() != null);
        var tables = RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(IMSController.Instance.FindIZoneByTemplateId("QT")!);
        Assert.Equal(4, tables.Count);
        Assert.All(tables, table => Assert.NotNull(RummyQuestsController.Instance.GetQuestForMatch(table)));
    }

    [Fact]
    public void ATableInTheQuestsPopupNamesThePriceOfEachPoint()
    {
        Popups.RemovePopups();
        Controller.OpenQuestPopup();
        var popup = WaitFor<IMSQuestOpenTablePopup>();
        var tables = RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(IMSController.Instance.FindIZoneByTemplateId("QT")!);
        Assert.Contains(tables, table => table.PaysForPoints);
        Assert.All(tables.Index(), offer =>
        {
            var price = popup.Node.Find($"Item_{offer.Index + 1}")!.Find("C4PFactor")!;
            var expected = offer.Item.PaysForPoints ? FormatUtils.FormatBuyInWithCoinSprite(offer.Item.Coins4PointsFactor) : null;
            Assert.Equal(expected, price.IsActive ? price.Get<Text>()!.Content : null);
        });
    }

    [Fact]
    public void WhoeverHasHardlyACoinIsOfferedTheCheapestTableForHisEvent()
    {
        World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins = 120);
        Game.Dispose();
        World.Launch(SamplePlayer.Device).RunToLobby();
        var offered = RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(IMSController.Instance.GetTopicalZone()!);
        Assert.Equal(100, Assert.Single(offered).Buy_in);
    }

    [Fact]
    public void AMomentumThatLapsesAtTheTableStaysAway()
    {
        World.Backend.Get<Quests>().MomentumEndsInAMinute = true;
        Game.FetchQuests();
        Game.PlayToEndScreen(Table, _ =>
        {
            var panel = TableBannerView.Instance!.Node.GetBelow<GameQuestPanelView>(onlyActive: true)!;
            World.Run(10);
            Assert.Equal("1.5X", panel.m_factorText.Content);
            World.Run(55);
            panel.ButtonPanelClicked();
            World.Run(3);
            Assert.Equal("1X", panel.m_factorText.Content);
            SampleQuests.Win(Game);
        });
    }

    [Fact]
    public void AMomentumThatLapsesInThePopupPromisesNoWrongFactor()
    {
        World.Backend.Get<Quests>().MomentumEndsInAMinute = true;
        Game.FetchQuests();
        Controller.OpenQuestPopup();
        var popup = WaitFor<IMSQuestOpenTablePopup>();
        Assert.Equal("X1.5 to X2", Factors());
        World.Run(62);
        Assert.Equal("X1 to ", Factors());

        string Factors() => $"{popup.Node.Find("MomentumTextLeft")!.Get<Text>()!.Content} to {popup.Node.Find("MomentumTextRight")!.Get<Text>()!.Content}";
    }

    [Fact]
    public void TheMarkerOfAStageStaysOnItsBar()
    {
        Game.BeginQuest(QuestKind.Original);
        Controller.OpenQuestPopup();
        var stage = WaitFor<IMSQuestOpenTablePopup>().Node.Find("Step1")!;
        World.Run(2);
        var (marker, bar) = (stage.Find("ProgressIndication")!, stage.Find("ProgressBarBG")!);
        Assert.Equal("0%", marker.GetBelow<Text>()!.Content);
        Assert.Equal(bar.X - bar.Width / 2, marker.X - marker.Width / 2, 1f);
    }

    [Fact]
    public void AQuestWithoutAPrizeLeavesTheEndScreenWithItsTime()
    {
        World.Backend.Get<Quests>().EndsInAMinute = true;
        Game.BeginQuest(QuestKind.Original);
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        RunPanel();
        Assert.NotNull(Game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
        World.RunUntil(() => NewTopicalsController.instance.IsActive, gameSeconds: 60);
        Assert.Null(Game.Host.Root.GetBelow<GameQuestPanelView>(onlyActive: true));
    }
}
