using System.Text.Json.Nodes;
using common;
using common.utils;

namespace cardGames.topicals.models;

/// <summary>The player's points in a timed event, and the chests along its bar.</summary>
public sealed class TopicalProgressData(JsonNode? json) : TopicalAnswer(json)
{
    public List<int> ChestAssetIDs { get; } = [.. json.Ints("cAIs")];
    public List<TopicalProgressBarCheckpoint> TopicalProgressPoints { get; } = [.. json.Array("tSs").Select(TopicalProgressBarCheckpoint.Read)];

    /// <summary>Awards during a match move it on, until the next answer brings the server's own.</summary>
    public long TopicalPoints { get; set; } = json.Long("iBe");

    public bool isValid => GetTopicalResponseStatus == TopicalResponseStatus.Success;

    /// <summary>For a chest that has just been paid: the next answer may take a while, and until then it must not be offered again.</summary>
    public void NoteCollected(int orderId)
    {
        var place = TopicalProgressPoints.FindIndex(chest => chest.OrderId == orderId);
        if (place >= 0)
            TopicalProgressPoints[place] = TopicalProgressPoints[place] with { Status = TopicalProgressBarCheckpoint.Collected };
    }
}

/// <summary>A chest on the bar of a timed event. The default value stands for none.</summary>
/// <param name="Threshold">The points that reach it; 0 for a free chest.</param>
/// <param name="Status">"C" when it can be collected, "A" when it has been.</param>
/// <param name="OrderId">Its place on the bar. It also names the chest in a claim.</param>
/// <param name="ChestAssetId">The chest's picture.</param>
public readonly record struct TopicalProgressBarCheckpoint(int Threshold, string? Status, int OrderId, int ChestAssetId, List<TopicalGoodsViewItemData>? GoodsList)
{
    public const string Collected = "A";

    public bool IsInitialized => this != default;

    public ProgressBarCheckpointState GetParsedState => Status switch
    {
        "C" => ProgressBarCheckpointState.ReadyToCollect,
        Collected => ProgressBarCheckpointState.Collected,
        _ => ProgressBarCheckpointState.Unreached,
    };

    public static TopicalProgressBarCheckpoint Read(JsonNode? json) =>
        new(json.Int("tHd"), json.TextOrNull("sSe"), json.Int("oId"), json.Int("sAId"), TopicalGoodsViewItemData.Read(json, "gLt"));
}
