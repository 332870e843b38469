using cardGames.models;
using LocalServer;

namespace Client.Tests;

/// <summary>Rounds of Contract and tiles as the server plays them, seen on the wire. The player sits at N, so his melds are N1, N2 and so on.</summary>
public sealed class ContractRoundTests : IDisposable
{
    private const string Open51 = "{1} {4,KCKDKH} {4,6H7H8H}";

    /// <summary>The opponent has laid W1 (9H, joker, JH) and W2 (QS and two jokers).</summary>
    private const string BesideJokers = "wait wait wait wait {1}";

    private const string OpenBesideJokers = BesideJokers + " {4,KCKDKH} {4,6S7S8S}";
    private const string Hunt = "{1} {4,KCKDKHKS} {4,6H7H8H} {4,2S3S4S} {4,9C9D9S}";

    private readonly TestWorld world = new();
    private readonly WirePlayer ann;

    public ContractRoundTests()
    {
        ann = new(world);
        Tables.OpponentChats = false;
    }

    private Tables Tables => world.Backend.Get<Tables>();

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(9102, 81, 4)]
    [InlineData(9104, 83, 6)]
    [InlineData(9202, 85, 8)]
    public void ATableHasTwoDecksAndItsJokers(int tableId, int deckSize, int jokers)
    {
        ann.AskFor(tableId);
        var deal = ann.Await("C3");

        var cards = AllCards(ann.View);
        Assert.Equal((13, deckSize, jokers, 45), (deal.Text(2).Length / 2, ann.View.DeckCount, cards.Count(card => card.IsJoker), deal.Int(7)));
        Assert.All(cards.Where(card => !card.IsJoker).CountBy(card => card), copies => Assert.Equal(2, copies.Value));
    }

    [Fact]
    public void EveryPreparedDealCanBeDealtAndItsScriptPlayed()
    {
        foreach (var name in PreparedDeal.Names.Where(name => name.StartsWith("contract-")))
        {
            var deal = PreparedDeal.Named(name);
            var player = new WirePlayer(world, name);
            player.Begin(name, "", TestTables.Rummy51);
            Assert.Equal((deal.Hand + deal.OpponentHand).Replace(" ", ""), player.View.Hand + player.View.OpponentHand);
            foreach (var step in deal.Moves.TakeWhile(step => step != "draw-discard"))
            {
                if (player.View.IsPlayersTurn)
                    player.Do("{8}");
                var move = player.Await("C4").Inner(2).Inner(0);
                Assert.True(step.Split(' ') is not [_, var cards, ..] || cards == move.Text(1), $"In {name} the opponent played {move} in place of '{step}'.");
            }
            player.Quit();
        }
    }

    [Theory]
    [InlineData("contract-51", "", "{4,KCKDKH}", 6)]
    [InlineData("contract-51", "", "{0}", 6)]
    [InlineData("contract-51", "", "{14}", 6)]
    [InlineData("contract-51", "{1}", "{2}", 6)]
    [InlineData("contract-51", "{1} {3,2D}", "{1}", 2)]
    [InlineData("contract-51", "{1}", "{3,AH}", 1)]
    [InlineData("contract-51", "{1}", "{4,KCKCKD}", 1)]
    [InlineData("contract-51", "{1}", "{4,??}", 1)]
    [InlineData("contract-51", "{1}", "{4,KCKD}", 3)]
    [InlineData("contract-51", "{1}", "{4,8H7H6H}", 3)]
    [InlineData("contract-aces", "{1}", "{4,KSAS2S}", 3)]
    [InlineData("contract-twins", "{1}", "{4,7C7C7D}", 3)]
    [InlineData("contract-50", "{1} {4,KCKDKH} {4,5C5D5H5S}", "{3,2D}", 7)]
    [InlineData("contract-aces", "{1} {4,AH2H3H} {4,QSKSAS}", "{3,5D}", 7)]
    [InlineData("contract-51", "{1} {4,KCKDKH}", "{5,KS,N1,1}", 5)]
    [InlineData("contract-51", Open51, "{5,KS,N1,0}", 5)]
    [InlineData("contract-51", Open51, "{5,9H,N2,0}", 5)]
    [InlineData("contract-51", Open51, "{5,9H,N3,1}", 5)]
    [InlineData("contract-51", "{2}", "{3,AS}", 9)]
    [InlineData("contract-take-joker", BesideJokers, "{13,0H,W1}", 8)]
    [InlineData("contract-take-joker", OpenBesideJokers, "{13,8H,W1}", 8)]
    [InlineData("contract-take-joker", OpenBesideJokers, "{5,QD,W2,1}", 5)]
    [InlineData("contract-take-joker", OpenBesideJokers + " {13,0H,W1}", "{3,2D}", 10)]
    public void AWrongMoveGetsItsStatusAndChangesNothing(string deal, string before, string move, int status)
    {
        ann.Begin(deal, before, TestTables.Rummy51);
        var view = ann.View;

        ann.Play(move);

        Assert.Equal(status, Assert.Single(ann.Take()).Int(1));
        Assert.Equivalent(view, ann.View, strict: true);
    }

    [Theory]
    [InlineData(9102, "contract-51", Open51 + " {5,KS,N1,1} {5,9H,N2,1} {5,5H,N2,0} {3,2D}", "N1:KCKDKHKS N2:5H6H7H8H9H")]
    [InlineData(9103, "contract-51", "{1} {4,KCKDKH} {3,2D}", "N1:KCKDKH")]
    [InlineData(9102, "contract-aces", "{1} {4,AH2H3H} {4,QSKSAS} {4,ACADAH} {3,5D}", "N1:AH2H3H N2:QSKSAS N3:ACADAH")]
    [InlineData(9101, "contract-twins", "{2} {4,4S5S6S} {4,4S5S6S} {3,KD}", "N1:4S5S6S N2:4S5S6S")]
    [InlineData(9101, "contract-two-jokers", "{1} {4,9S*J$JQS} {3,2D}", "N1:9S*J$JQS")]
    [InlineData(9102, "contract-take-joker", OpenBesideJokers + " {13,0H,W1} {4,4C4D*J} {3,2D}", "W1:9H0HJH W2:QS*J$J N3:KCKDKH N4:6S7S8S N5:4C4D*J")]
    [InlineData(9201, "contract-take-joker", BesideJokers + " {13,QD,W2} {5,*J,W1,1} {5,8H,W1,0} {3,2D}", "W1:8H9H*JJH*J W2:QSQD$J")]
    [InlineData(9102, "contract-take-joker", OpenBesideJokers + " {13,0H,W1} {5,8H,W1,0} {14} {3,0H}", "W1:9H*JJH W2:QS*J$J")]
    public void ATurnLeavesItsMeldsOnTheTable(int tableId, string deal, string turn, string melds)
    {
        ann.Begin(deal, turn, TestTables.All.Single(table => table.Id == tableId));

        Assert.Equal(melds, string.Join(' ', ann.View.Melds.Select(meld => $"{meld.Id}:{meld.Cards}")));
        Assert.Equal((false, 108), (ann.View.IsPlayersTurn, AllCards(ann.View).Count));
    }

    [Fact]
    public void OneCardStaysForTheDiscardWhichIsNeverRefused()
    {
        Tables.Prepare(new PreparedDeal { Hand = "AH2H3H 2C2D2S 3C3D3S AS2S3S4S", OpenCard = "5S" });
        ann.SitDown(TestTables.Rummy51);
        ann.Do("{2} {4,AH2H3H} {4,2C2D2S} {4,3C3D3S}");

        ann.Play("{4,AS2S3S4S5S}");
        ann.Play("{4,AS2S3S4S}");
        ann.Play("{5,5S,N4,1}");
        ann.Play("{3,5S}");

        Assert.Equal("C4 3, C4 0, C4 5, C4 0, C5 R", string.Join(", ", ann.Take().Select(message => $"{message.Code} {message.Text(1)}")));
    }

    [Fact]
    public void EachSeatIsShownOnlyWhatItMayKnow()
    {
        var bob = new WirePlayer(world, "bob");
        Tables.Prepare("contract-51");
        ann.AskFor(TestTables.Rummy51.Id);
        var bobsDeal = bob.SitDown(TestTables.Rummy51);
        var annsDeal = ann.Await("C3");
        Assert.Equal(("NC", 14, "5H"), (bobsDeal.Text(12), bobsDeal.Count, annsDeal.Text(12)));
        var orders = annsDeal.Inner(14);
        Assert.Equal([annsDeal.Text(13), "AS", "5H"], [orders.Text(0), Beyond(orders.Text(1), ann.View.Hand), Beyond(orders.Text(2), ann.View.Hand)]);
        Assert.Contains("5H6H7H8H9H", orders.Text(2));

        ann.Do("{1} {4,KCKDKH}");
        ann.Play("{14}");
        ann.Play("{3,2D}");

        var undo = ann.Await("C4");
        Assert.Equal(("{{14},{},KCKDKH6H7H8HKS9H2D4CJSQC3S5H}", "{13,14}"), (undo.Inner(2).ToString(), undo.Inner(9).ToString()));
        Assert.Equal("{{1,NC}} N NC 11, {{4,KCKDKH,N1}} N NC 11, {{14},{},} N NC 11, {{3,2D}} W 0D 12",
            string.Join(", ", bob.Take().Select(move => $"{move.Inner(2)} {move.Text(4)} {move.Text(8)} {move.Count}")));
    }

    [Theory]
    [InlineData("contract-51", "", "1>N 3>W")]
    [InlineData("contract-51", "{1} {4,KCKDKH}", "14>N 3>W")]
    [InlineData("contract-51", Open51, "3>W")]
    [InlineData("contract-take-joker", OpenBesideJokers + " {13,0H,W1}", "14>N 3>W")]
    public void WhenTimeIsUpTheServerUndoesWhatIsIncompleteAndDiscards(string deal, string before, string moves)
    {
        ann.Begin(deal, before, TestTables.Rummy51);
        world.Step(44);
        Assert.Empty(ann.Take());

        world.Step(1.5);

        Assert.Equal(moves, string.Join(' ', ann.Take().Select(move => $"{move.Inner(2).Inner(0).Text(0)}>{move.Text(4)}")));
    }

    [Theory]
    [InlineData("contract-hunt", Hunt + " {3,QC}", "{{0,0},{157,157},*JAC5C8CJC3D6DQD4H0H2H5D8S} 1")]
    [InlineData("contract-going-out", Open51 + " {3,QC} wait {1} {4,2S3S4S} {4,9C9D9S} {5,5S,N3,1} {3,JD}", "{{0,0},{132,132},*JAC5C8CJC3D6DQD4H0H2H5D8S} 0")]
    [InlineData("contract-opponent-hunt", "", "{{157,157},{0,0},} 1")]
    [InlineData("contract-opponent-goes-out", "wait wait wait wait {8}", "{{132,132},{0,0},} 0")]
    public void TheWinnerScoresTheLosersCardsAndHisBonus(string deal, string steps, string result)
    {
        ann.Begin(deal, steps, TestTables.Rummy51);

        var end = ann.Await("C5");

        Assert.Equal((result, 0), ($"{end.Inner(2)} {end.Text(3)}", end.Int(5)));
        Assert.Equal(2, ann.Await("C3").Int(1));
    }

    [Fact]
    public void ATieGoesToTheWinnerOfTheLastRoundWhichAnEmptyDeckDoesNotUseUp()
    {
        Tables.Prepare("contract-empty-deck", "contract-opponent-hunt");
        ann.SitDown(TestTables.Classic);
        ann.Do("{8}");
        Assert.Equal("H", ann.Await("C5").Text(1));
        ann.Await("C5");
        Tables.Prepare("contract-empty-deck", "contract-hunt");
        ann.Await("C3");
        ann.Do("{8}");
        Assert.Equal(4, ann.Await("C3").Int(1));

        ann.Do(Hunt);
        ann.Play("{3,QC}");

        Assert.Equal((int)MatchState.BetweenRounds, ann.Await("C4").Int(6));
        var end = ann.Await("C5");
        Assert.Equal((1, "N", "{157,157}"), (end.Int(5), end.Text(9), end.Inner(10).ToString()));
    }

    [Fact]
    public void TheBonusComesFromTheClientsSettings()
    {
        world.Backend.Get<Settings>().Set("PointsForHunt", 100);
        ann.Begin("contract-hunt", Hunt + " {3,QC}", TestTables.Tiles);
        Assert.Equal(207, ann.View.Score);
    }

    [Fact]
    public void ASnapshotHasTheTurnAsItStandsEvenAfterARestart()
    {
        ann.Begin("contract-take-joker", OpenBesideJokers + " {13,0H,W1}", TestTables.Rummy51);
        world.StopServer();
        world.StartServer();

        var snapshot = ann.Reconnect();

        Assert.Equal("{{9H0HJH,W1,1,0H},{QS*J$J,W2,0,},{KCKDKH,N3,1,KCKDKH},{6S7S8S,N4,1,6S7S8S}}", snapshot.Inner(24).ToString());
        Assert.Equal((1, "{7,8}", "NC", ""), (snapshot.Int(13), snapshot.Inner(25).ToString(), snapshot.Text(15), Beyond(snapshot.Text(26), snapshot.Text(3))));
        ann.Do("{14} {3,2D} wait");
        var next = ann.Reconnect();
        Assert.Equal((0, 3, "{{9H*JJH,W1,0,},{QS*J$J,W2,0,}}"), (next.Int(13), next.Inner(27).Count, next.Inner(24).ToString()));
    }

    [Theory]
    // He opens as soon as he can, and keeps his pair of queens.
    [InlineData("KCKDKH 6H7H8H QCQS 2D 9D 4C 3S 2H", "AD", "5S", "1 4:KCKDKH 4:6H7H8H 3:9D")]
    // Below the contract he lays nothing, takes a card that completes a meld, and throws a high loose card before a pair.
    [InlineData("KCKD 6H7H 2S3S4S 9C 5D 2D JH 4C 7S", "8H", "5D", "2 3:JH")]
    // One card is missing for a hunt, so he keeps his melds.
    [InlineData("KCKDKH 6H7H8H 2S3S4S 9C9D9S 5D", "AD", "QC", "1 3:QC")]
    public void TheOpponentPlaysASensibleTurn(string hand, string open, string top, string moves)
    {
        Tables.Prepare(new PreparedDeal { PlayerStarts = false, OpponentHand = hand, OpenCard = open, Deck = top });
        ann.SitDown(TestTables.Rummy51);
        Assert.Equal(moves, OpponentsTurn());
    }

    [Fact]
    public void TheOpponentTakesJokersLaysOffAndThrowsNothingThatFits()
    {
        var deal = PreparedDeal.Named("contract-two-jokers") with { OpponentHand = "0S KS 8S 2C 2H 5C 8C JC 3D 6D 9D 4H AH", Deck = "7S QD", Moves = [] };
        Tables.Prepare(deal, deal);
        ann.SitDown(TestTables.Classic);
        ann.Do("{1} {4,9S*J$JQS} {3,JD}");
        Assert.Equal("1 13:0S", OpponentsTurn()[..7]);
        Assert.DoesNotContain(new CardsList(ann.View.OpponentHand), card => card.IsJoker || card.ToString() is "KS" or "8S");

        ann.Quit();
        ann.SitDown(TestTables.Rummy51);
        ann.Do("{1} {4,9S*J$JQS} {4,KCKDKH} {3,JD}");
        OpponentsTurn();
        Assert.Contains("0SKS8S", ann.View.OpponentHand);
    }

    [Theory]
    [InlineData(9114)]
    [InlineData(9202)]
    public void ShuffledRoundsEndWithNoCardLostAndNoTurnOfTheOpponentPlayedForHim(int tableId)
    {
        Tables.SecondsBetweenRounds = 1;
        ann.AskFor(tableId);
        var player = new PlainContractPlayer(ann, new(1));
        for (var round = 0; round < 3; round++)
        {
            ann.Await("C3");
            var pack = AllCards(ann.View);
            var before = world.Now;
            player.PlayRound(_ =>
            {
                // The server moves for him after 45 seconds.
                Assert.InRange((world.Now - before).TotalSeconds, 0, 20);
                before = world.Now;
            });
            Assert.Equal("", Beyond(pack.ToString(), AllCards(ann.View).ToString()));
        }
    }

    private static CardsList AllCards(MatchView view) => new(view.Hand + view.OpponentHand + view.Pile + view.Deck + string.Concat(view.Melds.Select(meld => meld.Cards)));

    /// <summary>Returns the cards of the first list that the second one lacks.</summary>
    private static string Beyond(string cards, string others)
    {
        var rest = new CardsList(cards);
        rest.RemoveSomeCards(new CardsList(others));
        return rest.ToString();
    }

    private string OpponentsTurn()
    {
        var moves = new List<string>();
        while (!ann.View.IsPlayersTurn)
        {
            var move = ann.Await("C4").Inner(2).Inner(0);
            moves.Add(move.Int(0) <= 2 ? move.Text(0) : $"{move.Text(0)}:{move.Text(1)}");
        }
        return string.Join(' ', moves);
    }
}
