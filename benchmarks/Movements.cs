using System.Globalization;
using System.Text.RegularExpressions;
using common;
using Engine;
using Gallery;
using LocalServer;
using rummy.controllers;
using rummy.utils;
using rummy.views;

namespace Benchmarks;

/// <summary>
/// Goes through the game as players see it, and lists what flashes, blinks, jumps or snaps in size on the way. With a folder it also writes sheets of
/// pictures. A seed repeats each run, so a second one can take every other step between two times of the first.
/// </summary>
internal sealed partial class Movements : IDisposable
{
    private const int Workers = 3;
    private const int Width = 960;
    private const int Height = 540;

    /// <summary>In steps.</summary>
    private const int BetweenPictures = 12;
    private const int BetweenClosePictures = 2;

    private const double SecondsOfEndScreen = 25;
    private const double LongestMatch = 3600;
    private const int MostClosings = 6;

    private static readonly Dictionary<string, Action<Movements>> ways = new()
    {
        ["gin"] = film => film.PlayMatch("kavrels", SamplePlayer.Device, "knock", "gin"),
        ["contract"] = film => film.PlayMatch("brisko", SamplePlayer.Device, "contract-going-out", "contract-hunt"),
        ["tiles"] = film => film.PlayMatch("tessora", SamplePlayer.Device),
        ["first-gin"] = film => film.PlayMatch("kavrels", "newcomer"),
        ["first-contract"] = film => film.PlayMatch("brisko", "newcomer"),
        ["first-tiles"] = film => film.PlayMatch("tessora", "newcomer"),
        ["lobby"] = film => film.OpenAll(),
    };

    private readonly string name;
    private readonly FilmSheets? sheets;
    private readonly double from;
    private readonly double to;
    private readonly Dictionary<string, (string First, int Count)> findings = [];
    private MotionWatch? watch;
    private int steps;

    private Movements(string name, string? folder, double? from, double? to)
    {
        this.name = name;
        sheets = folder == null ? null : new(folder, name);
        this.from = from ?? 0;
        this.to = to ?? double.PositiveInfinity;
    }

    /// <param name="which">One of the ways, or a scene of the gallery, whose steps are played; all ways if it is null or "all".</param>
    /// <param name="folder">For the sheets; null for none.</param>
    public static void Print(string? which, string? folder, string? from, string? to)
    {
        string[] names = which is null or "all" ? [.. ways.Keys] : [which];
        names.AsParallel().WithDegreeOfParallelism(Workers).ForAll(name =>
        {
            using var film = new Movements(name, folder, Seconds(from), Seconds(to));
            ways.GetValueOrDefault(name, static film => film.PlayScene())(film);
        });

        static double? Seconds(string? text) => text == null ? null : double.Parse(text, CultureInfo.InvariantCulture);
    }

    public void Dispose()
    {
        sheets?.Dispose();
        Console.Write(string.Concat(findings.Values.Select(finding => $"{finding.First}{(finding.Count > 1 ? $" (and {finding.Count - 1} more)" : "")}\n")));
        Console.WriteLine($"{name}: {findings.Count} findings in {watch?.Time:0} s.");
    }

    private void Watch(HeadlessHost host)
    {
        watch = new(host);
        watch.Seen += (time, what, path, figures) =>
        {
            // What lies side by side moves together, and cards do it again and again.
            var key = what.Split(' ')[0] + AnyNumberOrCard().Replace(path[..(path.LastIndexOf('/') + 1)], "");
            findings[key] = findings.TryGetValue(key, out var known) ? known with { Count = known.Count + 1 } : ($"{name} {time:0.00} {path} {what}, {figures}", 1);
        };
        // Raised before a step, which shows what the one before has left.
        host.Stepping += _ => host.Do(() => Look(host));
    }

    private void Look(HeadlessHost host)
    {
        watch!.Look();
        var between = double.IsFinite(to) ? BetweenClosePictures : BetweenPictures;
        if (sheets != null && watch.Time >= from && watch.Time <= to && steps++ % between == 0)
            sheets.Add(host, watch.Time);
    }

    [GeneratedRegex(@"\d+|Card \S+")]
    private static partial Regex AnyNumberOrCard();

    private void Note(string what) => Console.WriteLine($"{name} {watch!.Time:0.00} {what}");

    private void PlayScene()
    {
        using var host = new StageHost(new SceneList().Find(name), new(Width: Width, Height: Height));
        Watch(host);
        host.Settle();
        foreach (var step in host.Stage.Steps)
        {
            Note(step.Name);
            host.Play(step);
            host.Settle();
        }
        host.TakeErrors();
    }

    private TestGame Launch(TestWorld world, string brand, string device)
    {
        var game = world.Launch(device, brand);
        game.Host.SetSize(Width, Height);
        Watch(game.Host);
        return game;
    }

    /// <summary>From the start of the program through a match and its end screen to the lobby.</summary>
    private void PlayMatch(string brand, string device, params string[] deals)
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        world.Backend.Get<Tables>().Prepare(deals);
        var game = Launch(world, brand, device);
        var player = game.Do(() => new Node(game.Host.Root, "Player").Add<SelfPlay>());
        world.RunUntil(() => game.Do(() => BaseTableAnimationView.Instance != null), LongestMatch);
        Note("the table");
        world.RunUntil(() => game.Do(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null), LongestMatch);
        Note("the end screen");
        player.Node.DestroyNow();
        world.Run(SecondsOfEndScreen);
        // A newcomer's first end screens lead only to the next match.
        if (game.Host.FindButton("LobbyButton") is { } lobby)
        {
            Note("the lobby");
            game.Host.Click(lobby.Node);
            world.Run(10);
        }
        game.Host.TakeErrors();
    }

    /// <summary>Presses each of the lobby's buttons, and closes what it opens.</summary>
    private void OpenAll()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var game = Launch(world, "kavrels", SamplePlayer.Device).RunToLobby();
        Close(game);
        var pressed = new HashSet<string>();
        while (game.Host.ReachableButtons().FirstOrDefault(button => button.Node.GetAbove<rummy.views.MatchView>() == null && pressed.Add($"{button.Node}")) is { } next)
        {
            Note(next.Node.Name);
            game.Host.Click(next.Node);
            world.Run(3);
            Close(game);
        }
        game.Host.TakeErrors();
    }

    private static void Close(TestGame game)
    {
        for (var left = MostClosings; left > 0 && !game.Do(() => LobbyController.Instance is { Lobby_view: not null, IsAtRest: true }); left--)
        {
            game.Host.PressKey(KeyCode.Escape);
            game.World.Run(2);
        }
        if (AsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Lobby)
            game.Do(() => PopupManager.Instance.RemoveAllPopups());
    }
}
