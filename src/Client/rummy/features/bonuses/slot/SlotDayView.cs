using common.utils;
using Engine;
using SkiaSharp;

namespace rummy.views.screens;

/// <summary>One place in the row of days below the slot machine.</summary>
[Element]
public sealed class SlotDayView : Component
{
    private static readonly SKColorF goldColor = new SKColor(255, 215, 0);
    private static readonly SKColorF plainColor = SKColors.White;

    public Node m_day = null!;
    public Picture m_sack = null!;
    public Text m_label = null!;
    public Text m_amount = null!;
    public Text m_heading = null!;

    /// <summary>The ground of the day that is claimed.</summary>
    public Node m_lit = null!;

    public void ShowDay(int day, long coins, bool isGold)
    {
        m_sack.Art = $"sack-{day}";
        m_label.Content = $"DAY {day}";
        m_amount.Content = FormatUtils.FormatBalance(coins);
        m_amount.Color = isGold ? goldColor : plainColor;
    }

    /// <summary>For the place that a row of five days leaves free.</summary>
    public void ShowHeading()
    {
        m_day.Active = false;
        m_heading.Node.Active = true;
        m_heading.Content = "DAYS IN A ROW BONUS";
        m_heading.Color = goldColor;
    }
}
