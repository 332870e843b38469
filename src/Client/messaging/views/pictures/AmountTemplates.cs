using System.Text.Json.Nodes;
using common.ims.model;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>One amount of coins over the picture of a message, with buttons that all do the same.</summary>
[Element]
public abstract class AmountTemplate : Component
{
    public Button[] m_buttons = null!;
    public Text m_coins = null!;

    public void PopulateTemplate(IMSInteractionZone iZone, Action button_action)
    {
        m_coins.Content = iZone.DynamicContent.Content is [var entry, ..] ? TextOf(entry) : "";
        m_buttons.Each(button => MessageClick.OnClick(button.Node, button_action));
        Node.Active = true;
    }

    protected abstract string TextOf(JsonObject entry);
}

/// <summary>The coins that a message gives away.</summary>
public sealed class BonusTemplate : AmountTemplate
{
    protected override string TextOf(JsonObject entry) => FormatUtils.FormatBalanceWithCoinSprite(entry.Long("gds"), addSpace: true);
}

/// <summary>The coins that an item costs.</summary>
public sealed class BuyItemTemplate : AmountTemplate
{
    protected override string TextOf(JsonObject entry) => "Only " + FormatUtils.FormatBalanceWithCoinSprite(entry.Long("cot"), addSpace: true);
}
