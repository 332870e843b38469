using common;
using Engine;

namespace rummy.views;

/// <summary>Darkens the lobby except for one button of the footer, and says what that button is for.</summary>
public abstract class FooterButtonOverlay : OverlayBase
{
    public Node m_tooltip = null!;
    public Node m_mask = null!;

    public void CloseOverlay() => OverlaysManager.Instance.HideOverlay(this);

    public override void OnBackButtonClicked() => CloseOverlay();

    protected abstract Node TargetIn(LobbyFooterView footer);

    // The layer places such an overlay without showing it, so it listens for the back key by itself.
    protected override void OnEnabled() => AndroidBackButtonListener.Instance.BackButtonClicked += OnBackButtonClicked;

    protected override void OnLateUpdate()
    {
        if (LobbyFooterView.Instance is not { } footer)
            return;
        var button = TargetIn(footer);
        var middle = button.ToCanvas(button.Size / 2);
        m_mask.CanvasPosition = middle;
        m_tooltip.CanvasPosition = m_tooltip.CanvasPosition with { X = middle.X };
    }
}
