using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

public static class TableCommands
{
    /// <summary>A table as the lobby tells it, and in which room it stands.</summary>
    public static JsonObject Tell(CommandRequest request)
    {
        var found =
            from room in Rooms.Lobby(request.Player.Level)["rms"]!.AsArray()
            from page in room["tbs"]!.AsArray()
            from table in page["tes"]!.AsArray()
            where table["tId"]!.ToString() == request.Text("gTId")
            select SuccessWith(table.AsObject(), ("wId", room["wId"]!.DeepClone()));
        return found.FirstOrDefault() ?? Failure(NotThere, "There is no such table.");
    }
}
