using System.Numerics;
using cardGames;
using common;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The player's hand at the Gin table: no press is lost, and every card stays where he puts it.</summary>
public sealed class GinHandlingTests : IDisposable
{
    private readonly TestWorld world = new(seed: 5);
    private readonly TestGame game;

    /// <summary>Both have passed, and the player is to draw.</summary>
    public GinHandlingTests()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().Prepare(PreparedDeal.Named("passes") with { Moves = ["pass", "draw", "discard 8C", "draw-discard", "wait"] });
        game = world.Join("ann");
        game.LogIn();
        SampleLesson.PutBehind(game);
        GinRobot.SitDown(game, game.FetchTable(TestTables.Regular)).Strategy = table => table.State == RummyGameState.PlayerPass ? new(Move.Pass) : null;
        world.RunUntil(() => game.MatchOnServer() is { State: MatchState.Play, IsPlayersTurn: true } && Surface is { IsAtRest: true }, gameSeconds: 60);
        world.Run(1);
    }

    private static BaseTableAnimationView Surface => BaseTableAnimationView.Instance!;

    private static Node PileArea => Surface.PileView.PileArea;

    private static string Hand => string.Concat(Surface.HandView.Pieces.Select(piece => piece.CardModel));

    private static string? Toast => ToastManager.Instance.Node.GetBelow<Text>()?.Content;

    private HeadlessHost Host => game.Host;

    private string Pile => game.MatchOnServer()!.Pile;

    public void Dispose() => world.Dispose();

    [Fact]
    public void ASlowPressOnTheDeckDraws()
    {
        Host.PressFor(.6, Surface.DeckPoint);
        Assert.EndsWith("8H", Hand);
    }

    /// <summary>On its way to the right end of the hand, the pointer passes the pile's corner.</summary>
    [Theory]
    [InlineData(.2f, .93f, false)]
    [InlineData(.4f, .73f, true)]
    public void ACardIsThrownUnseenOnlyIfItIsLaidWellOntoThePile(float pileX, float pileY, bool isThrown)
    {
        var pile = Pile;
        Host.Carry(Surface.DeckPoint, 0, .07, PileArea.PointAt(pileX, pileY));
        Assert.Equal(isThrown, Pile != pile);
    }

    [Fact]
    public void APressThatSlipsLeavesTheCardInItsPlace()
    {
        var before = Hand;
        foreach (var card in before.Chunk(2).Select(code => new string(code)))
            Host.PressFor(.4, Surface.PointOf(new(card)), slip: new(-10, 0));
        Assert.Equal(before, Hand);
    }

    [Theory]
    [InlineData("8H", 1.32f, .38f, "7S$")]
    [InlineData("8H", 3, .23f, "7S$")]
    [InlineData("AC", -.32f, .38f, "^7S")]
    [InlineData("AC", -1.6f, .25f, "^7S")]
    public void ACardThatIsDroppedBesideTheHandBecomesTheOutermost(string end, float x, float y, string hand)
    {
        Host.PressFor(.05, Surface.DeckPoint);
        Host.Carry(Surface.PointOf(new("7S")), 0, .5, Surface.PointOf(new(end), x, y));
        Assert.Equal("0S", Pile);
        Assert.Matches(hand, Hand);
    }

    /// <param name="grip">Where the pointer holds the card, from its upper edge.</param>
    [Theory]
    [InlineData(.8, .65f, 1.1f, true)]
    [InlineData(.5, .65f, 1.13f, true)]
    [InlineData(.05, .5f, .93f, true)]
    [InlineData(.27, -.06f, 1.12f, false)]
    [InlineData(.05, -.6f, 1.03f, false)]
    [InlineData(.8, -1.25f, 1.6f, false)]
    [InlineData(.8, 1.5f, 1.2f, true)]
    [InlineData(.27, .35f, 1.05f, false)]
    [InlineData(.05, 1.15f, .83f, false)]
    [InlineData(.5, -.1f, 1.27f, false)]
    [InlineData(.5, .35f, 1.13f, true)]
    public void WhereverACardIsHeldItIsThrownOnlyIfItCoversThePileOrHasLeftTheHand(float grip, float pileX, float pileY, bool isThrown)
    {
        Host.PressFor(.05, Surface.DeckPoint);
        Host.Carry(Surface.PointOf(new("7S"), .2f, grip), 0, .5, PileArea.PointAt(pileX, pileY));
        Assert.EndsWith(isThrown ? "7S" : "0S", Pile);
    }

    /// <summary>Flung cards are let go long before they are where they shall be.</summary>
    [Theory]
    [InlineData(.08, -1.15f, 1.25f, true)]
    [InlineData(.5, -1.15f, 1.25f, false)]
    [InlineData(.08, -.35f, 1.7f, false)]
    public void ACardThatIsFlungAtThePileIsThrown(double seconds, float pileX, float pileY, bool isThrown)
    {
        Host.PressFor(.05, Surface.DeckPoint);
        var card = Hand[..2];
        Host.Carry(Surface.PointOf(new(card)), 0, seconds, PileArea.PointAt(pileX, pileY));
        Assert.EndsWith(isThrown ? card : "0S", Pile);
    }

    /// <summary>The same fling once more would otherwise take its neighbour.</summary>
    [Theory]
    [InlineData(.08, true)]
    [InlineData(.5, false)]
    public void ACardThatIsFlungTooShortIsFoundWhereItWas(double seconds, bool isHome)
    {
        Host.PressFor(.05, Surface.DeckPoint);
        var before = Hand;
        var from = Surface.PointOf(new(before[..2]));
        Host.Carry(from, 0, seconds, from + new Vector2(200, -135));
        Assert.Equal(("0S", isHome), (Pile, Hand == before));
    }

    /// <summary>At the end of its way the card comes up again, and it isn't flung upwards for that.</summary>
    [Theory]
    [InlineData(.2)]
    [InlineData(.25)]
    [InlineData(.35)]
    public void ACardThatIsMovedInABowBelowTheOthersStaysWhereItIsLetGo(double seconds)
    {
        var before = Hand;
        var from = Surface.PointOf(new(before[^2..]));
        Host.Reach(new(from, from - new Vector2(500, 0), Rise: -150), seconds, letGo: .85f);
        world.Run(1);
        Assert.DoesNotMatch(before[^2..] + "$", Hand);
    }

    /// <summary>The hand makes room for the drawn card meanwhile, most of all at its ends.</summary>
    [Fact]
    public void ACardThatIsTakenUpAfterADrawStaysUnderThePointer()
    {
        var card = Surface.HandView.Pieces[^1];
        Host.Click(Surface.DeckPoint);
        world.Run(.1);
        var from = card.Node.Middle;
        Host.Press(from);
        world.Run(.3);
        Host.MoveTo(from - new Vector2(400, 0));
        world.Run(.3);
        Assert.InRange(card.Node.Middle.X - (from.X - 400), -15, 15);
        Host.Release(from - new Vector2(400, 0));
    }

    [Fact]
    public void ACardThatIsMovedInHasteLiesWhereThePointerWas()
    {
        var (moved, target) = (Hand[^2..], Hand[4..6]);
        Host.Carry(Surface.PointOf(new(moved)), 0, .07, Surface.PointOf(new(target)));
        Assert.InRange(Hand.IndexOf(moved, StringComparison.Ordinal) / 2, 1, 3);
        Host.Carry(Surface.DeckView.DeckArea.PointAt(.3f, .67f), .5, .05, Surface.PointOf(new(Hand[4..6]), .4f, .33f));
        Assert.Equal(2, Hand.IndexOf("8H", StringComparison.Ordinal) / 2);
    }

    [Theory]
    [InlineData(.4, 0)]
    [InlineData(-.4, 0)]
    [InlineData(.56, 1)]
    [InlineData(-.56, -1)]
    [InlineData(2, 2)]
    [InlineData(-3, -3)]
    public void ACardMovesAsManyPlacesAsItIsCarried(float places, int moved)
    {
        var card = Hand[8..10];
        var from = Surface.PointOf(new(card));
        var pitch = Surface.PointOf(new(Hand[10..12])).X - from.X;
        Host.Carry(from, 0, .3, from + new Vector2(places * pitch, 0));
        Assert.Equal(4 + moved, Hand.IndexOf(card, StringComparison.Ordinal) / 2);
    }

    /// <summary>One slow frame tells of most of the way and of the release, with the pause between them.</summary>
    [Fact]
    public void ACardThatIsMovedQuicklyLiesWhereTheHandHasStoppedThoughAFrameIsSlow()
    {
        var card = Hand[8..10];
        var from = Surface.PointOf(new(card));
        var pitch = Surface.PointOf(new(Hand[10..12])).X - from.X;
        Host.Press(from);
        Host.MoveTo(from + new Vector2(pitch, 0));
        var end = from + new Vector2(4 * pitch, 0);
        Host.Input.PointerMoved(end, time: Host.Time.Real + .02);
        Host.Input.PointerReleased(end, time: Host.Time.Real + .11);
        Host.Step(.12);
        Host.Run(1);
        Assert.Equal(8, Hand.IndexOf(card, StringComparison.Ordinal) / 2);
    }

    /// <summary>On its way back from the next place or the one after it.</summary>
    [Theory]
    [InlineData(1.2, .6)]
    [InlineData(2.2, 1.4)]
    [InlineData(-1.2, -.4)]
    [InlineData(-2.2, -1.6)]
    public void ACardComesToRestWhereTheHandHasMadeRoomForIt(float there, float back)
    {
        var from = Surface.PointOf(new(Hand[8..10]));
        var pitch = Surface.PointOf(new(Hand[10..12])).X - from.X;
        Host.Press(from);
        Host.MoveTo(from + new Vector2(there * pitch, 0));
        Host.Run(.5);
        Host.MoveTo(from + new Vector2(back * pitch, 0));
        Host.Run(.5);
        var seen = Hand;
        Host.Release(from + new Vector2(back * pitch, 0));
        Host.Run(1);
        Assert.Equal(seen, Hand);
    }

    [Fact]
    public void ACardThatTremblesBetweenTwoPlacesKeepsOne()
    {
        var from = Surface.PointOf(new(Hand[8..10]));
        var pitch = Surface.PointOf(new(Hand[10..12])).X - from.X;
        Host.Press(from);
        Host.MoveTo(from + new Vector2(pitch, 0));
        Host.Run(.3);
        var orders = new HashSet<string>();
        for (var frame = 0; frame < 20; frame++)
        {
            Host.MoveTo(from + new Vector2(pitch / 2 + (frame % 2 == 0 ? 8 : -8), 0));
            Host.Run(.05);
            orders.Add(Hand);
        }
        Assert.Single(orders);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APopupOrTheBackKeyBringsACarriedCardBackToItsPlace(bool isPopup)
    {
        var before = Hand;
        var from = Surface.PointOf(new(before[..2]));
        Host.Press(from);
        for (var x = 0; x <= 300; x += 10)
            Host.MoveTo(from + new Vector2(x, 0));
        Assert.NotEqual(before, Hand);
        if (isPopup)
            CardGamesPopupManager.Instance.ShowMessagePopup("Hello", AddMode.ShowAndKeep);
        else
            Host.PressKey(KeyCode.Escape);
        world.Run(1);
        Assert.Equal((before, isPopup), (Hand, PopupManager.Instance.IsPopupShown));
    }

    [Fact]
    public void ACardThatIsThrownBeforeTheDrawComesBackToItsPlace()
    {
        var before = Hand;
        Host.Carry(Surface.PointOf(new(Hand[..2])), 0, .3, Surface.PilePoint);
        Assert.Equal(before, Hand);
        Assert.Equal("0S", Pile);
    }

    [Theory]
    [InlineData(.4, .05, "8H")]
    [InlineData(.7, .05, "0S")]
    [InlineData(.2, .4, "0S")]
    public void TwoClicksThrowACardUnlessTheyAreFarApartOrTheSecondIsHeld(double apart, double held, string pile)
    {
        Host.PressFor(.05, Surface.DeckPoint);
        world.Run(1);
        var drawn = Surface.PointOf(new("8H"));
        Host.Click(drawn);
        world.Run(apart);
        Host.PressFor(held, drawn);
        Assert.Equal(pile, Pile[^2..]);
    }

    [Fact]
    public void AHintGoesWhenItHasComeTrue()
    {
        Host.PressFor(.05, Surface.DeckPoint);
        world.Run(1);
        Host.Click(Surface.DeckPoint);
        Assert.Equal(ErrorsConsts.PleaseDiscard, Toast);
        var drawn = Surface.PointOf(new("8H"));
        Host.Click(drawn);
        Host.Click(drawn);
        world.Run(1);
        Assert.Null(Toast);
    }

    [Fact]
    public void ThePlayerIsNotToldThatHisTurnIsNearWhenItHasBegun()
    {
        Host.PressFor(.05, Surface.DeckPoint);
        world.Run(1);
        Host.Carry(Surface.PointOf(new(Hand[..2])), 0, .3, Surface.PilePoint);
        world.RunUntil(() => Surface.GetTableModel.State == RummyGameState.OppoTurnDiscard);
        Host.Click(Surface.DeckPoint);
        Assert.Equal(ErrorsConsts.AlmostYourTurn, Toast);
        world.RunUntil(() => Surface.GetTableModel.State == RummyGameState.PlayerTurnDraw);
        world.Run(.3);
        Assert.Null(Toast);
    }

    /// <summary>Whoever is in a hurry presses before the opponent's card has landed.</summary>
    [Theory]
    [InlineData(false, .1, false)]
    [InlineData(true, .1, false)]
    [InlineData(true, .1, true)]
    [InlineData(true, .5, true)]
    public void APressOnDeckOrPileCountsFromWhenTheOpponentsCardFlies(bool onPile, double after, bool isDrawAndDiscard)
    {
        // He throws the card that he has just drawn in his second turn.
        for (var turn = isDrawAndDiscard ? 0 : 1; turn < 2; turn++)
        {
            world.RunUntil(() => Surface.GetTableModel.State == RummyGameState.PlayerTurnDraw && Surface.IsAtRest);
            Host.PressFor(.05, Surface.DeckPoint);
            Host.Carry(Surface.PointOf(new(Hand[..2])), 0, .3, Surface.PilePoint);
        }
        world.RunUntil(() => Surface.ShuffleView!.InOpponentDiscardAnimation);
        var thrown = $"{Surface.opponentCard}";
        world.Run(after);
        Host.Click(onPile ? Surface.PilePoint : Surface.DeckPoint);
        world.Run(1.5);
        Assert.Equal((22, onPile), (Hand.Length, Hand.EndsWith(thrown, StringComparison.Ordinal)));
    }

    [Theory]
    [InlineData(.05)]
    [InlineData(.25)]
    public void ADragCountsWhileTheDrawnCardFlies(double pause)
    {
        var moved = Hand[..2];
        Host.Click(Surface.DeckPoint);
        world.Run(pause);
        Host.Carry(Surface.PointOf(new(moved)), 0, .3, Surface.PointOf(new(Hand[12..14])));
        Assert.InRange(Hand.IndexOf(moved, StringComparison.Ordinal) / 2, 4, 7);
    }

    /// <summary>The hand makes room for the drawn card, and he goes to where he sees the one that he means.</summary>
    [Theory]
    [InlineData(.35, 2)]
    [InlineData(.45, 6)]
    [InlineData(.45, 9)]
    [InlineData(.65, 8)]
    public void AfterADrawHeThrowsTheCardThatHeSeesUnderHisPointer(double way, int place)
    {
        var meant = Surface.HandView.Pieces[place];
        Host.Click(Surface.DeckPoint);
        Host.DoubleClick(Host.ReachFor(meant, from: Surface.DeckPoint, way));
        Assert.Equal($"0S{meant.CardModel}", Pile);
    }

    /// <summary>The drawn card comes to lie where the last one was.</summary>
    /// <param name="look">The seconds for which he stays at the deck.</param>
    /// <param name="way">The seconds of his way to the hand.</param>
    /// <param name="x">The part of the card's width at which he presses it.</param>
    [Theory]
    [InlineData(0, .3, .5f, false, "last")]
    [InlineData(.3, .2, .5f, false, "last")]
    [InlineData(.1, .4, .5f, true, "last")]
    [InlineData(0, .2, .9f, false, "last")]
    [InlineData(.1, .3, .8f, false, "last")]
    [InlineData(.3, .3, .5f, false, "drawn")]
    [InlineData(0, .6, .5f, true, "drawn")]
    public void ADrawnCardTakesNoPressFromTheLastOneUntilHeCanHaveSeenIt(double look, double way, float x, bool isDrag, string thrown)
    {
        var last = Surface.HandView.Pieces[^1];
        var place = last.Node.PointAt(x, .5f);
        Host.Click(Surface.DeckPoint);
        Host.Run(look);
        new HandReach(Surface.DeckPoint, place).Lead(Host, way);
        if (isDrag)
            Host.Carry(place, 0, .3, Surface.PilePoint);
        else
            Host.DoubleClick(place);
        Assert.Equal($"0S{(thrown == "last" ? $"{last.CardModel}" : "8H")}", Pile);
    }

    /// <summary>Nobody takes the open card to throw it back, though it has come to lie where the last one was.</summary>
    [Theory]
    [InlineData(.3, true)]
    [InlineData(.45, true)]
    [InlineData(.45, false)]
    public void RightAfterAPickUpADragMovesTheOpenCardInTheHandAndThrowsTheLastOne(double way, bool isThrow)
    {
        Host.PressFor(.05, Surface.DeckPoint);
        Host.Carry(Surface.PointOf(new(Hand[..2])), 0, .3, Surface.PilePoint);
        world.RunUntil(() => Surface.GetTableModel.State == RummyGameState.PlayerTurnDraw && Surface.IsAtRest);
        var open = Pile[^2..];
        var last = Surface.HandView.Pieces[^1];
        var place = last.Node.Middle;
        Host.Click(Surface.PilePoint);
        new HandReach(Surface.PilePoint, place).Lead(Host, way);
        Host.Carry(place, 0, .3, isThrow ? Surface.PilePoint : Surface.PointOf(new(Hand[..2])));
        Assert.Matches(isThrow ? $"{open}$" : $"^(..)?{open}", Hand);
        Assert.Equal(isThrow, Pile.Contains($"{last.CardModel}", StringComparison.Ordinal));
    }

    /// <summary>He lets go of it above his hand, so that it flies there by itself.</summary>
    [Fact]
    public void ADrawnCardThatHeHasCarriedIsMeantAsSoonAsItLies()
    {
        var place = Surface.HandView.Pieces[^1].Node.Middle;
        var felt = Surface.DeckPoint + new Vector2(0, 80);
        Host.Press(Surface.DeckPoint);
        new HandReach(Surface.DeckPoint, felt).Lead(Host, .3);
        Host.Release(felt);
        new HandReach(felt, place).Lead(Host, .4);
        Host.DoubleClick(place);
        Assert.Equal("0S8H", Pile);
    }

    /// <summary>He throws a card of his hand, or the deck's unseen.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ACardThatIsCarriedOffBeforeAThrowIsAnsweredComesBack(bool isUnseen)
    {
        if (!isUnseen)
            Host.PressFor(.05, Surface.DeckPoint);
        world.Faults.Add(Fault.Delay(Target.ToClient("C4"), .5, times: 1));
        if (isUnseen)
        {
            Host.Press(Surface.DeckPoint);
            new HandReach(Surface.DeckPoint, Surface.PilePoint).Lead(Host, .4);
            Host.Release(Surface.PilePoint);
            Host.Run(.15);
        }
        else
        {
            Host.DoubleClick(Surface.PointOf(new(Hand[..2])), rest: .2);
        }
        var before = Hand;
        Host.Carry(Surface.PointOf(new(Hand[6..8])), 0, .25, Surface.FeltPoint);
        Assert.Equal(before, Hand);
        Assert.Empty(Host.TakeErrors());
    }

    [Fact]
    public void ACardThatIsThrownBeforeTheDrawIsAnsweredWaitsOnThePile()
    {
        world.Faults.Add(Fault.Delay(Target.ToClient("C4"), 1, times: 1));
        var thrown = Surface.HandView.Pieces[2];
        var from = Surface.PointOf(thrown.CardModel!);
        Host.Click(Surface.DeckPoint);
        Host.Press(from);
        for (var part = .25f; part <= 1; part += .25f)
            Host.MoveTo(Vector2.Lerp(from, Surface.PilePoint + new Vector2(60, 30), part));
        Host.Release(Surface.PilePoint + new Vector2(60, 30));
        world.Run(.3);
        Assert.Equal("0S", Pile);
        Assert.InRange(Vector2.Distance(thrown.Node.CanvasPosition, Surface.PilePoint), 0, 1);
    }
}
