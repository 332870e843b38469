using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>How every contest shares its pool.</summary>
internal static class ContestPaytable
{
    /// <summary>Clients keep a paytable for ever: whoever changes a figure below must take a new id.</summary>
    public const int Id = 2;

    private static readonly (int From, int To)[] places = [(1, 1), (2, 2), (3, 3), (4, 5), (6, 10), (11, 20), (21, 30), (31, 50)];

    /// <summary>The percent for each place of a line, by the number of players.</summary>
    private static readonly (int From, int To, double[] Shares)[] columns =
    [
        (1, 1, [100]),
        (2, 2, [65, 35]),
        (3, 9, [50, 30, 20]),
        (10, 19, [40, 25, 15, 10]),
        (20, 99, [30, 20, 12, 6.5, 5]),
        (100, int.MaxValue, [22, 14, 9, 5, 3, 1.25, .75, .5]),
    ];

    /// <summary>Rounded to ten coins, as the leaderboard shows it.</summary>
    public static long Prize(int rank, int players, long pool)
    {
        var shares = columns.First(column => players <= column.To).Shares;
        var line = Array.FindIndex(places, range => rank >= range.From && rank <= range.To);
        return line < 0 || line >= shares.Length ? 0 : ((long)(shares[line] * pool / 100) + 5) / 10 * 10;
    }

    public static JsonObject Describe() => new()
    {
        ["pOId"] = Id,
        ["place"] = new JsonArray([.. places.Select(range => JsonValue.Create(Range(range.From, range.To)))]),
        ["num_pl"] = new JsonObject(columns.Select(column =>
            KeyValuePair.Create<string, JsonNode?>(Range(column.From, column.To), new JsonArray([.. column.Shares.Select(share => JsonValue.Create(share))])))),
    };

    private static string Range(int from, int to) => from == to ? $"{from}" : $"{from} - {to}";
}
