using System.Text.Json.Nodes;
using common.models;

namespace common.comm;

/// <summary>Turns the servers' JSON, with its short keys, into models. Keeps nothing between calls.</summary>
public abstract partial class ModelParser
{
    /// <summary>Reads the tables on which something counts or can be used.</summary>
    public abstract TableFilterData ParseTableFilterData(JsonNode? json);

    public abstract List<CollectiblesConfigModelDefliterEdition> ParseCollectiblesLobbyFilterConfig(JsonNode? json);
}
