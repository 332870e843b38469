/*
 * Forwards the press and drag callbacks of this node, with the same event object, to OtherScript
 * through Tell, which looks the receiver up anew at each call.
 */
using Engine;

namespace common;

/// <summary>Lets a component somewhere else have the presses and drags of this node.</summary>
[Element]
public sealed class PassEventsToOtherScript : Component, IPress, IDrag
{
    public Component? OtherScript { get; set; }

    void IPress.OnPointerDown(PointerEvent e) => Tell<IPress>(nameof(IPress.OnPointerDown))?.OnPointerDown(e);

    void IPress.OnPointerUp(PointerEvent e) => Tell<IPress>(nameof(IPress.OnPointerUp))?.OnPointerUp(e);

    void IDrag.OnBeginDrag(PointerEvent e) => Tell<IDrag>(nameof(IDrag.OnBeginDrag))?.OnBeginDrag(e);

    void IDrag.OnDrag(PointerEvent e) => Tell<IDrag>(nameof(IDrag.OnDrag))?.OnDrag(e);

    void IDrag.OnEndDrag(PointerEvent e) => Tell<IDrag>(nameof(IDrag.OnEndDrag))?.OnEndDrag(e);

    private T? Tell<T>(string what) where T : class
    {
        LoggerController.Write("PassEventsToOtherScript - " + what);
        // A target that isn't alive or lacks the interface gives null, so the caller drops the
        // event, though it is already logged.
        return OtherScript.IsAlive() ? OtherScript as T : null;
    }
}
