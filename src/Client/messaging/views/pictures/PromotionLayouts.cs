/*
 * Holds the wordings of an offer for the different picture layouts. PopulateTemplate in the base
 * calls Populate for each slot that has content, with price, balance and percent already
 * formatted, and the subclasses only add words and markup and choose which lists to fill. Lists
 * that are absent or shorter than the slot are passed over by Write and SetActive.
 */
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>One to four offers side by side. Each has a look with vouchers and one without, and so its texts twice.</summary>
public sealed class PromotionTemplate_Offers : PromotionTemplate
{
    public Text[]? m_coins2;
    public Text[]? m_price2;
    public Text[]? m_percent2;
    public Node[]? m_withVouchers;
    public Node[]? m_withoutVouchers;

    protected override void Populate(int slot, Offer offer)
    {
        // "Get" is added only when the layout has exactly one coins text. Both looks receive the
        // same string.
        var coins = $"{(m_coins?.Length == 1 ? "Get " : "")}<sprite=1> <b>{offer.Balance}</b>";
        WriteTexts(slot, coins, offer.Price, offer.Percent);
        Write(m_coins2, slot, coins);
        Write(m_price2, slot, offer.Price);
        Write(m_percent2, slot, offer.Percent);
        ShowVoucher(slot, offer, static voucher => FormatUtils.FormatBuyIn(voucher.Long("vae")));
        SetActive(m_withVouchers, slot, offer.Voucher != null);
        // An offer without any goods shows neither look: this one needs goods but no voucher, the
        // one above needs a voucher.
        SetActive(m_withoutVouchers, slot, offer is { HasGoods: true, Voucher: null });
    }
}

public sealed class PromotionTemplate_Simple : PromotionTemplate
{
    protected override void Populate(int slot, Offer offer) => WriteTexts(slot, offer.Balance, offer.Price, offer.Percent);
}

public sealed class PromotionTemplate_Simple2 : PromotionTemplate
{
    protected override void Populate(int slot, Offer offer) => WriteTexts(slot, "<sprite=1 >" + offer.Balance, "Only " + offer.Price, offer.Percent);
}

public sealed class PromotionTemplate_Simple3 : PromotionTemplate
{
    protected override void Populate(int slot, Offer offer) => WriteTexts(slot, "<sprite=1> " + offer.Balance, offer.Price, offer.Percent);
}

public sealed class PromotionTemplate_SingleLine1 : PromotionTemplate
{
    /// <summary>
    /// The whole sentence goes into the price text, so this layout fills no coins or percent text.
    /// </summary>
    protected override void Populate(int slot, Offer offer) => Write(m_price, slot, $"Get <size=85><sprite=1><b>{offer.Balance}</b></size> for <size=60>{offer.Price}");
}

public sealed class PromotionTemplate_SingleLine2 : PromotionTemplate
{
    protected override void Populate(int slot, Offer offer)
    {
        Write(m_coins, slot, $"Get <size=80><sprite=1><b>{offer.Balance}</b></size>");
        Write(m_price, slot, "Only " + offer.Price);
    }
}

public sealed class PromotionTemplate_TwoLines1 : PromotionTemplate
{
    protected override void Populate(int slot, Offer offer)
    {
        WriteTexts(slot, $"<sprite=1> <b>{offer.Balance}</b>", "Only " + offer.Price, offer.Percent);
        // The voucher's value is written as received, whereas PromotionTemplate_Offers formats it
        // as a buy-in.
        ShowVoucher(slot, offer, static voucher => voucher.Text("vae"));
    }
}
