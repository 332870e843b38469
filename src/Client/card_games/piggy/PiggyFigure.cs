using Engine;

namespace cardGames.piggy.views;

/// <summary>The pig itself, whose pose the clips choose.</summary>
[Element]
public sealed class PiggyFigure : Component
{
    /// <summary>Shows the child of this name. The others only turn transparent, so that their pictures are ready when their turn comes.</summary>
    public void Pose(string name)
    {
        foreach (var child in Node.Children)
            child.Get<Picture>()!.Opacity = child.Name == name ? 1 : 0;
    }
}
