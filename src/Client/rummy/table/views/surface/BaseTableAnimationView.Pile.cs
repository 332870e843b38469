using System.Numerics;
using cardGames.models;
using common;
using common.comm;
using Engine;

namespace rummy.views;

// The pieces on the discard pile, and the opponent's moves.
public abstract partial class BaseTableAnimationView
{
    public const float DISCARD_PILE_MAX_ROT = 10;
    public const float CARD_THICKNESS = .2f;

    /// <summary>The opponent's cards land straighter than the player's.</summary>
    private const float OpponentRotationShare = 2f / 3;

    /// <summary>The card that the opponent has discarded last.</summary>
    public Card? opponentCard { get; private set; }

    public void ShowDeck(bool show) => DeckView.ShowDeckGraphics(show);

    public Card GetCardFromModel(int index) => Game.GetClientPlayer().GetCard(index);

    /// <param name="pos">The piece's index in the pile; -1 for the top, by the model's count or that on screen.</param>
    public virtual Vector3 GetDiscardPileHeight(bool fromModel, int pos)
    {
        if (pos < 0)
            pos = fromModel ? table.DiscardPile.Count - 1 : PileView.GetNumOfCards() + 1;
        return new(0, 0, CARD_THICKNESS * pos);
    }

    /// <summary>Fills the empty pile, the last card on top.</summary>
    public virtual void SetDiscardPile(CardsList discard_pile) => discard_pile.Each((card, pos) =>
    {
        var piece = NewPiece(card, PileView.GetCardsHolder());
        piece.EnableRaycasting(false);
        SetDiscardCardPosition(piece, GetDiscardPileHeight(fromModel: false, pos));
    });

    public virtual void SetDiscardCardPosition(GamePieceView gamePieceView, Vector3 pileHeightBeforeDiscarding)
    {
        gamePieceView.PlaceAt(pileHeightBeforeDiscarding);
        gamePieceView.RotateCard(GetDiscardedRotation());
    }

    /// <summary>Puts a new piece with the given one's card on the pile, as high as the model's top card.</summary>
    public virtual GamePieceView ShowDiscardedCard(GamePieceView card, out Vector3 rotation)
    {
        var piece = NewPiece(card.CardModel, PileView.GetCardsHolder());
        piece.EnableRaycasting(false);
        piece.PlaceAt(GetDiscardPileHeight(fromModel: true, -1));
        // While the opponent's two moves are shown, the player may already have thrown the deck's next card, which belongs on top.
        piece.Node.MoveTo(index: table.DiscardPile.Count - 1);
        rotation = Vector3.Zero;
        return piece;
    }

    /// <summary>Called when a clip has brought its own piece to the pile: a real one takes its place.</summary>
    /// <param name="handlePassOwnership">It is the opening card, and the first turn begins.</param>
    public virtual void PutRealCardInDiscardPile(GamePieceView card, bool handlePassOwnership)
    {
        var piece = ShowDiscardedCard(card, out var rotation);
        piece.RotateCard(rotation);
        if (handlePassOwnership)
        {
            Game.HandlePassOwnershipAndStartGame();
            return;
        }
        piece.TiltTo(GetDiscardedRotation() * OpponentRotationShare, QUICK_TRANSFORM_TIME, Ease.Out);
        if (ShuffleView?.ClipReleasesQueue != false)
            ReleaseGameQueue();
    }

    public GamePieceView? GetTopCardFromPile()
    {
        var top = PileView.LiftTopCard();
        if (top == null)
            LoggerController.Warning("tried to pick up card from empty pile, could happen in slow reconnect");
        return top;
    }

    public void OpponentDrawCard()
    {
        AnimateOpponentDrawCard();
        Sounds.PlayDrawingCardFromDeck();
    }

    /// <summary>Keeps deck and pile closed between the opponent's draw and a discard that has come in the same message.</summary>
    public virtual void ForceOpponentAnimationFlag(bool isOn) => ShuffleView?.ForceOpponentAnimationFlag(isOn);

    public virtual void AnimateOpponentDrawCard() => ShuffleView?.OpponentDrawCard();

    /// <summary>Called while the card is still on the model's pile.</summary>
    public virtual void OpponentPicksUpCard()
    {
        // After a lost or repeated message; the failed move brings the table anew.
        var taken = table.DiscardPile.LastOrDefault() ?? throw new InvalidOperationException("The opponent has picked up a card, but the discard pile is empty.");
        // The player's own flight may still be bringing this card, and must report its landing.
        if (CardInTransit != null && CardInTransit == PileView.GetTopCard())
            currSequence?.Finish();
        ShuffleView?.OpponentPickupCard(taken);
        Sounds.PlayPickUpCardFromPile();
        GetTopCardFromPile()?.Node.DestroyNow();
    }

    /// <param name="releaseQueue">Always true. The end of the flight releases the queue.</param>
    public virtual void OpponentThrowCard(Card card, bool releaseQueue)
    {
        opponentCard = card;
        ShuffleView?.OpponentDiscard(card);
    }

    /// <summary>Reads card codes, whose suits may be in lower case.</summary>
    protected static CardsList CreateCardsFromString(string cards) => cards.Length % 2 == 0
        ? new(cards.Chunk(2).Select(code => new Card($"{code[0]}{char.ToUpperInvariant(code[1])}")))
        : throw new FormatException("cardStrs string does not consists of pairs of chars");

    protected Vector3 GetDiscardedRotation() => new(0, 0, (Host.Random.NextSingle() * 2 - 1) * DISCARD_PILE_MAX_ROT);

    /// <summary>Makes a face-up piece for each card.</summary>
    protected List<GamePieceView> GetCardsView(CardsList cards, Node? parent) => cards.ConvertAll(card => NewPiece(card, parent ?? Node));

    private GamePieceView NewPiece(Card? card, Node parent)
    {
        var piece = cardPrefab.Open<GamePieceView>(parent);
        piece.SetCard(card, changeName: true, showFace: true);
        return piece;
    }
}
