using System.Text;

namespace Engine.Tests;

/// <summary>A scene of controls as the game's templates make them.</summary>
public abstract class ControlScene : IDisposable
{
    private protected readonly HeadlessHost host = new();
    private protected readonly Node root;
    private readonly List<string> told = [];

    protected ControlScene()
    {
        host.Templates.Elements.Add(typeof(rummy.Game).Assembly);
        host.Templates.Elements.Add(typeof(ControlScene).Assembly);
        host.Templates.Theme = host.Templates.ReadTheme("kavrels");
        root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
    }

    public void Dispose() => host.Dispose();

    /// <summary>What was told since the last look.</summary>
    private protected string Told => told.TakeText();

    private protected void Tell(string what) => told.Add(what);

    private protected Node Open(string template)
    {
        host.Templates.Add("test", [KeyValuePair.Create("templates/test.xml", () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(template)))]);
        var node = host.Templates.Open("test", root);
        host.Step(0);
        return node;
    }

    private protected T Open<T>(string template) where T : Component => Open(template).GetBelow<T>()!;
}
