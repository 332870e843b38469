/*
 * Times a whole step and a layout alone on a tree of rows that SetUp builds once, at two sizes ten
 * times apart, so that the growth can be read from the results.
 */
using BenchmarkDotNet.Attributes;
using Engine;

/// <summary>Updates and layout must grow in a straight line with the number of nodes.</summary>
public class TreeBenchmarks
{
    private sealed class Mover : Component
    {
        protected internal override void OnUpdate() => Node.Turn += 1;
    }

    private readonly HeadlessHost host = new();
    private readonly List<Node> rows = [];

    [Params(1_000, 10_000)]
    public int Nodes { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        var root = host.Scenes.Open("Tree", SceneContent.From(_ => { })).Root;
        // A row and its 9 children are 10 nodes, so 1,000 nodes make 100 rows.
        for (var i = 0; i < Nodes / 10; i++)
        {
            rows.Add(new Node(root, "Row", row =>
            {
                row.Add<Row>();
                for (var k = 0; k < 9; k++)
                    new Node(row) { Size = new(10 + k, 20) }.Add<Mover>();
            }));
        }
        host.Step(.01);
    }

    [Benchmark]
    public void Update() => host.Step(1.0 / 60);

    [Benchmark]
    public void Layout()
    {
        // The first child's width goes from 10 to 20 and back to 10, so each call finds every row
        // changed.
        foreach (var row in rows)
            row.Children[0].Width = 30 - row.Children[0].Width;
        _ = rows[0].Size;
    }
}
