using cardGames.models;
using Engine;

namespace rummy.views;

/// <summary>The player's hand at a Gin table.</summary>
public sealed class HandView : BaseHandView
{
    public static HandView? Instance => Singles.Find<HandView>();

    public override void SetDefaultHandSize()
    {
        CurrNumOfCardsInHand = BaseHandSize = Rules.DefaultHandSize;
        SetDefaultPositionsAndRotations(BaseHandSize);
        SetDefaultPositionsAndRotations(BaseHandSize + 1);
    }

    public void DeleteCard(Card card) => GetCardViewFromCard(card).Node.DestroyNow();

    protected override void OnCreated()
    {
        Singles.Newest(this);
        Enabled = false;
        if (Game.RummyRules != null)
            SetDefaultHandSize();
    }

    // Late, because the dragged piece is placed by pointer events and by a tween.
    protected override void OnLateUpdate() => FollowFan();
}
