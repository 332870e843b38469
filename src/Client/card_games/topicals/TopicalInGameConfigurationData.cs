using System.Text.Json.Nodes;
using common.utils;

namespace cardGames.topicals.models;

/// <summary>Which matches count for the events, and what earns points there. Only the first configuration counts.</summary>
public sealed class TopicalInGameConfigurationData(JsonNode? json) : TopicalAnswer(json)
{
    public string? ErrorMessage { get; } = json.TextOrNull("eMe");
    public List<TopicalInGameSingleConfigData> InGameConfiguration { get; } = [.. json.Array("iGCn").Select(each => new TopicalInGameSingleConfigData(each))];

    public bool HasDefilteredData => InGameConfiguration is [{ DefilteredData.Count: > 0 }, ..];

    public bool IsValid => HasDefilteredData && GetTopicalResponseStatus == TopicalResponseStatus.Success;
}

public sealed class TopicalInGameSingleConfigData(JsonNode? json)
{
    /// <summary>The event's plan.</summary>
    public int ID { get; } = json.Int("pId");
    public List<TopicalDefilteredData> DefilteredData { get; } = [.. json.Array("dFr").Select(filter => new TopicalDefilteredData(filter))];
}
