namespace Engine;

/// <summary>
/// Ends a template that unfolds without measure. Templates come from the content host too, and a few small files can
/// multiply nodes or texts by using each other, their slots or their parameters several times.
/// </summary>
internal sealed class ExpansionLimit
{
    public const int MostDepth = 128;

    private const int MostElements = 20_000;
    private const int MostCharacters = 4_000_000;

    private int depth;
    private int elements;
    private long characters;

    /// <summary>Counts an element; those that follow lie inside it until <see cref="Leave"/>.</summary>
    /// <exception cref="ContentException">A limit is exceeded.</exception>
    public void Enter(FilePlace place)
    {
        if (++depth > MostDepth)
            throw Exceeded(place, $"the template nests elements and other templates more than {MostDepth} deep.");
        if (++elements > MostElements)
            throw Exceeded(place, $"the template unfolds to more than {MostElements} elements.");
    }

    public void Leave() => depth--;

    /// <summary>Counts finished parts that are put in at the present place.</summary>
    public void Count(List<Part> parts)
    {
        foreach (var part in parts)
        {
            Enter(part.Place);
            Count(part.Text?.Text ?? "", part.Place);
            foreach (var value in part.Attributes.Values)
                Count(value.Text, value.Place);
            Count(part.Children);
            Count(part.Data);
            Leave();
        }
    }

    public void Count(string text, FilePlace place)
    {
        characters += text.Length;
        if (characters > MostCharacters)
            throw Exceeded(place, $"the template unfolds to more than {MostCharacters} characters.");
    }

    private static ContentException Exceeded(FilePlace place, string text) => new([new(place, text)]);
}
