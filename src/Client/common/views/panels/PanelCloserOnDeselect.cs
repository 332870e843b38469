using Engine;

namespace common;

/// <summary>Closes its panel when the player presses somewhere else.</summary>
[Element]
public sealed class PanelCloserOnDeselect : Component, ISelectable, IHover, IPress
{
    private bool mouseIsOver;

    /// <summary>Without it the panel is switched off.</summary>
    public Action? CloseAction { get; set; }

    protected override void OnEnabled() => Host.Input.Select(Node);

    // A panel that goes from under the pointer doesn't hear it leave.
    protected override void OnDisabled() => mouseIsOver = false;

    void IHover.OnPointerEnter(PointerEvent e) => NoteHover(true);

    void IHover.OnPointerExit(PointerEvent e) => NoteHover(false);

    void IPress.OnPointerDown(PointerEvent e) => mouseIsOver = true;

    void ISelectable.OnDeselected()
    {
        if (mouseIsOver || !IsRunning)
            return;
        if (CloseAction != null)
            Host.Raise(CloseAction);
        else
            Node.Active = false;
    }

    // Something inside may have been selected meanwhile.
    private void NoteHover(bool isOver)
    {
        mouseIsOver = isOver;
        Host.Input.Select(Node);
    }
}
