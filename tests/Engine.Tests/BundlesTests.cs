using System.IO.Compression;
using System.Text;

namespace Engine.Tests;

public sealed class BundlesTests : IDisposable
{
    private static readonly byte[] Album = Zip(("Popup.xml", "<Popup/>"), ("art/Chest.svg", "<svg/>"), ("texts/en.txt", "Hello"));

    private readonly TemporaryFolder folder = new();
    private readonly List<HeadlessHost> hosts = [];

    public void Dispose()
    {
        hosts.ForEach(host => host.Dispose());
        folder.Dispose();
    }

    private HeadlessHost Start(string? contentHost = null)
    {
        var host = new HeadlessHost();
        hosts.Add(host);
        host.Services.Set(folder.Place);
        host.Services.Set(new Bundles(host, Path.Combine(folder.Place.Data, "own")) { ContentHost = contentHost });
        return host;
    }

    [Fact]
    public void Comes_from_the_content_host_once_and_from_the_disk_after_a_restart()
    {
        using var server = new LoopbackServer(call => call.Answer(Album));
        var first = Start(server.Address + "/content");
        Assert.False(first.Bundles.IsHere("albums/1.bundle?v=3", "3"));
        var bundle = Value(first, first.Bundles.Load("albums/1.bundle?v=3", "3"));
        Assert.Equal("/content/albums/1.bundle?v=3", Assert.Single(server.Calls).Path);
        Assert.Equal(["Popup.xml", "art/Chest.svg", "texts/en.txt"], bundle.Files);
        Assert.Equal("Hello", bundle.ReadText("TEXTS/en.TXT"));
        Assert.Equal(("art/Chest.svg", null), (bundle.Find("chest"), bundle.Find("art")));

        var second = Start();
        Assert.True(second.Bundles.IsHere("albums/1.bundle?v=3", "3"));
        Assert.Equal("<svg/>", Value(second, second.Bundles.Load("albums/1.bundle?v=3", "3")).ReadText("chest"));
        Assert.Equal(WebResult.ConnectionError, second.Wait(second.Bundles.Load("albums/1.bundle?v=3", "4")).Result);

        second.Bundles.Forget("albums/1.bundle?v=3");
        Assert.False(second.Bundles.IsHere("albums/1.bundle?v=3", "3"));
        Assert.Single(server.Calls);
    }

    [Fact]
    public void The_programs_own_folder_comes_first()
    {
        Directory.CreateDirectory(Path.Combine(folder.Place.Data, "own", "avatars"));
        File.WriteAllBytes(Path.Combine(folder.Place.Data, "own", "avatars", "2.bundle@7"), Album);
        using var server = new LoopbackServer(call => call.Answer(Album));
        var host = Start(server.Address);
        Assert.True(host.Bundles.IsHere("avatars/2.bundle", "7"));
        Assert.Equal(3, Value(host, host.Bundles.Load("avatars/2.bundle", "7")).Files.Count);
        Assert.Empty(server.Calls);
        File.WriteAllBytes(Path.Combine(folder.Place.Data, "2.bundle"), Album);
        Assert.False(host.Bundles.IsHere("../2.bundle", ""));
    }

    [Fact]
    public void Requests_for_one_bundle_share_a_download_that_ends_with_the_last_of_them()
    {
        var answer = new TaskCompletionSource();
        var gone = new TaskCompletionSource();
        using var server = new LoopbackServer(async call =>
        {
            await Task.WhenAny(answer.Task, call.Gone().ContinueWith(_ => gone.TrySetResult()));
            await call.Answer(Album);
        });
        var host = Start(server.Address);
        using var owner = new CancellationTokenSource();
        var left = host.Bundles.Load("a", "1", owner.Token);
        host.RunUntil(() => server.Calls.Count == 1, "the call");
        owner.Cancel();
        Assert.Equal(WebResult.Cancelled, host.Wait(left).Result);
        // After half a minute of silence it would end in any case.
        host.RunUntil(() => gone.Task.IsCompleted, "the end of a download that nobody waits for", timeout: 20);

        var cancelled = host.Bundles.Load("a", "1");
        var stays = host.Bundles.Load("a", "1");
        host.RunUntil(() => server.Calls.Count == 2, "the second call");
        cancelled.Cancel();
        Assert.Equal(WebResult.Cancelled, host.Wait(cancelled).Result);
        answer.SetResult();
        Assert.Equal(3, Value(host, stays).Files.Count);
        Assert.Equal(1, stays.Progress);
        Assert.Equal(2, server.Calls.Count);
    }

    [Fact]
    public void Is_shared_by_its_holders_and_leaves_with_the_last()
    {
        using var server = new LoopbackServer(call => call.Answer(Album));
        var host = Start(server.Address);
        Bundle one = Value(host, host.Bundles.Load("a", "1")), two = Value(host, host.Bundles.Load("a", "1"));
        var picture = one.Get("chest", bytes => new MemoryStream(bytes));
        Assert.Same(picture, two.Get("ART/chest.svg", bytes => new MemoryStream(bytes)));
        one.Release(withObjects: true);
        one.Release(withObjects: true);
        Assert.Throws<ObjectDisposedException>(() => one.Read("chest"));
        Assert.True(picture.CanRead);
        two.Release(withObjects: true);
        Assert.False(picture.CanRead);

        var anew = Value(host, host.Bundles.Load("a", "1"));
        var kept = anew.Get("chest", bytes => new MemoryStream(bytes));
        anew.Release();
        Assert.True(kept.CanRead);
        Assert.Contains("art/Chest.svg", Assert.Throws<FileNotFoundException>(() => Value(host, host.Bundles.Load("a", "1")).Read("hat")).Message);
    }

    [Fact]
    public void Its_files_are_found_by_name_while_somebody_holds_it()
    {
        byte[] bundle = Zip(("templates/albums/Sea.xml", "<Node name=\"Waves\"/>"), ("art/albums/sea/Crab.svg", "<svg/>"),
            ("sound/albums/surf.ogg", ""));
        using var server = new LoopbackServer(call => call.Answer(bundle));
        var host = Start(server.Address);
        var sea = Value(host, host.Bundles.Load("sea", "1"));
        Assert.Equal(("albums/sea/Crab.svg", "albums/Sea.xml"), (sea.NameOf("crab"), sea.NameOf("sea")));
        Assert.Equal("Waves", host.Templates.Open("Sea", host.Root).Name);
        Assert.Equal((true, true), (host.Pictures.Has("albums/sea/crab"), host.SoundStore.Has("albums/surf")));

        sea.Release();
        Assert.Equal((false, false), (host.Pictures.Has("albums/sea/crab"), host.SoundStore.Has("albums/surf")));
        Assert.DoesNotContain("albums/Sea", host.Templates.Names);
    }

    [Fact]
    public void A_brands_version_of_a_picture_is_used_while_its_bundle_is_held()
    {
        using var server = new LoopbackServer(call => call.Answer(Zip(("art/pill-brisko.svg", "<svg width='8' height='8'/>"))));
        var host = Start(server.Address);
        host.Templates.Add("test", [KeyValuePair.Create("Pill.xml", () => (Stream)new MemoryStream("<Picture art='pill'/>"u8.ToArray()))]);
        var pill = host.Templates.Find("Pill", host.Templates.ReadTheme("brisko"));
        Assert.Equal("pill", pill.Open<Picture>(host.Root).Art);
        var bundle = Value(host, host.Bundles.Load("pills", "1"));
        Assert.Equal("pill-brisko", pill.Open<Picture>(host.Root).Art);
        bundle.Release();
        Assert.Equal("pill", pill.Open<Picture>(host.Root).Art);
    }

    [Fact]
    public void A_file_that_cannot_be_used_is_fetched_once_more()
    {
        byte[] answer = Album;
        using var server = new LoopbackServer(call => call.Answer(answer));
        var host = Start(server.Address);
        Value(host, host.Bundles.Load("a", "1")).Release();
        string cached = Assert.Single(Directory.GetFiles(Path.Combine(folder.Place.Cache, "bundles")));
        byte[] damaged = File.ReadAllBytes(cached);
        damaged[45]++;
        File.WriteAllBytes(cached, damaged);
        Assert.Equal("<Popup/>", Value(host, host.Bundles.Load("a", "1")).ReadText("popup"));
        Assert.Equal(2, server.Calls.Count);

        answer = "<html>Sign in to this network</html>"u8.ToArray();
        var failed = host.Wait(host.Bundles.Load("b", "1"));
        Assert.Equal((WebResult.DataError, null), (failed.Result, failed.Value));
        Assert.Equal(4, server.Calls.Count);
        Assert.False(host.Bundles.IsHere("b", "1"));

        answer = Album;
        Value(host, host.Bundles.Load("b", "1"));
    }

    [Fact]
    public void A_lost_download_is_tried_once_more()
    {
        int lost = 1;
        using var server = new LoopbackServer(call => lost-- > 0 ? call.Send("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf") : call.Answer(Album));
        var host = Start(server.Address);
        Value(host, host.Bundles.Load("a", "1"));
        lost = 2;
        Assert.Equal(WebResult.ConnectionError, host.Wait(host.Bundles.Load("b", "1")).Result);
    }

    [Theory]
    [InlineData("../evil.txt", "leaves its folder")]
    [InlineData("a/..\\..\\evil.txt", "leaves its folder")]
    [InlineData("/etc/evil.txt", "leaves its folder")]
    [InlineData("C:evil.txt", "leaves its folder")]
    [InlineData("POPUP.xml", "twice")]
    [InlineData("large.txt", "1000 are allowed")]
    public void Archives_that_could_do_harm_are_refused(string file, string reason)
    {
        byte[] archive = Zip(("Popup.xml", "<Popup/>"), (file, new string(' ', file == "large.txt" ? 1000 : 1)));
        Assert.Contains(reason, Assert.Throws<InvalidDataException>(() => new BundleArchive(archive, mostBytes: 1000)).Message);
    }

    [Fact]
    public void A_changed_byte_is_found_wherever_it_matters()
    {
        static string Content(BundleArchive archive) => string.Join(' ', archive.Files.Select(file => $"{file}={Convert.ToHexString(archive.Read(file))}"));
        for (int at = 0; at < Album.Length; at++)
        {
            byte[] damaged = [.. Album];
            damaged[at] ^= 2;
            if (Record.Exception(() => new BundleArchive(damaged).Check()) == null)
                Assert.Equal(Content(new(Album)), Content(new(damaged)));
        }
    }

    [Fact]
    public void No_more_is_unpacked_than_the_archive_says()
    {
        byte[] archive = Zip(("large.txt", new string(' ', 100_000)));
        byte[] size = BitConverter.GetBytes(100_000);
        for (int at; (at = archive.AsSpan().IndexOf(size)) >= 0;)
            archive[at + 2] = 0;
        Assert.Equal(100_000 & 0xffff, new BundleArchive(archive, mostBytes: 50_000).Read("large.txt").Length);
    }

    [Fact]
    public void A_file_full_of_headers_takes_no_more_memory_than_another()
    {
        string header = "PK\u0003\u0004" + new string(' ', 22) + "\u0064\0\0\0";
        Assert.InRange(Memory(string.Concat(Enumerable.Range(1_000_000, 30_000).Select(count => header + count))), 0, 2 * Memory(new string(' ', 37 * 30_000)));

        long Memory(string content)
        {
            string unpacked = Directory.CreateDirectory(Path.Combine(folder.Place.Data, "unpacked")).FullName;
            File.WriteAllText(Path.Combine(unpacked, "large.txt"), content);
            var archive = BundleArchive.FromFolder(unpacked);
            long before = GC.GetAllocatedBytesForCurrentThread();
            archive.Check();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    private static Bundle Value(HeadlessHost host, Request<WebAnswer<Bundle>> request)
    {
        var answer = host.Wait(request);
        Assert.Equal("", answer.Error);
        return answer.Value!;
    }

    private static byte[] Zip(params (string Path, string Content)[] files)
    {
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            foreach (var (path, content) in files)
            {
                using var entry = zip.CreateEntry(path).Open();
                entry.Write(Encoding.UTF8.GetBytes(content));
            }
        }
        return bytes.ToArray();
    }
}
