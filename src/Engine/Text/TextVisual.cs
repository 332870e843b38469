using SkiaSharp;

namespace Engine;

/// <summary>A visual with a text style, whose settings can also be made one by one.</summary>
public abstract class TextVisual : Visual
{
    /// <summary>Hardly any text reaches farther over its node.</summary>
    private const float UsualOverflow = 64;

    private TextStyle style = TextStyle.Default;
    private string? material;
    private TextStyle? complete;

    public TextStyle Style { get => style; set { if (style != value) { style = value; Change(); } } }

    public string Font { get => style.Font; set => Style = style with { Font = value }; }
    public float FontSize { get => style.Size; set => Style = style with { Size = value }; }
    public int Weight { get => style.Weight; set => Style = style with { Weight = value }; }
    public bool Italic { get => style.Italic; set => Style = style with { Italic = value }; }
    public SKColorF Color { get => style.Color; set => Style = style with { Color = value }; }
    public TextGradient? Gradient { get => style.Gradient; set => Style = style with { Gradient = value }; }
    public TextOutline? Outline { get => style.Outline; set => Style = style with { Outline = value }; }
    public TextShadow? Shadow { get => style.Shadow; set => Style = style with { Shadow = value }; }
    public float LetterSpacing { get => style.LetterSpacing; set => Style = style with { LetterSpacing = value }; }
    public float LineSpacing { get => style.LineSpacing; set => Style = style with { LineSpacing = value }; }
    public TextAlign Align { get => style.Align; set => Style = style with { Align = value }; }
    public VerticalAlign VerticalAlign { get => style.VerticalAlign; set => Style = style with { VerticalAlign = value }; }
    public bool RightToLeft { get => style.RightToLeft; set => Style = style with { RightToLeft = value }; }

    /// <summary>The name of a style that is laid over this one, as by a tag.</summary>
    public string? Material { get => material; set { if (material != value) { material = value; Change(); } } }

    /// <summary>The pictures that tags call by number, from 0 on.</summary>
    [Names(ContentKind.Picture)]
    public string[] Sprites { get; set { field = value; Change(); } } = [];

    /// <summary>The style with everything that names in it stand for.</summary>
    protected TextStyle CompleteStyle => complete ??= Complete();

    /// <summary>The text as it was last drawn or asked for; null after a change.</summary>
    private protected TextLayout? Shown
    {
        get;
        set
        {
            if (field != value)
                field?.Release();
            field = value;
        }
    }

    /// <summary>How far the text may reach over its node; a text that has not been set yet is not set for this.</summary>
    internal float LikelyOverflow => Math.Max(UsualOverflow, Shown?.Overflow ?? 0);

    /// <summary>Something changed that the text depends on.</summary>
    protected virtual void Change()
    {
        complete = null;
        Shown = null;
        // Sizes can be read before the component is created.
        Node?.InvalidateLayout();
        Redraw();
    }

    protected internal override void OnDestroyed() => Shown = null;

    private TextStyle Complete()
    {
        var names = style.Names == TextNames.None ? Host.TextNames : style.Names;
        if (Sprites.Length > 0 && names.Pictures is { } pictures)
            names = names with { Pictures = new NumberedPictures(pictures, Sprites) };
        var named = style with { Names = names };
        if (material == null)
            return named;
        if (names.Materials.TryGetValue(material, out var look))
            return named.With(look);
        Host.Log.Error($"{this}: the theme has no style '{material}' for texts.{Nearest.Hint(material, names.Materials.Keys)}");
        return named;
    }
}
