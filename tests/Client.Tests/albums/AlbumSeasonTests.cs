using cardGames.collectibles.controllers;
using cardGames.models;
using common;
using LocalServer;

namespace Client.Tests;

public sealed class AlbumSeasonTests
{
    /// <summary>Whoever looks on hears it from the lobby's button.</summary>
    [Fact]
    public void ASeasonThatHasEndedWhileThePlayerWasAwayIsNotFollowedWithoutAWord()
    {
        using var world = new TestWorld(seed: 3);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(5);
        var ended = Album!.Value;
        world.Backend.Get<Albums>().EndInAMinute(ModelManager.Instance.GetUser()!.GetID());
        game.Dispose();
        world.Skip(TimeSpan.FromMinutes(2));

        game = world.Launch(SamplePlayer.Device).RunToLobby();
        var told = 0;
        for (var second = 0; second < 20; second++)
        {
            world.Run(1);
            if (PopupManager.Instance.GetOpenPopup is not { IsClosing: false } popup)
                continue;
            told += popup is MessagePopup { Message: var text } && text.StartsWith("Thank you for taking part in the album") ? 1 : 0;
            PopupManager.Instance.HidePopup(popup);
        }
        Assert.Equal((1, ended + 1), (told, Album));
    }

    private static int? Album => CardGamesCollectiblesController.Instance.Basecontroller.GetCurrentAlbum()?.id;
}
