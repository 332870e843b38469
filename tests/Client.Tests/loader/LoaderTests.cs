using common;
using Engine;
using LocalServer;
using rummy;
using rummy.views;
using rummy.views.overlays;

namespace Client.Tests;

public sealed class LoaderTests : IDisposable
{
    private const int FirstStepOfLobby = 4;
    private const string Configuration = "kavrels/Splash/splash_config.json";
    private const string SplashPicture = "kavrels/Splash/splash-1.svg";

    private readonly TestWorld world = new();

    // Otherwise a newcomer would be sent on to his first table.
    public LoaderTests() => world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);

    private IEnumerable<int> FunnelSteps => world.Backend.Get<Funnel>().Steps.Select(step => step.Number).TakeWhile(step => step < FirstStepOfLobby);

    public void Dispose() => world.Dispose();

    [Fact]
    public void ANewcomerComesToHisFirstSearchWithoutSeeingTheLobby()
    {
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", false);
        var game = world.Launch();
        world.RunUntil(() => game.Host.Root.GetBelow<WelcomeOverlay>() != null);
        world.RunUntil(() =>
        {
            var hasSearch = PopupManager.Instance.GetOpenPopup is SearchingForPlayerPopup { HasOpened: true };
            var welcome = game.Host.Root.GetBelow<WelcomeOverlay>();
            Assert.True(hasSearch || (welcome != null && welcome.Node.Get<Group>() is null or { Opacity: 1 }));
            return hasSearch;
        });
    }

    [Fact]
    public void NeitherClicksNorTheBackKeyReachTheLobbyBelowTheLoadingScreen()
    {
        world.Launch("ann").RunToLobby().Dispose();
        var game = world.Launch("ann");
        world.RunUntil(() => game.Host.Root.GetBelow<WelcomeOverlay>() != null);
        while (game.Host.Root.GetBelow<WelcomeOverlay>() != null)
        {
            game.Host.Input.KeyDown(KeyCode.Escape);
            var table = game.Host.Root.GetBelow<rummy.views.MatchView>(onlyActive: true)?.Node.Middle ?? default;
            game.Host.Press(table);
            game.Host.Release(table);
        }
        Assert.False(PopupManager.Instance.IsPopupShown);
    }

    [Theory]
    [InlineData("first start", false, 0, "1", 0)]
    [InlineData("second start", true, 0, "1 2 3", 0)]
    [InlineData("empty file", false, 0, "1 2", 0)]
    [InlineData("no object", false, 0, "1 2", 0)]
    [InlineData("missing configuration", false, 0, "1 2", 1)]
    [InlineData("damaged configuration", false, 0, "1 2", 0)]
    [InlineData("silent configuration", false, 5, "1", 0)]
    [InlineData("missing picture", false, 0, "1 2 3", 3)]
    [InlineData("damaged picture", false, 0, "1 2 3", 3)]
    [InlineData("silent picture", false, 5, "1 2", 0)]
    [InlineData("slow but in time", true, 4, "1 2 3", 0)]
    [InlineData("too slow together", false, 5, "1 2", 0)]
    [InlineData("picture after its time", false, 5, "1 2", 0)]
    public void EveryStartReachesTheLobby(string start, bool showsSplash, int secondsWaited, string funnel, int errors)
    {
        Arrange(start);
        var game = Launch(isFirst: start == "first start");
        var loader = game.Host.Root.GetBelow<LoaderController>()!;
        // The window shows the emblem before this scene comes, so a first frame without it would blink.
        Assert.True(loader.LogoAnimationContainer.Find("Emblem")!.IsActive);
        var bar = new List<float>();
        var seen = new HashSet<(bool Splash, bool Logo)>();
        for (var frame = 0; frame < 400 && loader.IsAlive(); frame++)
        {
            if (loader.LoaderContainer.IsActive)
            {
                bar.Add(loader.m_loader.DrawnBar.Amount);
                seen.Add((loader.m_bgImage.Node.IsActive, loader.defaultLogo.IsActive));
            }
            world.Step();
        }
        Assert.Equal([GameScenes.Lobby], game.Host.Scenes.All.Select(scene => scene.Name));
        Assert.InRange(game.Host.Time.Real, secondsWaited, secondsWaited + .9);
        Assert.Equal([(showsSplash, !showsSplash)], seen);
        Assert.Equal(bar.Order(), bar);
        Assert.Equal((0, .5f), (bar[0], bar[^1]));

        world.Run(30);
        Assert.Equal(showsSplash, RemoteAssetManager.instance.BgSprite != null);
        Assert.Equal(funnel, string.Join(' ', FunnelSteps));
        Assert.Equal(errors, game.Host.TakeErrors().Count);
    }

    [Fact]
    public void ASplashThatComesTooLateIsThereAtTheNextStart()
    {
        world.Backend.Faults.Add(Fault.Delay(Target.Content(SplashPicture), 7, times: 1));
        using (Launch(isFirst: false))
        {
            world.Run(9);
            Assert.Null(RemoteAssetManager.instance.BgSprite);
        }
        world.Backend.Faults.Add(Fault.Silence(Target.Content(SplashPicture)));
        RunToLobby(Launch(isFirst: false));
        Assert.NotNull(RemoteAssetManager.instance.BgSprite);
    }

    [Fact]
    public void EachBrandHasItsOwnSplashFromTheSecondStartOn()
    {
        var splashes = new List<string?>();
        foreach (var brand in (string[])["kavrels", .. Look.Brands])
        {
            using var game = world.Launch(brand: brand);
            RunToLobby(game);
            splashes.Add(RemoteAssetManager.instance.BgSprite);
        }
        Assert.Equal([null, .. Look.Brands.Select(brand => $"downloads/{brand}/Splash/splash-1.svg")], splashes);
    }

    [Fact]
    public void TheJinglePlaysOnInTheLobbyAndTheLoaderLeavesNothingBehind()
    {
        var game = Launch(isFirst: false);
        RunToLobby(game);
        Assert.Equal(.6f, Assert.Single(game.Host.Sound.Sounds, sound => sound.Clip.Name == "cues/intro").Volume);
        world.Run(3);
        Assert.Empty(game.Host.FindLeaks(() =>
        {
            game.Do(() => Game.OpenLoader(game.Host));
            world.Run(4);
        }));
    }

    [Fact]
    public void HolidayLayersShowOnceInEachLobbyAndTheBundleIsFetchedOnce()
    {
        world.Backend.Get<Settings>().Set("HolidayLayerVersionNew", 1);
        world.Backend.Faults.Add(Fault.Delay(Target.Content("*/HolidayLayers/*"), 3, times: 1));
        var game = Launch(isFirst: true);
        world.Run(2);
        // The second lobby asks while the bundle is still on its way.
        game.Host.Scenes.Load(GameScenes.Lobby);
        world.Run(2);
        Assert.Empty(LayersOf(game));
        world.Run(1.2);
        string[] all = ["HolidayTopRight", "HolidayTopLeft", "HolidayBottomRight", "HolidayBottomLeft", "HolidayCenter"];
        Assert.Equal(all, LayersOf(game).Select(layer => layer.Name));
        Assert.All(LayersOf(game), layer => Assert.Equal(0, layer.Y));
        Assert.Equal([0, .6f], LayersOf(game)[^1].AllBelow<SoundSource>().Select(source => source.Playing!.Volume));

        world.Backend.Faults.Add(Fault.Missing(Target.Content()));
        game.Host.SetSize(1024, 768);
        game.Host.Scenes.Load(GameScenes.Lobby);
        world.Run(2);
        Assert.Equal([0, 0, -122, -122, 0], LayersOf(game).Select(layer => layer.Y));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 2)]
    public void WithoutAHolidayOrAfterAFailureTheLayersAreNotAskedForAgain(bool fails, int errors)
    {
        if (fails)
        {
            world.Backend.Get<Settings>().Set("HolidayLayerVersionNew", 1);
            world.Backend.Faults.Add(Fault.Missing(Target.Content("*/HolidayLayers/*"), times: 1));
        }
        var game = Launch(isFirst: true);
        world.Run(3);
        HolidayLayersController.Instance.LoadLayers(1, fourByThree: false, game.Host.Root.Find("HolidaysContainer")!);
        world.Run(1);
        Assert.Empty(LayersOf(game));
        Assert.Equal(errors, game.Host.TakeErrors().Count);
    }

    [Fact]
    public void ANewHolidayVersionReplacesTheCachedOneAndMayLackLayers()
    {
        Assert.Equal(5, CountLayers(version: 1));
        world.Server.Hosted.Put("kavrels/HolidayLayers/holidaylayers_android.bundle/templates/HolidayTopLeft.xml", "<Node/>");
        Assert.Equal(5, CountLayers(version: 1));
        Assert.Equal(1, CountLayers(version: 2));
        Assert.Equal(1, CountLayers(version: 1));

        int CountLayers(int version)
        {
            world.Backend.Get<Settings>().Set("HolidayLayerVersionNew", version);
            using var game = world.Launch();
            world.Run(3);
            return LayersOf(game).Count;
        }
    }

    private static IReadOnlyList<Node> LayersOf(TestGame game) => game.Host.Root.Find("HolidaysContainer")!.Children;

    private void RunToLobby(TestGame game) => world.RunUntil(() => game.Host.Scenes.Active?.Name == GameScenes.Lobby);

    private TestGame Launch(bool isFirst)
    {
        var game = world.Launch();
        if (!isFirst)
            game.Host.Preferences.SetInt("firstUseOnDevice", 1);
        return game;
    }

    private void Arrange(string start)
    {
        if (start == "empty file")
            world.Server.Hosted.Put(Configuration, """{"file": ""}""");
        if (start == "no object")
            world.Server.Hosted.Put(Configuration, "[1]");
        var configuration = Target.Content(Configuration);
        var picture = Target.Content(SplashPicture);
        Fault[] faults = start switch
        {
            "missing configuration" => [Fault.Missing(configuration)],
            "damaged configuration" => [Fault.Damage(configuration)],
            "silent configuration" => [Fault.Silence(configuration)],
            "missing picture" => [Fault.Missing(picture)],
            "damaged picture" => [Fault.Damage(picture) with { After = true }],
            "silent picture" => [Fault.Silence(picture)],
            "slow but in time" => [Fault.Delay(configuration, 2), Fault.Delay(picture, 2)],
            "too slow together" => [Fault.Delay(configuration, 3), Fault.Delay(picture, 3)],
            "picture after its time" => [Fault.Delay(picture, 5.1)],
            _ => [],
        };
        Array.ForEach(faults, world.Backend.Faults.Add);
    }
}
