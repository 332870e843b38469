using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public enum TextAlign { Left, Center, Right }

public enum VerticalAlign { Top, Middle, Bottom }

/// <summary>How a text is set. Lengths are canvas units.</summary>
public sealed record TextStyle
{
    /// <summary>The limit of all lengths. Styles and tags come from the content host too, and huge letters take gigabytes.</summary>
    public const float Largest = 512;

    public static TextStyle Default { get; } = new();

    public string Font { get; init; } = Fonts.Standard;
    public float Size { get; init => field = Limited(value); } = 34;
    public int Weight { get; init; } = 500;
    public bool Italic { get; init; }
    public SKColorF Color { get; init; } = new(1, 1, 1);
    public TextGradient? Gradient { get; init; }
    public TextOutline? Outline { get; init => field = value == null ? null : value with { Width = Limited(value.Width) }; }
    public TextShadow? Shadow { get; init => field = value == null ? null : value with { Blur = Limited(value.Blur) }; }

    /// <summary>Added after each letter.</summary>
    public float LetterSpacing { get; init => field = Limited(value); }

    /// <summary>From one base line to the next, in text sizes.</summary>
    public float LineSpacing { get; init => field = Limited(value); } = 1.32f;

    public TextAlign Align { get; init; }

    /// <summary>"Middle" centres what is seen: from the top of the first line's capitals to the last base line.</summary>
    public VerticalAlign VerticalAlign { get; init; } = VerticalAlign.Middle;

    /// <summary>Goes on below when a line is full. If not, only line ends in the text begin a new one.</summary>
    public bool Wrap { get; init; } = true;

    /// <summary>Text that doesn't fit ends in "…". If not, it goes on beyond its box.</summary>
    public bool Ellipsis { get; init; } = true;

    /// <summary>0 for as many as fit.</summary>
    public int MaxLines { get; init; }

    /// <summary>The text shrinks from <see cref="Size"/> down to this before it overflows; 0 keeps its size.</summary>
    public float MinSize { get; init; }

    public bool RightToLeft { get; init; }

    /// <summary>Draws tags as they are written: for names and messages from other people.</summary>
    public bool Literal { get; init; }

    public TextNames Names { get; init; } = TextNames.None;

    public TextStyle With(TextMaterial material) => this with
    {
        Font = material.Font ?? Font,
        Weight = material.Weight ?? Weight,
        Color = material.Color ?? Color,
        Gradient = material.Gradient ?? (material.Color == null ? Gradient : null),
        Outline = material.Outline ?? Outline,
        Shadow = material.Shadow ?? Shadow,
    };

    internal static bool IsWithinLimit(float length) => Math.Abs(length) <= Largest;

    private static float Limited(float length, [CallerMemberName] string name = "") =>
        IsWithinLimit(length) ? length : throw new ArgumentException($"A text's {name} can't be {length}; at most {Largest} is allowed.");
}

/// <summary>From the top of the capitals in the first line to the last base line.</summary>
public sealed record TextGradient(SKColorF Top, SKColorF Middle, SKColorF Bottom)
{
    public TextGradient(SKColorF top, SKColorF bottom) : this(top, Colors.Mix(top, bottom, .5f), bottom) { }
}

public sealed record TextOutline(SKColorF Color, float Width);

/// <summary>A copy below the text. Without blur it costs no more than the letters themselves.</summary>
public sealed record TextShadow(SKColorF Color, float X, float Y, float Blur = 0);

/// <summary>What a <c>&lt;material=name&gt;</c> changes; what is null stays as it was.</summary>
public sealed record TextMaterial
{
    public string? Font { get; init; }
    public int? Weight { get; init; }
    public SKColorF? Color { get; init; }
    public TextGradient? Gradient { get; init; }
    public TextOutline? Outline { get; init; }
    public TextShadow? Shadow { get; init; }
}

/// <summary>What tags can name. A theme makes one for its texts; a text with pictures of its own exchanges those.</summary>
public sealed record TextNames
{
    public static TextNames None { get; } = new();

    public IInlinePictures? Pictures { get; init; }
    public IReadOnlyDictionary<string, TextMaterial> Materials { get; init; } = new Dictionary<string, TextMaterial>();
    public IReadOnlyDictionary<string, SKColorF> Colors { get; init; } = new Dictionary<string, SKColorF>();

    /// <summary>Called with each tag that is passed over because its value exceeds <see cref="TextStyle.Largest"/>.</summary>
    public Action<string>? TagRefused { get; init; }
}

/// <summary>Pictures that stand in a line of text. Tags call them by name or number: <c>&lt;sprite=1&gt;</c>, <c>&lt;sprite name=coin&gt;</c>.</summary>
public interface IInlinePictures
{
    /// <summary>Width by height, or null if there is no such picture.</summary>
    float? Ratio(string name);

    void Draw(SKCanvas canvas, string name, SKRect place, SKColorF tint);
}
