using System.Numerics;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The player's rack: no press is lost, and every tile stays where he puts it.</summary>
public sealed class TileHandlingTests : TileTableRun
{
    private const string LowerRow = ". 2H 7H 8D KD 5C 0C KS";
    private const string DealtRack = LowerRow + "|. KH KC 2D 5S 9S AS";

    private static Vector2 EmptyBoard => Tiles.Board.CanvasPointOf(new(6, 2));

    /// <summary>The middle of a laid tile, or another point on it or beside it, in parts of its width and height.</summary>
    private static Vector2 OnBoard(string tile, float x = .5f, float y = .5f) =>
        Tiles.Board.GetTileViewsList().Find(laid => $"{laid.CardModel}" == tile)!.Node.PointAt(x, y);

    private static Vector2 TopOfPile => View.PileView.GetTopCard()!.Node.Middle;

    [Theory]
    [InlineData("stock", "slow")]
    [InlineData("stock", "slow and slipping")]
    [InlineData("stock", "slipping")]
    [InlineData("stock", "carried about")]
    [InlineData("pile", "slow")]
    [InlineData("pile", "slow and slipping")]
    [InlineData("pile", "slipping")]
    [InlineData("pile", "carried about")]
    public void HoweverItIsPressedATileOfStockOrPileGoesToAFreeCell(string source, string press)
    {
        Sit("tiles-edges");
        var place = source == "stock" ? View.DeckPoint : TopOfPile;
        if (press == "carried about")
            Host.Carry(place, .1, .4, View.MeldAreaPoint, place);
        else
            Host.PressFor(press.StartsWith("slow", StringComparison.Ordinal) ? .5 : .05, place, press.EndsWith("slipping", StringComparison.Ordinal) ? new(10, 0) : default);
        Assert.Equal($"{DealtRack} . . {(source == "stock" ? "4C" : "QS")}", Rack);
    }

    [Fact]
    public void ASlowPressIsAClick()
    {
        Sit("tiles-edges");
        Play("draw");
        var middle = Tile("2H").Visual.face.Node.Middle.Y;
        Host.PressFor(.6, At("2H"));
        Assert.True(Tile("2H").Visual.face.Node.Middle.Y < middle - 8);
        Host.PressFor(.6, At("2H"));
        Assert.Equal(middle, Tile("2H").Visual.face.Node.Middle.Y, tolerance: 1);
    }

    /// <summary>The second click meets the tile on its way there.</summary>
    [Fact]
    public void ADoubleClickOnAnEmptyCellOnlyBringsTheChosenTileThere()
    {
        Sit("tiles-edges");
        Play("draw");
        Host.PressFor(.05, At("AS"));
        for (var click = 0; click < 2; click++)
        {
            Host.Click(InRack(8, 0));
            World.Run(.1);
        }
        World.Run(1);
        Assert.Equal(LowerRow + " AS|. KH KC 2D 5S 9S . . . 4C", Rack);
    }

    /// <summary>It doesn't go with the two that are chosen, and a quick second click takes it back.</summary>
    [Fact]
    public void AWrongTileThatIsClickedOnceMoreIsNotThrown()
    {
        Sit("tiles-edges");
        Play("draw");
        var before = Rack;
        Host.PressFor(.05, At("KD"));
        Host.PressFor(.05, At("KS"));
        Host.Click(At("2D"));
        World.Run(.1);
        Host.PressFor(.05, At("2D"));
        Assert.Equal(before, Rack);
    }

    [Theory]
    [InlineData(.05)]
    [InlineData(.3)]
    public void AClickOrADragOfATileCountsWhileTheDrawnOneFlies(double pause)
    {
        Sit("tiles-edges");
        Host.Click(View.DeckPoint);
        World.Run(pause);
        Host.Carry(At("AS"), 0, .3, InRack(8, 0));
        Assert.Equal(LowerRow + " AS|. KH KC 2D 5S 9S . . . 4C", Rack);
    }

    /// <summary>The opponent throws the tile that he has drawn. His turn is over before that can be seen.</summary>
    [Fact]
    public void AClickOnTheStockCountsBetweenTheOpponentsDrawAndHisThrow()
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Moves = ["draw-discard", "draw-discard", "draw-discard"] });
        Play("draw");
        Robot.Strategy = null;
        Drop(At("AS"), View.PilePoint);
        World.RunUntil(() => Table.State == RummyGameState.PlayerTurnDraw && OppoDiscardAnim.IsPlaying && !OppoDiscardAnim.IsInSight, gameSeconds: 10);
        Host.PressFor(.05, View.DeckPoint);
        World.Run(2);
        Assert.Equal((RummyGameState.PlayerTurnDiscard, ""), (Table.State, Toast));
    }

    /// <summary>All his tiles are melds, and a held meld may bring the hint.</summary>
    [Theory]
    [InlineData(.2, "")]
    [InlineData(.5, "Draw or Pick-up a tile")]
    public void OnlyWhoHoldsAMeldBeforeDrawingIsToldToDrawAndNotWhoArrangesIt(double hold, string hint)
    {
        Sit("contract-hunt");
        Host.Carry(At("KH"), hold, .3, InRack(9, 0));
        Assert.Equal(hint, Toast);
        Assert.EndsWith(" KH", Rack.Split('|')[0]);
    }

    [Fact]
    public void TheHintToDrawGoesAsSoonAsHeDraws()
    {
        Sit("tiles-edges");
        Host.Click(At("2H"));
        World.Run(.4);
        Assert.Equal(ErrorsConsts.DrawOrPickup, Toast);
        Host.Click(View.DeckPoint);
        World.Run(1);
        Assert.Equal("", Toast);
    }

    /// <summary>Its tiles come from both rows, and the others make room for it. Then it is moved on within its row, over its neighbours.</summary>
    [Theory]
    [InlineData(5, 0, 5, ". 2H 7H 8D KD KS KH 5C 0C|. . KC 2D 5S 9S AS . . 4C")]
    [InlineData(4, 1, 5, ". 2H 7H 8D . 5C 0C|. KC 2D 5S KD KS KH 9S AS 4C")]
    [InlineData(4, 1, 3, ". 2H 7H 8D . 5C 0C|. KC KD KS KH 2D 5S 9S AS 4C")]
    [InlineData(4, 1, 0, ". 2H 7H 8D . 5C 0C|KD KS KH KC 2D . 5S 9S AS 4C")]
    [InlineData(4, 1, 9, ". 2H 7H 8D . 5C 0C|. KC 2D 5S 9S AS 4C KD KS KH")]
    public void AMeldStaysWhereItIsLetGoInTheRack(int column, int row, int then, string rack)
    {
        Sit("tiles-edges");
        Play("draw");
        ChooseKings();
        Drop(At("KS"), InRack(column, row));
        if (then != column)
        {
            Host.PressFor(.6, At("KS"));
            Drop(At("KS"), InRack(then, row));
        }
        Assert.Equal(rack, Rack);
    }

    [Theory]
    [InlineData("KD KS KH 2H 7H 5C 0C 8D 8H 8S 2D 5S 9S", 2, "8D 8H 8S KD KS KH 2H 7H 5C 0C|. . . . 2D 5S 9S . . 4C")]
    [InlineData("2H KD KS KH 7H 5C 0C 8D 8H 8S 2D 5S 9S", 3, "2H 8D 8H 8S KD KS KH 7H 5C 0C|. . . . 2D 5S 9S . . 4C")]
    public void AMeldThatIsLetGoOnAnotherOneDoesNotTearIt(string dealt, int column, string rack)
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Hand = dealt });
        Play("draw");
        Host.PressFor(.6, At("8H"));
        Drop(At("8H"), InRack(column, 0));
        Assert.Equal(rack, Rack);
    }

    [Fact]
    public void WhatLiesInTheCellOfATileThatUndoBringsBackGivesWay()
    {
        Sit("tiles-edges");
        Play("draw");
        ChooseKings();
        Host.PressFor(.05, EmptyBoard);
        World.Run(1);
        Drop(At("AS"), InRack(1, 1));
        Play("undo", seconds: 2);
        Assert.Equal(LowerRow + "|. KH AS KC 2D 5S 9S . . 4C", Rack);
    }

    [Fact]
    public void AMeldThatUndoBringsBackIsWholeThoughATileLiesInItsMidst()
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Hand = "2H 7H 8D 5C KD KS KH 6C 0C 2D 5S 9S AS" });
        Play("draw");
        Drop(At("9S"), InRack(8, 0));
        Drop(At("AS"), InRack(9, 0));
        ChooseKings();
        Host.PressFor(.05, EmptyBoard);
        World.Run(1);
        Drop(At("2D"), InRack(6, 0));
        Play("undo", seconds: 2);
        Assert.Equal("2H 7H 8D 5C 2D KD KS KH 9S AS|. 6C 0C . 5S . . . . 4C", Rack);
    }

    [Fact]
    public void UndoBringsEachTileBackToItsCell()
    {
        Sit("tiles-edges");
        Play("draw");
        var before = Rack;
        ChooseKings();
        Host.PressFor(.05, EmptyBoard);
        Assert.DoesNotContain("KD", Rack);
        Assert.InRange(WayFromTheTableAfterUndo("KD"), 0, 60);
        World.Run(2);
        Assert.Equal(before, Rack);
    }

    [Fact]
    public void UndoMindsOnlyWhatWasLaidInThisTurn()
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Hand = "2H 7H 8D KD KS KH 0C 6C KD KS KH 5S 9S" });
        Play("draw, meld KDKSKH, discard 2H, draw");
        var before = Rack;
        Play("meld KDKSKH");
        Assert.InRange(WayFromTheTableAfterUndo("KD"), 0, 60);
        World.Run(2);
        Assert.Equal(before, Rack);
    }

    [Fact]
    public void APressOnATileCountsWhileAnUndoIsUnanswered()
    {
        Sit("tiles-edges");
        Play("draw");
        ChooseKings();
        Host.PressFor(.05, EmptyBoard);
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 2, times: 1));
        Play("undo", seconds: .1);
        Host.PressFor(.05, At("2D"));
        World.RunUntil(() => Rack.Contains("KD", StringComparison.Ordinal), gameSeconds: 3);
        World.Run(.5);
        Assert.Equal("2D", Selected);
    }

    [Fact]
    public void AChosenMeldIsDraggedAsAWholeThoughItsTilesLieApart()
    {
        Sit("tiles-edges");
        Play("draw");
        ChooseKings();
        Host.Carry(At("KD"), 0, .5, EmptyBoard);
        Assert.Equal(3, Board.Split('K').Length - 1);
        AssertAgreesWithServer();
    }

    /// <summary>On each side of some tiles of the lower row, which has room. For more of them his turn is too short.</summary>
    [Fact]
    public void ATileThatIsDroppedBetweenTwoLiesThereAndTheOthersStayInTheirRow()
    {
        Sit("tiles-edges");
        var width = Tiles.Rack.CellSize.X;
        foreach (var name in (string[])["2H", "8D", "0C", "KS"])
        {
            foreach (var side in (int[])[-1, 1])
            {
                Host.Carry(At("AS"), 0, .5, InRack(9, 1));
                var before = Rack;
                Host.Carry(At("AS"), 0, .5, Tile(name).Node.Middle + new Vector2(side * .4f * width, 0));
                var rows = Rack.Split('|');
                var pair = side < 0 ? $"AS {name}" : $"{name} AS";
                Assert.True(rows[0].Replace(" .", "").Contains(pair, StringComparison.Ordinal), $"{pair} was meant: {before} became {Rack}.");
                Assert.Equal(". KH KC 2D 5S 9S", rows[1]);
            }
        }
    }

    [Fact]
    public void ATileThatIsDroppedOnAnotherOneTakesItsPlaceAndThatOneMovesOn()
    {
        Sit("tiles-edges");
        Drop(At("KS"), InRack(3, 1));
        Drop(At("KD"), InRack(5, 1));
        Assert.Equal(". 2H 7H 8D . 5C 0C|. KH KC KS 2D KD 5S 9S AS", Rack);
    }

    /// <summary>Right on the other one, which lies in a group.</summary>
    [Theory]
    [InlineData("7H", "AS", ". 2H 3H 5H *J 7H AS KS|. KH KC 2D 5S 9S 0D")]
    [InlineData("KH", "2D", ". 2H 3H 7H 5H *J AS KS|. KC KH 2D 5S 9S 0D")]
    [InlineData("9S", "KH", ". 2H 3H 7H 5H *J AS KS|. 9S KH KC 2D 5S 0D")]
    [InlineData("KS", "9S", ". 2H 3H 7H 5H *J AS|. KH KC 2D 5S KS 9S 0D")]
    [InlineData("KS", "2D", ". 2H 3H 7H 5H *J AS|. KH KC KS 2D 5S 9S 0D")]
    [InlineData("KS", "KC", ". 2H 3H 7H 5H *J AS|. KH KS KC 2D 5S 9S 0D")]
    [InlineData("5S", "KC", ". 2H 3H 7H 5H *J AS KS|. KH KC 5S 2D 9S 0D")]
    public void ATileThatIsDroppedOnAnotherOneComesToLieBesideItsFellows(string tile, string target, string rack)
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Hand = "2H 3H 7H 5H *J AS KS KH KC 2D 5S 9S 0D" });
        Drop(At(tile), At(target));
        Assert.Equal(rack, Rack);
    }

    /// <summary>At its number, in its middle and at its foot.</summary>
    /// <param name="grip">Where the tile is held, from its middle.</param>
    /// <param name="slip">How much lower it is let go. Both are measured in heights of the tile.</param>
    [Theory]
    [InlineData(-.35f, -.4f)]
    [InlineData(0, .4f)]
    [InlineData(.45f, -.4f)]
    public void ATileThatIsMovedAlongItsRowStaysInItWhereverItIsHeld(float grip, float slip)
    {
        Sit("tiles-edges");
        foreach (var (name, row) in ((string, int)[])[("KS", 0), ("AS", 1)])
        {
            var tile = Tile(name);
            var from = tile.Node.Middle + new Vector2(0, grip * tile.Node.Height);
            Host.Carry(from, .1, .5, from + new Vector2(2 * Tiles.Rack.CellSize.X, slip * tile.Node.Height));
            Assert.Equal(row, tile.GetOrigin().Row);
        }
        Assert.Equal(". 2H 7H 8D KD 5C 0C . . KS|. KH KC 2D 5S 9S . . AS", Rack);
    }

    [Theory]
    [InlineData(1.06f, .78f, ". 2H 7H 8D KD 5C 0C KS . AS|")]
    [InlineData(-.06f, .78f, "AS 2H 7H 8D KD 5C 0C KS|")]
    [InlineData(1.36f, .78f, ". 2H 7H 8D KD 5C 0C KS . AS|")]
    [InlineData(-.28f, .78f, "AS 2H 7H 8D KD 5C 0C KS|")]
    [InlineData(1.07f, -.08f, "|. KH KC 2D 5S 9S . . 4C AS")]
    public void ATileThatIsDroppedBesideTheRackBecomesTheOutermost(float rackX, float rackY, string row)
    {
        Sit("tiles-edges");
        Play("draw");
        Host.Carry(At("AS"), 0, .5, Tiles.Rack.Node.PointAt(rackX, rackY));
        Assert.Contains(row, Rack);
        Assert.DoesNotContain("AS", OnServer.Pile);
    }

    /// <summary>It doesn't fit the meld, and beside the rack's end a tile of the rack would be thrown.</summary>
    [Theory]
    [InlineData("beside the stock")]
    [InlineData("over a meld")]
    [InlineData("beside the rack")]
    public void ADrawnTileThatIsLetGoTooSoonGoesToTheRack(string place)
    {
        Sit("tiles-edges");
        var pile = OnServer.Pile;
        Host.Carry(View.DeckPoint, 0, .4, place switch
        {
            "beside the stock" => View.DeckView.DeckArea.PointAt(-.55f, 1),
            "over a meld" => OnBoard("9D"),
            _ => Tiles.Rack.Node.PointAt(1.19f, -.11f),
        });
        Assert.Equal((pile, true, ""), (OnServer.Pile, OnServer.HasDrawn, Toast));
    }

    /// <summary>
    /// Held by its middle, its foot or its left side: below the pile, half over the last tile of a meld, and on the pile's lower half. Held by its upper
    /// right corner, it lies over the meld beside the pile on which the pointer is.
    /// </summary>
    [Theory]
    [InlineData(.5f, .5f, .45f, 1.48f)]
    [InlineData(.5f, .9f, .33f, 1.73f)]
    [InlineData(.2f, .5f, -.32f, .78f)]
    [InlineData(.5f, .5f, -.18f, .91f)]
    [InlineData(.8f, .15f, .24f, .89f)]
    public void ATileThatIsLetGoBesideThePileIsThrown(float gripX, float gripY, float pileX, float pileY)
    {
        Sit("tiles-edges");
        Play("draw");
        Drop(At("KS", gripX, gripY), PileArea.PointAt(pileX, pileY), frames: 2 * Slowly);
        Assert.EndsWith("KS", OnServer.Pile);
    }

    /// <summary>From the left, and out of the lower right corner of the rack.</summary>
    [Fact]
    public void ATileThatIsFlungAtThePileIsThrown()
    {
        Sit("tiles-edges");
        Play("draw");
        Drop(At("2H"), InRack(Tiles.Rack.Columns - 1, 0));
        Host.Carry(At("2H"), 0, .08, Tiles.Rack.Node.PointAt(1.05f, .2f));
        Assert.EndsWith("2H", OnServer.Pile);
        RunToOwnTurn();
        Play("draw");
        Host.Carry(At("7H"), 0, .08, OnBoard("6C", .15f, .7f));
        Assert.EndsWith("7H", OnServer.Pile);
    }

    /// <summary>It fits a meld, so the board lights up for it, and its own middle is still over the board.</summary>
    [Fact]
    public void ATileIsThrownIfThePointerIsOnThePile()
    {
        Sit("tiles-edges");
        Play("draw");
        Carry(At("7H", .95f, .5f), PileArea.PointAt(.15f, .4f));
        Assert.True(View.deckIndicationsView.overDiscardImage.Active);
        Host.Release(PileArea.PointAt(.15f, .4f));
        World.Run(.8);
        Assert.False(View.deckIndicationsView.overDiscardImage.Active);
        Assert.EndsWith("7H", OnServer.Pile);
    }

    /// <summary>
    /// The first ones are dropped just above or below their meld. The others find no cell, since the melds reach the first and the last column: they are
    /// dropped beside the board, below stock and pile.
    /// </summary>
    [Theory]
    [InlineData("7H", "5H", .5f, -.6f, "6H 7H")]
    [InlineData("7H", "5H", .5f, -.75f, "6H 7H")]
    [InlineData("5C", "9C", .5f, -.5f, "5C 6C")]
    [InlineData("5C", "9C", .5f, 1.5f, "5C 6C")]
    [InlineData("0C", "9C", 1.3f, .75f, "6C 7C 8C 9C 0C")]
    [InlineData("0C", "9C", 1.65f, .6f, "6C 7C 8C 9C 0C")]
    [InlineData("2H", "3H", -.45f, .7f, "2H 3H 4H 5H 6H")]
    [InlineData("2H", "3H", -.75f, .55f, "2H 3H 4H 5H 6H")]
    [InlineData("2H", "3H", -.9f, .65f, "2H 3H 4H 5H 6H")]
    [InlineData("0C", "9C", 1.73f, .99f, "6C 7C 8C 9C 0C")]
    public void AFittingTileThatIsDroppedBesideItsMeldIsAdded(string tile, string neighbour, float x, float y, string meld)
    {
        Sit("tiles-edges");
        Play("draw");
        Drop(At(tile), OnBoard(neighbour, x, y));
        Assert.Contains(meld, Board);
    }

    /// <summary>The notice lies over the whole board, so it makes way for the next tile, and comes back with the next mistake.</summary>
    [Fact]
    public void ATileThatIsDroppedOnTheBareBoardComesBackWithAWord()
    {
        Sit("tiles-edges");
        Play("draw");
        foreach (var tile in (string[])["AS", "2D"])
        {
            Carry(At(tile), EmptyBoard);
            Assert.Equal("", Toast);
            Host.Release(EmptyBoard);
            World.Run(.8);
            Assert.StartsWith("SELECT a complete meld", Toast);
            Assert.Contains(tile, Rack);
        }
    }

    /// <summary>Beside the left end of a run, and on the right end of one that reaches the pile.</summary>
    [Theory]
    [InlineData("3H", -.75f, .55f)]
    [InlineData("9C", .5f, .5f)]
    public void ATileThatTouchesAMeldWithoutFittingItComesBack(string end, float x, float y)
    {
        Sit("tiles-edges");
        Play("draw");
        Drop(At("AS"), OnBoard(end, x, y));
        Assert.Equal(ErrorsConsts.InvalidAdd, Toast);
        Assert.Contains("AS", Rack);
    }

    /// <summary>Whoever lifts a tile over its neighbours, and is in a hurry, lets go of it when it only begins to come down.</summary>
    [Fact]
    public void ATileThatHopsOverItsNeighboursIsNotThrown()
    {
        Sit("tiles-edges");
        Play("draw");
        var (from, pile) = (At("9S"), OnServer.Pile);
        Host.Reach(new(from, from + new Vector2(2 * Tiles.Rack.CellSize.X, 0), Rise: 90), seconds: .2, letGo: .55f);
        Assert.Equal(pile, OnServer.Pile);
    }

    /// <summary>The tile that is added first moves the meld there, so that its slot reaches over the pile.</summary>
    [Theory]
    [InlineData(Slowly)]
    [InlineData(6)]
    [InlineData(10)]
    public void ATileForASlotBesideThePileIsAddedAndNotThrown(int frames)
    {
        Sit("tiles-edges");
        Play("draw");
        Drop(At("2H"), OnBoard("3H"));
        Drop(At("0C"), OnBoard("9C") + new Vector2(45, 0), frames);
        Assert.Contains("9C 0C", Board);
    }

    /// <summary>The draw isn't answered yet when he lets go.</summary>
    [Theory]
    [InlineData(.1)]
    [InlineData(.5)]
    public void ATileForASlotBesideThePileIsAddedAlsoRightAfterTheDraw(double delay)
    {
        Sit("tiles-edges");
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), delay, times: 1));
        Host.Click(View.DeckPoint);
        World.Run(.15);
        Drop(At("0C"), new(1637, 558), frames: 15);
        World.Run(1);
        Assert.Contains("9C 0C", Board);
    }

    /// <summary>The open tile can't be thrown, and he takes another one to the pile before he is told.</summary>
    [Fact]
    public void ATileThatIsThrownWhileARefusedOneComesBackIsThrown()
    {
        Sit("tiles-edges");
        Play("pickup");
        Host.DoubleClick(View.HandView.Pieces[^1].GripPoint, rest: .3);
        var other = View.HandView.Pieces[7];
        Host.Carry(other.GripPoint, 0, .33, View.PilePoint);
        Assert.EndsWith($"{other.CardModel}", OnServer.Pile);
        AssertAgreesWithServer();
    }

    /// <summary>Its last tile lies close to the pile, and the slot is at the other end.</summary>
    [Fact]
    public void ATileThatIsDroppedOnItsMeldIsAddedThoughThePointerIsAtThePile()
    {
        Sit("tiles-edges");
        Play("draw");
        var grip = new Vector2(20, -30);
        Drop(At("5C", .5f, .5f) + grip, OnBoard("9C") + grip);
        Assert.Contains("5C 6C", Board);
    }

    [Fact]
    public void ADoubleClickThrowsTheTileThatIsSeenThereThoughItFlies()
    {
        Sit("tiles-edges");
        Play("draw");
        Game.Press("Sort");
        World.Run(.2);
        var tiles = View.HandView.Pieces;
        var seen = tiles.First(tile => tile.IsTravelling && tiles.Count(other => PointingAreaView.Holds(other.Node, tile.Node.Middle)) == 1);
        var place = seen.Node.Middle;
        Host.Click(place);
        Host.Click(place);
        World.Run(1.5);
        Assert.Contains($"{seen.CardModel}", OnServer.Pile);
    }

    [Fact]
    public void ATileThatIsTouchedAgainBeforeItIsThrownIsThrownAllTheSame()
    {
        Sit("tiles-edges");
        Host.Click(View.DeckPoint);
        Carry(At("AS"), View.PilePoint, frames: 9);
        Host.Release(View.PilePoint);
        World.Run(.05);
        Host.Click(View.PilePoint);
        World.Run(1);
        Assert.EndsWith("AS", OnServer.Pile);
    }

    /// <summary>The place lies between two melds, and the other one doesn't take the tile.</summary>
    [Theory]
    [InlineData(-40)]
    [InlineData(0)]
    [InlineData(20)]
    [InlineData(45)]
    public void ATileThatIsDroppedOnItsPlaceIsLaidThoughAnotherMeldBeginsThere(float slip)
    {
        Sit("tiles-edges");
        Play("draw");
        Drop(At("7H"), Tiles.Board.CanvasPointOf(new(4, 0)) + new Vector2(slip, 0));
        Assert.StartsWith("3H 4H 5H 6H 7H", Board);
    }

    /// <summary>The nearest place for it belongs to a meld in the row below.</summary>
    [Fact]
    public void AJokerThatIsDroppedOnAMeldGoesToThatOne()
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Hand = "KD KS KH 5C 5D 5S *J 0C 2D 8D 9S AS 2H" });
        Play("draw, meld KDKSKH, meld 5C5D5S");
        Drop(At("*J"), OnBoard("5D"));
        Assert.Contains("5C 5D 5S *J", Board);
    }

    [Fact]
    public void AJokerThatIsDroppedOnAFullMeldComesBackAndDoesNotGoToAnotherOne()
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Hand = "2H 7H 8D KD KS KH KC *J 0C 2D 5S 9S AS" });
        Play("draw, meld KCKDKHKS");
        Drop(At("*J"), OnBoard("KH"));
        Assert.Contains("*J", Rack);
        Assert.Equal(ErrorsConsts.SetIsComplete, Toast);
    }

    /// <summary>It is let go over the row below, in which no meld takes it.</summary>
    [Fact]
    public void AFittingTileThatIsLetGoOverAnotherMeldOnItsWayIsAdded()
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Hand = "KD KS KH KC 5C 0C 2H 7H 8D 2D 5S 9S AS" });
        Play("draw, meld KDKSKH");
        Host.Reach(new(At("KC"), OnBoard("KS")), seconds: .3, letGo: .7f);
        Assert.DoesNotContain("KC", Rack);
        Assert.Contains("KC", Board);
    }

    /// <summary>It fits the meld that ends beside the pile, and is let go before the hand has got there.</summary>
    [Theory]
    [InlineData("pile", .7f)]
    [InlineData("pile", .8f)]
    [InlineData("9C", .75f)]
    [InlineData("9C", .9f)]
    [InlineData("7C", .7f)]
    [InlineData("7C", .85f)]
    public void ATileGoesWhereTheHandIsBoundThoughMeldAndPileLieSideBySide(string target, float letGo)
    {
        Sit("tiles-edges");
        Play("draw");
        // From the left end of the rack, the way to the meld leads on to the pile.
        Drop(At("0C"), InRack(0, 1));
        Host.Reach(new(At("0C"), target == "pile" ? View.PilePoint : OnBoard(target)), seconds: .3, letGo);
        World.Run(1);
        Assert.Equal(target == "pile", $"{View.PileView.GetTopCard()?.CardModel}" == "0C");
        Assert.DoesNotContain("0C", Rack);
    }

    [Theory]
    [InlineData(-.03f, .91f, .4)]
    [InlineData(1.02f, .91f, .4)]
    [InlineData(.46f, 1.28f, .08)]
    public void AMeldThatIsLetGoBeforeItIsOnTheBoardIsLaid(float boardX, float boardY, double seconds)
    {
        Sit("tiles-edges");
        Play("draw");
        ChooseKings();
        Host.Carry(At("KD"), 0, seconds, Tiles.Board.Node.PointAt(boardX, boardY));
        Assert.Contains("KD", Board);
    }

    [Theory]
    [InlineData("stock")]
    [InlineData("pile")]
    [InlineData("meld")]
    public void WhoDragsWhatCannotBePlayedIsToldToDiscardUntilHeDoes(string what)
    {
        Sit("tiles-edges");
        Play("draw");
        if (what == "meld")
            ChooseKings();
        var before = Rack;
        Host.Carry(what switch { "stock" => View.DeckPoint, "pile" => TopOfPile, _ => At("KD") }, 0, .4, what == "meld" ? TopOfPile : InRack(8, 0));
        Assert.Equal((before, ErrorsConsts.DiscardToEndTurn), (Rack, Toast));
        Play("discard AS", seconds: .7);
        Assert.Equal("", Toast);
    }

    [Fact]
    public void ATileThatIsThrownBeforeTheDrawIsHeardWhenItIsBackOnTheRack()
    {
        Sit("tiles-edges");
        Carry(At("AS"), TopOfPile);
        Host.Release(TopOfPile);
        RunUntilHeard("tile-add-1");
        Assert.Equal(DealtRack, Rack);
        Assert.Equal(Tile("AS").GetOrigin(), Tiles.Rack.CellAt(Tile("AS").Node.CanvasPosition));
    }

    /// <summary>They lie in both rows.</summary>
    private void ChooseKings()
    {
        foreach (var king in (string[])["KD", "KS", "KH"])
            Host.PressFor(.05, At(king));
    }
}
