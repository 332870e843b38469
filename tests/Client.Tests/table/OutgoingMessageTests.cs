/*
 * Checks what the client sends and what it works out around sending: the text of each command, the
 * hand order that goes with a draw, and the level given to a bot. The first two tests need a
 * ScriptedTable, which supplies the game and user that the commands refer to.
 */
using cardGames.models;
using common.comm;
using rummy.comm;
using rummy.models;
using static Client.Tests.ScriptedTable;

namespace Client.Tests;

public sealed class OutgoingMessageTests
{
    [Fact]
    public void EachMessageHasItsLayout()
    {
        using var table = new ScriptedTable();
        var build = RummyCommandsBuilder.Instance;
        // A knock lists its deadwood first, then each meld, then the discard; the slice melds[..1]
        // below sends the run alone.
        Meld[] melds = [new(new CardsList("AC2C3C"), Meld.MeldType.RUN), new(new CardsList("9H9S9D"), Meld.MeldType.SET)];
        (MMessage Message, string Text)[] rows =
        [
            (build.BuildSimplePlayCommand(Move.PickDiscard, new("KH")), "C4 g1,{{9}}"),
            (build.BuildSimplePlayCommand(Move.Discard, new("KH")), "C4 g1,{{3,KH}}"),
            (build.BuildKnockPlayCommand(melds, [], new("KH")), "C4 g1,{{6},{4,AC2C3C},{4,9H9S9D},{3,KH}}"),
            (build.BuildKnockPlayCommand(melds[..1], new("2D4S"), new("KH")), "C4 g1,{{6,2D4S},{4,AC2C3C},{3,KH}}"),
            (build.BuildSimpleAddToMeldCommand("4C", "m2", isLeft: true), "C4 g1,{{5,4C,m2,0}}"),
            (build.BuildSimpleSwitchCommand("4C", "m2"), "C4 g1,{{13,4C,m2}}"),
            (build.BuildSendChatCommand("A1", "unsent"), "CA g1,{A1}"),
            (build.BuildSendChatCommand(RummyCommandsBuilder.FreeChatId, "hi"), "CA g1,{free chat!!!,hi}"),
            (build.BuildReconnectCommand("g0"), $"C8 g0,{table.User.GetID()},{RummyModelManager.Instance.LoginToken}"),
            (build.BuildCheatCommand(BaseCheatCommand.EndRoundResult.HitTheWall), "X2 g1,9"),
            (build.BuildEndRoundGapCheatCommand(win: false, 30), "X3 g1,2,30"),
            (build.BuildContractSetUserCommand("2C\n3C\n4C5C6C 7C8C9C\n\nmany\n\nKS"), "X6 g1,{{W,2C,{{4C5C6C},{7C8C9C}}},{N,3C,{}}},{2,7D},KS"),
        ];
        Assert.All(rows, row => Assert.Equal(row.Text, $"{row.Message.Code} {row.Message.Params}"));
        // A knock needs melds and deadwood, so the builder for simple moves refuses it.
        Assert.Throws<ArgumentException>(() => build.BuildSimplePlayCommand(Move.Knock));
    }

    [Fact]
    public void ADrawTakesItsBestOrderUnlessAReconnectDropsIt()
    {
        using var table = new ScriptedTable();
        table.Deal();
        // Three candidate orders are stored, and the kind of draw picks one.
        Controller.UpdateBestSortHand("2C", "3C", "4C");
        // During a return the draw picks no order and 2C stays; once it has ended, a draw from the
        // deck takes the third, 4C.
        Controller.BeginReturn(isFull: false);
        Controller.SendPickUpCardFromDiscardPile();
        Assert.Equal("2C", Controller.GetBestSortHand());
        Controller.SetEndReconnection();
        Controller.SendDrawCardFromDeck();
        Assert.Equal("4C", Controller.GetBestSortHand());
    }

    [Theory]
    [InlineData(499, 0, 5, 25)]
    [InlineData(500, 0, 10, 30)]
    [InlineData(100, 40, 40, 40)]
    [InlineData(int.MaxValue, 0, 120, 300)]
    public void ABotsLevelSuitsTheTable(int buyIn, int minLevel, int lowest, int highest)
    {
        using var run = new GameRun();
        var match = new RummySitAndGoMatch { Buy_in = buyIn, Min_level = minLevel };
        // The exact lowest and highest level must both turn up, so the sample has to be large
        // against the widest range, 120 to 300 with 181 levels.
        var levels = Enumerable.Range(0, 3000).Select(_ => MultiPlayerUtils.GenerateBotLevel(match)).ToList();
        // The range moves up between buy-ins of 499 and 500, and a minimum level of 40 lifts both
        // ends to 40.
        Assert.Equal((lowest, highest), (levels.Min(), levels.Max()));
    }
}
