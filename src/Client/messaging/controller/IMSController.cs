using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common.comm;
using common.ims.model;
using common.utils;
using Engine;

namespace common.ims;

/// <summary>Keeps the in-app messages that the server has sent: each delivery adds to them or replaces what it names.</summary>
public class IMSController : Component
{
    public const int ACTION_DIRECT_PURCHASE = 2;

    // All other locations hold one banner, the latest.
    private static readonly string[] multiBannerLocations = ["L1", "M1"];

    private readonly Dictionary<string, IMSEvent> events = [];
    private readonly Dictionary<string, IMSInteractionZone> interactionZones = [];

    public static IMSController Instance => Singles.Get<IMSController>();

    public event Action? IMSEventDataChanged;

    /// <summary>The store's ids of packages that zones sell.</summary>
    public Dictionary<string, string> PackageIds { get; } = [];

    /// <summary>The banners of each location, those of the highest order first.</summary>
    public Dictionary<string, List<IMSInteractionZone>> BannersByLocations { get; } = [];

    public bool HasEvents => events.Count > 0;

    public IReadOnlyCollection<IMSInteractionZone> Zones => interactionZones.Values;

    protected override void OnCreated() => Singles.First(this);

    public void ParseIMSData(JsonObject? imsJson, bool fireChangeEvent)
    {
        if (imsJson is not { Count: > 0 })
        {
            Log("IMS JSON WAS EMPTY");
            return;
        }
        Log(imsJson.ToJsonString());
        var parser = new IMSModelParser();
        foreach (var (id, json) in imsJson.Member("evs") as JsonObject ?? [])
            events[id] = parser.ParseEvent(id, json as JsonObject, this);
        foreach (var (id, json) in imsJson.Member("iZMp") as JsonObject ?? [])
            parser.ParseiZone(id, json as JsonObject, this);
        StoreCashier(imsJson.Member("bPe"));
        if (RemoveBanners(IMSModelParser.JsonArrayToStringList(imsJson.Member("rIZs"))) || fireChangeEvent)
            Host.Raise(IMSEventDataChanged);
    }

    public void ClearEvents()
    {
        events.Clear();
        interactionZones.Clear();
        BannersByLocations.Clear();
    }

    /// <summary>Shows the server's own offer for a player who lacks coins.</summary>
    /// <returns>False if there is no such offer: the caller shows its own popup then.</returns>
    public virtual bool HandleInsufficientFunds(long missing, AddMode addMode) => NotBuilt.YetReturns(false);

    /// <summary>Runs the zone's action and reports the click.</summary>
    public void ExecuteAction(IMSInteractionZone zone, int actionParamIndex = 0) => NotBuilt.Yet();

    public bool HasEvent(string eventId) => events.ContainsKey(eventId);

    public IMSInteractionZone? FindIZoneById(string id) => interactionZones.GetValueOrDefault(id);

    public IMSInteractionZone? FindIZoneByTemplateId(string templateId) => interactionZones.Values.FirstOrDefault(zone => zone.TemplateId == templateId);

    public void AddIZone(string id, IMSInteractionZone zone) => interactionZones[id] = zone;

    public void AddBannerByLocation(IMSInteractionZone zone)
    {
        var others = multiBannerLocations.Contains(zone.Location) ? BannersByLocations.GetValueOrDefault(zone.Location, []) : [];
        BannersByLocations[zone.Location] = [.. others.Where(other => other.Id != zone.Id).Append(zone).OrderByDescending(banner => banner.Order)];
    }

    /// <summary>A purchase of gems brings a new gem page, so the oldest one goes if there are several.</summary>
    public void POGDuplicationRemover()
    {
        if (interactionZones.Where(entry => entry.Value.TemplateId == "POG").ToList() is [var first, _, ..])
            interactionZones.Remove(first.Key);
    }

    /// <summary>It is stored before the change is announced, because banners show its best offer. A damaged one leaves the old cashier in place.</summary>
    private static void StoreCashier(JsonNode? json)
    {
        if (Answers.TryRead(json != null, () => CardGamesCommManager.Parser.ParseCashier(json), out var cashier))
            ModelManager.Instance.SetCashier(cashier);
    }

    /// <summary>The zones themselves remain known.</summary>
    private bool RemoveBanners(List<string> zoneIds)
    {
        var shortened = BannersByLocations.Where(location => location.Value.RemoveAll(zone => zoneIds.Contains(zone.Id)) > 0).ToList();
        shortened.Where(location => location.Value.Count == 0).Each(location => BannersByLocations.Remove(location.Key));
        return shortened.Count > 0;
    }

    private static void Log(string text) => LoggerController.Write(text, LoggerController.Module.IMS);

    public void RemoveBannerByLocations(params string[] locations) => NotBuilt.Yet();

    public bool TriggerEvent(string eventId, bool deleteAfterTriggering) => NotBuilt.YetReturns(false);
}
