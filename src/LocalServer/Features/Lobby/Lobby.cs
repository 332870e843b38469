using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Offers the rooms and their tables.</summary>
public sealed class Lobby : Feature
{
    public override void Map(Commands commands) => commands.Plain("getTable", TellTable);

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        // Without these experiments the client locks all tiles and hides the hints.
        answer["ab"] = new JsonArray(new JsonObject { ["id"] = "16", ["vVe"] = 0 }, new JsonObject { ["id"] = "99", ["vVe"] = 0 });
        answer["lby"] = Rooms.Describe(visit);
    }

    /// <summary>Returns a table as the lobby lists it, with the room in which it stands.</summary>
    private static JsonObject TellTable(Visit visit, Request request)
    {
        var found =
            from room in Rooms.Describe(visit)["rms"]!.AsArray()
            from page in room["tbs"]!.AsArray()
            from table in page["tes"]!.AsArray()
            where table["tId"]!.ToString() == request.Text("gTId")
            select SuccessWith(table.AsObject(), ("wId", room["wId"]!.DeepClone()));
        return found.FirstOrDefault() ?? Failure(NotThere, "There is no such table.");
    }
}
