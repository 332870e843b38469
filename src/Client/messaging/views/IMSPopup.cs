using common.ims.model;
using common.models;

namespace common.ims.views;

/// <summary>A popup whose content is a template from the content host, named by an interaction zone.</summary>
public class IMSPopup : PopupBase
{
    public void InitPopup(IMSInteractionZone iZone, CommonUser? user, bool isInVariantRoom, OpenType openType) => NotBuilt.Yet();
}
