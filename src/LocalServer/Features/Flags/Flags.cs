using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Keeps small values for the client.</summary>
public sealed class Flags : Feature
{
    /// <summary>In characters, for all values of a player: whatever he does reads and compares them.</summary>
    private const int MostText = 100_000;

    private sealed class State
    {
        /// <summary>By the client's own short keys.</summary>
        public JsonObject Values = [];
    }

    public static JsonObject Of(Player player) => player.Of<State>().Values;

    public override void Map(Commands commands)
    {
        commands.Signed("clientcache/getAll", (visit, _) => Success(("cachedData", Of(visit.Player).DeepClone())));
        commands.Signed("clientcache/set", Set);
        commands.Signed("clientcache/delete", Delete);
    }

    /// <summary>The lobby's header shows the gems that the client has noted last, and the sample player has had hers for a while.</summary>
    public override void AtFirstLogin(Visit visit)
    {
        if (visit.Player.IsSample)
            Of(visit.Player)["gB"] = visit.Player.Belongings.Gems;
    }

    private static JsonObject Set(Visit visit, Request request)
    {
        var values = Of(visit.Player);
        values[request.Text("key")] = request.Body["value"]?.DeepClone();
        return values.ToJsonString().Length > MostText ? Failure(NotAllowed, $"A player's values have at most {MostText} characters together.") : Success();
    }

    private static JsonObject Delete(Visit visit, Request request)
    {
        Of(visit.Player).Remove(request.Text("key"));
        return Success();
    }
}
