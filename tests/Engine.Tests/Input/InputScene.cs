using System.Numerics;

namespace Engine.Tests;

/// <summary>A touchable rectangle that draws nothing.</summary>
internal sealed class Pane : Visual
{
    protected internal override void Draw(Painter painter) { }
}

/// <summary>A scene of panes that tell what they are told.</summary>
public abstract class InputScene : IDisposable
{
    private protected readonly HeadlessHost host = new();
    private protected readonly List<string> told = [];
    private protected readonly Node root;

    protected InputScene() => root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    public void Dispose() => host.Dispose();

    private protected string Told => told.TakeText();

    /// <summary>A pane of 100 by 100 in the middle of its parent, or moved aside by x.</summary>
    private protected static Node Pane(Node parent, string name, float x = 0, params Component[] components) => new(parent, name, node =>
    {
        node.Size = new(100, 100);
        node.X = x;
        node.Add<Pane>();
        foreach (var component in components)
            node.Add(component);
    });

    private protected static Vector2 At(float x, float y = 540) => new(x, y);
}
