using System.Text;

namespace Engine;

/// <summary>What to send: a GET, or with a <see cref="Body"/> a POST.</summary>
public sealed class WebMessage
{
    /// <summary>The usual <see cref="Limit"/>: texts such as JSON take many times their size once they are parsed.</summary>
    public const int TextLimit = 8 << 20;

    /// <summary>The <see cref="Limit"/> for pictures and bundles.</summary>
    public const int FileLimit = 256 << 20;

    private readonly Func<string> address;

    public WebMessage(string address) => this.address = () => address;

    /// <summary>For a path that a server named: the request fails, unsent, if it leads out of the base address.</summary>
    public WebMessage(string baseAddress, string path) => address = () => PathBelow.Address(baseAddress, path);

    /// <summary>A request that sets Accept-Encoding itself gets the body as it was sent; else the engine packs and unpacks.</summary>
    public Dictionary<string, string> Headers { get; } = new(StringComparer.OrdinalIgnoreCase);

    public WebBody? Body { get; init; }

    /// <summary>For the whole exchange. Without it only a server that has gone silent is given up.</summary>
    public TimeSpan? TimeOut { get; init; }

    /// <summary>After which a server that sends nothing counts as silent.</summary>
    public TimeSpan LongestSilence { get; init; } = TimeSpan.FromSeconds(60);

    /// <summary>The most bytes that the answer may have, also unpacked.</summary>
    public int Limit { get; init; } = TextLimit;

    internal HttpRequestMessage ToHttp()
    {
        string text = address();
        if (!Uri.TryCreate(text, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
            throw new UriFormatException($"'{text}' is no web address.");
        var http = new HttpRequestMessage(Body == null ? HttpMethod.Get : HttpMethod.Post, uri);
        if (Body != null)
        {
            http.Content = new ByteArrayContent(Body.Bytes);
            if (!Headers.ContainsKey("Content-Type"))
                Add(http, "Content-Type", Body.Type);
        }
        foreach (var (name, value) in Headers)
            Add(http, name, value);
        if (!Headers.ContainsKey("Accept-Encoding"))
            Add(http, "Accept-Encoding", "gzip");
        return http;
    }

    private static void Add(HttpRequestMessage http, string name, string value)
    {
        if (!http.Headers.TryAddWithoutValidation(name, value) && http.Content?.Headers.TryAddWithoutValidation(name, value) != true)
            throw new FormatException($"The header {name} can't be sent with this request.");
    }
}

public sealed record WebBody(byte[] Bytes, string Type = "application/octet-stream")
{
    public static WebBody Text(string text) => new(Encoding.UTF8.GetBytes(text), "text/plain; charset=utf-8");

    public static WebBody Json(string json) => new(Encoding.UTF8.GetBytes(json), "application/json");

    public static WebBody Form(IEnumerable<KeyValuePair<string, string>> fields) =>
        new(Encoding.ASCII.GetBytes(string.Join('&', fields.Select(f => $"{Escape(f.Key)}={Escape(f.Value)}"))), "application/x-www-form-urlencoded");

    private static string Escape(string text) => Uri.EscapeDataString(text).Replace("%20", "+");
}
