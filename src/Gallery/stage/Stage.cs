using System.Text;
using common;
using Engine;

namespace Gallery;

/// <summary>Something that a person clicks in the gallery and the tests play.</summary>
public sealed record SceneStep(string Name, Action Play);

/// <summary>Where a scene is built: in a host of its own, so that it can do what it likes with time, input and canvas.</summary>
public sealed class Stage
{
    private readonly List<SceneStep> steps = [];

    internal Stage(StageHost host, Node root) => (Host, Root) = (host, root);

    public StageHost Host { get; }

    /// <summary>The stage's game with its server, in a scene that names a <see cref="GalleryScene.Player"/>.</summary>
    public TestGame Game => Host.Game ?? throw new InvalidOperationException("The scene has no server: override its Player.");

    /// <summary>As large as the canvas.</summary>
    public Node Root { get; }

    public IReadOnlyList<SceneStep> Steps => steps;

    /// <exception cref="ArgumentException">There is none; the message names similar ones.</exception>
    public SceneStep Find(string step) => steps.Find(known => known.Name.Equals(step, StringComparison.OrdinalIgnoreCase))
        ?? throw new ArgumentException($"The scene has no step '{step}'.{Nearest.Hint(step, steps.Select(known => known.Name))}");

    /// <summary>Opens the template of that name.</summary>
    public Node Open(string template) => Host.Templates.Open(template, Root);

    /// <summary>Opens a template that stands in no file.</summary>
    public Node OpenText(string name, string template)
    {
        Host.Templates.Add("gallery", [KeyValuePair.Create(name + ".xml", () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(template)))]);
        return Open(name);
    }

    /// <summary>Opens the template that has the name of the view's class.</summary>
    public T Open<T>() where T : Component => Host.Templates.Open<T>(Root);

    public void Step(string name, Action play) => steps.Add(new(name, play));

    /// <summary>What other threads bring before the scene is complete. Pictures and tests wait for it; in the window one sees it come.</summary>
    public Func<bool> IsComplete { get; set; } = static () => true;

    /// <summary>A step that clicks the node of that name, also in a popup. Where several have it, the one that nothing covers.</summary>
    public void Click(string node, string? name = null) => Step(name ?? node, () =>
        Host.Click(Host.Root.FindDeepChildren(node).Find(Host.CanClick) ?? throw new InvalidOperationException($"There is no node '{node}' that can be clicked.")));
}
