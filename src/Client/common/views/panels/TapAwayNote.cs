using common.utils;
using Engine;

namespace common;

/// <summary>An explanation that stays until the next click or the back key. A touch area larger than the window, inside it, takes the clicks beside it.</summary>
[Element]
public class TapAwayNote : Component, IPress, IClick
{
    public void Open() => Node.Active = true;

    public void Hide() => Node.Active = false;

    protected override void OnCreated() => this.CloseWithBackKey(() => Node.Active, Hide);

    void IClick.OnPointerClick(PointerEvent e) => Hide();
}
