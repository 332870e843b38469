using System.Diagnostics;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.ims;
using LocalServer;
using rummy.comm;
using rummy.models;

namespace Client.Tests;

public sealed class LoginTests(ITestOutputHelper output) : IDisposable
{
    private readonly GameRun run = new();
    private readonly RummyModelManager store = RummyModelManager.Instance!;

    public void Dispose() => run.Dispose();

    private JsonObject Answer()
    {
        var answer = (JsonObject)JsonNode.Parse("""
            {"plr":{"uky":7,"cBe":62480,"lel":20,"xTd":1100,"xp":640,"coy":"DE","uTe":1,"iNTn":"ANOUK7","aSs":1,"lTn":"0123456789abcdef","dIa":145,
                    "avr":{"n":"Anouk","me":1,"d":"1|1|0||1_hf01|1_ff01|1_of01|||"},"gSs":[{"gId":"G","nGs":412},{"gId":"C","nGs":97},{"gId":"T","nGs":33}]}}
            """)!;
        LoginOffers.AddTo(answer, level: 20, run.Host.Now);
        return answer;
    }

    private void Read(JsonObject answer)
    {
        var parser = (RummyModelParser)CommManager.Instance!.GetModelParser();
        store.SetUser(parser.ParseUser(answer["plr"]));
        store.Worlds = [.. parser.ParseLobbyRooms(answer["lby"])];
        store.RefreshHasKavrelMatch();
        store.SetDailyMissions([.. (answer["msns"] as JsonArray ?? []).Select(parser.ParseMission).NotNull()]);
        parser.ParseContestsLists(store.ContestsLists, answer["cOts"]);
        parser.ParseAwards(answer["cAd"]);
        store.Vouchers.Reset(parser.ParseVouchersList(answer["vLt"] as JsonArray ?? []));
        IMSController.Instance!.ClearEvents();
        IMSController.Instance.ParseIMSData(answer["ims"] as JsonObject, false);
        store.SetCashier(parser.ParseCashier(answer["ims"]?["bPe"]));
    }

    private string Describe() => new object?[]
    {
        store.GetUser()!.Nickname, store.GetUser()!.GetCoins(), store.Worlds!.Count, store.Worlds.OfType<RummyWorld>().Sum(world => world.GetSingleMatches().Count),
        store.HasKavrelMatches, store.DailyMissionChallenges.Count(challenge => challenge.IsSuper), store.ContestsLists.AllContests.Count,
        store.Vouchers.Sum(group => group.Count), store.GetCashier()!.Cashier_packages.Count,
    }.Join(" ");

    [Fact]
    public void ALoginFillsTheStoreAndASecondOneDoublesNothing()
    {
        Read(Answer());
        const string Expected = "Anouk 62480 7 301 True 1 3 4 6";
        Assert.Equal(Expected, Describe());
        Read(Answer());
        Assert.Equal(Expected, Describe());
        Assert.DoesNotContain("0123456789abcdef", LoggerController.Instance!.GetListLog());
        Assert.Contains(store.Worlds!.OfType<RummyWorld>().SelectMany(world => world.GetSingleMatches()), match => match.IsLocked());
    }

    [Fact]
    public void NoMissingPartKeepsThePlayerOut()
    {
        var whole = Answer();
        // One table of each page is enough: the others are alike.
        foreach (var page in whole["lby"]!["rms"]!.AsArray().SelectMany(room => room!["tbs"]!.AsArray()))
            page!["tes"] = new JsonArray(page["tes"]![0]!.DeepClone());
        whole["lby"]!["rms"] = new JsonArray(whole["lby"]!["rms"]![0]!.DeepClone());
        foreach (var path in PathsIn(whole).ToList())
        {
            foreach (var isNull in new[] { false, true })
            {
                var answer = (JsonObject)whole.DeepClone();
                var (parent, key) = Find(answer, path);
                if (isNull)
                    parent[key] = null;
                else
                    parent.Remove(key);
                Assert.True(Record.Exception(() => Read(answer)) is null, $"Without {string.Join('.', path)} the login fails.");
            }
        }
        run.Host.TakeErrors();
    }

    [Fact]
    public void ALobbyIsReadWithinAFrame()
    {
        var lobby = Answer()["lby"]!.ToJsonString();
        var parser = (RummyModelParser)CommManager.Instance!.GetModelParser();
        var best = Enumerable.Range(0, 10).Min(_ =>
        {
            var watch = Stopwatch.StartNew();
            parser.ParseLobbyRooms(JsonNode.Parse(lobby));
            return watch.Elapsed.TotalMilliseconds;
        });
        output.WriteLine($"{best:0.0} ms for {lobby.Length / 1024} KB");
        Assert.InRange(best, 0, 100);
    }

    private static IEnumerable<object[]> PathsIn(JsonNode node, params object[] path) => node switch
    {
        JsonObject members => members.SelectMany(member => PathsIn(member.Value!, [.. path, member.Key]).Prepend([.. path, member.Key])),
        JsonArray { Count: > 0 } elements => PathsIn(elements[0]!, [.. path, 0]),
        _ => [],
    };

    private static (JsonObject Parent, string Key) Find(JsonNode node, object[] path)
    {
        foreach (var step in path[..^1])
            node = step is int index ? node[index]! : node[(string)step]!;
        return ((JsonObject)node, (string)path[^1]);
    }
}
