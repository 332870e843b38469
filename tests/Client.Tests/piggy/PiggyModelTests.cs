/*
 * Checks the piggy's rules at three depths: figures parsed straight from JSON, a life cycle driven
 * by matches on the simulated server, and the countdown in PiggyController. The client's piggy
 * changes when it is fetched or set, so the life cycle test fetches after each match before it
 * reads the model. Time is moved by the world's clock, which both the server's piggy and the
 * countdown follow.
 */
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.piggy.controllers;
using LocalServer;

namespace Client.Tests;

/// <summary>What follows from a piggy's figures, and how the server moves them.</summary>
public sealed class PiggyModelTests : IDisposable
{
    private readonly TestWorld world = new();

    /// <summary>
    /// Read anew from the model at each use, because a fetch may replace the piggy. It needs a
    /// level that has one; before that the model holds null.
    /// </summary>
    private static UserPiggyData Held => ModelManager.Instance.GetPiggy()!;

    public void Dispose() => world.Dispose();

    [Fact]
    public void PrizeAndRemindersFollowFillingTimeAndBoost()
    {
        // Base figures that each case overrides. The goods depend on how full the piggy is: a
        // range leaves out its lower end and includes its upper one, so 500 of 1000 still earns
        // the single goods of the first range, and 899 the two of the second.
        const string Usual = """
            {"cap":1000,"eDe":46800,"cRLt":[[80],[90,95]],"pGDt":[
              {"mPe":0,"mXPe":50,"pGs":{"gILt":[{"gTe":"T","id":1,"quy":1}]}},
              {"mPe":50,"mXPe":100,"pGs":{"gILt":[{"gTe":"T","id":1,"quy":1},{"gTe":"G","id":1,"quy":5}]}}]}
            """;
        (string Changes, string Expected)[] cases =
        [
            ("""{"cBe":500}""", "500 coins, 1 goods"),
            ("""{"cBe":899,"eDe":43201}""", "899 coins, 2 goods"),
            ("""{"cBe":900,"eDe":43200}""", "900 coins, 2 goods, nearly full, nearly over"),
            ("""{"cBe":900,"iCs":800}""", "900 coins, 1 goods"),
            ("""{"cBe":1000,"cRLt":[[80],[]]}""", "1000 coins, 2 goods"),
            ("""{"cBe":0,"cap":0}""", "0 coins, 0 goods"),
            ("""{"cBe":1001,"cMr":1.5,"cMEDe":60}""", "1502 coins, 0 goods, nearly full"),
            ("""{"cBe":3,"cMr":1.5,"cMEDe":60}""", "4 coins, 1 goods"),
            ("""{"cBe":100,"cMr":1.5,"cMSDe":1,"cMEDe":60}""", "100 coins, 1 goods"),
        ];
        world.Join();
        var parser = (CardGamesModelParser)CardGamesCommManager.Instance.GetModelParser();
        // The last list in cRLt decides: 90% reminds, 89.9% does not, and an empty list gives no
        // reminder. 43,200 seconds, or 12 hours, are nearly over, 43,201 are not. A running boost
        // multiplies the coins and rounds halves to the even number: 1001 × 1.5 = 1501.5 gives
        // 1502, but 3 × 1.5 = 4.5 gives 4. With cMSDe at 1 the boost has yet to start, so 100
        // stays 100.
        foreach (var (changes, expected) in cases)
        {
            // Parsed again for each case, so that no change leaks into the next one.
            var json = JsonNode.Parse(Usual)!;
            // A JsonNode can have one parent, so the value must be cloned before it goes into
            // another tree.
            foreach (var (key, value) in JsonNode.Parse(changes)!.AsObject())
                json[key] = value!.DeepClone();
            var piggy = parser.ParseUserPiggyData(json);
            var reminders = (piggy.ShowCapacityReminder() ? ", nearly full" : "") + (PiggyController.Instance.ShowTimeReminder(piggy) ? ", nearly over" : "");
            // The changes stand on both sides so that a failure names its case.
            Assert.Equal((changes, expected), (changes, $"{piggy.GetPrize().CoinsValue} coins, {piggy.GetPrize().CountOfGoods} goods{reminders}"));
        }
    }

    [Fact]
    public void APiggyBeginsAtItsLevelFillsRemindsOnceSleepsAndReturns()
    {
        var game = world.Join();
        game.LogInWithPiggy();
        var user = ModelManager.Instance.GetUser()!;
        var reminders = 0;
        Play(MatchOutcome.Won);
        Assert.Null(ModelManager.Instance.GetPiggy());

        // The level is raised on the server and in the client's model, since no login follows to
        // carry it over.
        world.Backend.Visit(user.GetID(), visit => visit.Player.Level = 6);
        user.SetLevel(6, 600, 0, updateView: false);
        Play(MatchOutcome.Won);
        Play(MatchOutcome.Quit);
        // A win and a quit add nothing; losses fill the piggy.
        Assert.Equal(0, Held.GetPiggyFillPercentage());

        // The countdown must not keep the end that the piggy had before it was full.
        world.Skip(TimeSpan.FromDays(4.5));
        var matches = 0;
        // The limit of 30 turns a piggy that does not fill into a failed count instead of an
        // endless loop.
        for (; Held.PiggyState != PiggyState.Full && matches < 30; matches++)
            Play(MatchOutcome.Lost);
        Assert.Equal((15, 1), (matches, Held.GetPrize().CountOfGoods));
        Assert.Equal(24, PiggyController.Instance.Timer.TotalHours, precision: 2);
        Play(MatchOutcome.Won);
        Play(MatchOutcome.Won);
        // Further matches leave a full piggy at its cap and bring no second reminder.
        Assert.Equal((Held.Cap, 1), (Held.CoinsBalance, reminders));

        world.Skip(TimeSpan.FromDays(1));
        world.Run(2);
        Assert.Equal((true, true), (Held.IsAsleep, PiggyController.Instance.isUITimerFinished));
        Play(MatchOutcome.Lost);
        Assert.True(Held.IsAsleep);
        world.Skip(TimeSpan.FromHours(6));
        Play(MatchOutcome.Lost, buyIn: 5_000);
        // The loss during the sleep is not counted: the new piggy holds its initial coins plus
        // 4,760 from the one loss at a buy-in of 5,000.
        Assert.Equal((2, Piggy.InitialCoins + 4_760), (Held.PiggyPlanID, Held.CoinsBalance));

        void Play(MatchOutcome outcome, long buyIn = 2_500)
        {
            // The server's answer is read and marked as seen before the client fetches, so the
            // reminders are counted from the server's decisions and not from popups.
            world.Backend.Visit(user.GetID(), visit =>
            {
                var messages = visit.EndMatch(new(outcome, "G", buyIn))["ims"]!;
                reminders += messages["evs"]!["11"]!["des"]!.AsArray().Count(decision => (int)decision!["id"]! == 30);
                // News would go before the reminder until he has seen it.
                world.SeeAll(visit, messages);
            });
            game.FetchPiggy();
        }
    }

    [Fact]
    public void TheCountdownFollowsTheNewestPiggyAndFetchesOnlyAtItsEnd()
    {
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithPiggy();
        var controller = PiggyController.Instance;
        var fetches = 0;
        controller.OnPiggyRefreshing += () => fetches++;
        world.Skip(TimeSpan.FromHours(73));
        // Hours are not turned into days: after 73 of the sample's 120 hours, just under 47 are
        // left.
        Assert.Equal("46:59:59", controller.timer_caption);

        controller.SetUserPiggy(JsonNode.Parse("""{"eDe":3,"pId":"short","ePId":"2.99_coins_short"}""")!);
        var seen = new List<string>();
        // Half a second of offset keeps the samples off the full seconds. They fall at 0.5, 1.5,
        // 2.5, 3.5 and 4.5 seconds, so 2.5 seconds left reads 00:00:02, and the fetch comes
        // between the last two samples.
        world.Run(.5);
        for (var second = 0; second < 5; second++)
        {
            seen.Add(fetches == 0 ? controller.timer_caption : "fetched");
            world.Run(1);
        }
        Assert.Equal(["00:00:02", "00:00:01", "00:00:00", "00:00:00", "fetched"], seen);

        controller.LockResetPiggyOnChangeUser();
        world.Skip(TimeSpan.FromDays(3));
        world.Run(2);
        // After the lock the countdown stands at zero, and three days bring no fetch beyond the
        // first.
        Assert.Equal((1, TimeSpan.Zero), (fetches, controller.Timer));
    }
}
