using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>An album of four sets with five cards each.</summary>
public static class Albums
{
    private const int CardsInSet = 5;
    private static readonly string[] sets = ["Harbour", "Islands", "Storm", "Home again"];

    public static JsonObject List(DateTimeOffset now) => new()
    {
        ["aALt"] = new JsonArray(Head(now, new()
        {
            ["aId"] = 1,
            ["tSs"] = sets.Length,
            ["cAIx"] = 1,
            ["tCs"] = sets.Length * CardsInSet,
            ["cCs"] = Enumerable.Range(0, sets.Length * CardsInSet).Count(card => CopiesOf(card) > 0),
            ["nOPs"] = 2,
        })),
    };

    public static JsonObject Content(DateTimeOffset now) => Head(now, new()
    {
        ["cGPs"] = 1,
        ["tGPs"] = 3,
        ["gLl"] = 1,
        ["mPe"] = 20_000,
        ["mGs"] = new JsonObject { ["gILt"] = Goods.List(Goods.Coins(20_000)) },
        ["nDSs"] = 14,
        ["cPDa"] = new JsonArray(Pack(1, 2), Pack(2, 3)),
        ["cSDa"] = new JsonArray([.. sets.Select(Set)]),
    });

    private static JsonObject Head(DateTimeOffset now, JsonObject album)
    {
        var start = new DateTimeOffset(now.Year, now.Month, 1, 0, 0, 0, TimeSpan.Zero);
        album["nAe"] = "A sea journey";
        album["sTe"] = "I";
        album["aBc"] = 1;
        album["cDOr"] = 1;
        album["sTd"] = 40;
        album["sDe"] = start.ToUnixTimeSeconds();
        album["eDe"] = start.AddMonths(1).ToUnixTimeSeconds();
        album["pVDe"] = start.AddMonths(1).AddDays(3).ToUnixTimeSeconds();
        album["aGs"] = new JsonObject { ["gILt"] = Goods.List(Goods.Coins(100_000)) };
        album["cAGs"] = new JsonObject { ["gILt"] = Goods.List(Goods.Coins(100_000 + 10_000 * sets.Length)) };
        return album;
    }

    private static JsonObject Set(string name, int index) => new()
    {
        ["sId"] = index + 1,
        ["oId"] = index + 1,
        ["cAIx"] = index + 1,
        ["nAe"] = name,
        ["sTe"] = "I",
        ["cSGs"] = new JsonObject { ["gILt"] = Goods.List(Goods.Coins(10_000)) },
        ["cDa"] = new JsonArray([.. Enumerable.Range(index * CardsInSet, CardsInSet).Select(card => new JsonObject
        {
            ["cId"] = card + 1,
            ["nAe"] = $"{name} {card % CardsInSet + 1}",
            ["rAy"] = card % CardsInSet + 1,
            ["cOr"] = CopiesOf(card),
        })]),
    };

    /// <summary>Common cards are there, the rarest is missing.</summary>
    private static int CopiesOf(int card) => Math.Max(0, 3 - card % CardsInSet);

    private static JsonObject Pack(int id, int rarity) => new() { ["pId"] = id, ["mRy"] = rarity };
}
