using System.Text.Json;
using common.utils;
using Engine;

namespace platform;

/// <summary>The services for analytics and install attribution as the local server plays them. An event is sent once; if it gets lost, it is gone.</summary>
/// <param name="server">The base address.</param>
public sealed class LocalTracking(Host host, string server) : IAnalytics, IAttribution
{
    private static readonly TimeSpan TimeLimit = TimeSpan.FromSeconds(10);

    private string player = "";

    public event EventHandler? DeepLinkReceived;

    void IAnalytics.LogEvent(string name, IReadOnlyDictionary<string, string> parameters) => Send("analytics", name, parameters);

    void IAnalytics.SetUser(string userId, IReadOnlyDictionary<string, string> properties)
    {
        player = userId;
        Send("analytics", "user properties", properties);
    }

    void IAttribution.Start(string appKey, string userId)
    {
        player = userId;
        Send("attribution", "start", path: "/start");
    }

    void IAttribution.LogEvent(string name, IReadOnlyDictionary<string, string> parameters) => Send("attribution", name, parameters);

    // Everybody can read the server's list, so the token itself stays here.
    void IAttribution.SetUninstallToken(string token) => Send("attribution", "uninstall token");

    private async void Send(string kind, string name, IReadOnlyDictionary<string, string>? parameters = null, string path = "")
    {
        var answer = await host.Web.Send(new WebMessage($"{server}/events{path}")
        {
            Body = WebBody.Json(JsonSerializer.Serialize(new { kind, name, player, parameters })),
            TimeOut = TimeLimit,
        });
        if (answer.Succeeded && JsonText.ParseObject(answer.Text).Text("deepLink") is { Length: > 0 } value)
            DeepLinkReceived?.Invoke(this, new DeepLinkEventArgs(DeepLinkStatus.Found, value));
    }
}
