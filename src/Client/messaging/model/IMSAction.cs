using System.Text.Json.Nodes;

namespace common.ims.model;

/// <param name="Id">The kind of action.</param>
/// <param name="Values">One for each button.</param>
public sealed record IMSAction(int Id, List<IMSActionValue> Values)
{
    public IMSActionKind Kind => (IMSActionKind)Id;
}

/// <param name="Value">The action's parameter: a package, an address, a room.</param>
/// <param name="ExternalPackageId">The package's id at the store.</param>
/// <param name="ExtraData">Goes back to the server.</param>
public sealed record IMSActionValue(string Value, string ExternalPackageId, string ExtraData);

/// <param name="Content">One entry for each offer, button or table.</param>
public sealed record IMSDynamicContent(List<JsonObject> Content, List<JsonObject> Style, JsonObject Placeholders)
{
    public string QuestDynamicTableLink { get; set; } = "";
}

/// <param name="Expires">In seconds since 1970.</param>
/// <param name="Position">Where the countdown stands.</param>
/// <param name="IsVIsible">The countdown is shown.</param>
public sealed record IMSViewLimit(long Expires, string Position, bool IsVIsible);

/// <summary>An offer.</summary>
/// <param name="PercentageMore">What the offer gives more than usual.</param>
public sealed record IMSPODynamicContent(IMSGoodsList Goods, float Cost, float PercentageMore);
