namespace cardGames.views.popups;

/// <summary>Shows states of the piggy bank, of which the server knows nothing.</summary>
public sealed class QAAdminPanelPopup_Piggy : QAAdminPanelTab
{
    public void FakeFill_Clicked() => Admin.FakeFillPiggy();

    public void FakeBoost_Clicked() => Admin.FakeBoostPiggy();

    public void RefreshPiggy_Clicked() => Admin.RefreshPiggy();

    public void ShowPiggyUnlocked_Clicked() => Admin.ShowPiggyUnlocked();
}
