using Engine;

namespace common;

/// <summary>Searches for nodes below one; inactive ones are found too.</summary>
public static class TransformDeepChildExtension
{
    /// <summary>As <see cref="Node.Find(string)"/>, but the name may be a path, which can begin at any depth.</summary>
    public static Node? FindDeepChild(this Node aParent, string aName) => aName.Contains('/')
        ? aParent.FindPath(aName) ?? aParent.Children.Select(child => child.FindDeepChild(aName)).NotNull().FirstOrDefault()
        : aParent.Find(aName);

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
