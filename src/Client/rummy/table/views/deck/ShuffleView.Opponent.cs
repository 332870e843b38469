using cardGames.models;
using common;
using Engine;

namespace rummy.views;

// The opponent's moves. Nothing plays during a reconnect, whose rebuild shows their result.
public partial class ShuffleView
{
    private const string DiscardClip = "Op_Discard";

    /// <summary>The piece that travels in the opponent's moves.</summary>
    public GamePieceView drawPickupCard = null!;

    private bool isCatchingUp;

    public bool InOpponentDiscardAnimation { get; private set; }

    /// <summary>The opponent has taken and discarded in one move, which is still being shown.</summary>
    public bool InForecedOpponentDiscardAnimation { get; private set; }

    /// <summary>The opponent's card flies to the pile, or has just landed there. The player sees what he will be able to take.</summary>
    public bool IsDiscardInSight => InOpponentDiscardAnimation || (InForecedOpponentDiscardAnimation && Animator.State == DiscardClip);

    /// <summary>False while a command holds the queue for longer than the clip that is ending, and will release it itself.</summary>
    public bool ClipReleasesQueue => !InForecedOpponentDiscardAnimation && !isCatchingUp;

    public void OpponentDrawCard() => PlayOpponentTaking("Op_Draw", face: null, deckPlace);

    public void OpponentPickupCard(Card topPileCard) => PlayOpponentTaking("Op_Pickup", topPileCard, pilePlace);

    public void OpponentDiscard(Card discardedCard)
    {
        if (PlayOpponentMove(DiscardClip, discardedCard, opponentPlace, pilePlace) == null)
            return;
        InOpponentDiscardAnimation = true;
        OppoHandCardsInfo.Instance?.ShowDiscarding();
    }

    public void OpponentKnock(bool isGin, Card card)
    {
        FinishOpponentMove();
        ResetCardBack();
        tableAnimationsView.AnimOppoKnockGin(knock: !isGin, card);
    }

    /// <summary>Brings a move that is still being shown to its end, so that the next one finds its card on the pile.</summary>
    public void FinishOpponentMove()
    {
        if (!drawPickupCard.Node.Active)
            return;
        isCatchingUp = true;
        Animator.Finish();
        isCatchingUp = false;
    }

    public void DoSwitcharoo() => drawPickupCard.SetCard(tableAnimationsView.opponentCard, changeName: false, showFace: true);

    public void OnOpponentDiscard()
    {
        // The release may start the next move inside the call, so this one is put away first.
        drawPickupCard.Node.Active = false;
        InOpponentDiscardAnimation = false;
        Sounds.PlayPlayerPlacingCardOnTable();
        tableAnimationsView.PutRealCardInDiscardPile(drawPickupCard, handlePassOwnership: false);
    }

    public void OnOpponentAnimationDone()
    {
        drawPickupCard.Node.Active = false;
        if (ClipReleasesQueue)
            tableAnimationsView.ReleaseGameQueue();
    }

    public void ResetDiscardAnimationFlag() => InOpponentDiscardAnimation = false;

    /// <summary>While it is set, the player can't take from the pile.</summary>
    public void ForceOpponentAnimationFlag(bool inAnim)
    {
        InForecedOpponentDiscardAnimation = inAnim;
        LoggerController.Write("ForceOpponentAnimationFlag = " + inAnim);
    }

    private void PlayOpponentTaking(string clip, Card? face, Node from)
    {
        if (PlayOpponentMove(clip, face, from, opponentPlace) is { } flight)
            OppoHandCardsInfo.Instance?.ShowTaking(flight);
    }

    private Playback? PlayOpponentMove(string clip, Card? face, Node from, Node to)
    {
        if (Game.IsInReconnect)
            return null;
        FinishOpponentMove();
        ResetCardBack();
        if (face != null)
            drawPickupCard.SetCard(face, changeName: false, showFace: true);
        Launch(drawPickupCard.Node, from, to);
        return Animator.Play(clip);
    }
}
