using System.Numerics;
using cardGames.models;
using common;
using common.comm;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using static rummy.models.RummyGameState;

namespace Client.Tests;

/// <summary>Taps and drags at the real table, against the real server. A move that the server refuses is an error, and fails the test.</summary>
public sealed class PlaySurfaceTests : IDisposable
{
    private readonly TestWorld world = new(seed: 5);
    private readonly List<string> log = [];
    private TestGame game = null!;

    private static BaseTableAnimationView Surface => BaseTableAnimationView.Instance!;

    private static RummyTable Table => GameController.Instance.currentTable!;

    private static string Hand => string.Concat(Surface.HandView.Pieces.Select(piece => piece.CardModel));

    private static bool IsQueueHeld => GameServerManager.Instance.Commands_manager.IsHeld(CommandsManager.QueueTypes.Game);

    private static string Offer => string.Join(' ', Surface.PassKnockView!.Node.AllBelow<Text>(onlyActive: true).Select(text => text.Content));

    private HeadlessHost Host => game.Host;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(PlayerPass, "tap pile", "0S", "")]
    [InlineData(PlayerPass, "drag pile hand", "0S", "")]
    [InlineData(PlayerPass, "flick pile pile", "0S", "")]
    [InlineData(PlayerTurnDraw, "tap deck", "8H", "0S")]
    [InlineData(PlayerTurnDraw, "drag deck hand", "8H", "0S")]
    [InlineData(PlayerTurnDraw, "flick deck felt", "8H", "0S")]
    [InlineData(PlayerTurnDraw, "drag deck pile", null, "0S8H")]
    [InlineData(PlayerTurnDiscard, "double KH", null, "0SKH")]
    [InlineData(PlayerTurnDiscard, "drag KH pile", null, "0SKH")]
    [InlineData(PlayerTurnDiscard, "flick KH felt", null, "0SKH")]
    public void AGestureMakesItsMoveOnce(RummyGameState state, string gesture, string? taken, string pile)
    {
        Reach(state);
        Make(gesture);
        Settle();
        Assert.Null(game.DifferenceFromServer());
        Assert.Equal((pile, taken == null ? OppoTurnDraw : PlayerTurnDiscard), (game.MatchOnServer()!.Pile, Table.State));
        Assert.True(taken == null || Hand.Contains(taken));
    }

    [Theory]
    [InlineData(PlayerPass, "you can pick up or pass", "tap deck", "drag deck hand")]
    [InlineData(PlayerTurnDraw, "draw a card from the deck", "tap pile", "drag pile hand")]
    [InlineData(PlayerTurnDraw, null, "double KH", "tap felt", "drag felt hand")]
    [InlineData(PlayerTurnDraw, "Draw or Pick-up a card", "drag KH pile")]
    [InlineData(PlayerTurnDiscard, "Please discard a card", "tap deck", "drag deck hand", "tap pile", "drag pile hand")]
    [InlineData(PlayerTurnDiscard, null, "tap KH", "drag KH hand")]
    [InlineData(OppoTurnDraw, "it's almost your turn", "tap deck", "drag deck hand", "tap pile", "drag pile hand", "drag JD pile")]
    public void AGestureOutOfPlaceGetsItsHintAndMovesNothing(RummyGameState state, string? hint, params string[] gestures)
    {
        Reach(state);
        foreach (var gesture in gestures)
        {
            Make(gesture);
            Assert.Equal(hint, ToastManager.Instance.Node.GetBelow<Text>()?.Content);
            world.RunUntil(() => ToastManager.Instance is { IsToastShown: false, CanShowToast: true });
            Settle();
            Assert.Equal(state, Table.State);
            Assert.Null(game.DifferenceFromServer());
        }
    }

    [Fact]
    public void OnlyTheAnswerToADiscardReleasesTheQueue()
    {
        Reach(PlayerTurnDiscard);
        log.Clear();
        Make("double KH");
        Settle();
        Assert.Single(log, line => line.Contains("releasing queue: Game", StringComparison.Ordinal));
    }

    [Fact]
    public void AJokerStaysOnThePile()
    {
        SitDown(PreparedDeal.Named("jokers"), TestTables.Jokers);
        Make("tap action");
        WaitFor(PlayerTurnDraw);
        foreach (var gesture in new[] { "tap pile", "drag pile hand" })
        {
            Make(gesture);
            Assert.Equal("can't pick up jokers", ToastManager.Instance.Node.GetBelow<Text>()?.Content);
            world.RunUntil(() => ToastManager.Instance is { IsToastShown: false, CanShowToast: true });
        }
        Assert.Equal(PlayerTurnDraw, Table.State);
    }

    [Fact]
    public void TheOfferFollowsTheOrderOfTheHandAndTheLimitOfTheTable()
    {
        SitDown(PreparedDeal.Named("knock"), TestTables.Regular);
        Assert.Equal("Pass", Offer);
        Make("tap pile");
        Settle();
        Assert.Equal("Knock for 2", Offer);

        Host.Drag(Surface.PointOf(new("7H")), Surface.PointOf(new("2S")) + new Vector2(90, 0));
        Settle();
        Assert.EndsWith("2S7H", Hand);
        Assert.Equal((Hand, "", true), ($"{GameController.Instance.GetPlayerHand()}", Offer, IsSortShining()));

        game.Press("Sort");
        Settle();
        Assert.Equal(("Knock for 2", false), (Offer, IsSortShining()));

        Table.SetMaximumDeadwood(1);
        game.Press("Sort");
        Settle();
        Assert.Equal("", Offer);

        bool IsSortShining() => Surface.Node.GetBelow<SortButtonView>()!._uiShiny.Enabled;
    }

    [Fact]
    public void OnlyAMeldThatTouchesAnotherOnItsLeftIsRaised()
    {
        SitDown(PreparedDeal.Named("knock"), TestTables.Regular);
        Settle();
        Assert.Equal(("AC2C3C9H0HJH7D7H7SKD", "9H0HJH7D7H7S"), (Hand, Raised()));
        Host.Reach(new(Surface.PointOf(new("KD")), Surface.PointOf(new("9H"))), seconds: .4, letGo: 1);
        Settle();
        Assert.Equal(("AC2C3CKD9H0HJH7D7H7S", "7D7H7S"), (Hand, Raised()));

        string Raised() => string.Concat(Surface.HandView.Pieces.Cast<CardView>().Where(card => card.body.Y < 0).Select(card => card.CardModel));
    }

    [Fact]
    public void AKnockSortsTheHandItselfAndIsShown()
    {
        SitDown(PreparedDeal.Named("knock"), TestTables.Regular);
        Make("drag pile felt");
        Settle();
        Host.Drag(Surface.PointOf(new("2S")), Surface.PointOf(new("AC")) - new Vector2(90, 0));
        Settle();
        Assert.Equal(("Knock for 2", "2S"), (Offer, Hand[..2]));
        Make("tap action");
        world.RunUntil(() => Surface.IsInKnockAnimation, gameSeconds: 2);
        Assert.DoesNotContain("KD", Hand);
        Assert.EndsWith("2S", Hand);
        world.RunUntil(() => !Surface.IsInKnockAnimation, gameSeconds: 3);
        Assert.Equal(0, Surface.PileView.GetNumOfCards());
    }

    [Theory]
    [InlineData(PlayerPass, "pile")]
    [InlineData(PlayerTurnDraw, "deck")]
    [InlineData(PlayerTurnDiscard, "KH")]
    public void ATimeOutEndsTheDragAndShowsTheServersMove(RummyGameState state, string held)
    {
        Reach(state);
        Hold(held, over: state == PlayerTurnDiscard ? "felt" : "hand");
        world.RunUntil(() => Table.State != state, gameSeconds: 120);
        Host.Release(Surface.PilePoint);
        if (state == PlayerPass)
        {
            WaitFor(PlayerTurnDraw);
            Assert.True(Surface.PassKnockView!.HasPlayerPassed);
        }
        Settle();
        Assert.Null(game.DifferenceFromServer());
        Assert.Empty(Surface.HandView.auxiliryHand.Children);
    }

    [Fact]
    public void AMoveThatCrossesTheServersAsksForARefresh()
    {
        Reach(PlayerTurnDiscard);
        world.Backend.Faults.Add(Fault.Silence(Target.FromClient("C4")));
        Make("double AC");
        world.RunUntil(() => GameController.Instance.IsInReconnect, gameSeconds: 120);
        world.RunUntil(() => !GameController.Instance.IsInReconnect, gameSeconds: 1);
        Assert.Null(game.DifferenceFromServer());
    }

    [Theory]
    [InlineData(PlayerPass, "tap pile", true)]
    [InlineData(PlayerTurnDraw, "tap deck", true)]
    [InlineData(PlayerPass, "tap pile", false)]
    [InlineData(PlayerTurnDraw, "tap deck", false)]
    public void AFullHandTakesNoFurtherCardButIsBroughtUpToDate(RummyGameState state, string gesture, bool isAnsweredTwice)
    {
        Reach(state);
        var hand = Surface.HandView;
        if (isAnsweredTwice)
            world.Faults.Add(Fault.Repeat(Target.ToClient("C4"), times: 1));
        else
            hand.cardPrefab.Open<GamePieceView>(hand.GetHolder()).SetCard(new("KC"), changeName: true, showFace: true);
        Make(gesture);
        world.RunUntil(() => GameController.Instance.IsInReconnect, gameSeconds: 2);
        world.RunUntil(() => !GameController.Instance.IsInReconnect, gameSeconds: 2);
        Settle();
        Assert.Null(game.DifferenceFromServer());
        Assert.Equal(isAnsweredTwice ? PlayerTurnDiscard : state, Table.State);
    }

    [Theory]
    [InlineData(PlayerPass, "pile", "felt", PlayerPass)]
    [InlineData(PlayerTurnDraw, "deck", "felt", PlayerTurnDiscard)]
    [InlineData(PlayerTurnDraw, "deck", "hand", PlayerTurnDiscard)]
    [InlineData(PlayerTurnDiscard, "KH", "pile", PlayerTurnDiscard)]
    [InlineData(PlayerTurnDraw, "deck", "pile", PlayerTurnDiscard, true)]
    [InlineData(PlayerTurnDiscard, "KH", "pile", PlayerTurnDiscard, true)]
    public void APopupOrAnotherWindowEndsADragAndOnlyACardOfTheDeckIsKept(RummyGameState state, string held, string over, RummyGameState after, bool isOtherWindow = false)
    {
        Reach(state);
        Hold(held, over);
        if (isOtherWindow)
            Host.Input.FocusLost();
        else
            PopupManager.Instance.ShowMessagePopup("Hello", AddMode.ShowAndRemove);
        Host.Release(PointAt(over));
        Settle();
        Assert.Equal(after, Table.State);
        Assert.Null(game.DifferenceFromServer());
    }

    [Fact]
    public void ADragSurvivesASecondButtonAndAResizeAndTheTableARefresh()
    {
        Reach(PlayerTurnDiscard);
        var order = Hand;
        Hold("KH", over: "felt");
        Host.Input.PointerPressed(Surface.DeckPoint, PointerButton.Second);
        Host.Input.PointerReleased(Surface.DeckPoint, PointerButton.Second);
        Host.SetSize(1024, 768);
        Host.MoveTo(Surface.PilePoint);
        Assert.True(Surface.draggedCard!.Node.CanvasBounds.Contains(Surface.PilePoint.X, Surface.PilePoint.Y));

        Host.MoveTo(Surface.PointOf(new(order[^2..])) + new Vector2(120, 0));
        order = order.Replace("KH", "") + "KH";
        TableView.Instance!.RefreshViews(new(game.MatchOnServer()!.Hand));
        Host.Release(Surface.PilePoint);
        Settle();
        Assert.Equal(order, Hand);

        Make("drag KH pile");
        Settle();
        Assert.Equal("0SKH", game.MatchOnServer()!.Pile);
    }

    [Fact]
    public void TheOpponentsDrawAndDiscardInOneMoveHoldTheQueueAndThePileUntilTheyAreShown()
    {
        SitDown(PreparedDeal.Named("draw-discard"), TestTables.Regular);
        Make("tap action");
        world.RunUntil(() => Table.State == PlayerTurnDraw);
        world.Run(2.1);
        Assert.Equal((true, "8H"), (IsQueueHeld, $"{Surface.PileView.GetTopCard()!.CardModel}"));
        Make("tap pile");
        Assert.Equal(PlayerTurnDraw, Table.State);
        world.Run(1);
        Assert.Equal((false, PlayerTurnDiscard), (IsQueueHeld, Table.State));
        Assert.EndsWith("8H", Hand);
    }

    [Fact]
    public void ACardThatIsThrownBeforeTheOpponentsHasLandedLiesOnTopOfIt()
    {
        SitDown(PreparedDeal.Named("draw-discard") with { Moves = ["pass", "draw-discard", "wait"] }, TestTables.Regular);
        Make("tap action");
        world.RunUntil(() => Table.State == PlayerTurnDraw);
        Make("drag deck pile");
        WaitFor(OppoTurnDraw);
        Assert.Equal("0S8H3S", game.MatchOnServer()!.Pile);
        Assert.Null(game.DifferenceFromServer());
    }

    [Fact]
    public void ARefreshKeepsThePlayersOrderWhileACardIsOutOfTheFan()
    {
        Reach(PlayerTurnDiscard);
        var order = Hand.Replace("KH", "") + "KH";
        Hold("KH", over: "felt");
        TableView.Instance!.RefreshViews(new(game.MatchOnServer()!.Hand));
        Host.Release(Surface.PilePoint);
        Settle();
        Assert.Equal(order, Hand);
    }

    [Fact]
    public void ADealInLongStepsLosesNoCard()
    {
        Join(PreparedDeal.Named("passes"), TestTables.SingleRound);
        world.RunUntil(() => BaseTableAnimationView.Instance != null);
        for (var step = 0; step < 100 && Table.State != PlayerPass; step++)
            Host.Step(.1);
        Assert.Null(game.DifferenceFromServer());
        Assert.Equal(("Single Round", 10), (Surface.roundNumberAnimationGO.roundsText.Content, OppoHandCardsInfo.Instance!.ShownCount));
    }

    [Theory]
    [InlineData("AC2C3C", "3CAC2C", "AC2C3C")]
    [InlineData("AC2C3C", "3C9DAC", "AC3C9D")]
    [InlineData("3C8CKD", "KD4C6C", "KD4C6C")]
    [InlineData("AC2C3C4C", "4CAC3C", "AC3C4C")]
    [InlineData("AC2C3C4C", "4C9DAC", "")]
    [InlineData("AC2C", "3C2CAC", "")]
    [InlineData("ACAC2C", "2C2CAC", "AC2C2C")]
    public void ARebuiltHandKeepsWhatStillFitsOfItsOrder(string remembered, string given, string shown) =>
        Assert.Equal(shown, $"{BaseHandView.InRememberedOrder(new(given), new CardsList(remembered))}");

    [Fact]
    public void SortingReportsBackWhenNothingMoves()
    {
        Reach(PlayerPass);
        var (hand, order, reports) = (Surface.HandView, Hand, 0);
        hand.SortHand(new(order[2..] + "KC"), () => reports++, detectMeldsOnDone: true);
        hand.LockHand();
        hand.SortHand(new(order[2..] + order[..2]), () => reports++, detectMeldsOnDone: true);
        Assert.Equal((2, order), (reports, Hand));
        hand.ClearHand(rememberLastHand: false);
        hand.ArrangeHand(onHandArranged: () => reports++, detectMeldsOnDone: false);
        Assert.Equal(3, reports);
    }

    [Fact]
    public void APileThatWasSwitchedOffFollowsTheTableAgain()
    {
        Reach(PlayerTurnDraw);
        Surface.PileView.Node.Active = false;
        Surface.PileView.Node.Active = true;
        Make("drag deck pile");
        WaitFor(OppoTurnDraw);
        Assert.False(Surface.PileView.Interactable);
    }

    private static Vector2 PointAt(string place) => place switch
    {
        "deck" => Surface.DeckPoint,
        "pile" => Surface.PilePoint,
        "hand" => Surface.HandPoint,
        "felt" => Surface.FeltPoint,
        "action" => Surface.ActionPoint,
        _ => Surface.PointOf(new(place)),
    };

    private void Join(PreparedDeal deal, TableOffer offer)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().Prepare(deal);
        game = world.Join("ann");
        game.LogIn();
        SampleLesson.PutBehind(game);
        cardGames.DeckController.Instance.RequestOwnedDecks();
        Host.Log.Written += line => log.Add(line.Text);
        GinRobot.SitDown(game, game.FetchTable(offer)).Strategy = _ => null;
    }

    private void SitDown(PreparedDeal deal, TableOffer offer)
    {
        Join(deal, offer);
        WaitFor(PlayerPass);
    }

    /// <summary>Both pass the 0S, the player draws the 8H and throws it, and the opponent lets his time run.</summary>
    private void Reach(RummyGameState state)
    {
        SitDown(PreparedDeal.Named("passes") with { Moves = ["pass", "wait"] }, TestTables.Regular);
        (string Gesture, RummyGameState Next)[] way = [("tap action", PlayerTurnDraw), ("tap deck", PlayerTurnDiscard), ("double 8H", OppoTurnDraw)];
        foreach (var (gesture, next) in way.TakeWhile(_ => Table.State != state))
        {
            Make(gesture);
            WaitFor(next);
        }
    }

    private void WaitFor(RummyGameState state)
    {
        world.RunUntil(() => GameController.Instance.currentTable?.State == state, gameSeconds: 30);
        Settle();
    }

    private void Settle()
    {
        world.Run(.5);
        world.RunUntil(() => Surface.IsAtRest && !IsQueueHeld && Table.State != WaitingForAck);
    }

    private void Make(string gesture)
    {
        var words = gesture.Split(' ');
        var from = PointAt(words[1]);
        switch (words[0])
        {
            case "tap":
                Host.Click(from);
                break;
            case "double":
                Host.Click(from);
                Host.Click(from);
                break;
            default:
                // A flick is over within the time of a tap.
                Host.Drag(from, PointAt(words[2]) + new Vector2(20, 0), steps: words[0] == "flick" ? 2 : 20);
                break;
        }
    }

    private void Hold(string place, string over)
    {
        Host.Press(PointAt(place));
        Host.MoveTo(PointAt(over));
        world.Run(.3);
        Assert.NotNull(Surface.draggedCard);
    }
}
