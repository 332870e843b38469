using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Offers the rooms and their tables.</summary>
public sealed class Lobby : Feature
{
    public override void Map(Commands commands) => commands.Plain("getTable", TellTable);

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        // Experiment 16 would lock tables for players who are too rich for them; 99 would hide the hints.
        answer["ab"] = new JsonArray(new JsonObject { ["id"] = "16", ["vVe"] = 0 }, new JsonObject { ["id"] = "99", ["vVe"] = 0 });
        answer["lby"] = Rooms.Describe(visit.Brand);
        answer.Part("plr")["iWd"] = Rooms.Of(visit.Player).Number.ToString();
    }

    /// <summary>Returns the table with this id, of whichever brand; null if there is none.</summary>
    public TableOffer? FindTable(string id) => Rooms.Tables.Concat(TestTables.All).FirstOrDefault(table => table.Id.ToString() == id);

    /// <summary>Returns a table as the lobby lists it, with the room in which it stands.</summary>
    private JsonObject TellTable(Visit visit, Request request) => FindTable(request.Text("gTId")) is { } table
        ? SuccessWith(table.Describe(), ("wId", table.World.ToString()))
        : Failure(NotThere, "There is no such table.");
}
