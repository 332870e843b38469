/*
 * Unpacks the object under "mRs", whose keys are command addresses and whose values are their
 * bodies, and runs each through CommandTable. The answers come back as an array under "res", in
 * the order of the requests. A failed command takes its place there as a failure, and the batch
 * itself still reports success.
 */
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Answers several commands at once, each as if it had come alone.</summary>
public static class Batch
{
    /// <summary>
    /// A missing or wrongly typed "mRs" counts as empty and gives an empty "res"; a body that is no
    /// object becomes an empty one.
    /// </summary>
    public static JsonObject Answer(CommandRequest request) =>
        Success(("res", new JsonArray([.. (request.Body["mRs"] as JsonObject ?? []).Select(single => AnswerOne(request, single.Key, single.Value as JsonObject ?? []))])));

    private static JsonObject AnswerOne(CommandRequest request, string address, JsonObject body)
    {
        var path = CommandTable.PathOf(address);
        // The copy keeps the backend and session but has its own body, so IsForAnother judges the
        // "uId" of this command, not that of the batch.
        var single = request with { Body = body };
        // Commands that need no login are refused with the same 704 as unknown ones. The order
        // matters: a handler runs only after both checks have passed.
        var answer = !CommandTable.All.TryGetValue(path, out var command) || !command.NeedsLogin ? Failure(NotThere, $"There is no command '{path}'.")
            : single.IsForAnother ? Failure(OtherPlayer)
            : command.Answer(single);
        return new() { [CommandTable.NameOf(path)] = answer };
    }
}
