using cardGames.models;
using cardGames.views.popups;
using common;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;
using static Client.Tests.LiveMatch;
using EndAs = cardGames.EndAs;

namespace Client.Tests;

/// <summary>Whenever and however the player drops out of a match, he comes back to a table that can be played, or to the lobby.</summary>
public sealed class ReconnectTests
{
    public enum Moment { Deal, OwnPass, OtherPass, OwnDraw, Drag, OwnDiscard, Flight, OtherTurn, Knock, Pause }

    /// <summary>A refresh asks for the table at once, so its snapshot falls into whatever is moving.</summary>
    public enum Absence { Refresh, Cut, Minimised, Restart }

    [Theory]
    [InlineData("passes", "W", Moment.Deal, Absence.Refresh)]
    [InlineData("passes", "N", Moment.Deal, Absence.Cut)]
    [InlineData("passes", "W", Moment.OwnPass, Absence.Restart)]
    [InlineData("draw-discard", "N", Moment.OtherPass, Absence.Minimised)]
    [InlineData("passes", "N", Moment.OwnDraw, Absence.Cut)]
    [InlineData("passes", "W", Moment.Drag, Absence.Refresh)]
    [InlineData("passes", "N", Moment.Drag, Absence.Cut)]
    [InlineData("passes", "N", Moment.OwnDiscard, Absence.Restart)]
    [InlineData("passes", "W", Moment.OwnDiscard, Absence.Minimised)]
    [InlineData("passes", "N", Moment.Flight, Absence.Refresh)]
    [InlineData("passes", "W", Moment.OtherTurn, Absence.Refresh)]
    [InlineData("passes", "N", Moment.OtherTurn, Absence.Cut)]
    [InlineData("passes", "W", Moment.OtherTurn, Absence.Minimised)]
    [InlineData("knock", "W", Moment.Knock, Absence.Refresh)]
    [InlineData("undercut", "N", Moment.Knock, Absence.Cut)]
    [InlineData("opponent-knock", "N", Moment.Knock, Absence.Minimised)]
    [InlineData("opponent-gin", "W", Moment.Pause, Absence.Refresh)]
    [InlineData("gin", "N", Moment.Pause, Absence.Restart)]
    [InlineData("short-deck", "W", Moment.Pause, Absence.Cut)]
    public void ThePlayerFindsTheServersTableAndPlaysOn(string deal, string seat, Moment moment, Absence absence)
    {
        using var match = new LiveMatch(deal, seat: seat);
        match.World.RunUntil(() => Surface != null && IsAt(moment), gameSeconds: 90);
        match.Plays = false;

        LeaveAndReturn(match, absence);

        match.AssertScoresAgree();
        Assert.Equal((match.OnServer.Score, match.OnServer.OpponentScore), (Controller.ClientPoints, Controller.OpponentPoints));
        Assert.Equal(match.OnServer.SecondsLeft, Model!.Time_left_on_timer, tolerance: 1.1);
        if (match.OnServer.State == MatchState.BetweenRounds)
            Assert.Equal(RummyGameState.EndRound, Model.State);
        else
            Assert.Equal<(string?, int)>((null, match.OnServer.OpponentHand.Length / 2), (match.Game.DifferenceFromServer(), OppoHandCardsInfo.Instance!.ShownCount));
        match.PlayOn();
        Assert.False(PopupManager.Instance.IsPopupShown);
    }

    [Fact]
    public void TheHandKeepsItsOrderAndACardThatWasSeenIsDrawn()
    {
        using var match = new LiveMatch("passes");
        match.World.RunUntil(() => Surface != null && IsAt(Moment.OwnDraw), gameSeconds: 60);
        match.Plays = false;
        CardsList order = [.. Enumerable.Reverse(Surface!.HandView.GetCardsInHand())];
        Surface.HandView.SortHand(order, null, detectMeldsOnDone: true);
        match.World.Run(1);
        var seen = Model!.TopDeckCard!;
        RummyStateController.Instance.SetLastSeenTopDeckCard(seen);

        LeaveAndReturn(match, Absence.Cut);
        match.World.Run(1);

        Assert.Equal(RummyGameState.PlayerTurnDiscard, Model.State);
        Assert.Null(match.Game.DifferenceFromServer());
        Assert.Equal(order, Surface.HandView.GetCardsInHand().Where(card => card != seen));
    }

    [Fact]
    public void AnOpeningCardThatBothHavePassedIsRefusedAfterARestartToo()
    {
        using var match = new LiveMatch("passes");
        match.World.RunUntil(() => Surface != null && IsAt(Moment.OwnDraw), gameSeconds: 60);
        match.Plays = false;
        LeaveAndReturn(match, Absence.Restart);
        match.World.Run(1);

        match.Game.Host.Click(Surface!.PilePoint);
        match.World.Run(.3);

        Assert.Equal((RummyGameState.PlayerTurnDraw, 1), (Model!.State, Surface!.PileView.GetNumOfCards()));
        Assert.Equal(ErrorsConsts.DrawACard, ToastManager.Instance.Node.GetBelow<Text>()?.Content);
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(3, false)]
    public void ASnapshotIsAskedForThreeTimes(int lost, bool comesBack)
    {
        using var match = AtOwnTurn();
        match.World.Faults.Add(Fault.Silence(Target.FromClient("C8"), lost));
        Controller.ReconnectForRefresh(fullRefresh: false);

        match.World.Run(9.5);
        Assert.True(Controller.IsInReconnect);
        match.World.Run(6.5);

        Assert.Equal((false, !comesBack), (Controller.IsInReconnect, IsInLobby));
        Assert.Equal(comesBack ? null : "Cannot reconnect to running game", Message);
    }

    [Fact]
    public void ALateAnswerToASecondRequestTakesNothingBack()
    {
        using var match = new LiveMatch("passes");
        match.World.RunUntil(() => Surface != null && IsAt(Moment.OwnDraw), gameSeconds: 60);
        match.Plays = false;
        match.World.Faults.Add(Fault.Delay(Target.ToClient("C8"), 5.5));
        Controller.ReconnectForRefresh(fullRefresh: false);
        match.RunThroughReconnect();

        var moves = match.Moves;
        match.Plays = true;
        match.World.RunUntil(() => match.Moves > moves);
        match.Plays = false;
        match.World.Run(1);
        var piece = Surface!.HandView.Pieces[0];
        match.World.Run(5);

        // A snapshot that is applied makes all pieces anew.
        Assert.True(piece.IsAlive());
        Assert.Null(match.Game.DifferenceFromServer());
    }

    [Fact]
    public void ARefreshThatFindsNoServerOffersToTryAgain()
    {
        using var match = AtOwnTurn();
        match.World.StopServer();
        RummyGameServerManager.Instance.Disconnect();
        Controller.ReconnectForRefresh(fullRefresh: false);
        match.World.RunUntil(() => PopupManager.Instance.GetOpenPopup is DisconnectedPopup { m_reconnect_button.Node.Active: true });

        match.World.StartServer();
        ((DisconnectedPopup)PopupManager.Instance.GetOpenPopup!).ReconnectButtonClicked();
        match.RunThroughReconnect();

        Assert.Null(match.Game.DifferenceFromServer());
    }

    /// <summary>A request from before the cut may be given up only when no attempt to connect is left.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheNoticeOfALostRequestDoesNotTakeAwayTheWayBack(bool isInBackground)
    {
        using var match = AtOwnTurn();
        match.Game.Host.SetMinimised(isInBackground);
        match.World.Faults.Add(Fault.Missing(Target.Connect));
        match.World.Server.Game.CutAll();
        match.World.RunUntil(() => PopupManager.Instance.GetOpenPopup is DisconnectedPopup { m_reconnect_button.Node.Active: true });
        ViewManager.Instance.ConnectionTimeoutHandler("playerProfile");
        match.World.Run(1);
        match.World.Faults.Clear();

        match.Game.Host.SetMinimised(false);
        match.Game.Press("OK");
        match.World.Run(1);
        // Whoever returns from the background needs no button.
        if (!isInBackground)
            match.Game.Press("Reconnect");
        match.World.RunUntil(() => !PopupManager.Instance.IsPopupShown);

        match.PlayOn();
        Assert.Null(match.Game.DifferenceFromServer());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ANoticeOfMaintenanceIsGoneOnceTheTableIsBack(bool isCovered)
    {
        using var match = AtOwnTurn();
        match.Receive("E7{}");
        match.World.Run(1);
        Assert.IsType<DisconnectPopup>(PopupManager.Instance.GetOpenPopup);
        if (isCovered)
            ViewManager.Instance.ConnectionTimeoutHandler("playerProfile");
        match.World.Run(1);
        match.Game.Host.TakeErrors();

        match.World.Server.Game.CutAll();
        match.World.RunUntil(() => PopupManager.Instance.GetOpenPopup is DisconnectedPopup);
        match.World.RunUntil(() => !PopupManager.Instance.IsPopupShown);

        match.PlayOn();
    }

    [Fact]
    public void AMatchThatIsGoneLeadsToTheLobbyWithTheReason()
    {
        using var match = AtOwnTurn();
        RummyModelManager.Instance.LastGameID = "17";

        Cut();
        match.World.RunUntil(() => IsInLobby);

        Assert.Equal(("The game has ended\nReturning to lobby", "0"), (Message, RummyModelManager.Instance.LastGameID));
        Assert.Equal(0, match.Game.ReleaseTablePictures());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMatchThatEndedMeanwhileIsPaidOutOnce(bool isFullReconnect)
    {
        using var match = AtOwnTurn();
        match.World.Faults.Add(Fault.Silence(Target.ToClient("C5"), times: 1));
        match.Events.OpponentQuits(PlayerId);
        match.World.Run(1);

        Controller.ReconnectForRefresh(isFullReconnect);
        match.World.RunUntil(() => Controller.EndedAs != null, gameSeconds: 5);
        var before = ModelManager.Instance.LastProgress;
        Controller.SendReconnectToGameCommand(Model!.Game_id);
        match.World.Run(25);

        match.AssertBalanceAgrees();
        Assert.Same(before, ModelManager.Instance.LastProgress);
        Assert.Equal((EndAs.OpponentQuit, false, false), (Controller.EndedAs, Controller.IsInReconnect, IsInLobby));
    }

    [Fact]
    public void AMatchThatIsPlayedOutWhileThePlayerComesBackShowsItsEnd()
    {
        using var match = new LiveMatch(PreparedDeal.Named("opponent-gin") with { PlayerStarts = true }, TestTables.SingleRound) { Plays = false };
        match.World.RunUntil(() => Model is { State: RummyGameState.PlayerPass }, gameSeconds: 60);
        match.World.RunUntil(() => match.OnServer.SecondsLeft < 5, gameSeconds: 60);
        match.World.Faults.Add(Fault.Silence(Target.FromClient("C8"), times: 2));

        match.Game.Dispose();
        match.Launch();
        match.World.RunUntil(() => Controller.EndedAs != null, gameSeconds: 30);

        Assert.Equal(EndAs.Lose, Controller.EndedAs);
        match.AssertBalanceAgrees();
    }

    [Theory]
    [InlineData("C4{ID,6,{{2}},N,N,31,4,30,NC}")]
    [InlineData("C4{ID,0,{{3,XX}},W,N,31,2,15}")]
    public void AMoveThatComesAfterTheEndIsDroppedAndLeavesTheWayOpenForTheNextDeal(string late)
    {
        using var match = AtOwnTurn();
        match.Events.OpponentQuits(PlayerId);
        match.World.RunUntil(() => Controller.EndedAs != null);

        match.Receive(late);
        match.World.Run(.1);

        Assert.Equal((RummyGameState.EndGame, false), (Model!.State, IsQueueHeld));
    }

    [Fact]
    public void AnEndThatNeverComesLeadsToTheLobby()
    {
        using var match = AtOwnTurn();
        match.World.Faults.Add(Fault.Silence(Target.ToClient("C5")));
        match.Events.OpponentQuits(PlayerId);

        Controller.ReconnectForRefresh(fullRefresh: true);
        match.World.RunUntil(() => IsInLobby, gameSeconds: 22);

        Assert.Equal("The game has ended\nReturning to lobby", Message);
    }

    /// <summary>The server forgets a match some minutes after its end.</summary>
    [Theory]
    [InlineData("no connection for long")]
    [InlineData("no answer to a quit")]
    public void TheLobbyShowsWhatAMatchHasPaidWhoseEndWasMissed(string fault)
    {
        using var match = AtOwnTurn(TestTables.Kavrels);
        var coins = ModelManager.Instance.GetUser()!.GetCoins();
        if (fault == "no answer to a quit")
        {
            match.World.Faults.Add(Fault.Silence(Target.ToClient("C7")));
            Controller.SendQuitGameCommand();
        }
        else
        {
            match.World.Faults.Add(Fault.Missing(Target.Connect));
            Cut();
            match.Events.OpponentQuits(PlayerId);
            match.World.RunUntil(() => PopupManager.Instance.GetOpenPopup is DisconnectedPopup { m_reconnect_button.Node.Active: true }, gameSeconds: 400);
            // Without a leap in time, after which the lobby would log in by itself.
            for (var second = 0; second < 360; second++)
                match.World.Step(1);
            match.World.Faults.Clear();
            match.Game.Press("Reconnect");
            match.World.RunUntil(() => IsInLobby && Message != null);
            match.Game.Press("OK");
        }

        match.World.RunUntil(() => IsInLobby && ModelManager.Instance.GetUser()!.GetCoins() != coins);
        match.AssertBalanceAgrees();
    }

    [Fact]
    public void AQuitThatTheServerNeverHeardOfIsUndoneByTheSnapshot()
    {
        using var match = AtOwnTurn();
        Cut();
        match.World.Run(3);
        TableView.Instance!.HeaderView.menuView.QuitMatch();

        match.RunThroughReconnect();
        match.Plays = true;
        match.World.Run(GameController.QuitTimeLimit);

        Assert.Equal((false, false, true), (IsInLobby, Controller.GameEnded, match.Moves > 1));
    }

    [Fact]
    public void AfterTheMachineHasStoodStillTheClockShowsTheTimeThatIsLeft()
    {
        using var match = new LiveMatch("passes");
        match.World.RunUntil(() => Surface != null && IsAt(Moment.OtherTurn), gameSeconds: 90);
        match.Plays = false;
        match.World.RunUntil(() => match.OnServer.OpponentHand.Length / 2 > Controller.RummyRules!.HandSize);
        // What begins the player's turn lies in the socket meanwhile.
        match.World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 8));
        match.World.RunUntil(() => match.OnServer.IsPlayersTurn);
        match.World.Skip(TimeSpan.FromSeconds(8));
        match.World.Run(1.5);

        var clock = (TimerView)TableView.Instance!.TableContentsView.GetTimerView();
        Assert.Equal(match.OnServer.SecondsLeft, clock.filledImageTimer.Left * Model!.Total_time_on_timer, tolerance: 1.1);
    }

    /// <summary>A throw from the deck is sent when the card lands, and here the table has been asked for by then.</summary>
    [Fact]
    public void ACardThatFliesFromDeckToPileWhileTheMachineStandsStillIsWhereTheServerHasIt()
    {
        using var match = new LiveMatch("passes");
        match.World.RunUntil(() => Surface != null && IsAt(Moment.OwnDraw), gameSeconds: 60);
        match.Plays = false;
        match.World.Faults.Add(Fault.Delay(Target.ToClient("C8"), .5));
        var table = Surface!;
        match.Game.Host.Drag(table.DeckPoint, table.PilePoint);
        Assert.True(table.IsCardInTransit());

        match.World.Step(4);
        match.World.Run(3);

        Assert.Null(match.Game.DifferenceFromServer());
    }

    private static bool IsAt(Moment moment) => moment switch
    {
        Moment.Deal => Surface!.HandView.NumOfCardsInHand == 4,
        Moment.OwnPass => Model!.State == RummyGameState.PlayerPass,
        Moment.OtherPass => Model!.State == RummyGameState.OppoPass,
        Moment.OwnDraw => Model!.State == RummyGameState.PlayerTurnDraw,
        Moment.Drag => Surface!.isDragging,
        Moment.OwnDiscard => Model!.State == RummyGameState.PlayerTurnDiscard,
        Moment.Flight => Model!.State != RummyGameState.Deal && Surface!.IsCardInTransit(),
        Moment.OtherTurn => Model!.State == RummyGameState.OppoTurnDiscard,
        Moment.Knock => Surface!.IsInKnockAnimation,
        _ => Model!.State == RummyGameState.EndRound && Model.DelayBetweenRounds > 0,
    };

    private static void LeaveAndReturn(LiveMatch match, Absence absence)
    {
        switch (absence)
        {
            case Absence.Refresh:
                Controller.ReconnectForRefresh(fullRefresh: false);
                break;
            case Absence.Cut:
                Cut();
                break;
            case Absence.Minimised:
                match.Game.Host.SetMinimised(true);
                match.World.Run(10);
                match.Game.Host.SetMinimised(false);
                break;
            case Absence.Restart:
                match.Game.Dispose();
                match.Launch();
                break;
        }
        match.RunThroughReconnect();
        // After a restart a notice says that the game is still running. A tap closes it.
        if (absence == Absence.Restart)
            match.Game.Host.Click(match.Game.Host.Root.Middle);
    }
}
