/*
 * Lists timed coin bonuses and pays one when it is claimed. Offers and Claim both rely on
 * SecondsLeft, which compares the clock with the player's NextBonus entry for that type. Claim
 * moves this entry forward as it pays, which is what blocks a second claim within the interval.
 * Refuse has the shape of a command handler, so CommandTable also uses it for claims that have
 * nothing to give.
 */
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Gives coins away, each bonus only when its time has come.</summary>
public static class BonusCommands
{
    /// <summary>
    /// Type is both the "bTe" that a client sends and the key into the player's NextBonus.
    /// </summary>
    private sealed record Offer(int Type, long Coins, TimeSpan Interval);

    private static readonly Offer[] offers = [new(1, 5_000, TimeSpan.FromHours(1))];

    public static JsonArray Offers(Player player) => [.. offers.Select(offer => new JsonObject
    {
        ["bTe"] = offer.Type,
        ["cGs"] = new JsonArray(offer.Coins),
        ["nSIl"] = SecondsLeft(player, offer),
        ["iEd"] = SecondsLeft(player, offer) == 0 ? 1 : 0,
    })];

    /// <summary>
    /// The check and the payment run in the same Change, so a refusal leaves the player as he was.
    /// A missing "bTe" reads as 0, which matches no offer. With 12,000 coins, a due bonus of type 1
    /// answers a balance of 17,000.
    /// </summary>
    public static JsonObject Claim(CommandRequest request) => request.Change(player =>
    {
        if (offers.FirstOrDefault(offer => offer.Type == request.Int("bTe")) is not { } offer || SecondsLeft(player, offer) > 0)
            return Refuse(request);
        player.Coins += offer.Coins;
        // Must be set before the answer is built, whose "nSIl" then shows the new wait: 3600 for
        // an interval of one hour.
        player.NextBonus[offer.Type] = DateTime.UtcNow + offer.Interval;
        return Success(
            ("cBe", player.Coins),
            ("bAd", new JsonObject { ["bTe"] = offer.Type, ["cGs"] = offer.Coins, ["nSIl"] = SecondsLeft(player, offer) }),
            ("ims", new JsonObject { ["bPe"] = Shop.Offers() }));
    });

    /// <summary>For everything that the player doesn't have or that isn't due.</summary>
    public static JsonObject Refuse(CommandRequest request) => Failure(NotThere, "There is nothing to claim.");

    /// <summary>
    /// Rounds up, so that 0.2 seconds still count as 1 and a bonus isn't due early. A type that was
    /// never claimed has no entry; the default date lies far in the past, and the negative
    /// difference becomes 0.
    /// </summary>
    private static int SecondsLeft(Player player, Offer offer) =>
        Math.Max(0, (int)Math.Ceiling((player.NextBonus.GetValueOrDefault(offer.Type) - DateTime.UtcNow).TotalSeconds));
}
