using cardGames.views;
using rummy.models;

namespace rummy.views;

/// <summary>The deck can't be changed while cards are dealt, laid open or locked.</summary>
public sealed class RummyInGameDecksButton : InGameDecksButton
{
    public override void Button_Clicked()
    {
        if (!RummyPopupManager.IsBadTableState(RummyModelManager.Instance.GetTable()) && RummyPopupManager.IsHandArrangementAllowed())
            base.Button_Clicked();
    }
}
