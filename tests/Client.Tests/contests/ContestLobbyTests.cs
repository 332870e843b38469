/*
 * Plays the contests of the lobby through ContestsController and its popups, with the server and
 * the clock in the hands of TestWorld. The constructor joins as the sample player and passes the
 * prizes of the login answer to the controller, as several tests need one to claim. Tests then cut
 * or delay single commands, move the time on, and wait with RunUntil for what the client makes of
 * it. Controller, lists and popups are singletons that are looked up anew at each use.
 */
using cardGames;
using cardGames.models;
using cardGames.models.contests;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.utils;
using LocalServer;

namespace Client.Tests;

/// <summary>The controller and the popups against the server, without a scene.</summary>
public sealed class ContestLobbyTests : IDisposable
{
    private readonly TestWorld world = new(seed: 3);
    private readonly TestGame game;

    public ContestLobbyTests()
    {
        game = world.Join(SamplePlayer.Device);
        Controller.SetContestsToClaim(game.LogIn().Common.ContestsToClaim);
    }

    private static ContestsController Controller => ContestsController.Instance;

    private static ContestsList Lists => ModelManager.Instance.ContestsLists;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public void Dispose() => world.Dispose();

    [Fact]
    public void AFailedListIsAskedForAgainAMinuteLaterAndLoginsDoubleNothing()
    {
        // This is the second login after the one in the constructor. A handler or timer registered
        // twice would raise the counts checked at the end.
        game.LogIn();
        var lists = 0;
        Lists.OnContestDataChanged += () => lists++;
        world.Faults.Add(Fault.Cut(Target.Command("getContests"), times: 1));
        // A level-up makes the client ask for the lists, and this request is the one that gets
        // cut.
        Controller.HandleLevelUp();
        world.Run(1);
        // With the second before and the second after, 59 seconds have passed, just short of the
        // minute after which the client asks again.
        world.Skip(TimeSpan.FromSeconds(57));
        world.Run(1);
        Assert.Equal(0, lists);
        world.RunUntil(() => lists == 1, gameSeconds: 3);

        var polls = 0;
        Lists.OngoingContests[0].OnContestDynamicDataUpdated += () => polls++;
        // These steps make 125 seconds, room for two polls at one a minute. The list itself must
        // not have been announced again.
        for (var step = 0; step < 1_250; step++)
            world.Step(.1);
        Assert.Equal((1, 2), (lists, polls));
    }

    [Fact]
    public void APrizeOfAContestThatWasPlayedBeforeTheLoginComesWithItsResults()
    {
        var server = world.Backend.Get<Contests>();
        server.EndIn(60);
        // The wins happen on the server alone; the client learns of them from the login that
        // follows.
        for (var wins = 0; wins < 6; wins++)
            world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.EndMatch(new(MatchOutcome.Won, "G", 2_500)));
        game.LogIn();
        // Emptied so that a prize found at the end can only have come with the results.
        Controller.SetContestsToClaim([]);
        Controller.OnLogin();
        // The ids are noted before the contests end, because afterwards they leave the ongoing
        // list. A rank above 0 marks a contest the player has entered.
        var entered = Lists.OngoingContests.Where(contest => contest.Rank > 0).Select(contest => contest.Id).ToList();
        world.Skip(TimeSpan.FromSeconds(90));
        world.RunUntil(() => Controller.ContestsToClaim.Exists(prize => entered.Contains(prize.Contest_id)));
    }

    [Fact]
    public void APaytableOnTheDeviceIsUsedAndOneThatHoldsSomethingElseIsFetchedAgain()
    {
        // With the answer a second late, a paytable that is there right after the login must come
        // from the device.
        world.Faults.Add(Fault.Delay(Target.Command("getContestsPayTable"), seconds: 1));
        game.LogIn();
        Assert.NotNull(Lists.FutureContests[1].Contest_Paytable);

        // The file stays valid JSON but holds [7] instead of a paytable. The next login must leave
        // the paytable null until the server's answer arrives.
        JsonUtils.SaveJsonFile(new System.Text.Json.Nodes.JsonArray(7), $"paytables/paytableData_{Lists.FutureContests[1].Coins_paytable_id}.json");
        game.LogIn();
        Assert.Null(Lists.FutureContests[1].Contest_Paytable);
        world.RunUntil(() => Lists.FutureContests[1].Contest_Paytable != null);
    }

    [Fact]
    public void TheLeaderboardShowsTheChosenContestWhateverArrivesLate()
    {
        var popup = Popups.ShowContestsPopup(AddMode.ShowAndRemove, null);
        var board = popup.m_leaderboard;
        // Puts the three parts of the board into one text, so a failed comparison shows them all.
        string State() => $"waiting {board.m_waiting_indication.Active}, titles {board.m_titles.Active}, rows {board.m_scroll_rect.Content.Children.Count(row => row.Active)}";
        var (live, upcoming) = (Lists.OngoingContests[1], Lists.FutureContests[0]);
        // Only the first request is slow, so the answer for the live contest arrives after the
        // upcoming one has been chosen.
        world.Faults.Add(Fault.Delay(Target.Command("getContestsLeaderBoard"), seconds: 2, times: 1));
        Controller.ShowContestLeaderboardPopup(live);
        world.Run(.5);
        Assert.Equal("waiting True, titles True, rows 0", State());

        Controller.ShowContestLeaderboardPopup(upcoming);
        // The late answer fills the live contest, yet the board must go on showing the upcoming
        // one, which has no rows.
        world.RunUntil(() => live.Contest_players != null);
        Assert.Equal("waiting False, titles False, rows 0", State());
        // The players are known by now, so the rows appear at once, without waiting.
        Controller.ShowContestLeaderboardPopup(live);
        Assert.Equal("waiting False, titles True, rows 8", State());

        // After 31 seconds the players held are too old to show, and the board waits for new ones.
        world.Skip(TimeSpan.FromSeconds(31));
        Controller.ShowContestLeaderboardPopup(live);
        Assert.Equal("waiting True, titles True, rows 0", State());
        Controller.HandleLevelUp();
        world.RunUntil(() => popup.Page == ContestsPopupView.ShowPage.Contests);
    }

    [Fact]
    public void TheOwnRowSticksToTheEdgeBehindWhichItLies()
    {
        var contest = Gallery.contests.SampleContests.Live();
        var popup = Popups.ShowContestsPopup(AddMode.ShowAndRemove, null);
        var board = popup.m_leaderboard;
        // Shows 27 players with the own rank given, scrolls from 0 (top) to 1 (bottom), and tells
        // where the sticky row lies and which rank is the first in the list.
        string Sticky(int ownRank, float scrolled)
        {
            contest.Contest_players = Gallery.contests.SampleContests.Players(27, ownRank);
            popup.SetPageToShow(ContestsPopupView.ShowPage.Leaderboard, contest);
            board.m_scroll_rect.Position = new(0, scrolled);
            // Takes the lowest rank among the active cells, so the order of the cells among their
            // siblings doesn't matter.
            var top = board.m_scroll_rect.Content.AllBelow<RankLeaderboardView>(onlyActive: true).Min(cell => int.Parse(cell.m_rank.Content));
            return board.me_row.Node.Active ? $"{board.me_row.Node.Y} from {top}" : $"none from {top}";
        }

        // At the top, rank 6 is still in view but rank 7 is not, so its row sticks to the lower
        // edge at 630. Rank 12 is leaving at the top and sticks at 0. Rank 13 is in view halfway
        // down, and rank 0 stands for no row of one's own.
        Assert.Equal(["none from 1", "630 from 1", "none from 11", "0 from 12", "none from 21"], [Sticky(6, 0), Sticky(7, 0), Sticky(13, .5f), Sticky(12, .56f), Sticky(0, 1)]);
    }

    [Fact]
    public void TheRulesAppearAlsoWhenTheyAreOpenedFromAnotherPopup()
    {
        Popups.ShowMessagePopup("A message", AddMode.ShowAndRemove);
        Popups.ShowContestInfo(AddMode.ShowAndRemove, null);
        world.RunUntil(() => Popups.GetOpenPopup is ContestsPopupView);

        // Previous can be found after a step forward, which shows that the rules really react to
        // presses.
        game.Press("Next");
        Assert.NotNull(game.Host.FindButton("Previous"));
    }

    [Fact]
    public void PrizesComeOneAfterAnotherAndAFailedClaimDropsTheRest()
    {
        var user = ModelManager.Instance.GetUser()!;
        var real = Controller.ContestsToClaim.Single();
        var expected = user.GetCoins() + real.Contest_coins_prize;
        // The values are contest, coins and rank. The prize of 0 coins is dropped, so 3 of the 4
        // remain. The server knows only the real one, so the claim for contest 8 fails.
        Controller.GetContestAwardsComplete(true, [real, new(7, 0, 50), new(8, 500, 7), new(9, 500, 8)]);
        Controller.ShowContestsPopup();
        var popup = Assert.IsType<ContestWinPopup>(Popups.GetOpenPopup);
        Assert.Equal((3, "3rd Place"), (Controller.ContestsToClaim.Count, popup.m_rank_1_3.Content));

        game.Press("Collect");
        world.RunUntil(() => popup.m_rank_ITM is { Node.Active: true, Content: "7th Place" });
        world.Run(1.5);
        game.Press("Collect");

        world.RunUntil(() => LiveMatch.Message == "This reward can no longer be collected.");
        // The failed claim takes contest 9 off the list as well, and only the coins of the real
        // prize have been added.
        Assert.Equal((0, expected), (Controller.ContestsToClaim.Count, user.GetCoins()));
    }

    [Fact]
    public void APrizeWhoseAnswerWasLostComesWithTheNextPress()
    {
        // The server carries out the claim and only its answer is lost. The second press must
        // therefore bring the prize, but count it once.
        world.Faults.Add(Fault.CutAfter(Target.Command("claimContestPrize")));
        var expected = ModelManager.Instance.GetUser()!.GetCoins() + Controller.ContestsToClaim.Single().Contest_coins_prize;
        Controller.ShowContestsPopup();
        game.Press("Collect");
        world.RunUntil(() => Popups.GetOpenPopup is GenericMessagePopup);
        world.Faults.Clear();
        game.Press("OK");
        game.Press("Collect");
        world.RunUntil(() => !Popups.IsPopupShown);
        Assert.Equal((expected, 0), (ModelManager.Instance.GetUser()!.GetCoins(), Controller.ContestsToClaim.Count));
        game.Host.TakeErrors();
    }
}
