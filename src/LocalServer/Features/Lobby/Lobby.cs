using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Offers the rooms and their tables.</summary>
public sealed class Lobby : Feature
{
    /// <summary>Whoever begins a game is led to the first room for so many matches, also if he could pay for a dearer one: only there are lessons given.</summary>
    private const int MatchesInFirstRoom = 3;

    public override void Map(Commands commands)
    {
        commands.Plain("getTable", TellTable);

        // No brand has arenas, in which a player would pay once for a row of matches.
        commands.Plain("buyInArena", (_, _) => Failure(NotThere, "There is no such arena."));
    }

    /// <summary>The client's defaults for these levels differ from place to place, so all of them are sent.</summary>
    public override void DefaultSettings(Brand brand, JsonObject settings)
    {
        settings["MinDailyMissionsLevel"] = 3;
        settings["MinQuestsLevel"] = 8;
        settings["MinContestsLevel"] = 10;
        settings["MinChallengeLevel"] = 15;
        settings["MiniGameMinLevel"] = 16;
        settings["MinTopicalLevel"] = 17;
        settings["MinSecondQuestsLevel"] = 17;
        settings["PromoCodeLevel"] = 1;
        // The version is part of the name of that world's bundle.
        if (brand == Brand.Tessora)
            settings["TableVersion_room4"] = "_v2";
        settings["ShowSupportToNonPaying"] = true;
        foreach (var place in (string[])["AppsPopup", "Sidebar"])
        {
            settings["GinRedirectionLink_" + place] = "rummy://kavrels";
            settings["BriskoRedirectionLink_" + place] = "rummy://brisko";
            settings["TessoraRedirectionLink_" + place] = "rummy://tessora";
        }
    }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        // Experiment 16 would lock tables for players who are too rich for them; 99 would hide the hints.
        answer["ab"] = new JsonArray(new JsonObject { ["id"] = "16", ["vVe"] = 0 }, new JsonObject { ["id"] = "99", ["vVe"] = 0 });
        answer["lby"] = Rooms.Describe(visit.Brand);
        var isBeginner = visit.Player.Of<Profiles.State>().NumberOfNext(visit.Brand.Game()) <= MatchesInFirstRoom;
        answer.Part("plr")["iWd"] = (isBeginner ? Rooms.All[0] : Rooms.Of(visit.Player)).Number.ToString();
    }

    /// <summary>Returns the table with this id, of whichever brand; null if there is none.</summary>
    public TableOffer? FindTable(string id) => Rooms.Tables.Concat(SpecialTables.All).Concat(TestTables.All).FirstOrDefault(table => table.Id.ToString() == id);

    /// <summary>Returns a table as the lobby lists it, with the room in which it stands.</summary>
    private JsonObject TellTable(Visit visit, Request request) => FindTable(request.Text("gTId")) is { } table
        ? SuccessWith(table.DescribeWithWorld())
        : Failure(NotThere, "There is no such table.");
}
