using common.utils;
using Engine;

namespace common;

/// <summary>An explanation that stays until the next press or the back key. Beside it, that press does what it always does.</summary>
[Element]
public class TapAwayNote : Component, IPress
{
    private double openedBy;
    private double? closedBy;

    /// <summary>The second press of a double click changes nothing.</summary>
    private bool IsSecondPress => Host.Input.Pointer.ClickCount > 1;

    /// <summary>A press on the note's own button closes it, and the click that follows doesn't open it again.</summary>
    public void Open()
    {
        if (IsSecondPress)
            return;
        openedBy = Host.Input.Pointer.PressTime;
        Node.Active = !Node.Active && openedBy != closedBy;
    }

    public void Hide() => Node.Active = false;

    protected override void OnCreated() => this.CloseWithBackKey(() => Node.Active, Hide);

    protected override void OnUpdate()
    {
        if (IsSecondPress || Host.Input.Pointer.PressTime <= openedBy)
            return;
        closedBy = Host.Input.Pointer.PressTime;
        Hide();
    }
}
