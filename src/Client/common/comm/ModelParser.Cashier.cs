/*
 * Builds a Cashier from JSON in two forms: the full one, and a shorter one that sets neither
 * timers nor metadata nor tracking. Both walk the entries of "pks", each with a package method of
 * its own, because their fields and tag codes differ. The full form takes its goods from
 * ParseGoodsList and shares one IMSModelParser, made for each call, among all its packages.
 */
using System.Text.Json.Nodes;
using common.ims;
using common.ims.model;
using common.models;
using common.utils;

namespace common.comm;

public abstract partial class ModelParser
{
    /// <summary>
    /// Given as IntervalTimer when the JSON has no "iTv", so that a missing interval can be told
    /// from one of 0.
    /// </summary>
    private const float NoRefresh = -1;

    /// <returns>None without an object.</returns>
    public virtual Cashier? ParseCashier(JsonNode? json)
    {
        if (json == null)
            return null;
        var messages = new IMSModelParser();
        return new()
        {
            Cashier_packages = [.. json.Array("pks").Objects().Select(package => ParseCashierPackage(package, messages))],
            CashierVersion = json.Text("ver"),
            TimerData = IMSModelParser.ParseViewLimit(json.Member("vLt")),
            Custom_bundle_path = json.Text("src"),
            Optimum_group = json.Int("oPId"),
            ImsMetadata = json.Text("mDa"),
            IntervalTimer = json.Has("iTv") ? json.Float("iTv") : NoRefresh,
            TrackingData = json.ObjectOrNull("tDa"),
            TrackImpressions = json.Member("trg").Flag("iEe"),
            TrackClicks = json.Member("trg").Flag("cEe"),
        };
    }

    /// <summary>
    /// One tag holds one code, so a package is best value, most popular or neither, but not both.
    /// An "aVe" that isn't an object reaches ParseActionValue as null.
    /// </summary>
    private CashierItem ParseCashierPackage(JsonNode? json, IMSModelParser messages) => new()
    {
        Id = json.TextOrNull("pId"),
        Price = json.TextOrNull("cot"),
        External_id = json.Text("aSd"),
        Bonus = json.Int("dit"),
        Best_value = json.Text("tag") == "B",
        Most_popular = json.Text("tag") == "C",
        ImsActionValue = messages.ParseActionValue(json.Member("aVe") as JsonObject),
        GoodsList = ParseGoodsList(json.Array("gLt")),
    };

    /// <summary>Reads the shorter form that marketing events use, with tags of its own.</summary>
    /// <returns>None without an object.</returns>
    public Cashier? ParseCashierMES(JsonNode? json) => json == null ? null : new()
    {
        Cashier_packages = [.. json.Array("pks").Objects().Select(ParseCashierPackageMES)],
        CashierVersion = json.Text("ver"),
        Custom_bundle_path = json.Text("aPh"),
        Optimum_group = json.Int("oPId"),
    };

    /// <summary>
    /// The tag codes are numbers here, not the letters of the full form. Only coins are read as
    /// goods: "gTe" of "C" with "quy" 5000 gives a bundle with CoinsValue 5000, while any other
    /// kind leaves GoodsList null.
    /// </summary>
    private static CashierItem ParseCashierPackageMES(JsonNode? json) => new()
    {
        Id = json.TextOrNull("pId"),
        Price = json.TextOrNull("cot"),
        External_id = json.Text("aSd"),
        Bonus = json.Int("dit"),
        Most_popular = json.Text("tag") == "1",
        Best_value = json.Text("tag") == "2",
        GoodsList = json.Text("gTe") == "C" ? new IMSGoodsList { CoinsValue = json.Int("quy") } : null,
    };
}
