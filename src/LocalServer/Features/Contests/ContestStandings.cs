using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A contest as one player sees it at one moment. Every answer takes its ranks, its number of players and its pool from here.</summary>
internal sealed class ContestStandings
{
    private const int PointsForACoin = 4;
    private const int PoolStep = 100;
    private const int RowsAround = 3;

    private readonly Player player;
    private readonly List<(int Id, long Points)> rows;

    /// <param name="points">0 if the player has not entered.</param>
    public ContestStandings(ScheduledContest contest, IEnumerable<ContestRival> rivals, Player player, long points, long time)
    {
        this.player = player;
        // The order is stable, so the player comes after rivals with as many points.
        rows = [.. rivals.Select(rival => (rival.Id, Points: rival.PointsAt(time))).Append((player.Id, Points: points))
            .Where(row => row.Points > 0).OrderByDescending(row => row.Points)];
        Rank = rows.FindIndex(row => row.Id == player.Id) + 1;
        Pool = contest.Series.GuaranteedPool + rows.Sum(row => row.Points) / PointsForACoin / PoolStep * PoolStep;
    }

    /// <summary>0 if the player has not entered.</summary>
    public int Rank { get; }

    public int Players => rows.Count;

    public long Pool { get; }

    public long Prize => ContestPaytable.Prize(Rank, Players, Pool);

    public JsonArray Everybody() => Rows(0, Players);

    public JsonArray TopThree() => Rows(0, RowsAround);

    /// <summary>The player is the middle of three rows, the first of three when he leads, and the second of two when he is last.</summary>
    public JsonArray AroundPlayer() => Rank == 0 ? [] : Rows(Math.Max(0, Rank - 2), RowsAround);

    private JsonArray Rows(int first, int count) => [.. rows.Index().Skip(first).Take(count).Select(row => new JsonObject
    {
        ["uky"] = row.Item.Id,
        ["rak"] = row.Index + 1,
        ["pts"] = row.Item.Points,
        ["avr"] = row.Item.Id == player.Id ? Avatars.Of(player) : ContestRival.AvatarOf(row.Item.Id),
    })];
}
