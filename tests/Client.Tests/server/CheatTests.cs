using cardGames.models;
using LocalServer;
using rummy.rules;

namespace Client.Tests;

/// <summary>What the server does with the testers' commands at a table.</summary>
public sealed class CheatTests
{
    private const string Position = "{{W,ASJHJSJDJC,{{KHKSKDKC},{QHQSQDQC}}},{N,AC,{{8C9C0CJCQCKC}}}},{10,7D},7C";

    [Fact]
    public void WithoutTestModeEveryCheatIsRefused()
    {
        using var world = new TestWorld(configure: options => options with { IsTestMode = false });
        var ann = new WirePlayer(world);
        ann.Begin("gin", "{2}", TestTables.Regular);
        AssertRefused(ann, ("X2", "1"), ("X3", "1,10"));
        ann.Quit();
        ann.Begin("contract-51", "", TestTables.Rummy51);
        AssertRefused(ann, ("X4", "1"), ("X5", "1"), ("X6", Position));
    }

    [Fact]
    public void ACheatNeedsItsGameAndTheTestersTurn()
    {
        using var world = new TestWorld();
        var ann = new WirePlayer(world);
        ann.Begin("gin", "", TestTables.Regular);
        AssertRefused(ann, ("X2", "1"), ("X3", "1,201"), ("X4", "1"), ("X5", "1"));
        ann.Do("{2} {3,KD}");
        Assert.Equal(2, Cheat(ann, "X2", "1").Int(0));
        ann.Quit();
        ann.Begin("contract-51", "{8}", TestTables.Rummy51);
        AssertRefused(ann, ("X3", "1,10"), ("X4", "1"), ("X5", "1"), ("X6", Position));
    }

    [Theory]
    [InlineData(9010, 1, "won gin")]
    [InlineData(9005, 2, "won")]
    [InlineData(9011, 3, "won gin over")]
    [InlineData(9010, 4, "won over")]
    [InlineData(9010, 5, "lost gin")]
    [InlineData(9004, 6, "lost")]
    [InlineData(9005, 7, "lost gin over")]
    [InlineData(9011, 8, "lost over")]
    [InlineData(9001, 9, "empty deck")]
    public void AGinRoundEndsAsTheTesterWants(int tableId, int result, string expected)
    {
        using var world = new TestWorld();
        var ann = new WirePlayer(world);
        world.Backend.Get<Tables>().Prepare(new PreparedDeal { PlayerStarts = true });
        ann.SitDown(TestTables.All.Single(table => table.Id == tableId));
        ann.Do("{2}");

        var hand = new CardsList(Cheat(ann, "X2", $"{result}").Text(1));
        var best = RummyHandToolsGin.ArrangeOptimalHand(hand, true, rearrangeHand: false);
        var rest = new CardsList(best.Leftovers.Where(card => card != hand[^1]));
        ann.Play(result > 4 ? $"{{3,{hand[^1]}}}" : $"{{6,{rest}}},{string.Concat(best.Melds.Select(meld => $"{{4,{meld}}},"))}{{3,{hand[^1]}}}");

        var end = ann.Await("C5");
        var outcome = $"{(end.Inner(2).Inner(1).Int(1) > 0 ? "won" : "lost")}{(end.Int(3) == 1 ? " gin" : "")}{(end.Int(5) == 1 ? " over" : "")}";
        Assert.Equal(expected, end.Text(1) == "H" ? "empty deck" : outcome);
        Assert.True(end.Int(5) == 0 || end.Text(9) == (result <= 4 ? "N" : "W"));
    }

    [Theory]
    [InlineData("gin", 9001, "X3", "2,40", "{{40,40,0},{0,0,0}} 1")]
    [InlineData("contract-hunt", 9101, "X4", "1", "{{0,0},{132,132},*JAC5C8CJC3D6DQD4H0H2H5D8S} 0")]
    [InlineData("contract-hunt", 9111, "X4", "2", "{{122,122},{0,0},} 1")]
    public void ARoundOrAMatchEndsAtOnce(string deal, int tableId, string code, string values, string expected)
    {
        using var world = new TestWorld();
        var ann = new WirePlayer(world);
        ann.Begin(deal, "", TestTables.All.Single(table => table.Id == tableId));

        Assert.Equal(0, Cheat(ann, code, values).Int(0));

        var end = ann.Await("C5");
        Assert.Equal(expected, $"{end.Inner(2)} {end.Text(5)}");
    }

    [Fact]
    public void EverySceneCanBePlayedOnBeforeAndAfterTheDraw()
    {
        using var world = new TestWorld();
        world.Backend.Get<Tables>().SecondsBetweenRounds = 1;
        var ann = new WirePlayer(world);
        ann.AskFor(TestTables.Rummy51Endless.Id);
        for (var scene = 1; scene <= 8; scene++)
        {
            world.Backend.Get<Tables>().Prepare("contract-51");
            ann.Await("C3");
            var hasDrawn = scene % 2 == 0;
            ann.Do(hasDrawn ? "{1} {4,KCKDKH}" : "");

            var answer = Cheat(ann, "X5", $"{scene}");

            var view = ann.View;
            Assert.Equal($"X5{{0,{view.Hand},{view.Pile},{view.Deck[..2]}}}", answer.ToString());
            Assert.Equal((hasDrawn ? 28 : 26, 0), (view.Hand.Length, view.Melds.Count));
            ann.Do(hasDrawn ? $"{{3,{view.Hand[^2..]}}}" : "{8}");
            var end = new PlainContractPlayer(ann, new(scene)).PlayRound();
            Assert.True(scene != 4 || end.Int(3) == 1, "The opponent didn't hunt.");
            Assert.True(scene != 8 || end.Text(1) == "H", "The deck didn't run out.");
        }
    }

    [Fact]
    public void ATypedPositionIsTheSendersWhereverHeSitsAndBothPlayOnFromIt()
    {
        using var world = new TestWorld();
        var ann = new WirePlayer(world);
        ann.Begin("contract-51", "", TestTables.Rummy51);
        var before = ann.View;
        foreach (var (wrong, fault) in new[] { ("ZZ", "ZZ"), ("KHKH", "KH"), ("2C3C4C5C6C7C8C9C2D3D4D5D6D8D", "2C3C4C5C6C7C8C9C2D3D4D5D6D8D") })
            Assert.Equal($"X6{{2,{fault}}}", Cheat(ann, "X6", Position.Replace("ASJHJSJDJC", wrong)).ToString());
        Assert.Equal("X6{2,KHKSKD2C}", Cheat(ann, "X6", Position.Replace("KC}", "2C}")).ToString());
        Assert.Equivalent(before, ann.View);

        var answer = Cheat(ann, "X6", Position);

        Assert.Equal("X6{0,,{{N,ASJHJSJDJC,{{KHKSKDKC,N1},{QHQSQDQC,N2}}},{W,AC,{{8C9C0CJCQCKC,W3}}}},7D,10,7C}", answer.ToString());
        ann.Do("{1} {4,JHJSJDJC} {3,7D}");
        Assert.Equal("{{36,36},{0,0},}", ann.Await("C5").Inner(2).ToString());
    }

    private static SocketMessage Cheat(WirePlayer player, string code, string values)
    {
        player.Send($"{code}{{{player.GameId},{values}}}");
        return player.Await(code);
    }

    private static void AssertRefused(WirePlayer player, params (string Code, string Values)[] cheats)
    {
        var before = player.View;
        Assert.All(cheats, cheat => Assert.Equal(1, Cheat(player, cheat.Code, cheat.Values).Int(0)));
        Assert.Equivalent(before, player.View);
    }
}
