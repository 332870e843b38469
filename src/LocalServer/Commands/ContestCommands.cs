/*
 * Answers questions about contests and pays out their prizes. Prizes is the common source: it
 * leaves out the contests listed in the player's PaidContests, and both the list of awards and
 * ClaimPrize read from it. ClaimPrize adds to PaidContests as it pays, so a paid prize vanishes
 * from the list and a second claim is refused.
 */
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Tells how contests pay, and pays each prize once.</summary>
public static class ContestCommands
{
    /// <summary>All contests pay alike: percents of the pool by place, for each number of players.</summary>
    public static JsonObject TellPaytables(CommandRequest request) =>
        Success(("pOTs", new JsonArray([.. (request.Body["pOTs"] as JsonArray ?? []).Select(id => new JsonObject
        {
            ["pOId"] = id?.DeepClone(),
            ["place"] = new JsonArray("1", "2", "3", "4 - 10"),
            ["num_pl"] = new JsonObject { ["1 - 19"] = new JsonArray(50, 30, 20), ["20 - 1000000"] = new JsonArray(35, 20, 10, 5) },
        })])));

    /// <summary>
    /// Repeats the contest's id as text, even if it came as a number, beside two empty lists.
    /// </summary>
    public static JsonObject TellLeaderboard(CommandRequest request) =>
        Success(("ctId", request.Text("ctId")), ("pLs", new JsonArray()), ("tOp3", new JsonArray()));

    public static JsonObject ClaimPrize(CommandRequest request) => request.Change(player =>
    {
        // Searches only unpaid prizes, so an unknown contest and one already paid get the same
        // refusal.
        if (Prizes(player).FirstOrDefault(prize => (int)prize!["ctId"]! == request.Int("ctId")) is not { } won)
            return BonusCommands.Refuse(request);
        // Going through text accepts the amount both as a JSON number and as a string of digits.
        var coins = long.Parse(won["pre"]!.ToString());
        // Belongs in the same Change as the coins: without this entry, the same prize could be
        // claimed again.
        player.PaidContests.Add(request.Int("ctId"));
        player.Coins += coins;
        return Success(("cBe", player.Coins), ("bAd", new JsonObject { ["cGs"] = coins }));
    });

    public static JsonArray Prizes(Player player)
    {
        // RemoveAll edits this array in place, so the code relies on Contests.Prizes returning a
        // fresh one at each call. Otherwise one player's paid contests would be missing for others
        // too.
        var prizes = Contests.Prizes();
        prizes.RemoveAll(prize => player.PaidContests.Contains((int)prize!["ctId"]!));
        return prizes;
    }
}
