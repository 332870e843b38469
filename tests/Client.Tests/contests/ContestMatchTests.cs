/*
 * Follows contests through whole matches, from the lobby over the panel at the table to the prize.
 * Each test has its own TestWorld, launches the game for the sample player, connects to a table
 * and waits for ContestPanelController to open its panel. Wins come either from playing at the
 * table or from visits to the backend, which the client doesn't notice. Time is run or skipped to
 * let contests end at the moment a test needs.
 */
using cardGames;
using cardGames.models;
using cardGames.models.contests;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.utils;
using Gallery.missions;
using Gallery.quests;
using LocalServer;
using rummy.controllers;
using rummy.views;

namespace Client.Tests;

public sealed class ContestMatchTests
{
    /// <summary>
    /// For use once a wait has found the controller. The waits themselves ask Instance with a
    /// question mark, since it can be null before a table is open.
    /// </summary>
    private static ContestPanelController Panel => ContestPanelController.Instance!;

    [Fact]
    public void ATableOfTheLeaderboardMessageCountsForItsContest()
    {
        using var world = new TestWorld(seed: 3);
        // The message is chosen before the launch, so that it is in place when the player reaches
        // the lobby.
        world.Backend.Get<Messages>().Sample = "contest-leaderboard";
        var game = world.Launch(SamplePlayer.Device).RunToLobby();

        // The button of the message leads straight to a table, without a choice in the lobby.
        game.Press("Button_2");

        world.RunUntil(() => ContestPanelController.Instance?.Contest_panel_view.IsOpen == true);
        Assert.Equal((7_500, "win 1 game to enter"), (ModelManager.Instance.GetActiveMatch()!.Match!.Buy_in, Panel.Contest_panel_view.m_intro_page.m_text.Content));
    }

    [Fact]
    public void AMatchThatIsDealtOrEndsBeforeTheNewListKnowsItsContest()
    {
        using var world = new TestWorld(seed: 3);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        // The table is fetched before the contests end, so it still belongs to the old ones when
        // the player connects 22 seconds later.
        var table = game.FetchTable(Rooms.Tables.First(table => table is { Game: "G", BuyIn: 2_500 }));
        world.Backend.Get<Contests>().EndIn(1);
        world.Run(22);
        PopupManager.Instance.RemoveAllPopups();

        game.Do(() => LobbyController.Instance.ConnectToTable(table));

        world.RunUntil(() => ContestPanelController.Instance?.Contest_panel_view.IsOpen == true, gameSeconds: 60);
        var panel = Panel.Contest_panel_view;
        // Timer and paytable must be filled although the contest changed between fetching the
        // table and the deal.
        Assert.NotEqual("---", panel.m_contestTimerView.m_timer_text.Content);
        Assert.InRange(panel.m_paytable_page.m_full_paytable.Content.AllBelow<PaytableLineRowView>().Count(), 2, 20);

        // It also ends in a contest that the list doesn't know as running.
        var first = panel.Contest!.Id;
        // The contests end a second time, now during the match.
        world.Backend.Get<Contests>().EndIn(1);
        world.Run(22);
        SampleQuests.Win(game);
        // Waits until the match is over and the panel has moved on to a running contest, whose id
        // must differ from the one the match began in.
        world.RunUntil(() => Panel is { During_game: false, Contest_panel_view.Contest.Status: Contest.ContestStatus.Ongoing }, gameSeconds: 30);
        Assert.NotEqual(first, panel.Contest!.Id);
        Assert.NotEqual("---", panel.m_contestTimerView.m_timer_text.Content);
    }

    /// <summary>The player has 10,000 points from before, and a win at this table brings as many.</summary>
    [Theory]
    [InlineData("kavrels", "G")]
    [InlineData("brisko", "C")]
    [InlineData("tessora", "T")]
    public void AMatchWithARestartInItCountsOnlyItsOwnPoints(string brand, string type)
    {
        using var world = new TestWorld(seed: 3);
        var game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        // No mission is finished, whose prize would stop the end screen.
        game.ChangeMissions(mission => mission.Challenges.ForEach(challenge => challenge.Bet = int.MaxValue));
        var offer = Rooms.Tables.First(table => table.Game == type && table.BuyIn == 5_000);
        // This win is booked before the match starts and must not be counted among the points of
        // the match.
        world.Backend.Visit(LiveMatch.PlayerId, visit => visit.EndMatch(new(MatchOutcome.Won, offer.Game, offer.BuyIn)));
        game.Do(() => LobbyController.Instance.ConnectToTable(game.FetchTable(offer)));
        world.RunUntil(() => ContestPanelController.Instance?.Contest_panel_view.IsOpen == true, gameSeconds: 60);

        // Only the client ends here. The world and its server live on, so the new launch on the
        // same device finds the match still going.
        game.Dispose();
        game = world.Launch(SamplePlayer.Device, brand);
        world.RunUntil(() => ContestPanelController.Instance?.m_contest_button.Node.IsActive == true, gameSeconds: 60);
        SampleQuests.Win(game);
        // The match itself brings 10,000. Counting the points from before as well would show
        // 20,000.
        world.RunUntil(() => Panel.Contest_panel_view.m_contest_panel_tooltip_points_view.m_tooltip.Content == "10,000", gameSeconds: 60);
        Assert.Equal(ContestPanelView.Pages.Rank, Panel.Contest_panel_view.Page);
    }

    [Fact]
    public void TheBubbleAfterAMatchPromisesWhatTheServerWouldPayNow()
    {
        using var world = new TestWorld(seed: 3);
        // The rivals have had time to get ahead.
        world.Skip(TimeSpan.FromHours(8));
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        game.Do(() => LobbyController.Instance.ConnectToTable(game.FetchTable(Rooms.Tables.First(table => table is { Game: "G", BuyIn: 5_000 }))));
        world.RunUntil(() => ContestPanelController.Instance?.Contest_panel_view.IsOpen == true, gameSeconds: 60);
        SampleQuests.Win(game);
        var bubble = Panel.Contest_panel_view.m_contest_panel_tooltip_points_view;
        world.RunUntil(() => bubble.m_tooltip_2_container.Active, gameSeconds: 60);
        // The text is kept before new figures are requested, so it is the promise made right after
        // the match that gets checked.
        var promised = bubble.m_tooltip_2_prize.Content;
        ContestsController.Instance.RequestDynamicData();
        world.Run(.5);
        var contest = Panel.Contest_panel_view.Contest!;
        // Works out the prize of the next rank from the figures just fetched. It has to occur
        // within the text of the bubble, which may hold other words too.
        Assert.Contains(FormatUtils.FormatPrice((long)ContestsController.CalculatePrize(contest, ContestsController.FindNextRankAndPrize(contest)!)), promised);
    }

    [Fact]
    public void AShortContestLeadsFromTheFirstMatchToTheClaimedPrize()
    {
        using var match = new LiveMatch("knock", Rooms.Tables.Single(table => table is { Game: "G", BuyIn: 2_500, Target: 40 }));
        var world = match.World;
        var lists = ModelManager.Instance.ContestsLists;
        var id = lists.OngoingContests[0].Id;
        // The player stays passive, so the intro page can be seen and the connection can be cut in
        // the player's own turn.
        match.Plays = false;
        world.RunUntil(() => ContestPanelController.Instance?.Contest_panel_view is { IsOpen: true, Page: ContestPanelView.Pages.Intro });
        match.RunToOwnTurn();
        LiveMatch.Cut();
        match.RunThroughReconnect();
        // The contest button must survive the reconnect, and further down also the change to the
        // second round.
        Assert.True(Panel.m_contest_button.Node.IsActive);

        match.Plays = true;
        world.RunUntil(() => LiveMatch.Model!.GetRoundNumber() == 2, gameSeconds: 90);
        Assert.True(Panel.m_contest_button.Node.IsActive);
        // Quitting ends the match early, yet it still brings 2,500 points, with which the player
        // enters the contest.
        LiveMatch.Controller.SendQuitGameCommand();
        world.RunUntil(() => Panel.Contest_panel_view.m_contest_panel_tooltip_points_view.m_tooltip.Content == "2,500");
        Assert.StartsWith("Entering_The_Contest", Panel.Contest_panel_view.Anim.State);

        // Two more wins, which the client doesn't see, keep the player in the money until the end. They pay nothing else.
        match.Game.ChangeMissions(mission => mission.Challenges.ForEach(challenge => challenge.Bet = int.MaxValue));
        // Since the client misses these wins, its coins are set to the server's afterwards;
        // otherwise the balances compared at the end would differ by what the wins and the mission
        // paid.
        for (var wins = 0; wins < 2; wins++)
            world.Backend.Visit(LiveMatch.PlayerId, visit => visit.EndMatch(new(MatchOutcome.Won, "G", 2_500)));
        // They also finish the stage of a mission, which pays.
        ModelManager.Instance.GetUser()!.SetCoins(world.Backend.Visit(LiveMatch.PlayerId, visit => visit.Player.Coins));
        match.Game.Press("Lobby");
        world.RunUntil(() => LiveMatch.IsInLobby);
        var contests = ContestsController.Instance;
        // Prizes from the login are removed, so that the one awaited below comes from this
        // contest.
        contests.SetContestsToClaim([]);
        world.Backend.Get<Contests>().EndIn(3);
        // The level-up makes the client fetch the lists again and so learn of the new, early end.
        contests.HandleLevelUp();
        world.RunUntil(() => lists.GetContestByID(id)!.Is_calculating_results);
        world.Skip(TimeSpan.FromSeconds(20));
        world.RunUntil(() => contests.ContestsToClaim.Exists(prize => prize.Contest_id == id));
        // Leaves a single prize, because the test presses Collect once and expects exactly one
        // sum.
        contests.ContestsToClaim.RemoveAll(prize => prize.Contest_id != id);
        // Takes the clock past another minute, after which the contest must head the completed
        // list.
        world.Skip(TimeSpan.FromSeconds(62));
        world.RunUntil(() => lists.CompletedContests[0].Id == id);

        var completed = lists.CompletedContests[0];
        // Opening the leaderboard loads the players, whose own entry is needed to find the
        // matching prize.
        contests.ShowContestLeaderboardPopup(completed);
        world.RunUntil(() => completed.Contest_players != null);
        var me = completed.Contest_players!.Single(player => player.IsMe);
        // The prize is rounded as the paytable shows it, and the coins paid out must equal that
        // rounded number.
        var shown = cardGames.views.PaytableLineRowView.RoundPrize((long)ContestsController.FindPrizeMatch(completed, me));
        var expected = ModelManager.Instance.GetUser()!.GetCoins() + shown;
        PopupManager.Instance.RemoveAllPopups();
        match.Game.Press("Contests");
        match.Game.Press("Collect");
        world.RunUntil(() => !PopupManager.Instance.IsPopupAlreadyExist(typeof(ContestWinPopup)));

        // Both the user's coins and the balance on display in the lobby must have arrived at the
        // sum; the last check compares with the server.
        Assert.Equal((expected, expected), (ModelManager.Instance.GetUser()!.GetCoins(), CardGamesPopupManager.Instance.Lobby_coins_balance!.Amount));
        match.AssertBalanceAgrees();
    }
}
