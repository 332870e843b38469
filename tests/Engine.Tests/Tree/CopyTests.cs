namespace Engine.Tests;

public sealed class CopyTests : IDisposable
{
    public sealed class Row : Component
    {
        public string? Text;
        public Node? Icon;
        public Row? Above;
        public List<Row> Rows = [];
        public Spot? Spot;
        public int Created;

        protected internal override void OnCreated() => Created++;
    }

    public sealed class Spot
    {
        public Node? At { get; set; }
    }

    private readonly HeadlessHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void ReferencesInsideACopyLeadToTheCopy()
    {
        var root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
        var outer = new Node(root, "Outer").Add<Row>();
        var list = new Node(root, "List", node => { node.Size = new(300, 200); node.X = 7; });
        var icon = new Node(list, "Icon", node => node.Active = false);
        var row = new Node(icon, "Row").Add<Row>();
        var top = list.Add<Row>(r => (r.Text, r.Icon, r.Above, r.Rows, r.Spot) = ("first", icon, outer, [row, outer], new() { At = icon }));
        var copy = list.Copy(root).Get<Row>()!;
        var copiedIcon = copy.Node.Children[0];
        Assert.Equal(("first", 2, list.CanvasBounds), (copy.Text, copy.Created, copy.Node.CanvasBounds));
        Assert.NotSame(icon, copiedIcon);
        Assert.False(copiedIcon.Active);
        Assert.Same(copiedIcon, copy.Icon);
        Assert.Same(copiedIcon, copy.Spot!.At);
        Assert.Same(icon, top.Spot!.At);
        Assert.Same(outer, copy.Above);
        Assert.Equal([copiedIcon.Children[0].Get<Row>()!, outer], copy.Rows);
    }

    [Fact]
    public void TheGamesScreensCanBeCopied()
    {
        Gallery.SampleGame.Start(host);
        foreach (var name in host.Templates.Names)
        {
            var root = host.Scenes.Open(name, SceneContent.From(_ => { })).Root;
            var screen = host.Templates.Open(name, root);
            var copy = screen.Copy(root);
            host.Step(.01);
            Assert.Equal(Parts(screen), Parts(copy));
        }
    }

    private static IEnumerable<string> Parts(Node top) => top.AllBelow<Component>().Select(component => $"{component.GetType().Name} {component.Node.Name} {component.Node.Size}");
}
