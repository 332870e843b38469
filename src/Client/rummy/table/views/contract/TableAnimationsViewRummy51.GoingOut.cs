using common;
using rummy.models;

namespace rummy.views;

// The end of a round: going out, the hunt and the last card.
public partial class TableAnimationsViewRummy51
{
    /// <summary>The player's whole hand is being laid down in one turn. Pointer input is ignored.</summary>
    public bool isHuntWorking { get; protected set; }

    /// <summary>The player's remaining melds are being laid down. Pointer input is ignored.</summary>
    public bool isGoingOutWorking { get; protected set; }

    /// <summary>The player held a full hand after the last draw.</summary>
    public bool canPlayerHunt { get; private set; }

    /// <inheritdoc cref="canPlayerHunt"/>
    public bool canOppoHunt { get; private set; }

    protected bool isLastCardAnimDone { get; set; }

    /// <summary>Sets the flags, and never clears one.</summary>
    public void SetHuntParameter(bool isPlayerHaveFullHand, bool isOppoHaveFullHand)
    {
        canPlayerHunt |= isPlayerHaveFullHand;
        canOppoHunt |= isOppoHaveFullHand;
    }

    public override void ResetHuntParameters() => canPlayerHunt = canOppoHunt = false;

    public void CheckShowHuntGoingOut(int currentCardsInHand, int unMeldedCards) => NotBuilt.Yet();

    public void Hunt() => NotBuilt.Yet();

    /// <param name="lastCard">The opponent's last card; null if the player has gone out.</param>
    public void PlayLastCardAnimation(string? lastCard, bool playHuntFromCenter) => NotBuilt.Yet();

    protected virtual bool IsPlayGoingOut() => NotBuilt.YetReturns(true);

    protected virtual bool IsUnMeldedCardsCorrect(int unMeldedCards) => NotBuilt.YetReturns(false);

    /// <returns>The seconds that it takes.</returns>
    protected virtual float PlayHuntMeldsAnimation(List<string> meldIds, List<Meld> melds, Dictionary<string, GamePieceView> pieces) => NotBuilt.YetReturns(0f);

    protected virtual void SetupLastCard(GamePieceView lastCard, float tweenTime) => NotBuilt.Yet();

    /// <summary>Only tiles go out in another order than that of the hand.</summary>
    protected virtual void ReorderMelds(List<List<GamePieceView>> allMelds) { }
}
