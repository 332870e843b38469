using System.Globalization;
using System.Text.Json;
using Engine;

namespace platform;

public enum FetchStatus { Pending, Success, Failure }

/// <summary>A service that holds the program's settings by key.</summary>
public interface IRemoteConfigurationService
{
    FetchStatus LastFetchStatus { get; }

    /// <summary>The keys of the activated values.</summary>
    IReadOnlyCollection<string> Keys { get; }

    /// <summary>Gets the values from the server. Ends in any case; how, says <see cref="LastFetchStatus"/>.</summary>
    Task Fetch();

    /// <summary>Puts the values fetched last into force.</summary>
    Task Activate();

    ConfigurationValue GetValue(string key);
}

/// <summary>A value as the service keeps it, read as whatever is asked for.</summary>
public readonly record struct ConfigurationValue(string Text)
{
    public bool AsBool => Text is "1" || Text.Equals("true", StringComparison.OrdinalIgnoreCase);

    public double AsDouble => double.TryParse(Text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public long AsLong => long.TryParse(Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : (long)AsDouble;

    public byte[] AsBytes => System.Text.Encoding.UTF8.GetBytes(Text);
}

/// <summary>Settings as one JSON object of keys and values at a web address.</summary>
public sealed class WebConfigurationService(WebRequests web, string address) : IRemoteConfigurationService
{
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(10);

    private Dictionary<string, string> fetched = [];
    private Dictionary<string, string> active = [];

    public FetchStatus LastFetchStatus { get; private set; }

    public IReadOnlyCollection<string> Keys => active.Keys;

    public async Task Fetch()
    {
        LastFetchStatus = FetchStatus.Pending;
        var answer = await web.Send(new WebMessage(address) { TimeOut = LongestWait }, Read);
        LastFetchStatus = answer.Succeeded ? FetchStatus.Success : FetchStatus.Failure;
        if (answer.Value is { } values)
            fetched = values;
    }

    public Task Activate()
    {
        active = fetched;
        return Task.CompletedTask;
    }

    public ConfigurationValue GetValue(string key) => new(active[key]);

    private static Dictionary<string, string> Read(byte[] body)
    {
        using var document = JsonDocument.Parse(body);
        return document.RootElement.EnumerateObject().ToDictionary(setting => setting.Name, setting => setting.Value.ToString());
    }
}
