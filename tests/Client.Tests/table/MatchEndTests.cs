/*
 * Plays matches up to the end of a round or of the match and compares what the client shows and
 * keeps with the server. Most tests open a LiveMatch on a prepared deal, let its robot move, and
 * step the world until a condition holds; two feed written messages to a ScriptedTable instead.
 * Faults, pauses and event handlers have to be in place before the message they concern arrives,
 * so they are set up before the world is stepped to it. Tests that end in a result finish with
 * AssertEndsAs, which waits for the end and checks state, rematch and balance.
 */
using cardGames.models;
using common;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using static Client.Tests.LiveMatch;
using EndAs = cardGames.EndAs;

namespace Client.Tests;

/// <summary>Rounds reach the next deal, and matches the end screen, with the server's score and balance.</summary>
public sealed class MatchEndTests
{
    /// <param name="pause">Seconds between the rounds. A short pause lets the next deal overtake the round's end.</param>
    /// <param name="late">The kind of message that is held back for five seconds.</param>
    [Theory]
    [InlineData("knock", 20, "Done")]
    [InlineData("opponent-knock", 20, "Done")]
    [InlineData("gin", 20, "C5")]
    [InlineData("opponent-undercut", 20, "C5")]
    [InlineData("undercut", 3, null)]
    [InlineData("opponent-gin", 1, null)]
    [InlineData("short-deck", 20, null)]
    public void ARoundsEndReachesTheNextDeal(string deal, int pause, string? late)
    {
        using var match = new LiveMatch(deal);
        match.Tables.SecondsBetweenRounds = pause;
        if (late == "C5")
            match.World.Faults.Add(Fault.Delay(Target.ToClient("C5"), 5));
        // This steps the match up to a discard, so for these rows the score counter below starts
        // in the middle of the round, still before the knock.
        if (late == "Done")
            HoldBackLayOffs(match);
        var scoresShown = 0;
        Controller.OnScoresUpdated += () => scoresShown++;

        // Latched inside the wait: an overlap that lasts for one check only is still known when
        // the second round has begun.
        var showsHandTwice = false;
        match.World.RunUntil(() =>
        {
            // The opponent's cards must not lie open on the banner while his held hand is still
            // shown. The second instance is read only when the banner exists and is open.
            showsHandTwice |= TableBannerView.Instance is { IsHandOpen: true } && OppoHandCardsInfo.Instance!.IsShown;
            return Model?.GetRoundNumber() == 2;
        }, gameSeconds: 90);
        Assert.False(showsHandTwice);
        // Two more moves prove that the new round can be played, since the robot compares the
        // table with the server's before each. A deal that sets a deck size is compared only from
        // the second round on, so this is where its check starts.
        var moves = match.Moves;
        match.World.RunUntil(() => match.Moves == moves + 2);

        match.AssertScoresAgree();
        match.AssertBalanceAgrees();
        // A knock flag or popup left from the old round would carry over into the new one.
        Assert.Equal((false, false), (ModelManager.Instance.IS_KNOCK_ACTIVE, PopupManager.Instance.IsPopupShown));
        // Only rows that hold a message back must have shown the score; for the others the count
        // isn't checked.
        if (late != null)
            Assert.NotEqual(0, scoresShown);
    }

    /// <summary>The opponent knocks, and the player lays off all that fits. After the score a countdown tells him of the deal.</summary>
    [Theory]
    [InlineData("AS 2S 4S 6S 8S 0S QS KS 4C QH")]
    [InlineData("2S 4S QH 8H 7D 5C 4C KH 3D 8D")]
    public void TheNextDealWaitsUntilTheScoreHasBeenShown(string hand)
    {
        // The opponent holds three runs, AC 2C 3C, 4D 5D 6D and 9H 0H JH, with KD left over. In
        // the first hand 4C and QH fit on them; in the second 4C 5C, 3D 7D 8D and 8H QH KH do,
        // which leaves 2S and 4S.
        var deal = PreparedDeal.Named("opponent-knock") with { Hand = hand, OpponentHand = "AC 2C 3C 4D 5D 6D 9H 0H JH KD", OpenCard = "AH", Deck = "" };
        using var match = new LiveMatch(deal);
        // The overlay must be seen first, because the wait for its absence would otherwise be over
        // before the round has ended.
        match.World.RunUntil(() => OverlayEndRound.Instance != null, gameSeconds: 60);
        match.World.RunUntil(() => OverlayEndRound.Instance == null);
        // The overlay is gone but the round is still the old one, so the deal has not cut the
        // score short.
        Assert.Equal(RummyGameState.EndRound, Model!.State);
        Assert.True(TableView.Instance!.TableContentsView.textTimer.Active);
        Assert.InRange(match.OnServer.SecondsLeft, 2, 3);
    }

    [Theory]
    [InlineData("gin", "W", false, EndAs.Win)]
    [InlineData("undercut", "N", false, EndAs.Lose)]
    [InlineData("knock", "N", true, EndAs.Win)]
    public void TheLastRoundEndsTheMatch(string deal, string seat, bool isCutBeforeResult, EndAs expected)
    {
        using var match = new LiveMatch(deal, TestTables.SingleRound, seat);
        // The connection breaks at the first C5 only, so the client has to learn the result after
        // coming back.
        if (isCutBeforeResult)
            match.World.Faults.Add(Fault.Cut(Target.ToClient("C5"), times: 1));

        AssertEndsAs(match, expected);
        Assert.Equal((match.OnServer.Score, match.OnServer.OpponentScore), Model!.Score);
    }

    [Theory]
    [InlineData("knock", "W")]
    [InlineData("opponent-knock", "N")]
    public void TheOpponentHoldsHisCardsUntilTheyLieOpen(string deal, string seat)
    {
        using var match = new LiveMatch(deal, TestTables.SingleRound, seat);
        // The banner is read without a null check below, so the round's end has to be reached
        // first.
        match.World.RunUntil(() => Model?.State == RummyGameState.EndRound, gameSeconds: 60);
        match.World.RunUntil(() =>
        {
            // The assertion runs at each check of the wait: the held hand is shown exactly as long
            // as the banner is closed, so a moment with both or with neither fails the test.
            var isOpen = TableBannerView.Instance!.IsHandOpen;
            Assert.Equal(!isOpen, OppoHandCardsInfo.Instance!.IsShown);
            return isOpen;
        });
    }

    /// <summary>The end screen has been due for long when the machine wakes, so what is left of the round's end doesn't lie over it.</summary>
    [Fact]
    public void AMachineThatSleepsDuringTheLastRoundsEndWakesToTheEndScreenAlone()
    {
        using var match = new LiveMatch("knock", TestTables.SingleRound, "W");
        match.World.RunUntil(() => OverlayEndRound.Instance != null, gameSeconds: 60);

        match.World.Skip(TimeSpan.FromMinutes(4));

        match.World.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null, gameSeconds: 5);
        // Half a second more, so that a round overlay opening just after the end screen would be
        // caught too.
        match.World.Run(.5);
        Assert.Null(OverlayEndRound.Instance);
        AssertEndsAs(match, EndAs.Win);
    }

    /// <summary>Nobody has seen the knock, so the last round's end has no open hands to count.</summary>
    [Fact]
    public void AKnockThatEndsTheMatchOfAMinimisedGameLeadsToTheEndScreenAtOnce()
    {
        using var match = new LiveMatch("opponent-knock", TestTables.SingleRound);
        // The game is minimised while the queue is free and the knock has not yet come; later, the
        // knock would already be on screen.
        match.World.RunUntil(() => Model?.State == RummyGameState.OppoPass && !IsQueueHeld, gameSeconds: 60);
        match.Game.Host.SetMinimised(true);
        // The match is settled while the window is still minimised, so what follows tests only the
        // return to it.
        match.World.RunUntil(() => Controller.IsSettled);
        match.Game.Host.SetMinimised(false);

        // One second is the whole allowance for getting to the end screen.
        match.World.Run(1);

        Assert.Equal((null, EndAs.Lose), (OverlayEndRound.Instance, Controller.EndedAs));
        AssertEndsAs(match, EndAs.Lose);
    }

    [Theory]
    [InlineData("quit", EndAs.Quit, null)]
    [InlineData("opponent quits", EndAs.OpponentQuit, "Your opponent has left the game")]
    [InlineData("awarded", EndAs.OpponentQuit, "Your opponent has left the game")]
    [InlineData("time bank", EndAs.Quit, "Where'd you go?\nSince you haven't played in over 60 seconds, you were automatically pulled out of the table")]
    public void AMatchEndsEarly(string reason, EndAs expected, string? message)
    {
        // The player makes no move, which lets his time run out in the row with the time bank.
        using var match = new LiveMatch("passes", reason == "time bank" ? TestTables.TimeBank : TestTables.Kavrels) { Plays = false };
        match.RunToOwnTurn();
        // Read before the match ends, as the last progress is expected to hold the balance from
        // before the result.
        var coins = ModelManager.Instance.GetUser()!.GetCoins();
        if (reason == "quit")
            Controller.SendQuitGameCommand();
        else if (reason == "opponent quits")
            match.Events.OpponentQuits(PlayerId);
        else if (reason == "awarded")
            match.Events.AutoWin(PlayerId);

        // The time bank row triggers nothing above and gets here by waiting alone, so the limit
        // has to exceed the 60 seconds its message speaks of.
        match.World.RunUntil(() => Controller.IsSettled, gameSeconds: 100);

        Assert.Equal((message, coins), (Message, ModelManager.Instance.LastProgress?.Coins));
        AssertEndsAs(match, expected);
    }

    [Fact]
    public void AQuitWithoutAnAnswerLeadsToTheLobbyInTime()
    {
        using var match = AtOwnTurn();
        // Checked first, so that the false at the end shows a change.
        Assert.True(LoggerController.Instance.LogInGame);
        match.World.Faults.Add(Fault.Silence(Target.ToClient("C7")));

        Controller.SendQuitGameCommand();

        match.World.RunUntil(() => IsInLobby, GameController.QuitTimeLimit + 1);
        // No result ever came, so the match has no ending although the player is back in the
        // lobby.
        Assert.Equal((null, false), (Controller.EndedAs, LoggerController.Instance.LogInGame));
    }

    [Fact]
    public void EndDataWithoutABalanceKeepTheOldOne()
    {
        using var table = new ScriptedTable();
        table.Deal();
        // A value of its own, so that an overwritten one would be noticed.
        table.User.SetXPInLevel(40, updateView: false);
        var coins = table.User.GetCoins();

        table.Receive("""C5{g1,A,YOU,("cGs":200),{3,8}}""");

        // The scores arrive as {3,8} and are kept as (8, 3), the player's own first.
        Assert.Equal((coins, 40, (8, 3)), (table.User.GetCoins(), table.User.GetXPInLevel(), ScriptedTable.Table.Score));
    }

    [Fact]
    public void ChatAndPresenceReachTheRightSeatOfThisGameOnly()
    {
        using var table = new ScriptedTable();
        table.Deal();
        var heard = new List<string>();
        var opponent = ScriptedTable.Table.GetPlayer(GameController.OPPONENT)!;
        opponent.OnChatter += (id, text) => heard.Add($"{id}:{text}");

        // T2 belongs to another game and T3 to the other seat, so only T1 and T4 are heard. The
        // last C6 names game g2; if it were applied, it would replace the state set by the one
        // before it.
        table.Receive("CA{g1,YOU,{T1}}", "CA{g2,YOU,{T2}}", "CA{g1,ME,{T3}}", "CA{g1,YOU,{T4,hello}}", "C6{g1,YOU,2}", "C6{g2,YOU,0}");

        Assert.Equal(["T1:", "T4:hello"], heard);
        Assert.Equal(PlayerState.Auto_Play_Disconnect, opponent.PlayerState);
    }

    [Fact]
    public void AnotherDeviceTakesTheMatchAway()
    {
        using var match = AtOwnTurn();

        match.Events.EndSession(new(PlayerId, SessionEndReason.AnotherDevice));
        match.World.RunUntil(() => IsInLobby);

        Assert.Equal(("DisconnectPopup", false), (PopupManager.Instance.GetOpenPopup?.GetType().Name, LoggerController.Instance.LogInGame));
    }

    /// <summary>Once the knocker has taken his card, the next move is the knock and the one after it the lay-offs.</summary>
    private static void HoldBackLayOffs(LiveMatch match)
    {
        // From here the order of the next two C4 messages is known, so this has to be called
        // before the knock.
        match.World.RunUntil(() => Model?.State is RummyGameState.PlayerTurnDiscard or RummyGameState.OppoTurnDiscard, gameSeconds: 60);
        // This fault is used up by the knock, which comes a frame late, so that the five seconds
        // below fall on the lay-offs.
        match.World.Faults.Add(Fault.Delay(Target.ToClient("C4"), TestWorld.Frame, times: 1));
        match.World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 5, times: 1));
    }

    /// <summary>
    /// Waits until the client has an ending, then expects a finished table that allows a rematch,
    /// whatever the ending, and the server's balance.
    /// </summary>
    private static void AssertEndsAs(LiveMatch match, EndAs expected)
    {
        match.World.RunUntil(() => Controller.EndedAs != null, gameSeconds: 90);
        Assert.Equal((expected, RummyGameState.EndGame, true), (Controller.EndedAs, Model!.State, Controller.AllowRematch));
        match.AssertBalanceAgrees();
    }
}
