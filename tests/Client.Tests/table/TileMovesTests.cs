using System.Numerics;
using common;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.views;
using static rummy.models.RummyGameState;

namespace Client.Tests;

/// <summary>The player's gestures at the tile table.</summary>
public sealed class TileMovesTests : TileTableRun
{
    private const string DealtRack = ". 2H 7H 8D KD 5C 0C KS|. KH KC 2D 5S 9S AS";
    private const string FullRow = "3H 4H 5H 6H . 9D 0D JD QD . 6C 7C 8C 9C";

    private static readonly Vector2 Felt = new(100, 600);

    private static Vector2 TopOfPile => View.PileView.GetTopCard()!.Node.Middle;

    private static Vector2 EmptyBoard => Tiles.Board.CanvasPointOf(new(6, 2));

    [Fact]
    public void ADropThatMakesNoMovePutsTheTileBack()
    {
        Sit("tiles-edges");
        Assert.Equal((DealtRack, FullRow), (Rack, Board));
        Refused("2H", View.PilePoint, ErrorsConsts.DrawOrPickup);
        Refused("2H", EmptyBoard, ErrorsConsts.DrawOrPickup);
        Play("draw");
        Refused("AS", EmptyBoard, "SELECT a complete meld, then tap the MELD AREA");
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 4));
        Play("discard 4C", seconds: 4.1);
        Assert.True(Table.IsOpponentTurn);
        Refused("2H", Felt, ErrorsConsts.AlmostYourTurn);

        void Refused(string tile, Vector2 to, string hint)
        {
            var before = (Rack, Board, OnServer.Hand);
            ToastManager.Instance.RemoveToast();
            Drop(At(tile), to);
            Assert.Equal((before, hint), ((Rack, Board, OnServer.Hand), Toast));
        }
    }

    [Theory]
    [InlineData("stock", "rack", Slowly, "4C", "QS")]
    [InlineData("stock", "pile", 8, "4C", "QS")]
    [InlineData("stock", "pile", Slowly, null, "4C")]
    [InlineData("stock", "felt", Slowly, "4C", "QS")]
    [InlineData("pile", "rack", Slowly, "QS", "JS")]
    [InlineData("pile", "pile", 8, "QS", "JS")]
    [InlineData("pile", "felt", Slowly, "QS", "JS")]
    public void ATileFromStockOrPileIsKeptOrThrown(string from, string to, int frames, string? kept, string topOfPile)
    {
        Sit("tiles-edges");
        var start = from == "stock" ? View.DeckPoint : TopOfPile;
        Drop(start, to switch { "rack" => InRack(9, 1), "pile" => TopOfPile - new Vector2(0, 40), _ => Felt }, frames);
        World.Run(kept == null ? .3 : 1);

        Assert.Equal((kept ?? "", topOfPile), (OnServer.Hand[26..], OnServer.Pile[^2..]));
        AssertAgreesWithServer();
    }

    /// <summary>He began on the tile that lay there before the opponent's.</summary>
    [Theory]
    [InlineData(.25)]
    [InlineData(.4)]
    public void WhoKeepsClickingOnThePileTakesTheTileThatLandsThere(double gap)
    {
        Sit("tiles-edges");
        Play("draw");
        Robot.Strategy = null;
        Host.Click(At("4C"));
        World.Run(.12);
        Host.Click(At("4C"));
        World.RunUntil(() => Table.IsOpponentTurn);
        for (var clicks = 0; clicks < 40 && Table.State != PlayerTurnDiscard; clicks++)
        {
            Host.Click(View.PilePoint);
            World.Run(gap);
        }
        Assert.Equal(PlayerTurnDiscard, Table.State);
    }

    /// <summary>On a busy machine a step can be longer than the gesture.</summary>
    [Fact]
    public void AThrowWithinOneStepIsNoTap()
    {
        Sit("tiles-edges");
        Play("draw");
        Host.Input.PointerPressed(At("2H"));
        Host.Input.PointerMoved(TopOfPile);
        Host.Input.PointerReleased(TopOfPile);
        World.Run(1);

        Assert.Equal("2H", OnServer.Pile[^2..]);
        AssertAgreesWithServer();
    }

    /// <summary>The joker fits all melds. Between two of them only one column is free.</summary>
    [Theory]
    [InlineData(3.75, "3H 4H 5H 6H *J . 9D 0D JD QD")]
    [InlineData(4.25, ". . . . *J 9D 0D JD QD . 6C 7C 8C 9C|3H 4H 5H 6H")]
    [InlineData(5.25, ". . . . *J 9D 0D JD QD . 6C 7C 8C 9C|3H 4H 5H 6H")]
    public void ADroppedTileJoinsTheNearerMeld(double column, string expected)
    {
        Sit(PreparedDeal.Named("tiles-edges") with { Hand = "*J 7H 8D KD 5C 0C KS KH KC 2D 5S 9S AS" });
        Play("draw");
        var start = Tiles.Board.CanvasPointOf(new(0, 0));
        var end = Tiles.Board.CanvasPointOf(new(8, 0));
        Drop(At("*J"), Vector2.Lerp(start, end, (float)column / 8));

        Assert.StartsWith(expected, Board);
        AssertAgreesWithServer();
    }

    [Fact]
    public void TilesMoveOnTheRackByDragAndByTap()
    {
        Sit("tiles-edges");
        Drop(At("AS"), InRack(2, 0) - new Vector2(30, 0));
        Assert.Equal(". 2H AS 7H 8D KD 5C 0C KS|. KH KC 2D 5S 9S", Rack);

        // A tap that slips a little leaves the tile in its cell.
        Play("draw");
        Drop(At("2D"), At("2D") + new Vector2(12, 0), frames: 3);
        Assert.Equal(("2D", ". 2H AS 7H 8D KD 5C 0C KS|. KH KC 2D 5S 9S . . . 4C"), (Selected, Rack));
        Host.Click(Tiles.Rack.CanvasPointOf(new(0, 0)));
        World.Run(.5);
        Drop(At("KS"), InRack(3, 1));
        Assert.Equal("2D 2H AS 7H 8D KD 5C 0C|. KH KC KS 5S 9S . . . 4C", Rack);
        Assert.Equal(Tiles.Rack.GetCardsInHolder(), GameController.Instance.GetClientPlayer().Hand);
        AssertAgreesWithServer();
    }

    [Fact]
    public void NeighboursChangePlacesWhereverOneIsDroppedOnTheOther()
    {
        Sit("tiles-edges");
        var width = Tiles.Rack.CanvasPointOf(new(1, 0)) - Tiles.Rack.CanvasPointOf(new(0, 0));
        // In widths of a tile: where it is taken hold of, counted from its middle, and how far it is carried.
        (string Tile, float Hold, float Way, string Row)[] moves =
        [
            ("7H", -.4f, 1, ". 2H 8D 7H KD 5C 0C KS"),
            ("7H", 0, .7f, ". 2H 8D KD 7H 5C 0C KS"),
            ("7H", .4f, -1, ". 2H 8D 7H KD 5C 0C KS"),
            // The last two leave no gap.
            ("0C", 0, .8f, ". 2H 8D 7H KD 5C KS 0C"),
            // This is a slip of somebody who wanted to press the tile at its edge.
            ("8D", .4f, .4f, ". 2H 8D 7H KD 5C KS 0C"),
        ];
        foreach (var (tile, hold, way, row) in moves)
        {
            var middle = Tile(tile).Node.Middle;
            Drop(middle + width * hold, middle + width * (hold + way));
            Assert.Equal((tile, way, row), (tile, way, Rack.Split('|')[0]));
        }
    }

    [Fact]
    public void SortGivesEachMeldOneRimAndAHeldMeldIsCarriedAsAWhole()
    {
        World.Backend.Get<Settings>().Set("shinySortTillLevel", -1);
        Sit("contract-twins");
        var shine = View.tableContentsView.ButtonsView.SortButtonView!._uiShiny;
        Play("draw");
        Assert.True(shine.Enabled);
        Play("sort");
        Assert.False(shine.Enabled);
        var sorted = Rack;
        var melds = View.HandView.GetMeldsInHand();
        Assert.Equal(TileViewVisual.meldColors.Take(3), melds.Select(meld => meld.Select(tile => ((TileView)tile).Visual.RimColor).Distinct().Single()!.Value));

        foreach (var elsewhere in (Vector2[])[InRack(1, 0), View.PilePoint])
        {
            CarryMeld(elsewhere);
            Assert.Equal((sorted, ""), (Rack, Board));
        }
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 3, times: 1));
        CarryMeld(EmptyBoard);
        // Until the answer has given this meld its id, no other can be sent.
        var waiting = Rack;
        Drop(At("2H"), InRack(0, 1));
        Assert.Equal(waiting, Rack);
        World.Run(2);
        AssertAgreesWithServer();
        Assert.Single(OnServer.Melds);

        void CarryMeld(Vector2 to)
        {
            var grip = melds[0][1].Node.Middle;
            Host.Press(grip);
            World.Run(.7);
            Drop(grip, to);
        }
    }

    [Fact]
    public void SlotsTakeATileAtBothEdgesAndMeldsGiveWay()
    {
        Sit("tiles-edges");
        Play("draw");
        LayOff("7H", new(3, 0), "1 HalfRight", "3H 4H 5H 6H 7H . 9D 0D JD QD|. . . . . . . . . . 6C 7C 8C 9C");
        LayOff("2H", new(0, 0), "1 HalfLeft", "2H 3H 4H 5H 6H 7H . 9D 0D JD QD|. . . . . . . . . . 6C 7C 8C 9C");
        LayOff("0C", new(13, 1), "3 HalfRight", "2H 3H 4H 5H 6H 7H . 9D 0D JD QD|. . . . . . . . . 6C 7C 8C 9C 0C");
        LayOff("5C", new(8, 1), "3 Left", "2H 3H 4H 5H 6H 7H . 9D 0D JD QD|. . . . . . . . 5C 6C 7C 8C 9C 0C");

        Play("undo");
        Assert.Equal(FullRow, Board);
        AssertAgreesWithServer();

        void LayOff(string tile, TileCell cell, string slot, string board)
        {
            Carry(At(tile), Tiles.Board.CanvasPointOf(cell));
            var lit = Assert.Single(View.TableMelds.GetAllHighlights());
            Host.MoveTo(lit.Node.Middle);
            Assert.Equal((slot, true), ($"{lit.meldView.MeldId} {lit.Node.Name}", lit.indication.Active));
            World.Run(.1);
            Host.Release(lit.Node.Middle);
            World.Run(.5);
            Assert.Equal(board, Board);
            AssertAgreesWithServer();
        }
    }

    [Fact]
    public void APressJustBesideTheSlotAtTheBoardsEdgeAddsTheTile()
    {
        Sit("tiles-edges");
        Play("draw");
        Host.Click(At("2H"));
        World.Run(.5);
        var slot = Assert.Single(View.TableMelds.GetAllHighlights()).Node;
        var beside = slot.PointAt(-.25f, .45f);
        Assert.True(View.pointingAreaView.IsPointerOverDeckArea(new() { Position = beside }));

        Host.Click(beside);
        World.Run(1);

        Assert.StartsWith("2H 3H", Board);
        AssertAgreesWithServer();
    }

    [Fact]
    public void AJokerTakesTheCellOfTheTileThatFreedIt()
    {
        Sit("contract-take-joker");
        Play("draw");
        var rack = Rack;
        Play("drag add 0H 1");
        Assert.Equal((rack.Replace("0H", "*J"), "9H 0H JH . QS *J $J"), (Rack, Board));

        // The server refuses a discard while the joker is on the rack.
        Play("discard 2D", seconds: 1.5);
        Assert.Equal((rack.Replace("0H", "*J"), PlayerTurnDiscard), (Rack, Table.State));
        AssertAgreesWithServer();
        Play("undo");
        Assert.Equal(rack, Rack);
        AssertAgreesWithServer();
    }

    [Theory]
    [InlineData("drag add 8H 1", 5)]
    [InlineData("add 0H 1", 8)]
    [InlineData("meld 6S7S8S", 3)]
    [InlineData("meld 2D4DQD", 0)]
    public void ARefusedMoveLeavesRackAndBoardAsTheyWere(string move, int status)
    {
        Sit("contract-take-joker");
        Play("draw");
        var rack = Rack;
        if (status != 0)
            World.Faults.Add(Fault.Silence(Target.FromClient("C4"), times: 1));
        Play(move, seconds: .1);
        if (status != 0)
            Refuse(status);
        World.Run(.7);
        if (LiveMatch.Message != null)
            Game.Press("Ok");
        World.Run(.7);

        Assert.Equal((rack, "9H *J JH . QS *J $J"), (Rack, Board.Replace(". .", ".").TrimStart('.', ' ')));
        Assert.Equal(PlayerTurnDiscard, Table.State);
        AssertAgreesWithServer();
    }

    [Fact]
    public void TheLastTileMustBeThrown()
    {
        Sit(PreparedDeal.Named("contract-long-run") with { Hand = "2H 3H 4H 5H 6H 7H 8H 9H 0H JH QH KH 7D", Deck = "JS JD 2D 7C" });
        Play("draw, sort, drag add 7D 2, meld JHQHKH, add JD 2", seconds: .5);
        Play("select 2H3H4H5H6H7H8H9H0H", seconds: 0);
        Drop(At("5H"), EmptyBoard);
        Assert.Equal((ErrorsConsts.DiscardToWin, 18), (Toast, OnServer.Hand.Length));

        // Alone it would fit the run, and is refused for the same reason.
        Play("meld 2H3H4H5H6H7H8H9H", seconds: .5);
        ToastManager.Instance.RemoveToast();
        Drop(At("0H"), EmptyBoard);
        Assert.Equal((ErrorsConsts.DiscardToWin, "0H"), (Toast, OnServer.Hand));
        ToastManager.Instance.RemoveToast();
        World.Run(.5);
        Play("select 0H", seconds: .5);
        Host.Click(EmptyBoard);
        World.Run(.3);
        Assert.Equal((ErrorsConsts.DiscardToWin, "0H"), (Toast, OnServer.Hand));
        AssertAgreesWithServer();
    }

    [Fact]
    public void TilesThatComeBackTogetherAreNoOfferToGoOut()
    {
        Sit(PreparedDeal.Named("contract-long-run") with { Hand = "2H 3H 4H 5H 6H 7H 8H 9H 0H JH QH KH 7D", Deck = "JS JD 2D 7C" });
        Play("draw, sort, drag add 7D 2, meld JHQHKH, add JD 2, meld 2H3H4H5H6H7H, select 8H9H0H", seconds: .5);
        World.Run(1);
        Host.Click(EmptyBoard);
        Assert.Equal(ErrorsConsts.DiscardToWin, Toast);
        Assert.DoesNotContain(SoundsController.Instance.EffectSources, source => source is { IsPlaying: true, Cue: "PlayShowHuntButton" or "PlayShowGoingOutButton" });
    }

    [Fact]
    public void APopupOrTheServersOwnMoveEndsADrag()
    {
        Sit("tiles-edges");
        Carry(At("2H"), EmptyBoard);
        PopupManager.Instance.ShowMessagePopup("News", AddMode.ShowAndKeep, button_text: "Ok");
        Assert.False(Tiles.isDragging);
        Host.Release(EmptyBoard);
        World.Run(.6);
        Game.Press("Ok");
        World.Run(.6);
        Assert.Equal(DealtRack, Rack);

        Carry(View.DeckPoint, EmptyBoard);
        World.RunUntil(() => !OnServer.IsPlayersTurn, gameSeconds: 60);
        World.Run(.2);
        Assert.False(Tiles.isDragging);
        Host.Release(Felt);
        RunToOwnTurn();
        AssertAgreesWithServer();
    }
}
