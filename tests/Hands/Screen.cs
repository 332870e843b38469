using System.Globalization;

namespace Hands;

/// <summary>What the program said about its screen at one moment: a few lines on what is open, then a line for each thing that can be pressed.</summary>
internal sealed class Screen
{
    private readonly List<Target> targets = [];

    public Screen(string report)
    {
        Report = report;
        foreach (var line in report.Split('\n'))
        {
            if (line.Split(' ', 2) is [var place, var rest] && place.Split(',') is [var x, var y]
                && int.TryParse(x, CultureInfo.InvariantCulture, out var left) && int.TryParse(y, CultureInfo.InvariantCulture, out var top))
            {
                var end = rest.IndexOf(": ", StringComparison.Ordinal);
                targets.Add(new(left, top, rest[..end], rest[(end + 2)..]));
            }
            else if (line.StartsWith("program ", StringComparison.Ordinal))
            {
                Program = int.Parse(line["program ".Length..], CultureInfo.InvariantCulture);
            }
        }
    }

    public string Report { get; }

    /// <summary>The id of the program's process. It changes when the player goes over to another brand.</summary>
    public int Program { get; }

    /// <param name="what">The end of its path, such as "Quests" or "Footer/Quests", or its text. "@640,360" is a place of the window.</param>
    /// <returns>The topmost one if several fit; null if none does.</returns>
    public Target? Find(string what)
    {
        if (what.StartsWith('@') && what[1..].Split(',') is [var x, var y])
            return new(int.Parse(x, CultureInfo.InvariantCulture), int.Parse(y, CultureInfo.InvariantCulture), what, "");
        return targets.LastOrDefault(target => target.Path == what || target.Path.EndsWith('/' + what, StringComparison.Ordinal))
            ?? targets.LastOrDefault(target => target.Text.Split(" | ").Contains(what, StringComparer.OrdinalIgnoreCase));
    }

    /// <summary>True if this can be pressed, or is the name of the open scene, popup or overlay.</summary>
    public bool Shows(string what) => Find(what) != null
        || Report.Split('\n').Any(line => line.Split(' ') is ["scene" or "popup" or "overlay", .. var names] && names.Contains(what));
}

/// <summary>Something that can be pressed, and the pixel of the window at which it gets the press.</summary>
internal sealed record Target(int X, int Y, string Path, string Text);
