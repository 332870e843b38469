/*
 * Turns the server's JSON of marketing rules into the sets, conditions, decisions and materials
 * that a MESBase evaluates later. Parse walks the events and passes each set down through
 * ParseSet, ParseDecision and ParseMaterial, which calls itself for child materials. Results go
 * straight into the rules object: sets into EventMap and, as a side effect of reading materials,
 * MESPackageIds and PO_material.
 */
using System.Text.Json.Nodes;
using common.ims;
using common.ims.model;
using common.utils;

namespace common.mes;

/// <summary>Reads marketing rules into a <see cref="MESBase"/>. A part of the wrong kind ends the reading with an error; what was read before it stays.</summary>
public sealed class MESJsonParser
{
    private readonly MESBase rules;

    private MESJsonParser(MESBase rules) => this.rules = rules;

    public static void Parse(MESBase mesBase, JsonObject? json, bool clearAllKeys)
    {
        // Comes before the clearing, so an empty object keeps the old rules even with clearAllKeys
        // set.
        if (json is not { Count: > 0 })
            return;
        if (clearAllKeys)
            mesBase.EventMap.Clear();
        var parser = new MESJsonParser(mesBase);
        foreach (var (eventId, sets) in json)
        {
            if (eventId == IMSController.EVENT_LOGIN)
                mesBase.PO_material = null;
            // The new list is in the map before its sets are read: if the third set throws, the
            // first two stay and the event's former sets are gone.
            var parsed = mesBase.EventMap[eventId] = [];
            foreach (var set in sets.Elements().Objects())
                parsed.Add(parser.ParseSet(set));
        }
    }

    /// <summary>Returns a part that must be there.</summary>
    private static JsonArray Required(JsonObject json, string key) =>
        json[key] as JsonArray ?? throw new System.Text.Json.JsonException($"The marketing rules have no array '{key}' in {json.GetPath()}.");

    private MESSet ParseSet(JsonObject json) => new(
        [.. json.Object("cos").Select(condition => ParseCondition(condition.Value))],
        [.. Required(json, "des").Objects().Select(ParseDecision)],
        json.Int("iDs"));

    /// <summary>
    /// Hands on the rules object, because the player's figure is asked for at each validation, not
    /// here.
    /// </summary>
    private MESCondition ParseCondition(JsonNode? json) => new(rules, json.Text("tye"), json.Int("id"), json.Array("vae"));

    private MESDecision ParseDecision(JsonObject json) =>
        new(json.Int("id"), json.Text("orr"), json.Bool("oTS"), json.Int("wet"), [.. Required(json, "vae").Objects().Select(ParseMaterial)]);

    private MESMaterial ParseMaterial(JsonObject json)
    {
        var action = (IMSActionKind)json.Int("aId");
        var size = json.Object("ste");
        var material = new MESMaterial
        {
            Id = json.Int("id"),
            Mime_type = json.Text("mTe"),
            ActionId = action,
            ActionParam = json["aPm"],
            Location = json.Text("loc"),
            Source = json.Text("src"),
            Expired = json["eDe"].AsDouble(),
            Interval = json["eIl"].AsDouble(),
            TimerPos = json.Text("tPn"),
            TimerVisibility = json.Int("tVy"),
            DynamicContent = json.Array("dCt"),
            MWidth = size.Int("wih"),
            MHeight = size.Int("het"),
            ChildMaterials = action == IMSActionKind.OpenChild ? [.. Required(json, "aPm").Objects().Select(ParseMaterial)] : [],
            CloseButtonMode = json.Text("cBBr"),
            TemplateId = json.Text("tId"),
        };
        // A single object counts as a list of one; null or a plain value gives no packages.
        var parameters = (material.ActionParam as JsonArray)?.OfType<JsonObject>() ?? new[] { material.ActionParam }.OfType<JsonObject>();
        foreach (var package in parameters.Where(package => package.Has("pId")))
        {
            rules.MESPackageIds[package.Text("pId")] = package.Text("ePId");
            // Children have been read by now, so a parent with its own package replaces theirs.
            rules.PO_material = material;
        }
        return material;
    }
}
