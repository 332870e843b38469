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
            else if (line.Split(' ') is ["program", var id])
            {
                Program = int.Parse(id, CultureInfo.InvariantCulture);
            }
            else if (line.Split(' ') is ["move", .. var move])
            {
                Move = move;
            }
        }
    }

    public string Report { get; }

    /// <summary>The id of the program's process. It changes when the player goes over to another brand.</summary>
    public int Program { get; }

    /// <summary>What is open, without what can be pressed.</summary>
    public string Heading => string.Join('\n', Report.Split('\n').Where(line => line.Split(' ')[0] is "scene" or "popup" or "overlay"));

    public bool HasPopup => Report.Contains("\npopup ", StringComparison.Ordinal);

    /// <summary>What a player could do next at the table: "7 tap 640,360 2" or "8 drag 640,360 700,600 0.7". Empty if it is not his turn.</summary>
    public string[] Move { get; } = [];

    /// <param name="what">The end of its path, such as "Quests" or "Footer/Quests", or its text. "@640,360" is a place of the window.</param>
    /// <returns>The topmost one if several fit; null if none does.</returns>
    public Target? Find(string what)
    {
        if (what.StartsWith('@') && what[1..].Split(',') is [var x, var y])
            return new(int.Parse(x, CultureInfo.InvariantCulture), int.Parse(y, CultureInfo.InvariantCulture), what, "");
        return targets.LastOrDefault(target => target.Path == what || target.Path.EndsWith('/' + what, StringComparison.Ordinal))
            ?? targets.LastOrDefault(target => target.Text.Split(" | ").Contains(what, StringComparer.OrdinalIgnoreCase));
    }

    /// <summary>The paths of all that can be pressed and lies below a part of the screen.</summary>
    public List<string> PathsBelow(string part) => [.. targets.Select(target => target.Path).Where(path => path.Contains($"/{part}/", StringComparison.Ordinal))];

    /// <summary>True if this can be pressed, or is the name of the open scene, popup or overlay.</summary>
    public bool Shows(string what) => Find(what) != null
        || Report.Split('\n').Any(line => line.Split(' ') is ["scene" or "popup" or "overlay", .. var names] && names.Contains(what));
}

/// <summary>Something that can be pressed, and the pixel of the window at which it gets the press.</summary>
internal sealed record Target(int X, int Y, string Path, string Text)
{
    /// <summary>True if the other one is the same thing at the same place, or so near that only its pulse has moved it.</summary>
    public bool IsAt(Target? other) => other != null && other.Path == Path && Math.Abs(other.X - X) + Math.Abs(other.Y - Y) < 3;
}
