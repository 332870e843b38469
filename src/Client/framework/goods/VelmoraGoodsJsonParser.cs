/*
 * Turns JSON arrays into goods lists by offering each object to the registered parsers, which add
 * to or merge into one shared list.
 */
using System.Text.Json.Nodes;
using Velmora.Bits.Goods.Models;

namespace Velmora.Bits.Goods.Parsing;

/// <summary>Reads goods from JSON. Unknown codes and elements of the wrong kind are skipped; one bad item fails the whole list.</summary>
public static class VelmoraGoodsJsonParser
{
    public const string FLAG_MGAP = "BM";
    public const string FLAG_ADHOC_PURCHASING_MISSION = "BC";

    public static IReadOnlyList<IJsonGoodParser> GoodParsers => GoodParsers<IJsonGoodParser>.All;

    /// <summary>
    /// Null gives an empty result. Elements that are no arrays are dropped, so later lists move up.
    /// </summary>
    public static List<VelmoraGoodsList> ParseMultipleGoodsLists(JsonArray? json) => [.. (json ?? []).OfType<JsonArray>().Select(ParseGoodsList)];

    public static VelmoraGoodsList ParseGoodsList(JsonArray goodsJsonArray)
    {
        var list = new VelmoraGoodsList();
        foreach (var item in goodsJsonArray.OfType<JsonObject>())
            ParseGoods(item, list);
        return list;
    }

    public static void ParseGoods(JsonObject goodsItemJson, VelmoraGoodsList velmoraGoodsList)
    {
        // The loop does not stop at a match: each parser tests the code itself and ignores foreign
        // items.
        foreach (var parser in GoodParsers)
            parser.ParseIntoVelmoraGoodsList(goodsItemJson, velmoraGoodsList);
        velmoraGoodsList.SetFlag(goodsItemJson.Code());
    }
}
