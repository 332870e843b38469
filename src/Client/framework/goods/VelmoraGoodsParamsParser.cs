using common.comm;
using Velmora.Bits.Goods.Models;

namespace Velmora.Bits.Goods.Parsing;

/// <summary>Reads goods from the parameters of a socket message. Unknown codes are skipped; one bad item fails the whole list.</summary>
public static class VelmoraGoodsParamsParser
{
    public const int TYPE = VelmoraGood.PARAM_TYPE;
    public const string FLAG_MGAP = VelmoraGoodsJsonParser.FLAG_MGAP;
    public const string FLAG_ADHOC_PURCHASING_MISSION = VelmoraGoodsJsonParser.FLAG_ADHOC_PURCHASING_MISSION;

    public static IReadOnlyList<IParamsGoodParser> GoodParsers => GoodParsers<IParamsGoodParser>.All;

    public static List<VelmoraGoodsList> ParseMultipleGoodsLists(CompositeParam? param) =>
        param == null || param.IsEmptyComp() ? [] : [.. param.Select(ParseGoodsList)];

    /// <summary>"{}" arrives as one empty text, which is no item: callers test <c>IsEmptyComp</c> first.</summary>
    public static VelmoraGoodsList ParseGoodsList(CompositeParam param)
    {
        var list = new VelmoraGoodsList();
        foreach (var item in param.Items<CompositeParam>())
            ParseGoods(item, list);
        return list;
    }

    public static void ParseGoods(CompositeParam param, VelmoraGoodsList velmoraGoodsList)
    {
        foreach (var parser in GoodParsers)
            parser.ParseIntoVelmoraGoodsList(param, velmoraGoodsList);
        velmoraGoodsList.SetFlag(param.GetString(TYPE));
    }
}
