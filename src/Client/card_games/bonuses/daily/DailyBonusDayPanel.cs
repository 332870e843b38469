using Engine;

namespace cardGames.views.screens;

/// <summary>One day in the row of the daily bonus.</summary>
[Element]
public sealed class DailyBonusDayPanel : Component
{
    private const double MarkSeconds = .5;

    public Node? m_bg_glow;
    public Node? m_selected;
    public Node? m_unselected;

    /// <summary>The amount on each of the two grounds.</summary>
    public Text[] m_coin_count = null!;

    /// <summary>Lies over a day that has been collected. Its first child is the mark.</summary>
    public Node m_shadow_bg = null!;

    public void SetCoins(string text) => Array.ForEach(m_coin_count, amount => amount.Content = "<sprite=1>" + text);

    public void HighlightPanel(bool highlight)
    {
        m_bg_glow?.Active = highlight;
        m_selected?.Active = highlight;
        m_unselected?.Active = !highlight;
    }

    /// <summary>Marks the day as collected, or takes that mark away.</summary>
    public void SelectPanel(bool selected)
    {
        if (selected && !m_shadow_bg.Active)
            m_shadow_bg.Children[0].ScaleTo(1, MarkSeconds).From(0);
        m_shadow_bg.Active = selected;
        Array.ForEach(m_coin_count, amount => amount.Node.Active = !selected);
    }
}
