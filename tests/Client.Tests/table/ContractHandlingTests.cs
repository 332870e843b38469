using System.Numerics;
using common;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.views;

namespace Client.Tests;

/// <summary>The player's hand at the Contract table: no press is lost, and every card stays where he puts it.</summary>
public sealed class ContractHandlingTests : ContractTableRun
{
    private const float LeastRise = 25;

    private Dictionary<GamePieceView, float> heights = [];

    /// <summary>The cards that have risen since the turn began.</summary>
    private string Raised => string.Concat(View.HandView.Pieces.Where(piece => heights.GetValueOrDefault(piece) - HeightOf(piece) > LeastRise).Select(piece => piece.CardModel));

    /// <summary>The lowest part of a card, which its neighbour leaves free.</summary>
    private static Vector2 FootOf(string card) => At(card, .15f, .93f);

    private static float HeightOf(GamePieceView piece) => ((CardView)piece).cardImage.Node.Middle.Y;

    [Theory]
    [InlineData("double click")]
    [InlineData("second click")]
    [InlineData("drag to the pile")]
    public void ALiftedCardKeepsThePlaceFromWhichItRose(string gesture)
    {
        SitAndDraw();
        var foot = FootOf("2D");
        Host.Click(foot);
        World.Run(gesture == "double click" ? .05 : .8);
        if (gesture == "drag to the pile")
            Host.Carry(foot, 0, .4, View.PilePoint);
        else
            Host.PressFor(.05, foot);
        Assert.Equal((gesture == "second click" ? "AS" : "AS2D", ""), (OnServer.Pile, Raised));
    }

    [Fact]
    public void AChosenCardStaysUnderThePointerThatTakesIt()
    {
        SitAndDraw();
        Host.PressFor(.05, At("2D"));
        var face = ((CardView)View.HandView.GetCardViewFromCard(new("2D"))).cardImage.Node;
        var (grip, way) = (At("2D"), new Vector2(40, 0));
        var seen = face.Middle;
        Host.Press(grip);
        for (var frame = 0; frame < 20; frame++)
        {
            Host.MoveTo(grip + way);
            Assert.InRange(Math.Abs(face.Middle.Y - seen.Y), 0, 6);
        }
        Assert.InRange(Vector2.Distance(face.Middle, seen + way), 0, 6);
    }

    [Fact]
    public void AHeldMeldIsLaidFromWhereItWasPressed()
    {
        SitAndDraw();
        var foot = FootOf("KH");
        Host.PressFor(.6, foot);
        Host.Carry(foot, 0, .4, View.MeldAreaPoint);
        Assert.Contains("KH", Melds);
        Assert.Equal("AS", OnServer.Pile);
    }

    /// <summary>Just above the hand, where a single card would stay in it.</summary>
    [Fact]
    public void AMeldThatIsHeldAndCarriedOntoTheTableIsLaid()
    {
        SitAndDraw();
        Host.Carry(At("KH"), .6, .4, View.pointingAreaView.meldAreaBox.PointAt(.36f, .93f));
        Assert.Contains("KH", Melds);
    }

    [Theory]
    [InlineData(20, "held", "9HKCKDKHKS2D")]
    [InlineData(270, "held", "JSKCKDKHKSQC")]
    [InlineData(270, "held and carried about", "JSKCKDKHKSQC")]
    [InlineData(270, "chosen before", "JSKCKDKHKSQC")]
    [InlineData(1000, "held", "QCKCKDKHKS$")]
    public void AMeldThatIsCarriedAlongTheHandStaysThere(float way, string gesture, string hand)
    {
        SitAndDraw();
        var end = At("KD") + new Vector2(way, 0);
        if (gesture == "chosen before")
            Host.PressFor(.6, At("KD"));
        Host.Carry(At("KD"), gesture == "chosen before" ? 0 : .6, .4, gesture == "held and carried about" ? [View.MeldAreaPoint, end] : [end]);
        Assert.Matches(hand, Hand);
        Assert.Equal("", Melds);
    }

    [Fact]
    public void AMeldThatIsFlungAtThePileComesBackInItsOrder()
    {
        SitAndDraw();
        var (before, king) = (Hand, At("KH"));
        Host.PressFor(.6, king);
        Host.Reach(new(king, View.PilePoint), seconds: .3, letGo: .85f);
        Assert.Equal(before, Hand);
    }

    [Fact]
    public void AChosenMeldKeepsItsEdgeWhenItIsLaid()
    {
        SitAndDraw();
        var king = (CardView)View.HandView.GetCardViewFromCard(new("KD"));
        Host.PressFor(.6, At("KD"));
        Host.Click(View.MeldAreaPoint);
        for (var step = 0; step < 60; step++)
        {
            Assert.True(king.cardAddIndication.Node.Active);
            World.Step();
        }
        Assert.Contains("KD", Melds);
    }

    [Theory]
    [InlineData("QC", 1.25f, .32f, "2D$")]
    [InlineData("5H", -.25f, .32f, "^2D")]
    [InlineData("5H", -1.65f, .65f, "^2D")]
    [InlineData("QC", 2.8f, .65f, "2D$")]
    [InlineData("KH", .3f, -.38f, "2D")]
    public void ACardThatIsDroppedBesideTheHandStaysThere(string neighbour, float x, float y, string hand)
    {
        SitAndDraw();
        Host.Carry(At("2D"), 0, .5, At(neighbour, x, y));
        Assert.Equal("AS", OnServer.Pile);
        Assert.Matches(hand, Hand);
    }

    /// <summary>Flung cards are let go long before they are where they shall be.</summary>
    [Theory]
    [InlineData("4C", .35f, -.4f, "AS2D")]
    [InlineData("QC", 1.25f, .2f, "AS")]
    [InlineData("QC", .45f, -.25f, "AS")]
    public void ACardThatIsFlungAtThePileIsThrownAndOneThatIsFlungAlongTheHandIsNot(string neighbour, float x, float y, string pile)
    {
        SitAndDraw();
        Host.Carry(At("2D"), 0, .08, At(neighbour, x, y));
        Assert.Equal(pile, OnServer.Pile);
    }

    /// <summary>It has hardly moved yet when a hold would take its meld.</summary>
    [Fact]
    public void ACardOfAMeldThatIsMovedWithoutHasteLeavesItsMeld()
    {
        SitAndDraw();
        var king = At("KD");
        Host.Reach(new(king, king + new Vector2(170, 0)), seconds: 1.5, letGo: 1);
        Assert.DoesNotContain("KCKDKH", Hand);
    }

    /// <summary>It is let go well above the end of the hand, where a card at rest would be on its way to the pile.</summary>
    [Fact]
    public void ACardThatIsCarriedToTheEndOfTheHandInAHighBowIsNotThrown()
    {
        SitAndDraw();
        Host.SetSize(1720, 720);
        World.Run(.3);
        Host.Reach(new(At("3S", .06f, .65f), At("QC", 1.42f, -.04f), Rise: 90), seconds: .2, letGo: .7f);
        Assert.Equal("AS", OnServer.Pile);
    }

    /// <summary>Gripped by its head, it hangs below the pile at which the pointer aims.</summary>
    [Theory]
    [InlineData("QC", .3f, .08f, .7f, .88f, .3)]
    [InlineData("3S", .2f, .25f, .45f, 1.03f, .45)]
    [InlineData("KS", .15f, .12f, .45f, .88f, .4)]
    public void ACardThatIsLetGoOnItsWayToTheLitPileIsThrown(string card, float gripX, float gripY, float pileX, float pileY, double seconds)
    {
        SitAndDraw();
        Host.Reach(new(At(card, gripX, gripY), PileArea.PointAt(pileX, pileY)), seconds, letGo: .65f);
        Assert.NotEqual("AS", OnServer.Pile);
    }

    /// <summary>Flung at the pile past melds that it doesn't fit, or held by its foot and let go right of the few cards that are left.</summary>
    [Theory]
    [InlineData(.5, .08, 1.35f)]
    [InlineData(.9, .5, 1.7f)]
    public void OfASmallHandACardIsThrownTooIfItFallsShort(float height, double seconds, float cardX)
    {
        Sit("contract-full-table", TestTables.Rummy51);
        Play("draw, meld KCKDKH, meld 6H7H8H, meld 2S3S4S");
        Host.Carry(At("0S", .5f, height), 0, seconds, At("0S", cardX, 0));
        Assert.EndsWith("0S", OnServer.Pile);
    }

    /// <summary>On its way to the pile it passes the run that it fits.</summary>
    [Fact]
    public void ACardThatIsFlungPastItsMeldIsThrown()
    {
        Sit("contract-full-table", TestTables.Rummy51);
        Play("draw, meld KCKDKH, meld 6H7H8H, meld 2S3S4S");
        Host.Reach(new(At("AS"), View.PilePoint), seconds: .2, letGo: .6f);
        Assert.EndsWith("AS", OnServer.Pile);
    }

    /// <summary>In a high window there is much room between pile and hand.</summary>
    [Theory]
    [InlineData(720, 1.52f)]
    [InlineData(720, 1.62f)]
    [InlineData(960, 2.2f)]
    public void ACardThatIsLetGoBelowThePileIsThrown(int height, float pileY)
    {
        SitAndDraw();
        Host.SetSize(1280, height);
        World.Run(.3);
        Host.Carry(At("2D"), 0, .5, PileArea.PointAt(.5f, pileY));
        Assert.Equal("AS2D", OnServer.Pile);
    }

    /// <summary>Held by its foot it lies on the slot or beside it, and held by its head a little below it.</summary>
    [Theory]
    [InlineData(.93, 0)]
    [InlineData(.93, 100)]
    [InlineData(.05, 40)]
    public void WhereverItIsHeldACardJoinsTheMeldThatLightsUpForIt(float height, float beside)
    {
        SitAndDraw();
        Play("meld KCKDKH", seconds: 3);
        var held = At("KS", .15f, height);
        var grip = new Vector2(beside, 20) + (height > .5f ? held - At("KS", .5f, .5f) : Vector2.Zero);
        Host.Press(held);
        Host.MoveTo(held - new Vector2(0, 60));
        var slot = View.TableMelds.GetAllHighlights()[^1].Node;
        Host.MoveTo(slot.Middle + grip);
        World.Run(.1);
        Host.Release(slot.Middle + grip);
        World.Run(1);
        Assert.Contains("KS", Melds);
        Assert.Equal("AS", OnServer.Pile);
    }

    /// <summary>There are other melds on both sides. It touches none of them, or covers an edge.</summary>
    [Theory]
    [InlineData(1400)]
    [InlineData(1350)]
    [InlineData(1300)]
    public void OnTheBareTableAFittingCardJoinsItsMeldAndALooseOneIsThrownAsThePileTells(float x)
    {
        Sit("contract-full-table");
        Play("draw, meld KCKDKH, meld 6H7H8H, meld 2S3S4S", seconds: 3);
        var bare = new Vector2(x, 625);
        Host.Carry(At("9D"), 0, .5, bare);
        Assert.DoesNotContain("9D", Hand);
        Host.Press(At("0S"));
        Host.MoveTo(bare);
        World.Run(.2);
        Assert.True(View.deckIndicationsView.overDiscardImage.Active);
        Host.Release(bare);
        World.RunUntil(() => OnServer.Pile.Contains("0S", StringComparison.Ordinal), gameSeconds: 2);
    }

    /// <summary>In a nearly square window a card has room between table and hand.</summary>
    [Fact]
    public void BetweenTableAndHandAFittingCardJoinsItsMeldToo()
    {
        SitAndDraw();
        Play("meld KCKDKH", seconds: 3);
        Host.SetSize(1280, 1100);
        World.Run(.3);
        var king = View.HandView.GetCardViewFromCard(new("KS"));
        var gap = new Vector2(1200, (View.pointingAreaView.meldAreaBox.CanvasBounds.Bottom + View.HandView.Bounds.Top) / 2);
        Host.Carry(At("KS"), 0, .5, gap + At("KS") - king.Node.Middle);
        Assert.Equal(("KCKDKHKS", "AS"), (Melds, OnServer.Pile));
    }

    [Fact]
    public void TheSlotThatHasTakenACardIsOnlyOfferedToTheNextOneThatIsChosen()
    {
        SitAndDraw();
        Play("meld 5H6H7H", seconds: 3);
        Host.Carry(At("8H"), 0, .5, View.TableMelds.entireMeldView.GetAllMeldViews()[0].CardViews[^1].Node.Middle);
        Host.PressFor(.05, At("9H"));
        Assert.Equal(("5H6H7H8H", "9H"), (Melds, Selected));
        Assert.All(View.TableMelds.GetAllHighlights(), slot => Assert.False(slot.indication.Active));
    }

    [Fact]
    public void ACardThatComesDownOnItsMeldInHasteJoinsIt()
    {
        SitAndDraw();
        Play("meld KCKDKH", seconds: 3);
        var king = At("KS");
        var place = View.TableMelds.entireMeldView.GetAllMeldViews()[0].CardViews[1].Node.Middle;
        Host.Reach(new(king, place + new Vector2(0, 20), Rise: 180), seconds: .35, letGo: .8f);
        Assert.Contains("KS", Melds);
    }

    /// <summary>The slot is at the other end, and there is no table on this side of the first column.</summary>
    [Fact]
    public void ACardJoinsItsSetAlsoOnTheLeft()
    {
        SitAndDraw();
        Play("meld KCKDKH", seconds: 3);
        Host.Carry(At("KS"), 0, .5, View.TableMelds.entireMeldView.GetAllMeldViews()[0].CardViews[0].Node.Middle - new Vector2(210, 0));
        Assert.Contains("KS", Melds);
    }

    /// <summary>Over the meld, and half beside its first card.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(0, -95)]
    public void ACardThatDoesNotFitTheMeldComesBack(int card, float beside)
    {
        Sit("contract-full-table", TestTables.Rummy51);
        Play("draw, meld KCKDKH, meld 6H7H8H, meld 2S3S4S");
        var (before, pile) = (Hand, OnServer.Pile);
        Host.Carry(At("0S"), 0, .5, View.TableMelds.entireMeldView.GetAllMeldViews()[0].CardViews[card].Node.Middle + new Vector2(beside, 0));
        Assert.Equal((before, pile, ErrorsConsts.InvalidAdd), (Hand, OnServer.Pile, Toast));
    }

    /// <summary>Beside it in the hand, a chosen card still belongs to its meld.</summary>
    [Theory]
    [InlineData("dragged", "")]
    [InlineData("held and dragged", "5H6H7H8H9H")]
    public void AChosenCardDoesNotPartItsMeld(string other, string laid)
    {
        SitAndDraw();
        Host.PressFor(.05, At("7H"));
        World.Run(.5);
        Host.Carry(At("5H"), other == "dragged" ? 0 : .6, .4, View.MeldAreaPoint);
        Assert.Equal(("AS", laid), (OnServer.Pile, Melds));
        Assert.Equal(laid == "", Toast.StartsWith("SELECT a complete meld", StringComparison.Ordinal));
    }

    [Fact]
    public void ASecondHoldOnAMeldLeavesAllOfItChosen()
    {
        SitAndDraw();
        Host.PressFor(.35, At("KD"));
        Assert.Equal("KCKDKHKS", Selected);
        Host.PressFor(.35, At("KD"));
        Assert.Equal("KCKDKHKS", Selected);
        Host.PressFor(.05, At("KS"));
        Assert.Equal("KCKDKH", Selected);
    }

    /// <summary>The drawn card lies at the end of the hand, and all others are melds.</summary>
    [Fact]
    public void WhoChoosesTheLastLooseCardMayStillGoOut()
    {
        Sit("contract-hunt");
        Play("draw");
        var marked = View.HandView.Pieces.Count(piece => piece.CardModel!.PartOfMeld != null);
        Host.PressFor(.05, At("QC"));
        Assert.Equal(marked, View.HandView.Pieces.Count(piece => piece.CardModel!.PartOfMeld != null));
        Assert.Contains("Hunt", Read(((TableContentsViewRummy51)TableView.Instance!.TableContentsView).ButtonsView.Node));
    }

    /// <summary>The other one covers most of it, but for its place in the hand.</summary>
    [Fact]
    public void ADoubleClickBelowARisenCardThrowsTheOneThatIsSeenThere()
    {
        SitAndDraw();
        var (neighbour, risen) = (View.HandView.Pieces[^3].CardModel, View.HandView.Pieces[^2].Node);
        Host.Click(At($"{View.HandView.Pieces[^2].CardModel}"));
        World.Run(.8);
        var below = risen.ToCanvas(new(20, risen.Height - 5));
        Host.DoubleClick(below);
        Assert.Equal($"AS{neighbour}", OnServer.Pile);
    }

    [Fact]
    public void AChosenCardFliesToThePileFromWhereItIsSeen()
    {
        SitAndDraw();
        var face = ((CardView)View.HandView.GetCardViewFromCard(new("2D"))).cardImage.Node;
        Host.PressFor(.05, At("2D"));
        var seen = face.Middle;
        Host.Click(View.PilePoint);
        World.Step();
        Assert.InRange(Vector2.Distance(seen, face.Middle), 0, 20);
        World.Run(1);
        Assert.Equal(View.PilePoint.Y, face.Middle.Y, tolerance: 10);
        Assert.Equal("AS2D", OnServer.Pile);
    }

    [Fact]
    public void ASlowPressIsAClick()
    {
        Sit("contract-51", TestTables.Classic);
        Host.PressFor(.6, View.DeckPoint);
        Assert.True(OnServer.HasDrawn);
        LookAtHand();
        Host.PressFor(.6, At("2D"));
        Assert.Equal("2D", Raised);
        Host.PressFor(.6, At("2D"), slip: new(30, 0));
        Assert.Equal("", Raised);
        Host.PressFor(.6, At("2D"));
        Host.PressFor(.6, View.PilePoint);
        Assert.Equal("AS2D", OnServer.Pile);
    }

    [Fact]
    public void ASecondPressThatLastsAsLongAsAHoldThrowsNothing()
    {
        SitAndDraw();
        Host.Click(At("2D"));
        World.Run(.05);
        Host.PressFor(.6, At("2D"));
        Assert.Equal(("AS", ""), (OnServer.Pile, Raised));
    }

    /// <summary>Its first click lowers the card again.</summary>
    [Fact]
    public void ADoubleClickOnTheTopOfARisenCardThrowsIt()
    {
        SitAndDraw();
        Host.Click(At("2D"));
        World.Run(1);
        var body = ((CardView)View.HandView.GetCardViewFromCard(new("2D"))).body;
        var top = body.ToCanvas(new(20, 12));
        Host.DoubleClick(top);
        Assert.EndsWith("2D", OnServer.Pile);
    }

    [Fact]
    public void BelowARisenCardTheOneBeneathIsPressed()
    {
        SitAndDraw();
        var (beneath, risen) = (View.HandView.Pieces[^3].CardModel, View.HandView.Pieces[^2].Node);
        Host.Click(At($"{View.HandView.Pieces[^2].CardModel}"));
        World.Run(.5);
        Host.Carry(risen.ToCanvas(new(20, risen.Height - 5)), 0, .4, View.PilePoint);
        Assert.EndsWith($"{beneath}", OnServer.Pile);
    }

    /// <summary>The hand makes room for the drawn card, and he goes to where he sees the one that he means.</summary>
    [Theory]
    [InlineData(.35, 3)]
    [InlineData(.5, 9)]
    [InlineData(.65, 11)]
    public void AfterADrawHeThrowsTheCardThatHeSeesUnderHisPointer(double way, int place)
    {
        Sit("contract-51", TestTables.Classic);
        var meant = View.HandView.Pieces[place];
        Host.Click(View.DeckPoint);
        Host.DoubleClick(Host.ReachFor(meant, from: View.DeckPoint, way));
        Assert.Equal($"AS{meant.CardModel}", OnServer.Pile);
    }

    /// <summary>The drawn card comes to lie where the last one was.</summary>
    [Fact]
    public void ADrawnCardTakesNoPressFromTheLastOneUntilHeCanHaveSeenIt()
    {
        Sit("contract-51", TestTables.Classic);
        var last = View.HandView.Pieces[^1];
        var place = last.Node.Middle;
        Host.Click(View.DeckPoint);
        World.Run(.3);
        new HandReach(View.DeckPoint, place).Lead(Host, .2);
        Host.DoubleClick(place);
        Assert.Equal($"AS{last.CardModel}", OnServer.Pile);
    }

    /// <summary>Nobody picks up a card to throw it, and whoever plays the open card at once knows it.</summary>
    [Theory]
    [InlineData("drag within the hand", .45, 0)]
    [InlineData("drag within the hand", .45, .2)]
    [InlineData("drag within the hand", .7, 0)]
    [InlineData("drag within the hand", .3, 0)]
    [InlineData("double click", .45, 0)]
    [InlineData("drag to the pile", .45, 0)]
    [InlineData("drag to the pile", .3, 0)]
    [InlineData("drag to the table", .45, 0)]
    public void RightAfterAPickUpADragMeansTheOpenCardAndAThrowTheOneThatLayThere(string gesture, double way, double hold)
    {
        Sit("contract-51", TestTables.Classic);
        var last = View.HandView.Pieces[^1];
        var place = last.Node.Middle;
        Host.Click(View.PilePoint);
        new HandReach(View.PilePoint, place).Lead(Host, way);
        switch (gesture)
        {
            case "double click": Host.DoubleClick(place); break;
            case "drag within the hand": Host.Carry(place, hold, .3, At(Hand[..2])); break;
            case "drag to the table": Host.Carry(place, hold, .3, View.MeldAreaPoint); break;
            case "drag to the pile": Host.Carry(place, hold, .3, View.PilePoint); break;
        }
        Assert.Matches(gesture == "drag within the hand" ? "^(..)?AS" : "AS$", Hand);
        Assert.Equal(gesture is "double click" or "drag to the pile" ? $"{last.CardModel}" : "", OnServer.Pile);
    }

    [Fact]
    public void AnOpenCardThatIsLaidBackJoinsTheHandAndThePileDoesNotCallForIt()
    {
        Sit("contract-51", TestTables.Classic);
        Host.Press(View.PilePoint);
        foreach (var place in (Vector2[])[View.MeldAreaPoint, At("2D"), View.PilePoint])
        {
            Host.MoveTo(place);
            World.Run(.3);
            Assert.False(View.deckIndicationsView.overDiscardImage.Active);
        }
        Host.Release(View.PilePoint);
        World.Run(1);
        Assert.Contains("AS", Hand);
    }

    /// <summary>The server refuses the joker that he has just picked up, and he takes another card to the pile while it comes back.</summary>
    [Theory]
    [InlineData(.2)]
    [InlineData(.4)]
    public void ACardThatIsThrownWhileARefusedOneComesBackIsThrown(double pause)
    {
        Sit("contract-take-joker");
        Play("pickup");
        Host.DoubleClick(View.HandView.Pieces[^1].GripPoint, rest: pause);
        var other = View.HandView.Pieces[7];
        Host.Carry(other.GripPoint, 0, .33, View.PilePoint);
        RunToOwnTurn();
        Assert.Contains($"{other.CardModel}", OnServer.Pile);
        AssertAgreesWithServer();
    }

    /// <summary>The full stack rises above its place on the table.</summary>
    [Fact]
    public void APressOnTheUpperEdgeOfTheDeckDraws()
    {
        Sit("contract-51");
        var top = View.DeckView.topCardHolder.CanvasBounds;
        Host.PressFor(.05, new(top.MidX, top.Top + 3));
        Assert.Contains("5H", Hand);
    }

    /// <summary>His time runs out. The server draws the twin of a card in his meld for him, and throws it.</summary>
    [Fact]
    public void ATwinThatIsThrownForThePlayerLeavesHisMeldWhole()
    {
        Sit(PreparedDeal.Named("contract-51") with { Hand = "KC KD KS 2C 3D 4H 5S 6D 7C 2D 8H 4D 3S", Deck = "KC" });
        Robot.Strategy = null;
        World.RunUntil(() => OnServer.Pile.EndsWith("KC", StringComparison.Ordinal), gameSeconds: 60);
        World.Run(2);
        Assert.StartsWith("KCKDKS", Hand);
    }

    [Fact]
    public void CardsThatAnUndoTakesBackFlyFromTheTable()
    {
        SitAndDraw();
        Play("meld KCKDKH");
        Assert.InRange(WayFromTheTableAfterUndo("KD"), 0, 60);
    }

    [Theory]
    [InlineData("click")]
    [InlineData("drag to the pile")]
    public void APressOnACardCountsWhileAnUndoIsUnanswered(string gesture)
    {
        SitAndDraw();
        Play("meld KCKDKH");
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 2, times: 1));
        Play("undo", seconds: .1);
        if (gesture == "click")
            Host.PressFor(.05, At("2D"));
        else
            Host.Carry(At("2D"), 0, .2, View.PilePoint);
        World.RunUntil(() => Hand.Contains("KCKDKH", StringComparison.Ordinal), gameSeconds: 3);
        World.Run(.5);
        Assert.Equal(gesture == "click" ? ("2D", "AS") : ("", "AS2D"), (Selected, OnServer.Pile));
    }

    [Theory]
    [InlineData("6H 8H", true)]
    [InlineData("5H 6H 8H", true)]
    [InlineData("6H 9H", true)]
    [InlineData("2D 4C", false)]
    [InlineData("JS KS", false)]
    public void CardsCanBeChosenIfTheHandHasWhatIsMissingBetweenThem(string cards, bool areTaken)
    {
        SitAndDraw();
        foreach (var card in cards.Split(' '))
            Host.PressFor(.05, At(card));
        Assert.Equal(areTaken, Toast == "");
        Assert.Equal(areTaken, Raised.Length == cards.Replace(" ", "").Length);
    }

    [Fact]
    public void AWordAboutChosenCardsGoesWithTheDiscard()
    {
        SitAndDraw();
        Host.PressFor(.05, At("2D"));
        World.Run(.8);
        var foot = FootOf("QC");
        Host.Click(foot);
        World.Run(.05);
        Assert.Equal(ErrorsConsts.NotAMeld, Toast);
        Host.PressFor(.05, foot);
        World.Run(.5);
        Assert.Equal(("ASQC", ""), (OnServer.Pile, Toast));
    }

    [Theory]
    [InlineData(.05)]
    [InlineData(.2)]
    public void AClickOnACardCountsWhileTheDrawnOneFlies(double pause)
    {
        Sit("contract-51", TestTables.Classic);
        LookAtHand();
        Host.Click(View.DeckPoint);
        World.Run(pause);
        Host.PressFor(.05, At("2D"));
        Assert.Equal("2D", Raised);
    }

    [Theory]
    [InlineData(.9, .1)]
    [InlineData(.4, 2)]
    public void AHoldThatBeginsWhileTheDrawnCardFliesTakesItsMeld(double hold, double delay)
    {
        Sit("contract-51", TestTables.Classic);
        Play("sort");
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), delay, times: 1));
        Host.Click(View.DeckPoint);
        World.Run(.1);
        Host.Carry(At("KD"), hold, .3, View.PilePoint);
        World.Run(delay);
        Assert.Equal("AS", OnServer.Pile);
        Assert.Contains("KCKDKH", Hand);
    }

    /// <summary>The answer to his draw comes in the middle of the hold, and lets two drags be done that have waited for it.</summary>
    [Fact]
    public void AHoldTakesItsMeldAlsoWhenEarlierDragsAreDoneMeanwhile()
    {
        const double Delay = 4;
        Sit("contract-51", TestTables.Classic);
        Play("sort");
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), Delay, times: 1));
        Host.Click(View.DeckPoint);
        World.RunUntil(() => OnServer.HasDrawn);
        var answer = Host.Time.Game + Delay;
        Host.Carry(At("2D"), 0, .2, At("4C"));
        Host.Carry(At("JS"), 0, .2, At("QC"));
        Host.Run(answer - .15 - Host.Time.Game);
        Host.Carry(At("KD"), .6, .3, View.MeldAreaPoint);
        Assert.Equal("KCKDKHKS", Melds);
    }

    [Fact]
    public void AHoldThatIsOverBeforeTheDrawnCardHasComeChoosesItsMeld()
    {
        Sit("contract-51", TestTables.Classic);
        Play("sort");
        Host.Click(View.DeckPoint);
        World.Run(.05);
        Host.PressFor(.35, At("KD"));
        Assert.Equal("KCKDKHKS", Selected);
    }

    [Fact]
    public void ACardThatIsMovedInHasteLiesWhereThePointerWas()
    {
        SitAndDraw();
        var (moved, target) = (Hand[^2..], Hand[4..6]);
        Host.Carry(At(moved), 0, .07, At(target));
        Assert.InRange(Hand.IndexOf(moved, StringComparison.Ordinal) / 2, 1, 3);
    }

    [Fact]
    public void ACardStaysAtThePointerWhileTheOpponentTakesAMeldBack()
    {
        Sit(PreparedDeal.Named("contract-opponent-moves") with { PlayerStarts = true, Moves = ["draw", "meld KCKDKS", "undo", "wait"] });
        Play("draw-discard", seconds: 0);
        World.RunUntil(() => Melds != "");
        var (moved, target) = (Hand[..2], At(Hand[12..14]));
        var card = View.HandView.GetCardViewFromCard(new(moved)).Node;
        Host.Press(At(moved));
        Host.MoveTo(target);
        World.Run(.3);
        var place = card.Middle;
        World.RunUntil(() => Melds == "");
        World.Run(.5);
        Assert.InRange(Vector2.Distance(place, card.Middle), 0, 1);
        Host.Release(target);
        World.Run(.3);
        Assert.InRange(Hand.IndexOf(moved, StringComparison.Ordinal) / 2, 5, 7);
    }

    [Fact]
    public void SeveralCardsAreNotThrownButComeBackToTheirPlacesWithAWord()
    {
        SitAndDraw();
        var before = Hand;
        Host.Carry(At("KD"), .5, .4, View.PilePoint);
        Assert.Equal((before, "AS", ErrorsConsts.DiscardToEndTurn), (Hand, OnServer.Pile, Toast));

        World.RunUntil(() => ToastManager.Instance is { IsToastShown: false, CanShowToast: true });
        Host.PressFor(.6, At("KD"));
        Host.PressFor(.05, View.PilePoint);
        Assert.Equal(("AS", ErrorsConsts.DiscardToEndTurn), (OnServer.Pile, Toast));
    }

    /// <summary>His draw isn't answered yet.</summary>
    [Fact]
    public void ADropThatMustWaitIsSeenWhereItIsBound()
    {
        Sit("contract-51", TestTables.Classic);
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 4, times: 1));
        Host.PressFor(.05, View.DeckPoint);
        var card = View.HandView.GetCardViewFromCard(new("2D"));
        Host.Carry(At("2D"), 0, .2, View.PilePoint + new Vector2(70, 40));
        Assert.Equal("AS", OnServer.Pile);
        Assert.InRange(Vector2.Distance(card.Node.CanvasPosition, View.PilePoint), 0, 1);
        World.RunUntil(() => OnServer.Pile == "AS2D");
    }

    [Theory]
    [InlineData("click")]
    [InlineData("drag")]
    public void PressesThatWaitForALateAnswerAllCountAndAThrownCardStaysThrown(string second)
    {
        Sit("contract-51", TestTables.Classic);
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 4, times: 1));
        Host.PressFor(.05, View.DeckPoint);
        var place = At("2D");
        Host.Carry(place, 0, .2, View.PilePoint);
        if (second == "click")
            Host.PressFor(.05, place);
        else
            Host.Carry(place, 0, .2, At("KD"));
        World.RunUntil(() => !OnServer.IsPlayersTurn);
        Assert.Equal("AS2D", OnServer.Pile);
        RunToOwnTurn();
        Assert.Equal(second == "drag", Hand.StartsWith("KC3SKDKH", StringComparison.Ordinal));
        AssertAgreesWithServer();
    }

    [Fact]
    public void APopupEndsAHold()
    {
        SitAndDraw();
        Host.Press(At("KD"));
        World.Run(.05);
        PopupManager.Instance.ShowMessagePopup("Hello", AddMode.ShowAndKeep, button_text: "Ok");
        World.Run(1);
        Host.Release(At("KD"));
        Assert.Equal("", Selected);
    }

    /// <summary>Without a contract, so that any meld may be laid. The hand then is three kings with the fourth, a run from the 5H on, and loose cards.</summary>
    private void SitAndDraw()
    {
        Sit("contract-51", TestTables.Classic);
        Play("draw, sort");
        LookAtHand();
    }

    private void LookAtHand() => heights = View.HandView.Pieces.ToDictionary(piece => piece, HeightOf);
}
