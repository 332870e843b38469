using System.Globalization;
using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The body of a command. Whatever is missing or no number reads as "" or 0.</summary>
/// <param name="Claim">The number by which a client knows this claim until it has an answer; 0 for other requests, and from older clients.</param>
public sealed record Request(JsonObject Body, long Claim = 0)
{
    public string Text(string key) => Body[key]?.ToString() ?? "";

    public int Int(string key) => int.TryParse(Text(key), CultureInfo.InvariantCulture, out var number) ? number : 0;

    public long Long(string key) => long.TryParse(Text(key), CultureInfo.InvariantCulture, out var number) ? number : 0;
}
