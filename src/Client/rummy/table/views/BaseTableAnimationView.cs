using cardGames.models;
using common;
using Engine;

namespace rummy.views;

/// <summary>The controller of a table's play surface.</summary>
[Element]
public abstract class BaseTableAnimationView : Component
{
    public void OpponentDrawCard() => NotBuilt.Yet();

    public virtual void OpponentPicksUpCard() => NotBuilt.Yet();

    public virtual void OpponentThrowCard(Card card, bool releaseQueue) => NotBuilt.Yet();

    public void UpdateOppoCurrentCardsInfo(int cardsCount) => NotBuilt.Yet();

    public virtual void ResetHuntParameters() => NotBuilt.Yet();

    public void SetKnockAnimationShouldBeOver() => NotBuilt.Yet();

    public virtual void RematchRefresh(bool isGin) => NotBuilt.Yet();

    public void HideLoserHandCards() => NotBuilt.Yet();

    public void ShowPassTutorial() => NotBuilt.Yet();

    public void ResetMeldArea() => NotBuilt.Yet();

    public void HideAndDestroyToRefresh(bool hideAndDestroyEverything) => NotBuilt.Yet();

    public void HandleReconnect(CardsList cards, CardsList discardPile, Action? callback) => NotBuilt.Yet();

    public void ReleaseGameQueue(float delay) => NotBuilt.Yet();

    public void BetweenRoundsReconnect() => NotBuilt.Yet();

    public void HandleEndRoundReconnect() => NotBuilt.Yet();
}
