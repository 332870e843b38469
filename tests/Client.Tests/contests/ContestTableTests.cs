using common;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.views;

namespace Client.Tests;

/// <summary>Whole matches that count for a contest, at the tables of Contract and tiles.</summary>
public sealed class ContestTableTests : ContractTableRun
{
    private string brand = "";

    protected override string Brand => brand;

    private static ContestPanelController Contest => ContestPanelController.Instance!;

    [Theory]
    [InlineData("brisko")]
    [InlineData("tessora")]
    public void ThePanelComesInTheOpponentsTurnStaysToTheEndAndCountsTheWin(string brandName)
    {
        brand = brandName;
        var tables = World.Backend.Get<Tables>();
        tables.SecondsBetweenRounds = 3;
        Sit("contract-hunt", brand == "tessora" ? TestTables.TilesForContest : TestTables.ClassicForContest);
        var panel = Contest.Contest_panel_view;
        World.Run(3);
        Assert.False(panel.IsOpen);
        Play("draw-discard", seconds: 0);
        World.RunUntil(() => panel.IsOpen, gameSeconds: 5);
        Assert.Equal(ContestPanelView.Pages.Intro, panel.Page);
        RunToOwnTurn();
        World.Run(.5);
        Assert.False(panel.IsOpen);

        // The first press closes the panel, the next one asks about leaving.
        panel.BT_ShowContestPanel();
        World.Run(.5);
        foreach (var asks in (bool[])[false, true])
        {
            Host.PressKey(KeyCode.Escape);
            World.Run(.5);
            Assert.Equal((false, asks), (panel.IsOpen, PopupManager.Instance.IsPopupShown));
        }
        Host.PressKey(KeyCode.Escape);
        World.Run(1);

        tables.Prepare("contract-hunt");
        Play("draw");
        Play("go-out");
        World.RunUntil(() => Table.GetRoundNumber() == 2, gameSeconds: 60);
        RunToOwnTurn();
        Assert.True(Contest.m_contest_button.Node.IsActive);
        Play("draw");
        Play("go-out");

        World.RunUntil(() => panel.m_contest_panel_tooltip_points_view.m_tooltip.Content == "5,000", gameSeconds: 60);
        Assert.StartsWith("Entering_The_Contest", panel.Anim.State);
        World.RunUntil(() => !panel.IsOpen, gameSeconds: 30);
        Assert.True(Contest.m_contest_button.m_rank_bg.IsActive);
    }

    /// <summary>After a standstill the table is fetched anew, here just as the panel's time is over and it slides away.</summary>
    [Theory]
    [InlineData("brisko")]
    [InlineData("tessora")]
    public void ThePanelAlsoClosesIfTheMachineStandsStillWhileItIsOpen(string brandName)
    {
        brand = brandName;
        Sit("contract-hunt", brand == "tessora" ? TestTables.TilesForContest : TestTables.ClassicForContest);
        Play("draw-discard", seconds: 0);
        var panel = Contest.Contest_panel_view;
        World.RunUntil(() => panel.IsOpen, gameSeconds: 5);
        World.Run(.5);

        World.Step(5);
        World.Run(1);

        Assert.Equal(panel.m_hide_place_holder.X, panel.Node.X);
    }

    protected override ContractRobot AddRobot(TableOffer? table) => table!.Game == "T" ? TileRobot.SitDown(Game, Game.FetchTable(table)) : base.AddRobot(table);
}
