using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>One command of a client, after all checks.</summary>
/// <param name="Session">Who asks; absent where no login is needed.</param>
public sealed record CommandRequest(Backend Backend, JsonObject Body, Session? Session)
{
    public int PlayerId => Session!.PlayerId;

    public Player Player => Backend.Read(PlayerId);

    /// <summary>The command is about another player than the one who asks.</summary>
    public bool IsForAnother => Body["uId"] is { } player && player.ToString() != Session?.PlayerId.ToString();

    public string Text(string key) => Body[key]?.ToString() ?? "";

    public int Int(string key) => (int)Long(key);

    public long Long(string key) => long.TryParse(Text(key), out var number) ? number : 0;

    /// <summary>Changes what the player has; nothing of it is lost once it is answered.</summary>
    public JsonObject Change(Func<Player, JsonObject> change) => Backend.Change(PlayerId, change);
}
