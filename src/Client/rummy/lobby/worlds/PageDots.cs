using Engine;

namespace rummy.views;

/// <summary>A row of dots, of which one is lit.</summary>
[Element]
public sealed class PageDots : Component
{
    private const double FadeTime = .15;

    /// <summary>Has a child "Lit".</summary>
    public Template dot = null!;

    /// <summary>The index of the lit dot.</summary>
    public int Current { get; private set; }

    public void SetCount(int count)
    {
        while (Node.Children.Count > count)
            Node.Children[^1].DestroyNow();
        while (Node.Children.Count < count)
            dot.Open(Node);
    }

    public void Light(int index)
    {
        Current = index;
        foreach (var child in Node.Children)
            child.Find("Lit")!.FadeTo(child.Index == index ? 1 : 0, FadeTime);
    }
}
