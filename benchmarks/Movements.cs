using System.Globalization;
using System.Text.RegularExpressions;
using Engine;
using Gallery;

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

    private const double SecondsOfSceneStep = 3;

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
        string[] names = which is null or "all" ? [.. Playthrough.Ways.Keys] : [which];
        names.AsParallel().WithDegreeOfParallelism(Workers).ForAll(name =>
        {
            using var film = new Movements(name, folder, Seconds(from), Seconds(to));
            if (Playthrough.Ways.TryGetValue(name, out var way))
                way(new(film.Watch, film.Note, isSeen: true));
            else
                film.PlayScene();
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
        host.SetSize(Width, Height);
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
            host.Run(SecondsOfSceneStep);
        }
        host.TakeErrors();
    }
}
