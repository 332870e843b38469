using System.Text.Json.Nodes;
using common.ims.model;
using common.utils;
using Engine;

namespace common.ims;

/// <summary>
/// Keeps the in-app messages that the server has sent, and runs an event's decisions when the game announces the event.
/// Each delivery adds to the messages or replaces what it names. The layers above say what decisions and actions do.
/// </summary>
public abstract partial class IMSController : Component
{
    private const float InsufficientCoinsSeconds = 1;

    /// <summary>Each delivery has a higher number than those before. A server that doesn't number them is taken at its word.</summary>
    private const string NUMBER = "nr";

    // All other locations hold one banner, the latest.
    private static readonly string[] multiBannerLocations = ["L1", "M1"];

    private readonly Dictionary<string, IMSEvent> events = [];
    private readonly OrderedDictionary<string, IMSInteractionZone> interactionZones = [];

    /// <summary>Of those that name all banners, the one that the server has written last.</summary>
    private JsonObject? latest;

    public static IMSController Instance => Singles.Get<IMSController>();

    public event Action? IMSEventDataChanged;

    /// <summary>Raised when an event has run without opening a zone's popup.</summary>
    public event Action? NoIMSPopupsShown;

    /// <summary>The store's ids of packages that zones sell.</summary>
    public Dictionary<string, string> PackageIds { get; } = [];

    /// <summary>The banners of each location, those of the highest order first.</summary>
    public Dictionary<string, List<IMSInteractionZone>> BannersByLocations { get; } = [];

    public bool HasEvents => events.Count > 0;

    /// <summary>In the order in which they were first stored.</summary>
    public IReadOnlyCollection<IMSInteractionZone> Zones => interactionZones.Values;

    public bool ForcedUpdateActive => Zones.Any(zone => zone.IsForcedUpdate);

    protected bool popupsShown { get; set; }

    protected override void OnCreated() => Singles.First(this);

    public virtual void ParseIMSData(JsonObject? imsJson, bool fireChangeEvent)
    {
        if (imsJson is not { Count: > 0 })
        {
            Log("IMS JSON WAS EMPTY");
            return;
        }
        Log(imsJson.ToJsonString());
        var pending = events.Keys.ToHashSet();
        var isChanged = Merge(imsJson, _ => true);
        // What a late answer opens is still due, but its offers may have been bought or have ended since.
        if (IsOvertaken(imsJson))
            isChanged |= Merge(latest!, pending.Contains);
        else if (imsJson.Has(NUMBER))
            latest = imsJson;
        if (isChanged || fireChangeEvent)
            AnnounceChange();
    }

    public void ClearEvents()
    {
        events.Clear();
        interactionZones.Clear();
        BannersByLocations.Clear();
        latest = null;
    }

    /// <summary>Runs the event's decisions in their order. An event that is not deleted runs again the next time.</summary>
    public virtual void TriggerEvent(string eventId, bool deleteAfterTriggering)
    {
        if (FindEvent(eventId) is not { } imsEvent)
            return;
        popupsShown = false;
        imsEvent.Decisions.ForEach(ExecuteDecision);
        if (!popupsShown)
            Host.Raise(NoIMSPopupsShown);
        if (deleteAfterTriggering)
            events.Remove(eventId);
    }

    public abstract void ExecuteDecision(IMSDecision decision);

    /// <summary>Runs the zone's action and reports the click.</summary>
    /// <param name="actionParamIndex">The pressed button's place among the zone's action values and content entries.</param>
    public abstract void ExecuteAction(IMSInteractionZone zone, int actionParamIndex = 0);

    /// <summary>Buys the package of the pressed button, whatever the zone's action is. It reports no click.</summary>
    public abstract void ExecuteDirectBuyAction(IMSInteractionZone zone, int actionParamIndex, bool showPurchasePopup = true);

    /// <summary>Shows the server's own offer for a player who lacks coins.</summary>
    /// <returns>False if there is no such offer: the caller shows its own popup then.</returns>
    public virtual bool HandleInsufficientFunds(long missing, AddMode addMode)
    {
        if (!HasEvent(EVENT_INSUFFICIANT_BALANCE))
            return false;
        PopupManager.Instance.ShowAutoMessagePopup(INSUFFICIENT_COINS_MSG, InsufficientCoinsSeconds, AddMode.ShowAndRemove,
            close_done: () => TriggerEvent(EVENT_INSUFFICIANT_BALANCE, deleteAfterTriggering: false), Depths.Notice);
        return true;
    }

    public bool HasEvent(string eventId) => events.ContainsKey(eventId);

    public bool DoesLoginDataHavePopups() => PopupDecisionsOf(EVENT_LOGIN).Any();

    public bool DoesEventHaveTemplateID(string eventId, string templateID) =>
        PopupDecisionsOf(eventId).SelectMany(KnownZonesOf).Any(zone => zone.TemplateId == templateID);

    public IMSInteractionZone? FindIZoneById(string id) => interactionZones.GetValueOrDefault(id);

    public IMSInteractionZone? FindIZoneByTemplateId(string templateId) => Zones.FirstOrDefault(zone => zone.TemplateId == templateId);

    public IMSInteractionZone? GetQuestZone(string rewardId) =>
        Zones.FirstOrDefault(zone => zone.TemplateId is IMS_QUEST_TEMPLATE or IMS_QUEST_OPEN_TABLE_TEMPLATE && zone.OptionalParam("diceId") == rewardId);

    public IMSInteractionZone? GetTopicalZone() => FindIZoneByTemplateId(TOPCAL_OPEN_TABLE_TEMPLATE);

    /// <summary>The offers of the store's gem page.</summary>
    public IMSInteractionZone? GetMiniGamePoZone() => FindIZoneByTemplateId(IMS_PO_MINIGAME_TEMPLATE);

    public static bool IsIZoneExpired(IMSInteractionZone iZone) => iZone.ViewLimit is { } limit && DateUtils.TotalSeconds(limit.Expires) < 1;

    /// <summary>Drops the oldest gem page, if a purchase has brought a newer one.</summary>
    public void POGDuplicationRemover()
    {
        if (Zones.Where(zone => zone.TemplateId == IMS_PO_MINIGAME_TEMPLATE).ToArray() is [var oldest, _, ..])
            interactionZones.Remove(oldest.Id);
    }

    public void AddIZone(string id, IMSInteractionZone zone) => interactionZones[id] = zone;

    public void AddBannerByLocation(IMSInteractionZone zone)
    {
        var others = multiBannerLocations.Contains(zone.Location) ? BannersByLocations.GetValueOrDefault(zone.Location, []) : [];
        BannersByLocations[zone.Location] = [.. others.Where(other => other.Id != zone.Id).Append(zone).OrderByDescending(banner => banner.Order)];
    }

    /// <summary>Also true for a location whose list is empty.</summary>
    public bool HasBannerByLocation(string location) => BannersByLocations.ContainsKey(location);

    public List<IMSInteractionZone>? GetBannersIzoneListByLocation(string location) => BannersByLocations.GetValueOrDefault(location);

    public IMSInteractionZone? GetFirstIZoneByLocationIfExists(string location) => GetBannersIzoneListByLocation(location)?.FirstOrDefault();

    /// <summary>Announces no change, so views keep what they show.</summary>
    public void RemoveBannerByLocations(params string[] locations) => locations.Each(location => BannersByLocations.Remove(location));

    /// <summary>The locations stay, with empty lists.</summary>
    public void RemoveAllBanners()
    {
        BannersByLocations.Values.Each(banners => banners.Clear());
        AnnounceChange();
    }

    internal static void Log(string text) => LoggerController.Write(text, LoggerController.Module.IMS);

    protected void AnnounceChange() => Host.Raise(IMSEventDataChanged);

    /// <summary>True for a delivery that comes after one that the server has written later.</summary>
    protected bool IsOvertaken(JsonObject messages) => messages.Has(NUMBER) && messages.Long(NUMBER) < latest.Long(NUMBER);

    /// <summary>Logs an id for which the server has sent no event.</summary>
    protected IMSEvent? FindEvent(string eventId)
    {
        if (!events.TryGetValue(eventId, out var imsEvent))
            Log("Unknown IMS event: " + eventId);
        return imsEvent;
    }

    protected IEnumerable<IMSInteractionZone> KnownZonesOf(IMSDecision decision) => decision.InteractionZoneIds.Select(FindIZoneById).NotNull();

    private IEnumerable<IMSDecision> PopupDecisionsOf(string eventId) =>
        events.GetValueOrDefault(eventId)?.Decisions.Where(decision => decision.Kind == IMSDecisionKind.Popups) ?? [];

    /// <returns>True if banners have been taken away.</returns>
    private bool Merge(JsonObject messages, Func<string, bool> takesEvent)
    {
        var parser = new IMSModelParser();
        foreach (var (id, json) in messages.Member("evs") as JsonObject ?? [])
        {
            if (takesEvent(id))
                events[id] = parser.ParseEvent(id, json as JsonObject, this);
        }
        foreach (var (id, json) in messages.Member("iZMp") as JsonObject ?? [])
            parser.ParseiZone(id, json as JsonObject, this);
        return RemoveBanners(IMSModelParser.JsonArrayToStringList(messages.Member("rIZs")));
    }

    /// <summary>The zones themselves remain known.</summary>
    private bool RemoveBanners(List<string> zoneIds)
    {
        var shortened = BannersByLocations.Where(location => location.Value.RemoveAll(zone => zoneIds.Contains(zone.Id)) > 0).ToList();
        shortened.Where(location => location.Value.Count == 0).Each(location => BannersByLocations.Remove(location.Key));
        return shortened.Count > 0;
    }
}
