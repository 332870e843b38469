using LocalServer;

namespace Client.Tests;

/// <summary>The album's screen out of its bundle, with the real server.</summary>
public sealed class AlbumScreenTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public AlbumScreenTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogInWithAlbums();
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void Opens()
    {
        try { game.OpenAlbum(); } finally { foreach (var e in game.Host.TakeErrors()) Console.WriteLine("ERR " + e); foreach (var e in world.Backend.Errors.Take()) Console.WriteLine("SRV " + e); }
    }
}
