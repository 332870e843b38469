using System.Text.RegularExpressions;

namespace Gallery;

/// <summary>
/// Something to look at and to try out. The gallery finds every class that derives from this, and every template: one that
/// has the name of a scene is shown by it, the others as they stand.
/// </summary>
public abstract partial class GalleryScene
{
    /// <summary>Without one, the words of the class name without "Scene": QuestionScene is "Question".</summary>
    public virtual string Name => Words(GetType().Name);

    /// <summary>Without one, the last part of the namespace.</summary>
    public virtual string Group => Words(GetType().Namespace![(GetType().Namespace!.LastIndexOf('.') + 1)..]);

    /// <summary>The picture behind everything; null for screens that have their own.</summary>
    public virtual string? Ground => "room";

    /// <summary>For a scene that exists in one brand only; null shows it in the brand that is chosen.</summary>
    public virtual string? Brand => null;

    /// <summary>The device of the player, for a scene that needs a server: it runs in a <see cref="TestWorld"/> then.</summary>
    public virtual string? Player => null;

    /// <summary>Runs before <see cref="Build"/> in a scene with a <see cref="Player"/>, outside of a step: it may let time pass.</summary>
    public virtual void Prepare(TestGame game) => game.LogIn();

    /// <summary>Makes the nodes, and names steps by <see cref="Stage.Step"/>.</summary>
    public abstract void Build(Stage stage);

    public override string ToString() => Name;

    /// <summary>"RoundEndScene" becomes "Round end".</summary>
    internal static string Words(string name)
    {
        var stem = name.EndsWith("Scene", StringComparison.Ordinal) && name != "Scene" ? name[..^5] : name;
        var words = NewWord().Replace(stem, " ").Replace('_', ' ').ToLowerInvariant();
        return char.ToUpperInvariant(words[0]) + words[1..];
    }

    [GeneratedRegex("(?<=[a-z0-9])(?=[A-Z])")]
    private static partial Regex NewWord();
}
