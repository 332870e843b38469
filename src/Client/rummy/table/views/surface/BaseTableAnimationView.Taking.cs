using common;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

// How the player takes the top piece of deck or pile, and what he hears if he can't.
public abstract partial class BaseTableAnimationView
{
    protected const float LongHintTime = 2.5f;

    /// <summary>Tells the player in a line why his move can't be made.</summary>
    public static void Hint(string text, CardSourceView? shaken = null)
    {
        ToastManager.Instance.ShowOneLinerToast(text, Game.currentGameType == GameType.Gin ? ToastManager.SHOW_TIME : LongHintTime);
        shaken?.ShakeCard();
    }

    /// <summary>True in the phases in which the source gives a piece. In the others it says why not, if there is something to say.</summary>
    protected bool IsTimeToTake(CardSourceView source)
    {
        switch (table.State)
        {
            case RummyGameState.PlayerTurnDraw or RummyGameState.PlayerPass when HandView.NumOfCardsInHand > HandView.BaseHandSize:
                LoggerController.Warning("a card is to be taken into a full hand: the table is out of step with the server");
                Game.ReconnectForRefresh(fullRefresh: false);
                return false;
            case RummyGameState.PlayerTurnDraw:
            case RummyGameState.PlayerPass when source == PileView:
                return true;
            case RummyGameState.PlayerPass:
                Hint(ErrorsConsts.PickupOrPass, source);
                break;
            case RummyGameState.PlayerTurnDiscard:
                RefuseSecondPiece(source);
                break;
            case var _ when table.IsOpponentTurn:
                Hint(ErrorsConsts.AlmostYourTurn, source);
                break;
        }
        return false;
    }

    /// <summary>The opponent's move has been shown, and the source gives a piece.</summary>
    protected abstract bool IsOpen(CardSourceView source);

    /// <summary>Tells the player that he has taken a piece already.</summary>
    protected abstract void RefuseSecondPiece(CardSourceView source);

    /// <summary>Says why the rules keep the top piece from the player, if they do.</summary>
    protected virtual bool RefusesTopPiece(CardSourceView source) => false;

    protected CardSourceView? SourceOf(TablePress press) => press.Area switch
    {
        DragArea.Deck => DeckView,
        DragArea.Pile => PileView,
        _ => null,
    };

    /// <summary>True if the player may take the top piece now. Otherwise he is told why not.</summary>
    protected bool MayTake(CardSourceView source)
    {
        if (!IsTimeToTake(source))
            return false;
        if (IsOpen(source))
            return !RefusesTopPiece(source);
        Hint(ErrorsConsts.AlmostYourTurn);
        return false;
    }

    /// <summary>Flies the top piece to the hand. The move is sent when it is there.</summary>
    /// <returns>Null if the player may not take it.</returns>
    protected GamePieceView? TakeByClick(CardSourceView source)
    {
        if (!MayTake(source))
            return null;
        if (source == DeckView)
            RememberTopDeckCard();
        transition = source == DeckView ? Transition.FromDeckToHand : Transition.FromPileToHand;
        return source.HandleClick();
    }

    /// <summary>Lifts the top piece to the pointer.</summary>
    /// <inheritdoc cref="TakeByClick"/>
    protected GamePieceView? TakeByDrag(CardSourceView source, PointerEvent e)
    {
        if (!MayTake(source))
            return null;
        draggedCard = source.LiftTopCard();
        AttachCardToPointer(e, flip: source == DeckView);
        if (source == DeckView)
            RememberTopDeckCard();
        else
            Sounds.PlayPickUpCardFromPile();
        return draggedCard;
    }
}
