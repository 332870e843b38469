using Engine;

namespace common;

/// <summary>A popup as large as the screen: it is there at once, and a tap anywhere closes it.</summary>
public abstract class OverlayPopupBase : PopupBase, IClick
{
    public bool clickToClose = true;

    public Action? OnShow { get; set; }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        Host.Raise(OnShow);
    }

    public override void PlayOpenAnimation() => UpdatePopupAlpha(1);

    public override bool IsOverlayPopup() => true;

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (clickToClose)
            ButtonClicked();
    }

    public virtual void ButtonClicked() => Leave();
}
