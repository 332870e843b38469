using Gallery;

namespace Engine.Tests;

public sealed class SceneTests
{
    [Fact]
    public void EveryStepOfEveryScenePlaysWithoutAnError() =>
        Assert.Empty(new SceneList().All.AsParallel().SelectMany(Play));

    private static IEnumerable<string> Play(GalleryScene scene)
    {
        using var host = new StageHost(scene, new Look { Width = 480, Height = 270 });
        host.Settle();
        foreach (var step in host.Stage.Steps)
        {
            host.Play(step);
            host.Settle();
        }
        host.Picture().Dispose();
        return host.TakeErrors().Select(line => $"{scene}: {line.Text}");
    }

    [Fact]
    public void ScenesAreFoundByTheirNameHoweverItIsWritten()
    {
        var scenes = new SceneList();
        var engine = scenes.Find("Engine");
        Assert.Same(engine, scenes.Find("ENGINE"));
        Assert.Contains("'Engine'", Assert.Throws<ArgumentException>(() => scenes.Find("engin")).Message);
    }
}
