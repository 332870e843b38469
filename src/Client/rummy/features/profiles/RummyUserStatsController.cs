/*
 * Turns the server's JSON for a player into RummyUserStats. A missing node gives the defaults, and
 * the level goes in through SetLevel so that HasLevel tells real values from initial ones.
 */
using System.Text.Json.Nodes;
using cardGames;
using common.utils;
using rummy.models;

namespace rummy.controllers;

public sealed class RummyUserStatsController : UserStatsController
{
    public override RummyUserStats ParseUserStats(JsonNode? node)
    {
        // An empty string counts as no data, just like null.
        if (node == null || (node is JsonValue && node.ToString() == ""))
            return new();
        var stats = new RummyUserStats
        {
            CurrentWinStreak = node.Int("cWSk"),
            LifetimeHighestWinStreak = node.Int("lHWSk"),
            GamesWon = node.Int("nGWTl"),
            GamesPlayed = node.Int("nGPTl"),
            RoundsPlayed = node.Int("nRPd"),
            RoundsWon = node.Int("nRWn"),
            PercentageOfGins = node.Int("gPGe"),
            PercentageOfKnocks = node.Int("kPGe"),
            Country = node.Text("coy"),
        };
        // Without this member the level keeps its initial values and HasLevel stays false.
        if (node.Member("lel") != null)
            stats.SetLevel(node.Int("lel"), node.Long("xp"), node.Long("xTd"));
        return stats;
    }
}
