using System.Numerics;

namespace Engine.Tests;

public sealed class ContainerTests : IDisposable
{
    /// <summary>Stands for a text: 20 high in one line, and as much higher as it is narrower.</summary>
    private sealed class Words : Visual, IMeasured
    {
        public float Length;

        public Vector2 Measure(float width) => width >= Length ? new(Length, 20) : new(width, 20 * MathF.Ceiling(Length / width));

        protected internal override void Draw(Painter painter) { }
    }

    private readonly HeadlessHost host = new();
    private readonly Node root;

    public ContainerTests() => root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    public void Dispose() => host.Dispose();

    private Node Make<T>(Vector2 size, Action<T> set, params Action<Node>[] items) where T : Container, new() => new(root, "Box", box =>
    {
        box.Size = size;
        box.Add(set);
        foreach (var item in items)
            _ = new Node(box, "Item", item);
    });

    private static Action<Node> Sized(float width, float height, float grow = 0) => node => (node.Size, node.Grow) = (new(width, height), grow);

    private static Action<Node> Text(float length, float grow = 0) => node =>
    {
        node.Add<Words>(words => words.Length = length);
        node.Grow = grow;
    };

    private static string Places(Node box) => string.Join(" | ", box.Children.Select(item =>
    {
        var corner = item.ToCanvas(Vector2.Zero) - box.ToCanvas(Vector2.Zero);
        return FormattableString.Invariant($"{corner.X:0.#} {corner.Y:0.#} {item.Width:0.#} {item.Height:0.#}");
    }));

    [Fact]
    public void TextsOfDifferentSizeStandOnOneBaseLine()
    {
        static Action<Node> Word(float size) => node => node.Add<Text>(text => (text.Content, text.FontSize) = ("Win", size));
        var row = Make<Row>(new(400, 100), r => r.Align = Align.Baseline, Word(28), Sized(40, 40), Word(46));
        float BaseLine(int item) => row.Children[item].ToCanvas(Vector2.Zero).Y + row.Children[item].Get<Text>()!.Layout.Lines[0].BaseLine;
        Assert.Equal(BaseLine(2), BaseLine(0), .1f);
        Assert.Equal(row.ToCanvas(new(0, 50)).Y, row.Children[1].ToCanvas(new(0, 20)).Y);
    }

    [Fact]
    public void RowsPlaceShareAndMirror()
    {
        var row = Make<Row>(new(400, 100), r => (r.Gap, r.Padding) = (10, new(20, 0, 30, 0)), Sized(50, 40), Text(80), Text(30, grow: 1), Sized(40, 40));
        Assert.Equal("20 30 50 40 | 80 40 80 20 | 170 40 150 20 | 330 30 40 40", Places(row));
        row.Children[1].Active = false;
        row.Children[2].Grow = 0;
        row.Get<Row>()!.Spread = Spread.Between;
        Assert.Equal("20 30 50 40 | 80 40 80 20 | 185 40 30 20 | 330 30 40 40", Places(row));
        host.RightToLeft = true;
        row.Get<Row>()!.Spread = Spread.Start;
        Assert.StartsWith("320 30 50 40", Places(row));
    }

    [Fact]
    public void WhereARowIsFullTheLongestTextsGiveWay()
    {
        var row = Make<Row>(new(300, 100), r => r.Gap = 10, Sized(60, 40), Text(250), Text(50), Text(130));
        Assert.Equal("0 30 60 40 | 70 10 80 80 | 160 40 50 20 | 220 30 80 40", Places(row));
    }

    [Fact]
    public void SidesThatNobodySetFollowTheContent()
    {
        var column = Make<Column>(new(100, 0), c => (c.Gap, c.Align) = (-5, Align.Stretch), Sized(50, 40), Text(180), background => background.Fill());
        Assert.Equal(new Vector2(100, 75), column.Size);
        Assert.Equal("0 0 50 40 | 0 35 100 40 | 0 0 100 75", Places(column));
        column.Children[1].Get<Words>()!.Length = 250;
        column.Children[1].InvalidateLayout();
        Assert.Equal(95, column.Height);

        var outer = Make<Row>(Vector2.Zero, r => r.Gap = 10, Sized(30, 200));
        outer.Attach(column);
        Assert.Equal(new Vector2(140, 200), outer.Size);
        column.Children[0].Height = 140;
        Assert.Equal("0 0 30 200 | 40 2.5 100 195", Places(outer));
    }

    [Fact]
    public void GridsFillTheirWidthOrTheColumnsAsked()
    {
        var grid = Make<Grid>(new(250, 0), g => g.Gap = new(10, 20), [.. Enumerable.Repeat(Sized(70, 30), 5)]);
        Assert.Equal("0 0 70 30 | 80 0 70 30 | 160 0 70 30 | 0 50 70 30 | 80 50 70 30", Places(grid));
        Assert.Equal(80, grid.Height);
        grid.Get<Grid>()!.Columns = 2;
        Assert.Equal(130, grid.Height);
    }

    [Fact]
    public void AChangeArrangesOnlyWhatItReaches()
    {
        var one = Make<Row>(new(400, 100), _ => { }, Sized(50, 40));
        // The row around it isn't reached, because a plain node lies between them.
        Make<Row>(new(400, 100), _ => { }, Sized(50, 40)).Children[0].Attach(one);
        _ = one.Size;
        var before = host.Layout.Arranged;
        one.Children[0].Position = new(5, 5);
        one.Children[0].Width = 60;
        _ = one.Size;
        Assert.Equal(before + 1, host.Layout.Arranged);
    }

    [Fact]
    public void AFanHoldsItsItemsOnAnArc()
    {
        var fan = Make<Fan>(new(400, 100), f => (f.Gap, f.Spread) = (50, 10), Sized(20, 30), Sized(20, 30), Sized(20, 30));
        string Placed() => string.Join(" | ", fan.Children.Select(item => FormattableString.Invariant($"{item.X:0} {item.Y:0} {item.Turn:0}")));
        _ = fan.Size;
        Assert.Equal("-50 4 -10 | 0 0 0 | 50 4 10", Placed());
        fan.Children[2].Floats = true;
        fan.Get<Fan>()!.Spread = -10;
        _ = fan.Size;
        Assert.Equal("-25 -1 5 | 25 -1 -5 | 50 4 10", Placed());
        // One that lay between them has gone.
        (fan.Get<Fan>()!.Spread, fan.Get<Fan>()!.Parting) = (0, 1);
        _ = fan.Size;
        Assert.Equal("-50 0 0 | 50 0 0 | 50 4 10", Placed());
    }

    private sealed class Restless : Container
    {
        public bool IsCalm;
        public int Arranged;

        public override Vector2 Measure(float width) => default;

        protected internal override void Arrange()
        {
            Arranged++;
            foreach (var other in IsCalm ? [] : Node.Parent!.Children.Where(child => child != Node))
                other.InvalidateLayout();
        }
    }

    [Fact]
    public void ContainersThatNeverComeToRestAreStoppedAndCanBeMended()
    {
        var all = Enumerable.Range(0, 3).Select(_ => Make<Restless>(default, _ => { }).Get<Restless>()!).ToList();
        host.Step(.01);
        Assert.Contains("does not come to rest", Assert.Single(host.TakeErrors()).Text);
        foreach (var container in all)
            (container.IsCalm, container.Arranged) = (true, 0);
        foreach (var container in all)
            container.Node.InvalidateLayout();
        host.Step(.01);
        Assert.All(all, container => Assert.Equal(1, container.Arranged));
    }

    [Fact]
    public void AContainerThatWasSwitchedOffArrangesAgain()
    {
        var row = Make<Row>(new(400, 100), _ => { }, Sized(50, 40));
        host.Step(.01);
        row.Get<Row>()!.Enabled = false;
        _ = new Node(row, "Item") { Size = new(60, 40) };
        host.Step(.01);
        row.Get<Row>()!.Enabled = true;
        Assert.Equal("0 30 50 40 | 50 30 60 40", Places(row));
    }
}
