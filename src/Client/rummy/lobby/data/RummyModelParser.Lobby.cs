using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.ims.model;
using common.utils;
using rummy.models;

namespace rummy.comm;

public sealed partial class RummyModelParser
{
    private const string FallbackWorld = "1";

    // This table is one of Contract, whatever letter comes with it.
    private const int ContractTable = 4;

    /// <summary>Also stores where the lobby opens, but only when all of it could be read.</summary>
    public List<RummyWorld> ParseLobbyRooms(JsonNode? json)
    {
        List<RummyWorld> worlds = [.. json.Array("rms").Select((room, at) => ParseRoom(room, at + 1))];
        var tab = json.Member("iTb").Int("id");
        var store = RummyModelManager.Instance;
        if (json.Has("iLRm"))
            store.InitialRoom = json.Text("iLRm");
        if (json.Has("iTb"))
            store.InitialTabID = tab;
        worlds.ForEach(NoteKavrels);
        return worlds;
    }

    /// <param name="worldIndex">Its place in the lobby, from 1; it stands for an id or a name that the room doesn't have.</param>
    public RummyWorld ParseRoom(JsonNode? json, int worldIndex)
    {
        var world = new RummyWorld();
        if (json.TextOrNull("wId") is { } id)
            world.SetId(id);
        else
        {
            world.SetId(worldIndex.ToString());
            world.Index = worldIndex;
        }
        world.SetName(json.TextOrNull("nme") ?? worldIndex.ToString());
        json.Array("tbs").Each(page => world.AddPage(ParsePage(page, world)));
        return world;
    }

    /// <summary>Reads a world that comes by itself, with keys of its own.</summary>
    public RummyWorld ParseWorld(JsonNode? json)
    {
        var world = new RummyWorld();
        ParseWorldCommonData(world, json);
        json.Array("pAe").Each(page => world.AddPage(ParsePage(page, world)));
        NoteKavrels(world);
        return world;
    }

    /// <summary>A table that can't be read is left out: it must not lock the player out of the others.</summary>
    public Page ParsePage(JsonNode? json, World world)
    {
        var page = new Page(json.Int("id"), json.Text("nme"), json.Text("sNe"));
        json.Array("tes").Select(table => ReadOrLeaveOut(table, world, $"the page '{page.Title}'")).NotNull().Each(page.AddMatch);
        return page;
    }

    /// <summary>Reads the tables that a message offers. One that can't be read leaves the message too, because a table's button names it by its place.</summary>
    public List<RummySitAndGoMatch> ParseOfferedTables(IMSInteractionZone zone)
    {
        List<RummySitAndGoMatch> tables = [];
        zone.DynamicContent.Content.RemoveAll(entry =>
        {
            var match = ReadOrLeaveOut(entry, world: null, $"the message '{zone.Id}'");
            if (match != null)
                tables.Add(match);
            return match == null;
        });
        tables.ForEach(NoteKavrels);
        return tables;
    }

    /// <exception cref="FormatException">The table has no number or no game.</exception>
    public RummySitAndGoMatch ParseRummyMatch(JsonNode? json, World? world = null)
    {
        var match = ReadMatch(json, world);
        NoteKavrels(match);
        return match;
    }

    private static void NoteKavrels(RummyWorld world) => world.GetSingleMatches().Each(NoteKavrels);

    private static void NoteKavrels(RummySitAndGoMatch match) => RummyModelManager.Instance.HasKavrelMatches |= match.KavrelsThresholds is { Length: > 0 };

    private RummySitAndGoMatch? ReadOrLeaveOut(JsonNode? table, World? world, string place)
    {
        try
        {
            return ReadMatch(table, world);
        }
        catch (Exception error) when (error is FormatException or JsonException)
        {
            LoggerController.Warning($"A table of {place} is left out: {error.Message}");
            return null;
        }
    }

    private RummySitAndGoMatch ReadMatch(JsonNode? json, World? world)
    {
        LoggerController.Write("Parsing RummySitAndGoMatch from JSON: " + json?.ToJsonString());
        var id = json.Text("tId");
        if (!int.TryParse(id, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number))
            throw new FormatException($"a table's 'tId' is '{id}', but it must be a whole number");
        var gameType = number == ContractTable ? GameType.Contract : GetGameOfTable(json.Text("gId"));
        var match = new RummySitAndGoMatch
        {
            GameType = gameType,
            World = world,
            World_id = world != null ? world.GetID() : json.Text("wId") is { Length: > 0 } worldId ? worldId : FallbackWorld,
            Min_level = json.Int("mLl"),
            Buy_in = json.Int("bICns"),
            SubVariant = GetSubVariant(json.Text("sGVt")),
            Variant = GetVariant(json.Text("gVt"), gameType),
            WinType = GetWinType(json.Text("wTe")),
            Target = json.Int("tPts"),
            NumOfRounds = json.Int("nRds"),
            OptIn = (RummySitAndGoMatch.OptInType)json.Int("opt-in"),
            KavrelsThresholds = [.. json.Array("sSTs").Select(step => step.Int("td"))],
            KavrelsMultipliers = [.. json.Array("sSTs").Select(step => step.Float("mr"))],
        };
        match.SetID(id);
        if (match.IsKavrelsMatch || match.SubVariant is SubVariant.C4P or SubVariant.C4P_2 or SubVariant.C4P_3 or SubVariant.C4PQ)
        {
            match.Coins4PointsFactor = json.Int("c4Ps");
            match.Coins4PointsCap = json.Int("cap");
            match.Coins4PointsQuitPenaltyPoints = json.Int("pPs");
        }
        return match;
    }
}
