using cardGames;
using cardGames.collectibles.controllers;
using cardGames.views;
using common;
using Engine;
using LocalServer;

namespace Client.Tests;

/// <summary>How an album's screen comes out of its bundle.</summary>
public sealed class AlbumLoadTests : IDisposable
{
    private const string Bundle = "Popups/V4/1/2_album_1.bundle";
    private const string Pictures = "Popups/V4/1/android_album1.bundle";

    private readonly TestWorld world = new();
    private readonly TestGame game;
    private int opened;

    public AlbumLoadTests()
    {
        game = world.Join();
        game.LogInWithAlbums();
    }

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public void Dispose() => world.Dispose();

    private void Open(AddMode mode = AddMode.ShowAndRemove) => Popups.ShowCollectiblesPopup(_ => opened++, albumID: 1, mode);

    private string After(double seconds)
    {
        world.Run(seconds);
        return $"{Popups.GetOpenPopup?.GetType().Name} {Popups.ActivePopupCount}{(Popups.IsWaitingIndicationOn() ? " waiting" : "")}".Trim();
    }

    [Theory]
    [InlineData(AddMode.ShowAndRemove)]
    [InlineData(AddMode.ShowAndKeep)]
    [InlineData(AddMode.DontShowIfPopupShown)]
    public void AnAlbumIsDownloadedOnceAndThenComesFromTheDisk(AddMode mode)
    {
        world.Faults.Add(Fault.Delay(Target.Content(Bundle), 2));
        Open(mode);
        Assert.Equal("LoadingAssetPopup 1", After(1));
        Assert.Equal("CollectiblesPopup 1", After(2));
        var name = ((CollectiblesPopup)Popups.GetOpenPopup!).bundlename;
        Assert.Matches(@"^2_album_1\.bundle\?v=[0-9a-f]{32}$", name);
        Popups.HidePopup();
        Assert.Equal(("0", false), (After(1), RemoteAssetManager.instance.IsBundleLoaded(name)));
        // Compiling its screen again would take half of the next opening. The pictures are another bundle.
        Assert.Equal((true, false), (game.Host.Templates.Has("CardGamesCollectiblesPopup_Album_1"), game.Host.Templates.Has("BundleImage1")));

        world.Faults.Add(Fault.Missing(Target.Content(Bundle)));
        Open(mode);
        Assert.Equal("0 waiting", After(0));
        Assert.Equal(("CollectiblesPopup 1", 2), (After(1), opened));
    }

    [Fact]
    public void ACancelledOrOvertakenDownloadLeavesNothingBehind()
    {
        world.Faults.Add(Fault.Delay(Target.Content(Bundle), 5));
        Assert.Empty(game.Host.FindLeaks(() =>
        {
            Open();
            world.Run(1);
            ((LoadingAssetPopup)Popups.GetOpenPopup!).Cancel();
            Assert.Equal("0", After(6));
        }));
        Assert.False(CardGamesCollectiblesController.Instance.m_albumLoadCanceled);

        Open();
        world.Run(1);
        Open();
        Assert.Equal(("CollectiblesPopup 1", 1), (After(12), opened));
    }

    [Fact]
    public void LatePicturesBringTheAlbumButNotInTheNextSceneOrMatch()
    {
        Open();
        world.Run(.5);
        ForgetPictures();
        world.Faults.Add(Fault.Delay(Target.Content(Pictures), 20));
        Open();
        Assert.Equal("0", After(16));
        Assert.Equal("CollectiblesPopup 1", After(5));

        ForgetPictures();
        Open();
        world.Run(1);
        Popups.EndScene();
        Assert.Equal("0", After(21));

        ForgetPictures();
        Open();
        world.Run(1);
        EndGameController.Instance.waitingForRematch = true;
        Assert.Equal("0", After(21));

        void ForgetPictures()
        {
            Popups.RemoveAllPopups();
            world.Run(1);
            game.Host.Bundles.Forget("1/android_album1.bundle");
        }
    }

    [Theory]
    [InlineData(Bundle, true, "GenericMessagePopup 1")]
    [InlineData(Bundle, false, "0")]
    [InlineData(Pictures, true, "GenericMessagePopup 1")]
    [InlineData(Pictures, false, "GenericMessagePopup 1")]
    public void AFailedLoadEndsItsProgressPopupWhereverItLies(string bundle, bool isMissing, string outcome)
    {
        if (isMissing)
            world.Faults.Add(Fault.Missing(Target.Content(bundle)));
        else
            world.Server.Hosted.Put(bundle + "/templates/Another.xml", "<Node/>");
        world.Faults.Add(Fault.Delay(Target.Content(Bundle), 2));
        Open();
        var cover = Popups.ShowMessagePopup("In between", AddMode.ShowAndKeep);
        world.Run(3);
        Popups.HidePopup(cover);
        Assert.Equal((outcome, 0), (After(1), opened));
        Assert.Single(game.Host.TakeErrors());
    }

    [Fact]
    public void AnAlbumThatShipsWithTheProgramNeedsNoServer()
    {
        game.Dispose();
        // Else the album would come from the content host.
        world.Server.Hosted.Put("Popups/V4/popups_bundles_list.json", "[]");
        using var own = new TemporaryFolder();
        Directory.CreateDirectory(Path.Combine(own.Path, "Album"));
        File.WriteAllBytes(Path.Combine(own.Path, "Album/2_album_1.bundle"), world.Server.Hosted.Read(Bundle)!);
        using var host = new HeadlessHost();
        var next = world.Join("another", host: host, configure: platform =>
        {
            host.Services.Set(new Bundles(host, own.Path));
            return platform;
        });
        next.LogInWithAlbums();
        next.Do(() =>
        {
            Popups.popupBundlesData.AddPackaged([new System.Text.Json.Nodes.JsonObject { ["id"] = "album_1", ["version"] = "1" }]);
            Open();
            Assert.Equal(("CollectiblesPopup 1", 1), (After(1), opened));
        });
        next.Dispose();
    }
}
