/*
 * Plays prepared deals at the Contract table by simulated gestures and checks the view, the
 * client's state and the server's state against each other. A typical test seats the player with
 * Sit, passes a script of moves to Play, lets game time pass with World.Run or World.RunUntil, and
 * compares strings such as Melds, Hand, Panel and Selected. A card is two characters, rank and
 * suit, with 0 for the ten, so the hand strings can be cut and counted in steps of two. Tests
 * about timing break in while a card still flies, or set World.Faults to delay or repeat messages;
 * the point at which a fault is added decides which messages it catches.
 */
using System.Numerics;
using common;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.views;
using rummy.views.popups;
using static rummy.models.RummyGameState;

namespace Client.Tests;

/// <summary>The player's gestures at the Contract table, and the opponent's moves.</summary>
public sealed class ContractMovesTests : ContractTableRun
{
    /// <summary>Each lit slot as the key of its meld and L, R or J.</summary>
    private static string LitSlots => string.Join(' ', View.TableMelds.GetAllHighlights()
        .Select(slot => slot.meldView.MeldId + (slot.IsJokerHighlight() ? "J" : EndOf(slot))).Order());

    /// <summary>
    /// Melds are parted by spaces here, while Sorted expects one unbroken row of cards, so a test
    /// may pass this to Sorted only where a single meld is marked.
    /// </summary>
    private static string MarkedMelds => string.Join(' ', View.HandView.GetMeldsInHand().Select(Rummy51SelectedCardController.GetCardViewListString));

    [Fact]
    public void ThePanelCountsToTheContractAndLeavesWithTheDiscard()
    {
        Sit("contract-51");
        Assert.Equal("AS", $"{Assert.Single(View.PileView.GetCardsHolder().AllBelow<GamePieceView>()).CardModel}");
        Assert.True(Host.CanClick(View.tableContentsView.GetSortButtonForTutorial()!));
        Assert.Equal("MELDS IN HAND 51+", Panel);

        Play("draw, sort");
        Play("select KCKDKH");
        Assert.Equal("Selected 30", Panel);
        Play("meld");
        Assert.Equal("Current Meld 30 / 51", Panel);

        // The hint must come a second time, and a card that was refused must still take a drag.
        foreach (var discard in (string[])["discard 2D", "drag discard 2D"])
        {
            // Robot.Play hands the script over without waiting for its end, so that the refusal
            // can be heard while the move is still going on; the next wait then lets the robot
            // finish.
            Robot.Play(discard);
            RunUntilHeard("not-allowed");
            World.RunUntil(() => Robot.IsDone);
            World.Run(1.2);
            Assert.Equal("THE INITIAL LAYOFF MUST SCORE 51 OR MORE", Read(View.contractIndicationPanel.illegalContractTooltip.Node));
            // The state is read only after two more seconds, so that a discard which went through
            // late would also be noticed.
            World.Run(2);
            Assert.Equal(PlayerTurnDiscard, Table.State);
            AssertAgreesWithServer();
        }

        // The kings gave 30 and 6 + 7 + 8 adds 21, which is exactly 51: the panel changes its text
        // and the discard of 2D, refused twice above, is accepted in the next script.
        Play("meld 6H7H8H");
        Assert.Equal("MELDS ON TABLE 51+", Panel);
        // The number after a card is the id of the meld it goes to: KS joins the kings, meld 1,
        // and both hearts join the run, meld 2.
        Play("add 5H 2, drag add 9H 2, drag add KS 1, discard 2D");
        Assert.Equal("KCKDKHKS 5H6H7H8H9H", Melds);
        Assert.False(View.contractIndicationPanel.IsShown || View.undoButtonView.IsShown);
        RunToOwnTurn();
        AssertAgreesWithServer();
    }

    [Fact]
    public void TheOpponentsCardsAreSeenWhileThePictureOfHisDeckIsOnItsWay()
    {
        // Set before Sit, so that the delay is already in force while the table is being built.
        World.Faults.Add(Fault.Delay(Target.Content("Decks/*"), seconds: 25));
        Sit("contract-51");
        var info = OppoHandCardsInfo.Instance!;
        Assert.True(info.oppoCardsHolder.IsActive);

        // A function and not a value, since the art must be read anew on each check; the picture
        // shown at first is kept in usual for comparison.
        string? Back() => info.backs.GetBelow<Picture>()!.Art;
        var usual = Back();
        // The limit of 30 seconds leaves room beyond the delay of 25. No assertion follows: the
        // test rests on this wait.
        World.RunUntil(() => Back() != usual, gameSeconds: 30);
    }

    [Fact]
    public void TheOpponentsHandGrowsWhenHisDrawHasLandedAndShrinksWhenHeDiscards()
    {
        Sit("contract-51");
        Play("draw-discard", seconds: 0);
        var shown = new List<int>();
        // The condition also takes the samples, one count at each check. It ends only when 14 has
        // been seen and 13 is the latest, because 13 alone is already true before the draw.
        World.RunUntil(() =>
        {
            shown.Add(OppoHandCardsInfo.Instance!.ShownCount);
            return shown.Contains(14) && shown[^1] == 13;
        });
        // Distinct keeps the order of first appearance, so this also proves that the count began
        // at 13 and never passed through another number such as 12 or 15.
        Assert.Equal([13, 14], shown.Distinct());
        RunToOwnTurn();
        AssertAgreesWithServer();
    }

    /// <summary>The card that was drawn stands at the end of the hand.</summary>
    [Fact]
    public void AMeldCanBeSelectedAndLaidThoughItsCardsDoNotLieInOrder()
    {
        Sit("contract-51");
        Play("draw, select 5H6H7H");
        Assert.Equal("5H6H7H", Selected);
        Play("select 2D");
        Assert.Equal(("5H6H7H", "Selected 18"), (Selected, Panel));

        // Only 7H is gripped, yet the whole selection must go down with it.
        Host.Drag(At("7H"), View.MeldAreaPoint);
        World.Run(1.2);
        Assert.Equal("5H6H7H", Melds);
        AssertAgreesWithServer();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheLastThirdOfTheOwnTurnIsCountedInFigures(bool showsSearch)
    {
        ShowsSearch = showsSearch;
        Sit("contract-51");
        var timer = ((BriskoTimerView)View.tableContentsView.GetTimerView()).textTimerLast10;
        World.RunUntil(() => Read(timer) != "", gameSeconds: 45);
        Assert.InRange(OnServer.SecondsLeft, 11, 15);
        // The tolerance covers a figure rounded to whole seconds, which is off by up to .5, and a
        // little delay in drawing it.
        Assert.Equal(OnServer.SecondsLeft, double.Parse(Read(timer)), tolerance: .6);
        Play("draw-discard", seconds: .1);
        Assert.Equal("", Read(timer));
    }

    [Fact]
    public void WhatTheOpponentTakesBackFliesToHimAndLeavesTheHandsMeldsOnThePanel()
    {
        // PlayerStarts puts the player's own turn first, so the opponent's scripted moves run only
        // after the draw-discard below. His script has no discard, so nothing but the undo changes
        // the table.
        Sit(PreparedDeal.Named("contract-opponent-moves") with { PlayerStarts = true, Moves = ["draw", "meld KCKDKS", "undo", "wait"] });
        Play("draw-discard", seconds: 0);
        var before = Panel;
        // Both waits are needed. Melds is empty before the opponent lays anything, so waiting only
        // for an empty table would end at once, before the undo.
        World.RunUntil(() => Melds != "");
        World.RunUntil(() => Melds == "");
        Assert.StartsWith("MELDS IN HAND", before);
        Assert.Equal(before, Panel);
        // The three kings that were taken back hang below opponentHolder while they fly, and must
        // be gone from there a second later.
        Assert.Equal(3, View.opponentHolder.AllBelow<GamePieceView>().Count());
        World.Run(1);
        Assert.Empty(View.opponentHolder.AllBelow<GamePieceView>());
    }

    [Fact]
    public void AMoveOfTheOpponentThatComesTwiceIsShownOnce()
    {
        Sit(PreparedDeal.Named("contract-opponent-moves") with { PlayerStarts = true, Moves = ["draw", "meld KCKDKS", "meld 9H*JJH", "discard 7S"] });
        Play("draw-discard", seconds: .3);
        var counts = new List<int>();
        // Subscribed after the player's own turn and before the opponent's draw, so that the list
        // holds the opponent's changes alone.
        GameController.Instance.oppoNumCardChanged += counts.Add;
        World.Faults.Add(Fault.Repeat(Target.ToClient("C4")));

        RunToOwnTurn();

        // One entry for each move: 14 after the draw, 11 and 8 after two melds of three cards, 7
        // after the discard. A repeated message that was played again would add an entry or lower
        // the count further.
        Assert.Equal([14, 11, 8, 7], counts);
        AssertAgreesWithServer();
    }

    [Fact]
    public void TheOpponentsCardsAreHeardWhenTheyLand()
    {
        Sit(PreparedDeal.Named("contract-opponent-moves") with { PlayerStarts = true, Moves = ["draw", "meld KCKDKS", "meld 9H*JJH", "discard 7S"] });
        Play("draw-discard", seconds: .5);
        RunUntilHeard("meld-down");
        var king = View.TableMelds.entireMeldView.GetAllMeldViews()[0].CardViews[0].Node;
        // The place is noted at the moment of the sound. If the sound came while the king was
        // still flying, he would be more than 40 units away by the time of the next one.
        var place = king.Middle;
        RunUntilHeard("card-place");
        Assert.InRange(Vector2.Distance(place, king.Middle), 0, 40);
        Assert.Equal("7S", $"{View.PileView.GetTopCard()!.CardModel}");
    }

    [Fact]
    public void ACardIsHeardWhenItIsPutBackIntoTheHand()
    {
        Sit("contract-51");
        var hand = View.HandView.Pieces;
        Host.Drag(hand[2].GripPoint, hand[6].GripPoint);
        RunUntilHeard("card-settles");
    }

    /// <summary>After stalls of the machine a whole turn of the opponent comes right after the player's own.</summary>
    [Fact]
    public void ThePileStaysShutUntilTheCardOfAQuickTurnLiesThere()
    {
        Sit(PreparedDeal.Named("contract-opponent-moves") with { PlayerStarts = true, Moves = ["draw", "discard 7S"] });
        Play("draw-discard", seconds: .65);
        World.Skip(TimeSpan.FromSeconds(6));
        World.Skip(TimeSpan.FromSeconds(6));

        // The condition itself clicks the pile about every tenth of a second until the server
        // records a draw, so the pile is tried at the earliest moment it opens. Had it opened
        // before the opponent's 7S lay there, another card would have been drawn.
        World.RunUntil(() =>
        {
            Host.Click(View.PilePoint);
            World.Run(.1);
            return OnServer.HasDrawn;
        });

        World.Run(1);
        Assert.Contains("7S", Hand);
        AssertAgreesWithServer();
    }

    [Fact]
    public void AMeldThatTheOpponentHasTakenBackUnseenIsShownAgain()
    {
        const string Meld = "meld KCKDKS";
        Sit(PreparedDeal.Named("contract-opponent-moves") with { PlayerStarts = true, Moves = ["draw", Meld, "undo", Meld, "wait"] });
        Play("draw-discard", seconds: 0);
        World.RunUntil(() => Melds != "");
        Host.SetMinimised(true);
        // The undo must have reached the server while the client is minimised, or the client would
        // see it happen in the ordinary way.
        World.RunUntil(() => OnServer.Melds.Count == 0);
        Host.SetMinimised(false);
        // The same cards are laid twice, so only the empty table in between tells the second meld
        // from the first.
        World.RunUntil(() => Melds == "" && !GameController.Instance.IsInReconnect);

        World.RunUntil(() => Melds != "");
    }

    [Fact]
    public void SortingEndsThePulseOfThePile()
    {
        Sit("contract-51");
        Play("draw, select 2D", seconds: 1);
        Assert.NotEqual(0, View.deckIndicationsView.discardBlinkImage.Opacity);
        Play("sort", seconds: 1);
        Assert.Equal(0, View.deckIndicationsView.discardBlinkImage.Opacity);
    }

    [Fact]
    public void APressOnSortCountsWhileTheDrawnCardFlies()
    {
        Sit("contract-51");
        Host.Click(View.DeckPoint);
        World.Run(.1);
        // Guards the premise: if the card had already landed, the click on sort would prove
        // nothing.
        Assert.True(View.IsCardInTransit());
        Host.Click(View.SortPoint);
        World.Run(1.5);
        Assert.Equal((14, GameController.Instance.GetBestSortHand()), (View.HandView.NumOfCardsInHand, Hand));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DecksAndProfileOpenAlsoIfTheyArePressedWhileTheDrawnCardFlies(bool isProfile)
    {
        Sit("contract-51");
        var decks = Host.Root.GetBelow<RummyInGameDecksButton>()!;
        // It is there for whoever has a choice, and a quick login brings none.
        decks.Node.Active = true;
        Host.Click(View.DeckPoint);
        World.Run(.1);
        Assert.True(View.IsCardInTransit());
        Host.Click(isProfile ? TableView.Instance!.TableContentsView.userPlayerView.Node : decks.decksButton.Node);
        World.Run(1.5);
        // Comparing both flags at once also proves that the other window stays shut: for isProfile
        // the expected pair is (false, true).
        Assert.Equal((!isProfile, isProfile), (decks.IsMenuOpen, PopupManager.Instance.GetOpenPopup is RummyPlayerProfilePopup));
    }

    /// <summary>By keyboard, for the pointer is busy.</summary>
    [Fact]
    public void SortLeavesACarriedCardToThePointer()
    {
        Sit("contract-51", TestTables.Classic);
        Play("draw");
        var (card, middle) = (At("2D"), Host.Root.Size / 2);
        Host.Press(card);
        // The card is moved in twenty small steps and stays held, so the button below is clicked
        // directly and not through the pointer.
        for (var frame = 1; frame <= 20; frame++)
            Host.MoveTo(Vector2.Lerp(card, middle, frame / 20f));
        View.tableContentsView.GetSortButtonForTutorial()!.Get<Button>()!.Click();
        World.Run(.5);
        Host.Release(middle);
        World.Run(.1);

        Assert.Empty(View.HandView.auxiliryHand.AllBelow<GamePieceView>());
    }

    [Fact]
    public void TapsSelectOnlyWhatCanMakeAMeld()
    {
        Sit("contract-51", TestTables.Classic);
        Assert.False(View.contractIndicationPanel.IsShown);
        Play("select KC", seconds: 0);
        Assert.Equal(("", ErrorsConsts.DrawOrPickup), (Selected, Toast));

        Play("draw, sort, select 7H");
        Assert.Equal("KCKDKHKS", Sorted(MarkedMelds));
        // KC cannot share a meld with the selected 7H, so it takes its place. Once three kings are
        // selected, a card that does not fit, such as 2D, leaves the selection alone.
        Play("select KC");
        Assert.Equal("KC", Selected);
        Play("select KDKH, select 2D");
        Assert.Equal("KCKDKH", Sorted(Selected));

        // A second tap takes KH out again. Two kings are no meld, so a click on the meld area lays
        // nothing and clears the selection.
        Play("select KH");
        Host.Click(View.MeldAreaPoint);
        Assert.Equal(("", ""), (Selected, Melds));

        // A press that slips a little is still a tap.
        World.Run(.5);
        Host.Drag(At("2D"), At("2D") + new Vector2(14, 0), steps: 2);
        Assert.Equal("2D", Selected);
        var held = At("6H");
        Host.Press(held);
        // Holding 6H for .8 seconds replaces the selected 2D with the whole run that 6H belongs
        // to, which one drag then lays.
        World.Run(.8);
        Host.Release(held);
        Assert.Equal("5H6H7H8H9H", Selected);
        Host.Drag(held, View.MeldAreaPoint);
        World.Run(1);
        Assert.Equal("5H6H7H8H9H", Melds);
        AssertAgreesWithServer();
    }

    /// <summary>The frames of a busy machine are long.</summary>
    [Fact]
    public void AHoldThatIsJustLongEnoughTakesTheWholeMeld()
    {
        Sit("contract-51", TestTables.Classic);
        Play("draw, sort");
        var held = At("6H");
        Host.Press(held);
        // Four coarse steps of .08 make .32 seconds in all, and the release follows straight after
        // the last, so the hold must be recognised by time passed and not by a number of frames.
        for (var frame = 0; frame < 4; frame++)
            World.Step(.08);
        Host.Release(held);
        World.Run(.5);
        Assert.Equal("5H6H7H8H9H", Selected);
    }

    [Fact]
    public void ACardLightsThePlacesWhereItFits()
    {
        Sit("contract-take-joker", seat: "W");
        Play("draw, select 8H");
        // 8H would fit before 9H, but no slot may light while the contract is unmet; a click on
        // the meld is refused and drops the selection.
        Assert.Equal("", LitSlots);
        Host.Click(View.TableMelds.GetMeldViewByMeldId("1")!.CardViews[^1].Node.Middle);
        Assert.Equal(("", ErrorsConsts.CompleteContractBeforeAdd), (Selected, Toast));

        Play("meld KCKDKH, meld 6S7S8S");
        // With 51 points down, 8H fits left of 9H*JJH, 0H and QD can each replace a joker, and 2D
        // fits nowhere. The second select in each pass takes the card out again, so that the next
        // one starts from nothing.
        foreach (var (card, slots) in new[] { ("8H", "1L"), ("0H", "1J"), ("QD", "2J"), ("2D", "") })
        {
            Play("select " + card, seconds: .2);
            Assert.Equal((card, slots), (card, LitSlots));
            Play("select " + card, seconds: .2);
        }
        Play("drag add 0H 1, select *J");
        // The joker won from meld 1 fits at both ends of the runs 1 and 4, but the sets 2 and 3
        // offer only their right end.
        Assert.Equal("1L 1R 2R 3R 4L 4R", LitSlots);
        AssertAgreesWithServer();
    }

    [Fact]
    public void PiecesFlyAboveAllThatLie()
    {
        Sit("contract-take-joker");
        var aloft = new HashSet<string>();
        // Gathers every card seen above the hand in any frame of a move, so even a short flight
        // counts. For QD the joker is expected too, since it flies back as the queen takes its
        // place.
        Host.Stepping += _ => aloft.UnionWith(View.Node.AllBelow<GamePieceView>().Where(IsDrawnAboveTheHand).Select(piece => $"{piece.CardModel}"));
        foreach (var (moves, cards) in new[]
        {
            ("draw", "3H"), ("meld KCKDKH", "KC KD KH"), ("meld 6S7S8S", "6S 7S 8S"), ("add 8H 1", "8H"), ("add QD 2", "*J QD"), ("discard 9C", "9C"),
        })
        {
            aloft.Clear();
            Play(moves);
            Assert.Equal((moves, cards), (moves, string.Join(' ', aloft.Order())));
        }
        Assert.DoesNotContain(View.Node.AllBelow<GamePieceView>(), IsDrawnAboveTheHand);

        // The piece's own order counts only if the nearest canvas above its parent does not
        // enclose it; a missing canvas passes the pattern as well.
        static bool IsDrawnAboveTheHand(GamePieceView piece) => piece.IsAloft && piece.Node.Get<Canvas>()!.Order > View.HandView.Node.Get<Canvas>()!.Order
            && piece.Node.Parent!.GetAbove<Canvas>() is not { Encloses: true };
    }

    [Fact]
    public void UndoTakesBackTheWholeTurnButTheDraw()
    {
        Sit("contract-take-joker");
        Play("draw, meld KCKDKH, meld 6S7S8S, add 8H 1, add 0H 1, add *J 4");
        // Two melds of three make 6, and 8H, 0H and the joker moved to meld 4 make 9. The joker
        // counts although it lay in meld 1 when the turn began.
        Assert.Equal(9, View.TableMelds.UndoCards.Count);
        AssertAgreesWithServer();

        Play("undo");
        Assert.Equal("9H*JJH QS*J$J", Melds);
        Assert.False(View.IsContractMet() || View.undoButtonView.IsShown);
        Assert.Equal(GameController.Instance.GetBestSortHand(), Hand);
        AssertAgreesWithServer();

        // The keys have been given anew, and must still lead to the server's ids.
        Play("meld 6S7S8S, meld KCKDKH, add QD 2, add *J 3");
        AssertAgreesWithServer();
    }

    /// <summary>The opponent's card still flies when it is pulled over the meld, so the drag has to wait, and nobody sees the card meanwhile.</summary>
    [Fact]
    public void ADeckCardThatIsPulledTooEarlyGoesToTheHandAndNotToTheMeldThatItFits()
    {
        // The deck is dealt from the left, turn by turn: the player draws 2H, the opponent 0D, and
        // the player then 5H, which would fit before 6H7H8H.
        Sit(PreparedDeal.Named("contract-51") with { Deck = "2H 0D 5H 7D 3D 0S" });
        Play("draw, meld KCKDKH, meld 6H7H8H, discard 2H", seconds: 0);
        World.RunUntil(() => Table.State == PlayerTurnDraw && !View.IsOppoDiscardingAnim());
        Host.Carry(View.DeckPoint, 0, .2, View.TableMelds.entireMeldView.GetAllMeldViews()[1].leftHighlight!.Node.Middle);
        World.Run(3);
        Assert.Equal("KCKDKH 6H7H8H", Melds);
        Assert.Contains("5H", Hand, StringComparison.Ordinal);
    }

    [Fact]
    public void ADeckCardGoesStraightToAMeldOrThePileAlsoBeforeItsDrawIsAnswered()
    {
        Sit(PreparedDeal.Named("contract-51") with { Deck = "2H 0D 5H 7D 3D 0S" });
        Play("draw, meld KCKDKH, meld 6H7H8H, discard 2H");
        RunToOwnTurn();
        // Added only now, so that the answers of the first turn come in time and the draw of 5H is
        // the one left waiting.
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), seconds: 1));
        Play("draw-add 2, discard 2D");
        Assert.Equal("KCKDKH 5H6H7H8H", Melds);

        RunToOwnTurn();
        Play("draw-discard", seconds: 0);
        World.RunUntil(() => Table.State != WaitingForAck);
        // The drawn card went straight to the pile, so the state must pass to the opponent without
        // stopping at the player's discard.
        Assert.Equal(OppoTurnDraw, Table.State);
        RunToOwnTurn();
        Assert.Contains("3D", OnServer.Pile, StringComparison.Ordinal);
        AssertAgreesWithServer();
    }

    [Fact]
    public void ADraggedCardKeepsANewPlaceInTheHandAndGetsItsOldOneBackFromOutside()
    {
        Sit("contract-51");
        var before = Hand;
        // The first two characters of Hand are its first card. Let go over the meld area it
        // returns to its place; dropped 120 units past the last card it becomes the last.
        Host.Drag(At(before[..2]), View.MeldAreaPoint);
        World.Run(.5);
        Assert.Equal(before, Hand);

        Host.Drag(At(before[..2]), At(before[^2..]) + new Vector2(120, 0));
        World.Run(.5);
        Assert.Equal(before[2..] + before[..2], Hand);
        AssertAgreesWithServer();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APopupEndsADrawByDragInTheHand(bool fromDeck)
    {
        Sit("contract-51");
        Host.Press(fromDeck ? View.DeckPoint : View.PilePoint);
        Host.MoveTo(View.MeldAreaPoint);
        var popup = PopupManager.Instance.ShowMessagePopup("Hello", AddMode.ShowAndKeep);
        World.Run(.5);
        Host.Release(View.MeldAreaPoint);
        PopupManager.Instance.HidePopup(popup);
        World.Run(1);

        Assert.Equal((PlayerTurnDiscard, 14), (Table.State, View.HandView.NumOfCardsInHand));
        AssertAgreesWithServer();
    }

    [Fact]
    public void OneCardMustStayForTheDiscardAndAHintSaysHowToWin()
    {
        Sit("contract-full-table");
        Play("draw, meld KCKDKH, meld 6H7H8H, meld 2S3S4S, meld 9C9D9S, discard 0S, draw, add KS 5, draw", seconds: .5);
        Assert.Equal(Vector2.One, View.tapToWinTooltip!.Scale);

        Play("add AS 7");
        Assert.Equal("AS", Hand);
        AssertAgreesWithServer();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EveryKindOfTheOpponentsMovesIsShownAlsoWhenHisWholeTurnComesInOneFrame(bool inOneFrame)
    {
        Sit("contract-opponent-moves");
        Assert.Equal("8H9H*JJHQH KCKDKS", Melds);
        Play("draw-discard", seconds: .1);
        if (inOneFrame)
        {
            var queues = RummyGameServerManager.Instance.Commands_manager;
            World.Run(.4);
            // Holds back the opponent's moves until the server has finished his turn; the release
            // then lets them all loose together.
            queues.DisableCommandsQueue(common.comm.CommandsManager.QueueTypes.Game);
            World.RunUntil(() => OnServer.IsPlayersTurn);
            queues.ReleaseAllQueues();
        }
        World.RunUntil(() => View.opponentHolder.GetBelow<GamePieceView>() != null);
        var joker = View.opponentHolder.GetBelow<GamePieceView>()!.Node;
        var lastSeen = joker.CanvasPosition;
        // The assignment inside the condition records the position at each check until the piece
        // is gone, so lastSeen ends as the last place where the joker was visible, which must be
        // near the opponent.
        World.RunUntil(() => !joker.IsAlive() || (lastSeen = joker.CanvasPosition) == default);
        Assert.InRange(Vector2.Distance(lastSeen, View.opponentHolder.Middle), 0, 40);

        RunToOwnTurn();
        Assert.Equal("8H9H0HJHQH KCKDKS 4C4D*J", Melds);
        // OpponentHand has two characters for each card, hence the division.
        Assert.Equal(OnServer.OpponentHand.Length / 2, OppoHandCardsInfo.Instance!.ShownCount);
        AssertAgreesWithServer();
    }

    [Theory]
    [InlineData("W", 9102)]
    [InlineData("N", 9105)]
    public void ARobotPlaysARoundToItsLastDiscard(string seat, int tableId)
    {
        Sit(deal: null, TestTables.All.Single(table => table.Id == tableId), seat);
        var strategy = new ContractStrategy();
        Robot.ThinkingTime = .3;
        Robot.Strategy = view =>
        {
            // Runs before each choice, so a difference from the server is caught at the move after
            // which it arose and not at the end of the round.
            Assert.Null(Game.DifferenceFromServer());
            return strategy.Choose(view);
        };
        World.RunUntil(() => Table.State == EndRound, gameSeconds: 600);
        Assert.NotEmpty(OnServer.Melds);
    }

    [Fact]
    public void ThePileShrinksToItsTopCardAt27()
    {
        Sit(PreparedDeal.Named("contract-51") with { DeckSize = 30 });
        Play("draw-discard");
        RunToOwnTurn();
        Assert.Equal(3, View.PileView.GetNumOfCards());
        Play("draw-discard");
        RunToOwnTurn();
        // Four draws bring the deck from 30 to 26. The pile grew from 1 to 3 in the first round
        // and would now hold 5; the 2 left are the top card that was kept and the one laid on it.
        Assert.Equal((2, 26), (View.PileView.GetNumOfCards(), View.DeckView.ShownCount));
    }

    /// <summary>
    /// Anything that is not a left slot reads as R, so joker slots must be sorted out beforehand,
    /// as LitSlots does.
    /// </summary>
    private static string EndOf(Rummy51Highlight slot) => slot.IsLeftHighlight() ? "L" : "R";

    /// <summary>
    /// Cuts the text into pairs, so a space would shift all the cards behind it. KHKCKD becomes
    /// KCKDKH, which makes the comparison independent of the order in the hand.
    /// </summary>
    private static string Sorted(string cards) => string.Concat(cards.Chunk(2).Select(code => new string(code)).Order());
}
