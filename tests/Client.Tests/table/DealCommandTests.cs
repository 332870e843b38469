using System.IO.Compression;
using System.Text;
using LocalServer;
using rummy.controllers;
using rummy.models;
using static Client.Tests.ScriptedTable;

namespace Client.Tests;

public sealed class DealCommandTests
{
    [Theory]
    [InlineData("W")]
    [InlineData("N")]
    public void ThePlayerSitsAtSeatZeroWhereverTheServerSeatsHim(string seat)
    {
        using var table = new ScriptedTable(seat);
        var opponent = Table.GetPlayer(1)!;
        Assert.Equal((table.User, "Me"), (Table.GetUser(0), Table.GetPlayer(0)!.GetName()));
        Assert.Equal((PlayerState.Bot, 12, "back.svg"), (opponent.PlayerState, opponent.User!.GetLevel(), opponent.User.DeckModel!.BackPlayerCards));
        table.Deal(starter: "ME");
        Assert.Equal((1, 0, RummyGameState.PlayerPass, false), (Table.Dealer, Table.CurrentPlayer, Table.State, IsQueueHeld));
        Assert.Equal($"{Hand} 5S KS2D 31", $"{Controller.GetPlayerHand()} {Table.DiscardPile} {Table.HighCards} {Table.CardsRemainingInDeck}");
        Assert.Equal(1, RummyStateController.Instance.GetVariantNumberOfGamesPlayed(Variant.Regular));
    }

    [Theory]
    [InlineData(1, "", "10  ")]
    [InlineData(1, ",4", "4  ")]
    [InlineData(1, ",0,NC", "0  ")]
    [InlineData(1, ",4,7H,2C3C", "4 7H 2C3C")]
    [InlineData(1, ",4,7H,2C3C,{4C}", "4 7H 2C3C")]
    [InlineData(1, ",4,7H,2C3C,{4C,5C,6C}", "4 7H 4C")]
    [InlineData(2, "", "10  ")]
    [InlineData(2, ",3,8D", "3 8D ")]
    [InlineData(2, ",3,NC,2C,{4C,5C,6C}", "3  4C")]
    public void TheTailOfADealIsOptional(int round, string tail, string expected)
    {
        using var table = new ScriptedTable();
        if (round > 1)
            table.Deal();
        table.Receive(round == 1 ? $"C3{{g1,1,{Hand},{{KS,2D}},YOU,ME,5S,20,,1,-1{tail}}}" : $"C3{{g1,2,{Hand},ME,YOU,6S,20,0{tail}}}");
        Assert.Equal(expected, $"{Table.MaximumDeadwood} {Table.TopDeckCard} {Controller.GetBestSortHand()}");
        Assert.Equal((RummyGameState.Deal, round, 1, true), (Table.State, Table.GetRoundNumber(), Table.DiscardPile.Count, IsQueueHeld));
    }

    [Theory]
    [InlineData("""{"cBe":9000000000,"tId":5,"qPy":30,"pSQPs":99}""", 9_000_000_000, 5, 30)]
    [InlineData("""{"tId":5}""", null, 5, 0)]
    [InlineData("", null, 0, 0)]
    public void StartDataChangeOnlyWhatTheyName(string json, long? coins, int transaction, int penalty)
    {
        using var table = new ScriptedTable();
        var before = table.User.GetCoins();
        table.Receive($"C3{{g1,1,{Hand},{{KS,2D}},YOU,ME,5S,20,{Pack(json)},1,-1}}");
        Assert.Equal((coins ?? before, transaction, penalty), (table.User.GetCoins(), RummyModelManager.Instance.GetActiveMatch()!.Game_trans_id, Table.QuitPenalty));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheServersStartDataArriveInBothForms(bool isPlain)
    {
        using var world = new TestWorld();
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().PlainStartData = isPlain;
        var other = new WirePlayer(world, "bob");
        var game = world.Join();
        var user = game.LogIn().User;
        SampleLesson.PutBehind(game);
        var before = user.GetCoins();
        Controller.ConnectToTable(game.FetchTable(TestTables.Regular));
        other.AskFor(TestTables.Regular.Id);

        world.RunUntil(() => Controller.currentTable != null);

        Assert.Equal(isPlain, other.Await("C3").Text(8).Contains("\"cBe\":"));
        Assert.Equal((before - TestTables.Regular.BuyIn, other.GameId), (user.GetCoins(), $"{RummyModelManager.Instance.GetActiveMatch()!.Game_trans_id}"));
    }

    [Fact]
    public void ADealOfAnotherGameChangesNothing()
    {
        using var table = new ScriptedTable();
        table.Deal();
        table.Receive("C3{g2,2,KSKD,ME,YOU,6S,20,0}");
        Assert.Contains("Wrong game id, should be g2", table.Game.Host.TakeErrors()[0].Text);
        Assert.Equal(Hand, Controller.GetPlayerHand().ToString());
    }

    private static string Pack(string json)
    {
        if (json == "")
            return "";
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
            gzip.Write(Encoding.UTF8.GetBytes(json));
        return Convert.ToBase64String(packed.ToArray());
    }
}
