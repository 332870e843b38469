/*
 * Runs the client's RemoteAssetManager against a loopback HTTP server and checks pictures, JSON
 * lists and zipped bundles: what the callbacks are told, what stays on disk and how often the
 * server is asked. Start opens a game run over the temporary folder, so a second Start in one test
 * stands for a restart that finds the files of the first. The server passes its calls to the
 * answer field, which a test may replace even between two loads. Answers that need the server
 * arrive while the host runs, so tests wait with RunUntil before they look at server.Calls, the
 * cache or the logged errors.
 */
using System.IO.Compression;
using common;
using Engine;
using Engine.Tests;
using SkiaSharp;

namespace Client.Tests;

public sealed class RemoteAssetTests : IDisposable
{
    private const string Banner = "dataFiles/banners/1.png";

    private readonly TemporaryFolder folder = new();
    /// <summary>
    /// Runs that Start has already disposed stay in this list and are disposed once more at the
    /// end, so GameRun must bear a second Dispose.
    /// </summary>
    private readonly List<GameRun> runs = [];
    private readonly LoopbackServer server;
    private Func<LoopbackServer.Call, Task> answer = call => call.Answer(Png(64));

    /// <summary>
    /// The lambda reads the field anew at each call. Handing over answer itself would tie the
    /// server to the default picture, and later assignments in the tests would do nothing.
    /// </summary>
    public RemoteAssetTests() => server = new(call => answer(call));

    /// <summary>
    /// The games go first because they still use the server and the folder.
    /// </summary>
    public void Dispose()
    {
        runs.ForEach(run => run.Dispose());
        server.Dispose();
        folder.Dispose();
    }

    /// <summary>
    /// Ends the run before it, if there is one, since both would share the folder and the static
    /// manager instance. The base address must be set after the new run exists, because only then
    /// does instance belong to it, and before a test asks for anything.
    /// </summary>
    private (HeadlessHost Host, RemoteAssetManager Assets) Start()
    {
        runs.LastOrDefault()?.Dispose();
        var run = new GameRun(folder.Place);
        runs.Add(run);
        var assets = RemoteAssetManager.instance;
        assets.m_cdnBase = server.Address + "/content/";
        run.Host.Step(.01);
        return (run.Host, assets);
    }

    /// <summary>
    /// Makes the server receive calls but leave them unanswered until the test completes the
    /// returned source. From then on the awaited task is finished, so later calls are answered
    /// without delay.
    /// </summary>
    private TaskCompletionSource HoldBack(Func<LoopbackServer.Call, Task> then)
    {
        var hold = new TaskCompletionSource();
        answer = async call =>
        {
            await hold.Task;
            await then(call);
        };
        return hold;
    }

    /// <summary>
    /// The height is fixed at 20; the width is what tests vary and read back, as with the 64 in the
    /// first test.
    /// </summary>
    private static byte[] Png(int width)
    {
        using var bitmap = new SKBitmap(width, 20);
        bitmap.Erase(SKColors.Red);
        return bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    /// <summary>
    /// The inner block must close before ToArray: the writer flushes its text, then the archive
    /// writes its directory, without which the bytes are no valid zip. The archive closes the
    /// stream too, but ToArray still works on a closed MemoryStream.
    /// </summary>
    private static byte[] Zip(string file, string content)
    {
        var archive = new MemoryStream();
        using (var zip = new ZipArchive(archive, ZipArchiveMode.Create))
        using (var writer = new StreamWriter(zip.CreateEntry(file).Open()))
            writer.Write(content);
        return archive.ToArray();
    }

    /// <summary>
    /// Single throws unless exactly one such file lies somewhere below the cache folder, so a
    /// picture stored twice would fail here as well.
    /// </summary>
    private string CachedFile => Directory.GetFiles(folder.Place.Cache, "1.png", SearchOption.AllDirectories).Single();

    [Fact]
    public void APictureComesOnceAndFromTheDiskAfterARestart()
    {
        var (host, assets) = Start();
        var parts = new List<float>();
        string? shown = null;
        assets.GetImage(assets.CdnBase, Banner, "mine", (sprite, texture, data) => shown = $"{sprite} {texture!.Size.Width} {data}", parts.Add);
        host.RunUntil(() => shown != null, "the picture");
        Assert.Equal("downloads/dataFiles/banners/1.png 64 mine", shown);
        Assert.Equal(1, parts[^1]);
        Assert.True(host.Pictures.Has("downloads/" + Banner) && assets.IsImageCached(Banner));

        (_, assets) = Start();
        shown = null;
        // Nothing runs the host between this call and the assertion, so a picture on disk has to
        // be answered inside GetImage itself. The one call counted below is the download from
        // before the restart.
        assets.GetImage(assets.CdnBase, Banner, null, (sprite, _, _) => shown = sprite, createSprite: false);
        Assert.NotNull(shown);
        Assert.Single(server.Calls);
    }

    [Fact]
    public void ADamagedPictureIsLoadedAgain()
    {
        var (host, assets) = Start();
        var count = 0;
        assets.GetImage(assets.CdnBase, Banner, null, (_, _, _) => count++);
        host.RunUntil(() => count == 1, "the picture");
        // Cutting 40 bytes off the end leaves a file that exists but is no whole PNG, so its mere
        // presence must not count as a cached picture.
        File.WriteAllBytes(CachedFile, File.ReadAllBytes(CachedFile)[..^40]);

        (host, assets) = Start();
        // Only an answer with a sprite counts, so the wait for 2 cannot be ended by a failure.
        assets.GetImage(assets.CdnBase, Banner, null, (sprite, _, _) => count += sprite == null ? 0 : 1);
        host.RunUntil(() => count == 2, "the picture again");
        Assert.Equal(2, server.Calls.Count);
        Assert.True(assets.IsImageCached(Banner));
    }

    [Fact]
    public void APictureIsTriedThreeTimes()
    {
        var left = 2;
        // With left at 2 the first two calls get a 503 and the third a picture 5 pixels wide, all
        // for a single GetImage.
        answer = call => left-- > 0 ? call.Answer("", "HTTP/1.1 503 Busy") : call.Answer(Png(5));
        var (host, assets) = Start();
        RemoteTexture? texture = null;
        // Starts as an empty string, so that the null checked below can only have come from the
        // callback.
        string? sprite = "";
        assets.GetImage(assets.CdnBase, Banner, null, (shown, loaded, _) => (sprite, texture) = (shown, loaded));
        host.RunUntil(() => texture != null, "the third try");
        // So narrow, it only says that there is none.
        Assert.Null(sprite);
        Assert.False(assets.IsImageCached(Banner));

        // Now all three tries fail and the callback gets no texture. With the two failures from
        // before that makes the five errors counted at the end.
        left = 3;
        var isMissing = false;
        assets.GetImage(assets.CdnBase, Banner, null, (_, loaded, _) => isMissing = loaded == null);
        host.RunUntil(() => isMissing, "the end of all tries");
        Assert.Equal(5, host.TakeErrors().Count);
    }

    [Fact]
    public void ACancelledPictureNeverAnswersAndTheNextOneDoes()
    {
        var hold = HoldBack(call => call.Answer(Png(64)));
        var (host, assets) = Start();
        var (first, second) = (0, 0);
        assets.GetImage(assets.CdnBase, Banner, null, (_, _, _) => first++);
        // The cancellation has to meet a request that is already with the server, hence the wait.
        // Both requests name the same path, so the cancelled one must be told apart from its
        // successor by more than the path.
        host.RunUntil(() => server.Calls.Count == 1, "the call");
        assets.CancelGetImage(Banner);
        assets.GetImage(assets.CdnBase, Banner, null, (_, _, _) => second++);
        hold.SetResult();
        host.RunUntil(() => second == 1, "the second picture");
        Assert.Equal(0, first);
    }

    [Fact]
    public void APictureThatIsCancelledWhileItIsSavedNeverAnswers()
    {
        var (host, assets) = Start();
        var answers = "";
        // The log line serves as a hook: it is written when the download is done and saving
        // begins, a moment the test could not hit by stepping the host.
        host.Log.Written += line =>
        {
            if (line.Text.Contains("Saving image to: " + Banner))
                assets.CancelGetImage(Banner);
        };
        assets.GetImage(assets.CdnBase, Banner, null, (_, _, _) => answers += "first ");
        // The file is still written although its request was cancelled.
        host.RunUntil(() => assets.IsImageCached(Banner), "the file");
        // Loading another picture gives a late answer to the first time to show up; the text would
        // then begin with "first ".
        assets.GetImage(assets.CdnBase, "2.png", null, (_, _, _) => answers += "second ");
        host.RunUntil(() => answers != "", "an answer");
        Assert.Equal("second ", answers);
    }

    [Fact]
    public void APictureThatComesAfterItsPopupHasGoneIsKept()
    {
        var hold = HoldBack(call => call.Answer(Png(64)));
        var (host, assets) = Start();
        var popup = cardGames.CardGamesPopupManager.Instance.ShowLoadingAssetPopup(Banner, null, null, null);
        var hasCome = false;
        assets.GetImage(assets.CdnBase, Banner, null, (_, _, _) =>
        {
            popup.ClosePopup();
            hasCome = true;
        }, popup.GetProgressFunction());
        // Takes the loading popup's place while the picture is still held back. The callback later
        // closes a popup that has already gone, and this one must stay open all the same.
        var next = PopupManager.Instance.ShowMessagePopup("Something else", AddMode.ShowAndRemove);
        host.Run(1);
        hold.SetResult();
        host.RunUntil(() => hasCome, "the picture");
        host.Run(1);
        Assert.Same(next, PopupManager.Instance.GetOpenPopup);
        Assert.True(assets.IsImageCached(Banner));
    }

    [Fact]
    public void OnlyOldDataFilesExpire()
    {
        var (host, assets) = Start();
        string Put(string path, int days)
        {
            var file = assets.GetVersionedPersistentDataPath() + path;
            WholeFile.Write(file, [1]);
            // The age is reckoned from the game's clock, host.Now.
            File.SetLastWriteTimeUtc(file, host.Now.UtcDateTime.AddDays(-days));
            return file;
        }
        // Seven days are too old and five are not, so the limit lies between them. The file of 700
        // days stays because it is outside dataFiles.
        var (old, young, other) = (Put("dataFiles/a/old.png", 7), Put("dataFiles/young.png", 5), Put("avatars/old.png", 700));
        var hasCome = false;
        assets.GetImage(assets.CdnBase, "2.png", null, (_, _, _) => hasCome = true);
        host.RunUntil(() => hasCome && !File.Exists(old), "the cleaning");
        Assert.True(File.Exists(young) && File.Exists(other));
    }

    [Fact]
    public void PathsThatLeaveTheFolderAreRefused()
    {
        var (host, assets) = Start();
        var answers = 0;
        // The first path climbs out at once, the second by way of a subfolder, and the third names
        // a drive. Each is answered with nulls inside GetImage, without running the host, and logs
        // one error.
        foreach (var path in new[] { "../../secret.png", "a/../../b.png", "C:/b.png" })
            assets.GetImage(assets.CdnBase, path, null, (sprite, texture, _) => answers += sprite == null && texture == null ? 1 : 0);
        Assert.Equal((3, 3), (answers, host.TakeErrors().Count));
        Assert.Empty(server.Calls);
    }

    [Fact]
    public void AfterThreeFailuresThePlayerIsAskedBeforeTheNextAnswer()
    {
        answer = call => call.Answer("", "HTTP/1.1 404 Gone");
        var (host, assets) = Start();
        var told = new List<string>();
        Action? retry = null;
        assets.ShowErrorMessageFromLoader += (_, again) => retry = again;
        void Load(string name, int answers)
        {
            assets.LoadJSON("lists.json", (success, node) => told.Add($"{name} {success} {node?["id"]}"), CahceRefreshInterval.Never);
            // The number is the total of answers told so far. A load that leads to the question
            // gives no answer yet, so the wait must also end when retry is set.
            host.RunUntil(() => told.Count == answers || retry != null, name);
        }
        Load("a", 1);
        answer = call => call.Answer("{\"id\": 7}");
        Load("b", 2);
        // A success has made the count begin anew.
        answer = call => call.Answer("no JSON");
        for (var i = 3; i < 6; i++)
            Load("c", i);
        // The fourth failure in a row: the three before it were answered directly, but this one
        // only raises the question. So told still holds five entries, and "d False " is added when
        // retry is called.
        Load("d", 6);
        Assert.Equal(["a False ", "b True 7", "c False ", "c False ", "c False "], told);
        retry!();
        Assert.Equal("d False ", told[^1]);
        host.TakeErrors();
    }

    [Fact]
    public void ASilentHostIsAFailureAndAPlayerWhoseScreenCameLaterIsStillAsked()
    {
        var hold = new TaskCompletionSource();
        // The call is accepted but nothing is sent, so only LongestWait, set to 20 milliseconds
        // below, can end the request.
        answer = _ => hold.Task;
        var (host, assets) = Start();
        assets.LongestWait = TimeSpan.FromMilliseconds(20);
        var failures = 0;
        Action? retry = null;
        void Load() => assets.LoadJSON("lists.json", (success, _) => failures += success ? 0 : 1, CahceRefreshInterval.Never);
        // Nobody listens for the question yet, so even the fourth and fifth failures are answered
        // directly instead of waiting for a player who cannot be asked.
        for (var i = 1; i <= 5; i++)
        {
            Load();
            host.RunUntil(() => failures == i, "the failure");
        }
        assets.ShowErrorMessageFromLoader += (_, again) => retry = again;
        Load();
        host.RunUntil(() => retry != null, "the question to the player");
        Assert.Equal(5, failures);
        retry!();
        Assert.Equal(6, failures);
        // Lets the server's waiting calls finish before the test is torn down.
        hold.SetResult();
        Assert.Contains(host.TakeErrors(), error => error.Text.Contains("No answer within"));
    }

    [Fact]
    public void AnAnswerThatFailsIsGivenAgainAsAFailure()
    {
        answer = call => call.Answer("[1]");
        var (host, assets) = Start();
        var told = new List<bool>();
        assets.LoadJSON("lists.json", (success, _) =>
        {
            // The exception thrown on success makes the manager call the same callback again with
            // false, which gives the two entries.
            told.Add(success);
            if (success)
                throw new InvalidOperationException("unexpected");
        }, CahceRefreshInterval.EveryHour);
        host.RunUntil(() => told.Count == 2, "both answers");
        Assert.Equal([true, false], told);
        // The query holds the count of whole hours, so the address stays the same within an hour.
        // Single also shows that the second answer came without a second request.
        Assert.Equal($"/content/lists.json?c={host.Now.UtcTicks / TimeSpan.TicksPerHour}", server.Calls.Single().Path);
    }

    [Fact]
    public void ATemplateBundleLeavesWithTheLastOfItsHolders()
    {
        var hold = HoldBack(call => call.Answer(Zip("templates/Sea.xml", "<Node name=\"Waves\"/>")));
        var (host, assets) = Start();
        var templates = new List<Template?>();
        void Take(Template? template, string? error) => templates.Add(template);
        // One delegate is kept in a variable and passed twice on purpose. While the bundle loads,
        // the repeated delegate is answered once and adds no holder, so three requests give two
        // answers.
        Action<Template?, string?> take = Take;
        assets.LoadIMSAsset(assets.CdnBase, "sea", "1", take);
        assets.LoadIMSAsset(assets.CdnBase, "sea", "1", take);
        assets.LoadIMSAsset(assets.CdnBase, "sea", "1", (template, _) => templates.Add(template));
        // A bundle counts as loaded from the moment it is asked for, while GetLoadedBundle gives
        // null until it has come.
        Assert.True(assets.IsBundleLoaded("sea") && assets.GetLoadedBundle("sea") == null);
        hold.SetResult();
        host.RunUntil(() => templates.Count == 2, "the template");
        assets.LoadIMSAsset(assets.CdnBase, "sea", "1", take);
        Assert.Equal(3, templates.Count);
        Assert.Equal("Waves", templates[2]!.Open(host.Root).Name);
        // There are three holders: take, the lambda, and take again after the load. The template
        // must survive two unloads and go with the third.
        for (var left = 3; left > 0; left--)
        {
            Assert.Contains("Sea", host.Templates.Names);
            assets.UnloadBundle("sea", true);
        }
        Assert.DoesNotContain("Sea", host.Templates.Names);
        Assert.False(assets.IsBundleLoaded("sea"));
    }

    [Fact]
    public void AFailedBundleAnswersAllAndCanBeTriedAgainWhileOthersGoOn()
    {
        var hold = HoldBack(call => call.Path.EndsWith("sea") ? call.Answer("", "HTTP/1.1 404 Gone") : call.Answer(Zip("templates/Sky.xml", "<Node/>")));
        var (host, assets) = Start();
        var told = new List<string>();
        assets.LoadAvatarBundle(assets.CdnBase, "sea", "1", bundle => told.Add("a " + (bundle != null)));
        assets.LoadAvatarBundle(assets.CdnBase, "sea", "1", bundle => told.Add("b " + (bundle != null)));
        assets.LoadAvatarBundle(assets.CdnBase, "sky", "1", bundle => told.Add("sky " + (bundle != null)));
        assets.LoadAvatarBundle(assets.CdnBase, "sun", "1", bundle => told.Add("sun " + (bundle != null)));
        // Four requests make three calls, because both requests for "sea" share one.
        host.RunUntil(() => server.Calls.Count == 3, "the calls");
        assets.StopLoadAssetBundle("sun");
        hold.SetResult();
        host.RunUntil(() => told.Count == 4, "all answers");
        // Sorted, because the order in which the bundles arrive is not part of the rule. The
        // stopped bundle also answers its caller, with null, but logs no error.
        Assert.Equal(["a False", "b False", "sky True", "sun False"], told.Order());
        Assert.False(assets.IsBundleLoaded("sea") || assets.IsBundleLoaded("sun"));
        assets.UnloadAllBundles();
        Assert.False(assets.IsBundleLoaded("sky"));
        Assert.Contains("sea", Assert.Single(host.TakeErrors()).Text);
    }
}
