using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>
/// The deck's animations. Their clips carry the game: they call this view when a card has arrived, and the view then gives it to
/// the hand, ends the deal or releases the Game queue. This file has the shuffle and the deal.
/// </summary>
[Element]
public partial class ShuffleView : Component
{
    private const double ContractDealSpeed = 1.35;

    public Node shuffleObject = null!;

    /// <summary>Holds the two pieces that are dealt in each cycle.</summary>
    public Node dealObject = null!;

    public CardFlight dealtToPlayer = null!;
    public CardFlight dealtToOpponent = null!;

    /// <summary>Turns up as the opening card, and lies on the pile until the first turn begins.</summary>
    public GamePieceView dealDeckCard = null!;

    // Where flights begin and end; each is as large as a card is there.
    public Node deckPlace = null!;
    public Node pilePlace = null!;
    public Node playerPlace = null!;
    public Node opponentPlace = null!;

    /// <summary>Seconds between a card's arrival and its joining the hand.</summary>
    public float delayAfterCardDelt = 1f / 30;

    private int numOfCardsToDeal;
    private int numOfCardsDealt;
    private double originalAnimSpeed;
    private Engine.Timer? arrivedCard;

    public Animator Animator => Node.Get<Animator>()!;

    /// <summary>Runs once for each card that is dealt to the player.</summary>
    public Action? CardDealtPlayback { get; set; }

    public string CardBack => TableGraphicsLoader.Instance.CardBack;

    /// <summary>True from the first dealt card until the opening card.</summary>
    public bool InDealAnimation { get; private set; }

    private static GameController Game => GameController.Instance;

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private static BaseTableAnimationView tableAnimationsView =>
        RummyGTFactory.Instance?.GetAnimationView() ?? throw new InvalidOperationException("The shuffle view is not on a table.");

    public void PlayDealAnimation()
    {
        LoggerController.Write("PlayDealAnimation", LoggerController.Module.Game);
        Node.Active = true;
        TurnOffAllAnimations();
        if (tableAnimationsView.GetTableModel.State > RummyGameState.Deal || Game.IsInReconnect || RefreshIfHandHasCards(LoggerController.LogLevel.Error))
            return;
        SetupAnimation();
        HideDeckGraphics();
        tableAnimationsView.HandView.ResetCurrentHandSize();
        Animator.Play("shuffle");
    }

    public virtual void SetupAnimation()
    {
        ResetCardBack();
        shuffleObject.Active = true;
    }

    /// <summary>Turns all pieces of the animations face down.</summary>
    public void ResetCardBack()
    {
        foreach (var piece in Node.AllBelow<GamePieceView>())
        {
            piece.CardModel = null;
            piece.SetCard(CardBack);
        }
    }

    public void HideDeckGraphics() => tableAnimationsView.ShowDeck(false);

    /// <summary>Stops the running clip, which then makes no more calls, and hides its pieces.</summary>
    public void StopAnimation()
    {
        arrivedCard?.Cancel();
        TurnOffAllAnimations();
        HideOpeningCard();
        InDealAnimation = InOpponentDiscardAnimation = InForecedOpponentDiscardAnimation = false;
    }

    public void TurnOffAllAnimations()
    {
        LoggerController.Write("TurnOffAllAnimations");
        Animator.Cancel();
        Animator.Speed = originalAnimSpeed;
        shuffleObject.Active = drawPickupCard.Node.Active = false;
        TurnOffDealAnimationObjects();
    }

    public void TurnOffDealAnimationObjects() => dealObject.Children.Each(piece => piece.Active = false);

    /// <summary>Called when the real opening card lies on the pile.</summary>
    public void HideOpeningCard() => dealDeckCard.Node.Active = false;

    public void PlayShuffleSound() => Sounds.PlayDeckShuffle();

    public void SwitchInDealDeck()
    {
        tableAnimationsView.EnableMeldViewArea(true);
        tableAnimationsView.ShowDeck(true);
        shuffleObject.Active = false;
    }

    public void OnShuffleEnd() => DealCards();

    public void DealCards()
    {
        if (RefreshIfHandHasCards(LoggerController.LogLevel.Warning))
            return;
        numOfCardsToDeal = Game.RummyRules!.HandSize;
        numOfCardsDealt = 0;
        DealCardToEachPlayer();
        InDealAnimation = true;
    }

    public void DealCardToEachPlayer()
    {
        if (Game.GameEnded)
            return;
        var isContract = Game.currentGameType == GameType.Contract;
        if (isContract)
            Animator.Speed = ContractDealSpeed;
        if (isContract || OppoHandCardsInfo.IsWanted)
            OppoHandCardsInfo.Instance?.UpdateOppoCurrentCards(numOfCardsDealt);
        if (numOfCardsDealt < numOfCardsToDeal)
            DealNext();
        else
            OpenCard();
    }

    public void CardDealtCallback() => arrivedCard = Delay(delayAfterCardDelt, GiveArrivedCard, Clock.Real);

    public void CardsSingleDealCycleDoneCallback()
    {
        // In a long step the cycle ends before the card's delay. The last card would then find its callback gone.
        if (arrivedCard is { IsPending: true })
        {
            arrivedCard.Cancel();
            GiveArrivedCard();
        }
        DealCardToEachPlayer();
    }

    public void OpenCardSwitcharoo() => dealDeckCard.SetCard(tableAnimationsView.GetTableModel.DiscardPile[0], changeName: false, showFace: true);

    public void OnOpenCardDone()
    {
        tableAnimationsView.StartGame(dealDeckCard);
        tableAnimationsView.OnOpenCardDone(dealDeckCard, this);
        OppoHandCardsInfo.ShowIfWanted();
        InDealAnimation = false;
    }

    public void OnDealEnd()
    {
        TurnOffAllAnimations();
        LoggerController.Write("flip card done");
    }

    /// <summary>Leaves the view at rest, as a table that is rebuilt after a reconnect needs it.</summary>
    public void CleanAnimatorAfterAnimationEnded() => StopAnimation();

    protected override void OnCreated()
    {
        originalAnimSpeed = Animator.Speed;
        Node.AllBelow<GamePieceView>().Each(piece => piece.EnableRaycasting(false));
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += TurnOffAllAnimations;
        AtEnd(() => background.OnGoingToBackground -= TurnOffAllAnimations);
    }

    /// <summary>The deal begins at once with pieces that nobody has seen yet, so their backs are drawn before.</summary>
    protected override void OnStarted()
    {
        ResetCardBack();
        Node.AllBelow<Picture>().Each(picture => picture.Load());
    }

    private static bool RefreshIfHandHasCards(LoggerController.LogLevel level)
    {
        if (tableAnimationsView.HandView.NumOfCardsInHand == 0)
            return false;
        LoggerController.Write("tried to deal cards while having cards. investigate!", logLevel: level);
        Game.ReconnectForRefresh(fullRefresh: false);
        return true;
    }

    private static void Launch(Node piece, Node from, Node to)
    {
        piece.Active = true;
        piece.Get<CardFlight>()!.Route(from, to);
    }

    private void DealNext()
    {
        Sounds.PlayDealing();
        playerPlace.X = tableAnimationsView.HandView.GetTargetPositionAndRotationForIndex(numOfCardsToDeal, numOfCardsDealt).Position.X;
        Launch(dealtToPlayer.Node, deckPlace, playerPlace);
        Launch(dealtToOpponent.Node, deckPlace, opponentPlace);
        numOfCardsDealt++;
        Animator.Play("Deal");
    }

    private void OpenCard()
    {
        CardDealtPlayback = null;
        TurnOffDealAnimationObjects();
        Launch(dealDeckCard.Node, deckPlace, pilePlace);
        Animator.Play("open card");
        Sounds.PlayDealingLastCard();
        tableAnimationsView.HandView.UnlockHand();
    }

    private void GiveArrivedCard()
    {
        dealtToPlayer.Node.Active = false;
        CardDealtPlayback?.Invoke();
    }
}
