using System.Collections;
using System.Text.Json.Nodes;
using Engine;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.RemoteAssetManager;

/// <summary>
/// Loads documents, bundles and pictures from the content host for framework features. Every load is awaited on the main thread,
/// and its path stays below the host's address. "Anti-cache" adds a query that no cache on the way has seen, and skips the device's.
/// </summary>
public partial class VelmoraRemoteAssetManager(string? defaultHost = null, int imageFetchAttemptsCap = 3)
{
    private readonly Host host = Host.Current;

    /// <summary>The base address for calls that name none.</summary>
    public string? DefaultHost { get; set; } = defaultHost;

    /// <summary>Below 1 no picture is downloaded. Any higher value means one try, because every outcome ends a download.</summary>
    public int ImageFetchAttemptsCap { get; set; } = imageFetchAttemptsCap;

    private Log Log => host.Log;

    /// <param name="onProgress">Is not called when there is a <paramref name="cancellationToken"/>.</param>
    public virtual async Task<Response> LoadJSON(
        string path, bool antiCache = true, string? customHost = null, CancellationToken? cancellationToken = null, Action<float>? onProgress = null)
    {
        if ((customHost ?? DefaultHost) == null)
        {
            Log.Error("Error - trying to fetch remote JSON but no host provided.");
            return new(false, null);
        }
        var address = AddressOf(path, antiCache, customHost);
        Log.Info("Requesting JSON file from: " + address);
        var request = host.Web.Send(address.ToMessage(WebMessage.TextLimit), ReadDocument, cancellationToken ?? default);
        var answer = await Watch(request, cancellationToken == null ? onProgress : null);
        if (answer.Value is not { } document)
        {
            Log.Error(answer.Result == WebResult.DataError ? $"{address} is no JSON: {answer.Error}" : "Failed requesting JSON file: \n" + answer.Error);
            return new(false, null);
        }
        Log.Info("Remote JSON file received: " + document.Text);
        return new(true, document.Root);
    }

    private sealed record Document(JsonNode? Root, string Text);

    private static Document ReadDocument(byte[] body)
    {
        var root = StrictJson.Parse(new StreamReader(new MemoryStream(body)).ReadToEnd());
        return new(root, root?.ToJsonString() ?? "null");
    }

    private sealed record Address(string Base, string Path, string Query)
    {
        public WebMessage ToMessage(int limit) => new(Base, Path + Query) { Limit = limit };

        public override string ToString() => $"{Base.TrimEnd('/')}/{Path}{Query}";
    }

    private Address AddressOf(string path, bool antiCache, string? customHost) =>
        new(customHost ?? DefaultHost ?? "", path.TrimStart('/'), antiCache ? "?c=" + host.Time.Now.LocalDateTime.Ticks : "");

    /// <summary>Reports the request's progress once a frame until it has ended.</summary>
    private static Request<T> Watch<T>(Request<T> request, Action<float>? onProgress) where T : class
    {
        if (onProgress != null)
            MainThreadDispatcher.Instance.Run(Report());
        return request;

        IEnumerator Report()
        {
            while (!request.IsDone)
            {
                onProgress(request.Progress);
                yield return null;
            }
        }
    }
}
