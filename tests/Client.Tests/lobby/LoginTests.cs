/*
 * Logs players in at the backend of a TestWorld and checks what the client makes of the answer.
 * Some tests go the whole way with a joined game or a FilledStore. Others take the raw JSON from
 * Answer, change or time it, and hand it through Read to the client's own response handler. That
 * handler belongs to the shared RummyCommManager.Instance, so a world must exist and a game must
 * have joined before Read is called.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using cardGames.comm;
using common;
using common.google;
using common.utils;
using Gallery.player;
using LocalServer;
using rummy.comm;
using rummy.models;

namespace Client.Tests;

public sealed class LoginTests(ITestOutputHelper output)
{
    private static string Answer(TestWorld world) => world.Backend.Get<Accounts>().LogIn(SamplePlayer.Device).ToJsonString();

    /// <returns>None when the player stays out.</returns>
    private static LoginResult? Read(JsonNode? answer)
    {
        // The result comes back through the completion callback, so this relies on the callback
        // running before Arrive returns. If it doesn't run, null stays and means that the login
        // didn't go through.
        LoginResult? read = null;
        Arrive(RummyCommManager.Instance, true, answer, (_, result) => read = result, null);
        return read;
    }

    /// <summary>
    /// The runtime binds this to the manager's method of that name, taking the first parameter as
    /// the instance. Name and parameter types must match the method exactly, or the call throws
    /// MissingMethodException.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "onLoginResponse")]
    private static extern void Arrive(RummyCommManager manager, bool success, JsonNode? answer, LoginCompleted completed, Action? maintenance);

    /// <summary>
    /// Puts the whole state into one line, so that a single string comparison covers it and a
    /// failure shows all numbers at once. Vouchers and stages are summed over their groups and
    /// quests. The order must match the text of Offers.
    /// </summary>
    private static string Describe(FilledStore game)
    {
        var store = game.Store;
        var user = (RummyUser)store.GetUser()!;
        var tables = store.Worlds!.OfType<RummyWorld>().SelectMany(world => world.GetSingleMatches()).ToList();
        return $"{user.Account_Status} level {user.GetLevel()}, {user.GetTotalGamesPlayed()} games, {store.Worlds!.Count} worlds, {tables.Count} tables "
            + $"of {tables.DistinctBy(table => table.GameType).Count()} games, {store.DailyMissionChallenges.Count} challenges, {store.ContestsLists.AllContests.Count} contests, "
            + $"{game.Prizes.Count} prize, {store.Vouchers.Sum(group => group.Count)} vouchers, {store.GetCashier()!.Cashier_packages.Count} packages, "
            + $"{store.GetQuestsList()!.Quests.Sum(quest => quest.Stages.Count)} stages, {game.Album.sets.Count} sets, {store.GetPiggy()!.CoinsBalance} saved";
    }

    [Fact]
    public void TheServerFillsTheStoreAndASecondLoginDoublesNothing()
    {
        const string Offers = "7 worlds, 85 tables of 1 games, 5 challenges, 6 contests, 1 prize, 4 vouchers, 6 packages, 5 stages, 12 sets, 85500 saved";
        using var world = new TestWorld();
        var game = new FilledStore(world.Join());
        int? messages = null;
        // The second round logs the same device in again. Equal numbers then prove that the lists
        // were replaced and not added to.
        for (var logins = 0; logins < 2; logins++)
        {
            game.LogIn(SamplePlayer.Device);
            // In the first round messages takes the present count, so the check asks just for one
            // message or more. In the second round that count is the upper limit, and a doubled
            // message fails.
            Assert.InRange(game.Messages.Zones.Count, 1, (messages ??= game.Messages.Zones.Count));
            Assert.Equal("Active level 20, 542 games, " + Offers, Describe(game));
            // A pay line covers a span of ranks, so its percentage counts once for each rank:
            // ranks 2 to 3 at 15 percent add 30. Each column must give out exactly 100.
            Assert.All(game.Store.ContestsLists.OngoingContests[0].Contest_Paytable!.PayColumns, column =>
                Assert.Equal(100, column.PayLines.Sum(line => line.PrizePercentage * (line.MaxRank - line.MinRank + 1))));
        }
        // The store still holds the first player's data here, so prizes, stages and savings have
        // to be cleared by the login and not just left alone.
        game.LogIn("newcomer");
        var offers = Offers.Replace("1 prize, 4 vouchers", "0 prize, 3 vouchers").Replace("5 stages", "0 stages").Replace("85500", "0");
        Assert.Equal("Active level 1, 0 games, " + offers, Describe(game));
    }

    [Fact]
    public void TheTokenIsNeitherLoggedNorKeptWithTheAccount()
    {
        using var world = new TestWorld();
        var game = world.Join(SamplePlayer.Device);
        GoogleController.Instance.SignIn();
        game.Press("Anouk Verhoef");
        // Signing in takes some frames, and the login must not start before it is done.
        world.RunUntil(() => GoogleController.Instance.SignedIn);
        game.LogIn();
        var kept = game.Host.Preferences.GetText("GoogleUserData");
        Assert.Equal(("Anouk", false), (JsonNode.Parse(kept).Member("avr").Text("n"), game.Host.Preferences.Has("AppleUserData")));
        // Joining the stored text and the log lets one check cover both places.
        Assert.DoesNotContain(RummyModelManager.Instance.LoginToken!, kept + LoggerController.Instance.GetListLog());
    }

    [Fact]
    public void NoMissingPartKeepsThePlayerOut()
    {
        using var world = new TestWorld();
        var game = world.Join();
        var whole = JsonNode.Parse(Answer(world))!;
        // One room with one table on each page is enough: the others are alike.
        whole["lby"]!["rms"] = new JsonArray(whole["lby"]!["rms"]![0]!.DeepClone());
        foreach (var page in whole["lby"]!["rms"]![0]!["tbs"]!.AsArray())
            page!["tes"] = new JsonArray(page["tes"]![0]!.DeepClone());
        // The player node and its lTn and uId are left out, as the test doesn't ask for a login
        // without them. The parts at all other paths must be dispensable, once absent and once
        // null.
        foreach (var path in PathsIn(whole).Where(path => path is not (["plr"] or ["plr", "lTn" or "uId"])).ToList())
        {
            foreach (var isNull in new[] { false, true })
            {
                var answer = whole.DeepClone();
                var (parent, key) = Find(answer, path);
                if (isNull)
                    parent[key] = null;
                else
                    parent.Remove(key);
                // Read gives null when the player stays out. With the assertion inside, that case
                // and an exception both end up in error, and the message below can name the path.
                var error = Record.Exception(() => Assert.NotNull(Read(answer)));
                Assert.True(error == null, $"Without {string.Join('.', path)} the login fails: {error}");
            }
        }
        game.Host.TakeErrors();
    }

    /// <summary>The first reading also compiles the parsers, when this test runs alone.</summary>
    [Fact]
    public void AnAnswerIsReadWithoutALongPause()
    {
        using var world = new TestWorld();
        var game = world.Join();
        var answer = Answer(world);
        var times = Enumerable.Range(0, 10).Select(_ =>
        {
            // Parsing the text is timed along with reading it.
            var watch = Stopwatch.StartNew();
            Read(JsonNode.Parse(answer));
            return watch.Elapsed.TotalMilliseconds;
        }).ToList();
        // Nine times are left after the first, so the element at index 4 of the sorted ones is
        // their median.
        output.WriteLine($"{answer.Length / 1024} KB: {times[0]:0.0} ms the first time, then {times.Skip(1).Order().ElementAt(4):0.0} ms");
        // The fastest of the ten runs is judged, so that a busy machine doesn't fail the test.
        Assert.InRange(times.Min(), 0, 100);
    }

    /// <summary>
    /// Gives each member's path before the paths inside it, and enters an array through its first
    /// element alone. For {"a":[{"b":1}]} it yields a and a.0.b, but not a.0, so the last step is a
    /// member name. A null member ends in the default case and still has its own path.
    /// </summary>
    private static IEnumerable<object[]> PathsIn(JsonNode node, params object[] path) => node switch
    {
        JsonObject members => members.SelectMany(member => PathsIn(member.Value!, [.. path, member.Key]).Prepend([.. path, member.Key])),
        JsonArray { Count: > 0 } elements => PathsIn(elements[0]!, [.. path, 0]),
        _ => [],
    };

    /// <summary>
    /// Stops one step before the end, because the caller needs the parent to remove the member or
    /// set it to null. The casts hold for paths from PathsIn, which end with a name inside an
    /// object.
    /// </summary>
    private static (JsonObject Parent, string Key) Find(JsonNode node, object[] path)
    {
        foreach (var step in path[..^1])
            node = step is int index ? node[index]! : node[(string)step]!;
        return ((JsonObject)node, (string)path[^1]);
    }
}
