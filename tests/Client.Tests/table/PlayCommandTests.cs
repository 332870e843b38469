using rummy.controllers;
using rummy.models;
using static Client.Tests.ScriptedTable;
using static rummy.models.RummyGameState;

namespace Client.Tests;

public sealed class PlayCommandTests
{
    [Theory]
    [InlineData("{0}},YOU,ME,31,1", PlayerPass, false, "5S 31")]
    [InlineData("{0}},ME,YOU,31,1", OppoPass, false, "5S 31")]
    [InlineData("{0}},YOU,ME,31,2", PlayerTurnDraw, false, "5S 31")]
    [InlineData("{1,NC}},YOU,YOU,30,2", OppoTurnDiscard, true, "5S 30")]
    [InlineData("{1,7H}},ME,ME,30,2", PlayerTurnDiscard, true, "5S 30")]
    [InlineData("{2,5S}},YOU,YOU,31,2", OppoTurnDiscard, true, " 31")]
    [InlineData("{2,5S}},ME,ME,31,2", PlayerTurnDiscard, true, " 31")]
    [InlineData("{3,KH}},ME,YOU,31,2", OppoTurnDraw, false, "5SKH 31")]
    [InlineData("{3,QS}},YOU,ME,31,2", PlayerTurnDraw, false, "5SQS 31")]
    [InlineData("{8,7H}},ME,YOU,30,2", OppoTurnDraw, false, "5S7H 30")]
    [InlineData("{3,QS}},YOU,YOU,31,3", EndRound, false, "5SQS 31")]
    [InlineData("{3,QS}},YOU,ME,31,4", PlayerPass, false, "5SQS 31")]
    public void AMoveSetsStatePileAndDeckAtBothSeats(string move, RummyGameState state, bool waitsForViews, string pileAndDeck)
    {
        foreach (var seat in (string[])["W", "N"])
        {
            using var table = new ScriptedTable(seat);
            table.Deal();
            table.Receive($"C4{{g1,0,{{{move},15,NC}}");
            Assert.Equal((state, waitsForViews, pileAndDeck), (Table.State, IsQueueHeld, $"{Table.DiscardPile} {Table.CardsRemainingInDeck}"));
            Assert.Null(Table.TopDeckCard);
        }
    }

    [Fact]
    public void HeldMovesRunOneForEachReleaseAndInOrder()
    {
        using var table = new ScriptedTable();
        table.Deal(starter: "YOU");
        var states = new List<RummyGameState>();
        Table.OnStateEnter += states.Add;
        table.Receive("C4{g1,0,{{2,5S}},YOU,YOU,31,2,15}", "C4{g1,0,{{3,QS}},YOU,ME,31,2,15,8D}", "C4{other,0,{{3,2S}},ME,YOU,31,2,15}", "C4{g1,0,{{1,8D}},ME,ME,30,2,15}");
        Assert.Equal([OppoTurnDiscard], states);
        Release();
        Assert.Equal([OppoTurnDiscard, PlayerTurnDraw, PlayerTurnDiscard], states);
        Assert.Equal(("QS", 1), (Table.DiscardPile.ToString(), Controller.GetPlayerTurnNumber()));
    }

    [Theory]
    [InlineData(8, "nothing", "5SQS")]
    [InlineData(9, "nothing", "QS")]
    [InlineData(8, "a refresh", "5S")]
    [InlineData(9, "a new deal", "6S")]
    [InlineData(8, "another table", "5S")]
    public void TheOpponentsDelayedDiscardBelongsToItsDeal(int move, string meanwhile, string pile)
    {
        using var table = new ScriptedTable();
        table.Deal(starter: "YOU");
        var model = Table;
        table.Receive($"C4{{g1,0,{{{{{move},QS}}}},YOU,ME,30,2,15}}");
        table.World.Run(1.4);
        Assert.DoesNotContain("QS", model.DiscardPile.ToString());
        if (meanwhile == "a refresh")
        {
            Controller.BeginReturn(isFull: false);
            Controller.SetEndReconnection();
        }
        else if (meanwhile == "a new deal")
        {
            Release();
            table.Receive($"C3{{g1,2,{Hand},ME,YOU,6S,20,0}}");
        }
        else if (meanwhile == "another table")
        {
            RummyModelManager.Instance.SetTable(new RummyTable(2));
        }
        table.World.Run(.7);
        Assert.Equal((pile, true), (model.DiscardPile.ToString(), IsQueueHeld));
        table.World.Run(.3);
        Assert.Equal(meanwhile != "nothing", IsQueueHeld);
    }

    [Theory]
    [InlineData("3,{{3,KH}}", "Illegal_Meld response status received")]
    [InlineData("7,{{3,KH}}", "Unknown/illegal/unhandled response status received")]
    [InlineData("0,{{4,AC2C3C,1}}", "Meld is not a legal first move")]
    [InlineData("0,{{13,KH}}", "Unknown/illegal/unhandled first move received: 13")]
    [InlineData("0,{{6},{1},{3,KH}}", "illegal move found in Knock sequence with code 1")]
    public void ARefusedOrMalformedMoveChangesNothing(string statusAndMoves, string error)
    {
        using var table = new ScriptedTable();
        table.Deal();
        table.Receive($"C4{{g1,{statusAndMoves},ME,YOU,31,2,15}}");
        Assert.Contains(error, table.Game.Host.TakeErrors()[0].Text);
        Assert.Equal((Hand, "5S", 0), (Controller.GetPlayerHand().ToString(), Table.DiscardPile.ToString(), Table.CurrentPlayer));
    }

    [Fact]
    public void MovesAreDroppedWhileTheTableIsFetchedAgain()
    {
        using var table = new ScriptedTable();
        table.Deal();
        Controller.BeginReturn(isFull: false);
        table.Receive("C4{g1,0,{{3,KH}},ME,YOU,31,2,15}");
        Assert.Equal(("5S", false), (Table.DiscardPile.ToString(), IsQueueHeld));
    }

    [Theory]
    [InlineData("C4{g1,0,{{1,7H}},ME,ME,30,2,15}")]
    [InlineData("C4{g1,0,{{8,7H}},ME,YOU,30,2,15}")]
    [InlineData($"C3{{g1,2,{Hand},ME,YOU,6S,20,0}}")]
    public void TheCardSeenAtADrawIsForgottenWhenItIsConfirmedAndAtADeal(string message)
    {
        using var table = new ScriptedTable();
        table.Deal();
        RummyStateController.Instance.SetLastSeenTopDeckCard(Table.TopDeckCard!);
        Assert.Equal("7H", RummyStateController.Instance.GetLastSeenTopDeckCard());
        table.Receive(message);
        Assert.Null(RummyStateController.Instance.GetLastSeenTopDeckCard());
    }
}
