/*
 * Loads a bundle from a local content server into a temporary folder and shows a screen from it.
 * Load, StartAgainWithoutHost and EmptyCache all change the screen through Show, which keeps hold
 * of one bundle at a time. The server runs from OnCreated until the first new start or the end of
 * the component.
 */
using Engine;
using LocalServer;

namespace Gallery;

/// <summary>Shows a screen that only a content host has.</summary>
[Element]
public sealed class BundleShelf : Component
{
    private const string Name = "Gallery/winter.bundle", Version = "1";

    private readonly TemporaryFolder folder = new();
    private Server? server;
    private Bundles bundles = null!;
    private Bundle? held;

    public Node Place { get; set; } = null!;
    public Node Empty { get; set; } = null!;
    public Text Outcome { get; set; } = null!;

    protected override void OnCreated()
    {
        // The server and the cache both use the folder, so it is removed last.
        AtEnd(() =>
        {
            held?.Release();
            StopHost();
            folder.Dispose();
        });
        // Started on a pool thread, so that blocking here can't hold up a continuation that wants
        // this thread.
        server = Task.Run(() => Server.Start(new(folder.Path))).Result;
        bundles = new(Host, folder.Path) { ContentHost = server.Address + ContentService.Path };
    }

    public async Task Load()
    {
        // Asked before loading, since afterwards the bundle may be on the disk in either case.
        var wasHere = bundles.IsHere(Name, Version);
        var answer = await bundles.Load(Name, Version).For(this);
        // A cancelled load leaves the screen and the text alone.
        if (answer.Result == WebResult.Cancelled)
            return;
        Show(answer.Value);
        Outcome.Content = answer.Value is { } bundle
            ? $"{bundle.Files.Count} files came from the {(wasHere ? "disk" : "content host")}."
            : "It is not on the disk, and the content host doesn't answer.";
    }

    /// <summary>Nothing is left of the bundles but what lies on the disk.</summary>
    public void StartAgainWithoutHost()
    {
        Show(null);
        StopHost();
        // The folder and the address stay the same, so with the server stopped only the disk can
        // supply the bundle.
        bundles = new(Host, folder.Path) { ContentHost = bundles.ContentHost };
        Outcome.Content = "A new start. The content host is switched off.";
    }

    public void EmptyCache()
    {
        Show(null);
        bundles.Forget(Name);
        Outcome.Content = "The bundle is no longer on the disk.";
    }

    private void Show(Bundle? bundle)
    {
        // The old screen goes before its bundle is released, and the new bundle is held before its
        // template is opened.
        Place.DestroyChildren();
        held?.Release();
        held = bundle;
        Empty.Active = bundle == null;
        if (bundle != null)
            Host.Templates.Open("WinterEvening", Place);
    }

    private void StopHost()
    {
        // The exchange hands the server out once, so a second call, such as the one at the end,
        // does nothing.
        if (Interlocked.Exchange(ref server, null) is { } running)
            Task.Run(() => running.DisposeAsync().AsTask()).Wait();
    }
}
