using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>
/// Plays the push service. It keeps each player's tags, and holds notifications until one of his devices asks for them. A device counts
/// as his once he has reported its token from a login, so nobody else gets what was sent to him.
/// </summary>
public sealed class Push : Feature
{
    public const string Path = "/push";

    private const int LongestText = 4_000;
    private const int MostTags = 100;

    private sealed class State
    {
        /// <summary>The players of each device, by the hash of its token.</summary>
        public Dictionary<string, HashSet<int>> Devices = [];

        public Dictionary<int, SortedDictionary<string, string>> Tags = [];

        public List<Waiting> Waiting = [];
    }

    private sealed record Waiting(int Player, string Title, string Body, string Url);

    private sealed record DeviceReport(string? App, string? Token, string? User, Dictionary<string, string?>? Tags);

    private State All => Shared<State>();

    [Switch("Sends this player a notification whose address carries the bonus code WELCOME. A minimised game shows it.")]
    public void SendBonusCode(int player)
    {
        if (Backend.FindPlayer(player) == null)
            throw new ArgumentException($"There is no player {player}. {Path} lists them.");
        Send(player, "A present for you!", "Come back and collect your coins.", "rummy://present?bc=WELCOME");
    }

    /// <param name="url">An address with parameters for the game; empty for none.</param>
    public void Send(int player, string title, string body, string url) => Backend.Run(() => All.Waiting.Add(new(player, title, body, url)));

    /// <summary>Returns an empty list for somebody who has none.</summary>
    public IReadOnlyDictionary<string, string> TagsOf(int player) =>
        Backend.Run(() => new Dictionary<string, string>(All.Tags.GetValueOrDefault(player) ?? []));

    public override void Map(Commands commands) => commands.Plain("savePushToken", SaveToken);

    public override void Map(WebRoutes web)
    {
        web.Get(Path, () => All.Tags.OrderBy(entry => entry.Key).Select(entry => new { player = entry.Key, tags = entry.Value.ToDictionary() }).ToList());
        web.Post(Path + "/subscriptions", Subscribe);
        web.Post(Path + "/tags", TakeTags);
        web.Post(Path + "/deliveries", Deliver);
    }

    public override void AtDeletion(Visit visit)
    {
        var player = visit.Player.Id;
        All.Tags.Remove(player);
        All.Waiting.RemoveAll(waiting => waiting.Player == player);
        foreach (var players in All.Devices.Values)
            players.Remove(player);
    }

    private JsonObject SaveToken(Visit visit, Request request)
    {
        if (!All.Devices.TryGetValue(Accounts.Hash(request.Text("pTId")), out var players))
            return Failure(NotThere, "No device has this push token.");
        players.Add(visit.Player.Id);
        return Success();
    }

    /// <summary>A device that has a token keeps it.</summary>
    private object Subscribe(DeviceReport device)
    {
        if (device.Token is { Length: > 0 } known && All.Devices.ContainsKey(Accounts.Hash(known)))
            return new { token = known };
        var token = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        All.Devices[Accounts.Hash(token)] = [];
        return new { token };
    }

    private object TakeTags(DeviceReport device)
    {
        // A device may be a moment early: it sends its tags again until it has reported its token.
        if (!int.TryParse(device.User, out var player) || !PlayersOf(device).Contains(player))
            throw new BadRequest("A device sends only the tags of players who have reported its token.", StatusCodes.Status403Forbidden);
        var sent = device.Tags ?? [];
        if (sent.Sum(tag => tag.Key.Length + (tag.Value?.Length ?? 0)) > LongestText)
            throw new BadRequest($"Tags have at most {LongestText} characters together.");
        var tags = All.Tags.TryGetValue(player, out var kept) ? kept : All.Tags[player] = [];
        foreach (var (name, value) in sent)
            tags[name] = value ?? "";
        if (tags.Count > MostTags)
            throw new BadRequest($"A player has at most {MostTags} tags.");
        return new { success = true };
    }

    private object Deliver(DeviceReport device)
    {
        var due = int.TryParse(device.User, out var player) && PlayersOf(device).Contains(player) ? All.Waiting.FindAll(waiting => waiting.Player == player) : [];
        All.Waiting.RemoveAll(due.Contains);
        return new { notifications = due.Select(waiting => new { waiting.Title, waiting.Body, waiting.Url }).ToList() };
    }

    private HashSet<int> PlayersOf(DeviceReport device) => All.Devices.GetValueOrDefault(Accounts.Hash(device.Token ?? ""))
        ?? throw new BadRequest("No device has this push token. Subscribe first.", StatusCodes.Status401Unauthorized);
}
