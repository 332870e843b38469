/*
 * Updates an existing timed event from JSON and returns that same object. ParseTopicalProgressData
 * looks up the chest and reads its rewards first, then has ParseTopicalCheckpointOnly replace the
 * checkpoints, and sets the balances last. Keep this order, since the steps that can throw have to
 * precede the assignments.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames.topicals.models;
using common.utils;
using static cardGames.topicals.models.TopicalProgressCheckpoint;

namespace cardGames.comm;

public abstract partial class CardGamesModelParser
{
    /// <summary>Brings a timed event up to date after its chest was opened.</summary>
    public Topical ParseTopicalProgressData(JsonNode? json, Topical topical)
    {
        // Chests are numbered from 1: chest 2 is the entry at index 1, and 0 or a number beyond
        // the list throws.
        var chest = json.Int("sAId");
        var kind = topical.PossibleLootBoxes.ElementAtOrDefault(chest - 1)
            ?? throw new JsonException($"The timed event's chest is {chest}, but it has {topical.PossibleLootBoxes.Count} kinds of chests.");
        var rewards = ParseGoodsList(json.Array("cGTs"));
        ParseTopicalCheckpointOnly(json, topical);
        // Nothing can fail from here on, so an error never leaves the event half changed.
        topical.TopicalPoints = json.Long("iBe");
        topical.CurrentStageThreshold = json.Long("sTd");
        topical.ActiveLootBox = new() { ID = chest, BundleAddr = kind.BundleAddr, PossibleRewards = rewards };
        if (json.Array("tPCs").Count > 0)
            topical.TopicalProgressBarBalance = json.Long("pBe");
        return topical;
    }

    /// <summary>Without checkpoints the old ones remain.</summary>
    public Topical ParseTopicalCheckpointOnly(JsonNode? json, Topical topical)
    {
        // The new list is complete and sorted by ID before it is assigned, so an error while
        // reading leaves the old checkpoints in place.
        if (json.Array("tPCs") is { Count: > 0 } checkpoints)
            topical.ProgressCheckpoints = [.. checkpoints.Select(ParseTopicalProgressPoint).OrderBy(checkpoint => checkpoint.ID)];
        return topical;
    }

    public TopicalProgressCheckpoint ParseTopicalProgressPoint(JsonNode? json) => new(
        json.Int("cOId"),
        json.Int("tHd"),
        json.Text("cSTs") switch { "C" => CheckpointStatus.Completed, "A" => CheckpointStatus.Awarded, _ => CheckpointStatus.Progress },
        ParseGoodsList(json.Array("gLt")));
}
