using cardGames.views;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The deck can't be changed while cards are dealt, laid open or locked.</summary>
public sealed class RummyInGameDecksButton : InGameDecksButton
{
    public Button decksButton = null!;

    private static bool IsBadState => RummyPopupManager.IsBadTableState(Singles.Find<RummyModelManager>()?.GetTable());

    public override void Button_Clicked() => RummyPopupManager.WhenHandIsFree(() =>
    {
        if (!IsBadState && RummyPopupManager.IsHandArrangementAllowed())
            base.Button_Clicked();
    });

    /// <summary>A button that would do nothing must not look as if it could be used. The hand is locked too briefly to show that.</summary>
    protected override void OnUpdate() => decksButton.Reacts = !IsBadState;
}
