/*
 * Plays matches against the test backend and compares the quest's State text, the coins on screen
 * and the coins on the server after each stage. The fixture in QuestRun supplies the world, the
 * game and helpers such as RunPanel and WaitFor. The usual path is PlayToEndScreen with a way to
 * finish, then RunPanel for the quest panel, then ReturnToLobby, with claims made through reward
 * popups. Faults and backend switches are set just before the step they should hit and taken back
 * afterwards, so that they do not touch later steps.
 */
using cardGames;
using cardGames.views.popups;
using common;
using Gallery.quests;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>Whole matches that count for a quest, from the lobby to the end screen and back.</summary>
public sealed class QuestPlayTests : QuestRun
{
    [Fact]
    public void AnOriginalQuestIsPlayedToItsEndAndABoostQuestFollows()
    {
        Assert.Equal("Original Active 4: 680 AAA", State);
        // Stages count from one but the list from zero, so index 3 is the fourth stage, which the
        // next win completes.
        var prize = SampleQuests.Held.Stages[3].ImsGoodsList!.CoinsValue;
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        Assert.InRange(RunPanel(prize), 2, 10);
        // The momentum from before this match had lapsed. The new one must outlast the replay.
        Assert.Equal(("Original Active 5: 780 AAAA", 1), (State, SampleQuests.Held.CurrentMomentumData.CurrentMomentumQuestPoints));
        Game.ReturnToLobby();

        // Leaving brings no points, and the end screen comes all the same if the report is lost.
        World.Backend.Get<Quests>().ReportFails = true;
        Game.PlayToEndScreen(Table, SampleQuests.Quit);
        World.Backend.Get<Quests>().ReportFails = false;
        Game.ReturnToLobby();
        Assert.Equal("Original Active 5: 780 AAAA", State);
        // The quit match left 780 points. This win brings 880, and the next one completes the
        // quest at 1000.
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        RunPanel();
        Game.ReturnToLobby();
        Assert.Equal("Original Active 5: 880 AAAA", State);
        Game.PlayToEndScreen(Table, SampleQuests.Win);
        RunPanel();
        Assert.Equal("Original Complete 5: 1000 AAAAC", State);

        Game.Press("Collect");
        var popup = WaitFor<QuestRewardPopup>();
        World.Backend.Get<Quests>().RefuseClaims = true;
        var before = Coins;
        popup.ClaimButtonClicked();
        WaitFor<GenericMessagePopup>();
        Popups.HidePopup();
        World.RunUntil(() => !Popups.IsPopupShown);
        // A refused claim must change neither the balance nor the figure in the coin box.
        Assert.Equal((before, before), (Coins, Box));
        World.Backend.Get<Quests>().RefuseClaims = false;

        // The prize waits in the lobby, after what greets the player there.
        Game.ReturnToLobby();
        World.RunUntil(() => Popups.IsPopupShown);
        Popups.HidePopup();
        popup = WaitFor<QuestRewardPopup>();
        popup.ClaimButtonClicked();
        World.RunUntil(() => NewTopicalsController.instance.IsActive);
        World.Run(.3);
        // The pairs tie all balances together: the 50,000 is added once, and the client's coins
        // equal both the server's and those in the box. After the claim no quest is active until
        // the event ends.
        Assert.Equal((before + 50_000, CoinsOnServer, Coins, null), (Coins, Coins, Box, Controller.GetActiveQuest()));
        AssertSameGoods();
        EndEvent();
        Assert.Equal("Boost Active 1: 0 ", State);
        Game.Host.TakeErrors();
    }

    [Theory]
    [InlineData("kavrels", "brisko", "C")]
    [InlineData("brisko", "kavrels", "G")]
    [InlineData("tessora", "kavrels", "G")]
    public void AMatchCountsAlsoIfItIsResumedInAnotherBrand(string brand, string next, string nextGame)
    {
        // Ends the fixture's own game, because the test launches the brands itself.
        Game.Dispose();
        var first = World.Launch(SamplePlayer.Device, brand).RunToLobby();
        var played = Enum.Parse<Brand>(brand, ignoreCase: true).Game();
        LobbyController.Instance.ConnectToTable(first.FetchTable(Rooms.Tables.First(offer => offer is { World: 3, Rounds: 1 } && offer.Game == played)));
        // The match must be past the deal before the first client goes, so that there is something
        // to resume.
        World.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        first.Dispose();
        var other = World.Launch(SamplePlayer.Device, next);
        // No table is chosen here: the second client has to find its way back into the running
        // match after its launch.
        World.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        World.Run(2);
        SampleQuests.Win(other);
        World.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() is { EndGameUserControls.Node.Active: true }, 120);
        Assert.Equal("Original Active 5: 780 AAAA", State);

        // The brand's own tables count after it.
        SampleQuests.ReturnToLobby(other);
        World.Run(3);
        // Looks up a table of the second brand's own game, to show that the resumed match has not
        // tied the quest to the first brand.
        Assert.NotNull(RummyQuestsController.Instance.GetQuestForMatch(other.FetchTable(Rooms.Tables.First(offer => offer.Game == nextGame && offer.World == 3))));
    }

    /// <summary>The tables' badges and the end screen count bags, so each must bring as much as any other.</summary>
    [Theory]
    [InlineData(5_000, 3, 30)]
    [InlineData(15_000, 6, 60)]
    public void TwiceAsManyBagsFillABoostQuestTwiceAsFar(int buyIn, int bags, int points)
    {
        Game.BeginQuest(QuestKind.Boost);
        GinRobot.SitDown(Game, Game.FetchTable(Rooms.Tables.First(table => table is { Game: "G", World: 3 } && table.BuyIn == buyIn)));
        World.RunUntil(() => Controller.questBoostAwardsList.Count == 3);
        // Both buy-ins give three awards. 5,000 brings 3 bags for 30 points and 15,000 brings 6
        // for 60, so a bag is worth 10 either way.
        Assert.Equal((bags, points), (Controller.questBoostAwardsList.Sum(award => award.BagsCount), Controller.questBoostAwardsList.Sum(award => award.DicePoints)));
    }

    [Fact]
    public void ABoostQuestCountsItsBagsHoweverTheMatchEndsAndPaysEachPrizeOnce()
    {
        Game.BeginQuest(QuestKind.Boost);
        // The server's promise survives a reconnect, and the panel shows what has come by then.
        Game.PlayToEndScreen(Table, _ =>
        {
            World.RunUntil(() => Controller.questBoostAwardsList.Count == 3);
            // Copied into a list before the connection is cut, as a lazy query would read the
            // controller's list afterwards and compare it with itself.
            var turns = Controller.questBoostAwardsList.Select(award => award.TurnNumber).ToList();
            // The three awards fall on different turns, from the second to the sixth.
            Assert.Equal((3, true), (turns.Distinct().Count(), turns.All(turn => turn is >= 2 and <= 6)));
            LiveMatch.Cut();
            World.Run(10);
            Assert.Equal(turns, Controller.questBoostAwardsList.Select(award => award.TurnNumber));
            SampleQuests.Quit(Game);
        });
        RunPanel();
        // The match was quit, yet its three bags still bring 30 points.
        Assert.Equal("Boost Active 1: 30 ", State);
        Game.ReturnToLobby();

        Game.FinishStages(2);
        // Only the second stage's prize is added, and only once, though it is claimed twice below.
        var expected = Coins + SampleQuests.Held.Stages[1].ImsGoodsList!.CoinsValue;
        // The first claim is paid, but its answer is lost.
        World.Faults.Add(Fault.CutAfter(Target.Command("quests/collectStagePrizes")));
        CollectFromPopup();
        WaitFor<GenericMessagePopup>();
        World.Faults.Clear();
        Game.Host.TakeErrors();
        CollectFromPopup();
        WaitFor<RewardPopupBase>();
        Assert.Equal((expected, expected, expected, "Boost Active 3: 150 CA"), (Coins, Box, CoinsOnServer, State));
        Popups.RemovePopups();

        Assert.NotNull(Game.Host.Root.GetBelow<QuestLobbyRewardView>(onlyActive: true));
        Game.FinishStages(5);
        // No match brings bags any more.
        Assert.Null(Game.Host.Root.GetBelow<QuestLobbyRewardView>(onlyActive: true));
        // The second stage has been paid already, so it is left out; one claim pays all the others
        // together.
        expected += SampleQuests.Held.Stages.Where(stage => stage.CurrentStageNum != 2).Sum(stage => stage.ImsGoodsList!.CoinsValue);
        Controller.ShowQuestAwardPopup();
        WaitFor<QuestBoostRewardSummaryPopup>();
        Game.Press("Click to continue");
        var claim = WaitFor<QuestRewardPopup>();
        claim.ClaimButtonClicked();
        World.RunUntil(() => NewTopicalsController.instance.IsActive);
        World.Run(.3);
        Assert.Equal((expected, expected, expected), (Coins, Box, CoinsOnServer));
        AssertSameGoods();
        EndEvent();
        Assert.Equal("Original Active 1: 0 ", State);
    }

    [Fact]
    public void AListThatComesAfterTheDealStillBringsTheMatchsPrize()
    {
        // The fault must be in place before the list is cleared and asked for again, or the
        // request would be answered at once. It holds back one request only.
        World.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), 12, times: 1));
        Controller.ClearQuestsInModelManager();
        Controller.CheckIfNeedToGetQuests();
        Game.PlayToEndScreen(Table, _ =>
        {
            // Proves that the match began without a quest; the win comes only after the list has
            // arrived and must still count in full, from 680 to 780.
            Assert.Null(Controller.GetActiveQuest());
            World.RunUntil(() => Controller.GetActiveQuest() != null);
            SampleQuests.Win(Game);
        });
        RunPanel();
        Assert.Equal((null, "Original Active 5: 780 AAAA"), (Game.DifferenceInBalances(), State));
        Assert.False(TableBannerView.Instance!.GetQuestBannerLocation().Active);
    }
}
