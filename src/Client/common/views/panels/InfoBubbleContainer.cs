using common.utils;
using Engine;

namespace common;

/// <summary>An info button whose explanation opens towards the middle of the screen.</summary>
[Element]
public sealed class InfoBubbleContainer : Component
{
    public enum Placement { RightUp = 0, RightDown = 1, LeftUp = 2, LeftDown = 3, None = 4 }

    private bool m_isActive;

    /// <summary>One for each placement, in that order.</summary>
    public InfoBubble[] InfoBubbles = null!;

    /// <summary>Takes the next press, wherever it goes, and closes the explanation.</summary>
    public Node m_blackingOut = null!;

    public void SetData(string description)
    {
        Hide();
        InfoBubbles.Each(bubble => bubble.SetData(description));
    }

    public void SetPlacement(Placement placement)
    {
        Hide();
        if (placement == Placement.None)
            return;
        InfoBubbles[(int)placement].Node.Active = true;
        m_isActive = true;
    }

    public void Hide()
    {
        m_isActive = false;
        InfoBubbles.Each(bubble => bubble.Node.Active = false);
        m_blackingOut.Active = false;
    }

    public void Button_clicked()
    {
        if (m_isActive)
        {
            Hide();
            return;
        }
        var fromMiddle = Node.CanvasPosition - Host.Root.Size / 2;
        SetPlacement((fromMiddle.X < 0, fromMiddle.Y > 0) switch
        {
            (true, true) => Placement.RightUp,
            (false, true) => Placement.LeftUp,
            (true, false) => Placement.RightDown,
            (false, false) => Placement.LeftDown,
        });
        m_blackingOut.Active = true;
    }

    protected override void OnCreated() => this.CloseWithBackKey(() => m_isActive, Hide);
}
