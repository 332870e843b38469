using Engine;
using SkiaSharp;

namespace Gallery;

/// <summary>
/// Everything that can be seen on a game's screen, so that a test can compare two moments: each text, picture and shape with its place and
/// colour, in the order in which they are drawn, and for each control whether it can be used.
/// </summary>
public sealed class ScreenRecord
{
    private const int Looks = 5;
    private const double BetweenLooks = .35;

    /// <summary>In canvas units. Layout rounds a little differently from time to time.</summary>
    private const float Tolerance = 1.5f;
    private const float LeastOpacity = .02f;

    /// <summary>Glows and shadows may lie over their neighbours in any order.</summary>
    private const float LeastOverlap = 24;

    /// <param name="Look">Null if it changes by itself, such as a clock.</param>
    /// <param name="Place">Null if it moves by itself.</param>
    private sealed record Part(string? Look, SKRect? Place);

    private readonly Dictionary<string, Part> parts = [];

    /// <summary>Parts that come and go by themselves, such as a blinking light.</summary>
    private readonly HashSet<string> blinking = [];

    private ScreenRecord() { }

    /// <summary>Watches the screen for more than a second, to know what changes by itself.</summary>
    public static ScreenRecord Take(TestGame game)
    {
        var record = new ScreenRecord();
        for (var look = 0; look < Looks; look++)
        {
            if (look > 0)
                game.World.Run(BetweenLooks);
            record.Add(game.Do(() => Read(game.Host)), isFirst: look == 0);
        }
        foreach (var key in record.blinking)
            record.parts.Remove(key);
        return record;
    }

    /// <summary>Returns a line for each difference.</summary>
    public IReadOnlyList<string> DifferencesTo(ScreenRecord later)
    {
        var differences = new List<string>();
        foreach (var (key, part) in parts)
        {
            if (!later.parts.TryGetValue(key, out var now))
            {
                if (!later.blinking.Contains(key))
                    differences.Add($"gone:  {key} {part.Look}");
            }
            else if (part.Look != now.Look && part.Look != null && now.Look != null)
                differences.Add($"other: {key} {part.Look} -> {now.Look}");
            else if (part.Place is { } before && now.Place is { } after && !AreNear(before, after))
                differences.Add($"moved: {key} {part.Look} {before} -> {after}");
        }
        differences.AddRange(later.parts.Where(part => !parts.ContainsKey(part.Key) && !blinking.Contains(part.Key)).Select(part => $"new:   {part.Key} {part.Value.Look}"));
        return differences.Count > 0 ? differences : DifferencesInOrder(later);
    }

    /// <summary>Of two parts that lie over each other, the later one is on top.</summary>
    private List<string> DifferencesInOrder(ScreenRecord later)
    {
        var ranks = later.parts.Keys.Index().ToDictionary(each => each.Item, each => each.Index);
        var known = parts.Where(part => part.Value.Place != null && ranks.ContainsKey(part.Key)).ToList();
        return [.. from above in known.Index()
                   from below in known.Take(above.Index)
                   where ranks[below.Key] > ranks[above.Item.Key] && Overlap(below.Value.Place!.Value, above.Item.Value.Place!.Value)
                   select $"order: {above.Item.Key} is no longer above {below.Key}"];
    }

    private static Dictionary<string, Part> Read(HeadlessHost host)
    {
        var found = new Dictionary<string, Part>();
        var screen = new SKRect(0, 0, host.Root.Size.X, host.Root.Size.Y);
        Visit(host.Root, "", 1);
        return found;

        void Visit(Node node, string path, float opacity)
        {
            if (!node.IsActive)
                return;
            if (node.Get<Group>() is { } group)
                opacity = group.IgnoresGroups ? group.Opacity : opacity * group.Opacity;
            if (opacity < LeastOpacity)
                return;
            if (node.Get<Control>() is { } control)
                Add($"{path} ({control.GetType().Name})", new(control.CanBeUsed ? "can be used" : "can't be used", node.CanvasBounds));
            if (node.Visual is { IsRunning: true } visual and not Picture { Art: null, Image: null } && visual.Opacity * opacity >= LeastOpacity && node.CanvasBounds.IntersectsWith(screen))
                Add(path, new($"{Describe(visual)} {visual.Tint.WithAlpha(visual.Opacity * opacity)}", node.CanvasBounds));
            foreach (var child in node.Children)
                Visit(child, $"{path}/{child.Name}", opacity);
        }

        void Add(string path, Part part)
        {
            var key = path;
            for (var twin = 2; !found.TryAdd(key, part); twin++)
                key = $"{path}#{twin}";
        }
    }

    private static string Describe(Visual visual) => visual switch
    {
        Text text => $"'{text.Content}' {text.Color} {text.FontSize}",
        Picture picture => $"{picture.Art ?? $"{picture.Image?.Width}x{picture.Image?.Height}"} {picture.Grey} {picture.FillAmount}",
        Shape shape => $"{shape.Color} {shape.EndColor} {shape.Stroke} {shape.Arc}",
        _ => visual.GetType().Name,
    };

    /// <summary>Cards on the pile lie at any angle, which changes their bounds but not their middle.</summary>
    private static bool AreNear(SKRect a, SKRect b) => Math.Abs(a.MidX - b.MidX) < Tolerance && Math.Abs(a.MidY - b.MidY) < Tolerance;

    private static bool Overlap(SKRect a, SKRect b)
    {
        a.Intersect(b);
        return a.Width > LeastOverlap && a.Height > LeastOverlap;
    }

    private void Add(Dictionary<string, Part> seen, bool isFirst)
    {
        foreach (var key in parts.Keys.Where(key => !seen.ContainsKey(key)))
            blinking.Add(key);
        foreach (var (key, part) in seen)
        {
            if (!parts.TryGetValue(key, out var before))
            {
                parts.Add(key, part);
                if (!isFirst)
                    blinking.Add(key);
            }
            else
            {
                var isStill = before.Place is { } place && AreNear(place, part.Place!.Value);
                parts[key] = new(before.Look == part.Look ? part.Look : null, isStill ? before.Place : null);
            }
        }
    }
}
