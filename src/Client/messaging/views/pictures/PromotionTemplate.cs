/*
 * Turns the content entries of a message into texts and wires the buttons over its picture.
 * PopulateTemplate walks the slots, joins each content entry with the action value at the same
 * place through Read, and passes the resulting Offer to the subclass's Populate. That writes
 * through the helpers here, which tolerate missing lists. Slots without an entry have their texts
 * hidden, and the node is switched on last, when everything is filled.
 */
using System.Text.Json.Nodes;
using common.controllers.purchase;
using common.ims.model;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>The texts and buttons over the picture of an offer. Each list has an entry for each offer; a subclass words the texts.</summary>
[Element]
public abstract class PromotionTemplate : Component
{
    /// <summary>
    /// Its length sets the number of slots, so it can't be null, while the other text lists may be
    /// null or shorter.
    /// </summary>
    public Text[] m_price = null!;
    public Text[]? m_coins;
    public Text[]? m_percent;
    public Button[] m_buttons = null!;
    public Text m_timer_text = null!;
    public Node[]? m_voucherContainer;
    public Text[]? m_voucherValue;
    public Text[]? m_voucherQuantity;

    public Text GetTimer() => m_timer_text;

    /// <param name="button_action">Gets the button's place. Without it all buttons run the default action.</param>
    public void PopulateTemplate(IMSInteractionZone iZone, Action<int>? button_action, Action default_button_action)
    {
        // Index and button are new in each pass, so every lambda keeps its own index.
        foreach (var (index, button) in m_buttons.Index())
            MessageClick.OnClick(button.Node, button_action == null ? default_button_action : () => button_action(index));
        // With three prices and two content entries, slots 0 and 1 are filled and slot 2 is
        // hidden.
        for (var slot = 0; slot < m_price.Length; slot++)
        {
            if (iZone.DynamicContent.Content.ElementAtOrDefault(slot) is { } entry)
                Populate(slot, Read(entry, iZone.Action.Values.ElementAtOrDefault(slot)));
            else
                HideTexts(slot);
        }
        Node.Active = true;
    }

    protected static void Write(Text[]? texts, int slot, string text) => texts?.ElementAtOrDefault(slot)?.Content = text;

    protected static void SetActive(Node[]? parts, int slot, bool active) => parts?.ElementAtOrDefault(slot)?.Active = active;

    protected abstract void Populate(int slot, Offer offer);

    protected void WriteTexts(int slot, string coins, string price, string percent)
    {
        Write(m_coins, slot, coins);
        Write(m_price, slot, price);
        Write(m_percent, slot, percent);
    }

    /// <summary>
    /// Without a voucher the container is hidden and its texts stay as they were. The caller
    /// decides through valueOf how the value is worded.
    /// </summary>
    protected void ShowVoucher(int slot, Offer offer, Func<JsonNode, string> valueOf)
    {
        SetActive(m_voucherContainer, slot, offer.Voucher != null);
        if (offer.Voucher is not { } voucher)
            return;
        Write(m_voucherValue, slot, valueOf(voucher));
        Write(m_voucherQuantity, slot, voucher.Text("quy"));
    }

    private static Offer Read(JsonObject entry, IMSActionValue? package)
    {
        // A missing list, or one that isn't an array, becomes empty, and entries that aren't
        // objects are dropped. The offer then has no voucher and HasGoods is false.
        var goods = (entry["gLt"] as JsonArray ?? []).OfType<JsonObject>().ToList();
        return new(
            Balance: FormatUtils.FormatBalance(entry.Long("gds")),
            Price: PurchaseController.Instance.GetLocalizedPrice(entry.Text("cot"), package?.Value),
            Percent: entry.Text("pMe") + "%",
            Voucher: goods.FindLast(good => good.Text("gTe") == "V"),
            HasGoods: goods.Count > 0);
    }

    private void HideTexts(int slot)
    {
        foreach (var texts in new[] { m_price, m_coins, m_percent })
            texts?.ElementAtOrDefault(slot)?.Node.Active = false;
    }

    /// <param name="Voucher">The last one among the goods.</param>
    protected sealed record Offer(string Balance, string Price, string Percent, JsonNode? Voucher, bool HasGoods);
}
