using Engine;
using Gallery;
using LocalServer;

namespace Benchmarks;

// What a screen shows between the answer that has paid a prize and the answers to what the game asks after it.
internal sealed partial class TroubledPrizes
{
    private const int Workers = 3;
    private const double RefreshLateBy = 15;

    /// <summary>The buttons whose screens are opened again. The profile and the album always wait for an answer.</summary>
    private static readonly string[] screensAfterwards = ["Missions", "Quests", "Piggy", "Contests", "DefaultStore", "SlotOfGameRoom", "JokersButton", "InviteFriends"];

    private static readonly string[] moving = ["/Carousel/", "Jackpot", "dark_bg"];

    /// <summary>
    /// Takes each prize in three worlds of one seed. Its own answer comes at once, but in the second world every later request is answered late, and in
    /// the third it is lost twice. Prints where the screens differ from the first, as where they still offer the prize.
    /// </summary>
    /// <param name="only">The name of one prize; null for all.</param>
    public static void PrintRefreshes(string? only)
    {
        string[] names;
        using (var world = new TestWorld(seed: 7))
            names = [.. new TroubledPrizes(world.Launch(SamplePlayer.Device)).Payers.Select(payer => payer.Name).Where(name => only == null || name == only)];
        names.AsParallel().WithDegreeOfParallelism(Workers).ForAll(name =>
        {
            var usual = Look(name, trouble: null);
            var troubled = new[] { Fault.Delay("*", RefreshLateBy, times: 1), Fault.Cut("*", times: 2) }.Select(trouble => (trouble.Kind, Seen: Look(name, trouble)));
            var findings = from look in troubled
                           from moment in usual
                           where look.Seen.ContainsKey(moment.Key)
                           from line in moment.Value.DifferencesTo(look.Seen[moment.Key])
                           where !moving.Any(line.Contains)
                           select $"{name}, {look.Kind}, {moment.Key}: {line}\n";
            Console.Write($"{string.Concat(findings)}{name}: {usual.Count} looks.\n");
        });
    }

    private static Dictionary<string, ScreenRecord> Look(string name, Fault? trouble)
    {
        using var world = new TestWorld(seed: 7);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        world.Backend.Get<TimedBonuses>().WinningLine = 0;
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        var run = new TroubledPrizes(game);
        var payer = run.Payers.First(payer => payer.Name == name);
        run.Leave();
        payer.Prepare();
        world.Run(1);
        var isPaid = false;
        world.Faults.Passing = target =>
        {
            if (isPaid && trouble != null && target.StartsWith("command:"))
                world.Faults.Add(trouble with { Target = target });
            isPaid |= target == Target.Command(payer.Command);
        };
        payer.Ask();
        world.Run(4);
        var seen = new Dictionary<string, ScreenRecord> { ["at once"] = ScreenRecord.Take(game) };
        run.Leave();
        world.Run(1);
        seen["in the lobby"] = ScreenRecord.Take(game);
        foreach (var screen in screensAfterwards)
        {
            if (game.Host.FindButton(screen) is not { } button)
                continue;
            game.Host.Click(button.Node);
            world.Run(3);
            // Whoever waits for an answer sees nothing old.
            if (!Popups.IsWaitingIndicationOn())
                seen[screen] = ScreenRecord.Take(game);
            run.Leave();
            world.Run(.5);
        }
        game.Host.TakeErrors();
        return seen;
    }
}
