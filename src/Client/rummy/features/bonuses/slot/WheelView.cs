using Engine;

namespace rummy.views;

/// <summary>One wheel of the daily slot machine: three symbols while it stands, and a blurred strip while it turns.</summary>
[Element]
public sealed class WheelView : Component
{
    private const float Overshoot = 60;

    /// <summary>Top, middle and bottom.</summary>
    public Picture[] m_icons = null!;

    public Node m_carrier = null!;

    /// <summary>Runs while its switch "play" is on.</summary>
    public Animator m_strip = null!;

    public void SetWheel(string top, string middle, string bottom)
    {
        foreach (var (icon, art) in m_icons.Zip([top, middle, bottom]))
            icon.Art = art;
    }

    public void Turn() => SetTurning(true);

    /// <summary>The symbols run a little too far and spring back.</summary>
    public void Stop()
    {
        SetTurning(false);
        m_carrier.Sequence(stop => stop
            .Append(m_carrier.MoveYTo(Overshoot, .15, Ease.Circ.Out))
            .Append(m_carrier.MoveYTo(0, .225, Ease.Back.Out)));
    }

    private void SetTurning(bool turns)
    {
        m_carrier.Active = !turns;
        m_strip.Node.Active = turns;
        m_strip.SetSwitch("play", turns);
    }
}
