using System.Numerics;
using cardGames.models;
using common.comm;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using static rummy.models.RummyGameState;

namespace Client.Tests;

/// <summary>Moves that the server refuses or makes for the player. Afterwards hand, registry and area must equal the server's.</summary>
public sealed class ContractRefusalTests : ContractTableRun
{
    private const string Opening = "draw, meld KCKDKH, meld 6S7S8S";

    [Theory]
    [InlineData("pickup, discard 7C", ErrorsConsts.IllegalDiscard, false)]
    [InlineData("pickup, meld KCKDKH, meld 6S7S8S, drag discard 7C", ErrorsConsts.IllegalDiscard, true)]
    [InlineData(Opening + ", add 0H 1, discard 2D", ErrorsConsts.SameTurnSwitch, true)]
    [InlineData(Opening + ", add 2D 1", ErrorsConsts.InvalidAdd, true)]
    public void ARefusedMoveComesBack(string moves, string hint, bool showsUndo)
    {
        Sit("contract-take-joker");
        Play(moves);

        Assert.Equal((hint, showsUndo, PlayerTurnDiscard), (Toast, View.undoButtonView.IsShown, Table.State));
        AssertAgreesWithServer();
        Play(showsUndo ? "undo, discard 4C" : "discard 4C");
        RunToOwnTurn();
        AssertAgreesWithServer();
    }

    /// <summary>He had counted on the refused move.</summary>
    [Theory]
    [InlineData("pickup", "discard 7C", 9)]
    [InlineData(Opening, "add 8H 1", 5)]
    public void WhatThePlayerPressesBeforeARefusalThrowsNoCard(string before, string refused, int status)
    {
        Sit("contract-take-joker");
        Play(before);
        var pile = OnServer.Pile;
        World.Faults.Add(Fault.Silence(Target.FromClient("C4"), times: 1));
        Play(refused);
        Host.Carry(At("4C"), 0, .3, View.PilePoint);
        Refuse(status);
        World.Run(2);
        Assert.Equal((pile, PlayerTurnDiscard), (OnServer.Pile, Table.State));
        AssertAgreesWithServer();
    }

    [Theory]
    [InlineData("add 8H 1")]
    [InlineData("drag add 8H 1")]
    [InlineData("drag add 0H 1")]
    public void BeforeTheContractNoCardIsAddedAndThePlayerKnowsWhy(string move)
    {
        Sit("contract-take-joker");
        Play("draw");
        var hand = Hand;
        Play(move, seconds: .3);
        Assert.Equal((ErrorsConsts.CompleteContractBeforeAdd, hand, PlayerTurnDiscard), (Toast, Hand, Table.State));
        AssertAgreesWithServer();
    }

    [Fact]
    public void ADiscardThatOnlyTheServerFindsBelowTheContractComesBack()
    {
        Sit("contract-50");
        Play("draw, meld KCKDKH, meld 5C5D5H5S");
        View.TableMelds.ClearUndoCards();
        Play("discard 2D");

        Assert.Equal((true, PlayerTurnDiscard, "Current Meld 50 / 51"), (View.undoButtonView.IsShown, Table.State, Panel));
        AssertAgreesWithServer();
    }

    [Fact]
    public void ARefusedDiscardWhosePieceIsGoneBringsTheTableAnew()
    {
        Sit("contract-take-joker");
        Play("pickup");
        GameController.Instance.WaitForCommand();
        Game.Do(() => View.RevertDiscard(showUndo: false));
        World.Run(2);
        Assert.Equal(PlayerTurnDiscard, Table.State);
        AssertAgreesWithServer();
    }

    [Fact]
    public void AMoveThatTheServerCannotSaveComesBackWhileTheDiskIsStillFull()
    {
        Sit("contract-take-joker");
        Play("draw");
        var obstacle = Directory.CreateDirectory(Path.Combine(World.Backend.Folder, "state", $"match-{OnServer.GameId}.json.new"));
        Play("discard 4C", seconds: 3);

        Assert.Equal((PlayerTurnDiscard, false), (Table.State, GameController.Instance.IsInReconnect));
        AssertAgreesWithServer();
        obstacle.Delete();
        Play("discard 4C");
        RunToOwnTurn();
        AssertAgreesWithServer();
        Assert.Contains("Illegal_Move_Order", Assert.Single(Host.TakeErrors()).Text, StringComparison.Ordinal);
        Assert.NotEmpty(World.Backend.Errors.Take());
    }

    [Theory]
    [InlineData("*J*J$J")]
    [InlineData("KCKDKH")]
    public void ARefusedMeldLeavesRegistryAndArea(string cards)
    {
        Sit(PreparedDeal.Named("contract-two-jokers") with { Hand = "*J *J $J QS 7H KC KD KH 2D 4C 6C 3H JD" });
        Play("draw");
        var isRefusedByTest = cards[0] == 'K';
        if (isRefusedByTest)
            World.Faults.Add(Fault.Silence(Target.FromClient("C4"), times: 1));
        Play("meld " + cards, seconds: .2);
        if (isRefusedByTest)
            Refuse(3);
        World.Run(.5);
        Assert.Equal("Invalid Meld", LiveMatch.Message);
        Game.Press("Ok");
        World.Run(1);
        AssertAgreesWithServer();

        Play("meld KCKDKH");
        AssertAgreesWithServer();
    }

    [Fact]
    public void AStatusThatNamesNoMoveLeavesAnOlderLayOffAloneAndAsksForTheTable()
    {
        Sit("contract-take-joker");
        Play(Opening + ", add 8H 1");
        World.Faults.Add(Fault.Silence(Target.FromClient("C8")));
        Refuse(2);
        World.Run(1);

        Assert.Contains("8H9H*JJH", Melds, StringComparison.Ordinal);
        Assert.True(GameController.Instance.IsInReconnect);
        Assert.Contains("Wrong_Playing_Player", Assert.Single(Host.TakeErrors()).Text, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("draw, select KCKDKH", false)]
    [InlineData("draw, meld KCKDKH", false)]
    [InlineData(Opening + ", add 0H 1", true)]
    [InlineData("", true)]
    public void WhenTimeIsUpTheServersMovesAreShown(string moves, bool isDragging)
    {
        Sit("contract-take-joker");
        Play(moves);
        if (isDragging)
        {
            Host.Press(moves == "" ? View.DeckPoint : At("2D"));
            Host.MoveTo(View.MeldAreaPoint);
            Assert.True(View.isDragging);
        }
        World.RunUntil(() => Table.IsOpponentTurn, gameSeconds: 60);
        Host.Release(View.MeldAreaPoint);
        RunToOwnTurn();

        Assert.Equal(("", false), (Selected, View.undoButtonView.IsShown));
        AssertAgreesWithServer();
    }

    [Fact]
    public void ACardThatTheServerDrawsAndThrowsSetsOffFromTheDeck()
    {
        Sit("contract-hunt");
        World.RunUntil(() => Table.IsOpponentTurn, gameSeconds: 60);
        Assert.InRange(Vector2.Distance(View.CardInTransit!.Node.Middle, View.DeckPoint), 0, 200);
    }

    [Theory]
    [InlineData(Move.Draw)]
    [InlineData(Move.Pickup)]
    public void ACardThatTheServerTakesForThePlayerJoinsHisHand(Move move)
    {
        Sit("contract-take-joker");

        // It is sent past the controller, to which the answer is therefore the server's own move.
        RummyGameServerManager.Instance.Send(RummyCommandsBuilder.Instance.BuildSimplePlayCommand(move));
        World.Run(1.5);

        Assert.Equal(PlayerTurnDiscard, Table.State);
        AssertAgreesWithServer();
    }

    [Fact]
    public void AnAnswerThatComesTwiceDuringTheDragOfItsCardBringsNoSecondCard()
    {
        Sit("contract-take-joker");
        World.Faults.Add(Fault.Repeat(Target.ToClient("C4"), times: 1));
        Host.Press(View.PilePoint);
        Host.MoveTo(View.MeldAreaPoint);
        World.Run(1);
        Host.Release(View.MeldAreaPoint);
        World.Run(1);

        Assert.Equal(PlayerTurnDiscard, Table.State);
        AssertAgreesWithServer();
    }

    [Theory]
    [InlineData("discard 2D")]
    [InlineData("meld KCKDKH")]
    [InlineData("meld KCKDKH, undo")]
    public void AnAnswerThatComesTwiceChangesNothing(string moves)
    {
        Sit("contract-take-joker");
        Play("draw");
        World.Faults.Add(Fault.Repeat(Target.ToClient("C4"), times: 2));
        Play(moves);
        RunToOwnTurn();
        AssertAgreesWithServer();
    }

    [Fact]
    public void AnUndoWhoseAnswerIsLostBringsTheTableAnew()
    {
        Sit("contract-take-joker");
        Play("draw, meld KCKDKH");
        World.Faults.Add(Fault.Silence(Target.ToClient("C4"), times: 1));
        Play("undo");
        World.Run(4);
        AssertAgreesWithServer();
        Play("meld KCKDKH, undo, discard 2D");
        AssertAgreesWithServer();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMoveWhoseAnswerIsLostBringsTheTableAnew(bool isDraw)
    {
        Sit("contract-take-joker");
        if (!isDraw)
            Play("draw");
        World.Faults.Add(Fault.Silence(Target.ToClient("C4"), times: 1));
        if (isDraw)
            Host.Carry(View.DeckPoint, 0, .3, At("2D"));
        Play("discard 2D", seconds: 4);
        AssertAgreesWithServer();
    }

    [Fact]
    public void AMeldWhoseAnswerIsLostStaysLaidWhenTimeIsUp()
    {
        Sit("contract-51", TestTables.Classic);
        Play("draw");
        World.Faults.Add(Fault.Silence(Target.ToClient("C4"), times: 1));
        Play("meld KCKDKH");
        World.RunUntil(() => Table.IsOpponentTurn, gameSeconds: 60);
        RunToOwnTurn();
        AssertAgreesWithServer();
    }

    /// <summary>The server undoes the turn first, which brings the card back into the hand.</summary>
    [Fact]
    public void ACardThatPlayerAndServerBothThrowLiesOnThePile()
    {
        Sit("contract-take-joker");
        Play(Opening + ", add 0H 1");
        World.Faults.Add(Fault.Silence(Target.ToClient("C4"), times: 1));
        Play("discard 9C");
        World.RunUntil(() => !OnServer.IsPlayersTurn, gameSeconds: 60);
        Assert.Equal("AS7C9C", OnServer.Pile);
        RunToOwnTurn();
        AssertAgreesWithServer();
    }

    [Fact]
    public void AMeldThatTheServerLaysGetsItsOwnIdAndOneOfTwoTwins()
    {
        Sit("contract-twins", TestTables.Classic);
        Play("pickup, meld 4S5S6S");
        World.Backend.Get<TableEvents>().LayMeld(new(LiveMatch.PlayerId, "7C7D7H"));
        World.Run(1);
        Assert.Equal("4S5S6S 7C7D7H", Melds);
        AssertAgreesWithServer();

        // The model's hand must keep the twin of a discard.
        Play("discard KD", seconds: .1);
        Assert.Contains(new Card("KD"), GameController.Instance.GetPlayerHand());
    }

    [Fact]
    public void ALateLandingDoesNotOpenTheQueueUnderADeal()
    {
        Sit("contract-51");
        var queues = RummyGameServerManager.Instance.Commands_manager;
        Table.State = Deal;
        queues.DisableCommandsQueue(CommandsManager.QueueTypes.Game);
        View.ReleaseGameQueue();
        Assert.True(LiveMatch.IsQueueHeld);
    }
}
