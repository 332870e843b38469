using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace LocalServer;

/// <summary>Decodes the impressions and clicks that clients post, lists them with the other <see cref="Events"/>, and tells the features what was seen.</summary>
public sealed class MessageTracking : Feature
{
    public const string Impression = "impression";
    public const string Click = "click";

    private const int LongestReport = 8_000;

    /// <param name="D">The tracking object's JSON text, packed with gzip, in Base64.</param>
    private sealed record Envelope(string? D);

    public override void Map(WebRoutes web)
    {
        web.Post(PathOf(Impression), (Envelope envelope) => Receive(Impression, envelope));
        web.Post(PathOf(Click), (Envelope envelope) => Receive(Click, envelope));
    }

    // Settings make a client report impressions and videos by these commands too.
    public override void Map(Commands commands)
    {
        commands.Signed("trackImsImpression", (visit, request) => Get<Events>().List("trackImsImpression", visit, request, "mDa"));
        commands.Plain("trackVideoImpressions", (visit, request) => Get<Events>().List("trackVideoImpressions", visit, request, "vSe", "sts", "msg", "mDa"));
    }

    public override void DefaultSettings(Brand brand, JsonObject settings)
    {
        // Clients look a setting up without the dots of its name.
        settings["IMSTrackingUrlImpressions"] = Backend.Address + PathOf(Impression);
        settings["IMSTrackingUrlClicks"] = Backend.Address + PathOf(Click);
        settings["BannersImpressionTracking"] = true;
    }

    /// <summary>Tells all features that the player has seen this zone.</summary>
    public void See(Visit visit, string zone)
    {
        foreach (var feature in Backend.Features)
            feature.WhenSeen(visit, zone);
    }

    /// <summary>Asks the client to report impressions and clicks of a zone or the cashier under this name.</summary>
    internal static JsonObject Tracked(JsonObject message, Visit visit, string name)
    {
        message["trg"] = new JsonObject { ["iEe"] = 1, ["cEe"] = 1 };
        message["tDa"] = new JsonObject { ["zId"] = name, ["uId"] = visit.Player.Id };
        return message;
    }

    private static string PathOf(string kind) => $"{Messages.Path}/{kind}";

    private void Receive(string kind, Envelope envelope)
    {
        var keys = Decode(envelope.D ?? "").ToDictionary(key => key.Key, key => key.Value?.ToString() ?? "null");
        keys.Remove("zId", out var zone);
        keys.Remove("uId", out var player);
        Get<Events>().Add(kind, zone ?? "", player ?? "", keys);
        if (kind == Impression && zone != null && int.TryParse(player, out var id) && Backend.FindPlayer(id) != null)
            Backend.Visit(id, visit => See(visit, zone));
    }

    private static Dictionary<string, JsonNode?> Decode(string packed)
    {
        try
        {
            var text = Encoding.UTF8.GetString(Gzip.Unpack(Convert.FromBase64String(packed), LongestReport));
            return text == "" ? [] : JsonSerializer.Deserialize<Dictionary<string, JsonNode?>>(text) ?? [];
        }
        catch (Exception error) when (error is FormatException or InvalidDataException or JsonException)
        {
            throw new BadRequest($"The member 'd' must be a JSON object, packed with gzip, in Base64: {error.Message}");
        }
    }
}
