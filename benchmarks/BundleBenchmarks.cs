using BenchmarkDotNet.Attributes;
using Engine;
using Gallery;

/// <summary>Opening the Gin table, also after a bundle with an unrelated template has come and gone.</summary>
public class BundleBenchmarks
{
    private readonly HeadlessHost host = new();
    private Node root = null!;

    [GlobalSetup]
    public void SetUp()
    {
        SampleGame.Start(host);
        host.Templates.Elements.Add(typeof(SampleGame).Assembly);
        host.Templates.AddFolder(Path.Combine(AppContext.BaseDirectory, "gallery"));
        root = host.Scenes.Open("Benchmark", SceneContent.From(_ => { })).Root;
    }

    [Benchmark(Baseline = true)]
    public void OpenTable() => host.Templates.Open("GinTableScreen", root).DestroyNow();

    [Benchmark]
    public void OpenTableAfterBundle()
    {
        host.Templates.Add("banner.bundle", [KeyValuePair.Create("templates/SomeBanner.xml", () => (Stream)new MemoryStream("<Node/>"u8.ToArray()))]).Dispose();
        OpenTable();
    }
}
