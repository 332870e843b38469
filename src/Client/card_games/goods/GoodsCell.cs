using Engine;

namespace common;

/// <summary>One kind of goods with how much of it there is.</summary>
[Element]
public sealed class GoodsCell : Component
{
    public Picture m_icon = null!;
    public Text m_amount = null!;
    public Text m_name = null!;

    internal void Show(Good good)
    {
        m_icon.Art = "icon-" + good.Icon;
        m_amount.Content = good.Amount;
        m_name.Content = good.Name;
    }
}
