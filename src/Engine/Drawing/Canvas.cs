namespace Engine;

/// <summary>
/// Draws its branch by a number of its own instead of by its place in the tree: the rest of the window counts as 0,
/// equal numbers follow the tree. The groups above go on counting, clips above don't.
/// </summary>
[Element]
public sealed class Canvas : Component
{
    private int order;
    private bool encloses;

    /// <summary>Above everything that can be ordered: for what must never be covered.</summary>
    public const int Top = int.MaxValue;

    public int Order
    {
        get => order;
        set
        {
            order = value;
            Reorder();
        }
    }
    /// <summary>Canvases inside count only among themselves, so that nothing of a popup gets above what covers it.</summary>
    public bool Encloses
    {
        get => encloses;
        set
        {
            encloses = value;
            Reorder();
        }
    }
}
