using System.Text;
using System.Text.Json.Nodes;
using common.comm;
using Engine;
using LocalServer;
using Microsoft.Extensions.Time.Testing;

namespace Client.Tests;

/// <summary>A server without a game, for tests that write their requests by hand. An error of the server fails the test.</summary>
internal sealed class BareServer : IAsyncDisposable
{
    private readonly TemporaryFolder folder = new();
    private readonly HttpClient http = new(new SocketsHttpHandler { UseCookies = false, UseProxy = false });
    private ServerOptions options = null!;

    public FakeTimeProvider Clock { get; } = new(new(2040, 1, 1, 12, 0, 0, TimeSpan.Zero));
    public Server Server { get; private set; } = null!;
    public Backend Backend => Server.Backend;

    public static async Task<BareServer> Start(Feature? extra = null, bool isTestMode = true)
    {
        var bare = new BareServer();
        bare.options = new(bare.folder.Path) { Time = bare.Clock, IsTestMode = isTestMode, ExtraFeatures = extra == null ? [] : [extra] };
        bare.Server = await Server.Start(bare.options);
        return bare;
    }

    public string StateFile(string name) => Path.Combine(folder.Path, "state", name + ".json");

    public async Task Restart()
    {
        Assert.Empty(Backend.Errors.Take());
        await Server.DisposeAsync();
        Server = await Server.Start(options);
    }

    /// <summary>Returns the token. Players get their ids from 1001 on.</summary>
    public string LogIn(string device, Brand brand = Brand.Kavrels) => Backend.Get<Accounts>().LogIn(device, brand)["plr"]!["lTn"]!.ToString();

    public long CoinsOf(int playerId) => Backend.Visit(playerId, visit => visit.Player.Coins);

    /// <summary>Returns the status and the body, with a blank between them.</summary>
    public async Task<string> Send(string method, string path, string? body = null, params (string Name, string Value)[] headers)
    {
        using var request = new HttpRequestMessage(new(method), Server.Address + path);
        request.Content = body == null ? null : new StringContent(body, Encoding.UTF8, "application/json");
        foreach (var (name, value) in headers)
            request.Headers.TryAddWithoutValidation(name, value);
        using var answer = await http.SendAsync(request);
        return $"{(int)answer.StatusCode} {await answer.Content.ReadAsStringAsync()}";
    }

    /// <summary>Sends a signed command of a Kavrels player, and returns what stands under its name, or the server's complaint.</summary>
    public async Task<JsonNode> Command(string token, string path, string body = "{}")
    {
        var signed = RestEnvelope.Compose("", body, token, 1, RestEnvelope.CreateSignature(body, "kV7qT2mXw9RbLz4H", 1), isResend: false);
        var headers = signed.Headers.Where(header => header.Key != "Accept-Encoding").Select(header => (header.Key, header.Value));
        var answer = await Send("POST", "/api/" + path, body, [.. headers]);
        return JsonNode.Parse(answer["200 ".Length..])!.AsObject().Single().Value!;
    }

    public async ValueTask DisposeAsync()
    {
        http.Dispose();
        await Server.DisposeAsync();
        folder.Dispose();
        Assert.Empty(Backend.Errors.Take());
    }
}
