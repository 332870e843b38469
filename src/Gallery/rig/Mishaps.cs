using LocalServer;
using rummy.comm;

namespace Gallery;

/// <summary>
/// What befalls a player on a poor connection and a busy machine, at random moments and wherever he is. No request is lost twice: the
/// player is told of that, and what he has got shows only after his next login.
/// </summary>
/// <param name="secondsBetween">Of game time, on average.</param>
public sealed class Mishaps(Random random, double secondsBetween = 30)
{
    /// <summary>What they lead to is logged as an error too.</summary>
    private static readonly string[] expectedErrors =
    [
        "Error while copying content to a stream", "VelmoraRestClient:100 - Failed", "Velmora MiniGame Server response is null",
        "Failed to claim prize", "Failed to get topical progress data", "Failed to build Topical Model, no progress data",
        "No answer within 5 s", "game lost turn sync! reconnecting to fix",
        // The login goes on without these answers.
        "getting all client cache failed", "Hybrid login request failed",
        // A new deck is the player's also if its picture is lost.
        "has misconfigured bundle and cannot be shown",
        // A move that was made just before the machine fell asleep comes too late.
        "Wrong_Playing_Player response status received",
        // The mini-game lets the player press again when no reply comes, and the server refuses the second press.
        "Velmora MiniGame Server returned 'Invalid Game Flow' error",
    ];

    private readonly SortedDictionary<string, int> counts = [];
    private double awaySeconds;

    /// <summary>How often each kind has happened.</summary>
    public IReadOnlyDictionary<string, int> Counts => counts;

    internal bool Explains(string error) => expectedErrors.Any(error.Contains);

    /// <summary>Lets something happen to the player, perhaps, in a step of his.</summary>
    /// <returns>True while he can't play.</returns>
    internal bool Befall(Wanderer player)
    {
        if (awaySeconds > 0)
        {
            awaySeconds -= Wanderer.Step;
            if (awaySeconds > 0)
                return true;
            player.Game.Host.SetMinimised(false);
        }
        if (player.IsComparing)
            player.World.Faults.Clear();
        else if (player.World.Faults.All.Count == 0 && random.NextDouble() < Wanderer.Step / secondsBetween)
            Happen(player);
        return awaySeconds > 0;
    }

    private void Happen(Wanderer player)
    {
        var faults = player.World.Faults;
        switch (random.Next(20))
        {
            case < 3:
                Count(player, "cuts of the game's connection");
                player.Game.Do(RummyGameServerManager.Instance.SimulateDisconnectEditor);
                break;
            case < 5:
                Count(player, "late messages");
                faults.Add(Fault.Delay(Target.ToClient(), random.Next(1, 8), times: 1));
                break;
            case < 8:
                Count(player, "late answers");
                faults.Add(Fault.Delay(Target.Command(), random.Next(1, 12), times: random.Next(1, 4)) with { After = random.Next(2) == 0 });
                break;
            case < 10:
                Count(player, "lost requests");
                faults.Add(random.Next(2) == 0 ? Fault.Cut(Target.Command(), times: 1) : Fault.Silence(Target.Command(), times: 1));
                break;
            case < 13:
                Count(player, "lost answers, whose requests are sent again");
                faults.Add(Fault.CutAfter(Target.Command(), times: 1));
                break;
            case < 14:
                Count(player, "lost files");
                faults.Add(Fault.Cut(Target.Content(), times: random.Next(1, 4)));
                break;
            case < 17:
                Count(player, "absences");
                awaySeconds = random.Next(1, 5) == 1 ? random.Next(60, 900) : random.Next(1, 20);
                player.Game.Host.SetMinimised(true);
                break;
            case < 18:
                Count(player, "sleeps of the machine");
                player.World.Skip(TimeSpan.FromMinutes(random.Next(1, 200)));
                break;
            case < 19:
                Count(player, "ends of the program");
                player.Restart();
                break;
            default:
                // The server that comes with the program ends with it.
                Count(player, "ends of program and server");
                player.World.StopServer();
                player.World.StartServer();
                player.Restart();
                break;
        }
    }

    private void Count(Wanderer player, string what)
    {
        counts[what] = counts.GetValueOrDefault(what) + 1;
        player.Note($"[{what}]");
    }
}
