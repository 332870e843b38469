using System.Collections.Frozen;

namespace Engine;

public enum WebResult
{
    Success,

    /// <summary>No complete answer came: no way there, cut off, not HTTP, out of time, or an address that can't be asked.</summary>
    ConnectionError,

    /// <summary>The server answered with a status that reports an error.</summary>
    ProtocolError,

    /// <summary>The answer came, but what it holds can't be used.</summary>
    DataError,

    Cancelled,
}

/// <summary>How an exchange ended. Status, headers and body are there whenever the server sent them, also beside an error.</summary>
public record WebAnswer(WebResult Result, string Error = "")
{
    private string? text;

    public static WebAnswer Cancelled { get; } = new(WebResult.Cancelled, "The request was cancelled.");

    public bool Succeeded => Result == WebResult.Success;

    /// <summary>The HTTP status; 0 when none came.</summary>
    public int Status { get; init; }

    /// <summary>By name, in any case; a header sent several times has its values joined by ", ".</summary>
    public IReadOnlyDictionary<string, string> Headers { get; init; } = FrozenDictionary<string, string>.Empty;

    public byte[] Bytes { get; init; } = [];

    /// <summary>The body read as UTF-8, or as its byte order mark says.</summary>
    public string Text => text ??= new StreamReader(new MemoryStream(Bytes)).ReadToEnd();
}

/// <summary>An answer whose body has been made into a value; absent unless the exchange succeeded.</summary>
public sealed record WebAnswer<T>(WebAnswer Raw, T? Value) : WebAnswer(Raw);
