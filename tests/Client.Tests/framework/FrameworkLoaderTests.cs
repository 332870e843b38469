using common;
using Engine;
using LocalServer;
using Velmora.Bits.RemoteAssetManager;
using Velmora.Bits.SharedAssets;

namespace Client.Tests;

public sealed class FrameworkLoaderTests : IDisposable
{
    private const string HostPicture = "Gallery/host.svg";

    private readonly TestWorld world = new();
    private TestGame game = null!;
    private VelmoraRemoteAssetManager loader = null!;

    public FrameworkLoaderTests() => Start();

    public void Dispose() => world.Dispose();

    private void Start()
    {
        game?.Dispose();
        game = world.Join();
        loader = game.Do(() => new VelmoraRemoteAssetManager(RemoteAssetManager.instance.CdnBase));
    }

    private T Finish<T>(Task<T> task)
    {
        world.RunUntil(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    private T Load<T>(Func<Task<T>> load) => Finish(game.Do(load));

    private string[] CachedFiles => Directory.Exists(game.Host.DataFolder.Cache) ? Directory.GetFiles(game.Host.DataFolder.Cache, "*", SearchOption.AllDirectories) : [];

    private string? LoadByGame(string path) =>
        game.Ask<string?>(done => RemoteAssetManager.instance.GetImage(loader.DefaultHost!, path, null, (sprite, _, _) => done(sprite)));

    private static string Svg(int width) => $"""<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="9"><rect width="9" height="9"/></svg>""";

    [Fact]
    public void BothLoadersShareOneCacheAndReplaceADamagedFile()
    {
        const string other = "Gallery/sorry-host.svg";
        var sprite = Load(() => loader.LoadSprite("/" + HostPicture));
        var spriteOfGame = LoadByGame(other);
        Start();
        world.Backend.Faults.Add(Fault.Missing(Target.Content()));
        Assert.Equal((sprite, spriteOfGame), (LoadByGame(HostPicture), Load(() => loader.LoadSprite(other))));
        Assert.True(game.Host.Pictures.Has(spriteOfGame!));

        world.Backend.Faults.Clear();
        var file = CachedFiles.Single(path => Path.GetFileName(path) == "host.svg");
        var whole = File.ReadAllBytes(file);
        File.WriteAllBytes(file, whole[..^100]);
        Start();
        Assert.Equal(sprite, Load(() => loader.LoadSprite(HostPicture)));
        Assert.Equal(whole, File.ReadAllBytes(file));
    }

    [Theory]
    [InlineData(4, false, false)]
    [InlineData(5, true, false)]
    [InlineData(6, true, true)]
    public void ANarrowPictureIsNeitherShownNorKept(int width, bool isSprite, bool isKept)
    {
        world.Server.Hosted.Put("a.svg", Svg(width));
        Assert.Equal(width, Load(() => loader.LoadTexture2D("a.svg"))!.Size.Width);
        Assert.Equal((isSprite, isKept), (Load(() => loader.LoadSprite("a.svg")) != null, CachedFiles.Length == 1));
    }

    [Fact]
    public void AFailedPictureFailsItsTaskAfterOneTryAndNoPathClimbs()
    {
        world.Backend.Faults.Add(Fault.Missing(Target.Content(HostPicture), times: 1));
        Assert.Throws<HttpRequestException>(() => Load(() => loader.LoadSprite(HostPicture)));
        Assert.Throws<ArgumentException>(() => Load(() => loader.LoadSprite("../content/" + HostPicture)));
        Assert.False(Load(() => loader.LoadJSON("../content/Gallery/assistant.json")).Success);
        Assert.Null(Load(() => loader.LoadFeatureSkin("../content/Gallery/skin.bundle")));
        Assert.All(game.Host.TakeErrors(), line => Assert.Contains("doesn't stay below", line.Text));
        Assert.Empty(CachedFiles);
    }

    [Fact]
    public void WithAntiCacheWhatHasChangedArrivesAndNoCopiesPileUp()
    {
        foreach (var version in new[] { 10, 20 })
        {
            Start();
            world.Server.Hosted.Put("a.svg", Svg(version));
            world.Server.Hosted.Put("a.bundle/version.txt", $"{version}");
            Assert.Equal(version, Load(() => loader.LoadTexture2D("a.svg", antiCache: true))!.Size.Width);
            using var fresh = Load(() => loader.LoadAssetBundle("a.bundle", 0, antiCache: true)).Bundle!;
            using var kept = Load(() => loader.LoadAssetBundle("a.bundle", 0)).Bundle!;
            Assert.Equal(($"{version}", "10", 2), (fresh.ReadText("version"), kept.ReadText("version"), CachedFiles.Length));
        }
    }

    [Fact]
    public void EveryCancelledLoadEndsAndOthersGoOn()
    {
        world.Backend.Faults.Add(Fault.Delay(Target.Content("Gallery/*"), 1));
        using var caller = new CancellationTokenSource();
        var reports = 0;
        var document = game.Do(() => loader.LoadJSON("Gallery/assistant.json", cancellationToken: caller.Token, onProgress: _ => Assert.Fail("A report came.")));
        var picture = game.Do(() => loader.LoadSprite(HostPicture));
        var earlier = game.Do(() => loader.LoadAssetBundle("Gallery/winter.bundle", 1, onProgress: _ => reports++));
        var latest = game.Do(() => loader.LoadAssetBundle("Gallery/skin.bundle", 1));
        world.Run(.5);
        game.Do(() =>
        {
            caller.Cancel();
            loader.CancelGetImage(HostPicture);
            loader.CancelGetAssetBundle();
        });
        Assert.Equal((false, null, null), (Finish(document).Success, Finish(picture), Finish(latest).Bundle));
        Finish(earlier).Bundle!.Release();
        Assert.InRange(reports, 60, 65);
        Assert.StartsWith("Failed requesting JSON file", game.Host.TakeErrors().Single().Text);
        Assert.Equal(0, game.Host.TakeCensus().Bundles);
    }

    [Fact]
    public void ASkinSortsItsAssetsAndHoldsItsBundleUntilItIsDisposed()
    {
        var skin = Load(() => loader.LoadFeatureSkin("Gallery/skin.bundle"))!;
        Assert.Equal(["Dine & win", "Speisen & gewinnen"], skin.bundleTextMap!.Cta!.Keys.Select(key => key.Text));
        Assert.Equal(["SkinDish"], skin.gameobjects.Keys);
        Assert.Equal(("Hop", "skin-ticket"), (skin.animatorControllers["SkinHop"].Start, skin.spriteAssets["SkinIcons"].Single()));
        Assert.True(skin.sounds["skin-bell"].Length > 0);
        Assert.True(game.Host.Pictures.Has(skin.sprites["skin-dome"]));
        skin.Dispose();
        Assert.False(game.Host.Pictures.Has(skin.sprites["skin-dome"]));
    }

    [Fact]
    public void AFaultySkinIsReportedAndLeavesNoBundle()
    {
        world.Server.Hosted.Put("twice.bundle/art/a/star.svg", Svg(10));
        world.Server.Hosted.Put("twice.bundle/art/b/star.svg", Svg(20));
        using (var skin = Load(() => loader.LoadFeatureSkin("twice.bundle"))!)
            Assert.Equal(("a/star.svg", null), (skin.sprites["star"], skin.bundleTextMap));
        Assert.Equal("object with the name of star of type Sprite already exist", game.Host.TakeErrors().Single().Text);

        world.Server.Hosted.Put("torn.bundle/BundleTextMap.txt", "<BundleTextMap><Cta>");
        Assert.Throws<InvalidOperationException>(() => Load(() => loader.LoadFeatureSkin("torn.bundle")));
        Assert.Single(game.Host.TakeErrors());

        world.Server.Hosted.Put("wrong.bundle/templates/About.txt", "This is no template.");
        world.Server.Hosted.Put("wrong.bundle/templates/animators/Wrong.xml", """<Node girth="7"/>""");
        Assert.Null(Load(() => loader.LoadFeatureSkin("wrong.bundle")));
        Assert.Contains("girth", Load(() => loader.LoadScreenObjectFromAssetBundle("wrong.bundle", 0)).Error);
        Assert.Equal(2, game.Host.TakeErrors().Count);
        Assert.Equal(0, game.Host.TakeCensus().Bundles);
    }

    [Fact]
    public void APictureInATextGoesWithItsSkinAndANewerOneTakesItsPlace()
    {
        game.Host.Picture().Dispose();
        var held = game.Host.TakeCensus().Pictures;
        Assert.True(WidthOfTextWith(pictureWidth: 10) * 2 < WidthOfTextWith(pictureWidth: 40));

        float WidthOfTextWith(int pictureWidth)
        {
            world.Server.Hosted.Put("a.bundle/art/mark.svg", Svg(pictureWidth));
            var skin = Load(() => loader.LoadFeatureSkin("a.bundle", anticache: true))!;
            var text = new Node(game.Host.Root) { Size = new(400, 100) }.Add<Text>();
            text.Sprites = [skin.sprites["mark"]];
            text.Content = "<sprite=0>";
            game.Host.Picture().Dispose();
            var width = text.PreferredWidth;
            skin.Dispose();
            // The text is drawn once more, now without its picture.
            game.Host.Picture().Dispose();
            text.Node.DestroyNow();
            Assert.Equal(held, game.Host.TakeCensus().Pictures);
            return width;
        }
    }

    [Fact]
    public void APictureThatCannotBeSavedIsStillShownAndFreesSpace()
    {
        var root = game.Do(() => LocalDataUtilities.GetVersionedPersistentDataPath());
        var old = Path.Combine(Directory.CreateDirectory(root + PictureCache.ExpiringFolder).FullName, "old.png");
        File.WriteAllText(old, "");
        File.SetLastWriteTimeUtc(old, game.Host.Time.Now.UtcDateTime.AddMinutes(-1));
        // A file stands where the picture's folder belongs.
        File.WriteAllText(root + "Gallery", "");
        Assert.NotNull(Load(() => loader.LoadSprite(HostPicture)));
        Assert.StartsWith("Cannot save image", game.Host.TakeErrors().Single().Text);
        Assert.Equal([root + "Gallery"], CachedFiles);
    }

    [Fact]
    public void AScreenObjectKeepsItsPicturesForAsLongAsItIsShown()
    {
        Assert.Equal((null, "Bundle Gallery/empty.bundledoes not contain any assets."), Load(() => loader.LoadScreenObjectFromAssetBundle("Gallery/empty.bundle", 1)));
        Assert.Equal((null, "Bundle is empty"), Load(() => loader.LoadAssetBundle("Gallery/assistant.json", UInt128.One)));
        Assert.StartsWith("Cannot download asset bundle", game.Host.TakeErrors().Single().Text);

        Node dish;
        using (var screenObject = Load(() => loader.LoadScreenObjectFromAssetBundle("Gallery/skin.bundle", 1)).ScreenObject!)
            dish = screenObject.Open(game.Host.Root);
        game.Host.Picture().Dispose();
        Assert.True(dish.GetBelow<Picture>()!.HasArrived);
        dish.DestroyNow();
        Assert.Equal(0, game.Host.TakeCensus().Bundles);
    }
}
