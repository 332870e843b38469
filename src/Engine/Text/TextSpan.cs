using SkiaSharp;
using Topten.RichTextKit;

namespace Engine;

/// <summary>A stretch of text between two tags.</summary>
internal readonly record struct TextSpan(string Text, SpanStyle Style);

/// <summary>How a span is set: the text's style as the tags before the span have changed it.</summary>
internal sealed record SpanStyle(TextStyle Text) : IStyle
{
    /// <summary>Height of a picture in the line, in text sizes.</summary>
    public const float PictureHeight = 1.12f;

    private const float PictureGap = .16f;

    public bool Underlined { get; init; }
    public bool Struck { get; init; }

    /// <summary>The strike's own colour, or null for the letters'.</summary>
    public SKColorF? StrikeColor { get; init; }

    /// <summary>Whether lines may not end within the span.</summary>
    public bool Unbroken { get; init; }

    public string? Picture { get; init; }
    public float PictureRatio { get; init; }

    /// <summary>The room between the picture and what stands before and after it, in text sizes.</summary>
    public float GapBefore { get; init; } = PictureGap;

    public float GapAfter { get; init; } = PictureGap;

    /// <summary>The gaps in units; 0 for letters.</summary>
    public float RoomBefore => Picture == null ? 0 : Text.Size * GapBefore;

    public float RoomAfter => Picture == null ? 0 : Text.Size * GapAfter;

    public SKTypeface Face => Fonts.Face(Text.Font, Text.Weight);

    public SpanStyle Scaled(float scale) =>
        scale == 1 ? this : this with { Text = Text with { Size = Text.Size * scale, LetterSpacing = Text.LetterSpacing * scale } };

    float IStyle.FontSize => Text.Size;

    // The character that stands for a picture has no width of its own.
    float IStyle.LetterSpacing => Picture == null ? Text.LetterSpacing : RoomBefore + Text.Size * PictureHeight * PictureRatio + RoomAfter;

    string IStyle.FontFamily => Text.Font;
    int IStyle.FontWeight => Text.Weight;
    SKFontStyleWidth IStyle.FontWidth => SKFontStyleWidth.Normal;
    bool IStyle.FontItalic => Text.Italic;
    UnderlineStyle IStyle.Underline => UnderlineStyle.None;
    StrikeThroughStyle IStyle.StrikeThrough => StrikeThroughStyle.None;
    float IStyle.LineHeight => 1;
    SKColor IStyle.TextColor => default;
    SKColor IStyle.BackgroundColor => default;
    SKColor IStyle.HaloColor => default;
    float IStyle.HaloWidth => 0;
    float IStyle.HaloBlur => 0;
    FontVariant IStyle.FontVariant => FontVariant.Normal;
    TextDirection IStyle.TextDirection => TextDirection.Auto;
    char IStyle.ReplacementCharacter => '\0';
}

internal sealed class SpanFaces : FontMapper
{
    public static SpanFaces Instance { get; } = new();

    public override SKTypeface TypefaceFromStyle(IStyle style, bool ignoreFontVariants) => ((SpanStyle)style).Face;
}
