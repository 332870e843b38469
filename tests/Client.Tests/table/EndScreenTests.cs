using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using Gallery.decks;
using LocalServer;
using rummy.views;
using static Client.Tests.LiveMatch;

namespace Client.Tests;

/// <summary>The end screen hands control back once, whether it is watched or skipped, and its buttons lead on.</summary>
public sealed class EndScreenTests
{
    private static ModularEndGameOverlay? Screen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    private static EndGameUserControls Controls => Screen!.EndGameUserControls;

    [Theory]
    [InlineData("gin", "W", false, "You win!")]
    [InlineData("undercut", "N", true, "You lose")]
    public void ControlReturnsAndTheLobbyButtonLeadsHome(string deal, string seat, bool skips, string verdict)
    {
        using var match = new LiveMatch(deal, TestTables.SingleRound, seat);
        match.World.RunUntil(() => Screen != null, gameSeconds: 90);
        Assert.False(Controls.Node.Active);
        if (skips)
            Screen!.Skip();

        match.World.RunUntil(() => Controls.Node.Active, gameSeconds: skips ? 1 : 12);

        Assert.Equal((verdict, $"{match.OnServer.Score} : {match.OnServer.OpponentScore}"), (Screen!.m_verdict.Content, Screen.m_score.Content));
        Controls.ReturnToLobby();
        match.World.RunUntil(() => IsInLobby);
        match.AssertBalanceAgrees();
        Assert.Null(Screen);
    }

    [Fact]
    public void NobodyHasLeftWhoseTimeIsUp()
    {
        using var match = new LiveMatch("passes", TestTables.TimeBank) { Plays = false };

        match.World.RunUntil(() => Screen != null, gameSeconds: 150);

        Assert.Equal("Time's up", Screen!.m_verdict.Content);
    }

    [Fact]
    public void ADeckThatComesInAMatchIsOwnedAtOnceAndUnwrappedOnTheEndScreen()
    {
        using var match = new LiveMatch("gin", TestTables.SingleRound, "W");
        match.RunToOwnTurn();
        var deck = DeckPopupScene.ModelOf(DeckDesign.Seaside);
        match.World.Backend.Visit(PlayerId, visit => visit.Give(new() { Decks = [DeckDesign.Seaside.Id] }));

        DeckController.Instance.NewDeckAwarded(deck);

        match.World.RunUntil(() => ModelManager.Instance.GetUser()!.DeckIDtoData.ContainsKey(deck.ID!), gameSeconds: 5);
        Assert.Equal(0, CardGamesPopupManager.Instance.ActivePopupCount);
        match.World.RunUntil(() => CardGamesPopupManager.Instance.GetOpenPopup is NewDeckOpeningPopup, gameSeconds: 120);
        Assert.True(Controls.Node.Active);
    }

    [Fact]
    public void AfterAQuitInMidTurnTheButtonsTakeThePointer()
    {
        using var match = new LiveMatch("passes", seat: "W") { Plays = false };
        match.RunToOwnTurn();

        Controller.SendQuitGameCommand();
        match.World.RunUntil(() => Screen?.EndGameUserControls.Node.Active == true);
        match.Game.Press("Lobby");

        match.World.RunUntil(() => IsInLobby);
    }

    [Fact]
    public void ALongAbsenceLeadsThroughALoginToTheLobby()
    {
        using var match = PlayedToTheEnd();
        match.Game.Host.SetMinimised(true);
        match.World.Skip(TimeSpan.FromMinutes(10));
        match.Game.Host.SetMinimised(false);

        match.World.RunUntil(() => IsInLobby, gameSeconds: 60);
        var lobby = rummy.controllers.LobbyController.Instance;
        Assert.True(lobby.IsLoggingIn);
        match.World.RunUntil(() => !lobby.IsLoggingIn, gameSeconds: 60);

        match.AssertBalanceAgrees();
        Assert.Equal(0, match.Game.ReleaseTablePictures());
    }

    [Fact]
    public void ANewGameIsDealtAndCostsItsFee()
    {
        using var match = PlayedToTheEnd();
        var ended = Controller.currentTable;
        var coins = ModelManager.Instance.GetUser()!.GetCoins();

        Controls.NewMatchClicked();

        match.World.RunUntil(() => Screen == null && Controller.currentTable != ended && Controller.currentTable?.GetRoundNumber() == 1, gameSeconds: 60);
        var moves = match.Moves;
        match.World.RunUntil(() => match.Moves > moves, gameSeconds: 60);
        match.AssertBalanceAgrees();
        Assert.Equal(coins - TestTables.SingleRound.BuyIn, ModelManager.Instance.GetUser()!.GetCoins());
    }

    [Fact]
    public void AnAcceptedRematchIsDealtOnceTheOpponentsAnswerHasBeenRead()
    {
        using var match = PlayedToTheEnd();
        var verdicts = new List<bool>();
        EndGameController.Instance.OnRematchVerdict += verdicts.Add;

        Controls.RematchClicked();

        match.World.RunUntil(() => verdicts.Count > 0, gameSeconds: 30);
        match.World.Run(.9);
        Assert.Equal("OK", Screen?.opponentAvatar.PlayerChatText.Content);
        match.World.RunUntil(() => Screen == null);
        var moves = match.Moves;
        match.World.RunUntil(() => match.Moves > moves, gameSeconds: 60);
        Assert.Equal([true], verdicts);
    }

    [Fact]
    public void ARematchThatIsLostWithTheConnectionLeavesAWayOn()
    {
        using var match = PlayedToTheEnd();
        Controls.RematchClicked();
        match.World.RunUntil(() => EndGameController.Instance.AnswerOf(0) == cardGames.RematchAnswer.Accept);
        Cut();
        match.World.Run(15);
        Assert.Equal(cardGames.RematchAnswer.Accept, EndGameController.Instance.AnswerOf(1));
        Assert.Equal(("Sorry I've got to go", false), (Screen!.opponentAvatar.PlayerChatText.Content, Controls.rematchButton.Reacts));
        Assert.True(Controls.lobbyButton.CanBeUsed);
    }

    /// <summary>The opponent has asked first, so the deal comes as soon as the player's own yes has been read.</summary>
    [Fact]
    public void ARematchIsDealtAlsoWhenItIsAskedForRightAfterASkip()
    {
        using var match = new LiveMatch("gin", TestTables.SingleRound, "W");
        match.Tables.OpponentsRematchAnswer = LocalServer.RematchAnswer.YesFirst;
        match.World.RunUntil(() => Screen != null, gameSeconds: 90);
        Screen!.Skip();
        match.World.RunUntil(() => Controls.Node.Active);

        match.Game.Press("Rematch");

        var moves = match.Moves;
        // After ten seconds without a deal, a login would lead to the match.
        match.World.RunUntil(() => match.Moves > moves + 1, gameSeconds: 10);
    }

    [Fact]
    public void ARematchIsAnsweredAlsoIfTheConnectionWasLostBeforeTheEndScreen()
    {
        using var match = new LiveMatch("gin", TestTables.SingleRound, "W");
        match.Tables.OpponentsRematchAnswer = LocalServer.RematchAnswer.Yes;
        match.World.RunUntil(() => LiveMatch.Controller.IsSettled, gameSeconds: 90);
        LiveMatch.Cut();
        match.World.RunUntil(() => Screen?.EndGameUserControls.Node.Active == true, gameSeconds: 60);

        Controls.RematchClicked();

        var moves = match.Moves;
        match.World.RunUntil(() => match.Moves > moves, gameSeconds: 60);
    }

    /// <summary>The opponent has agreed and both have paid, but the player doesn't know it yet.</summary>
    /// <param name="delay">Seconds that the server's messages take.</param>
    [Theory]
    [InlineData(.1)]
    [InlineData(.4)]
    [InlineData(1.5)]
    public void WhoeverGoesAsARematchBeginsIsLedToIt(double delay)
    {
        using var match = PlayedToTheEnd();
        Controls.RematchClicked();
        match.World.Faults.Add(Fault.Delay(Target.ToClient(), delay));
        match.World.RunUntil(() => match.OnServer.State != MatchState.GameOver);
        Controls.ReturnToLobby();
        match.World.Faults.Clear();

        var moves = match.Moves;
        match.World.RunUntil(() => match.Moves > moves + 1, gameSeconds: 60);
    }

    /// <param name="after">The opponent agrees three seconds after the player has asked, or sooner.</param>
    [Theory]
    [InlineData(.5)]
    [InlineData(1)]
    [InlineData(2)]
    public void WhoeverChoosesAnotherTableIsNotSeatedForTheRematchThatHeHasAskedFor(double after)
    {
        using var match = PlayedToTheEnd();
        Controls.RematchClicked();
        match.World.Run(after);
        var offer = cardGames.ims.CardGamesIMSController.Instance.FindIZoneById("table-of-the-day")!;

        common.ims.IMSController.Instance.ExecuteAction(offer);

        var moves = match.Moves;
        match.World.RunUntil(() => match.Moves > moves, gameSeconds: 90);
        Assert.NotEqual(TestTables.SingleRound, match.OnServer.Table);
        match.AssertBalanceAgrees();
    }

    [Theory]
    [InlineData(LocalServer.RematchAnswer.YesFirst, "Let's play again", null)]
    [InlineData(LocalServer.RematchAnswer.No, null, "Sorry I've got to go")]
    [InlineData(LocalServer.RematchAnswer.Never, null, "hmmmm")]
    public void TheOpponentAnswersBeforeOrAfterThePlayerOrKeepsThinking(LocalServer.RematchAnswer answer, string? before, string? after)
    {
        using var match = PlayedToTheEnd(answer);
        var opponent = Screen!.opponentAvatar;
        match.World.Run(3);
        Assert.Equal(before, opponent.IsSpeaking ? opponent.PlayerChatText.Content : null);

        Controls.RematchClicked();

        if (after == null)
        {
            match.World.RunUntil(() => Screen == null);
            return;
        }
        match.World.Run(Controls.preventClickTime + 1);
        Assert.Equal((after, false, true), (opponent.PlayerChatText.Content.TrimEnd('.'), Controls.rematchButton.Reacts, Controls.lobbyButton.Reacts));
        Controls.ReturnToLobby();
        match.World.RunUntil(() => IsInLobby);
        match.AssertBalanceAgrees();
    }

    [Fact]
    public void ANoThatComesEarlyWaitsUntilControlReturns()
    {
        using var match = new LiveMatch("gin", TestTables.SingleRound, "W");
        match.World.RunUntil(() => Screen != null, gameSeconds: 90);

        EndGameController.Instance.HandleRematchAnswer(1, accept: false);
        Assert.False(Screen!.opponentAvatar.IsSpeaking);

        match.World.RunUntil(() => Controls.Node.Active);
        Assert.Equal(("Sorry I've got to go", false, true), (Screen.opponentAvatar.PlayerChatText.Content, Controls.rematchButton.Reacts, Controls.lobbyButton.Reacts));
    }

    [Fact]
    public void ARematchThatThePlayerCannotAffordCanBeTriedAgainWithMoreCoins()
    {
        using var match = PlayedToTheEnd();
        var user = ModelManager.Instance.GetUser()!;
        var coins = user.GetCoins();
        user.SetCoins(1);

        Controls.RematchClicked();
        match.World.Run(1);
        Assert.Equal((false, true), (EndGameController.Instance.waitingForRematch, Controls.rematchButton.Reacts));

        PopupManager.Instance.RemoveAllPopups();
        user.SetCoins(coins);
        Controls.RematchClicked();
        match.World.RunUntil(() => Screen == null, gameSeconds: 30);
    }

    [Theory]
    [InlineData("C2", "new game")]
    [InlineData("C2", "lobby")]
    [InlineData("C3", "")]
    public void ARematchThatWasPaidForIsPlayedAfterACut(string lostMessage, string wayOn)
    {
        using var match = PlayedToTheEnd();
        match.World.Faults.Add(Fault.Cut(Target.ToClient(lostMessage), times: 1));
        var moves = match.Moves;

        Controls.RematchClicked();
        // Without the game's id the client knows of no rematch, and finds it running when it asks for a seat or logs in.
        if (lostMessage == "C2")
            match.World.RunUntil(() => Screen!.opponentAvatar.PlayerChatText.Content == "Sorry I've got to go");
        if (wayOn == "new game")
            Controls.NewMatchClicked();
        else if (wayOn == "lobby")
            Controls.ReturnToLobby();

        match.World.RunUntil(() => Screen == null && match.Moves > moves, gameSeconds: 60);
    }

    private static LiveMatch PlayedToTheEnd(LocalServer.RematchAnswer answer = LocalServer.RematchAnswer.Yes)
    {
        var match = new LiveMatch("gin", TestTables.SingleRound, "W");
        match.Tables.OpponentsRematchAnswer = answer;
        match.World.RunUntil(() => Screen?.EndGameUserControls.Node.Active == true, gameSeconds: 90);
        return match;
    }
}
