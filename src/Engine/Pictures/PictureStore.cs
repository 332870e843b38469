using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

/// <summary>
/// The host's pictures. They are drawn from their files on worker threads in the sizes in which they are shown, shared by
/// all who show them, and let go when nobody does. Those beside the program are there without being added.
/// </summary>
public sealed class PictureStore : IDisposable
{
    private readonly record struct Work(Rendition Rendition, SKImage? Image, Exception? Error);

    /// <summary>A size must stand this long before a picture is drawn anew for it: a window's border may be dragged for seconds.</summary>
    private const int StepsToRest = 8;

    /// <summary>In pixels. Larger pictures fill much of the window and are hardly ever shown small, and their smaller copies would take a whole frame to make.</summary>
    private const int LargestShrinking = 512 * 1024;

    private static readonly string OwnFolder = Path.Combine(AppContext.BaseDirectory, "content", "art");

    private readonly Host host;
    // Some of the machine stays free for the frame and the connections. One slow picture must not hold up all others, though.
    private readonly TaskFactory workers = new(
        new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(2, Environment.ProcessorCount - 2)).ConcurrentScheduler);
    private readonly BlockingCollection<Work> done = [];
    private readonly List<PictureSource> sources = [];
    private readonly Lazy<PictureSource> own = new(() => Directory.Exists(OwnFolder) ? PictureSource.FromFolder(OwnFolder) : new(OwnFolder));
    private readonly ConditionalWeakTable<PictureFile, StoredPicture> pictures = [];
    private readonly HashSet<string> missed = new(StringComparer.OrdinalIgnoreCase);
    private readonly LinkedList<Rendition> idle = [];
    private readonly List<PictureHold> restless = [];
    private GRContext? gpu;
    private long idleBytes;
    private int pending;
    private bool lacksPictures;
    private volatile bool isDisposed;

    internal PictureStore(Host host) => this.host = host;

    /// <summary>Raised after a source was added or removed: a name may mean another file now, or none.</summary>
    internal event Action? SourcesChanged;

    /// <summary>An ending to look for first, like the brand: with "kavrels", "popup" means "popup-kavrels" if there is one.</summary>
    public string? Variant { get; set { field = value; missed.Clear(); } }

    /// <summary>How many bytes of pictures stay that nobody holds.</summary>
    public long IdleLimit { get; set; } = 64 << 20;

    /// <summary>How many bytes go to the graphics card in one step. One picture goes in any case.</summary>
    public long UploadLimit { get; set; } = 2 << 20;

    /// <summary>Nobody looks at this host: its pictures have their sizes, but nothing is drawn for them.</summary>
    public bool IsUnseen { get; set; }

    /// <summary>Where the window draws; null for drawing on the CPU. A new one, as after a lost context, has every picture made anew.</summary>
    public GRContext? Gpu
    {
        get => gpu;
        set
        {
            if (gpu == value)
                return;
            gpu = value;
            Renew();
        }
    }

    /// <summary>Adds pictures that go before those of the same name in earlier sources.</summary>
    public void Add(PictureSource source)
    {
        sources.Add(source);
        missed.Clear();
        SourcesChanged?.Invoke();
    }

    /// <summary>Whoever holds a picture of the source keeps it.</summary>
    public void Remove(PictureSource source)
    {
        sources.Remove(source);
        SourcesChanged?.Invoke();
        DropIdle();
    }

    public bool Has(string name) => Find(name) != null;

    /// <summary>All pictures that can be had, without their endings.</summary>
    public IEnumerable<string> Names => sources.Append(own.Value).SelectMany(source => source.Names).Distinct(StringComparer.OrdinalIgnoreCase);

    /// <summary>Takes a picture into use. One that does not exist is logged, and its hold shows nothing.</summary>
    /// <param name="user">Who shows it, for the log.</param>
    public PictureHold Hold(string name, object? user = null)
    {
        if (Find(name) is { } file)
            return new PictureHold(this, name, Know(file));
        if (missed.Add(name))
        {
            var wanted = user == null ? "" : $", which {user} shows";
            host.Log.Error($"There is no picture '{name}' in {string.Join(", ", sources.Append(own.Value))}{wanted}.{Nearest.Hint(name, Names)}");
        }
        return new PictureHold(this, name, null);
    }

    /// <summary>
    /// Over when the last frame had all its pictures, so that a cover can be taken from a new screen. At the latest after this many seconds of real time.
    /// </summary>
    public Wait Completion(double longest)
    {
        var latest = host.Time.Real + longest;
        return Wait.Until(() => !lacksPictures || host.Time.Real >= latest);
    }

    /// <summary>Waits for all pictures that were asked for, and says whether any came. Only for pictures without a window and for tests.</summary>
    public bool FinishLoading()
    {
        foreach (var hold in restless)
            hold.Rest();
        restless.Clear();
        return FinishDrawing();
    }

    /// <summary>Waits for the pictures that are being drawn, and says whether any came. For runs that must be repeatable.</summary>
    public bool FinishDrawing()
    {
        var any = pending > 0;
        while (pending > 0)
            Take(done.Take());
        return any;
    }

    public void Dispose()
    {
        isDisposed = true;
        foreach (var rendition in pictures.SelectMany(entry => entry.Value.Renditions))
            rendition.Image?.Dispose();
    }

    /// <summary>Brings in what has arrived.</summary>
    internal void Step()
    {
        // The last frame has asked for what it lacked.
        lacksPictures = pending > 0;
        for (var left = UploadLimit; left > 0 && done.TryTake(out var work);)
            left -= Take(work);
        for (var i = restless.Count - 1; i >= 0; i--)
        {
            if (host.Time.Step - restless[i].AskedAt < StepsToRest)
                continue;
            var hold = restless[i];
            restless.RemoveAt(i);
            hold.Rest();
        }
    }

    internal long AddRestless(PictureHold hold)
    {
        if (!restless.Contains(hold))
            restless.Add(hold);
        return host.Time.Step;
    }

    /// <summary>Somewhere a picture has another image now, and whoever draws it doesn't know.</summary>
    internal void ImagesChanged() => host.Display.Renew();

    /// <summary>How many holds of existing pictures have not been disposed.</summary>
    internal int OpenHolds { get; set; }

    internal void Forget(PictureHold hold) => restless.Remove(hold);

    internal Rendition Use(StoredPicture picture, SKSizeI pixels)
    {
        var rendition = picture.Renditions.Find(r => r.Pixels == pixels);
        if (rendition == null)
        {
            rendition = new Rendition(picture, pixels) { Holders = 1 };
            picture.Renditions.Add(rendition);
            Start(rendition);
            return rendition;
        }
        if (rendition.Holders++ == 0 && idle.Remove(rendition))
            idleBytes -= rendition.Bytes;
        return rendition;
    }

    internal void Release(Rendition? rendition)
    {
        if (rendition == null || isDisposed || --rendition.Holders > 0 || rendition.Image == null)
            return;
        idle.AddLast(rendition);
        idleBytes += rendition.Bytes;
        while (idleBytes > IdleLimit)
            Drop(idle.First!.Value);
    }

    private void Drop(Rendition rendition)
    {
        if (idle.Remove(rendition))
            idleBytes -= rendition.Bytes;
        rendition.Picture.Renditions.Remove(rendition);
        rendition.Image?.Dispose();
        rendition.Image = null;
    }

    internal PictureFile? Find(string name) => (Variant == null ? null : FindExactly($"{name}-{Variant}")) ?? FindExactly(name);

    private PictureFile? FindExactly(string name)
    {
        for (var i = sources.Count - 1; i >= 0; i--)
        {
            if (sources[i].Find(name) is { } file)
                return file;
        }
        return own.Value.Find(name);
    }

    private StoredPicture Know(PictureFile file)
    {
        if (pictures.TryGetValue(file, out var known))
            return known;
        using var piece = host.Frames?.Begin("measuring pictures");
        try
        {
            var size = PictureReader.Measure(file, out var isVector);
            known = new StoredPicture(file) { Size = size, IsVector = isVector };
        }
        catch (Exception e)
        {
            known = new StoredPicture(file) { IsBroken = true };
            ReportBroken(known, e);
        }
        pictures.Add(file, known);
        return known;
    }

    private void ReportBroken(StoredPicture picture, Exception e) =>
        host.Log.Error($"{picture.File.Path} can't be shown as a picture: {e.Message}", e);

    private void Start(Rendition rendition)
    {
        pending++;
        workers.StartNew(() => done.Add(Draw(rendition)));
    }

    private Work Draw(Rendition rendition)
    {
        if (isDisposed || rendition.Holders == 0)
            return new(rendition, null, null);
        if (IsUnseen)
            return new(rendition, SKImage.Create(new(1, 1)), null);
        try { return new(rendition, PictureReader.Draw(rendition.Picture.File, rendition.Pixels), null); }
        catch (Exception e) { return new(rendition, null, e); }
    }

    /// <summary>Answers how many bytes went to the graphics card.</summary>
    private long Take(Work work)
    {
        pending--;
        var rendition = work.Rendition;
        if (work.Error != null)
        {
            if (!rendition.Picture.IsBroken)
                ReportBroken(rendition.Picture, work.Error);
            rendition.Picture.IsBroken = true;
            // What it belongs to may have waited for it.
            ImagesChanged();
            return 0;
        }
        if (rendition.Holders == 0)
        {
            work.Image?.Dispose();
            rendition.Picture.Renditions.Remove(rendition);
            return 0;
        }
        if (work.Image == null)
        {
            // Nobody wanted it when its turn came, but somebody does now.
            Start(rendition);
            return 0;
        }
        rendition.Image = work.Image;
        ImagesChanged();
        if (gpu == null)
            return 0;
        using var piece = host.Frames?.Begin("uploading pictures");
        var canShrink = rendition.Pixels.Width * rendition.Pixels.Height <= LargestShrinking;
        if (work.Image.ToTextureImage(gpu, canShrink) is { } texture)
        {
            rendition.Image = texture;
            work.Image.Dispose();
        }
        return rendition.Bytes;
    }

    /// <summary>Frees the memory of all pictures that nobody holds.</summary>
    public void DropIdle()
    {
        while (idle.First is { } first)
            Drop(first.Value);
    }

    private void Renew()
    {
        DropIdle();
        foreach (var rendition in pictures.SelectMany(entry => entry.Value.Renditions))
        {
            if (rendition.Image == null)
                continue;
            rendition.Image.Dispose();
            rendition.Image = null;
            Start(rendition);
        }
    }
}
