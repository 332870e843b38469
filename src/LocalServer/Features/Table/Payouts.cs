using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Moves the coins and the experience of a match, and writes the data that tell a client of them.</summary>
internal static class Payouts
{
    private const int LevelUpBonus = 3;

    /// <summary>Says what a quit would cost: all of it at a kavrels table, and what comes on top of the buy-in at a table for points.</summary>
    public static void AddPriceOfQuit(JsonObject data, TableOffer table, Stake quit)
    {
        if (table.IsKavrels)
        {
            // The client reads the first in round one, and the second from then on.
            data["pSQPs"] = quit.Total;
            data["qPy"] = quit.Total;
        }
        else if (table.IsForPoints)
        {
            data["qPy"] = quit.Extra;
            data["mRe"] = quit.IsCapped ? 1 : 0;
        }
    }

    /// <summary>The winner gets his buy-in back and the whole stake; the loser pays what his buy-in has not covered.</summary>
    /// <returns>The player's end data.</returns>
    public static JsonObject Settle(Visit visit, TableOffer table, MatchResult result, Stake stake)
    {
        var player = visit.Player;
        var hasWon = result.Outcome == MatchOutcome.Won;
        if (!hasWon && !visit.TryPay(stake.Extra))
            throw new InvalidOperationException($"Player {player.Id} owes {stake.Extra} coins and has {player.Coins}. A stake must not exceed the loser's balance.");
        var reward = new Reward { Coins = hasWon ? stake.BuyIn + stake.Total : 0, Experience = Levels.ExperienceFor(player, result) };
        var levelUp = visit.Give(reward);

        var data = visit.EndMatch(result with { Winnings = reward.Coins, Multiplier = stake.Multiplier, BringsLevel = levelUp != null });
        data["cGs"] = reward.Coins;
        data["xPt"] = reward.Experience;
        data["cBe"] = visit.Balance;
        player.NumberBalance(data);
        data["xp"] = player.Experience;
        if (levelUp != null)
            data["lUp"] = Describe(levelUp);
        if (table.IsKavrels)
        {
            data["pSFMr"] = stake.Multiplier;
            data["pSTLs"] = hasWon ? 0 : stake.Total;
            data["pSMRe"] = stake.IsCapped ? 1 : 0;
        }
        else if (table.IsForPoints)
        {
            data["c4PPt"] = hasWon ? stake.Extra : -stake.Extra;
            data["mRe"] = stake.IsCapped ? 1 : 0;
        }
        return data;
    }

    private static JsonObject Describe(LevelUp levelUp) => new()
    {
        ["lel"] = levelUp.Level,
        ["xTd"] = Levels.Threshold(levelUp.Level),
        ["bAd"] = new JsonObject { ["bTe"] = LevelUpBonus, ["cGs"] = levelUp.Bonus },
    };
}
