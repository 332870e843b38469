using cardGames;
using cardGames.collectibles.controllers;
using common;
using common.collectibles;
using Engine;
using LocalServer;

namespace Gallery;

/// <summary>Gives a game the server's real albums, without the whole login.</summary>
public static class SampleAlbums
{
    private static CardGamesCollectiblesController Albums => CardGamesCollectiblesController.Instance;

    /// <summary>The album's screen; null while none is open.</summary>
    public static CollectiblesView? Screen => Singles.Find<CollectiblesView>();

    /// <summary>Logs in quickly, and fetches the list of albums as the lobby does.</summary>
    public static void LogInWithAlbums(this TestGame game)
    {
        game.LogIn();
        game.Ask<bool>(loaded => ServerPlayerStateController.Instance.GetAll(() => loaded(true)));
        game.FetchAlbums();
    }

    public static void FetchAlbums(this TestGame game)
    {
        game.Do(() => Albums.Basecontroller.ClearAllAlbumsData());
        game.Ask<bool>(arrived => Albums.GetLiveAlbums(() => arrived(true)));
    }

    /// <summary>Opens the live album, and lets its entrance pass.</summary>
    public static CollectiblesView OpenAlbum(this TestGame game, CardGamesCollectiblesController.StartingPage page = CardGamesCollectiblesController.StartingPage.Main)
    {
        game.Do(() => Albums.ShowAlbumPopup(AddMode.ShowAndRemove, page));
        game.World.RunUntil(() => game.Do(() => Screen is { Model: not null }), gameSeconds: 20, "the album");
        game.World.Run(1);
        return game.Do(() => Screen!);
    }

    /// <summary>Changes the player's album as the testers' command of that name does.</summary>
    public static void ChangeAlbum(this TestGame game, Action<Visit, PlayerAlbum> change)
    {
        var player = game.Do(() => cardGames.models.ModelManager.Instance.GetUser()!.GetID());
        game.World.Backend.Get<Albums>().Change(player, change);
    }
}
