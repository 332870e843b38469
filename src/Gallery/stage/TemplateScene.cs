using System.Xml.Linq;

namespace Gallery;

/// <summary>
/// A template as a scene. One that is made for others shows its parameters' names; for better values write a template that
/// uses it, with "Scene" at the end of its name, into src/Gallery/templates.
/// </summary>
internal sealed class TemplateScene(string folder, string template) : GalleryScene
{
    /// <summary>The gallery's own templates, beside the program.</summary>
    public static readonly string OwnFolder = Path.Combine(AppContext.BaseDirectory, "gallery");

    private static readonly string GameFolder = Path.Combine(AppContext.BaseDirectory, "content");

    public static IEnumerable<GalleryScene> Own => In(OwnFolder, "*Scene.xml");

    /// <summary>Without those in folders of pieces, which are nothing by themselves.</summary>
    public static IEnumerable<GalleryScene> OfTheGame => In(GameFolder, "*.xml").Where(scene => !scene.Group.EndsWith("pieces", StringComparison.OrdinalIgnoreCase));

    private string LastName => template[(template.LastIndexOf('/') + 1)..];

    public override string Name => Words(LastName);

    public override string Group => template.Contains('/') ? Words(template[..template.LastIndexOf('/')]) : "Screens";

    public override void Build(Stage stage)
    {
        var needed = XElement.Load(Path.Combine(folder, "templates", template + ".xml")).Elements("Param").Where(parameter => parameter.Attribute("value") == null)
            .Select(parameter => parameter.Attribute("name")!.Value).ToArray();
        var shown = needed.Length == 0
            ? stage.Open(template)
            : stage.OpenText("Shown", new XElement(LastName, needed.Select(parameter => new XAttribute(parameter, parameter))).ToString());
        foreach (var steps in shown.AllBelow<Sample>())
            steps.Name(stage);
    }

    private static IEnumerable<GalleryScene> In(string folder, string files)
    {
        var templates = Path.Combine(folder, "templates");
        return Directory.EnumerateFiles(templates, files, SearchOption.AllDirectories)
            .Select(file => new TemplateScene(folder, Path.GetRelativePath(templates, file).Replace('\\', '/')[..^4]));
    }
}
