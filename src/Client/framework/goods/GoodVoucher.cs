using System.Text.Json.Nodes;
using common.comm;
using Engine;
using Velmora.Bits.Goods.Parsing;

namespace Velmora.Bits.Goods.Models;

/// <summary>Pays the entry to one table.</summary>
public class GoodVoucher(long quantity, int id, int entryCost, string? voucherType, DateTime expiryDateTime, TableFilterData filterData)
    : VelmoraGood(GOOD_VOUCHER, quantity, id)
{
    public const string GOOD_VOUCHER = "V";
    public const int PARAM_ENTRY_COST = 3;

    private const int PARAM_VARIANTS = 4;
    private const int PARAM_SUB_VARIANTS = 5;
    private const int PARAM_GAME_MODE = 6;

    public GoodVoucher() : this(0, 0) { }

    public GoodVoucher(long quantity, int id) : this(quantity, id, entryCost: 0, voucherType: null, expiryDateTime: default, filterData: new()) { }

    /// <summary>The entry that the voucher covers, which is shown as its value.</summary>
    public int EntryCost { get; set; } = entryCost;

    /// <summary>"P" for a party voucher, "C" for a classic one.</summary>
    public string? VoucherType { get; set; } = voucherType;

    /// <summary>In local time.</summary>
    public DateTime ExpiryDateTime { get; set; } = expiryDateTime;

    public TableFilterData TableFilterData { get; set; } = filterData;

    private static DateTimeOffset Now => Host.Current.Time.Now;

    private static DateTime Never => Now.UtcDateTime.AddYears(100);

    /// <summary>Vouchers with different ids stay apart, because a deal uses a voucher up by its id.</summary>
    public static void AddAndStackInList(GoodVoucher newVoucher, VelmoraGoodsList velmoraGoodsList) => StackInPlace(newVoucher, velmoraGoodsList,
        voucher => voucher.ID == newVoucher.ID && voucher.EntryCost == newVoucher.EntryCost && voucher.VoucherType == newVoucher.VoucherType
            && voucher.ExpiryDateTime == newVoucher.ExpiryDateTime && voucher.TableFilterData.Equals(newVoucher.TableFilterData));

    protected override void PutInto(VelmoraGoodsList list) => AddAndStackInList(this, list);

    protected override void Read(JsonObject item)
    {
        base.Read(item);
        ID = Math.Max(ID, item.StrictInt("vId"));
        EntryCost = item.StrictInt("vae");
        VoucherType = item.OptionalText("vTe");
        var secondsLeft = item.StrictDouble("tLt");
        ExpiryDateTime = secondsLeft > 0 ? Now.AddSeconds(secondsLeft).UtcDateTime : Never;
        if (item["dFr"] is JsonObject filter)
            TableFilterData = ReadFilter(filter);
    }

    protected override void Read(CompositeParam item)
    {
        Quantity = item.GetInt(PARAM_QUANTITY);
        ID = item.GetInt(PARAM_ID);
        EntryCost = item.GetInt(PARAM_ENTRY_COST);
        VoucherType = "";
        ExpiryDateTime = Never;
        if (item.ContainsComp(PARAM_VARIANTS))
            TableFilterData.Variants.UnionWith(item.GetComp(PARAM_VARIANTS).ToStringList());
        if (item.ContainsComp(PARAM_SUB_VARIANTS))
            TableFilterData.SubVariants.UnionWith(item.GetComp(PARAM_SUB_VARIANTS).ToStringList());
        if (item.ContainsComp(PARAM_GAME_MODE))
            TableFilterData.GameModeType = item.GetString(PARAM_GAME_MODE, 0);
    }

    // The key of the sub-variants is not the one in the game's own vouchers, which is "gSVt".
    private static TableFilterData ReadFilter(JsonObject filter) => new()
    {
        IsSpecialOnly = filter.StrictInt("iSl") == 1,
        GameModeType = filter.OptionalText("gMe"),
        MinBuyIn = filter.StrictInt("min"),
        MaxBuyIn = filter.StrictInt("max"),
        Variants = [.. filter.Texts("gVt")],
        SubVariants = [.. filter.Texts("sGVt")],
    };
}
