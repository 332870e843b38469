using System.Globalization;
using cardGames;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The deck: a stack whose height and counter follow the cards that are left.</summary>
public class DrawFromDeckButtonView : CardSourceView
{
    public Node deckGraphics = null!;

    /// <summary>The stack with its shadow and counter; hidden when no card is left.</summary>
    public Node maskableDeck = null!;

    public CardStack stack = null!;
    public Text deckCountText = null!;
    public Template cardPrefab = null!;

    /// <summary>Lies on top of the stack; drawn pieces start there.</summary>
    public Node topCardHolder = null!;

    /// <summary>A card back that is shown only while it shakes.</summary>
    public Picture shakenObject = null!;

    public Node DeckArea => Node;

    /// <summary>One less than the model has while a drawn card waits for the server's answer.</summary>
    public int ShownCount => stack.Count;

    public override GamePieceView? HandleClick() => Interactable ? Take(InstantiateCard(card: null, doFlip: true), Game.SendDrawCardFromDeck) : null;

    public override GamePieceView? LiftTopCard() => InstantiateCard(card: null, doFlip: false);

    /// <summary>Takes a face-down piece off the stack.</summary>
    /// <param name="card">Null for the top card that the server has named.</param>
    public GamePieceView InstantiateCard(Card? card, bool doFlip)
    {
        Sounds.PlayDrawingCardFromDeck();
        var piece = cardPrefab.Open<GamePieceView>(topCardHolder);
        piece.SetCard(card ?? table.TopDeckCard, changeName: true, showFace: false);
        if (doFlip)
            piece.TurnOver(BaseTableAnimationView.TRANSLATION_TIME);
        HandleDeck(-1);
        return piece;
    }

    /// <param name="numOfCards">As for <see cref="HandleDeck"/>.</param>
    public GamePieceView InstantiateCardForOpponent(int numOfCards)
    {
        HandleDeck(numOfCards);
        return cardPrefab.Open<GamePieceView>(topCardHolder);
    }

    /// <param name="numOfCards">The cards to show; -1 for one less than now.</param>
    public void HandleDeck(int numOfCards)
    {
        stack.Count = Math.Max(0, numOfCards == -1 ? stack.Count - 1 : numOfCards);
        deckCountText.Content = stack.Count.ToString(CultureInfo.InvariantCulture);
        maskableDeck.Active = stack.Count > 0;
        topCardHolder.Y = shakenObject.Node.Y = stack.Node.Y - stack.Height;
    }

    public void UpdateCardsInDeck(int remainingCards)
    {
        HandleDeck(remainingCards);
        if (remainingCards > 0)
            deckGraphics.Active = true;
    }

    /// <summary>Shows the stack as the model has it.</summary>
    public void AdjustDeckHeight() => UpdateCardsInDeck(table.CardsRemainingInDeck);

    public void ShowDeckGraphics(bool show)
    {
        deckGraphics.Active = show;
        if (show)
            HandleDeck(table.CardsRemainingInDeck);
    }

    public void FadeDeckGraphics(float fadeTime, bool fadeOut) => deckGraphics.FadeTo(fadeOut ? 0 : 1, fadeTime);

    public override void ShakeCard()
    {
        if (table.CardsRemainingInDeck == 0 || Shake(shakenObject.Node) is not { } shake)
            return;
        shakenObject.Node.Active = true;
        shake.WhenEnded(_ =>
        {
            shakenObject.Node.Active = false;
            shakenObject.Node.Turn = 0;
        });
    }

    public override void HandleEnterGameState(RummyGameState state)
    {
        if (state is RummyGameState.Deal or RummyGameState.PlayerPass or RummyGameState.OppoPass)
            HandleDeck(table.CardsRemainingInDeck);
        else if (state == RummyGameState.PlayerTurnDraw)
            Interactable = true;
    }

    public override void HandleExitGameState(RummyGameState state)
    {
        if (state == RummyGameState.PlayerTurnDraw)
            Interactable = false;
    }

    /// <summary>Catches up with the table after a reconnect.</summary>
    public void Refresh()
    {
        StartListeningToTableEvents();
        LoggerController.Write("Draw button reconnect with state: " + table.State);
        Interactable = false;
        HandleEnterGameState(table.State);
        AdjustDeckHeight();
    }

    /// <summary>Shows the back of the installed deck.</summary>
    public void UpdateCardBack() => shakenObject.Art = stack.Back = TableGraphicsLoader.Instance.CardBack;

    protected override void Subscribe(RummyTable model) => model.OnCardDrawnFromDeck += UpdateCardsInDeck;

    protected override void Unsubscribe(RummyTable model) => model.OnCardDrawnFromDeck -= UpdateCardsInDeck;

    protected override void OnCreated()
    {
        UpdateCardBack();
        var decks = DeckController.Instance;
        decks.OnDeckChanged += UpdateCardBack;
        AtEnd(() => decks.OnDeckChanged -= UpdateCardBack);
    }
}
