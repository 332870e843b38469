/*
 * Opens the variant room on zones made by hand, then puts match tiles where the offers belong.
 * AddZone registers an offer and a room banner that names it as its child. Open clears the events,
 * adds a zone for each table, shows the popup, and reads the zones back to build three tiles for
 * each match.
 */
using System.Text.Json.Nodes;
using cardGames;
using cardGames.views.popups;
using common;
using common.ims;
using Engine;
using rummy.views;
using rummy.views.popups;

namespace Gallery.lobby;

/// <summary>The variant room on sample zones. Tiles stand in for the offers that the server's messages bring.</summary>
public sealed class VariantRoomPopupScene : GalleryScene
{
    /// <summary>
    /// Each entry replaces one value of the default table in AddZone: the first five its gVt, the
    /// last two its sGVt.
    /// </summary>
    private static readonly string[] tables = ["gVt=O", "gVt=G", "gVt=F", "gVt=S", "gVt=J", "sGVt=T", "sGVt=W"];

    /// <summary>Adds a zone "room-NAME" at the room's location, and its child "offer-NAME".</summary>
    /// <param name="table">One member of the table's JSON, as key=value; null for a zone without a table.</param>
    public static void AddZone(string name, string? table, int order = 0)
    {
        var content = new List<JsonObject>();
        // Matches only a text with exactly one equals sign; null leaves the content empty. The
        // given pair is written last and so overwrites a default: "gVt=O" turns K into O, while
        // sGVt stays R.
        if (table?.Split('=') is [var key, var value])
            content.Add(new() { ["tId"] = "1", ["gId"] = "G", ["gVt"] = "K", ["sGVt"] = "R", ["wTe"] = "P", ["tPts"] = 20, ["bICns"] = 500, ["mLl"] = 1, [key] = value });
        // Without any event, banner views don't bind.
        IMSController.Instance.ParseIMSData(new() { ["evs"] = new JsonObject { ["1"] = new JsonObject() } }, fireChangeEvent: false);
        IMSController.Instance.AddIZone("offer-" + name, new() { Id = "offer-" + name, DynamicContent = new(content, [], []) });
        IMSController.Instance.AddBannerByLocation(new() { Id = "room-" + name, Location = "M1", Order = order, ChildIds = ["offer-" + name] });
    }

    public override void Build(Stage stage)
    {
        SampleLobby.AddPlayer();
        Open(tables);
        // Zones are named by their index, so this is the third entry of tables.
        stage.Step("Third row", () => stage.Host.PressButton("room-2"));
        stage.Step("Scroll down", () => stage.Host.Root.GetBelow<ScrollView>()!.Position = new(0, 1));
        stage.Step("Three games", () => Open(tables[..3]));
        stage.Step("No tables", () => Open([null]));
    }

    private static void Open(string?[] kinds)
    {
        var messages = IMSController.Instance;
        // Done before the zones are added, since each AddZone parses an event in again.
        messages.ClearEvents();
        kinds.Each((table, index) => AddZone($"{index}", table));
        var popups = CardGamesPopupManager.Instance;
        popups.RemovePopups();
        popups.ShowVariantRoom(AddMode.ShowAndRemove, close_delegate: null);
        var room = (VariantRoomPopup)popups.GetOpenPopup!;
        foreach (var zone in messages.BannersByLocations["M1"])
        {
            // A zone without a table yields no match and gets no tiles.
            if (RummyVariantRoomPopup.GetMatchFromiZone(zone) is not { } match)
                continue;
            // Named after the zone's first child, for example "offer-0" for "room-0".
            var offer = new Node(room.m_contentPlaceholder, zone.ChildIds[0], node => node.Add<Row>(row => row.Gap = 48));
            for (var place = 0; place < 3; place++)
            {
                var tile = WorldViewManager.Instance.TilePrefab(MatchLook.Of(match)).Open<MatchView>(offer);
                tile.isMock = true;
                tile.Init(match, place);
            }
        }
    }
}
