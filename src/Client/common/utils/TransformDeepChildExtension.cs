using Engine;

namespace common;

/// <summary>Searches for several nodes below one; inactive ones are found too. A single one is found by <see cref="Node.Find(string)"/>.</summary>
public static class TransformDeepChildExtension
{
    /// <summary>All of that name, each before those below it.</summary>
    public static List<Node> FindDeepChildren(this Node aParent, string aName)
    {
        var found = new List<Node>();
        foreach (var child in aParent.Children)
        {
            if (child.Name == aName)
                found.Add(child);
            found.AddRange(child.FindDeepChildren(aName));
        }
        return found;
    }

    /// <summary>Adds all whose name contains the text, those of one parent together.</summary>
    /// <returns>Whether there were any.</returns>
    public static bool FindDeepChildsContains(this Node aParent, string aNameContains, List<Node>? foundChildren)
    {
        if (foundChildren == null)
            return false;
        var before = foundChildren.Count;
        foundChildren.AddRange(aParent.Children.Where(child => child.Name.Contains(aNameContains, StringComparison.Ordinal)));
        aParent.Children.Each(child => child.FindDeepChildsContains(aNameContains, foundChildren));
        return foundChildren.Count > before;
    }

    /// <summary>The first visible text.</summary>
    public static Text? FindDeepChildTmp(this Node aParent) => aParent.GetBelow<Text>(onlyActive: true);
}
