using Engine;

namespace Gallery;

/// <summary>All scenes, by group and name.</summary>
public sealed class SceneList
{
    public SceneList()
    {
        var scenes = typeof(GalleryScene).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(GalleryScene)) && !type.IsAbstract && type.GetConstructor([]) != null)
            .Select(type => (GalleryScene)Activator.CreateInstance(type)!).Concat(TemplateScene.Own).ToList();
        scenes.AddRange(TemplateScene.OfTheGame.Where(scene => !scenes.Exists(known => IsCalled(known, scene.Name))).ToArray());
        All = [.. scenes.OrderBy(scene => Rank(scene.Group))
            .ThenBy(scene => scene.Group, StringComparer.OrdinalIgnoreCase)
            .ThenBy(scene => scene.Name, StringComparer.OrdinalIgnoreCase)];
    }

    public IReadOnlyList<GalleryScene> All { get; }

    /// <summary>Finds a scene by its name, with its group before it or not: "piggy popup" or "Piggy/PiggyPopup".</summary>
    /// <exception cref="ArgumentException">There is none; the message names similar ones.</exception>
    public GalleryScene Find(string name)
    {
        if (All.FirstOrDefault(scene => IsCalled(scene, name)) is { } found)
            return found;
        var longer = All.Where(scene => Plain(scene.Group + scene.Name).Contains(Plain(name), StringComparison.Ordinal)).ToList();
        throw new ArgumentException($"There is no scene '{name}'.{Nearest.Hint(name, (longer.Count > 0 ? longer : All).Select(scene => scene.Name))}");
    }

    /// <summary>Whole screens come first, and last what is only seen within others.</summary>
    private static int Rank(string group) => group switch { "Screens" => 0, "Parts" => 2, _ => 1 };

    private static bool IsCalled(GalleryScene scene, string name) => Plain(name) is var plain && (plain == Plain(scene.Name) || plain == Plain(scene.Group + scene.Name));

    private static string Plain(string name) => string.Concat(name.Where(char.IsLetterOrDigit)).ToLowerInvariant();
}
