/*
 * Checks what the local server guarantees: a command changes memory and files as a whole or not at
 * all, state outlasts a restart, damaged files are reported by name, and a folder has one server
 * at a time. Many tests start a BareServer, often with the test feature Tips, log players in, send
 * commands and then compare coins, the shared counter and the logged errors. Where files are
 * damaged or blocked by hand, this happens just before the restart or command that has to cope
 * with it. The last tests start Server or SharedServer directly on a temporary folder, to reach
 * the lock, the ports and the takeover.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json.Nodes;
using Engine;
using LocalServer;
using Microsoft.Extensions.Time.Testing;

namespace Client.Tests;

/// <summary>What the server promises to every feature.</summary>
public sealed class FeatureTests
{
    /// <summary>
    /// Ids go out in the order of first login, beginning with 1001, so Ann has to log in before Bob
    /// for these two constants to fit.
    /// </summary>
    private const int Ann = 1001;
    private const int Bob = 1002;
    /// <summary>
    /// The coins a new player begins with. The expected balances below are worked out from it.
    /// </summary>
    private const long Start = 25_000;

    /// <summary>Passes coins to Bob and counts that for the whole server, and only then decides how it ends.</summary>
    private sealed class Tips : Feature
    {
        private sealed class State
        {
            public int Count;
        }

        /// <summary>
        /// Goes through Backend.Run because the tests read this from outside any command or visit.
        /// </summary>
        public int Count => Backend.Run(() => Shared<State>().Count);
        /// <summary>
        /// A plain list outside the shared state, so it keeps even the times of ticks whose changes
        /// are undone.
        /// </summary>
        public List<DateTimeOffset> Ticks { get; } = [];
        public bool FailsAtTick { get; set; }

        public override void Map(Commands commands) => commands.Signed("tip", Tip);

        public override void DefaultSettings(Brand brand, JsonObject settings) => settings["Game"] = brand.Game();

        public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData)
        {
            // Visits the same player again while the visit that ended the match is still open, so
            // nested visits have to add up. A buy-in of 250 gives 500 coins here. When levelUp is
            // null, "level" becomes null too.
            var levelUp = Backend.Visit(visit.Player.Id, again => again.Give(new() { Coins = 2 * match.BuyIn, Experience = 320 }));
            endData["level"] = levelUp?.Level;
        }

        public override void Tick(DateTimeOffset now)
        {
            Ticks.Add(now);
            if (!FailsAtTick)
                return;
            // The counter goes up just before the exception, so a failed tick that was not undone
            // would show in Count.
            Shared<State>().Count++;
            throw new InvalidOperationException("a broken tick");
        }

        private JsonObject Tip(Visit visit, Request request)
        {
            // Paying comes first: a player with too few coins is turned away before Bob or the
            // counter is touched.
            if (!visit.TryPay(request.Long("coins")))
                return Answers.Failure(Answers.NotAllowed);
            Backend.Visit(Bob, bob => bob.Give(new() { Coins = request.Long("coins") }));
            Shared<State>().Count++;
            // At this point Ann has paid, Bob has received and the counter has gone up. "refuse"
            // and "throw" therefore only leave no trace if the server takes back all three
            // changes.
            return request.Text("end") switch
            {
                "refuse" => Answers.NothingToClaim(),
                "throw" => throw new InvalidOperationException("a broken tip"),
                _ => Answers.Success(),
            };
        }
    }

    /// <summary>
    /// xUnit creates the test class anew for every test case, so no counts carry over. Within a
    /// test the same instance serves the server before and after Restart.
    /// </summary>
    private readonly Tips tips = new();

    [Fact]
    public async Task WhatIsRefusedOrFailsLeavesNothingAndWhatIsAnsweredOutlastsARestart()
    {
        await using var server = await BareServer.Start(tips);
        var token = server.LogIn("ann");
        server.LogIn("bob");
        (long, long, int) State() => (server.CoinsOf(Ann), server.CoinsOf(Bob), tips.Count);

        Assert.Equal("F", (await server.Command(token, "tip", """{"coins":100,"end":"refuse"}"""))["sts"]!.ToString());
        Assert.Contains("a broken tip", (await server.Command(token, "tip", """{"coins":100,"end":"throw"}""")).ToString());
        // Only the exception is logged, with its request; the refusal before it is an ordinary
        // answer. Take also empties the log, which later checks in this class rely on.
        Assert.Contains("POST /api/tip", Assert.Single(server.Backend.Errors.Take()));
        Assert.Equal((Start, Start, 0), State());

        // The leading slashes make three different keys for the same command, as one JSON object
        // can't hold "tip" three times. The tips of 1 and 300 count and the refused 20 doesn't, so
        // Bob's file must show 25,000 + 301.
        const string Batch = """{"mRs":{"tip":{"coins":1},"/tip":{"coins":20,"end":"refuse"},"//tip":{"coins":300}}}""";
        var answers = (await server.Command(token, "multirequests/getMultiRequests", Batch))["res"]!.AsArray();
        Assert.Equal(["S", "F", "S"], answers.Select(answer => answer!["tip"]!["sts"]!.ToString()));
        Assert.Contains("25301", File.ReadAllText(server.StateFile("player-1002")));
        // The token must not stand readable in the accounts file, yet the server has to accept it
        // again after the restart below.
        Assert.DoesNotContain(token, File.ReadAllText(server.StateFile("accounts")));

        // A crash in the middle of a write leaves half a file beside the whole one.
        File.WriteAllText(server.StateFile("player-1001") + ".new", "{");
        await server.Restart();
        await server.Command(token, "tip", """{"coins":4000}""");
        // 1 + 300 from the batch and 4000 after the restart make 4301, in three counted tips. The
        // half-written file has changed nothing.
        Assert.Equal((Start - 4301, Start + 4301, 3), State());
    }

    /// <summary>Else its player would wait for ever for a login that can't come.</summary>
    [Fact]
    public async Task ADamagedFileKeepsTheServerFromStartingAndIsNamed()
    {
        await using var server = await BareServer.Start();
        server.LogIn("ann");
        // An empty file counts as damaged, not as a new player. Restart has to fail with the path
        // at the start of the message.
        File.WriteAllText(server.StateFile("player-1001"), "");
        var error = await Assert.ThrowsAsync<InvalidDataException>(server.Restart);
        Assert.StartsWith(server.StateFile("player-1001") + " is damaged", error.Message);
    }

    /// <summary>
    /// The mistakes are a missing comma, a key given twice, a key given twice inside the section of
    /// a brand, and valid JSON that is not an object.
    /// </summary>
    [Theory]
    [InlineData("""{"Greeting":"bye" "Speed":2}""")]
    [InlineData("""{"Greeting":"bye","Greeting":"hello again"}""")]
    [InlineData("""{"kavrels":{"Greeting":"bye","Greeting":"hello again"}}""")]
    [InlineData("""["Greeting"]""")]
    public async Task ATypingErrorInTheSettingsIsReportedOnceAndTheLastWholeOnesStayInForce(string mistake)
    {
        await using var server = await BareServer.Start();
        server.LogIn("ann");
        File.WriteAllText(server.StateFile("settings"), """{"Greeting":"hello"}""");
        // The server has to meet the good file before it is overwritten, or "hello" would never
        // have been in force.
        server.LogIn("ann");
        File.WriteAllText(server.StateFile("settings"), mistake);
        // This login and the request after it both come upon the broken file, but only one error
        // may be logged.
        server.LogIn("ann");
        Assert.Contains("\"Greeting\":\"hello\"", await server.Send("GET", Settings.PathFor("kavrels")));
        Assert.Contains(server.StateFile("settings") + " is damaged", Assert.Single(server.Backend.Errors.Take()));
        // Some editors begin a file with a mark of its encoding.
        File.WriteAllText(server.StateFile("settings"), """{"Greeting":"bye"}""", Encoding.UTF8);
        Assert.Contains("\"Greeting\":\"bye\"", await server.Send("GET", Settings.PathFor("kavrels")));

        // What counts as a mistake is the same at the start.
        await server.Restart();
        // The restart before this has shown that the good file is accepted. With the mistake in
        // place, a start fails where a running server would carry on with its last good settings.
        File.WriteAllText(server.StateFile("settings"), mistake);
        Assert.StartsWith(server.StateFile("settings") + " is damaged", (await Assert.ThrowsAsync<InvalidDataException>(server.Restart)).Message);
    }

    [Fact]
    public async Task AChangeOfSeveralFilesCountsForAllOfThemOrForNone()
    {
        await using var server = await BareServer.Start(tips);
        var token = server.LogIn("ann");
        server.LogIn("bob");
        // Returns both balances, the counter and the number of errors logged since the previous
        // call, because Take empties the log. A tip changes three files: one for each player and
        // one for the feature.
        async Task<(long, long, int, int)> Tip()
        {
            await server.Command(token, "tip", """{"coins":1000}""");
            return (server.CoinsOf(Ann), server.CoinsOf(Bob), tips.Count, server.Backend.Errors.Take().Count);
        }

        var folder = Path.GetDirectoryName(server.StateFile("tips"))!;

        // One of the three files can't be written.
        var obstacle = Directory.CreateDirectory(server.StateFile("tips") + ".new");
        Assert.Equal((Start, Start, 0, 1), await Tip());
        Assert.Empty(Directory.GetFiles(folder, "*.new"));
        obstacle.Delete();

        // All are written, but one can't take its place. The change counts, and the next one fails until that is done.
        obstacle = Directory.CreateDirectory(server.StateFile("tips"));
        Assert.Equal((Start - 1000, Start + 1000, 1, 0), await Tip());
        Assert.Equal((Start - 1000, Start + 1000, 1, 1), await Tip());
        obstacle.Delete();
        // The restart has to complete the move that was held up. The next tip then brings the
        // total to 2000: the first counts, the one that failed doesn't.
        await server.Restart();
        Assert.Equal((Start - 2000, Start + 2000, 2, 0), await Tip());

        // A power cut has emptied the new file of a change that was under way.
        File.WriteAllText(server.StateFile("player-1001") + ".new", "");
        // The list names two files as changing, but the new file of the first is empty. The start
        // has to drop that unfinished change and keep the 2000 already passed on, so the next tip
        // leads to 3000.
        File.WriteAllText(Path.Combine(folder, "changes.list"), """{"player-1001":900,"player-1002":null}""");
        await server.Restart();
        Assert.Equal((Start - 3000, Start + 3000, 3, 0), await Tip());
    }

    [Fact]
    public async Task CommandsAtTheSameTimeNeverSpendACoinTwice()
    {
        await using var server = await BareServer.Start(tips);
        var token = server.LogIn("ann");
        server.LogIn("bob");
        // All 40 commands together ask for 40,000 coins, but Ann has 25,000. Exactly 25 may
        // succeed; a lost update would show in a balance or in the counter.
        await Task.WhenAll(Enumerable.Range(0, 40).Select(_ => server.Command(token, "tip", """{"coins":1000}""")));
        Assert.Equal((0, 2 * Start, 25), (server.CoinsOf(Ann), server.CoinsOf(Bob), tips.Count));
        // A player's coins can't be read outside a visit or Run, where another command might be
        // changing them.
        Assert.Throws<InvalidOperationException>(() => server.Backend.FindPlayer(Ann)!.Coins);
    }

    [Fact]
    public async Task ReadingWritesNothingAndADeletedPlayerLeavesNoFile()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        var folder = Path.GetDirectoryName(server.StateFile("accounts"))!;
        // The running server keeps its state in memory, so the folder can go. Whatever appears
        // there afterwards has been written by the commands that follow.
        Directory.Delete(folder, recursive: true);
        await server.Command(token, "clientcache/getAll");
        await server.Command(token, "getChallenges");
        await server.Send("GET", Settings.PathFor("kavrels"));
        Assert.False(Directory.Exists(folder));
        await server.Command(token, "claimBonus", """{"bTe":1}""");
        // Only the changed player is written, not the accounts. Deleting the player then changes
        // the accounts and removes the player's file.
        Assert.Equal([server.StateFile("player-1001")], Directory.GetFiles(folder));
        await server.Command(token, "revokeUser");
        Assert.Equal([server.StateFile("accounts")], Directory.GetFiles(folder));
        Assert.Null(server.Backend.FindPlayer(Ann));
    }

    [Fact]
    public async Task AMatchAndARewardShowInTheNextLoginAndVouchersExpire()
    {
        await using var server = await BareServer.Start(tips);
        server.LogIn("ann");
        // Ends the match inside a visit, which also runs AfterMatch of Tips. Its 320 experience
        // must carry Ann to level 3.
        var endData = server.Backend.Visit(Ann, visit => visit.EndMatch(new(MatchOutcome.Won, "C", BuyIn: 250)));
        Assert.Equal(3, (int)endData["level"]!);
        var reward = new Reward { Gems = 7, Items = [12], Packs = [new(Count: 2, Rarity: 5)], Vouchers = [new(Count: 2, BuyIn: 900, TimeSpan.FromDays(4))] };
        server.Backend.Visit(Ann, visit => visit.Give(reward));
        await server.Restart();
        server.Clock.Advance(TimeSpan.FromDays(3));

        var login = server.Backend.Get<Accounts>().LogIn("ann");
        var player = login["plr"]!;
        // The coins are 25,000, plus twice the buy-in of 250, plus the bonuses for reaching levels
        // 2 and 3. Of the experience, 20 is left over after those two levels.
        Assert.Equal($"{Start + 500 + Levels.Bonus(2) + Levels.Bonus(3)} 3 20 27", $"{player["cBe"]} {player["lel"]} {player["xp"]} {player["dIa"]}");
        Assert.Equal([0, 1, 0], player["gSs"]!.AsArray().Select(game => (int)game!["nGs"]!));
        Assert.Equal("""["12"]""", login["iny"]!.ToJsonString());
        // The vouchers of the reward last four days and three have passed, which leaves 86,400
        // seconds. The entry with 250 does not come from this reward.
        Assert.Equal(["3 of 250 for 0", "2 of 900 for 86400"], login["vLt"]!.AsArray().Select(entry => $"{entry!["quy"]} of {entry["vae"]} for {entry["tLt"]}"));
        var album = await server.Command(player["lTn"]!.ToString(), "collectibles/getAlbumData");
        Assert.Equal(2, album["cPDa"]!.AsArray().Count(pack => (int)pack!["mRy"]! == 5));
    }

    [Fact]
    public async Task AJumpOfTheClockIsOneTickAndTicksGoOnAfterAFailure()
    {
        await using var server = await BareServer.Start(tips);
        server.Clock.Advance(TimeSpan.FromDays(30));
        Assert.Equal([server.Clock.GetUtcNow()], tips.Ticks);
        tips.FailsAtTick = true;
        // 20 steps of 0.05 s are one second, which brings ten ticks on top of the one from the
        // jump. All ten fail, yet the counter stays at 0 and the same error is logged once.
        for (var step = 0; step < 20; step++)
            server.Clock.Advance(TimeSpan.FromSeconds(.05));
        Assert.Equal((11, 0), (tips.Ticks.Count, tips.Count));
        Assert.Contains("a broken tick", Assert.Single(server.Backend.Errors.Take()));
    }

    [Fact]
    public async Task SettingsOfABrandGoBeforeThoseOfAllAndThoseBeforeTheDefaults()
    {
        await using var server = await BareServer.Start(tips);
        var settings = server.Backend.Get<Settings>();
        // The first four characters of the answer stand before the JSON and have to be cut off
        // before parsing.
        async Task<string> Game(string brand) => JsonNode.Parse((await server.Send("GET", Settings.PathFor(brand)))[4..])!["Game"]!.ToString();
        Assert.Equal(("G", "T"), (await Game("kavrels"), await Game("tessora")));
        settings.Set("Game", "own", Brand.Brisko);
        settings.Set("Game", "all");
        // Kavrels has no value of its own, so the one for all replaces its default "G". Brisko
        // keeps "own" although the value for all was set later.
        Assert.Equal(("all", "own"), (await Game("kavrels"), await Game("brisko")));
        // A brand must not be sent the section of another brand.
        Assert.False(settings.Of(Brand.Kavrels).ContainsKey("brisko"));
    }

    [Fact]
    public async Task AServerStartsAlsoWhereItCannotWriteItsAddress()
    {
        using var folder = new TemporaryFolder();
        // A folder in the place of the new file makes writing the address fail. That may cost one
        // logged error, but not the start.
        Directory.CreateDirectory(Path.Combine(folder.Path, "server.json.new"));
        await using var server = await Server.Start(new(folder.Path));
        Assert.Contains("server.json", Assert.Single(server.Backend.Errors.Take()));
        Assert.NotNull(server.Backend.Get<Accounts>().LogIn("ann")["plr"]);
    }

    [Fact]
    public async Task WhereNoServerCanWorkTheReasonComesAtOnce()
    {
        using var folder = new TemporaryFolder();
        // A file that is there and can't be opened, as on a disk without the right to write.
        using var obstacle = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        obstacle.Bind(new UnixDomainSocketEndPoint(Path.Combine(folder.Path, "server.lock")));
        // Nobody advances this clock, so a wait on it before giving up would never end.
        var clock = new FakeTimeProvider();
        var error = await Assert.ThrowsAnyAsync<IOException>(() => SharedServer.StartOrJoin(new(folder.Path) { Time = clock }));
        Assert.Contains("server.lock", error.Message);
        // ThrowsAnyAsync accepts derived exceptions too. This rules out that the unusable lock is
        // taken for a server already at work in the folder.
        Assert.IsNotType<FolderInUseException>(error);
    }

    [Fact]
    public async Task ASecondProgramJoinsTheServerOfAFolderAndTakesItOver()
    {
        using var folder = new TemporaryFolder();
        using var http = new HttpClient();
        var options = new ServerOptions(folder.Path);
        var first = await SharedServer.StartOrJoin(options);
        await using var second = await SharedServer.StartOrJoin(options);
        Assert.Equal(first.Place, second.Place);
        await Assert.ThrowsAsync<FolderInUseException>(() => Server.Start(options));
        async Task<int> LogIn(string device)
        {
            using var answer = await http.PostAsync(second.Place.Address + "/api/login", new StringContent($$"""{"dId":"{{device}}"}"""));
            return (int)JsonNode.Parse(await answer.Content.ReadAsStringAsync())!["login"]!["plr"]!["uId"]!;
        }
        Assert.Equal(Ann, await LogIn("ann"));
        await first.DisposeAsync();
        await second.Owning.WaitAsync(TimeSpan.FromSeconds(60));
        // Bob asks first and still gets 1002, because the second program has taken over the
        // accounts with Ann in them. With the accounts lost he would get 1001.
        Assert.Equal((Bob, Ann), (await LogIn("bob"), await LogIn("ann")));
    }

    /// <summary>A program that stood still while the server ended and started again looks for it on the old ports.</summary>
    [Fact]
    public async Task AServerStartsAgainOnItsOldPortsUnlessTheyAreTaken()
    {
        using var folder = new TemporaryFolder();
        var options = new ServerOptions(folder.Path);
        var first = await SharedServer.StartOrJoin(options);
        var place = first.Place;
        // Keeps a client connection to the old game port open while the server ends, which must
        // not stop the next one from listening there.
        using var standing = new TcpClient("127.0.0.1", place.GamePort);
        await first.DisposeAsync();
        await using (var second = await SharedServer.StartOrJoin(options))
            Assert.Equal(place, second.Place);

        // The second server is already disposed, so the port is free to be taken. The third has to
        // move to another one instead of failing.
        using var foreign = new TcpListener(IPAddress.Loopback, place.GamePort);
        foreign.Start();
        await using (var third = await SharedServer.StartOrJoin(options))
            Assert.NotEqual(place.GamePort, third.Place.GamePort);

        // As a power cut can leave it.
        await File.WriteAllTextAsync(Path.Combine(folder.Path, "latest-server.json"), "");
        // There is nothing to compare: the test passes if the empty file doesn't make the start
        // throw.
        await using var fourth = await SharedServer.StartOrJoin(options);
    }
}
