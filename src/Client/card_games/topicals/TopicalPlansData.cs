using System.Text.Json.Nodes;
using common.utils;

namespace cardGames.topicals.models;

public enum TopicalResponseStatus { Success, Fail }

/// <summary>What all answers about a timed event begin with.</summary>
public abstract class TopicalAnswer(JsonNode? json)
{
    public string? Status { get; } = json.TextOrNull("sts");

    public int ErrorCode { get; } = json.Int("eNr");

    public TopicalResponseStatus GetTopicalResponseStatus => Status == "S" ? TopicalResponseStatus.Success : TopicalResponseStatus.Fail;
}

/// <summary>The events that run. Only the first one counts.</summary>
public sealed class TopicalPlansData(JsonNode? json) : TopicalAnswer(json)
{
    public string? ErrorMessage { get; } = json.TextOrNull("eMe");
    public List<TopicalActivityPlanData> ActivityPlanData { get; } = [.. json.Array("pls").Select(plan => new TopicalActivityPlanData(plan))];

    public bool HasActivePlans => ActivityPlanData.Count > 0;

    public bool IsValid => HasActivePlans && GetTopicalResponseStatus == TopicalResponseStatus.Success;
}

/// <summary>A timed event: its time, and where its art lies. Times are seconds since 1970.</summary>
public sealed class TopicalActivityPlanData(JsonNode? json)
{
    public int TopicalID { get; } = json.Int("tId");
    public long StartDate { get; } = json.Long("sDe");
    public long EndData { get; } = json.Long("eDe");
    public string TopicalThemeBundleAddr { get; } = json.Text("iBPh");
    public string TopicalPopupBundleAddr { get; } = json.Text("lBPh");

    /// <summary>The felt of tables that are opened from the event's popup; empty for their own.</summary>
    public string TableThemeBundlePath { get; } = json.Text("tTBPh");

    // The client stores these for other games of its kind, and shows none of them.
    public int LoungeAssetId { get; } = json.Int("lAId");
    public int ItemAssetId { get; } = json.Int("iAId");
    public string LoungeGoodsView { get; } = json.Text("lGVw");
    public string ItemGoodsView { get; } = json.Text("iGVw");
    public string PreviewDate { get; } = json.Text("pDe");
    public string PostViewDate { get; } = json.Text("pVDe");
    public List<TopicalChestGoodsTypeData> ChestsAwardsData { get; } = [.. json.Array("cADa").Select(chest => new TopicalChestGoodsTypeData(chest))];
    public List<TopicalChestViewData> ChestViewData { get; } = [.. json.Array("cVDa").Select(chest => new TopicalChestViewData(chest))];
}

public sealed class TopicalChestGoodsTypeData(JsonNode? json)
{
    public int ChestId { get; } = json.Int("cId");
    public List<TopicalGoodsViewItemData> GoodsViewItems { get; } = TopicalGoodsViewItemData.Read(json, "gLt");
}

public sealed class TopicalChestViewData(JsonNode? json)
{
    public int ID { get; } = json.Int("cId");
    public int ChestAssetId { get; } = json.Int("cAId");
    public string? ChestImageAddress { get; } = json.TextOrNull("cBPh");

    /// <summary>The server puts it into quotation marks of its own.</summary>
    public string? ChestBundleAddress { get; } = json.TextOrNull("cGVw")?.Trim('"');
}
