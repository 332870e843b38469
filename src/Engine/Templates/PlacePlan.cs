using System.Numerics;

namespace Engine;

/// <summary>The attributes that every node has: where it lies, how large it is, whether it is switched on.</summary>
internal sealed class PlacePlan
{
    private static readonly Dictionary<string, Vector2> Spots = new(StringComparer.OrdinalIgnoreCase)
    {
        ["top-left"] = new(0, 0),
        ["top"] = new(.5f, 0),
        ["top-right"] = new(1, 0),
        ["left"] = new(0, .5f),
        ["center"] = new(.5f, .5f),
        ["right"] = new(1, .5f),
        ["bottom-left"] = new(0, 1),
        ["bottom"] = new(.5f, 1),
        ["bottom-right"] = new(1, 1),
    };

    public static readonly string[] Names =
    [
        "name", "active", "anchor", "pivot", "fill", "x", "y", "size", "width", "height",
        "turn", "angles", "lift", "scale", "grow", "floats",
    ];

    private Vector2 anchorMin = new(.5f), anchorMax = new(.5f), size, position, scale = Vector2.One;
    private Vector2? pivot;
    private Vector3 angles;
    private float lift, grow;
    private bool floats;
    private (float Before, float After)? fillX, fillY;
    private bool hasWidth, hasHeight;

    public bool Active { get; private set; } = true;

    /// <summary>Nothing says how wide the node is.</summary>
    public bool IsWidthOpen => !hasWidth && fillX == null && anchorMin.X == anchorMax.X;

    public bool IsHeightOpen => !hasHeight && fillY == null && anchorMin.Y == anchorMax.Y;

    /// <summary>Takes an attribute in; what is wrong with it, or null.</summary>
    public string? Set(string name, string text)
    {
        name = name.ToLowerInvariant();
        hasWidth |= name is "width" or "size";
        hasHeight |= name is "height" or "size";
        switch (name)
        {
            case "active":
                if (!bool.TryParse(text, out var active))
                    return "true or false";
                Active = active;
                return null;
            case "anchor": return SetAnchor(text);
            case "pivot": return Pair(text, ref pivot, withNames: true);
            case "fill": return SetFill(text);
            case "size": return Pair(text, ref size);
            case "scale": return Pair(text, ref scale);
            case "x": return Number(text, ref position.X);
            case "y": return Number(text, ref position.Y);
            case "width": return Number(text, ref size.X);
            case "height": return Number(text, ref size.Y);
            case "turn": return Number(text, ref angles.Z);
            case "lift": return Number(text, ref lift);
            case "grow": return Number(text, ref grow);
            case "floats": return bool.TryParse(text, out floats) ? null : "true or false";
            case "angles":
                if (ValueReader.Numbers(text, 3) is not { } three)
                    return "three angles in degrees: '30 0 5'";
                angles = new(three);
                return null;
            default: throw new ArgumentException(name);
        }
    }

    public void Apply(Node node)
    {
        // An edge that a node hangs on is its own edge too, unless the template says otherwise.
        var own = pivot ?? (anchorMin == anchorMax ? anchorMin : new(.5f));
        var (from, to, stretch, at) = (anchorMin, anchorMax, size, position);
        if (fillX is { } x)
            (from.X, to.X, stretch.X, at.X) = Filled(x, own.X, at.X);
        if (fillY is { } y)
            (from.Y, to.Y, stretch.Y, at.Y) = Filled(y, own.Y, at.Y);
        node.AnchorMin = from;
        node.AnchorMax = to;
        node.Pivot = own;
        node.Stretch = stretch;
        node.Position = at;
        node.Scale = scale;
        node.Angles = angles;
        node.Lift = lift;
        node.Grow = grow;
        node.Floats = floats;
        node.Active = Active;
    }

    private static (float From, float To, float Stretch, float At) Filled((float Before, float After) edges, float pivot, float at)
    {
        var stretch = -edges.Before - edges.After;
        return (0, 1, stretch, at + edges.Before + pivot * stretch);
    }

    private string? SetAnchor(string text)
    {
        if (Spots.TryGetValue(text, out var spot))
            anchorMin = anchorMax = spot;
        else if (ValueReader.Numbers(text, 2, 4) is { } numbers)
            (anchorMin, anchorMax) = (new(numbers[0], numbers[1]), new(numbers[^2], numbers[^1]));
        else
            return $"{string.Join(", ", Spots.Keys)}, or one or two points from 0 to 1: '0 0 1 0.5'";
        return null;
    }

    private string? SetFill(string text)
    {
        var parts = text switch { "parent" => ["0"], "width" => ["0", "-"], "height" => ["-", "0"], _ => ValueReader.Split(text) };
        var edges = new float?[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            if (parts[i] == "-")
                continue;
            if (!ValueReader.TryNumber(parts[i], out var number))
                return Expected;
            edges[i] = number;
        }
        if (edges.Length is not (1 or 2 or 4))
            return Expected;
        var (left, top) = (edges[0], edges[edges.Length > 1 ? 1 : 0]);
        var (right, bottom) = edges.Length == 4 ? (edges[2], edges[3]) : (left, top);
        if (left.HasValue != right.HasValue || top.HasValue != bottom.HasValue)
            return Expected;
        fillX = left.HasValue ? (left.Value, right!.Value) : null;
        fillY = top.HasValue ? (top.Value, bottom!.Value) : null;
        return null;
    }

    private const string Expected = "parent, width, height, or distances: '24', '40 8' or 'left top right bottom', with '-' for sides that stay free";

    private static string? Number(string text, ref float into) => ValueReader.TryNumber(text, out into) ? null : "a number";

    private static string? Pair(string text, ref Vector2 into)
    {
        Vector2? read = null;
        if (Pair(text, ref read, withNames: false) is { } fault)
            return fault;
        into = read!.Value;
        return null;
    }

    private static string? Pair(string text, ref Vector2? into, bool withNames)
    {
        if (withNames && Spots.TryGetValue(text, out var spot))
            into = spot;
        else if (ValueReader.Numbers(text, 1, 2) is { } numbers)
            into = new(numbers[0], numbers[^1]);
        else
            return withNames ? $"{string.Join(", ", Spots.Keys)}, or two numbers from 0 to 1" : "one or two numbers";
        return null;
    }
}
