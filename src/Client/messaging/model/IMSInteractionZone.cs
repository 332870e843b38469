using System.Text.Json.Nodes;

namespace common.ims.model;

/// <summary>One placed piece of content: a popup or a banner.</summary>
public class IMSInteractionZone
{
    public required string Id { get; init; }

    /// <summary>The place, by which banners are grouped.</summary>
    public string Location { get; init; } = "";

    /// <summary>The server's own text, sent back with everything that the player does here.</summary>
    public string Metadata { get; init; } = "";

    /// <summary>The metadata of the zone whose action opened this one.</summary>
    public string OriginMetadata { get; set; } = "";

    /// <summary>Where the content host keeps the picture or bundle.</summary>
    public string Source { get; init; } = "";

    /// <summary>The kind of popup or banner.</summary>
    public string TemplateId { get; init; } = "";

    public string CloseBtnType { get; init; } = "";

    /// <summary>The highest comes first in its location.</summary>
    public int Order { get; init; }

    /// <summary>What a click does.</summary>
    public IMSAction Action { get; init; } = new(0, []);

    public List<string> ChildIds { get; init; } = [];

    public IMSDynamicContent DynamicContent { get; init; } = new([], [], []);

    public List<string> Languages { get; init; } = [];

    public IMSViewLimit? ViewLimit { get; init; }

    public bool TrackImpressions { get; init; }

    public bool TrackClicks { get; init; }

    /// <summary>The posts that report impressions and clicks add their keys to it.</summary>
    public JsonObject? TrackingData { get; init; }

    public int PopupIndex { get; set; }

    /// <summary>The source is a bundle, not a picture.</summary>
    public bool IsAssetBundle { get; set; }

    public bool IsBanner { get; init; }

    /// <summary>A popup opened by the action takes the place of the one shown.</summary>
    public bool AddModeRemove { get; set; } = true;

    /// <summary>The event whose decision last opened the zone.</summary>
    public IMSEvent? OpeningEvent { get; set; }

    public Dictionary<string, string>? OptionalParams { get; init; } = [];

    /// <summary>The path of the felt that a quest or an event lays on the table that the action opens next; empty for the table's own.</summary>
    public string QuestTableGraphic { get; set; } = "";

    public DateTime? LoadingStartTime { get; set; }

    public DateTime? LoadingFinishTime { get; set; }

    public bool LoadedFromCache { get; set; }

    public string? OptionalParam(string key) => OptionalParams?.GetValueOrDefault(key);

    /// <summary>True for a request to update that has no close button.</summary>
    public bool IsForcedUpdate => Action.Kind == IMSActionKind.ForceUpdate && CloseBtnType == "N";
}
