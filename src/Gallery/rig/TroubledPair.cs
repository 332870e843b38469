using LocalServer;

namespace Gallery;

/// <summary>Where two robots meet, and what plays for them there.</summary>
public sealed record TroubledGame(string Brand, TableOffer Table, Func<TableRobot> AddRobot)
{
    public static TroubledGame Gin { get; } = new("kavrels", TestTables.SingleRound, TableRobot.Add<GinRobot>);
    public static TroubledGame Contract { get; } = new("brisko", TestTables.Rummy30SingleRound, TableRobot.Add<ContractRobot>);
    public static TroubledGame Tiles { get; } = new("tessora", TestTables.TilesSingleRound, TableRobot.Add<TileRobot>);
}

/// <summary>
/// Two robots play matches against each other, with cuts, delays, lost and repeated answers, absences, refreshes, restarts and quits at
/// random moments.
/// </summary>
public sealed class TroubledPair
{
    /// <summary>A match that lasts longer, in seconds of game time, is stuck.</summary>
    private const int LongestMatch = 1800;

    /// <summary>One in so many matches is followed by a trip to the lobby, the others by a rematch.</summary>
    private const int MatchesPerTable = 6;

    private readonly SortedDictionary<string, int> counts = [];
    private readonly List<string> newErrors = [];
    private readonly TestWorld world;
    private readonly Random random;
    private readonly TroubledPlayer[] players;

    public TroubledPair(TestWorld world, TroubledGame game, int seed)
    {
        this.world = world;
        random = new(seed);
        var settings = world.Backend.Get<Settings>();
        settings.Set("TransitionSceneActive", false);
        // The game writes each line to the disk at once, which takes a tenth of the run's time.
        settings.Set("ActivateLogFile", false);
        players = [new(world, "ann", game, random, counts, newErrors), new(world, "bob", game, random, counts, newErrors)];
    }

    /// <summary>The troubles and what came of them, by kind.</summary>
    public IReadOnlyDictionary<string, int> Counts => counts;

    /// <summary>Returns the first error of each kind since the last call, with the place where it arose.</summary>
    public IReadOnlyList<string> TakeNewErrors()
    {
        var taken = newErrors.ToArray();
        newErrors.Clear();
        return taken;
    }

    /// <summary>Plays the next match until both have seen its end.</summary>
    /// <returns>Null, or what was wrong. After a match that got stuck, both have restarted their programs.</returns>
    public string? PlayMatch()
    {
        var again = random.Next(MatchesPerTable) != 0;
        Array.ForEach(players, player => player.Begin(again));
        for (var seconds = 0.0; !players.All(player => player.IsDone); seconds += WatchedPlayer.Step)
        {
            if (seconds > LongestMatch)
            {
                var places = string.Join("; ", players.AsEnumerable());
                Array.ForEach(players, player => player.Restart());
                return $"It is stuck: {places}.";
            }
            world.Step(WatchedPlayer.Step);
            Array.ForEach(players, player => player.Go());
        }
        return players.Select(player => player.Disagreement).FirstOrDefault(disagreement => disagreement != null);
    }
}
