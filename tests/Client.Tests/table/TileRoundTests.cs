/*
 * Plays whole rounds of the tile game between the client and the local server. A test seats the
 * player with Sit, moves by typed commands through Play or by pointer through Carry, Drop and
 * Host, and lets time pass only by running World. It then compares the client with OnServer, or
 * with Board and Rack. Those two write a grid as text: a bar parts the rows, a dot is an empty
 * cell, and empty cells at the end of a row are cut.
 */
using System.Numerics;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using static rummy.views.EntireMeldView;

namespace Client.Tests;

/// <summary>The opponent's moves at the tile table, whole rounds, and the board when it is crowded.</summary>
public sealed class TileRoundTests : TileTableRun
{
    [Theory]
    [InlineData("N")]
    [InlineData("W")]
    public void ARobotAgreesWithTheServerBeforeEveryMoveOfARound(string seat)
    {
        World.Backend.Get<Tables>().SecondsBetweenRounds = 3;
        Sit(deal: null, TestTables.TilesEndless, seat);
        // A refresh would never be answered, and the round would not end.
        World.Faults.Add(Fault.Silence(Target.FromClient("C8")));
        var strategy = new ContractStrategy();
        var moves = new HashSet<ContractAction>();
        // The robot asks this function for each of its moves, so client and server are compared
        // before the move is chosen. The kinds are collected so that the last assertion can prove
        // the round held a meld and not only draws and discards.
        Robot.Strategy = view =>
        {
            AssertAgreesWithServer();
            var move = strategy.Choose(view)!;
            moves.Add(move.Kind);
            return move;
        };
        Robot.ThinkingTime = .15;
        World.RunUntil(() => Table.GetRoundNumber() == 2, gameSeconds: 600);
        Robot.Strategy = null;
        RunToOwnTurn();
        AssertAgreesWithServer();
        Assert.Contains(ContractAction.Meld, moves);
    }

    /// <param name="secondsLeft">When the player presses the button.</param>
    [Theory]
    [InlineData(30)]
    [InlineData(.5)]
    public void GoingOutLaysTheRacksMeldsAndThrowsTheLastTile(double secondsLeft)
    {
        Sit("contract-hunt");
        Play("draw");
        // With .5 the button is pressed when the turn has almost run out, and the melds and the
        // last discard must still go through.
        World.RunUntil(() => OnServer.SecondsLeft < secondsLeft, gameSeconds: 60);
        Host.Click(View.tableContentsView.ButtonsView.btnHunt.Node);
        World.RunUntil(() => OnServer.Melds.Count == 4);
        // The server has all four melds before the client has laid down a tile. The board fills
        // while the rack empties to its last tile.
        Assert.Equal("", Board);
        World.RunUntil(() => View.HandView.Pieces.Count == 1);
        // With an empty cell between melds the first row takes 3 + 1 + 3 + 1 + 4 = 12 cells, and
        // the fourth meld starts the next row.
        Assert.Equal("2S 3S 4S . 9C 9D 9S . KC KD KH KS|6H 7H 8H", Board);
        World.RunUntil(() => Table.State == RummyGameState.EndRound);
        Assert.Equal("", OnServer.Hand);
    }

    [Fact]
    public void ARunOf13TakesARowOfItsOwn()
    {
        Sit("contract-long-run");
        // A ten is written 0, so 9H0HJH is three cards.
        Play("draw, sort, meld AH2H3H4H5H6H7H8H9H0HJHQHKH");
        Assert.Equal("QC QD QS . 8D 9D 0D . 3C 4C 5C|AH 2H 3H 4H 5H 6H 7H 8H 9H 0H JH QH KH", Board);
        AssertAgreesWithServer();
    }

    [Theory]
    [InlineData("sort")]
    [InlineData("draw, sort, meld KCKDKH, add 0H 1")]
    public void ATurnThatTheServerPlaysForThePlayerLeavesHisOtherTilesInTheirCells(string moves)
    {
        Sit("contract-take-joker");
        Play(moves);
        // Taken before 4C is lifted, so each tile's index is the cell where the player left it.
        var before = Tiles.Rack.GetLayout();
        Carry(At("4C"), Tiles.Board.CanvasPointOf(new(6, 2)));
        // The turn runs out while 4C is still held over the board. The release over the pile comes
        // after that and must not count as a discard.
        World.RunUntil(() => !OnServer.IsPlayersTurn, gameSeconds: 60);
        World.Run(.2);
        Host.Release(View.PilePoint);
        RunToOwnTurn();
        AssertAgreesWithServer();
        var after = Tiles.Rack.GetLayout();
        // Only tiles found in both layouts are compared, because the server's move may have added
        // a tile to the rack or taken one from it.
        Assert.All(before.Where(tile => tile != null && after.Contains(tile)), tile => Assert.Equal((tile, before.IndexOf(tile)), (tile, after.IndexOf(tile))));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AWholeTurnOfTheOpponentInOneFrameLeavesThePlayersDragAlone(bool isOverBoard)
    {
        Sit("contract-opponent-moves");
        // The melds may begin anywhere in the row, so leading empty cells are cut before
        // comparing.
        Assert.Equal("8H 9H *J JH QH . KC KD KS", Board.TrimStart('.', ' '));
        Play("draw, discard 2C", seconds: .1);
        // The first C4 is held back for six seconds and the drag begins after three, so the
        // opponent's moves come in together while 5C is in the player's hand.
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 6, times: 1));
        World.Run(3);
        Carry(At("5C"), isOverBoard ? Tiles.Board.CanvasPointOf(new(6, 0)) : InRack(0, 1));
        RunToOwnTurn();
        Assert.True(Tiles.isDragging);
        // Both cases end over the same rack cell, so one expected cell serves a drag that was over
        // the board and one that was over the rack.
        Host.MoveTo(InRack(0, 1));
        Host.Release(InRack(0, 1));
        World.Run(.3);
        Assert.Equal(new TileCell(0, 1), Tile("5C").GetOrigin());
        Assert.Contains("4C 4D *J", Board);
        AssertAgreesWithServer();
    }

    [Fact]
    public void ATileStaysAtThePointerWhileTheOpponentTakesAMeldBack()
    {
        // The opponent lays down three kings and takes them back. The test lifts 5C while they lie
        // there and measures how far it moves until they are gone.
        Sit(PreparedDeal.Named("contract-opponent-moves") with { PlayerStarts = true, Moves = ["draw", "meld KCKDKS", "undo", "wait"] });
        Play("draw, discard 2C", seconds: 0);
        World.RunUntil(() => Melds != "");
        Carry(At("5C"), InRack(0, 1));
        World.Run(.3);
        var place = Tile("5C").Node.Middle;
        World.RunUntil(() => Melds == "");
        World.Run(.5);
        Assert.InRange(Vector2.Distance(place, Tile("5C").Node.Middle), 0, 1);
        Host.Release(InRack(0, 1));
        World.Run(.3);
        Assert.Equal(new TileCell(0, 1), Tile("5C").GetOrigin());
    }

    [Fact]
    public void ARefreshTakesTheTileThatFliesToTheOpponentOffTheTable()
    {
        Sit(PreparedDeal.Named("contract-51") with { Moves = ["pickup", "wait"] });
        Play("draw, discard 2D", seconds: 0);
        // The discarded 2D is below the opponent's holder only while it flies there, so the
        // refresh strikes in mid-flight.
        World.RunUntil(() => View.opponentHolder.GetBelow<GamePieceView>() != null);

        GameController.Instance.ReconnectForRefresh(fullRefresh: false);
        World.Run(1);

        AssertAgreesWithServer();
    }

    [Fact]
    public void ThePileStaysClosedUntilTheOpponentsTileHasLanded()
    {
        Sit("contract-twins");
        Play("draw, discard 2H", seconds: 0);
        // The turn comes to the player while the opponent's tile is still on its way. The clicks
        // at .7 and 1.6 seconds both fall in that flight, and they must neither draw now nor take
        // effect after the landing.
        World.RunUntil(() => Table.State == RummyGameState.PlayerTurnDraw);
        var hand = OnServer.Hand;
        World.Run(.7);
        Host.Click(View.PilePoint);
        World.Run(.9);
        Host.Click(View.PilePoint);
        Assert.True(((TileView)View.PileView.GetTopCard()!).IsTravelling);
        RunToOwnTurn();
        Assert.Equal(hand, OnServer.Hand);

        // The lower tile takes no press, so a press on it is one on the pile.
        Host.Click(View.PileView.GetCard(0).Node.ToCanvas(new Vector2(50, 20)));
        World.Run(1);
        // The server adds a drawn tile at the end of the hand, so this shows that the click took
        // 0D.
        Assert.Equal(hand + "0D", OnServer.Hand);
        AssertAgreesWithServer();
    }

    [Fact]
    public void AfterACutLineTheRackLiesAsThePlayerLeftIt()
    {
        Sit("tiles-edges");
        Play("draw, sort, meld KCKDKHKS");
        Drop(At("2H"), InRack(8, 1));
        // The rack now holds 2H where the player dropped it, and this text must come back
        // unchanged after the reconnect.
        var rack = Rack;
        // The line is cut in the middle of a drag, and the release over the pile during the
        // reconnect must not discard 7H.
        Carry(At("7H"), Tiles.Board.CanvasPointOf(new(6, 2)));
        LiveMatch.Cut();
        World.RunUntil(() => GameController.Instance.IsInReconnect);
        Host.Release(View.PilePoint);
        World.RunUntil(() => !GameController.Instance.IsInReconnect);
        World.Run(1.5);
        Assert.Equal((rack, true), (Rack, View.undoButtonView.IsShown));
        AssertAgreesWithServer();
        Play("discard 2H");
        RunToOwnTurn();
        AssertAgreesWithServer();
    }

    [Fact]
    public void MeldsNeverTouchOnABoardOfUpTo25Tiles()
    {
        Sit("contract-twins");
        var area = View.TableMelds.entireMeldView;
        // The fixed seed makes a failing board come up again in the next run.
        var chance = new Random(7);
        for (var board = 0; board < 60; board++)
        {
            area.InitMeldViews();
            for (var tiles = 0; tiles < 25; tiles = Tiles.Board.GetTileViewsList().Count)
            {
                var melds = area.GetAllMeldViews();
                // A meld of full size can take no more tiles, so only the others may grow.
                var growing = melds.FindAll(meld => meld.CardViews.Count < BoardView.MAX_MELD_SIZE);
                var length = chance.Next(3, 10);
                // With 20 tiles and a length of 7 the limit of 25 would be passed, so an existing
                // meld grows by one tile. If none can grow, a new meld is cut to what is left.
                if (growing.Count == 0 || (tiles + length <= 25 && chance.Next(2) == 0))
                    area.CreateMeld(NewTiles(Math.Min(length, 25 - tiles)), $"{melds.Count}", Meld.MeldType.RUN, isPlayer: board % 2 == 0, fromUndo: false);
                else
                    area.UpdateMeld(NewTiles(1)[0], growing[chance.Next(growing.Count)].MeldId, (ADD_TO_MELD_MODE)chance.Next(2), isPlayer: false, NoJoker);
                // Tiles that touch form one group, so two melds without a gap would make fewer
                // groups than melds.
                Assert.Equal(area.GetAllMeldViews().Count, Tiles.Board.GetGroups().Count);
                World.Step();
            }
            World.Run(.5);
            Assert.Null(Tiles.Disorder);
        }

        // Each tile is 5H, since only the places matter here and not the rules for melds.
        static List<GamePieceView> NewTiles(int count) => View.GenerateCardView(string.Concat(Enumerable.Repeat("5H", count)), View.opponentHolder);
    }
}
