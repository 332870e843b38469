using System.Text.Json.Nodes;
using common;
using rummy.comm;
using rummy.models;

namespace Client.Tests;

public sealed class LobbyTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly RummyModelParser parser = (RummyModelParser)common.comm.CommManager.Instance.GetModelParser();
    private readonly RummyModelManager store = RummyModelManager.Instance;

    public void Dispose() => run.Dispose();

    private List<RummyWorld> Lobby(string rooms) => parser.ParseLobbyRooms(JsonNode.Parse($$"""{"iLRm":3,"iTb":{"id":5},"rms":{{rooms}} }"""));

    [Fact]
    public void RoomsWithoutNamesHaveTheirNumber()
    {
        var worlds = Lobby("""[{"wId":"a","nme":"First"},{},{"tbs":[{"id":5,"nme":"Gin","tes":[{"tId":"7","gId":"G","sGVt":"R","wTe":"P"}]}]}]""");
        Assert.Equal(["a First 0", "2 2 2", "3 3 3"], worlds.Select(world => $"{world.GetID()} {world.GetName()} {world.Index}"));
        Assert.Equal(("3", 5), (store.InitialRoom, store.InitialTabID));
        Assert.Same(worlds[2], worlds[2].GetSingleMatches().Single().World);
        Assert.Same(worlds[2].Pages[0], worlds[2].GetPageByName("gin"));
        Assert.Same(worlds[2].Pages[0], worlds[2].GetPageByID(9));
        Assert.Equal(int.MaxValue, worlds[0].LowestUnlockLevel);
    }

    [Fact]
    public void ATableThatCantBeReadIsLeftOut()
    {
        const string Good = """{"tId":"9","gId":"T","sGVt":"R","wTe":"P"}""";
        const string Bad = """{"gId":"G"},{"tId":"x","gId":"G"},{"tId":8,"gId":"?","sGVt":"R"},{"tId":6,"gId":"G","sGVt":"R","wTe":"P","sSTs":1},5,null""";
        var page = parser.ParsePage(JsonNode.Parse($$"""{"tes":[{{Bad}},{{Good}}]}"""), new RummyWorld());
        Assert.Equal("9", Assert.Single(page.Matches).GetID());
        Assert.Contains("'tId' is 'x'", LoggerController.Instance.GetListLog());
    }

    [Theory]
    [InlineData("""{"tId":4,"gId":"G","gVt":"K","sGVt":"R","wTe":"R"}""", "Contract Kalooki51 Regular Rounds 1 x1 0")]
    [InlineData("""{"tId":5,"gId":"G","gVt":"K","sGVt":"W","wTe":"B","wId":"7","c4Ps":3}""", "Gin Regular C4P Both 7 x1 3")]
    [InlineData("""{"tId":5,"gId":"G","sGVt":"R","wTe":"P","sSTs":[{"td":20,"mr":1.5}],"c4Ps":3}""", "Gin Regular Regular Points 1 x1 0")]
    [InlineData("""{"tId":5,"gId":"C","sGVt":"R","wTe":"P","sSTs":[{"td":20,"mr":1.5},{"td":40,"mr":3}],"c4Ps":3}""", "Contract KalookiClassic Regular Points 1 x3 3")]
    public void ATableIsReadByItsLetters(string json, string expected)
    {
        var match = parser.ParseRummyMatch(JsonNode.Parse(json));
        Assert.Equal(expected, $"{match.GameType} {match.Variant} {match.SubVariant} {match.WinType} {match.World_id} x{match.MaxMultiplier} {match.Coins4PointsFactor}");
        Assert.Equal(json.Contains("sSTs"), store.HasKavrelMatches);
    }

    [Fact]
    public void TheStoreFindsTheLastMatchOfAnIdAndFallsBackToTheFirstWorld()
    {
        const string Table = """{"tId":"7","gId":"G","sGVt":"R","wTe":"P","mLl":10}""";
        store.Worlds = [.. Lobby($$"""[{"tbs":[{"tes":[{{Table}}]}]},{"tbs":[{"tes":[{{Table}}]}]}]""")];
        var match = store.GetSingleMatch("7")!;
        Assert.Same(store.Worlds[1], match.World);
        Assert.Same(store.Worlds[0], store.GetWorldById("9"));
        store.Cached_single_matches["8"] = new();
        Assert.NotNull(store.GetSingleMatch("8"));
        Assert.Null(store.GetSingleMatch(null));
        var user = new RummyUser();
        store.SetUser(user);
        user.SetLevel(9, 0, 0, false);
        Assert.True(match.IsLocked());
        user.SetLevel(10, 0, 0, false);
        Assert.False(match.IsLocked());
        match.Min_level = -1;
        Assert.True(match.IsLocked());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void TheClientsOwnPointsCountAsItsOwnWhereverItSits(int serverSeat)
    {
        var match = new RummySitAndGoMatch { KavrelsThresholds = [20, 40], KavrelsMultipliers = [1, 2] };
        var table = new RummyTable(2, match) { Server_to_local_pos = serverSeat };
        table.SetPlayer(0, new RummyPlayer { Score = 50 });
        table.SetPlayer(1, new RummyPlayer { Score = 20 });
        store.SetTable(table);
        store.SetActiveMatch(new RummyActiveMatch(match));
        var kavrels = store.GetKavrelsDataInGame();
        Assert.Equal((true, 50, 20, 30, false), (kavrels.IsMultiplierMatch, kavrels.PlayersPoints, kavrels.OpponentsPoints, kavrels.PointsGap, kavrels.Is2ndPlace));
    }

    [Theory]
    [InlineData("""[]""", "999 999 999")]
    [InlineData("""[{"gId":"G","nGs":5},{"gId":"C","nGs":0}]""", "5 0 0")]
    [InlineData("""[{"gId":"G","nGs":5},{"gId":"C","nGs":1},{"gId":"T","nGs":2},{"gId":"G","nGs":6}]""", "6 1 2")]
    public void OnlyTheMissingGameCountsAsNeverPlayed(string json, string expected)
    {
        var games = parser.ParseGamesPlayed(JsonNode.Parse(json)!.AsArray());
        Assert.Equal(expected, $"{games.GinGamesPlayed} {games.ContractGamesPlayed} {games.TessoraGamesPlayed}");
        Assert.Equal(json.Contains("\"T\"") ? 0 : 1, run.Host.TakeErrors().Count);
    }

    [Fact]
    public void VariantsAreListedInWords()
    {
        var filter = new RummyTableFilterData { PlayingVariants = [Variant.Oklahoma, Variant.Regular, Variant.GoBig], PlayingSubVariants = [SubVariant.Regular, SubVariant.C4P_2] };
        Assert.Equal(("Regular, Oklahoma and Go Big", "Go Wilder"), (RummyModelParser.HandleVariants(filter), RummyModelParser.HandleSubVariants(filter)));
        Assert.Equal("", RummyModelParser.HandleVariants(new()));
    }
}
