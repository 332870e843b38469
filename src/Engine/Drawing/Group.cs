using SkiaSharp;

namespace Engine;

/// <summary>Settings for a node and all below it.</summary>
[Element]
public sealed class Group : Component
{
    private SKColorFilter? filter;
    private float filterGrey;
    private float opacity = 1;
    private float grey;
    private bool ignoresGroups;

    public Group() => AtEnd(() => filter?.Dispose());

    /// <summary>Fades the whole as one picture.</summary>
    public float Opacity
    {
        get => opacity;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (opacity == value)
                return;
            opacity = value;
            Redraw();
        }
    }

    /// <summary>Shows nothing before all of its pictures are there: for what is built of several.</summary>
    public bool IsWhole { get; set { field = value; Redraw(); } }

    /// <summary>Shows nothing until all of its pictures are there for the first time, or until somebody ends the wait. Then pictures come one by one.</summary>
    public bool AppearsWhole { get; set { field = value; Redraw(); } }

    /// <summary>What is shown meanwhile. Its node can be inactive.</summary>
    public Picture? StandIn { get; set { field = value; Redraw(); } }

    /// <summary>0 shows the colours, 1 only grey.</summary>
    public float Grey { get => grey; set { grey = Math.Clamp(value, 0, 1); Redraw(); } }

    /// <summary>Whether controls inside react to the pointer. They are found all the same.</summary>
    public bool Reacts { get; set; } = true;

    /// <summary>Whether the pointer finds what is inside. If not, it finds what lies behind.</summary>
    public bool Blocks { get; set { field = value; Redraw(); } } = true;

    /// <summary>Leaves out the settings of the groups above.</summary>
    public bool IgnoresGroups { get => ignoresGroups; set { ignoresGroups = value; Reorder(); } }

    internal void DrawAgain() => Redraw();

    internal SKColorFilter? GreyFilter
    {
        get
        {
            if (grey == filterGrey)
                return filter;
            filterGrey = grey;
            filter?.Dispose();
            filter = ColorFilters.Make(new(1, 1, 1), grey);
            return filter;
        }
    }
}
