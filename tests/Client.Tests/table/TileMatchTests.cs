using cardGames;
using Engine;
using LocalServer;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The deal and every end of a tile round, also with a reconnect in the middle.</summary>
public sealed class TileMatchTests : TileEndRun
{
    [Theory]
    [InlineData("contract-hunt", Hunt, true, "Tessora", "157")]
    [InlineData("contract-going-out", Opening + ", draw, sort, go-out", true, "GoOut", "132")]
    [InlineData("contract-going-out", Opening + ", draw, meld 2S3S4S5S, meld 9C9D9S, discard JD", false, "GoOut", "132")]
    [InlineData("contract-opponent-goes-out", "draw-discard", true, "GoOut", "132")]
    public void ARoundsEndShowsTheServersPointsWithinThePause(string deal, string moves, bool slams, string title, string total)
    {
        Sit(deal);
        Play(moves, seconds: 0);
        World.RunUntil(() => Clip == title);
        Assert.Equal(slams, View.Node.GetBelow<LastTileParticles>() != null);
        World.RunUntil(() => Clip is "PlayerScores" or "OpponentScores");
        Assert.Equal((107, total, 13), (Reveal.pointValue, Reveal.points.Content, Reveal.LoserHand.Count));
        Assert.Equal((OnServer.Score > 0, true), (Clip == "PlayerScores", Header.panelTransform.Y < 0));
        Assert.Equal(Reveal.LoserHand, Tiles.AllTiles);
        var hud = View.tableContentsView;
        World.RunUntil(() => hud.textTimer.Active);
        Assert.Equal(($"{OnServer.Score} Pt.", $"{OnServer.OpponentScore} Pt."), (hud.userPlayerView.currPoints.Content, hud.opponentPlayerView.currPoints.Content));
        Assert.Equal((total, 1), ($"{OnServer.Score + OnServer.OpponentScore}", OnServer.Round));
        AssertNextRoundPlays();
    }

    [Theory]
    [InlineData("contract-hunt", Hunt)]
    [InlineData("contract-opponent-goes-out", "draw-discard")]
    public void TheResultStaysUntilShortlyBeforeTheDealWhichFillsTheOpponentsRackTileByTile(string deal, string moves)
    {
        Sit(deal);
        Play(moves, seconds: 0);
        World.RunUntil(() => Reveal.pointValue == 107);
        var left = OnServer.SecondsLeft;
        World.RunUntil(() => Reveal.LoserHand.Count == 0);
        Assert.InRange(left - OnServer.SecondsLeft, 4, 8);
        Assert.InRange(OnServer.SecondsLeft, 2, 3);

        World.RunUntil(() => Table.State == RummyGameState.Deal);
        World.Run(.1);
        var shown = new List<int>();
        World.RunUntil(() =>
        {
            shown.Add(OppoHandCardsInfo.Instance!.ShownCount);
            return Table.State != RummyGameState.Deal;
        });
        Assert.Equal(Enumerable.Range(0, 14), shown.Distinct());
    }

    [Fact]
    public void TheLastRoundLeadsToTheEndScreenAndARematchBringsEverythingBack()
    {
        Tables.OpponentsRematchAnswer = LocalServer.RematchAnswer.Yes;
        Sit(PreparedDeal.Named("contract-opponent-hunt") with { PlayerStarts = true }, TestTables.TilesSingleRound);
        Assert.Equal("Classic | Round | 1/1 | Entry | 100", Read(Header.panelTransform));
        Play("draw-discard");
        World.RunUntil(() => Clip == "Tessora");
        World.RunUntil(() => Clip == "OpponentScores");
        Assert.Null(Controller.EndedAs);
        World.RunUntil(() => Controller.EndedAs == EndAs.Lose);
        Tables.Prepare("contract-hunt");
        World.RunUntil(() => Host.Root.GetBelow<EndGameUserControls>() is { Node.IsActive: true, rematchButton.Reacts: true }, gameSeconds: 60);
        Game.Press("RematchButton");
        World.RunUntil(() => Controller.EndedAs == null);
        AssertRoundPlays();
    }

    /// <summary>The moments are the drop, the flights to the racks, the opening tile and the banner.</summary>
    [Fact]
    public void ARefreshOrAStallInTheDealLeavesATableThatCanBePlayed()
    {
        Tables.SecondsBetweenRounds = 1;
        Sit("contract-hunt", TestTables.TilesEndless);
        Play("draw");
        foreach (var (seconds, stalls) in new[] { (.2, false), (1.1, false), (2.7, false), (3.5, false), (.9, true) })
        {
            Tables.Prepare("contract-hunt");
            Play("go-out", seconds: 0);
            World.RunUntil(() => Table.State == RummyGameState.Deal);
            World.Run(seconds);
            if (stalls)
                World.Step(3);
            else
                Refresh();
            AssertRoundPlays();
        }
    }

    [Fact]
    public void AfterARefreshEveryTileLiesInItsCellAtOnceAndTakesAPress()
    {
        Sit("contract-hunt");
        Play("draw, meld KCKDKH", seconds: 0);
        Refresh();
        Assert.All(Tiles.Rack.GetTileViewsList(), tile => Assert.Equal(tile.GetOrigin(), Tiles.Rack.CellAt(tile.Node.CanvasPosition)));

        var last = Tiles.Rack.GetTileViewsList()[^1];
        Host.Click(last.Node.CanvasPosition);

        Assert.Equal($"{last.CardModel}", Selected);
        World.Run(1);
        AssertAgreesWithServer();
    }

    /// <summary>A refresh makes the laid tiles anew, and two of them are equal.</summary>
    [Fact]
    public void ARefreshAndThenAnUndoBringMeldsWithEqualTilesBackWhole()
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Hand = "4S 5S 6S 5S 5D 5H KD 2D 7D 9S AS 0C JH" });
        Play("draw");
        var rack = Rack;
        Play("meld 4S5S6S, meld 5S5D5H");
        Refresh();
        World.Run(1);
        Play("undo");
        World.Run(1);
        Assert.Equal(rack, Rack);
    }

    /// <summary>A lay-off pushes the third meld out of its row, and a meld that is laid anew would take the first free place.</summary>
    [Fact]
    public void ARefreshAndThenAnUndoLeaveEveryTileInItsPlace()
    {
        Sit("tiles-edges");
        Play("draw");
        var rack = Rack;
        Play("add 7H 1");
        var board = Board;
        Refresh();
        World.Run(1);
        Assert.Equal(board, Board);
        Play("undo");
        World.Run(1);
        Assert.Equal((rack, board.Replace("7H", ".", StringComparison.Ordinal)), (Rack, Board));
    }

    [Theory]
    [InlineData("stock", true)]
    [InlineData("stock", false)]
    [InlineData("rack", true)]
    [InlineData("rack", false)]
    public void ATileThatIsCarriedOverTheBoardDuringARefreshIsBackInTheRack(string from, bool minimises)
    {
        Sit("tiles-edges");
        if (from == "rack")
            Play("draw");
        var place = Tile("7H").GetOrigin();
        Carry(from == "rack" ? At("7H") : View.DeckPoint, Tiles.Board.CanvasPointOf(new(6, 2)));
        if (minimises)
        {
            Host.SetMinimised(true);
            World.Run(2);
            Host.SetMinimised(false);
            World.RunUntil(() => !Controller.IsInReconnect);
        }
        else
        {
            Refresh();
        }
        Host.Release(Host.Root.Middle);
        World.Run(1.5);
        Assert.Equal(place, Tile("7H").GetOrigin());
        AssertAgreesWithServer();
    }

    [Fact]
    public void ATileThatTheOpponentDrawsDuringARefreshLeavesTheTable()
    {
        Sit("contract-hunt");
        Play("draw-discard", seconds: 0);
        World.RunUntil(() => Tiles.opponentHolder.GetBelow<OppoDrawAnim>() != null);
        World.Run(.1);
        Refresh();
        World.RunUntil(() => Table.IsPlayerTurn);
        World.Run(2);
        AssertAgreesWithServer();
    }

    [Fact]
    public void ADealThatComesAfterARefreshLeavesTheRackAlone()
    {
        Sit("contract-hunt");
        TableView.Instance!.StartDealFlow();
        World.Run(4);
        AssertRoundPlays();
    }

    [Theory]
    [InlineData("last tile")]
    [InlineData("title")]
    [InlineData("count")]
    [InlineData("bonus")]
    public void ARefreshInARoundsEndAddsNoPointsAndLeadsToTheNextRound(string moment)
    {
        Sit("contract-hunt");
        Play(Hunt, seconds: 0);
        World.RunUntil(() => moment switch
        {
            "last tile" => View.Node.GetBelow<LastTileParticles>() != null,
            "title" => Clip == "Tessora",
            "count" => Reveal.pointValue > 0,
            _ => Clip == "AddPointsTessora",
        });
        // The tile lands while the snapshot is on its way, and gets no title.
        if (moment == "last tile")
            World.Faults.Add(Fault.Delay(Target.FromClient("C8"), 2, times: 1));
        Refresh();
        var counted = Reveal.pointValue;
        World.Run(.6);
        Assert.Equal((counted, moment is "count" or "bonus" ? 13 : 0), (Reveal.pointValue, Tiles.AllTiles.Count));
        Assert.All(Reveal.LoserHand.Index(), each => Assert.Equal(Reveal.GetTarget(each.Index, 13), each.Item.Node.Position));
        AssertNextRoundPlays();
    }

    /// <summary>The deal comes in the last tile's flight, in the title, and in the count.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(5)]
    public void ADealThatOvertakesTheRoundsEndSeesNoTitleAndNoBonus(int pause)
    {
        Tables.SecondsBetweenRounds = pause;
        Sit("contract-opponent-goes-out");
        Tables.Prepare("contract-hunt");
        Play("draw-discard");
        World.RunUntil(() => Table.GetRoundNumber() == 2);
        World.RunUntil(() => Clip != "Game State" || Table.IsPlayerTurn);
        AssertRoundPlays();
    }

    [Fact]
    public void ARefreshInTheLastCountEndsTheMatchOnce()
    {
        Sit("contract-hunt", TestTables.TilesSingleRound);
        Play(Hunt);
        World.RunUntil(() => Reveal.pointValue > 0);
        Controller.ReconnectForRefresh(fullRefresh: false);
        World.Run(8);
        Assert.Equal((EndAs.Win, ""), (Controller.EndedAs, Read(Reveal.Node)));
        Assert.Single(Host.Root.AllBelow<ModularEndGameOverlay>());
    }
}
