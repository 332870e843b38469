using System.Text;
using Engine;

namespace Client.Tests;

/// <summary>A running game with an empty scene, and a trace of what happens in it with the times.</summary>
internal sealed class BarRun : IDisposable
{
    private readonly GameRun run = new();
    private readonly List<string> trace = [];

    public BarRun() => Root = Host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    public HeadlessHost Host => run.Host;

    public Node Root { get; }

    public Template Define(string name, string xml)
    {
        Host.Templates.Add("test", [KeyValuePair.Create(name + ".xml", () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(xml)))]);
        return Host.Templates.Find(name);
    }

    public T Open<T>(string xml) where T : Component => Define("Opened", xml).Open(Root).GetBelow<T>()!;

    /// <summary>An action that notes its name, and the game time to a tenth of a second.</summary>
    public Action Note(string name) => () => trace.Add($"{name} {Host.Time.Game:0.0}");

    public string TraceAfter(double seconds)
    {
        Host.Run(seconds);
        var text = string.Join(", ", trace);
        trace.Clear();
        return text;
    }

    public void Dispose() => run.Dispose();
}
