using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.models.contests;
using cardGames.views;
using common;
using common.utils;
using Engine;
using rummy.models;

namespace Client.Tests;

public sealed class ContestTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly ContestsList contests = ModelManager.Instance.ContestsLists;

    public void Dispose() => run.Dispose();

    private static CardGamesModelParser Parser => CardGamesCommManager.Parser;

    [Fact]
    public void ARunningContestCountsUpFromItsOldPool()
    {
        const string Contest = """{"ctId":1,"tPPl":500,"pTPPl":300,"tTs":60,"bet":{"sTt":100,"eNd":900},"gMe":"G","gVt":["O"],"pOTs":[7]}""";
        var answer = JsonNode.Parse($$"""{"fUe":[{{Contest}}],"oGg":[{{Contest}},{"ctId":2,"tPPl":500}]}""");
        Parser.ParseContestsLists(contests, answer);
        Parser.ParseContestsLists(contests, answer);
        Assert.Equal(
            ["Ongoing 300 500", "Ongoing 0 500", "Future 500 500"],
            contests.AllContests.Select(contest => $"{contest.Status} {contest.Contest_jackpot.Prev_value} {contest.Pool_prize}"));
        var first = contests.HighestPrizeOngoingContest()!;
        var filter = (RummyTableFilterData)first.TableFilterData!;
        Assert.Equal((1, 100, 900, Variant.Oklahoma), (first.Id, filter.MinBuyIn, filter.MaxBuyIn, filter.PlayingVariants.Single()));
        first.UpdateDynamicData(900, 3, 40);
        Assert.Equal((500, 900, 3, false), (first.Contest_jackpot.Prev_value, first.Pool_prize, first.Rank, first.Is_calculating_results));
        run.Host.Now = run.Host.Now.AddSeconds(61);
        Assert.True(first.Is_calculating_results);
    }

    [Fact]
    public void APoolGoesOnFromWhatThePlayerSeesWhenTheListsComeAnew()
    {
        Fetch(pool: 600, before: 0);
        Assert.Equal("0", Shown());
        run.Host.Now = run.Host.Now.AddSeconds(30);
        Fetch(pool: 700, before: 100);
        Assert.Equal("300", Shown());
        run.Host.Now = run.Host.Now.AddSeconds(15);
        Assert.Equal("400", Shown());
        run.Host.Now = run.Host.Now.AddSeconds(60);
        Fetch(pool: 900, before: 800);
        Assert.Equal("800", Shown());

        void Fetch(int pool, int before) =>
            Parser.ParseContestsLists(contests, JsonNode.Parse($$"""{"oGg":[{"ctId":1,"tPPl":{{pool}},"pTPPl":{{before}},"tTs":600}]}"""));

        string Shown()
        {
            var text = new Node(run.Host.Root, "Pool").Add<Text>();
            text.Node.Add<ContestJackPotView>().SetData(contests.OngoingContests.Single());
            return text.Content.Split(' ')[^1];
        }
    }

    [Fact]
    public void AWrongLineOfTheLeaderboardIsLeftOut()
    {
        var user = new RummyUser();
        user.SetID(7);
        ModelManager.Instance.SetUser(user);
        var players = Parser.ParseContestPlayers(JsonNode.Parse("""{"pLs":[{"uky":7,"rak":1,"pts":"5000000000"},{"uky":8},{"uky":-3,"rak":2,"pts":4}]}"""), "pLs");
        Assert.Equal(["7 5000000000 True", "-3 4 False"], players.Select(player => $"{player.Id} {player.Points} {player.IsMe}"));
        Assert.Empty(Parser.ParseContestPlayers(null, "pLs"));
    }

    [Fact]
    public void APaytableSharesThePoolByPlayersAndRank()
    {
        var document = JsonNode.Parse("""{"pOId":7,"place":["1","2","3 - 5","6-last"],"num_pl":{"1-10":[50,30,5],"11-50":[40,25.5]}}""")!;
        JsonUtils.SaveJsonFile(document, "/paytables/paytableData_7.json");
        var paytable = Parser.ParsePaytable(JsonUtils.LoadJsonFile("paytables/paytableData_7.json"));
        string Lines(IEnumerable<ContestPaytableLine> lines) =>
            lines.Select(line => $"{line.MinRank}-{line.MaxRank} {line.PrizePercentage}{(line.IsLast ? " last" : "")}").Join(", ");
        Assert.Equal(
            ["0-10: 1-1 50, 2-2 30, 3-5 5 last", "11-50: 1-1 40, 2-2 25.5 last"],
            paytable.PayColumns.Select(column => $"{column.MinPlayers}-{column.MaxPlayers}: {Lines(column.PayLines)}"));
        Assert.Equal((-1, -1), CardGamesModelParser.GetIntRangeFromString("top"));
        Assert.Equal((1000, 1000), CardGamesModelParser.GetIntRangeFromString("1 000"));
    }

    [Fact]
    public void TheOldFileStaysWholeUntilTheNewOneTakesItsPlace()
    {
        JsonUtils.SaveJsonFile(new JsonArray(1), "a.json");
        using var old = new StreamReader(File.Open(Path.Combine(run.Host.DataFolder.Data, "a.json"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
        JsonUtils.SaveJsonFile(new JsonArray(2), "a.json");
        Assert.Equal(("[1]", "[2]"), (old.ReadToEnd(), JsonUtils.LoadJsonFile("a.json")!.ToJsonString()));
    }

    [Fact]
    public void ADamagedFileIsFetchedAgainAndNoneLeavesTheFolder()
    {
        var file = Path.Combine(run.Host.DataFolder.Data, "paytables", "a.json");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, """{"pOId":""");
        Assert.Null(JsonUtils.LoadJsonFile("paytables/a.json"));
        Assert.Null(JsonUtils.LoadJsonFile("paytables/b.json"));
        Assert.Throws<ArgumentException>(() => JsonUtils.SaveJsonFile(new JsonObject(), "../a.json"));
    }
}
