using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Every command that the server answers.</summary>
public static class CommandTable
{
    public static IReadOnlyDictionary<string, Func<CommandRequest, JsonObject>> All { get; } = new Dictionary<string, Func<CommandRequest, JsonObject>>
    {
        ["saveLog"] = SaveLog,
    };

    public static JsonObject Success => new() { ["sts"] = "S" };

    private static JsonObject SaveLog(CommandRequest request)
    {
        request.Backend.Logs.Add(new(request.Text("tId"), request.Body["uId"]?.ToString(), request.Text("lDa")));
        return Success;
    }
}
