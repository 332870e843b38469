/*
 * Carries the settings of one zone from the game to the framework. Most properties return the
 * constructor's arguments directly, so lists, dictionary and JSON objects are shared with the
 * caller and not copied. The few properties with setters hold state that may change while the zone
 * is in use. A zone is tied to its event through OpeningEvent, not through the inherited ImsEvent.
 */
using System.Text.Json.Nodes;

namespace Velmora.Bits.IMS;

/// <summary>One place of a banner or popup, as the server has configured it.</summary>
public sealed class IMSInteractionZone(
    string? id = null, string? location = null, string? metadata = null, string? source = null, string? templateId = null, string? closeBtnType = null,
    int order = 0, IMSAction? action = null, List<IMSAction>? actions = null, List<string>? childIds = null, IMSDynamicContent? dynamicContent = null,
    List<string>? languages = null, IMSViewLimit? viewLimit = null, bool trackImpressions = false, bool trackClicks = false, JsonObject? trackingData = null,
    int popupIndex = 0, bool isAssetBundle = false, bool isBanner = false, Dictionary<string, string>? optionalParams = null) : IMSEventComponent
{
    public string? Id => id;
    public string? Location => location;
    public string? Metadata => metadata;
    public string OriginMetadata { get; set; } = "";
    public string? Source => source;
    public string? TemplateId => templateId;
    public string? CloseBtnType => closeBtnType;
    public int Order => order;
    public IMSAction? Action => action;
    public List<IMSAction>? ActionsList => actions;
    public List<string>? ChildIds => childIds;
    public IMSDynamicContent? DynamicContent => dynamicContent;
    public List<string>? Languages => languages;
    public IMSViewLimit? ViewLimit => viewLimit;

    /// <summary>Always null: no game limits the use of a framework zone.</summary>
    public IMSUseLimit? UseLimit { get; }
    public bool TrackImpressions => trackImpressions;
    public bool TrackClicks => trackClicks;
    public JsonObject? TrackingData => trackingData;
    /// <summary>
    /// The argument is only the starting value; later changes live in the property. The same holds
    /// for IsAssetBundle.
    /// </summary>
    public int PopupIndex { get; set; } = popupIndex;
    public bool IsAssetBundle { get; set; } = isAssetBundle;
    public bool IsBanner => isBanner;
    public bool AddModeRemove { get; set; } = true;
    public IMSEvent? OpeningEvent { get; set; }
    public DateTime? LoadingStartTime { get; set; }

    /// <summary>
    /// Gives null both when there are no parameters and when the key is absent.
    /// </summary>
    public string? OptionalParam(string key) => optionalParams?.GetValueOrDefault(key);

    /// <summary>
    /// Only the base method sets ImsEvent, so for a zone that property stays null.
    /// </summary>
    public override void SetImsEvent(IMSEvent imsEvent) => throw new NotImplementedException($"The zone '{id}' belongs to no event. Set {nameof(OpeningEvent)} instead.");
}
