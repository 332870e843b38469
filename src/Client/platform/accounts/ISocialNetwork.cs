using System.Text.Json.Nodes;
using SkiaSharp;

namespace platform;

/// <summary>The social network. Every callback runs once, on the main thread, and may run within the call.</summary>
public interface ISocialNetwork
{
    string AppId { get; }
    bool IsInitialized { get; }
    bool IsLoggedIn { get; }

    /// <summary>What the signed-in user has allowed the game.</summary>
    IReadOnlyCollection<string> Permissions { get; }

    /// <summary>Restores the sign-in of an earlier run, if there was one. Calls back after a failure too.</summary>
    void Init(Action done);

    void ActivateApp();

    void LogInWithReadPermissions(IReadOnlyList<string> permissions, Action<SocialResult?> done);

    void LogOut();

    /// <param name="path">With its query; the caller escapes the values in it.</param>
    /// <param name="method">GET or DELETE.</param>
    void Graph(string path, HttpMethod method, Action<SocialResult?> done);

    /// <summary>The result lists the recipients under "to".</summary>
    void SendAppRequest(AppRequest request, Action<SocialResult?> done);

    void FeedShare(string link, Action<SocialResult?> done);

    void Pay(CanvasPayment payment, Action<SocialResult?> done);

    void LogAppEvent(string name, float? valueToSum, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>A gift or an invitation.</summary>
/// <param name="Recipients">Null lets the user choose among those whom the filters allow.</param>
/// <param name="Data">Comes back to the game when the recipient reads the request.</param>
public sealed record AppRequest(string Message, IReadOnlyList<string>? Recipients, IReadOnlyList<string>? Filters, string Data, string Title);

public sealed record CanvasPayment(string Product, string Action, int Quantity, string RequestId);

/// <summary>How a call to the social network ended.</summary>
public sealed record SocialResult(string RawResult = "", string Error = "", bool Cancelled = false)
{
    /// <summary>Set if the answer is a picture.</summary>
    public SKImage? Texture { get; init; }

    /// <summary>The provider says that nobody is signed in. After any other failure it is worth asking again.</summary>
    public bool IsSignedOut { get; init; }

    /// <summary>Null if the raw result is no JSON object.</summary>
    public JsonObject? Json => JsonText.ParseObject(RawResult);

    public override string ToString() => $"[cancelled: {Cancelled}, error: '{Error}', result: {RawResult}]";
}
