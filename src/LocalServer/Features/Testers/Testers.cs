/*
 * Offers commands that overwrite a player's coins, level and game counts, and one by which clients
 * hand in logs. The admin commands share the wrapper Succeeding, which applies a change to the
 * visit's player and answers with success. Logs go to ReceivedLogs, and a player's logs are
 * removed when his account is deleted.
 */
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Lets testers set what a player would have to earn, and keeps the logs that clients send.</summary>
public sealed class Testers : Feature
{
    private const int HighestLevel = 10_000;
    private const int GamesPerLevel = 10;

    /// <summary>
    /// Created on first use, because a field initializer can't reach the instance's Backend.
    /// </summary>
    public ReceivedLogs Logs => LazyInitializer.EnsureInitialized(ref field, () => new(Path.Combine(Backend.Folder, "logs"), Backend.Time));

    public override void Map(Commands commands)
    {
        commands.Open("saveLog", SaveLog);
        commands.Signed("general/accessClientLogs", (_, _) => Success(("aCe", Backend.IsTestMode)));
        commands.Admin("admin/updateCoins", Succeeding((player, request) => player.Coins = request.Long("cos")));
        commands.Admin("admin/updateLevel", Succeeding((player, request) => SetLevel(player, request.Int("lel"))));
        commands.Admin("admin/admin/newUvs", Succeeding((player, request) => player.Of<Profiles.State>().Uvs = request.Int("uvs")), name: "/admin/newUvs");
        commands.Admin("admin/admin/updateGps", Succeeding((player, request) => player.Of<Profiles.State>().Gps = request.Int("gps")), name: "/admin/updateGps");
        commands.Admin("admin/setTotalGames", Succeeding(SetGames));
        commands.Admin("admin/setTotalGamesAndLevel", Succeeding(SetGamesAndLevel));
    }

    public override void AtDeletion(Visit visit) => Logs.RemoveOf(visit.Player.Id.ToString());

    private JsonObject SaveLog(Request request)
    {
        // The sender's id may be missing, and the log is then kept without one.
        Logs.Add(new(request.Text("tId"), request.Body["uId"]?.ToString(), request.Text("lDa")));
        return Success();
    }

    private static void SetLevel(Player player, int level)
    {
        player.Level = Math.Clamp(level, 1, HighestLevel);
        // Lowers the experience to one below the new level's threshold if it is higher, but never
        // raises it.
        player.Experience = Math.Min(player.Experience, Levels.Threshold(player.Level) - 1);
    }

    /// <summary>
    /// The brand's number decides which game's count is set; the counts of other games stay.
    /// </summary>
    private static void SetGames(Player player, Request request) =>
        player.Of<Profiles.State>().Games[Brands.ByNumber(request.Int("aSId")).Game()] = request.Int("nGs");

    private static void SetGamesAndLevel(Player player, Request request)
    {
        SetGames(player, request);
        // Whole division: 0 to 9 games give level 1, 10 give level 2 and 25 give level 3. SetLevel
        // caps the result at 10,000.
        SetLevel(player, 1 + request.Int("nGs") / GamesPerLevel);
    }

    private static CommandHandler Succeeding(Action<Player, Request> change) => (visit, request) =>
    {
        change(visit.Player, request);
        return Success();
    };
}
