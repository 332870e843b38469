namespace Engine.Tests;

public sealed class SoundSourceTests : IDisposable
{
    private readonly HeadlessHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void ASourcePlaysWhenItIsShownAndStopsWithItsNode()
    {
        var scene = host.Scenes.Open("Test", SceneContent.From(_ => { }));
        host.AddSound("music", 1);
        var node = new Node(scene.Root) { Active = false };
        var source = node.Add<SoundSource>(it =>
        {
            it.Clip = "music";
            it.Loop = it.PlayWhenEnabled = true;
            it.Volume = .5f;
        });
        source.Play();
        Assert.False(source.IsPlaying);

        node.Active = true;
        host.Run(3);
        Assert.True(source.IsPlaying);
        source.Volume = .25f;
        Assert.Equal(.25f, Assert.Single(host.Sound.Sounds).Volume);

        node.Active = false;
        Assert.Empty(host.Sound.Sounds);
        node.Active = true;
        Assert.True(source.IsPlaying);
        node.DestroyNow();
        Assert.Empty(host.Sound.Sounds);
    }
}
