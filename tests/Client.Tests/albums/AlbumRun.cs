using cardGames.collectibles.controllers;
using common;
using common.collectibles;
using LocalServer;

namespace Client.Tests;

/// <summary>The sample player's albums on the real server.</summary>
public abstract class AlbumRun : IDisposable
{
    protected AlbumRun()
    {
        Game = World.Join(SamplePlayer.Device);
        Game.LogInWithAlbums();
    }

    protected static CollectiblesView Screen => SampleAlbums.Screen!;

    protected static CardGamesCollectiblesController Albums => CardGamesCollectiblesController.Instance;

    protected static string? Message => (PopupManager.Instance.GetOpenPopup as MessagePopup)?.Message;

    protected TestWorld World { get; } = new(seed: 3);

    protected TestGame Game { get; }

    public void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }
}
