using cardGames;
using common;
using LocalServer;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>Every way to end a Contract round shows the server's points, and reaches the next deal or the end screen.</summary>
public sealed class ContractRoundEndTests : ContractEndRun
{
    private const string LastCardLeft = Opening + ", draw, meld 2S3S4S5S, meld 9C9D9S";

    private bool IsChatOpen => Host.Root.GetBelow<OpenChatButton>()!.button.Reacts;

    /// <param name="late">Seconds by which every answer is held back from the last move on.</param>
    [Theory]
    [InlineData("contract-hunt", Hunt, "W", 0, "LastCardPlayerHunt", "107 | Cards | +50 | Hunt | 157")]
    [InlineData("contract-hunt", "draw, sort, meld KCKDKHKS, go-out", "N", 2, "LastCardPlayerHuntFromCenter", "107 | Cards | +50 | Hunt | 157")]
    [InlineData("contract-going-out", GoOut, "N", 2, "LastCardPlayerGoingOut", "107 | Cards | +25 | Going out | 132")]
    [InlineData("contract-going-out", LastCardLeft + ", discard JD", "N", 0, "LastCardPlayerGoingOutNoCard", "107 | Cards | +25 | Going out | 132")]
    [InlineData("contract-opponent-goes-out", "draw-discard", "W", 0, "LastCardOPGoingOut", "107 | Cards | +25 | Going out | 132")]
    public void TheLastCardIsPlayedAndTheLosersCardsAreCounted(string deal, string moves, string seat, int late, string clip, string board)
    {
        Sit(deal, seat: seat);
        var lastMove = moves.LastIndexOf(',') + 1;
        Play(moves[..lastMove]);
        if (late > 0)
            World.Faults.Add(Fault.Delay(Target.ToClient("C4"), late));

        Play(moves[lastMove..], seconds: 0);

        World.RunUntil(() => Clip == clip);
        AssertIsCounted(board);
        World.Faults.Clear();
        AssertNextRoundPlays();
    }

    [Fact]
    public void GoOutStaysWhileTheLastCardIsDraggedToThePile()
    {
        Sit("contract-going-out");
        Play(LastCardLeft);
        var buttons = View.tableContentsView.ButtonsView.Node;
        var seen = new HashSet<string>();
        Host.Stepping += _ => seen.Add(Read(buttons));
        Play("drag discard JD", seconds: 0);
        World.RunUntil(() => Clip == "LastCardPlayerGoingOutNoCard");
        Assert.Equal(["Go out"], seen);
    }

    [Fact]
    public void MeldsThatAreLaidBeforeTheirAnswersComeCount()
    {
        Sit("contract-going-out");
        Play(Opening + ", draw, sort");
        var opening = View.tableContentsView.PlayerContractValue;
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 1));

        Play("go-out", seconds: 2.5);

        Assert.Equal(opening + (2 + 3 + 4 + 5) + 3 * 9, View.tableContentsView.PlayerContractValue);
    }

    [Fact]
    public void TheKavrelsBadgeLeavesUndoFreeAndMakesWayForAHunt()
    {
        Sit("contract-hunt", TestTables.ClassicKavrels);
        Play("draw, meld 6H7H8H, undo");
        Assert.Empty(OnServer.Melds);

        Play("go-out", seconds: 1);

        Assert.Equal(0, View.tableContentsView.kavrelsStatus!.Node.Get<Engine.Group>()?.Opacity);
    }

    [Fact]
    public void TheMenuLooksSwitchedOffWhileThePlayerGoesOut()
    {
        Sit("contract-hunt");
        Play("draw");
        Assert.NotNull(Host.FindButton("MenuButton"));
        // The round's end would switch it off too.
        Play("go-out", seconds: .2);
        Assert.Null(Host.FindButton("MenuButton"));
    }

    [Fact]
    public void ALastCardThatTheServerThrowsEndsTheRoundToo()
    {
        Sit("contract-going-out");
        Play(LastCardLeft);
        World.RunUntil(() => Clip == "LastCardPlayerGoingOutNoCard", gameSeconds: 60);
        AssertIsCounted("107 | Cards | +25 | Going out | 132");
    }

    [Fact]
    public void TheCountDoesNotWaitForALastCardThatWasMissed()
    {
        Sit("contract-opponent-goes-out");
        Play("draw-discard");
        World.RunUntil(() => OnServer.OpponentHand.Length == 2);
        World.Step();
        World.Faults.Add(Fault.Missing(Target.ToClient("C4"), times: 1));
        AssertIsCounted("107 | Cards | +25 | Going out | 132");
    }

    [Theory]
    [InlineData(2)]
    [InlineData(6)]
    public void ADealThatOvertakesTheRoundsEndKeepsItsCards(int pause)
    {
        Tables.SecondsBetweenRounds = pause;
        Sit("contract-opponent-goes-out");
        Play("draw-discard");
        AssertNextRoundPlays();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(6)]
    public void AnEmptyDeckLeadsToAnotherDeal(int pause)
    {
        Tables.SecondsBetweenRounds = pause;
        Sit("contract-empty-deck", TestTables.ClassicSingleRound);
        Play("draw-discard", seconds: .5);
        Assert.Equal("No more moves\nDeck will be shuffled again", LiveMatch.Message);
        AssertNextRoundPlays();
    }

    /// <summary>Another round follows the last one if its deck has run out.</summary>
    [Fact]
    public void TheNoteOfTheLastRoundWaitsForTheExtraRound()
    {
        Tables.SecondsBetweenRounds = 3;
        Sit("contract-empty-deck", TestTables.Classic);
        var screen = TableView.Instance!;
        var note = screen.TableContentsView.maxRoundsReachedText;
        foreach (var (round, header) in new[] { (1, "1/3"), (2, "2/3"), (3, "3/3"), (4, "3/3") })
        {
            Assert.Equal((round, $"Round: {header}"), (Table.GetRoundNumber(), Read(screen.HeaderView.roundNumberText.Node)));
            Tables.Prepare(round < 3 ? "contract-empty-deck" : "contract-hunt");
            Play(round < 4 ? "draw-discard" : Hunt, seconds: .5);
            World.RunUntil(() => Table.State == RummyGameState.EndRound);
            Assert.Equal((round < 4, false), (Countdown != "", note.Active));
            if (round < 4)
                RunToOwnTurn();
        }
        World.RunUntil(() => note.Active);
        Assert.Equal(0, Reveal.Node.Find("LastCard")!.Get<Engine.Group>()!.Opacity);
    }

    [Fact]
    public void TheSumCanBeReadBeforeItFadesForTheNextDeal()
    {
        Sit("contract-opponent-goes-out");
        Play("draw-discard", seconds: 0);
        World.RunUntil(() => Reveal.endRoundAnimatior is { State: "GoingOut", Progress: > .5f });
        var opacity = 1f;
        var readable = 0.0;
        World.RunUntil(() =>
        {
            var before = opacity;
            opacity = Reveal.Node.Get<Engine.Group>()!.Opacity;
            readable += opacity == 1 ? 1 / 60.0 : 0;
            return Table.State == RummyGameState.Deal ? before < .1f : before < 0;
        });
        Assert.InRange(readable, 4, 6);
    }

    [Fact]
    public void TheMeldAreaGlowsForTheMeldsOfThePlayerAlone()
    {
        Sit("contract-hunt");
        var glow = ((Rummy51EntireMeldView)View.TableMelds.entireMeldView).glowImage;
        var glowed = false;
        Host.Stepping += _ => glowed |= glow.Active;
        Play("draw, sort, meld KCKDKHKS");
        Assert.True(glowed);

        glowed = false;
        Play("go-out");
        World.RunUntil(() => OnServer.Melds.Count == 4);
        Assert.False(glowed);
    }

    [Fact]
    public void TheLastCardWinsAlsoWithMeldsBelowTheContract()
    {
        Sit(PreparedDeal.Named("contract-51") with { Hand = "2C2D2H 3C3D3H 4C4D4H 2S3S4S5S" });
        Play("draw, meld 2C2D2H, meld 3C3D3H, meld 4C4D4H, meld 2S3S4S5S, discard 5H");
        World.RunUntil(() => Table.State == RummyGameState.EndRound);
        Assert.Equal("", OnServer.Hand);
    }

    [Fact]
    public void AHandThatIsAllMeldsHuntsOnlyWithACardLeftOver()
    {
        Sit(PreparedDeal.Named("contract-hunt") with { Hand = "KCKDKHKS 2S3S4S 9C9D9S 6H7H8H", Deck = "9H" });
        Play("draw");
        View.CheckShowHuntGoingOut(currentCardsInHand: 14, unMeldedCards: 0);
        Assert.False(View.tableContentsView.ButtonsView.IsAnyButtonOn);

        // The best order keeps a card back for the discard.
        Play("sort, go-out");
        World.RunUntil(() => Clip == "LastCardPlayerHunt");
    }

    [Theory]
    [InlineData("contract-hunt", "draw, sort", "107 | Cards | +50 | Hunt | 157")]
    [InlineData("contract-hunt", "draw, sort, meld KCKDKHKS", "107 | Cards | +50 | Hunt | 157")]
    [InlineData("contract-going-out", Opening + ", draw, sort", "107 | Cards | +25 | Going out | 132")]
    public void AGoingOutThatTheClockOvertakesWins(string deal, string moves, string board)
    {
        Sit(deal);
        Play(moves);
        World.RunUntil(() => OnServer.SecondsLeft < .5, gameSeconds: 60);
        Play("go-out", seconds: 0);
        World.RunUntil(() => Table.State == RummyGameState.EndRound);
        Assert.NotEqual("", Hand);
        AssertIsCounted(board);
        AssertNextRoundPlays();
    }

    [Fact]
    public void AGoingOutThatComesTooLateGivesHandAndButtonsBack()
    {
        Sit("contract-hunt");
        Play("draw, sort");
        World.Faults.Add(Fault.Delay(Target.FromClient("C4"), 1));
        World.RunUntil(() => OnServer.SecondsLeft < .5, gameSeconds: 60);
        Play("go-out");
        World.Faults.Clear();
        RunToOwnTurn();
        AssertAgreesWithServer();
        Play("draw, sort, go-out");
        World.RunUntil(() => Table.State == RummyGameState.EndRound);
    }

    [Theory]
    [InlineData("contract-hunt", Hunt)]
    [InlineData("contract-going-out", GoOut)]
    public void AGoingOutThatIsRefusedShowsTheTableAsTheServerHasIt(string deal, string moves)
    {
        Sit(deal);
        Play(moves, seconds: .5);
        Refuse(status: 3);
        World.Run(1);
        AssertAgreesWithServer();
        Assert.Contains("Illegal_Meld", Assert.Single(Host.TakeErrors()).Text, StringComparison.Ordinal);
        Play("go-out");
        AssertNextRoundPlays();
    }

    [Fact]
    public void TheLastRoundAnnouncesNoFurtherOneAndARematchBringsEverythingBack()
    {
        Tables.OpponentsRematchAnswer = LocalServer.RematchAnswer.Yes;
        Sit("contract-hunt", TestTables.ClassicSingleRound);
        Play(Hunt);
        World.RunUntil(() => Reveal.endRoundAnimatior is { State: "Hunt", Progress: >= 1 });
        Assert.Equal(("", null), (Countdown, Controller.EndedAs));
        AssertMatchEndsAs(EndAs.Win);
        Assert.False(IsChatOpen);

        Tables.Prepare("contract-hunt");
        World.RunUntil(() => Host.Root.GetBelow<EndGameUserControls>() is { Node.IsActive: true, rematchButton.Reacts: true }, gameSeconds: 60);
        Game.Press("RematchButton");
        World.RunUntil(() => Controller.EndedAs == null);
        Assert.True(IsChatOpen);
        AssertFreshRoundPlays();
    }

    [Fact]
    public void TheOpponentsHuntCanEndTheMatch()
    {
        Sit(PreparedDeal.Named("contract-opponent-hunt") with { PlayerStarts = true }, TestTables.ClassicSingleRound);
        Play("draw-discard");
        World.RunUntil(() => Clip == "LastCardOPHunt");
        AssertMatchEndsAs(EndAs.Lose);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AQuitThatComesAfterTheLastCardChangesNothing(bool comesDuringCount)
    {
        AskToQuitBeforeTheLastCard();
        World.RunUntil(() => OnServer.State == MatchState.GameOver);
        if (comesDuringCount)
        {
            World.RunUntil(() => Reveal.pointValue > 0);
            Assert.False(PopupManager.Instance.IsPopupShown);
        }
        // The end has closed the question, and taken its buttons away at once.
        Controller.SendQuitGameCommand();
        AssertMatchEndsAs(EndAs.Lose);
    }

    [Fact]
    public void AQuitLeadsToTheLobbyIfTheMatchsResultIsLost()
    {
        AskToQuitBeforeTheLastCard();
        World.Faults.Add(Fault.Silence(Target.ToClient("C5")));
        World.RunUntil(() => OnServer.State == MatchState.GameOver);
        Game.Press("Quit");
        World.RunUntil(() => LiveMatch.IsInLobby, gameSeconds: 30);
    }

    [Fact]
    public void AMatchIsPaidOutBeforeItsLastCount()
    {
        Sit("contract-hunt", TestTables.ClassicSingleRound);
        Play(Hunt);
        World.RunUntil(() => Reveal.pointValue > 0);
        AssertBalanceAgrees();
        Assert.Null(Controller.EndedAs);
    }

    private void AskToQuitBeforeTheLastCard()
    {
        Sit(PreparedDeal.Named("contract-opponent-hunt") with { PlayerStarts = true }, TestTables.ClassicSingleRound);
        Play("draw-discard");
        Assert.True(QuitQuestion.Ask(QuitQuestion.Confirm, knowsKavrels: false));
    }

    private void AssertIsCounted(string board)
    {
        World.RunUntil(() => Countdown != "");
        var points = Math.Max(OnServer.Score, OnServer.OpponentScore);
        var winner = OnServer.Score > 0 ? View.tableContentsView.userPlayerView : View.tableContentsView.opponentPlayerView;
        Assert.StartsWith(board + " | for ", Read(Reveal.overlay.Node));
        Assert.EndsWith($" {points}", board);
        Assert.Contains($"{points}", Read(winner.Node));
        Assert.Equal(13, Reveal.LoserHand.Count);
    }
}
