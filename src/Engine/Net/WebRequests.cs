using System.Collections.Frozen;
using System.Net;

namespace Engine;

/// <summary>HTTP. Errors are values; nothing here throws because of a server.</summary>
public sealed class WebRequests : IDisposable
{
    // What is larger, such as a bundle, is packed in itself and has no need of gzip.
    private const int LargestUnpacked = 32 << 20;

    private readonly CancellationTokenSource closing = new();
    private readonly Action<Action> post;
    private readonly BackgroundWork work;
    private readonly HttpClient client;

    /// <param name="post">Brings an action to the main thread, where every request ends.</param>
    /// <param name="between">Sees every request on its way out.</param>
    public WebRequests(Action<Action> post, BackgroundWork? work = null, DelegatingHandler? between = null)
    {
        this.post = post;
        this.work = work ?? new();
        // The game sets its cookies by hand; with cookies kept here, the client would drop those headers.
        HttpMessageHandler sockets = new SocketsHttpHandler { UseCookies = false, Proxy = new ProxyForOtherMachines() };
        between?.InnerHandler = sockets;
        client = new(between ?? sockets) { Timeout = Timeout.InfiniteTimeSpan };
    }

    public Request<WebAnswer> Get(string address, CancellationToken owner = default) => Send(new(address), owner);

    public Request<WebAnswer> Post(string address, WebBody body, CancellationToken owner = default) => Send(new(address) { Body = body }, owner);

    /// <param name="owner">Cancels the request: the life of whoever waits for it.</param>
    public Request<WebAnswer> Send(WebMessage message, CancellationToken owner = default) =>
        new Request<WebAnswer>(post, WebAnswer.Cancelled, owner, closing.Token)
            .Run(work, request => Exchange(message, request.Report, request.Cancelled));

    /// <param name="read">Makes the body into a value, on another thread. If it throws, the request ends with a data error.</param>
    public Request<WebAnswer<T>> Send<T>(WebMessage message, Func<byte[], T> read, CancellationToken owner = default) =>
        new Request<WebAnswer<T>>(post, new(WebAnswer.Cancelled, default), owner, closing.Token)
            .Run(work, async request => Read(await Exchange(message, request.Report, request.Cancelled), read));

    /// <summary>Cancels what is under way.</summary>
    public void Dispose()
    {
        closing.Cancel();
        client.Dispose();
    }

    /// <summary>For the engine's own workers: the answer stays on their thread.</summary>
    internal async Task<WebAnswer> Exchange(WebMessage message, Action<float> report, CancellationToken cancelled)
    {
        using var patience = new CancellationTokenSource(message.TimeOut ?? message.LongestSilence, work.Clock);
        using var link = cancelled.Register(patience.Cancel);
        try
        {
            using var http = message.ToHttp();
            using var response = await client.SendAsync(http, HttpCompletionOption.ResponseHeadersRead, patience.Token);
            var answer = Begin(response);
            try
            {
                var content = response.Content;
                using var stream = await content.ReadAsStreamAsync(patience.Token);
                byte[] body = await ReadAll(stream, message.Limit, received =>
                {
                    if (message.TimeOut == null)
                        patience.CancelAfter(message.LongestSilence);
                    if (content.Headers.ContentLength is > 0 and { } length)
                        report((float)received / length);
                }, patience.Token);
                if (!message.Headers.ContainsKey("Accept-Encoding") && content.Headers.ContentEncoding.Contains("gzip"))
                    body = Gzip.Unpack(body, Math.Min(message.Limit, LargestUnpacked));
                return answer with { Bytes = body };
            }
            catch (InvalidDataException e)
            {
                return answer with { Result = WebResult.DataError, Error = e.Message };
            }
        }
        catch (OperationCanceledException) when (cancelled.IsCancellationRequested)
        {
            return WebAnswer.Cancelled;
        }
        catch (OperationCanceledException)
        {
            return new(WebResult.ConnectionError, $"No answer within {(message.TimeOut ?? message.LongestSilence).TotalSeconds:0.###} s.");
        }
        // Whatever went wrong, whoever waits must be told.
        catch (Exception e)
        {
            return new(WebResult.ConnectionError, e.Message);
        }
    }

    private static WebAnswer Begin(HttpResponseMessage response) =>
        (response.IsSuccessStatusCode
            ? new WebAnswer(WebResult.Success)
            : new(WebResult.ProtocolError, $"The server answered {(int)response.StatusCode} {response.ReasonPhrase}."))
        with
        {
            Status = (int)response.StatusCode,
            Headers = response.Headers.Concat(response.Content.Headers)
                .ToFrozenDictionary(h => h.Key, h => string.Join(", ", h.Value), StringComparer.OrdinalIgnoreCase)
        };

    private static async Task<byte[]> ReadAll(Stream from, int limit, Action<long> report, CancellationToken cancel)
    {
        using var body = new MemoryStream();
        var buffer = new byte[64 << 10];
        for (int count; (count = await from.ReadAsync(buffer, cancel)) > 0;)
        {
            if (body.Length + count > limit)
                throw new InvalidDataException($"The answer is larger than {limit} bytes.");
            body.Write(buffer, 0, count);
            report(body.Length);
        }
        return body.ToArray();
    }

    private static WebAnswer<T> Read<T>(WebAnswer answer, Func<byte[], T> read)
    {
        if (!answer.Succeeded)
            return new(answer, default);
        try
        {
            return new(answer, read(answer.Bytes));
        }
        catch (Exception e)
        {
            return new(answer with { Result = WebResult.DataError, Error = e.Message }, default);
        }
    }

    /// <summary>The system's proxy, which can't reach the servers of this machine.</summary>
    private sealed class ProxyForOtherMachines : IWebProxy
    {
        public ICredentials? Credentials { get => HttpClient.DefaultProxy.Credentials; set => throw new NotSupportedException(); }

        public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : HttpClient.DefaultProxy.GetProxy(destination);

        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }
}
