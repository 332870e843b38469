/*
 * Turns the server's JSON into events, decisions, zones and actions. ParseEvent and ParseiZone
 * also change the controller: both pass what ParseInteractionZone returns to Register, which files
 * a zone by id and, where it applies, by banner location and by store package. The other public
 * parsers just return what they read. The short member names are the wire format, so they have to
 * match what the server writes.
 */
using System.Text.Json.Nodes;
using common.ims.model;
using common.utils;

namespace common.ims;

/// <summary>Reads in-app messages. Whatever is wrong in one of them reads as missing, which is why each part is passed on <c>as JsonObject</c>.</summary>
public sealed class IMSModelParser
{
    public IMSEvent ParseEvent(string id, JsonObject? json, IMSController controller)
    {
        Log($"Parsing event {id}:");
        // Decisions name their zones by id alone, and the constructor of IMSEvent links each
        // decision back to the event.
        var imsEvent = new IMSEvent(id, [.. JsonArrayToObjectList(json.Member("des")).Select(ParseDecision)]);
        Log("Interaction zones list:");
        // The zones are registered before the event is returned, so its decisions' ids can then be
        // looked up at the controller. A missing map means no zones; an entry that is no object
        // still gives a zone with its id.
        foreach (var (zoneId, zone) in json.Member("iZMp") as JsonObject ?? [])
            Register(ParseInteractionZone(zoneId, zone as JsonObject), controller);
        return imsEvent;
    }

    /// <summary>Reads a zone and makes it known to the controller.</summary>
    public void ParseiZone(string id, JsonObject? json, IMSController controller)
    {
        Log("Interaction zones list:");
        Register(ParseInteractionZone(id, json), controller);
    }

    /// <summary>
    /// Registers nothing itself; a caller that wants the controller to know the zone has to see to
    /// that.
    /// </summary>
    public IMSInteractionZone ParseInteractionZone(string id, JsonObject? json) => new()
    {
        Id = id,
        Location = json.Text("lon"),
        Metadata = json.Text("mDa"),
        Source = json.Text("src"),
        TemplateId = json.Text("tId"),
        CloseBtnType = json.Text("cBn"),
        Order = json.Int("orr"),
        Action = ParseAction(json.Member("acn") as JsonObject),
        ChildIds = JsonArrayToStringList(json.Member("chn")),
        DynamicContent = ParseDynamicContent(json.Member("dCt") as JsonObject),
        Languages = JsonArrayToStringList(json.Member("lSs")),
        ViewLimit = ParseViewLimit(json.Member("vLt")),
        TrackImpressions = json.ObjectOrNull("trg").Flag("iEe"),
        TrackClicks = json.ObjectOrNull("trg").Flag("cEe"),
        TrackingData = json.ObjectOrNull("tDa"),
        PopupIndex = json.Int("pIx"),
        IsAssetBundle = json.Flag("iBe"),
        IsBanner = json.Text("mTe") == "B",
        OptionalParams = JsonObjectToStringDictionary(json.ObjectOrNull("oPs")),
    };

    public IMSDecision ParseDecision(JsonObject? json)
    {
        var decision = new IMSDecision(json.Int("id"), json.Int("wet"), JsonArrayToStringList(json.Member("iZs")), JsonArrayToStringList(json.Member("vas")));
        Log($"Decision: {decision.Id}, iZones: {decision.InteractionZoneIds.Join(",")}");
        return decision;
    }

    /// <summary>
    /// Values keep the order of the array, since each belongs to a button; without an array the
    /// list is empty.
    /// </summary>
    public IMSAction ParseAction(JsonObject? json) => new(json.Int("id"), [.. JsonArrayToObjectList(json.Member("vas")).Select(ParseActionValue)]);

    public IMSActionValue ParseActionValue(JsonObject? json) => new(json.Text("vae"), json.Text("ePId"), json.Text("eDa"));

    public IMSDynamicContent ParseDynamicContent(JsonObject? json) =>
        new(JsonArrayToObjectList(json.Member("cot")), JsonArrayToObjectList(json.Member("ste")), json.Member("pls") as JsonObject ?? []);

    /// <returns>None when there is nothing in it.</returns>
    public static IMSViewLimit? ParseViewLimit(JsonNode? json) =>
        json is JsonObject { Count: > 0 } ? new(json.Long("exs"), json.Text("pon"), json.Flag("iVe")) : null;

    /// <summary>
    /// Uses the keys that ParseActionValue reads, but leaves out the package's id at the store.
    /// </summary>
    public static JsonObject? SerializeActionValue(IMSActionValue? actionValue) =>
        actionValue == null ? null : new() { ["vae"] = actionValue.Value, ["eDa"] = actionValue.ExtraData };

    /// <summary>
    /// An element without text becomes an empty string instead of being dropped, so the others keep
    /// their positions.
    /// </summary>
    public static List<string> JsonArrayToStringList(JsonNode? node) => [.. (node as JsonArray ?? []).Select(element => element.AsText() ?? "")];

    /// <summary>Buttons find their entry by its number, so an entry that is no object stays as an empty one.</summary>
    public static List<JsonObject> JsonArrayToObjectList(JsonNode? node) => [.. (node as JsonArray ?? []).Select(element => element as JsonObject ?? [])];

    /// <summary>
    /// Null stays null instead of becoming an empty dictionary; IMSInteractionZone.OptionalParam
    /// copes with either.
    /// </summary>
    public static Dictionary<string, string>? JsonObjectToStringDictionary(JsonObject? members) =>
        members?.ToDictionary(member => member.Key, member => member.Value.AsText() ?? "");

    private static void Register(IMSInteractionZone zone, IMSController controller)
    {
        controller.AddIZone(zone.Id, zone);
        if (zone.IsBanner)
            controller.AddBannerByLocation(zone);
        // Maps each package to its id at the store; when two zones sell the same package, the one
        // registered last wins.
        if (zone.Action.Kind == IMSActionKind.DirectPurchase)
            zone.Action.Values.Each(package => controller.PackageIds[package.Value] = package.ExternalPackageId);
        Log($"iZone: {zone.Id}, Location: {zone.Location}, Template: {zone.TemplateId}");
    }

    private static void Log(string text) => LoggerController.Write(text, LoggerController.Module.IMS);
}
