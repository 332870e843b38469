using System.Text.Json.Nodes;
using common.comm;
using Velmora.Bits.Goods.Models;

namespace Velmora.Bits.Goods.Parsing;

public interface IJsonGoodParser
{
    /// <summary>Does nothing with an item of another code.</summary>
    void ParseIntoVelmoraGoodsList(JsonObject goodsItemJson, VelmoraGoodsList velmoraGoodsList);

    VelmoraGood? ParseFromJson(JsonObject goodsItemJson);
}

public interface IParamsGoodParser
{
    /// <summary>Does nothing with an item of another code.</summary>
    void ParseIntoVelmoraGoodsList(CompositeParam param, VelmoraGoodsList velmoraGoodsList);

    VelmoraGood ParseFromParam(CompositeParam param);
}

/// <summary>One instance of every class that implements a parser's interface, found at the first use. A new good needs no entry anywhere.</summary>
internal static class GoodParsers<TParser>
{
    public static IReadOnlyList<TParser> All { get; } =
    [
        .. typeof(TParser).Assembly.GetTypes()
            .Where(type => !type.IsAbstract && type.IsAssignableTo(typeof(TParser)))
            .Select(type => (TParser)Activator.CreateInstance(type)!),
    ];
}
