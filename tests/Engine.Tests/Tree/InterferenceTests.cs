using System.Numerics;

namespace Engine.Tests;

/// <summary>Whatever the game does within a callback, all others live on, each in the promised order.</summary>
public sealed class InterferenceTests
{
    private static readonly Vector2 Middle = new(960, 540);

    private static readonly Dictionary<string, Action<Actor>> Interferences = new()
    {
        ["destroy now"] = actor => actor.Node.DestroyNow(),
        ["destroy later"] = actor => actor.Node.Destroy(),
        ["destroy the component"] = actor => actor.DestroyNow(),
        ["destroy the parent"] = actor => actor.Node.Parent?.DestroyNow(),
        ["destroy the child"] = actor => actor.Node.Find("Inner")?.DestroyNow(),
        ["switch the node"] = actor => actor.Node.Active = !actor.Node.Active,
        ["switch the node twice"] = actor => actor.Node.Active = !(actor.Node.Active = !actor.Node.Active),
        ["switch the component"] = actor => actor.Enabled = !actor.Enabled,
        ["switch the component twice"] = actor => actor.Enabled = !(actor.Enabled = !actor.Enabled),
        ["detach"] = actor => actor.Node.Detach(),
        ["move"] = actor => Move(actor.Node),
        ["move the child"] = actor => Move(actor.Node.Find("Inner")),
        ["add a component"] = actor => actor.Node.Add<Group>(),
        ["resize"] = actor => actor.Node.Size += Vector2.One,
        ["open a scene"] = actor => actor.Host.Scenes.Open("Next", SceneContent.From(_ => { })),
        ["fail"] = _ => throw new InvalidOperationException("on purpose"),
    };

    private static void Move(Node? node)
    {
        if (node.IsAlive() && node.Host.Root.Find("Refuge") is { } refuge)
            refuge.Attach(node);
    }

    [Theory]
    [InlineData("created", "enabled", "started", "update", "late update", "disabled", "destroyed", "resized", "loaded", "draw")]
    [InlineData("down", "up", "click", "begin drag", "drag", "end drag", "enter", "exit", "key", "selected", "deselected")]
    [InlineData("routine", "routine's end", "task", "delay", "tween", "tween's end", "call", "clip's end")]
    public void EveryLifeKeepsItsOrder(params string[] callbacks)
    {
        var faults = new List<string>();
        foreach (var callback in callbacks)
        {
            foreach (var (name, interfere) in Interferences)
            {
                if (FaultAfter(callback, interfere) is { } fault)
                    faults.Add($"{name} in '{callback}': {fault}");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static string? FaultAfter(string callback, Action<Actor> interfere)
    {
        using var host = new HeadlessHost();
        var all = new List<Actor>();
        var isDone = false;
        host.Scenes.Loaded += _ => all.Find(actor => actor.Node.Name == "Middle")?.Say("loaded");
        Open(host, all, (actor, what) =>
        {
            if (isDone || what != callback)
                return;
            isDone = true;
            interfere(actor);
        });
        var last = Play(host, all);
        var errors = host.TakeErrors().Where(error => !error.Text.Contains("on purpose") && !error.Text.Contains("it is being destroyed"));
        return !isDone ? "it never came"
            : errors.Select(error => error.ToString()).FirstOrDefault()
            ?? (last is null or "late update" ? null : $"the others stand still after '{last}'")
            ?? all.Select(actor => actor.Fault).FirstOrDefault(fault => fault != null);
    }

    private static void Open(HeadlessHost host, List<Actor> all, Action<Actor, string> interfere)
    {
        void Make(Node parent, string name, Action<Node>? fill = null) => new Node(parent, name, node =>
        {
            node.Size = new(100, 100);
            node.Add<Actor>(actor => (actor.All, actor.Then) = (all, name == "Middle" ? interfere : null));
            node.Add<Animator>(animator => animator.Clips = new([new("clip", .03) { Calls = [new(.01, nameof(Actor.Say), "call")] }]));
            fill?.Invoke(node);
        });
        host.Scenes.Open("Test", SceneContent.From(root =>
        {
            _ = new Node(root, "Refuge");
            Make(root, "Before");
            Make(root, "Outer", outer => Make(outer, "Middle", middle => Make(middle, "Inner", inner => inner.Visual!.Touchable = false)));
            Make(root, "After", after => after.X = 300);
        }));
    }

    /// <summary>Lets everything happen to the actors; answers what the last of them was told before the end.</summary>
    private static string? Play(HeadlessHost host, List<Actor> all)
    {
        host.Run(.1);
        host.Picture().Dispose();
        host.Click(Middle);
        host.PressKey(KeyCode.A);
        host.Drag(Middle, Middle + new Vector2(40, 0), 2);
        host.Click(new Vector2(1260, 540));
        foreach (var actor in all.Where(actor => actor.IsAlive()).ToList())
            actor.Node.Width++;
        if (host.Root.Find("Outer") is { } outer)
        {
            outer.Active = false;
            host.Step(.01);
            outer.Active = true;
            host.Step(.01);
            outer.Destroy();
        }
        host.Step(.01);
        var last = host.Root.Find("After")?.Get<Actor>()?.Told[^1];
        foreach (var scene in host.Scenes.All.ToList())
            host.Scenes.Unload(scene);
        host.Step(.01);
        return last;
    }
}
