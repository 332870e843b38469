using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Entries of goods lists: everything that players can be given.</summary>
public static class Goods
{
    public static JsonArray List(params JsonObject[] goods) => [.. goods];

    public static JsonObject Coins(long amount) => Entry("C", ("quy", amount));

    /// <param name="id">Of an avatar item.</param>
    public static JsonObject Item(int id) => Entry("I", ("id", id));

    public static JsonObject Packs(int count, int rarity) => Entry("K", ("id", rarity), ("quy", count), ("cQy", 4), ("cMRy", rarity), ("qCMRy", 1));

    public static JsonObject Gems(long amount) => Entry("G", ("id", 1), ("quy", amount));

    /// <summary>A share of the coins of the next games, on top.</summary>
    public static JsonObject MoreCoins(int percent) => Entry("AC", ("quy", percent), ("id", 2));

    /// <param name="days">0 for as long as the player likes.</param>
    public static JsonObject Vouchers(int count, int buyIn, int days = 0) => Entry(
        "V", ("vId", $"v{buyIn}"), ("vae", buyIn), ("quy", count), ("tLt", days * 86_400), ("vTe", "C"), ("min", buyIn), ("max", buyIn));

    private static JsonObject Entry(string kind, params (string Key, JsonNode Value)[] members) =>
        new([KeyValuePair.Create<string, JsonNode?>("gTe", kind), .. members.Select(member => KeyValuePair.Create(member.Key, (JsonNode?)member.Value))]);
}
