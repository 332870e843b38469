using SkiaSharp;

namespace Engine.Tests;

public sealed class HostTests : IDisposable
{
    private static readonly PerHost<string> name = new();

    private readonly HeadlessHost host = new(192, 108);
    private readonly List<string> told = [];
    private readonly Node root;

    public HostTests() => root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    public void Dispose() => host.Dispose();

    private sealed class Follower : Component
    {
        public Action? Update, Resized;

        protected internal override void OnUpdate() => Update?.Invoke();

        protected internal override void OnResized() => Resized?.Invoke();
    }

    private sealed class Sketch(Action<SKCanvas> draw) : Visual
    {
        public bool WasStarted;

        protected internal override void OnStarted() => WasStarted = true;

        protected internal override void Draw(Painter painter) => draw(painter.Canvas);
    }

    [Fact]
    public void EachHostFindsItsOwnThingsAlsoWithinAStepOfAnother()
    {
        name.Value = "outer";
        using var inner = new HeadlessHost();
        inner.Do(() => name.Value = "inner");
        inner.Resized += () => told.Add("resized " + name.Value);
        inner.BackgroundChanged += _ => told.Add("background " + name.Value);
        new Node(root).Add<Follower>(follower => follower.Update = () =>
        {
            inner.Step(.01);
            inner.SetSize(800, 600);
            inner.SetMinimised(true);
            inner.Do(() => told.Add("does " + name.Value));
            told.Add(name.Value);
        });
        host.Step(.01);
        Assert.Equal(["resized inner", "background inner", "does inner", "outer"], told);
    }

    [Fact]
    public void WhatIsMadeForANewSizeStartsBeforeItIsDrawn()
    {
        Sketch? made = null;
        var row = new Node(root, "Row", node =>
        {
            node.Size = new(100, 100);
            node.Add<Row>();
            _ = new Node(node, "Item", item => item.Add<Follower>().Node.Grow = 1);
        });
        host.Step(.01);
        row.GetBelow<Follower>()!.Resized = () => new Node(root, "More").Add(made = new Sketch(_ => { }));
        host.MainThread.Post(() => row.Width = 300);
        host.Step(.01);
        Assert.True(made!.WasStarted);
    }

    [Fact]
    public void AFailingDrawingSpoilsNoOther()
    {
        static Node Add(Node parent, float x, Action<SKCanvas> draw) => new(parent, "Sketch", node =>
        {
            (node.Size, node.X) = (new(100, 100), x);
            node.Add(new Sketch(draw));
        });
        using var red = new SKPaint { Color = SKColors.Red };
        Add(root, 0, canvas =>
        {
            canvas.Save();
            canvas.ClipRect(default);
            throw new InvalidOperationException("no card");
        });
        Add(root, 200, canvas => canvas.DrawRect(0, 0, 100, 100, red));
        Assert.Equal(SKColors.Red, host.ColorAt(1160, 540));
        Assert.Contains("no card", Assert.Single(host.TakeErrors()).Text);
    }
}
