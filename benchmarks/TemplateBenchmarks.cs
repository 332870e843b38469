/*
 * Measures three ways to the same popup: opened from its template, copied from a living one, and
 * opened after a reload of the templates. SetUp makes the host, the root and the popup to copy
 * once, and the benchmarks share them. All of them finish in End, which destroys the new popup, so
 * that the root doesn't fill up from call to call.
 */
using System.Text;
using BenchmarkDotNet.Attributes;
using Engine;

/// <summary>Opening a popup of 100 nodes from its template, and copying it.</summary>
[MemoryDiagnoser]
public class TemplateBenchmarks
{
    private readonly HeadlessHost host = new();
    private Node root = null!;
    private Node popup = null!;

    [GlobalSetup]
    public void SetUp()
    {
        var row = """
            <Node name="Row" size="400 80" Group.opacity="0.9">
              <Shape fill="parent" corner="12" color="#12442F" stroke="#D9AE52" strokeWidth="2"/>
              <Shape anchor="left" size="64 64" form="ellipse" x="8"/>
              <Text anchor="center" fontSize="32" color="#FFF7E4">Missions</Text>
            </Node>
            """;
        // 24 rows of 4 nodes make 96, and the outer node, its shape, Rows and the title make it
        // 100.
        var text = $"<Node size='980 560'><Shape fill='parent'/><Node name='Rows' fill='40'>{string.Concat(Enumerable.Repeat(row, 24))}</Node><Text>Title</Text></Node>";
        // Each call makes a new stream, so the text can be read again after Reload.
        host.Templates.Add("benchmark", [KeyValuePair.Create("popup.xml", () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(text)))]);
        root = host.Scenes.Open("Benchmark", SceneContent.From(_ => { })).Root;
        popup = host.Templates.Open("popup", root);
        host.Step(.01);
    }

    [Benchmark]
    public void Open() => End(host.Templates.Open("popup", root));

    [Benchmark]
    public void Copy() => End(popup.Copy(root));

    [Benchmark]
    public void ReadCompileAndOpen()
    {
        host.Templates.Reload();
        Open();
    }

    // A size is read after the layout, for which the texts are set.
    private static void End(Node popup)
    {
        _ = popup.Size;
        popup.DestroyNow();
    }
}
