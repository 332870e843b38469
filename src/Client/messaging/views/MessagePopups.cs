/*
 * Declares popups that add little to their base classes: loading, showing and closing run through
 * IMSPopup and PopupBase.
 */
using common.ims.model;
using common.models;

namespace common.ims.views;

public class IMSOpenCashierPopup : IMSPopup
{
    public Cashier? m_cashier { get; set; }
}

public class IMSInterstitialPopup : PopupBase
{
    public IMSInteractionZone? iZone { get; set; }
}

public class IMSTemplatePopup : PopupBase
{
    public virtual void InitPopup(IMSInteractionZone iZone) => NotBuilt.Yet();
}
