using cardGames;
using cardGames.collectibles.controllers;
using cardGames.collectibles.views;
using cardGames.models;
using common;
using common.collectibles;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.views;

namespace Client.Tests;

/// <summary>The player's first album, from its announcement to the first prize, as he plays it with the pointer.</summary>
public sealed class AlbumRoadTests
{
    [Fact]
    public void AWildCardThatExpiresWhileTheLobbyIsOpenLeavesTheCount()
    {
        using var world = new TestWorld(seed: 5);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        game.ChangeAlbum((visit, _) => visit.Player.Belongings.WildCards.Add(new(Rarity: 4, visit.Now.AddMinutes(1))));
        CardGamesCollectiblesController.Instance.NewPacksAdded(1);
        // The lobby counts once an hour, and until then the comparison leaves the packs out. After one long step the game would log in anew.
        for (var minutes = 0; minutes < 65; minutes++)
            world.Skip(TimeSpan.FromMinutes(1));
        world.Run(1);
        Assert.DoesNotContain("packs", game.DifferenceInBalances() ?? "");
    }

    [Fact]
    public void ASeasonThatEndsInTheLobbyIsFollowedByTheNext()
    {
        using var world = new TestWorld(seed: 5);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        game.ChangeAlbum((visit, album) => (album.Ends, album.Gifts.Kavrels) = (visit.Now.AddMinutes(1), 95));
        game.FetchAlbums();
        var albums = CardGamesCollectiblesController.Instance.Basecontroller;
        var ended = albums.albumModel!.id;
        world.RunUntil(() => albums.albumModel is { } next && next.id != ended, gameSeconds: 70);
        Assert.True(LobbyFooterView.Instance!.AlbumsHolder.IsActive);
        Assert.Contains(LobbyController.Instance.Lobby_view!.Node.AllBelow<CollectibleTableView>(), badge => badge.numberOfGuaranteedPacks >= 0);
        PopupManager.Instance.RemoveAllPopups();
        Assert.Equal("95/40", game.OpenAlbum().giftsBtnView._progressText.Content);
    }

    [Fact]
    public void ASeasonThatHasEndedWhileThePlayerWasAwayIsNotFollowedWithoutAWord()
    {
        using var world = new TestWorld(seed: 3);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(5);
        var liveAlbum = () => CardGamesCollectiblesController.Instance.Basecontroller.GetCurrentAlbum()?.id;
        var ended = liveAlbum()!.Value;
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
        Assert.Equal((1, ended + 1), (told, liveAlbum()));
    }

    [Theory]
    [InlineData(.3, false)]
    [InlineData(.8, false)]
    [InlineData(.3, true)]
    public void AnAlbumThatEndsWhileItIsOpenSaysSoOnce(double secondsInLobby, bool isFinished)
    {
        using var world = new TestWorld(seed: 5);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        game.ChangeAlbum((visit, album) =>
        {
            album.Ends = visit.Now.AddMinutes(1);
            if (!isFinished)
                return;
            album.Fill();
            album.PaidSets = [.. album.Plan.Sets.Select(set => set.Id)];
            album.IsPaid = true;
        });
        game.FetchAlbums();
        // What is offered to whoever has finished the album ends with the season too.
        var model = CardGamesCollectiblesController.Instance.Basecontroller.collectiblesModel;
        model.reactivationAlbums![0].endDate = model.albums[0].endDate;
        world.Run(secondsInLobby);
        game.OpenAlbum();
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is GenericMessagePopup, gameSeconds: 70, "the notice");
        world.Run(2);
        game.Press("OK");
        world.Run(2);
        Assert.False(PopupManager.Instance.IsPopupShown);
    }

    [Fact]
    public void WhoeverReachesTheLevelIsLedToHisFirstPackAndCollectsTheFirstSet()
    {
        using var world = new TestWorld(seed: 5);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        var game = world.Launch("ann").RunToLobby();
        var player = ModelManager.Instance.GetUser()!.GetID();
        Assert.Null(CardGamesCollectiblesController.Instance.Basecontroller.albumModel);
        world.Run(3);
        world.Backend.Visit(player, visit =>
        {
            visit.EndMatch(new(MatchOutcome.Won, "G", BuyIn: 100));
            visit.Player.Level = 13;
            // He has been shown his missions long ago.
            Flags.Of(visit.Player)["dmF"] = 1;
        });
        game.Dispose();

        game = world.Launch("ann").RunToLobby();
        world.RunUntil(() => CloseOthers<CollectiblesUnlockedPopup>(), gameSeconds: 60, "the announcement");
        game.Host.Click(PopupManager.Instance.GetOpenPopup!.Node);
        game.Press("Show me");
        world.RunUntil(() => SampleAlbums.Screen is { InFTUEmode: true }, gameSeconds: 20, "the first steps");
        foreach (var step in (string[])["Welcome", "Packs"])
        {
            world.Run(1.5);
            // The tap goes on also on a picture.
            game.Host.Click(SampleAlbums.Screen!.FTUElayer!.Find(step)!.AllBelow<Picture>().Last().Node.Middle);
        }
        world.Run(1);
        game.Host.Click(SampleAlbums.Screen!.FTUElayer!.Find("Copy")!);
        world.RunUntil(() => SampleAlbums.Screen is { InFTUEmode: false }, gameSeconds: 20, "the end of the first pack");
        var screen = SampleAlbums.Screen!;
        Assert.Equal((CollectiblesView.State.Album, 2), (screen.state, screen.Model!.packs.Count));
        Assert.True(screen.Model.sets.Sum(set => set.setCounter) > 1);

        game.ChangeAlbum((_, album) => album.Fill(album.Plan.Sets[1]));
        game.Press("Back");
        game.Host.Run(1);
        CardGamesCollectiblesController.Instance.SetShouldRefreshAlbumDataTrue();
        game.Press("Album");
        world.RunUntil(() => SampleAlbums.Screen is { Model: not null } && SampleAlbums.Screen != screen, gameSeconds: 20, "the album");
        var box = CardGamesPopupManager.Instance.Lobby_coins_balance!;
        var prize = AlbumPlan.Season.Sets[1].Prize.Coins;
        var before = box.Amount;
        game.Press("Collect");
        var most = before;
        for (var step = 0; step < 300; step++)
        {
            world.Step();
            most = Math.Max(most, box.Amount);
        }
        var balance = world.Backend.Visit(player, visit => visit.Player.Coins);
        Assert.Equal((before + prize, balance, balance, balance), (balance, most, box.Amount, ModelManager.Instance.GetUser()!.GetCoins()));
        Assert.Equal("A", SampleAlbums.Screen!.Model!.sets[1].state);
        game.Dispose();
    }

    [Fact]
    public void ALoginWithoutTheSocialAccountAnnouncesTheAlbumsOnce()
    {
        using var world = new TestWorld();
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(6);
        game.Do(() => CardGamesStateController.Instance.SetShouldShowCollectiblesUnlocked());
        world.Run(2);
        game.Do(() => LobbyController.Instance.FBLogOut(logoutCallback: null));
        world.RunUntil(() => CloseOthers<CollectiblesUnlockedPopup>(), gameSeconds: 60, "the announcement");
        world.Run(5);
        PopupManager.Instance.HidePopup();
        world.Run(1);
        Assert.Throws<TimeoutException>(() => world.RunUntil(() => CloseOthers<CollectiblesUnlockedPopup>(), gameSeconds: 5));
    }

    private static bool CloseOthers<T>()
    {
        var shown = PopupManager.Instance.GetOpenPopup;
        if (shown is not (null or T) && !shown.IsClosing)
            PopupManager.Instance.HidePopup(shown);
        return shown is T;
    }
}
