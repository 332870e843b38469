using Engine;

namespace rummy.views;

/// <summary>Lets a flick begin in the room between the tiles too.</summary>
[Element]
public sealed class WorldsHolder : Component, IPress, IDrag
{
    void IPress.OnPointerDown(PointerEvent e) => StepSwipe.Instance?.StartSwipe();

    void IDrag.OnBeginDrag(PointerEvent e) => StepSwipe.PassUnlessFlick(e);

    void IDrag.OnDrag(PointerEvent e) => StepSwipe.Instance?.OnFingerDrag(null);

    void IPress.OnPointerUp(PointerEvent e) => StepSwipe.Instance?.EndSwipe(dont_drag: false);
}
