using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Shows a text in its node's rectangle. It is set anew only after something changed; sizes can be read at once.</summary>
[Element(Content = nameof(Content))]
public class Text : TextVisual, IMeasured
{
    private string content = "";
    private TextLayout? measured;
    private float measuredFor;

    /// <summary>May contain tags, unless the text is <see cref="Literal"/>.</summary>
    public string Content { get => content; set { if (content != value) { content = value; Change(); } } }

    /// <inheritdoc cref="TextStyle.Literal"/>
    public bool Literal { get => Style.Literal; set => Style = Style with { Literal = value }; }

    /// <inheritdoc cref="TextStyle.MinSize"/>
    public float MinFontSize { get => Style.MinSize; set => Style = Style with { MinSize = value }; }

    /// <inheritdoc cref="TextStyle.Wrap"/>
    public bool Wrap { get => Style.Wrap; set => Style = Style with { Wrap = value }; }

    /// <inheritdoc cref="TextStyle.Ellipsis"/>
    public bool Ellipsis { get => Style.Ellipsis; set => Style = Style with { Ellipsis = value }; }

    /// <inheritdoc cref="TextStyle.MaxLines"/>
    public int MaxLines { get => Style.MaxLines; set => Style = Style with { MaxLines = value }; }

    /// <summary>The text as it is shown.</summary>
    public TextLayout Layout => SetInto(Node.Size);

    /// <summary>What the text needs if only its own line ends count.</summary>
    public float PreferredWidth => Measure(float.PositiveInfinity).X;

    public Vector2 Measure(float width)
    {
        if (measured == null || measuredFor != width)
        {
            measured = Set(CompleteStyle with { MinSize = 0 }, width, float.PositiveInfinity);
            measuredFor = width;
        }
        return new(measured.Width, measured.Height);
    }

    protected internal override float Overflow => SetInto(Node.CurrentSize).Overflow;

    protected internal override void Draw(Painter painter) =>
        SetInto(Node.CurrentSize).Draw(painter.Canvas, Tint.WithAlpha(Tint.Alpha * painter.Opacity));

    protected override void Change()
    {
        measured = null;
        base.Change();
    }

    private TextLayout SetInto(Vector2 size)
    {
        var box = new SKSize(size.X, size.Y);
        if (Shown?.Box == box)
            return Shown;
        // A node that follows its text has just this size.
        var isMeasured = measured?.Box == box && MinFontSize == 0;
        return Shown = isMeasured ? measured! : Set(CompleteStyle, size.X, size.Y);
    }

    private TextLayout Set(TextStyle style, float width, float height)
    {
        using var piece = Host.Frames?.Begin("setting texts");
        return new(content, style, width, height);
    }
}
