/*
 * Plays rounds of Gin against the server through simulated players and checks the messages they
 * receive. A test prepares a deal by name or by cards, seats Ann at a table, plays moves such as
 * "{2}" and reads the answers with Take or Await. C3 messages bring a deal, C4 a move and C5 the
 * end of a round. Time is that of the test world and passes as it is stepped or a message is
 * awaited, so time limits and pauses can be measured without real waiting.
 */
using cardGames.models;
using LocalServer;

namespace Client.Tests;

/// <summary>Rounds of Gin as the server plays them, seen on the wire.</summary>
public sealed class GinRoundTests : IDisposable
{
    /// <summary>
    /// Nine cards in three melds: a run of clubs, three sevens and a run of hearts, where 0 stands
    /// for the ten. In the deal "knock" the 2S is left over and the KD is thrown.
    /// </summary>
    private const string Melds = "{4,AC2C3C},{4,7D7H7S},{4,9H0HJH}";

    private readonly TestWorld world = new();
    private readonly WirePlayer ann;

    public GinRoundTests()
    {
        ann = new(world);
        // Switched off because several tests compare everything that a player receives.
        Tables.OpponentChats = false;
    }

    private Tables Tables => world.Backend.Get<Tables>();

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(9001, 10, 31, 10, 0)]
    [InlineData(9003, 10, 31, 0, 0)]
    [InlineData(9004, 10, 19, 8, 0)]
    [InlineData(9005, 7, 37, 7, 0)]
    [InlineData(9006, 10, 33, 10, 2)]
    [InlineData(9007, 10, 31, 0, 2)]
    [InlineData(9008, 10, 31, 0, 0)]
    public void EachVariantHasItsCardsAndItsKnockLimit(int tableId, int handSize, int deckSize, int limit, int jokers)
    {
        ann.AskFor(tableId);
        var deal = ann.Await("C3");

        var view = ann.View;
        var cards = new CardsList(view.Hand + view.OpponentHand + view.Pile + view.Deck);
        Assert.Equal((handSize, deckSize, limit, jokers), (deal.Text(2).Length / 2, view.DeckCount, deal.Int(11), cards.Count(card => card.IsJoker)));
        // Two hands, the open card and the deck must make up the whole pack without a card twice:
        // 20 + 1 + 31 = 52 for table 9001, but 20 + 1 + 19 = 40 for 9004.
        Assert.Equal(2 * handSize + 1 + deckSize, cards.Distinct().Count());
        // Field 3 holds the two cards that decide the order of the seats. West comes first only
        // with the higher rank; otherwise North does.
        var isWestHigher = new Card(deal.Inner(3).Text(0)).Rank > new Card(deal.Inner(3).Text(1)).Rank;
        Assert.Equal(isWestHigher ? "WN" : "NW", deal.Text(4) + deal.Text(5));
    }

    [Theory]
    [InlineData("7H", 7)]
    [InlineData("QH", 10)]
    [InlineData("AH", 0)]
    public void InOklahomaTheOpenCardSetsTheLimit(string open, int limit)
    {
        Tables.Prepare(new PreparedDeal { OpenCard = open });
        Assert.Equal(limit, ann.SitDown(TestTables.Oklahoma).Int(11));
    }

    [Fact]
    public void OnlyWhoDrawsSeesTheDeck()
    {
        var bob = new WirePlayer(world, "bob");
        Tables.Prepare("passes");
        ann.AskFor(TestTables.Regular.Id);
        Assert.Equal("NC", bob.SitDown(TestTables.Regular).Text(12));
        Assert.Equal("NC", ann.Await("C3").Text(12));

        ann.Play("{0}");
        bob.Play("{0}");
        ann.Play("{1}");
        ann.Play("{3,KH}");

        // The last field names the top card of the deck, and only to the player who may draw it
        // next. Bob's pass shows Ann the 8H, while Bob reads NC for it; after her throw Bob alone
        // sees the 3S.
        Assert.Equal("0,{{0}},N,W,31,1,30,NC 0,{{0}},W,N,31,2,30,8H 0,{{1,8H}},N,N,30,2,30,NC 0,{{3,KH}},N,W,30,2,30,NC", Trace(ann));
        Assert.Equal("0,{{0}},N,W,31,1,30,NC 0,{{0}},W,N,31,2,30,NC 0,{{1,NC}},N,N,30,2,30,NC 0,{{3,KH}},N,W,30,2,30,3S", Trace(bob));
    }

    /// <summary>
    /// The knock that the deal "knock" allows is "{6,2S}", the three melds and "{3,KD}". Most of
    /// the longer rows spoil one part of it: the leftover card is missing, wrong or unknown, the
    /// throw is missing, or a card sits in a meld where it doesn't fit.
    /// </summary>
    [Theory]
    [InlineData("knock", "", "{1}", 6)]
    [InlineData("knock", "", "{3,KD}", 6)]
    [InlineData("knock", "", "{x}", 6)]
    [InlineData("knock", "{0}", "{2}", 2)]
    [InlineData("knock", "{2}", "{0}", 6)]
    [InlineData("knock", "{2}", "{2}", 6)]
    [InlineData("knock", "{2}", "{3,KS}", 1)]
    [InlineData("knock", "{2}", "{5,2S,1,0}", 5)]
    [InlineData("knock", "{2}", "{6}," + Melds + ",{3,KD}", 1)]
    [InlineData("knock", "{2}", "{6,KD}," + Melds + ",{3,KD}", 1)]
    [InlineData("knock", "{2}", "{6,??}," + Melds + ",{3,KD}", 1)]
    [InlineData("knock", "{2}", "{6,2S}," + Melds, 6)]
    [InlineData("knock", "{2}", "{6},{4,AC2C3C2S},{4,7D7H7S},{4,9H0HJH},{3,KD}", 3)]
    [InlineData("knock", "{2}", "{6,AC2C3CKD},{4,7D7H7S},{4,9H0HJH},{3,2S}", 4)]
    [InlineData("refused-move", "{0} wait", "{2}", 6)]
    [InlineData("jokers", "wait {0} wait wait", "{2}", 1)]
    [InlineData("jokers", "wait {0} wait wait", "{9}", 1)]
    public void AWrongMoveGetsItsStatusAndChangesNothing(string deal, string before, string move, int status)
    {
        ann.Begin(deal, before, TestTables.Jokers);
        var view = ann.View;

        ann.Play(move);

        Assert.Equal(status, Assert.Single(ann.Take()).Int(1));
        // Compares all public values of the view, SecondsLeft among them, so a refusal must not
        // give the player new time either.
        Assert.Equivalent(view, ann.View);
    }

    /// <summary>
    /// The first group is the opponent's and the second Ann's; the last number in each is what the
    /// cards left over count. A knock scores the difference, 38 - 2 = 36. Gin adds 25, so 52 + 25 =
    /// 77, and so does an undercut, (9 - 3) + 25 = 31. The last two fields mark gin and undercut.
    /// </summary>
    [Theory]
    [InlineData("knock", "{2} {6,2S}," + Melds + ",{3,KD}", "{{0,0,38},{36,36,2}} 0 0")]
    [InlineData("knock", "{2} {6,2S},{4,3C2CAC},{4,7D7H7S},{4,JH0H9H},{3,KD}", "{{0,0,38},{36,36,2}} 0 0")]
    [InlineData("gin", "{2} {6},{4,AC2C3C},{4,7D7H7S7C},{4,9H0HJH},{3,KD}", "{{0,0,52},{77,77,0}} 1 0")]
    [InlineData("undercut", "{2} {6,9S}," + Melds + ",{3,KD}", "{{31,31,3},{0,0,9}} 0 1")]
    [InlineData("jokers", "wait {0} wait wait {1} {6},{4,AC2C3C},{4,7D7H7S7C},{4,9H*JJH},{3,KD}", "{{0,0,52},{77,77,0}} 1 0")]
    [InlineData("opponent-knock", "", "{{36,36,2},{0,0,38}} 0 0")]
    [InlineData("opponent-gin", "", "{{77,77,0},{0,0,52}} 1 0")]
    [InlineData("opponent-undercut", "", "{{0,0,9},{31,31,3}} 0 1")]
    public void AKnockIsScoredAndTheNextDealFollows(string deal, string moves, string result)
    {
        ann.Begin(deal, moves, TestTables.Jokers);

        var end = ann.Await("C5");
        // Has to be read before the next Await, which moves the clock on. Field 6 of the end
        // message announces the pause until the next deal.
        var endedAt = world.Now;

        Assert.Equal(result, $"{end.Inner(2)} {end.Text(3)} {end.Text(4)}");
        var next = ann.Await("C3");
        Assert.Equal((2, 10, 10), (next.Int(1), next.Count, next.Int(8)));
        Assert.InRange((world.Now - endedAt).TotalSeconds, end.Int(6) - .01, end.Int(6) + .2);
    }

    [Fact]
    public void LayOffsBuildOnEachOtherAndMayBreakAMeld()
    {
        // The 4C can leave the four fours, as three of them still make a meld. It extends Ann's
        // clubs to the four, and only then does the 5C fit. With 8H and 7C laid off too, just 2D,
        // KS and QS remain.
        Tables.Prepare(PreparedDeal.Named("knock") with { OpponentHand = "4C 4D 4H 4S 5C 8H 7C KS QS 2D" });
        ann.SitDown(TestTables.Regular);
        ann.Play("{2}");
        ann.Play("{6,2S}," + Melds + ",{3,KD}");

        var done = ann.Take()[2].Inner(2);

        Assert.Equal(["2D", "KS", "QS"], done.Inner(0).Text(1).Chunk(2).Select(code => new string(code)).Order());
        Assert.EndsWith(",4},{5,4C,1,R0},{5,5C,1,R1},{5,8H,3,L2},{5,7C,2,R3}}", done.ToString());
    }

    [Theory]
    [InlineData("passes", "", "{{0}}")]
    [InlineData("passes", "{0} wait", "{{1,8H}}")]
    [InlineData("knock", "{2}", "{{3,KD}}")]
    public void WhenTimeIsUpTheServerMovesForThePlayer(string deal, string before, string move)
    {
        ann.Begin(deal, before, TestTables.Regular);
        var since = world.Now;

        Assert.Equal(move, ann.Await("C4").Inner(2).ToString());
        // A turn lasts 30 seconds. The server then passes, draws or throws, whichever is due.
        Assert.InRange((world.Now - since).TotalSeconds, 29.9, 30.2);
    }

    [Fact]
    public void AMoveThatCrossesTheSameOneMadeForThePlayerIsNotRefused()
    {
        ann.Begin("knock", "{2}", TestTables.Regular);
        Assert.Equal("{{3,KD}}", ann.Await("C4").Inner(2).ToString());

        // Ann's own throw arrives after the server has made it for her, and is swallowed without
        // an answer. That holds once: the repeat gets status 2, like any move in the opponent's
        // turn.
        ann.Play("{3,KD}");
        Assert.Empty(ann.Take());
        ann.Play("{3,KD}");
        Assert.Equal(2, Assert.Single(ann.Take()).Int(1));
    }

    [Fact]
    public void WithTwoCardsLeftEvenASingleRoundIsDealtAgain()
    {
        ann.Begin("short-deck", "{0} wait {8}", TestTables.SingleRound);

        Assert.Equal("H", ann.Await("C5").Text(1));
        Assert.Equal(2, ann.View.DeckCount);
        // The round ends without a winner, so a second one is dealt even at a table for a single
        // round.
        Assert.Equal(2, ann.Await("C3").Int(1));
    }

    [Fact]
    public void TheOpponentWinsNineOfTenRoundsAgainstChance() => Assert.InRange(PlayByChance(TestTables.Endless, rounds: 50), 45, 50);

    [Theory]
    [InlineData(9002)]
    [InlineData(9003)]
    [InlineData(9004)]
    [InlineData(9005)]
    [InlineData(9006)]
    [InlineData(9007)]
    public void TheOpponentPlaysEveryVariant(int tableId) => Assert.NotEqual(0, PlayByChance(TestTables.Variants.Single(table => table.Id == tableId), rounds: 6));

    /// <summary>Draws and throws at random, and fails if the opponent ever dawdles, as it does when its move is refused.</summary>
    /// <returns>The rounds that the opponent has won.</returns>
    private int PlayByChance(TableOffer table, int rounds)
    {
        // The fixed seed repeats the same random choices in every run, so the bounds on the result
        // don't waver.
        var random = new Random(1);
        Tables.SecondsBetweenRounds = 1;
        ann.SitDown(table);
        List<SocketMessage> ends = [];
        while (ends.Count < rounds)
        {
            var view = ann.View;
            Assert.True(view.SecondsLeft > 15 || view.State > MatchState.Play, $"The opponent has waited until {view.SecondsLeft} s of its turn were left.");
            // A match can end before enough rounds are played. Ann then sits down again and the
            // count goes on.
            if (view.State == MatchState.GameOver)
                ann.SitDown(table);
            else if (!view.IsPlayersTurn || view.State == MatchState.BetweenRounds)
                world.Step(2.5);
            else if (view.Hand.Length > view.OpponentHand.Length)
                ann.Play($"{{3,{random.GetItems([.. new CardsList(view.Hand)], 1)[0]}}}");
            else
                ann.Play(view.State == MatchState.Pass ? "{0}" : "{1}");
            ends.AddRange(ann.Take().Where(message => message.Code == "C5"));
        }
        // A round counts as won if the opponent's group shows points, so a drawn round doesn't
        // count.
        return ends.Count(end => end.Inner(2).Inner(0).Int(1) > 0);
    }

    /// <summary>
    /// Cuts "C4{", the game id, the comma and the closing brace by length, without looking at them.
    /// The deal must therefore be taken before, so that only C4 messages are left.
    /// </summary>
    private static string Trace(WirePlayer player) => string.Join(' ', player.Take().Select(message => message.ToString()[$"C4{{{player.GameId},".Length..^1]));
}
