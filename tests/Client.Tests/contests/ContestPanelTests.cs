using Gallery.contests;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The contest's panel without a table.</summary>
public sealed class ContestPanelTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly ContestPanelController panel;
    private int ends;

    public ContestPanelTests()
    {
        panel = run.Host.Templates.Open("ContestPanel", run.Host.Root).Get<ContestPanelController>()!;
        panel.OnRankingAnimationDoneCallback += () => ends++;
    }

    private ContestPanelView View => panel.Contest_panel_view;

    public void Dispose() => run.Dispose();

    [Fact]
    public void EveryPlacementLeavesTheRowsInOrderAndReportsItsEndOnce()
    {
        foreach (var (startRank, rank, players, clip) in SampleContests.Placements)
        {
            ends = 0;
            SampleContests.PlayPlacement(panel, startRank, rank, players);
            Wait(3);
            var rows = View.m_rank_page.Node.AllBelow<ContestPanelPlayerView>(onlyActive: true).OrderBy(row => row.Node.Y);
            var first = Math.Max(1, rank - 1);
            var expected = Enumerable.Range(first, Math.Min(3, players - first + 1)).Select((place, at) => $"{place} at {81 * at}, own: {place == rank}");
            Assert.Equal((clip, true, false, 0), (View.Anim.State, View.IsOpen, View.m_intro_page.Node.Active, ends));
            Assert.Equal(expected, rows.Select(row => $"{row.m_rank.Content.Split('<')[0]} at {row.Node.Y:0}, own: {row.m_me_row.Active}"));

            Wait(14);
            Assert.Equal((clip, 1, false), (clip, ends, View.IsOpen));
        }
    }

    [Fact]
    public void AGameWithoutPointsEndsAtOnceAndTheTabStillOpensThePanel()
    {
        var contest = SampleContests.Live().At(rank: 12);
        panel.OnGameStarted(contest, animateRanking: false, SubVariant.Regular);
        panel.OnGameEnded(contest.At(rank: 12));
        panel.AutoClosePanelAtEndGame();
        panel.TriggerEndGameAnimation();
        Assert.Equal((1, false), (ends, View.IsOpen));

        panel.ShowPanel();
        run.Host.PressButton("OpenContest");
        Assert.Equal((1, true), (ends, View.IsOpen));
    }

    [Fact]
    public void APlacementDoesNotReachIntoARematch()
    {
        SampleContests.PlayPlacement(panel, startRank: 12, rank: 7, players: 86);
        Wait(1);
        panel.OnGameStarted(SampleContests.Live().At(rank: 7), animateRanking: false, SubVariant.Regular);
        View.BT_ShowContestPanel();
        Wait(20);

        Assert.Equal((0, true, false), (ends, View.IsOpen, View.m_contest_panel_tooltip_points_view.m_bubble.Active));
        Assert.Equal(81, View.m_rank_page.m_player_box_me.Node.Y);
    }

    [Theory]
    [InlineData(0, ContestPanelView.Pages.Intro)]
    [InlineData(3, ContestPanelView.Pages.Top3)]
    [InlineData(4, ContestPanelView.Pages.Rank)]
    public void ThePanelOpensOnThePlayersPageAndFillsInWhenThePaytableComes(int rank, ContestPanelView.Pages home)
    {
        var contest = SampleContests.Live().At(rank);
        contest.LoseFactor = 0;
        var paytable = contest.Contest_Paytable;
        contest.Contest_Paytable = null;
        panel.OnGameStarted(contest, animateRanking: true, SubVariant.C4P_2);
        Wait(4.8);
        Assert.Equal((true, home), (View.IsOpen, View.Page));
        Wait(.4);
        Assert.False(View.IsOpen);

        panel.OnEndRound(contest);
        contest.Contest_Paytable = paytable;
        foreach (var button in new[] { "OpenContest", "Prizes", "Back" })
            run.Host.PressButton(button);

        Assert.Equal((home, 5), (View.Page, View.m_paytable_page.Node.AllBelow<cardGames.views.PaytableLineRowView>().Count()));
        Assert.Equal(("Entry <size=40>2.5x</size>", "play 1 game to enter"), (View.m_info_page.m_lose.Content, View.m_intro_page.m_text.Content));
    }

    private void Wait(double seconds)
    {
        for (var step = 0; step < Math.Round(seconds * 10); step++)
            run.Host.Step(.1);
    }
}
