/*
 * Lists, sets and removes JSON values in the player's Flags; both changes go through
 * request.Change.
 */
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Keeps small values for the client.</summary>
public static class FlagCommands
{
    public static JsonObject GetAll(CommandRequest request) =>
        Success(("cachedData", new JsonObject(request.Player.Flags.Select(flag => KeyValuePair.Create(flag.Key, flag.Value?.DeepClone())))));

    public static JsonObject Set(CommandRequest request) => request.Change(player =>
    {
        // Cloned because a JsonNode can have only one parent, and this one belongs to the
        // request's body. A missing value is stored as null.
        player.Flags[request.Text("key")] = request.Body["value"]?.DeepClone();
        return Success();
    });

    public static JsonObject Delete(CommandRequest request) => request.Change(player =>
    {
        player.Flags.Remove(request.Text("key"));
        return Success();
    });
}
