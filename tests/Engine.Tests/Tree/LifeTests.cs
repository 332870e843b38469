namespace Engine.Tests;

public sealed class LifeTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly List<string> told = [];

    private Node Root => host.Scenes.Active!.Root;

    private string Told => told.TakeText();

    private sealed class Witness : Component
    {
        public List<string> Told = [];
        public Action<string>? Then;

        protected internal override void OnCreated() => Tell("created");
        protected internal override void OnEnabled() => Tell("enabled");
        protected internal override void OnStarted() => Tell("started");
        protected internal override void OnUpdate() => Tell("update");
        protected internal override void OnLateUpdate() => Tell("late");
        protected internal override void OnDisabled() => Tell("disabled");
        protected internal override void OnDestroyed() => Tell("destroyed");

        private void Tell(string what)
        {
            if (what is not ("update" or "late"))
                Told.Add($"{Node.Name}.{what}");
            else if (Then == null)
                Told.Add($"{Node.Name}.{what}");
            Then?.Invoke(what);
        }
    }

    public void Dispose() => host.Dispose();

    public LifeTests() => host.Scenes.Open("Test", SceneContent.From(_ => { }));

    private Node Make(string name, Node parent, Action<Node>? fill = null, Action<string>? then = null) => new(parent, name, node =>
    {
        node.Add<Witness>(w => (w.Told, w.Then) = (told, then));
        fill?.Invoke(node);
    });

    [Fact]
    public void ABranchComesToLifeParentsFirstAndEachPassWhole()
    {
        var top = Make("A", Root, a => Make("B", a, b => b.Active = false), null);
        Assert.Equal("A.created A.enabled", Told);
        host.Step(.01);
        Assert.Equal("A.started A.update A.late", Told);
        top.Find("B")!.Active = true;
        Assert.Equal("B.created B.enabled", Told);
        host.Step(.01);
        Assert.Equal("B.started A.update B.update A.late B.late", Told);
        top.Active = false;
        Assert.Equal("A.disabled B.disabled", Told);
        top.Active = true;
        host.Step(.01);
        Assert.Equal("A.enabled B.enabled A.update B.update A.late B.late", Told);
        top.DestroyNow();
        Assert.Equal("A.disabled B.disabled A.destroyed B.destroyed", Told);
        Assert.False(top.IsAlive());
    }

    [Fact]
    public void WhatIsSwitchedOffOrDestroyedOnTheWayIsLeftOut()
    {
        Make("A", Root, a => { Make("B", a); Make("C", a); }, what =>
        {
            var a = Root.Find("A")!;
            if (what == "created")
                a.Find("B")!.Active = false;
            if (what == "enabled")
                a.Find("C")!.DestroyNow();
        });
        Assert.Equal("A.created C.created A.enabled C.destroyed", Told);
    }

    [Theory]
    [InlineData("update")]
    [InlineData("late")]
    public void ANodeMadeWithinAStepTakesItsPlaceBeforeItIsDrawnAndUpdatesFromTheNextStep(string when)
    {
        Make("A", Root, null, what =>
        {
            if (what == when && Root.Find("B") == null)
                Make("B", Root);
        });
        host.Step(.01);
        Assert.Equal("A.created A.enabled A.started B.created B.enabled B.started B.late", Told);
        host.Step(.01);
        Assert.Equal("B.update B.late", Told);
    }

    [Fact]
    public void DestructionPutOffKeepsNodeAndPlaceUntilTheEndOfTheStep()
    {
        var first = Make("A", Root);
        var second = Make("B", Root);
        first.Destroy();
        Assert.True(first.IsAlive());
        Assert.Equal(1, second.Index);
        host.Step(.01);
        Assert.False(first.IsAlive());
        Assert.Equal(0, second.Index);
        second.Detach();
        Assert.EndsWith("B.disabled", Told);
        Assert.True(second.IsAlive());
    }

    [Fact]
    public void AFailingComponentIsReportedAndTheStepGoesOn()
    {
        Make("A", Root, null, what =>
        {
            if (what == "update")
                throw new InvalidOperationException("no cards");
        });
        Make("B", Root);
        host.Step(.01);
        Assert.Contains("B.update", Told);
        var error = Assert.Single(host.TakeErrors());
        Assert.Contains("Witness on Test/A: OnUpdate failed: no cards", error.Text);
        Make("C", Root, null, _ => throw new InvalidOperationException("unexpected"));
        Assert.Throws<AggregateException>(host.Dispose);
    }

    [Fact]
    public void WhatFailsInEveryFrameIsToldAgainOnlyNowAndThen()
    {
        Make("A", Root, null, what =>
        {
            if (what == "update")
                throw new InvalidOperationException("no cards");
        });
        for (var step = 0; step < 120; step++)
            host.Step(.01);
        Assert.Equal(["no cards", "no cards (10 times by now)", "no cards (100 times by now)"], host.TakeErrors().Select(error => error.Text.Split("failed: ")[1]));
    }

    [Fact]
    public void ASceneReportsItselfBetweenEnabledAndStarted()
    {
        host.Scenes.Loaded += scene => told.Add($"{scene}.loaded");
        var load = host.Scenes.Load("Lobby", held: true);
        Assert.True(load.IsDone);
        Assert.Contains("Scenes.Source is not set", host.TakeErrors()[0].Text);

        host.Scenes.Source = name => SceneContent.From(root => Make("A", root));
        var old = host.Scenes.Active!;
        var kept = Make("Kept", old.Root);
        host.Scenes.Keep(kept);
        told.Clear();
        load = host.Scenes.Load("Lobby", held: true);
        host.Step(.01);
        Assert.False(load.IsDone);
        Assert.Equal(1, load.Progress);
        load.IsHeld = false;
        told.Clear();
        host.Step(.01);
        Assert.Equal("A.created A.enabled Lobby.loaded A.started Kept.update A.update Kept.late A.late", Told);
        Assert.Equal("Lobby", host.Scenes.Active!.Name);
        Assert.False(old.IsAlive());
        Assert.True(kept.IsActive && host.Scenes.IsKept(kept));
    }

    private sealed class Broken : SceneContent
    {
        public override float Progress => throw new InvalidOperationException("no connection");

        public override void Fill(Node root) { }
    }

    [Fact]
    public void ASceneThatCantBePreparedEndsItsLoading()
    {
        host.Scenes.Source = _ => new Broken();
        var load = host.Scenes.Load("Lobby");
        host.Step(.01);
        Assert.Equal((true, null), (load.IsDone, load.Scene));
        Assert.Contains("loading scene 'Lobby' failed: no connection", Assert.Single(host.TakeErrors()).Text);
    }

    [Fact]
    public void WhatComesToLifeInANewSceneFindsItAsTheActiveOneAndMayGoOnToAnother()
    {
        host.Scenes.ActiveChanged += scene => told.Add($"active {scene}");
        host.Scenes.Open("Lobby", SceneContent.From(root => Make("A", root, null, what =>
        {
            told.Add(host.Scenes.Active!.Name);
            if (what == "enabled")
                host.Scenes.Open("Game", SceneContent.From(_ => { }));
        })));
        Assert.Equal("A.created Lobby A.enabled Lobby active Game A.disabled Game A.destroyed Game", Told);
        Assert.Equal("Game", Assert.Single(host.Scenes.All).Name);
    }

    [Fact]
    public void SearchTakesDirectChildrenFirstThenEachBranchInTurn()
    {
        var top = new Node(Root, "Top");
        var deep = new Node(new Node(new Node(top, "One"), "Two"), "Wanted");
        var late = new Node(new Node(top, "Three"), "Wanted") { Active = false };
        Assert.Same(deep, top.Find("Wanted"));
        Assert.Same(late, top.FindPath("Three/Wanted"));
        var direct = new Node(top, "Wanted");
        Assert.Same(direct, top.Find("Wanted"));
        Assert.Same(deep, top.Find("One")!.FindPart("ante"));
    }
}
