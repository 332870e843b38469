/*
 * Tells today's missions with the player's unclaimed prizes, and moves a claimed prize from
 * MissionPrizes into the player's coins.
 */
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Tells the mission of the day, and pays each earned prize once.</summary>
public static class MissionCommands
{
    public static JsonObject Tell(CommandRequest request) => Success(("msns", Missions.Today(DateTimeOffset.UtcNow)), ("mAGs", Prizes(request.Player)));

    public static JsonObject ClaimPrize(CommandRequest request) => request.Change(player =>
    {
        // Remove reads the amount and deletes the entry in one step, so a second claim of the same
        // id is refused.
        if (!player.MissionPrizes.Remove(request.Int("mId"), out var coins))
            return BonusCommands.Refuse(request);
        player.Coins += coins;
        return Success(("cBe", player.Coins), ("rGs", Goods.List(Goods.Coins(coins))));
    });

    public static JsonArray Prizes(Player player) =>
        [.. player.MissionPrizes.Select(prize => new JsonObject { ["mId"] = prize.Key, ["mTe"] = 1, ["gLt"] = Goods.List(Goods.Coins(prize.Value)) })];
}
