namespace Engine;

/// <summary>Where something is written in a content file.</summary>
public readonly record struct FilePlace(string File, int Line, int Column)
{
    public override string ToString() => $"{File}({Line},{Column})";
}

/// <summary>A mistake in a content file.</summary>
public sealed record Problem(FilePlace Place, string Text)
{
    public override string ToString() => $"{Place}: {Text}";
}

/// <summary>Tells all mistakes of a template or theme at once.</summary>
public sealed class ContentException(IReadOnlyList<Problem> problems) : Exception(string.Join('\n', problems))
{
    public IReadOnlyList<Problem> Problems { get; } = problems;
}

/// <summary>Collects the mistakes found in one pass. A template used twice says its own only once.</summary>
internal sealed class Problems
{
    private readonly List<Problem> found = [];
    private readonly HashSet<Problem> known = [];

    /// <summary>File by file, from top to bottom.</summary>
    public IReadOnlyList<Problem> Found => [.. found.OrderBy(p => p.Place.File, StringComparer.Ordinal).ThenBy(p => p.Place.Line).ThenBy(p => p.Place.Column)];

    public void Add(FilePlace place, string text)
    {
        var problem = new Problem(place, text);
        if (known.Add(problem))
            found.Add(problem);
    }

    public void ThrowIfAny()
    {
        if (found.Count > 0)
            throw new ContentException(Found);
    }
}
