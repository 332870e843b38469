using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Something that a client has reported.</summary>
/// <param name="Kind">Whom it was meant for, such as "analytics" or "attribution".</param>
/// <param name="Player">The player's id as the client has named it; empty before a login.</param>
public sealed record TrackedEvent(DateTimeOffset Time, string Kind, string Name, string Player, IReadOnlyDictionary<string, string> Parameters);

/// <summary>Plays the services for analytics and install attribution. It lists the latest events, and forgets them when the server ends.</summary>
public sealed class Events : Feature
{
    public const string Path = "/events";

    private const int Kept = 500;
    private const int LongestEvent = 8_000;

    private sealed record Report(string? Kind, string? Name, string? Player, Dictionary<string, string?>? Parameters);

    private readonly List<TrackedEvent> events = [];

    [Switch("The next client that starts its attribution has come through a link with this bonus code.")]
    public string DeepLink { get; set; } = "";

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<TrackedEvent> Latest => Backend.Run(events.ToList);

    // Says whether the player lets himself be tracked, and by which advertising id.
    public override void Map(Commands commands) =>
        commands.Plain("updateExternalTracking", (visit, request) => List("updateExternalTracking", visit, request, "eTSs", "aId"));

    public override void Map(WebRoutes web)
    {
        web.Get(Path, () => Latest);
        web.Post(Path, (Report report) => Receive(report));
        web.Post(Path + "/start", (Report report) => StartAttribution(report));
    }

    public override void AtDeletion(Visit visit) => events.RemoveAll(tracked => tracked.Player == visit.Player.Id.ToString());

    public void Add(string kind, string name, string player, IReadOnlyDictionary<string, string> parameters)
    {
        if (kind.Length + name.Length + player.Length + parameters.Sum(parameter => parameter.Key.Length + parameter.Value.Length + 1) > LongestEvent)
            throw new BadRequest($"An event has at most {LongestEvent} characters.");
        events.Add(new(Backend.Time.GetUtcNow(), kind, name, player, parameters));
        if (events.Count > Kept)
            events.RemoveAt(0);
    }

    /// <summary>Answers a command that only reports something: lists these members of its body.</summary>
    public JsonObject List(string command, Visit visit, Request request, params string[] keys)
    {
        Add("command", command, visit.Player.Id.ToString(), keys.Where(request.Body.ContainsKey).ToDictionary(key => key, request.Text));
        return Answers.Success();
    }

    private void Receive(Report report) =>
        Add(report.Kind ?? "", report.Name ?? "", report.Player ?? "", (report.Parameters ?? []).ToDictionary(pair => pair.Key, pair => pair.Value ?? ""));

    private object StartAttribution(Report report)
    {
        Receive(report);
        var answer = new { deepLink = DeepLink };
        DeepLink = "";
        return answer;
    }
}
