using common.utils;
using Engine;

namespace rummy.views;

/// <summary>What a locked tile shows: a dark ground, a shade with the padlock over its cards, and the reason.</summary>
[Element]
public sealed class MatchLockView : Component
{
    public Node ground = null!;
    public Text lock_Text = null!;
    public Text m_ribbonText = null!;
    public Node price = null!;
    public Text bet_value_Text = null!;

    /// <summary>How far the price moves down to make room for the long text of the balance cap.</summary>
    public float capShift;

    /// <summary>Puts the ground below the tile's cards and the rest right above them.</summary>
    public void LieAround(Node window)
    {
        window.Parent!.Attach(ground, window.Index);
        Node.MoveTo(window.Index + 1);
    }

    public void SetShown(bool shown) => Node.Active = ground.Active = shown;

    public void ShowLevel(string text, int buyIn) => Show(lock_Text, text, buyIn);

    public void ShowBalanceCap(string text, int buyIn) => Show(m_ribbonText, text, buyIn);

    private void Show(Text label, string text, int buyIn)
    {
        label.Content = text;
        lock_Text.Node.Active = label == lock_Text;
        m_ribbonText.Node.Active = label == m_ribbonText;
        price.Y = label == m_ribbonText ? capShift : 0;
        bet_value_Text.Content = "<sprite=0> " + FormatUtils.FormatBuyIn(buyIn);
    }
}
