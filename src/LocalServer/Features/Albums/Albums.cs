using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>An album of four sets with five cards each.</summary>
public sealed class Albums : Feature
{
    private const int CardsInSet = 5;
    private static readonly string[] sets = ["Harbour", "Islands", "Storm", "Home again"];

    public override void Map(Commands commands)
    {
        commands.Signed("collectibles/getAlbumsList", (visit, _) => SuccessWith(List(visit)));
        commands.Signed("collectibles/getAlbumData", (visit, _) => SuccessWith(Content(visit)));
    }

    public override void AtFirstLogin(Visit visit) => visit.Give(new() { Packs = [new(Count: 1, Rarity: 2), new(Count: 1, Rarity: 3)] });

    /// <summary>Answers which packs the turns of a match will bring.</summary>
    public JsonObject DescribePromises(Visit visit, Request request) => Success(("pAd", new JsonArray()));

    private static JsonObject List(Visit visit) => new()
    {
        ["aALt"] = new JsonArray(Head(visit.Now, new()
        {
            ["aId"] = 1,
            ["tSs"] = sets.Length,
            ["cAIx"] = 1,
            ["tCs"] = sets.Length * CardsInSet,
            ["cCs"] = Enumerable.Range(0, sets.Length * CardsInSet).Count(card => CopiesOf(card) > 0),
            ["nOPs"] = visit.Player.Belongings.Packs.Values.Sum(),
        })),
    };

    private static JsonObject Content(Visit visit) => Head(visit.Now, new()
    {
        ["cGPs"] = 1,
        ["tGPs"] = 3,
        ["gLl"] = 1,
        ["mPe"] = 20_000,
        ["mGs"] = new Reward { Coins = 20_000 }.DescribeWrapped(),
        ["nDSs"] = 14,
        ["cPDa"] = new JsonArray([.. visit.Player.Belongings.Packs.SelectMany(packs => Enumerable.Repeat(packs.Key, packs.Value)).Select(Pack)]),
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
        album["aGs"] = new Reward { Coins = 100_000 }.DescribeWrapped();
        album["cAGs"] = new Reward { Coins = 100_000 + 10_000 * sets.Length }.DescribeWrapped();
        return album;
    }

    private static JsonObject Set(string name, int index) => new()
    {
        ["sId"] = index + 1,
        ["oId"] = index + 1,
        ["cAIx"] = index + 1,
        ["nAe"] = name,
        ["sTe"] = "I",
        ["cSGs"] = new Reward { Coins = 10_000 }.DescribeWrapped(),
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

    private static JsonObject Pack(int rarity) => new() { ["pId"] = rarity, ["mRy"] = rarity };
}
