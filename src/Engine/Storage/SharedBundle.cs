using System.Collections.Concurrent;

namespace Engine;

/// <summary>A bundle that is being loaded or held: one download and one copy for everybody who asks. Main thread only.</summary>
internal sealed class SharedBundle
{
    private readonly List<Request<WebAnswer<Bundle>>> waiting = [];
    private readonly Request<WebAnswer<BundleArchive>> source;
    private readonly Func<BundleArchive, IDisposable> publish;
    private readonly Action<SharedBundle> unused;
    private IDisposable? published;
    private int holders;

    /// <param name="publish">Makes the files known to the host, until the answer is disposed.</param>
    /// <param name="unused">Told when nobody waits for the bundle or holds it any more.</param>
    public SharedBundle(string name, string version, Request<WebAnswer<BundleArchive>> source,
        Func<BundleArchive, IDisposable> publish, Action<SharedBundle> unused)
    {
        (Name, Version, this.source, this.publish, this.unused) = (name, version, source, publish, unused);
        source.Ended += Settle;
        source.Progressed += part => waiting.ForEach(request => request.Report(part));
    }

    public string Name { get; }

    public string Version { get; }

    public BundleArchive Archive => source.Answer!.Value!;

    /// <summary>What holders made of its files, by path and type.</summary>
    public ConcurrentDictionary<(string File, Type Type), Lazy<object>> Objects { get; } = [];

    public void Add(Request<WebAnswer<Bundle>> request) => waiting.Add(request);

    /// <summary>Ends the requests that are cancelled, and all of them once the bundle is there or has failed.</summary>
    public void Settle()
    {
        var ready = waiting.FindAll(request => source.IsDone || request.Cancelled.IsCancellationRequested);
        waiting.RemoveAll(ready.Contains);
        // Whoever is told first may release the bundle at once, so all have their share before.
        var answers = ready.ConvertAll(_ => Answer());
        TellIfUnused();
        for (int i = 0; i < ready.Count; i++)
        {
            if (!ready[i].End(answers[i]))
                answers[i].Value?.Release();
        }
    }

    public void Release(bool withObjects)
    {
        holders--;
        if (TellIfUnused() && withObjects)
        {
            foreach (var made in Objects.Values.Where(o => o.IsValueCreated))
                (made.Value as IDisposable)?.Dispose();
        }
    }

    public Bundle Share()
    {
        holders++;
        published ??= publish(Archive);
        return new(this);
    }

    private WebAnswer<Bundle> Answer() =>
        source.Answer is { Succeeded: true } answer ? new(answer.Raw, Share()) : new(source.Answer?.Raw ?? WebAnswer.Cancelled, null);

    private bool TellIfUnused()
    {
        if (holders > 0 || waiting.Count > 0)
            return false;
        source.Cancel();
        published?.Dispose();
        published = null;
        unused(this);
        return true;
    }
}
