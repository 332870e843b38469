/*
 * Overwrites a player's coins, level, game counts and items with the values in a request. Each
 * handler passes a small change to Do, which runs it inside the request's Change and answers with
 * a bare success. Numbers are read through Int and Long, so a missing or unreadable one counts as
 * 0 and is stored as such.
 */
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Lets testers set what a player would have to earn.</summary>
public static class AdminCommands
{
    // The game that each brand opens on.
    private static readonly Dictionary<int, string> games = new() { [1] = "G", [2] = "C", [7] = "T" };

    public static JsonObject SetCoins(CommandRequest request) => Do(request, player => player.Coins = request.Long("cos"));

    public static JsonObject SetLevel(CommandRequest request) => Do(request, player => player.Level = request.Int("lel"));

    public static JsonObject SetUvs(CommandRequest request) => Do(request, player => player.Uvs = request.Int("uvs"));

    /// <summary>
    /// The brand in "aSId" picks which count is set: 2 sets "C", while a missing or unlisted brand
    /// falls back to "G".
    /// </summary>
    public static JsonObject SetGames(CommandRequest request) =>
        Do(request, player => player.Games[games.GetValueOrDefault(request.Int("aSId"), "G")] = request.Int("nGs"));

    /// <summary>
    /// Makes two separate changes, and the answer of the first is dropped. The division cuts off
    /// the remainder: 9 games give level 1, 10 give level 2 and 25 give level 3.
    /// </summary>
    public static JsonObject SetGamesAndLevel(CommandRequest request)
    {
        SetGames(request);
        // Ten games make a level.
        return Do(request, player => player.Level = 1 + request.Int("nGs") / 10);
    }

    public static JsonObject AddItem(CommandRequest request) => Do(request, player => player.Items.Add(request.Text("iId")));

    /// <summary>
    /// The result of Remove is dropped, so the answer doesn't tell whether the player had the item.
    /// </summary>
    public static JsonObject RemoveItem(CommandRequest request) => Do(request, player => player.Items.Remove(request.Text("iId")));

    /// <summary>
    /// Fits a change that returns nothing to Change, which wants an answer from its callback.
    /// </summary>
    private static JsonObject Do(CommandRequest request, Action<Player> change) => request.Change(player =>
    {
        change(player);
        return Success();
    });
}
