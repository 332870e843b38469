using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A count in the corner of something; without one it is not seen.</summary>
[Element]
public sealed class Badge() : Line(0)
{
    private string text = "";

    /// <summary>More than this is shown with a plus.</summary>
    public int Most { get; set; } = 99;

    public int Count
    {
        get;
        set
        {
            field = value;
            Text = value <= 0 ? "" : value <= Most ? value.ToString(CultureInfo.InvariantCulture) : $"{Most}+";
        }
    }

    /// <summary>A word or mark instead of a count.</summary>
    public string Text
    {
        get => text;
        set
        {
            text = value;
            if (IsCreated)
                Show();
        }
    }

    public Text? Label { get; set; }

    protected internal override void OnCreated() => Show();

    private protected override Vector2 MeasureItems(float width)
    {
        // A single digit stands in a circle.
        var size = base.MeasureItems(width);
        return size with { X = Math.Max(size.X, SizeOf(Node).Y - Around.X) };
    }

    private void Show()
    {
        if (Label != null)
            Label.Content = text;
        foreach (var child in Node.Children)
            child.Active = text != "";
    }
}
