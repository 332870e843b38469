using cardGames.controllers;
using Engine;

namespace cardGames.views.popups;

/// <summary>Changes how far the player is in the timed event that runs. Without one its buttons only close the panel.</summary>
public sealed class QAAdminPanelPopup_Topical : QAAdminPanelTab
{
    public TextField m_itemQuantity = null!;
    public TextField balanceAmount = null!;

    public void Button_PurgeClicked()
    {
        Close();
        Admin.PurgeUserTopical();
    }

    public void Button_ResetBalancePressed()
    {
        Close();
        Admin.ResetBalanceTopical();
    }

    public void Button_GetTopicalItemPressed() => CloseAnd(m_itemQuantity, quantity =>
    {
        if (QAAdminPanelController.RunningEvent is { } id)
            Admin.GetTopicalItem(id, quantity);
    });

    public void GetTopicalFTUE()
    {
        Close();
        if (QAAdminPanelController.RunningEvent is { } id)
            Admin.ResetTopicalFTUE(id);
    }

    /// <summary>The caret turns red over what is no whole number.</summary>
    public void UpdateTopicalBalance()
    {
        var isNumber = int.TryParse(balanceAmount.Text, out _);
        balanceAmount.Entry.CaretColor = isNumber ? new(1, 1, 1) : new(1, 0, 0);
        CloseAnd(balanceAmount, Admin.UpdateProgressBarBalance);
    }
}
