using Engine;
using rummy.views;

namespace cardGames.ims;

/// <summary>Hands the gestures on a part of a promotional room on. Setting an action again replaces it.</summary>
public sealed class PromoRoomGestures : Component, IPress, IDrag
{
    public Action? Pressed { get; set; }

    public Action? Dragged { get; set; }

    public Action? Released { get; set; }

    void IPress.OnPointerDown(PointerEvent e) => Host.Raise(Pressed);

    void IDrag.OnBeginDrag(PointerEvent e) => StepSwipe.PassUnlessFlick(e);

    void IDrag.OnDrag(PointerEvent e) => Host.Raise(Dragged);

    void IPress.OnPointerUp(PointerEvent e) => Host.Raise(Released);
}
