using System.Text.Json.Nodes;
using common.ims.model;
using common.models;
using common.utils;

namespace common.comm;

public abstract partial class ModelParser
{
    // Where on the wheel each prize of an offer stands.
    private static readonly int[] wheelOrder = [0, 3, 6, 7, 10, 4, 9, 1, 11, 5, 2, 8];
    private const int ShownWheelPlace = 8;

    private static readonly Dictionary<string, GoodsListType> tooltipKinds = new()
    {
        ["Item"] = GoodsListType.Items,
        ["FakeGoods"] = GoodsListType.FakeGoods,
        ["Pack"] = GoodsListType.Packs,
        ["Deck"] = GoodsListType.Decks,
        ["Additional Coins"] = GoodsListType.AdditionalCoins,
        ["Remove Ads"] = GoodsListType.RemoveAds,
        ["Hearts"] = GoodsListType.TopicalHearts,
        ["Gems"] = GoodsListType.MiniGameGems,
        ["Tickets"] = GoodsListType.MiniGameTickets,
    };

    /// <summary>The designs of the cards that the player owns.</summary>
    public List<CardDeckModel> ParseCardDecksData(JsonNode? json) => [.. json.Array("cDINy").Objects().Select(ParseCardDeckModelData)];

    public LootBox ParseLootBox(JsonNode? json) => new()
    {
        ID = json.Int("cId"),
        ChestAssetId = json.Int("cAId"),
        BoxImageAddr = json.Text("cBPh"),
        BundleAddr = Unquoted(json, "cGVw"),
    };

    /// <summary>Reads the texts that explain goods to the player.</summary>
    public List<TooltipGoodsData> ParseGoodsData(JsonNode? json) => [.. json.Array("goods").Objects().Select(ParseTooltip)];

    private static TooltipGoodsData ParseTooltip(JsonNode? json)
    {
        var (id, type) = (json.TextOrNull("id"), json.TextOrNull("type"));
        return new(
            KindOfTooltip(id, type),
            id,
            json.TextOrNull("header"),
            json.TextOrNull("headerMulti"),
            json.TextOrNull("body"),
            json.TextOrNull("bodyMulti"),
            json.TextOrNull("bodySpecial"),
            type);
    }

    /// <summary>Vouchers have their own types, and event items and loot boxes have no type name: their ids say what they are.</summary>
    private static GoodsListType KindOfTooltip(string? id, string? type) => id switch
    {
        "V" => GoodsListType.Vouchers,
        "TI" => GoodsListType.TopicalPoints,
        "CT" => GoodsListType.LootBoxes,
        _ => tooltipKinds.GetValueOrDefault(type ?? "", GoodsListType.Vouchers),
    };

    /// <summary>Reads the wheel of fortune that an offer comes with.</summary>
    public virtual SpinPo ParseSpinPo(IMSInteractionZone zone)
    {
        if (zone.DynamicContent.Content.FirstOrDefault() is not { } offer)
            return new();
        var package = zone.Action.Values[0];
        var prizes = offer.Array("gLt");
        var wheel = prizes.Count == wheelOrder.Length ? wheelOrder.Select(at => prizes[at].Float("quy")).ToList() : null;
        return new(offer.Float("fQy"), offer.Float("cot"), wheel?[ShownWheelPlace] ?? 0, package.Value, package.ExternalPackageId, wheel);
    }
}
