using System.Numerics;
using System.Text.Json.Nodes;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.views;

namespace Client.Tests;

public sealed class WorldsTests : IDisposable
{
    private static readonly Vector2 middle = new(960, 500);

    private readonly LobbyRun lobby = new();

    public void Dispose() => lobby.Dispose();

    private HeadlessHost Host => lobby.Host;

    /// <summary>The world on screen, between the arrows that are shown, and the lit dot.</summary>
    private string Place => $"{(lobby.Panel.leftArrow.Active ? "<" : "")}{lobby.ShownWorld}{(lobby.Panel.rightArrow.Active ? ">" : "")} "
        + $"dot {lobby.Panel.GetSwipe().dots.Current + 1}";

    private string Pages => string.Join(' ', lobby.Panel.worldViews.Select(world =>
        string.Join('+', world.pagesViews.Where(page => page.Node.Active).Select(page => page.PageTitle))));

    [Theory]
    [InlineData("1 5 10 20", "3", 0, 0, "3")]
    [InlineData("1 5 10 20", null, 0, 0, "1")]
    [InlineData("1 5 10 20", "4", 0, 0, "3")]
    [InlineData("1 5 16 20", "4", 0, 0, "2")]
    [InlineData("1 5 10 -1", "4", 0, 0, "4")]
    [InlineData("20 20 20 20", "3", 0, 0, "3")]
    [InlineData("20 20 20 20", "2000000000", 0, 0, "1")]
    [InlineData("1 5 10 20", "3", 2, 3, "2")]
    [InlineData("1 5 10 20", "3", 2, 4, "3")]
    [InlineData("1 5 10 20", "2", 3, 4, "3")]
    [InlineData("1 5 10 20", "1", 9, 0, "1")]
    public void TheLobbyOpensOnTheProposedWorldOrWhereThePlayerWasLast(string levels, string? proposed, int lastPlayed, int segment, string expected)
    {
        lobby.SetWorldsOfLevels([.. levels.Split(' ').Select(int.Parse)]);
        lobby.Store.InitialWorldId = proposed;
        lobby.Store.LastWorldId = $"{lastPlayed}";
        lobby.Player.Uvs_level = segment;
        lobby.Fill();
        Assert.Equal((expected, expected), (lobby.ShownWorld, $"{lobby.Store.CalculatedWorldID}"));
    }

    // A zone is its side, L or R, with a star if it asks to be opened on. World 3 is locked.
    [Theory]
    [InlineData("2", "R", null, "1 [2] R1 3")]
    [InlineData("2", "L", null, "1 R1 [2] 3")]
    [InlineData("3", "R", null, "1 [2] R1 3")]
    [InlineData("2", null, "R*", "1 2 [R2] 3")]
    [InlineData("2", "L", "L", "1 R1 R2 [2] 3")]
    [InlineData("2", "R", "R*", "1 2 R1 [R2] 3")]
    [InlineData("2", "R*", "L*", "1 R2 2 [R1] 3")]
    public void PromotionalWorldsStandBesideTheProposedOneAndOnlyOnce(string proposed, string? first, string? second, string expected)
    {
        lobby.SetWorldsOfLevels(1, 5, 20);
        foreach (var (location, zone) in new[] { ("R1", first), ("R2", second) }.Where(each => each.Item2 != null))
            LobbyRun.AddBanner(location, new() { ["promoLocation"] = zone![..1], ["initialRoom"] = zone.EndsWith('*') ? "1" : "0" });
        for (var filling = 0; filling < 2; filling++)
        {
            lobby.Store.InitialWorldId = proposed;
            lobby.Fill();
            var ids = lobby.Panel.worldsHolder.Children.Select(child => child.Get<WorldView>()!.World.GetID());
            Assert.Equal(expected, string.Join(' ', ids.Select(id => id == lobby.ShownWorld ? $"[{id}]" : id)));
        }
    }

    [Fact]
    public void WorldsThatAreBuiltAnewInSightStandAtOnce()
    {
        lobby.SetWorldsOfLevels(1, 1);
        lobby.Fill();
        lobby.Panel.PopulateRooms();
        Host.Step(0);
        var content = lobby.Panel.worldViews[0].Node.Find("Content")!;
        Assert.Equal((true, 1), (content.Active, content.Get<Group>()!.Opacity));
    }

    [Fact]
    public void AVirtualWorldHasNoViewAndShiftsNoOther()
    {
        lobby.SetWorldsOfLevels(1, 1, 1, 1);
        lobby.Store.Worlds![1].WorldType = World.WorldTypes.Virtual;
        lobby.Store.InitialWorldId = "3";
        lobby.Fill();
        Assert.Equal("<3> dot 2", Place);
    }

    [Theory]
    [InlineData(10, "3")]
    [InlineData(5, "2")]
    [InlineData(20, "3")]
    public void TheNearestWorldWithAnOpenTableOfTheWantedKindIsShown(int level, string expected)
    {
        lobby.SetWorldsOfLevels(5, 5, 10, 20);
        lobby.Store.InitialWorldId = "3";
        lobby.Fill();
        lobby.Panel.ShowWorldWith(table => table.Min_level == level);
        Host.Run(.5);
        Assert.Equal(expected, lobby.ShownWorld);
    }

    [Fact]
    public void EachPressOnAnArrowLeadsOneWorldOn()
    {
        lobby.SetWorldsOfLevels(1, 1, 1);
        lobby.Fill();
        Assert.Equal("1> dot 1", Place);
        Host.Click(lobby.Panel.rightArrow);
        Host.Run(.5);
        Assert.Equal("<2> dot 2", Place);
        Host.Click(lobby.Panel.leftArrow);
        // Faster than the worlds change.
        Host.Click(lobby.Panel.rightArrow);
        Host.Click(lobby.Panel.rightArrow);
        Host.Run(1.5);
        Assert.Equal("<3 dot 3", Place);
        lobby.Panel.SetInitialWorldView(1);
        lobby.Panel.SetInitialWorldView(1);
        Host.Run(.5);
        Assert.Equal("1> dot 1", Place);

        lobby.SetWorldsOfLevels(1);
        lobby.Fill();
        Host.Click(lobby.Panel.rightArrow);
        Host.Run(.5);
        Assert.Equal("1> dot 1", Place);
    }

    [Theory]
    [InlineData(-20, 0, 10, "", 1920, "3")]
    [InlineData(200, 0, 10, "", 1920, "1")]
    [InlineData(-14, 0, 5, "", 1920, "2 and a click")]
    [InlineData(-20, 0, 40, "", 1920, "2")]
    [InlineData(-30, 0, 5, "40", 1920, "2 and a click")]
    [InlineData(-20, 0, 5, "abc", 1920, "3")]
    [InlineData(-20, 0, 5, "", 960, "2 and a click")]
    [InlineData(0, -200, 5, "", 1920, "2")]
    [InlineData(30, 300, 5, "", 1920, "2")]
    public void AQuickDragOfEnoughPixelsToTheSideChangesTheWorldAndAShorterOneIsAClick(float way, float down, int frames, string leastDistance, int windowWidth, string expected)
    {
        lobby.SetSetting("LobbyMinSwipeDistance", leastDistance);
        lobby.SetWorldsOfLevels(1, 1, 1);
        lobby.Store.InitialWorldId = "2";
        lobby.Fill();
        Host.SetSize(windowWidth, windowWidth * 9 / 16);
        var click = "";
        lobby.ShownTiles[0].OnMatchSelect += () => click = " and a click";
        Host.Drag(middle, middle + new Vector2(way, down), frames);
        Host.Run(.5);
        Assert.Equal(expected, lobby.ShownWorld + click);
        // The table that was clicked has no server.
        if (click != "")
            Host.TakeErrors();
    }

    [Fact]
    public void WrittenFromRightToLeftTheNextWorldLiesToTheLeft()
    {
        Host.RightToLeft = true;
        lobby.SetWorldsOfLevels(1, 1, 1);
        lobby.Store.InitialWorldId = "2";
        lobby.Fill();
        Host.Drag(middle, middle + new Vector2(200, 0), 10);
        Host.Run(.5);
        Assert.Equal("3", lobby.ShownWorld);
    }

    [Fact]
    public void AFlickCountsFromTheLastRestButNotUnderAPopup()
    {
        lobby.SetWorldsOfLevels(1, 1, 1);
        lobby.Fill();
        void RestAndFlick(Action meanwhile)
        {
            var besideTheTile = new Vector2(500, 500);
            Host.Press(besideTheTile);
            meanwhile();
            Host.Run(1);
            Host.MoveTo(besideTheTile - new Vector2(30, 0));
            Host.Release(besideTheTile - new Vector2(30, 0));
            Host.Run(.5);
        }

        RestAndFlick(() => PopupManager.Instance.ShowMessagePopup("Wait", AddMode.ShowAndRemove));
        Assert.Equal("1", lobby.ShownWorld);
        PopupManager.Instance.HidePopup();
        Host.Run(.5);
        RestAndFlick(() => { });
        Assert.Equal("2", lobby.ShownWorld);
    }

    [Theory]
    [InlineData(5, 1)]
    [InlineData(60, 0)]
    public void ABannersActionRunsForATapOnly(float way, int expected)
    {
        lobby.SetWorldsOfLevels(1, 1);
        lobby.Fill();
        var taps = 0;
        Host.MoveTo(middle);
        StepSwipe.Instance!.StartSwipe(() => taps++);
        Host.MoveTo(middle - new Vector2(way, 0));
        StepSwipe.Instance.EndSwipe(dont_drag: false);
        StepSwipe.Instance.EndSwipe(dont_drag: false);
        Assert.Equal(expected, taps);
    }

    [Theory]
    [InlineData(-1, "Regular Regular Fast Only")]
    [InlineData(3, "Long Regular Fast Only")]
    public void ATabChangesThePageOfAllWorldsAndIsRemembered(int proposedTab, string atFirst)
    {
        lobby.SetWorlds(ThreePages(), ThreePages(), [Page(1, "Fast"), Page(2, "Other")], [Page(1, "Only")]);
        lobby.Store.InitialTabID = proposedTab;
        lobby.Fill();
        Assert.Equal(atFirst, Pages);
        Assert.Equal("Fast | 1 round | Regular | 20 pts | Long | 40 pts", LobbyRun.TextsOf(lobby.Panel.worldViews[0].pageTabsHolder!.Node));

        Host.PressButton("Fast");
        Host.Click(Host.FindButton("Regular")!.Node);
        Host.Click(lobby.Panel.rightArrow);
        Host.Run(1);
        Assert.Equal(("1", "Fast Fast Fast Only"), (lobby.ShownWorld, Pages));
        Assert.All(lobby.ShownTiles, tile => Assert.Equal((true, 1), (tile.isClickable, tile.Node.Get<Group>()!.Opacity)));
        lobby.Fill();
        Assert.Equal("Fast Fast Fast Only", Pages);
    }

    [Theory]
    [InlineData("Long", "True False False")]
    [InlineData("Fast", "False False True")]
    public void TheTilesOfANewPageComeInFromTheSideOfItsTab(string tab, string expected)
    {
        lobby.SetWorlds([ThreePages()]);
        lobby.Fill();
        Host.PressButton(tab);
        Host.Run(.25);
        Assert.Equal(expected, string.Join(' ', lobby.ShownTiles.Select(tile => tile.Node.Get<Group>()!.Opacity > 0)));
    }

    [Fact]
    public void TabsLiveOnAfterAnEmptyPageAndAfterAFillingInMidTransition()
    {
        lobby.SetWorlds([[LobbyRun.Page(1, "Fast"), Page(2, "Regular"), Page(3, "Long")]]);
        lobby.Fill();
        Host.PressButton("Fast");
        Host.Run(.3);
        Host.PressButton("Long");
        Assert.True(PageView.InTransitionAnimation);
        lobby.Fill();
        Host.PressButton("Regular");
        Host.Run(1);
        Assert.Equal("Regular", Pages);
    }

    [Theory]
    [InlineData(4, "JKR1", "")]
    [InlineData(5, "JKR1", "Jokers")]
    [InlineData(20, "JKR1", "Wild\n8 Jokers")]
    [InlineData(20, "JKR1 JKR2", "")]
    public void TheJokersTabNeedsItsBannerAndItsLevel(int level, string banners, string expected)
    {
        LobbyController.Instance.IsLobbyScene = true;
        lobby.Player.SetLevel(level, 100, 0, false);
        foreach (var location in banners.Split(' '))
            LobbyRun.AddBanner(location);
        lobby.SetWorlds([ThreePages()]);
        lobby.Fill();
        Assert.Equal(expected, LobbyRun.TextsOf(lobby.Panel.worldViews[0].pageTabsHolder!.jokersButton.Node));
    }

    [Fact]
    public void NoFrameMakesTheTilesOfManyPagesButNoPageIsSeenWithoutThem()
    {
        lobby.SetWorlds(ThreePages(), ThreePages(), ThreePages(), ThreePages());
        lobby.Store.InitialWorldId = "2";
        Host.Do(lobby.Panel.PopulateRooms);
        Step();
        Host.Do(lobby.Panel.PopulateRooms);
        Step();
        // The player is faster than the pages' turns.
        Host.Do(() => lobby.Panel.SetInitialWorldView(4));
        Step();
        Host.Do(() => lobby.Panel.worldViews[3].pageTabsHolder!.SwitchToPageImmediately(2));
        Step();
        Assert.Equal(3, lobby.ShownTiles.Count(tile => tile.Node.GetAbove<WorldView>()!.World.GetID() == "4"));
        for (var frame = 0; frame < 20; frame++)
            Step();
        Assert.Equal(4 * 3 * 3, lobby.Panel.MatchViews.Count());

        void Step()
        {
            var before = lobby.Panel.MatchViews.ToHashSet();
            Host.Step(1 / 60.0);
            Assert.InRange(lobby.Panel.MatchViews.Count(tile => !before.Contains(tile)), 0, 2 * 3);
            Assert.All(lobby.Panel.worldViews.SelectMany(world => world.pagesViews).Where(page => page.IsRunning), page => Assert.Equal(3, page.MatchViews.Count));
        }
    }

    [Fact]
    public void AVisitLeavesNothingBehind()
    {
        lobby.Root.DestroyChildren();
        lobby.SetWorlds(ThreePages(), ThreePages());
        lobby.Store.GetSingleMatch("11")!.Max_Balance = 1_000;
        LobbyRun.AddBanner("R1");
        Assert.Empty(Host.FindLeaks(() =>
        {
            var screen = SampleLobby.OpenOnStore(lobby.Root);
            Host.Run(.5);
            lobby.Fill();
            screen.GetBelow<PageSelectionPanel>()!.SwitchToPage(2);
            screen.GetBelow<PageSelectionPanel>()!.SwitchToPage(0);
            screen.Destroy();
            Host.Run(.1);
        }));
    }

    private JsonObject Page(int id, string title) => LobbyRun.Page(id, title, lobby.Table(), lobby.Table(), lobby.Table());

    private JsonObject[] ThreePages() => [Page(1, "Fast"), Page(2, "Regular"), Page(3, "Long")];
}
