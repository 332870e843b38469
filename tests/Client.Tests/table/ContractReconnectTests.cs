/*
 * Interrupts a Contract match at chosen moments, has the client rebuild itself from the server's
 * snapshot, and checks the table, the undo, the buttons and the end of the match afterwards.
 * Refresh asks for the snapshot and returns once play commands are let through again.
 * MissMovesUntilOwnTurn comes before it where the client has to be behind the server. Other tests
 * drop single messages, to see that a lost draw or result is made good.
 */
using System.Numerics;
using cardGames;
using LocalServer;
using rummy.comm;
using rummy.controllers;

namespace Client.Tests;

/// <summary>A snapshot of a Contract table is the truth, at whatever moment it comes.</summary>
public sealed class ContractReconnectTests : ContractEndRun
{
    [Theory]
    [InlineData("N", false)]
    [InlineData("W", true)]
    public void MeldsBelowTheContractComeBackWithPanelAndUndo(string seat, bool isFull)
    {
        Sit("contract-take-joker", seat: seat);
        Play("draw, meld KCKDKH, select 2D");

        Refresh(isFull);
        World.Run(1);

        AssertAgreesWithServer();
        Assert.Equal(("KCKDKH 9H*JJH QS*J$J", "", true), (Melds, Selected, View.undoButtonView.IsShown));
        Assert.Contains("30 / 51", Panel);
        // The first discard is refused, for only 30 of 51 points lie on the table; 6S7S8S adds the
        // missing 21, and then the add and the same discard go through.
        Play("discard 2D, meld 6S7S8S, add 8H 1, discard 2D");
        Assert.Equal("KCKDKH 6S7S8S 8H9H*JJH QS*J$J", Melds);
        RunToOwnTurn();
        AssertAgreesWithServer();
    }

    [Fact]
    public void TheDeckGlowsAgainForWhoeverReturnsToHisDraw()
    {
        Sit("contract-51");
        Refresh(isFull: false);
        World.RunUntil(() => View.deckIndicationsView.blinkImage.Opacity > .9, gameSeconds: 6);
    }

    [Fact]
    public void TheHandLiesInItsFanAtOnce()
    {
        Sit("contract-51");
        var fan = View.HandView.Pieces.ConvertAll(piece => piece.Node.Middle);
        Refresh(isFull: false);
        // No time is run between Refresh and this check, so cards still gliding to their places
        // would be found too far off.
        Assert.All(View.HandView.Pieces.Zip(fan), each => Assert.InRange(Vector2.Distance(each.First.Node.Middle, each.Second), 0, 1));
    }

    /// <param name="before">After these moves the client misses all moves up to the snapshot.</param>
    [Theory]
    [InlineData("contract-going-out", Opening, "draw, sort", false, "Go out")]
    [InlineData("contract-going-out", Opening + ", draw", "sort", true, "Go out")]
    [InlineData("contract-hunt", "draw, sort, meld KCKDKHKS", "sort", true, "Hunt")]
    public void TheSnapshotDecidesWhetherGoingOutIsAHunt(string deal, string before, string after, bool isFull, string button)
    {
        Sit(deal);
        Play(before, seconds: .2);
        MissMovesUntilOwnTurn();

        Refresh(isFull);
        World.Run(1);
        Play(after);

        Assert.Equal(button, Read(View.tableContentsView.ButtonsView.Node));
    }

    /// <summary>Of the opponent's long run only the card that the turn has added comes back.</summary>
    [Theory]
    [InlineData("KCKDKHKS 2S3S4S5S 9C9D9S 8H 7C", "9H", "add 8H 1", "Hunt")]
    [InlineData("KCKDKHKS 2S3S4S 0CJCQC 8H 3H 5D", "9C", "meld 2S3S4S, discard 5D, draw, add 8H 1", "Go out")]
    public void ACardOnTheOpponentsMeldComesBackWithUndoAndCountsForTheHunt(string hand, string drawn, string moves, string button)
    {
        // In the first case 8H is the first card the player puts on the table, so going out is
        // still a hunt. In the second he laid 2S3S4S a turn earlier, which rules the hunt out.
        Sit(PreparedDeal.Named("contract-take-joker") with { Hand = hand, Deck = $"7C {drawn} 0D 8C 0S" }, TestTables.Classic);
        Play("draw, sort, " + moves);
        var cards = Hand;

        Refresh(isFull: true);
        World.Run(1);

        Assert.Equal("8H", Rummy51SelectedCardController.GetCardViewListString(View.TableMelds.UndoCards));
        Play("sort");
        Assert.Equal((true, button), (View.undoButtonView.IsShown, Read(View.tableContentsView.ButtonsView.Node)));
        Play("undo");
        // One card more in the hand is two characters more in the string.
        Assert.Equal((cards.Length + 2, false), (Hand.Length, Melds.Contains("8H")));
    }

    [Fact]
    public void IfTheServerDoesNotSayWhatTheTurnBeganWithItsMeldsAreCounted()
    {
        Sit("contract-hunt");
        Play("draw, sort, meld KCKDKHKS");
        foreach (var isOfThisTurn in (bool[])[true, false])
        {
            // Clears what the previous pass left, so that canPlayerHunt depends only on the melds
            // handed over next; the opponent's 13 cards are the same in both passes.
            View.ResetHuntParameters();
            View.RestoreHuntParameters(OnServer.Melds.ToDictionary(meld => meld.Id, meld => (meld.Cards, isOfThisTurn ? meld.Cards : "")), opponentCards: 13);
            Assert.Equal(isOfThisTurn, View.canPlayerHunt);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ThePanelIsGoneAlsoIfTheDiscardWasMissedThatSettlesTheContract(bool isFull)
    {
        Sit("contract-51");
        Play("draw, sort, meld KCKDKH, meld 6H7H8H, discard 2D", seconds: 0);
        MissMovesUntilOwnTurn();
        // Confirms that the client really is behind: the server has taken the discard, but the
        // panel still stands.
        Assert.True(View.contractIndicationPanel.IsShown);

        Refresh(isFull);
        World.Run(1);

        Assert.False(View.contractIndicationPanel.IsShown);
    }

    [Fact]
    public void ADrawThatWasLostIsMadeAgain()
    {
        Sit("contract-51");
        World.Faults.Add(Fault.Cut(Target.FromClient("C4"), times: 1));
        Play("draw");
        World.RunUntil(() => OnServer.HasDrawn);
        World.Run(1);
        AssertAgreesWithServer();
    }

    /// <param name="seconds">From the press of the button to the refresh: before anything is sent, while the melds go down, in the last card, and in the count.</param>
    [Theory]
    [InlineData("contract-hunt", Hunt, .4)]
    [InlineData("contract-hunt", Hunt, 1.5)]
    [InlineData("contract-going-out", GoOut, .5)]
    [InlineData("contract-going-out", GoOut, 2.3)]
    [InlineData("contract-going-out", GoOut, 6)]
    public void ARefreshWhileThePlayerGoesOutLeadsToTheNextRound(string deal, string moves, double seconds)
    {
        Sit(deal);
        Play(moves, seconds);
        // Read before the refresh, because the reveal expected afterwards depends on how far the
        // count had come when it was interrupted.
        var isCounting = Reveal.LoserHand.Count > 0;

        Refresh(isFull: false);
        World.Run(1);

        // If the refresh came before the server ended the round, hand and melds must match the
        // server and the player goes out again. Otherwise the table must be empty with the
        // countdown running. Both ways lead to the next round.
        if (OnServer.State == MatchState.Play)
        {
            Assert.Equal((OnServer.Hand.Length, OnServer.Melds.Count), (Hand.Length, View.TableMelds.entireMeldView.GetAllMeldViews().Count));
            Assert.Equal(deal == "contract-hunt" ? "7C" : "7CQC0D", $"{Table.DiscardPile}");
            Play("go-out");
        }
        else
        {
            Assert.Matches(isCounting ? "^[^|]*'s cards$" : "^$", Read(Reveal.Node));
            Assert.Equal(("", "", true), (Hand, Melds, Countdown != ""));
        }
        AssertNextRoundPlays();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ARefreshInTheLastCountEndsTheMatchOnce(bool isFull)
    {
        Sit("contract-hunt", TestTables.ClassicSingleRound);
        Play(Hunt);
        World.RunUntil(() => Reveal.pointValue > 0);
        var ends = 0;
        // Listens before the refresh, so that an end started by either the old course or the
        // snapshot is counted; the 8 seconds below give a second one time to appear.
        Host.Log.Written += line => ends += line.Text.EndsWith("attempting to play phase0") ? 1 : 0;

        Controller.ReconnectForRefresh(isFull);

        AssertMatchEndsAs(EndAs.Win);
        World.Run(8);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void TheWatchdogFetchesAResultThatNeverCame()
    {
        Sit("contract-going-out", TestTables.ClassicSingleRound);
        Play(Opening + ", draw, sort, meld 2S3S4S5S, meld 9C9D9S");
        World.Faults.Add(Fault.Missing(Target.ToClient("C4"), times: 1));
        World.Faults.Add(Fault.Missing(Target.ToClient("C5"), times: 1));
        Play("go-out", seconds: 7);
        // Still no end after 7 seconds, which shows that the result was lost and that the win
        // below comes without any further move by the player.
        Assert.Null(Controller.EndedAs);
        AssertMatchEndsAs(EndAs.Win);
    }

    [Fact]
    public void AnEndWithoutARoundPassesAFullReconnect()
    {
        Sit("contract-51");
        World.Faults.Add(Fault.Missing(Target.ToClient("C5"), times: 1));
        World.Backend.Get<TableEvents>().OpponentQuits(LiveMatch.PlayerId);
        Controller.ReconnectForRefresh(fullRefresh: true);
        AssertMatchEndsAs(EndAs.OpponentQuit);
    }

    private void MissMovesUntilOwnTurn()
    {
        // No number of times is given, so messages are dropped until the faults are cleared.
        World.Faults.Add(Fault.Missing(Target.ToClient("C4")));
        World.RunUntil(() => OnServer.IsPlayersTurn);
        // One more step with the fault in place, so that what the server sent as the turn changed
        // is lost too. Clear then removes all faults, including those a test has set itself.
        World.Step();
        World.Faults.Clear();
    }

    private void Refresh(bool isFull)
    {
        Controller.ReconnectForRefresh(isFull);
        // This wait relies on the block being set by the time ReconnectForRefresh returns;
        // otherwise it would end at once and the caller would look at the old table.
        World.RunUntil(() => !RummyGameServerManager.Instance.BlockIncomingPlayCommands);
    }
}
