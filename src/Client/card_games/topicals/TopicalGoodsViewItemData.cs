using System.Text.Json.Nodes;
using common.comm;
using common.ims.model;
using common.utils;

namespace cardGames.topicals.models;

/// <summary>One good of a chest. It keeps the server's entry, so that the parser of all goods can read it whole.</summary>
public sealed class TopicalGoodsViewItemData(JsonNode? json)
{
    public JsonNode? Entry => json;

    public string? ItemType { get; } = json.TextOrNull("gTe");
    public string? ID { get; } = json.TextOrNull("id");
    public int Quantity { get; } = json.Int("quy");

    public GoodsListType GetGoodType => ModelParser.goodsMapping.GetValueOrDefault(ItemType ?? "", GoodsListType.Invalid);

    public static List<TopicalGoodsViewItemData> Read(JsonNode? json, string key) => [.. json.Array(key).Select(good => new TopicalGoodsViewItemData(good))];
}
