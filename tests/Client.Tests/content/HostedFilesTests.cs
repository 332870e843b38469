/*
 * Checks how HostedFiles turns a path into bytes, and how the local server hands those bytes out
 * over HTTP. The constructor builds a small program folder in a temporary place, and the tests
 * compare what Read returns with the short texts written there. What Put stores goes into the
 * server's own files, which come before the hosted ones. The last test starts a real server
 * instead and fetches through the web what that server lists.
 */
using System.IO.Compression;
using System.Net;
using System.Text;
using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class HostedFilesTests : IDisposable
{
    private readonly TemporaryFolder folder = new();
    private readonly HostedFiles hosted;

    /// <summary>
    /// xUnit makes a new instance for each test, so what one test puts or touches can't reach the
    /// next.
    /// </summary>
    public HostedFilesTests()
    {
        hosted = new(Path.Combine(folder.Path, "own"), folder.Path);
        Write("art/card-1.svg", "one");
        Write("art/card-2.svg", "two");
        Write("hosted/brisko/Splash/a.json", "brisko's");
        Write("hosted/every-brand/Splash/a.json", "everybody's");
        Write("hosted/every-brand/links.txt", "# A comment\nSplash/a.svg = art/card-1.svg");
        Write("hosted/Deck.bundle/templates/a/Piece.xml", "piece");
        Write("hosted/Deck.bundle/templates/z.xml", "main");
        // The left side counts from the folder of links.txt, the right side from the program
        // folder. So back.svg becomes art/back.svg in the bundle, and the faces/ line puts both
        // cards below art/faces under their own names.
        Write("hosted/Deck.bundle/art/links.txt", "back.svg = art/card-2.svg\nfaces/ = art/card-*.svg");
    }

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// The kavrels brand has no file here and falls back to every-brand; tessora gets its a.svg
    /// through the link to card-1.svg. Null is expected without a brand in front, for a folder, and
    /// for files outside hosted.
    /// </summary>
    [Theory]
    [InlineData("brisko/Splash/a.json", "brisko's")]
    [InlineData("kavrels/Splash/a.json", "everybody's")]
    [InlineData("tessora/Splash/a.svg", "one")]
    [InlineData("Splash/a.json", null)]
    [InlineData("Popups/Splash/a.json", null)]
    [InlineData("brisko/Splash", null)]
    [InlineData("art/card-1.svg", null)]
    [InlineData("../art/card-1.svg", null)]
    public void APathMeansTheBrandsFileThenEverybodys(string path, string? text) =>
        Assert.Equal(text, hosted.Read(path) is { } bytes ? Encoding.UTF8.GetString(bytes) : null);

    [Fact]
    public void ABundleIsZippedAlikeEveryTimeUntilTheServerHasItsOwn()
    {
        var first = hosted.Read("Deck.bundle");
        Assert.Equal("art/back.svg=two templates/z.xml=main art/faces/card-1.svg=one art/faces/card-2.svg=two templates/a/Piece.xml=piece", Unzip(first));
        // A new write time must not change the bytes, so the archive can't carry the times of its
        // files.
        File.SetLastWriteTimeUtc(Path.Combine(folder.Path, "art/card-2.svg"), new(2001, 2, 3));
        Assert.Equal(first, hosted.Read("Deck.bundle"));

        // One file of the server's own replaces the whole bundle; the two are not merged.
        hosted.Put("Deck.bundle/art/back.svg", "mine");
        Assert.Equal("art/back.svg=mine", Unzip(hosted.Read("Deck.bundle")));
        Assert.Equal(["Deck.bundle"], hosted.Bundles);
    }

    [Theory]
    [InlineData("a.svg = art/card-3.svg", "there is no file 'art/card-3.svg'")]
    [InlineData("a.svg = art/card-*.svg", "means 2 files")]
    [InlineData("a.svg = ../secret", "paths that lead downwards")]
    public void AWrongLinkIsNamed(string line, string reason)
    {
        // Put accepts the line, and the mistake shows only when a file is read. The pattern fails
        // because it fits card-1 and card-2 while a.svg can be just one file.
        hosted.Put("links.txt", line);
        Assert.Contains(reason, Assert.Throws<InvalidDataException>(() => hosted.Read("a.svg")).Message);
    }

    [Fact]
    public async Task TheServerHandsOutEveryHostedFileAndNothingElseOfTheProgram()
    {
        await using var server = await Server.Start(new(Path.Combine(folder.Path, "server")));
        // Without the slash at the end, a relative path would replace the last part of the address
        // instead of extending it.
        using var web = new HttpClient { BaseAddress = new(server.Address + ContentService.Path + "/") };
        var cancel = TestContext.Current.CancellationToken;
        server.Hosted.Put("With a blank/list.json", "[]");
        Assert.Contains("Gallery/winter.bundle", server.Hosted.Paths);
        foreach (var path in server.Hosted.Paths)
            Assert.Equal(server.Hosted.Read(path), await web.GetByteArrayAsync(path + "?v=1", cancel));
        // The escaped slashes and backslashes keep the client from resolving the dots itself, so
        // these paths reach the server as written.
        foreach (var path in (string[])["", "art/pill.svg", "..%2Fart%2Fpill.svg", "..%5Cart%5Cpill.svg"])
            Assert.Equal(HttpStatusCode.NotFound, (await web.GetAsync(path, cancel)).StatusCode);
    }

    private void Write(string path, string text) => WholeFile.Write(Path.Combine(folder.Path, path), Encoding.UTF8.GetBytes(text));

    /// <summary>
    /// Joins the entries in the order of the archive, so a comparison covers order as well as
    /// content.
    /// </summary>
    private static string Unzip(byte[]? archive)
    {
        using var zip = new ZipArchive(new MemoryStream(archive!));
        return string.Join(' ', zip.Entries.Select(entry => $"{entry.FullName}={new StreamReader(entry.Open()).ReadToEnd()}"));
    }
}
