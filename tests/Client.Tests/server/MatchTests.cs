using System.Text.Json.Nodes;
using cardGames.comm;
using LocalServer;
using rummy.comm;

namespace Client.Tests;

/// <summary>What lies around the rounds on the server: seats, stakes, ends, rematches and the way back, seen on the wire.</summary>
public sealed class MatchTests : IDisposable
{
    private const long Start = 25_000;

    /// <summary>Wins the deal "knock" by 36 points.</summary>
    private const string Knock = "{2} {6,2S},{4,AC2C3C},{4,7D7H7S},{4,9H0HJH},{3,KD}";

    /// <summary>Wins the deal "gin" by 77 points.</summary>
    private const string Gin = "{2} {6},{4,AC2C3C},{4,7D7H7S7C},{4,9H0HJH},{3,KD}";

    private readonly TestWorld world = new();
    private readonly WirePlayer ann;

    public MatchTests()
    {
        ann = NewPlayer("ann");
        Tables.OpponentChats = false;
        Tables.OpponentsRematchAnswer = RematchAnswer.Never;
    }

    private Tables Tables => world.Backend.Get<Tables>();

    private Matchmaking Matchmaking => world.Backend.Get<Matchmaking>();

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("contract-51", "", 9102)]
    [InlineData("passes", "{0} wait", 9006)]
    public void AJokerThatTheServerDrawsForThePlayerStaysInHisHand(string deal, string steps, int tableId)
    {
        world.Backend.Get<Tables>().Prepare(PreparedDeal.Named(deal) with { Deck = "*J" });
        ann.SitDown(TestTables.All.Single(table => table.Id == tableId));
        ann.Do(steps);

        Assert.Equal("1 3", $"{ann.Await("C4").Inner(2).Inner(0).Text(0)} {ann.Await("C4").Inner(2).Inner(0).Text(0)}");

        Assert.Contains("*J", ann.View.Hand);
    }

    [Fact]
    public void ConnectAnswersFollowTheRealStateAndOnlyAGameCosts()
    {
        const int OpensAtLevelTen = 311;
        Matchmaking.OpponentAfterSeconds = -1;
        Assert.Equal("C1{1}", Ask(7));
        Assert.Equal("C1{1}", Ask(OpensAtLevelTen));
        ann.Coins = 60;
        Assert.Equal("C1{4,40}", Ask(9001));
        ann.Coins = 100;
        Assert.Equal("C1{0}", Ask(9001));
        world.Step(60);
        Assert.Equal("C1{3}", Ask(9001));
        ann.Cut();
        Matchmaking.OpponentAfterSeconds = 0;
        world.Step(1);
        Assert.Equal(100, ann.Coins);

        ann.Connect();
        ann.AskFor(9001);

        var computer = ann.Await("C2").Inner(1).Inner(0);
        // The client has proposed level 17, for a player of level 9.
        Assert.StartsWith("""{1,Mira,,("n":"Mira"~"me":1),11,LU,W,4,1000,""", computer.ToString());
        Assert.NotNull(world.Server.Hosted.Read(computer.Text(9).Trim('"')));
        Assert.Equal($"cBe=0 tId={ann.GameId}", Values(ann.Await("C3").Json(8), "cBe tId"));
        Assert.Equal($"C1{{2,9001,{ann.GameId}}}", Ask(9002));
        Assert.Equal(0, ann.Coins);

        string Ask(int tableId)
        {
            ann.AskFor(tableId);
            return Assert.Single(ann.Take()).ToString();
        }
    }

    [Fact]
    public void AComputerOpponentWhoIsMetAgainHasKeptHisFaceAndRisenByALevel()
    {
        Assert.Equal("""("n":"Mira"~"me":1) 11""", Meet(face: 1));
        // The client proposes level 17, as before, which is no longer too high.
        world.Backend.Visit(ann.Id, visit => visit.Player.Level = 15);
        Assert.Equal("""("n":"Mira"~"me":1) 12""", Meet(face: 2));

        string Meet(int face)
        {
            ann.AskFor(TestTables.Regular.Id, face);
            var computer = ann.Await("C2").Inner(1).Inner(0);
            ann.Await("C3");
            ann.Quit();
            ann.Await("C7");
            return $"{computer.Text(3)} {computer.Text(4)}";
        }
    }

    [Theory]
    [InlineData(9012, "gin", Gin, Start, "cGs=200 xPt=150", 100)]
    [InlineData(9012, "opponent-gin", "", Start, "cGs=0 xPt=100", -100)]
    [InlineData(9014, "gin", Gin, Start, "cGs=400 pSTLs=0", 300)]
    [InlineData(9014, "opponent-gin", "", Start, "pSTLs=300 pSMRe=0", -300)]
    [InlineData(9014, "opponent-gin", "", 150, "pSTLs=150 pSMRe=1", -150)]
    [InlineData(9015, "gin", Gin, Start, "cGs=354 c4PPt=154 mRe=0", 254)]
    [InlineData(9015, "opponent-gin", "", Start, "cGs=0 c4PPt=-154 mRe=0", -254)]
    [InlineData(9015, "opponent-gin", "", 130, "c4PPt=-30 mRe=1", -130)]
    public void TheLastRoundPaysByTheTablesRules(int tableId, string deal, string moves, long coins, string data, long gain)
    {
        ann.Coins = coins;
        ann.Begin(deal, moves, Table(tableId));

        var end = ann.Await("C5");

        Assert.Equal(gain > 0 ? "1 N {0,77}" : "1 W {77,0}", $"{end.Text(5)} {end.Text(9)} {end.Inner(10)}");
        Assert.Equal($"{data} cBe={coins + gain}", Values(end.Json(8), data + " cBe"));
        Assert.Equal(coins + gain, ann.Coins);
        Assert.Equal(SampleLesson.Last + 1, (int)ann.LogIn()["plr"]!["gSs"]![0]!["nGs"]!);
    }

    [Fact]
    public void ANewcomersFirstMatchBringsOneLevelAndItsBonus()
    {
        var bob = new WirePlayer(world, "bob");
        bob.Begin("gin", Gin, Rooms.Tables.First(table => table is { BuyIn: 500, Rounds: 1 }));

        var data = bob.Await("C5").Json(8)!;

        Assert.Equal("lel=2 xTd=200", Values(data["lUp"], "lel xTd"));
        Assert.Equal(199, (int)data["xp"]!);
        Assert.Equal(Start - 500 + (long)data["cGs"]! + (long)data["lUp"]!["bAd"]!["cGs"]!, (long)data["cBe"]!);
    }

    [Fact]
    public void AMatchOverRoundsGoesOnWhileTheScoresAreEqual()
    {
        Tables.SecondsBetweenRounds = 1;
        ann.Begin("short-deck", "{0} wait {8}", TestTables.ThreeRounds);
        Tables.Prepare("opponent-knock", "knock", "opponent-undercut");
        ann.Await("C3");
        ann.Await("C3");
        Array.ForEach(Knock.Split(' '), ann.Play);

        Assert.Equal(["0", "1"], [ann.Await("C5").Text(5), ann.Await("C5").Text(5)]);
        Assert.Equal((4, 67, 36), (ann.View.Round, ann.View.Score, ann.View.OpponentScore));
    }

    [Theory]
    [InlineData(9001, false, Start, 0, 100)]
    [InlineData(9014, false, Start, 200, 200)]
    [InlineData(9014, false, 110, 110, 110)]
    [InlineData(9014, true, Start, 300, 300)]
    [InlineData(9014, true, 110, 110, 110)]
    [InlineData(9015, true, Start, 50, 150)]
    [InlineData(9015, true, 110, 10, 110)]
    public void AQuitCostsWhatThePlayerWasTold(int tableId, bool isBehind, long coins, int told, long cost)
    {
        const int Bought = 10_000;
        var table = Table(tableId);
        ann.Coins = coins;
        var data = ann.Begin("opponent-knock", "", table).Json(8)!;
        var penalty = data[table.Kavrels.Count > 0 ? "pSQPs" : "qPy"];
        if (isBehind)
            penalty = ann.Await("C5").Json(7)!["qPy"];

        ann.Coins += Bought;
        ann.Quit();
        ann.Quit();

        Assert.Equal(told, (int?)penalty ?? 0);
        Assert.Equal($"xPt=0 cBe={coins + Bought - cost}", Values(ann.Await("C7").Json(2), "xPt cBe"));
        Assert.Equal($"C7{{{ann.GameId},1}}", ann.Await("C7").ToString());
        Assert.Equal(coins + Bought - cost, ann.Coins);
    }

    [Theory]
    [InlineData(9001)]
    [InlineData(9014)]
    [InlineData(9015)]
    public void BetweenTwoPlayersNoCoinIsMadeOrLost(int tableId)
    {
        var bob = SitDownWithBob(tableId);
        bob.Coins = 20;
        var before = ann.Coins + bob.Coins + 200;

        bob.Quit();

        var end = ann.Await("C5");
        Assert.Equal(("A", ann.Coins), (end.Text(1), (long)end.Json(3)!["cBe"]!));
        Assert.Equal(before, ann.Coins + bob.Coins);
        Assert.Equal(tableId == 9001 ? 20 : 0, bob.Coins);
    }

    [Fact]
    public void TheTimeBankRunsOnlyAfterATurnsTimeAndItsEndLosesTheMatch()
    {
        ann.Begin("passes", "", TestTables.TimeBank);
        Assert.Equal($"CM{{{ann.GameId},N,60,60}}", ann.Await("CM", "C4").ToString());
        world.Step(19.5);
        ann.Play("{0}");
        Assert.Equal(40, ann.Await("CM").Int(2));
        var since = world.Now;

        var end = ann.Await("C5", "C4");

        Assert.Equal(("T", "N", Start - 100), (end.Text(1), end.Text(2), ann.Coins));
        Assert.InRange((world.Now - since).TotalSeconds, 40, 41);
    }

    [Theory]
    [InlineData("passes", "", "state=1 turn=N left=25 deck=31 pile=0S scores={0,0} top=NC passed=0 turns=0", 10)]
    [InlineData("refused-move", "{0} wait", "state=2 turn=N left=25 deck=31 pile=0S scores={0,0} top=8H passed=1 turns=2", 10)]
    [InlineData("pickup-discard", "wait", "state=2 turn=N left=25 deck=31 pile=0S scores={0,0} top=8H passed=0 turns=1", 10)]
    [InlineData("knock", "{2}", "state=2 turn=N left=25 deck=31 pile=NC scores={0,0} top=NC passed=0 turns=0", 11)]
    [InlineData("refused-move", "{0} wait {8}", "state=2 turn=W left=25 deck=30 pile=0S8H scores={0,0} top=NC passed=0 turns=3", 10)]
    [InlineData("knock", Knock, "state=3 turn=N left=13 deck=31 pile=KD scores={0,36} top=NC passed=0 turns=0", 10)]
    public void AfterARestartTheMatchIsWhereItWasLeft(string deal, string moves, string expected, int cards)
    {
        ann.Begin(deal, moves, TestTables.Regular);
        world.Step(4.5);
        ann.Cut();
        world.StartServer();
        world.Skip(TimeSpan.FromDays(2));
        Assert.Equal($"gMId={ann.GameId} gTId=9001", Values(ann.LogIn()["mGe"], "gMId gTId"));
        world.Step(100);

        var table = ann.Reconnect();

        Assert.Equal(expected, $"state={table.Text(7)} turn={table.Text(6)} left={table.Text(8)} deck={table.Text(11)} pile={table.Text(12)} "
            + $"scores={table.Inner(14)} top={table.Text(15)} passed={table.Text(21)} turns={table.Text(23)}");
        Assert.Equal((2 * cards, ann.View.Hand, Start - 100), (table.Text(3).Length, table.Text(3), ann.Coins));
        Assert.Equal(ann.GameId, table.Json(20)!["tId"]!.ToString());
        ann.Await("C4");
    }

    [Fact]
    public void AMatchThatCannotBeSavedRefusesMovesAndGoesOnOnceItCan()
    {
        ann.Begin("passes", "", TestTables.Regular);
        var reports = 0;
        world.Backend.Errors.Reported += _ => reports++;
        var obstacle = Path.Combine(world.Backend.Folder, "state", $"match-{ann.GameId}.json.new");

        Directory.CreateDirectory(obstacle);
        ann.Play("{0}");
        Assert.NotEqual(0, Assert.Single(ann.Take()).Int(1));
        world.Step(1);
        var table = ann.Reconnect();
        Assert.Equal((ann.GameId, "N"), (table.Text(1), table.Text(6)));
        Directory.Delete(obstacle);
        ann.Do("{0}");
        Directory.CreateDirectory(obstacle);
        world.Run(10);
        Assert.Empty(ann.Take());
        Directory.Delete(obstacle);
        world.Run(1.5);

        Assert.Equal("C4", Assert.Single(ann.Take()).Code);
        // Of the move, of the return, and of all the computer's tries together.
        Assert.Equal(3, reports);
        world.Backend.Errors.Take();
    }

    [Fact]
    public void WhoeverMeetsWhileNothingCanBeSavedGetsHisMatchLater()
    {
        var bob = NewPlayer("bob");
        var obstacle = Directory.CreateDirectory(Path.Combine(world.Backend.Folder, "state", "match-5001.json.new"));
        ann.AskFor(9001);
        bob.AskFor(9001);
        Assert.Equal(("C1{0}", "C1{0}"), (Assert.Single(ann.Take()).ToString(), Assert.Single(bob.Take()).ToString()));
        world.Run(5);
        obstacle.Delete();
        ann.Await("C3");
        bob.Await("C3");
        Assert.Equal((Start - 100, Start - 100), (ann.Coins, bob.Coins));
        world.Backend.Errors.Take();
    }

    [Fact]
    public void AClockThatIsSetBackHoldsUpNoMatch()
    {
        // The answers to his search wait behind a late message.
        world.Faults.Add(Fault.Delay("out:XX", seconds: 1));
        ann.Send("XX");
        ann.AskFor(TestTables.Regular.Id);
        world.SetClock(TimeSpan.FromHours(-2));
        ann.Await("C3");
        var before = ann.View.SecondsLeft;
        world.SetClock(TimeSpan.FromHours(-2));
        Assert.Equal(before, ann.View.SecondsLeft);
        world.Run(60);
        Assert.Contains(ann.Take(), message => message.Code == "C4");
    }

    [Fact]
    public void TheSecondLoginConfirmsARunningGameAndNoOther()
    {
        var game = world.Join("ann");
        ann.LogIn();
        ann.SitDown(TestTables.Regular);
        game.LogIn();
        var answers = new List<string>();

        foreach (var gameId in new[] { ann.GameId, "17" })
        {
            game.Do(() => ((RummyCommManagerJava)CommManagerJava.Instance).SendLoginRequest(gameId, (_, answer) => answers.Add($"{answer?["sTr"]}")));
            world.Run(1);
        }

        Assert.Equal(["true", "false"], answers);
    }

    [Fact]
    public void AMissedEndIsToldAgainForAWhileAndPaidOnce()
    {
        world.Faults.Add(Fault.Cut(Target.ToClient("C5"), times: 1));
        ann.Begin("gin", Gin, TestTables.SingleRound);
        Assert.DoesNotContain(ann.Take(), message => message.Code == "C5");

        Assert.Equal(4, ann.Reconnect().Int(7));
        Assert.Equal(Start + 100, (long)ann.Await("C5").Json(8)!["cBe"]!);
        Assert.Null(ann.LogIn()["mGe"]);
        world.Skip(TimeSpan.FromMinutes(10));
        Assert.Equal("C8{1}", ann.Reconnect().ToString());
        Assert.Equal(Start + 100, ann.Coins);
    }

    [Fact]
    public void ACutSeatIsPlayedForUntilBothAreGone()
    {
        var bob = SitDownWithBob(9001);

        ann.Cut();
        Assert.Equal($"C6{{{bob.GameId},N,2}}", bob.Await("C6").ToString());
        Assert.Equal("{{0}}", bob.Await("C4").Inner(2).ToString());
        ann.Reconnect();
        Assert.Equal($"C6{{{bob.GameId},N,0}}", bob.Await("C6").ToString());

        ann.Cut();
        bob.Cut();
        world.Step(100);
        Assert.Equal(MatchState.Pass, bob.View.State);
    }

    [Fact]
    public void OnlyTheSeatedConnectionMoves()
    {
        ann.Begin("passes", "", TestTables.Regular);
        var elsewhere = new WirePlayer(world, "ann");
        var stranger = NewPlayer("eve");

        stranger.Send($"C7{{{ann.GameId}}}");
        stranger.Send($"C8{{{ann.GameId},{ann.Id},guess}}");
        elsewhere.GameId = ann.GameId;
        elsewhere.Reconnect();
        ann.Play("{0}");

        Assert.Equal("E5", Assert.Single(stranger.Take()).Code);
        Assert.Equal("CF{0}", Assert.Single(ann.Take()).ToString());
        Assert.Equal((MatchState.Pass, true), (ann.View.State, ann.View.IsPlayersTurn));
    }

    [Theory]
    [InlineData(RematchAnswer.Yes, 200, "| N1 W1 C2 C3")]
    [InlineData(RematchAnswer.No, 200, "| N1 W0")]
    [InlineData(RematchAnswer.YesFirst, 200, "W1 | N1 C2 C3")]
    [InlineData(RematchAnswer.NoFirst, 200, "W0 | N1")]
    [InlineData(RematchAnswer.Never, 200, "| N1")]
    [InlineData(RematchAnswer.Gone, 200, "W1 | W0 N1")]
    [InlineData(RematchAnswer.YesFirst, 199, "W1 | N0")]
    public void ARematchNeedsTwoYesesAndTheBuyIn(RematchAnswer answer, long coins, string expected)
    {
        Tables.OpponentsRematchAnswer = answer;
        ann.Coins = coins;
        ann.Begin("opponent-gin", "", TestTables.SingleRound);
        ann.Await("C5");

        var before = Answers(ann);
        ann.AnswerRematch(true);

        Assert.Equal(expected, $"{before} | {Answers(ann)}".Trim());
        Assert.Equal(coins - (expected.EndsWith("C3") ? 200 : 100), ann.Coins);
    }

    [Fact]
    public void TwoPlayersChatAndPlayAgainUntilOneLeaves()
    {
        var bob = SitDownWithBob(9001);
        ann.Send($"CA{{{ann.GameId},{{free chat!!!,<b>}}}}");
        ann.Send($"CA{{{ann.GameId},{{T24}}}}");
        Assert.All([ann, bob], player => Assert.Equal($"CA{{{ann.GameId},N,{{T24}}}}", player.Await("CA").ToString()));
        ann.Quit();
        ann.AnswerRematch(true);
        bob.AnswerRematch(true);
        // It is the second match since the lessons: by this number the client decides whether to offer a rematch.
        Assert.All([ann, bob], player => Assert.Equal(SampleLesson.Last + 2, player.Await("C3").Int(9)));

        bob.Quit();
        bob.AnswerRematch(true);
        bob.Cut();
        ann.AnswerRematch(true);

        Assert.Equal("C5 W1 W0 N1", Answers(ann));
        Assert.Equal(2 * Start, ann.Coins + bob.Coins);
    }

    [Fact]
    public void WhoeverWasGoneWhenTheMatchEndedIsToldThatNobodyWaitsForHim()
    {
        var bob = SitDownWithBob(9001);
        bob.Cut();
        ann.Quit();
        ann.AnswerRematch(true);
        Assert.EndsWith("W0 N1", Answers(ann));

        bob.Reconnect();

        Assert.EndsWith("N0", Answers(bob));
        bob.AnswerRematch(true);
        Assert.DoesNotContain("C2", Answers(bob));
    }

    [Fact]
    public void ARematchShowsThePlayersAsTheyLookNow()
    {
        var bob = SitDownWithBob(9001);
        var game = world.Join("bob");
        game.LogIn();
        game.Do(() => RummyCommManager.Instance.SetPreferredDeck(Decks.Coloured));
        world.Step(1);
        bob.Quit();
        bob.AnswerRematch(true);
        ann.AnswerRematch(true);

        var players = ann.Await("C2").Inner(1);

        Assert.Equal([Decks.Classic, Decks.Coloured], new[] { ann, bob }.Select(player => Enumerable.Range(0, 2).Select(players.Inner).Single(entry => entry.Int(0) == player.Id).Text(8)));
    }

    [Fact]
    public void ALessonWaitsWhileTwoPeoplePlayOn()
    {
        const int FourthMatch = 4;
        var bob = NewPlayer("bob");
        var eve = new WirePlayer(world, "eve", brand: Brand.Brisko);
        world.Backend.Visit(eve.Id, visit => visit.Player.Of<Profiles.State>().Games["C"] = FourthMatch - 1);
        eve.AskFor(TestTables.Classic.Id);
        bob.AskFor(TestTables.Classic.Id);
        for (var rematches = 0; rematches < 3; rematches++)
        {
            Assert.Equal((FourthMatch, SampleLesson.Last + 1 + rematches), (eve.Await("C3").Int(9), bob.Await("C3").Int(9)));
            bob.Quit();
            bob.AnswerRematch(true);
            eve.AnswerRematch(true);
        }
        eve.Await("C3");
        eve.Quit();

        Assert.Equal(FourthMatch + 1, eve.SitDown(TestTables.Classic).Int(9));
        Assert.Equal("lesson-jokers", eve.View.Lesson);
    }

    [Fact]
    public void TheLessonOnJokersWaitsForATableThatCanHaveIt()
    {
        var eve = new WirePlayer(world, "eve", brand: Brand.Brisko);
        world.Backend.Visit(eve.Id, visit => visit.Player.Of<Profiles.State>().Games["C"] = 4);
        foreach (var _ in new[] { 1, 2 })
        {
            Assert.Equal((4, null), (eve.SitDown(TestTables.Rummy51).Int(9), eve.View.Lesson));
            eve.Quit();
        }
        Assert.Equal((5, "lesson-jokers"), (eve.SitDown(TestTables.Classic).Int(9), eve.View.Lesson));
        eve.Quit();
        Assert.Equal((6, null), (eve.SitDown(TestTables.Rummy51).Int(9), eve.View.Lesson));
    }

    [Theory]
    [InlineData("T2", "T3", 20, 1, 15)]
    [InlineData("T1", "T1", 3, 1, 1)]
    public void TheOpponentRepliesNowAndThenAndReturnsAGreetingOnce(string remark, string reply, int times, int fewest, int most)
    {
        Tables.OpponentChats = true;
        ann.SitDown(TestTables.Regular);
        for (var time = 0; time < times; time++)
        {
            ann.Send($"CA{{{ann.GameId},{{{remark}}}}}");
            world.Step(3);
            world.Step(.1);
        }
        Assert.InRange(ann.Take().Count(message => message.ToString().EndsWith($",W,{{{reply}}}}}")), fewest, most);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(4, true)]
    public void TheOpponentGreetsNobodyWhoReadsALesson(int match, bool greets)
    {
        Tables.OpponentChats = true;
        var eve = new WirePlayer(world, "eve", brand: Brand.Brisko);
        var greetings = 0;
        for (var time = 0; time < 12; time++)
        {
            world.Backend.Visit(eve.Id, visit => visit.Player.Of<Profiles.State>().Games["C"] = match - 1);
            eve.SitDown(TestTables.Classic);
            world.Step(10);
            world.Step(.1);
            greetings += eve.Take().Count(message => message.Code == "CA");
            eve.Quit();
        }
        Assert.Equal(greets, greetings > 0);
    }

    [Fact]
    public void TheOpponentThrowsSomeCardsAtOnceAndPondersOverOthers()
    {
        const double Tick = .1;
        const int FullHand = 2 * 10;
        Tables.OpponentHesitates = true;
        ann.SitDown(TestTables.Endless);
        List<double> thoughts = [0];
        while (thoughts.Count < 60)
        {
            world.Step(Tick);
            var view = ann.View;
            if (view is { IsPlayersTurn: true, State: MatchState.Pass })
                ann.Play("{0}");
            else if (view is { IsPlayersTurn: true, State: MatchState.Play })
                ann.Play(view.HasDrawn ? $"{{3,{view.Hand[^2..]}}}" : "{2}");
            else if (view.OpponentHand.Length > FullHand)
                thoughts[^1] += Tick;
            else if (thoughts[^1] > 0)
                thoughts.Add(0);
        }
        Assert.InRange(thoughts.Count(seconds => seconds < .5), 3, 20);
        Assert.InRange(thoughts.Count(seconds => seconds > 4), 1, 8);
        Assert.InRange(thoughts.Max(), 4, 8.5);
    }

    [Fact]
    public void RareMessagesComeOnDemand()
    {
        var events = world.Backend.Get<TableEvents>();
        ann.SitDown(TestTables.Regular);

        events.EndSession(new(ann.Id, SessionEndReason.PartialMaintenance));
        events.LoginElsewhere(ann.Id);
        Assert.Equal("CF{2} RH{1}", string.Join(' ', ann.Take()));
        events.AutoWin(ann.Id);

        Assert.Equal(Start + 100, (long)ann.Await("CD").Json(1)!["cBe"]!);
        Assert.Throws<ArgumentException>(() => events.OpponentQuits(ann.Id));
    }

    private static TableOffer Table(int id) => TestTables.All.Single(table => table.Id == id);

    /// <param name="keys">Between blanks. What follows a "=" is left out.</param>
    private static string Values(JsonNode? json, string keys) =>
        string.Join(' ', keys.Split(' ').Select(key => key.Split('=')[0]).Select(key => $"{key}={json![key]}"));

    /// <summary>Waits for three seconds, and returns the rematch answers that have come as seat and answer, other messages as their codes.</summary>
    private string Answers(WirePlayer player)
    {
        world.Step(3);
        return string.Join(' ', player.Take().Select(message => message.Code == "CE" ? message.Text(1) + message.Text(2) : message.Code));
    }

    /// <summary>His level is so high that no match brings a bonus.</summary>
    private WirePlayer NewPlayer(string device)
    {
        var player = new WirePlayer(world, device);
        world.Backend.Visit(player.Id, visit => visit.Player.Level = 9);
        return player;
    }

    /// <summary>Ann sits at N and starts.</summary>
    private WirePlayer SitDownWithBob(int tableId)
    {
        var bob = NewPlayer("bob");
        Tables.Prepare("passes");
        ann.AskFor(tableId);
        bob.SitDown(Table(tableId));
        ann.Await("C3");
        return bob;
    }
}
