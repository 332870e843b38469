using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The client's remote settings: one object of keys and values. They lie in the document "settings" and can be changed there.</summary>
public static class SettingsService
{
    public const string Path = "/settings";

    private const string Document = "settings";

    /// <summary>What a new server says; everything else has its default in the client.</summary>
    private static readonly Dictionary<string, JsonNode?> First = new() { ["ActivateLogFile"] = true };

    public static void Map(WebApplication web, Backend backend)
    {
        web.MapGet(Path, () => Results.Json(Read(backend)));
    }

    public static void Set(Backend backend, string key, JsonNode? value) =>
        backend.State.Update<Dictionary<string, JsonNode?>>(Document, settings => settings[key] = value);

    public static string Get(Backend backend, string key) => Read(backend).GetValueOrDefault(key)?.ToString() ?? "";

    private static Dictionary<string, JsonNode?> Read(Backend backend) =>
        backend.State.Update<Dictionary<string, JsonNode?>, Dictionary<string, JsonNode?>>(Document, settings =>
        {
            foreach (var (key, value) in First)
                settings.TryAdd(key, value?.DeepClone());
            return settings;
        });
}
