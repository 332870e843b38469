using System.Text.Json.Nodes;
using common;
using common.ims;
using Engine;
using rummy.comm;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The lobby's screen on a store that the test fills, with a player of level 16 who has 212,480 coins.</summary>
internal sealed class LobbyRun : IDisposable
{
    private readonly GameRun run = new();
    private int lastId = 10;

    public LobbyRun()
    {
        Host.Step(0);
        Player = SampleLobby.AddPlayer();
        // What the lobby awaits goes on in steps only if it began in one.
        Root = Host.Do(() => Host.Scenes.Open("Test", SceneContent.From(root => Host.Templates.Open("Lobby", root)))).Root;
        Host.Step(0);
    }

    public HeadlessHost Host => run.Host;

    public Node Root { get; }

    public RummyUser Player { get; }

    public RummyModelManager Store => RummyModelManager.Instance;

    public LobbyMainPanelView Panel => Root.GetBelow<LobbyMainPanelView>()!;

    public LobbyHeaderView Header => Root.GetBelow<LobbyHeaderView>()!;

    /// <summary>The ids of the worlds on screen. At rest there is exactly one.</summary>
    public string ShownWorld => string.Join('+', Panel.worldViews.Where(view => view.worldName.IsRunning).Select(view => view.World.GetID()));

    public List<MatchView> ShownTiles => [.. Panel.MatchViews.Where(tile => tile.IsRunning)];

    public void Dispose() => run.Dispose();

    /// <summary>The texts that can be seen below the node, in the order of the tree.</summary>
    public static string TextsOf(Node node) =>
        string.Join(" | ", node.AllBelow<Text>().Where(text => text.IsRunning).Select(text => text.Content));

    /// <summary>A Gin table of 20 points for 500 coins.</summary>
    /// <param name="changes">JSON members that replace these, with single quotes.</param>
    public JsonObject Table(string changes = "")
    {
        var table = Json("{'gId':'G','gVt':'K','sGVt':'R','wTe':'P','tPts':20,'bICns':500,'mLl':1,'sSTs':[{'td':10,'mr':1},{'td':30,'mr':2}]}");
        table["tId"] = ++lastId;
        foreach (var (key, value) in Json($"{{{changes}}}"))
            table[key] = value?.DeepClone();
        return table;
    }

    public static JsonObject Page(int id, string title, params JsonObject[] tables) => new() { ["id"] = id, ["nme"] = title, ["tes"] = new JsonArray(tables) };

    /// <summary>Stores worlds with the ids 1, 2 and so on, each given by its pages.</summary>
    public void SetWorlds(params IEnumerable<JsonObject[]> worlds)
    {
        var rooms = new JsonArray([.. worlds.Select((pages, at) => new JsonObject { ["wId"] = $"{at + 1}", ["tbs"] = new JsonArray(pages) })]);
        Store.Worlds = [.. RummyCommManager.Instance.GetRummyModelParser().ParseLobbyRooms(new JsonObject { ["rms"] = rooms })];
    }

    /// <summary>Stores worlds of one table each, which opens at the given level.</summary>
    public void SetWorldsOfLevels(params int[] levels) => SetWorlds(levels.Select(level => new[] { Page(1, "Regular", Table($"'mLl':{level}")) }));

    public static void AddBanner(string location, Dictionary<string, string>? options = null) =>
        IMSController.Instance.AddBannerByLocation(new() { Id = location, Location = location, OptionalParams = options });

    public void SetSetting(string key, string value)
    {
        run.Settings.Values[key] = value;
        run.Settings.Arrive();
        LocalDataController.instance.LoadRemoteConfig(null);
        Host.Run(.1);
    }

    /// <summary>Fills the lobby and lets its world come in.</summary>
    public void Fill()
    {
        Host.Do(Panel.PopulateRooms);
        Host.Run(.5);
    }

    private static JsonObject Json(string text) => JsonNode.Parse(text.Replace('\'', '"'))!.AsObject();
}
