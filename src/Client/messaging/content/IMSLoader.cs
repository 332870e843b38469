using Engine;

namespace common.ims.views;

/// <summary>Stands in for a message whose content is on its way.</summary>
[Element]
public sealed class IMSLoader : Component
{
    public Node m_stillLoadingText = null!;

    protected override void OnCreated() => m_stillLoadingText.Active = false;

    public void ShowStillLoadingText() => m_stillLoadingText.Active = true;

    /// <summary>A waiting popup has no close button yet, so this is the way out for a player without a back key.</summary>
    public void GiveUp() => Node.GetAbove<IMSPopup>()?.CloseButtonClicked();
}
