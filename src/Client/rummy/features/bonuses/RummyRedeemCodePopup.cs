using cardGames.views.popups;
using common;
using common.models;
using Engine;

namespace rummy.views.popups;

public sealed class RummyRedeemCodePopup : RedeemCodePopup
{
    /// <summary>Lies behind an error.</summary>
    public Node m_errorPlate = null!;

    public override void OnTextChanged(string value)
    {
        base.OnTextChanged(value);
        if (m_code_text.Text == "")
            return;
        m_status_text.Content = "";
        m_errorPlate.Active = false;
    }

    protected override void ErrorStatusText(string text)
    {
        base.ErrorStatusText($"<color=#FD1212>{text}</color>");
        m_errorPlate.Active = true;
    }

    /// <summary>The status line says that the code is being checked, so the button keeps its text.</summary>
    protected override void ShowRedeemButtonText(bool show) => base.ShowRedeemButtonText(true);

    protected override void OpenBonusCollectPopup(BonusAwarded? award) =>
        RummyPopupManager.Instance.ShowRummyRedeemCodeBonusPopup(Bonus.BonusTypes.GeneralBonus, AddMode.ShowAndKeep, close_delegate: null, award);
}
