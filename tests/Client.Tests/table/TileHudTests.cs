using System.Numerics;
using Engine;
using LocalServer;
using rummy.models;
using rummy;
using rummy.views;

namespace Client.Tests;

/// <summary>The tile table's timers, its layout in other windows, and its quest boost.</summary>
public sealed class TileHudTests : TileEndRun
{
    [Theory]
    [InlineData(60, "Time's running out!", "29 Make your move to stay in the game", "14 Make your move or you'll lose the game")]
    [InlineData(40, "Time's running out!", "11 Make your move or you'll lose the game")]
    public void TheTimeBankWarns(int bank, params string[] expected)
    {
        Sit("contract-hunt", TestTables.TilesTimeBank);
        World.RunUntil(() => Timers.playerTimer.globalTimerRim.Arc > .02, gameSeconds: 60);
        Table.SetGlobalTimer(bank);
        Timers.RefreshGlobalTimer(Table, opponentTurn: false);
        var seen = new List<string> { Toast };
        for (var last = Toast; Timers.playerTimer.globalTimerCountdown.Content != "10" && seen.Count < expected.Length; World.Step(.1))
        {
            if (Toast != last && Toast != "")
                seen.Add($"{Timers.playerTimer.globalTimerCountdown.Content} {Toast}");
            last = Toast;
        }
        Assert.Equal(expected, seen);
    }

    [Fact]
    public void TheLastQuarterOfATurnIsHeardUntilTheTurnEnds()
    {
        Sit("contract-hunt");
        Play("draw");
        World.RunUntil(() => Timers.playerTimer.filledImageTimer.Left < .26, gameSeconds: 60);
        Assert.False(IsHeard("time-is-short"));
        World.Run(1);
        Assert.True(IsHeard("time-is-short"));
        Play("discard QC", seconds: .5);
        Assert.False(IsHeard("time-is-short"));
    }

    [Fact]
    public void AMeldThatWaitsForItsAnswerDoesNotHideTheBankButGoingOutDoes()
    {
        Sit("contract-hunt", TestTables.TilesTimeBank);
        Play("draw, sort");
        World.RunUntil(() => Timers.playerTimer.filledImageTimer.Left < .04, gameSeconds: 60);
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 4, times: 1));
        Robot.Play("meld 6H7H8H");
        World.RunUntil(() => Timers.playerTimer.globalTimerRim.Node.Active);
        Assert.Equal((true, true, false), (View.isMeldAnimInProgress, IsSeen(Timers.playerTimer), IsSeen(Timers.opponentTimer)));
        Play("go-out", seconds: .4);
        Assert.False(IsSeen(Timers.playerTimer));
    }

    [Fact]
    public void TheSeatThatWaitsIsDark()
    {
        Sit("contract-hunt");
        World.Run(.5);
        var hud = View.tableContentsView;
        AssertWaits(hud.opponentPlayerView, hud.userPlayerView);
        Play("draw-discard", seconds: .5);
        AssertWaits(hud.userPlayerView, hud.opponentPlayerView);

        static void AssertWaits(PlayerView waiting, PlayerView moving) =>
            Assert.True(RedOf(waiting) < RedOf(moving), $"{waiting} should be darker than {moving}.");

        static float RedOf(PlayerView seat) => seat.darkenImages[0].Get<Visual>()!.Tint.Red;
    }

    [Fact]
    public void AGoingOutThatStopsEarlyBringsTheTimerBack()
    {
        Sit("contract-hunt", TestTables.TilesTimeBank);
        Play("draw");

        Controller.RaiseKnockPressed();
        World.Run(.5);
        Assert.False(IsSeen(Timers.playerTimer));
        View.ResumeTurn();
        World.Run(.5);

        Assert.True(IsSeen(Timers.playerTimer));
    }

    [Fact]
    public void AQuitThatWasLostLeavesTheRejoinedMatchItsTimer()
    {
        Sit("contract-hunt");
        Timers.SetIsQuited(true);
        View.BlockActionsWhileQuitting();
        Refresh();
        var left = Timers.playerTimer.filledImageTimer.Left;
        World.Run(1);
        Assert.True(Timers.playerTimer.filledImageTimer.Left < left);
    }

    [Fact]
    public void TableAndHudStayInLineThroughEveryResize()
    {
        Sit("contract-hunt");
        var hud = View.tableContentsView;
        Node[] parts = [View.PileView.Node, hud.opponentPlayerView.Node, hud.ButtonsView.Node, TableViewBase.Instance!.Node.GetBelow<Perspective>()!.Node];
        string Layout() => string.Join(' ', parts.Select(part => Vector2.Round(part.CanvasPosition - Tiles.Rack.Node.CanvasPosition)));
        var (layout, rack) = (Layout(), Tiles.Rack.Node.CanvasPosition);
        foreach (var (width, height) in new[] { (1024, 768), (1680, 720), (1024, 768), (1280, 720) })
        {
            Host.SetSize(width, height);
            World.Step();
            Assert.Equal(layout, Layout());
            AssertAgreesWithServer();
        }
        Assert.Equal(rack, Tiles.Rack.Node.CanvasPosition);
    }

    [Fact]
    public void TheQuestBoostIsCountedOnceAndClosesWithAnyMomentum()
    {
        Sit("contract-hunt");
        foreach (var (momentum, shown) in new[] { (0f, 1), (1, 1), (2.9f, 2), (7, 4) })
        {
            var counts = 0;
            var overlay = (QuestBoostRewardOverlayTessora)RummyOverlaysManager.Instance.ShowQuestAwardOverlay(new(1, 1, 0, 3, 9, momentum), _ => counts++, close_delegate: null);
            Assert.Equal(shown, overlay.boosts.Count(boost => boost.holder.Active));
            World.Run(3);
            Assert.Equal((1, false), (counts, overlay.IsAlive()));
        }
    }

    [Fact]
    public void ADealWithoutAnOpeningTileBeginsWithAnEmptyPile()
    {
        Tables.SecondsBetweenRounds = 1;
        Sit("contract-hunt");
        Tables.Prepare("contract-hunt");
        Play(Hunt, seconds: 0);
        World.RunUntil(() => Table.State == RummyGameState.Deal);
        Table.DiscardPile.Clear();
        RunToOwnTurn();
        Assert.Equal(0, View.PileView.GetNumOfCards());
    }
}
