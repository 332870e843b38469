namespace Engine;

/// <summary>One line of a laid out text, with the blanks at its end but without the line end.</summary>
/// <param name="Start">Where it begins in <see cref="TextLayout.Text"/>.</param>
/// <param name="Size">The largest text size on it.</param>
public readonly record struct TextLine(int Start, int End, float X, float Width, float BaseLine, float Size)
{
    /// <summary>Inter's measures, in text sizes. They count for all letters, so that a name in another script moves nothing.</summary>
    public const float Ascent = .96875f, Descent = .2415f, CapHeight = .7273f;

    public float Top => BaseLine - Ascent * Size;
    public float Height => (Ascent + Descent) * Size;
}
