using cardGames;
using cardGames.views;
using common;
using common.models;
using Engine;
using Gallery.lobby;
using platform;
using rummy;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;
using rummy.views.popups;

namespace Client.Tests;

/// <summary>The lobby's menu, the links to the other games, the side panels, the variant room and the overlay of unlocked tables.</summary>
public sealed class MenuAndPanelTests : IDisposable
{
    private readonly LobbyRun lobby = new();

    private HeadlessHost Host => lobby.Host;

    public void Dispose() => lobby.Dispose();

    [Fact]
    public void TheMenuDecidesOnSupportOnceAndOnCodesEachTime()
    {
        var menu = lobby.Root.GetBelow<LobbyMenuView>()!;
        (bool Support, bool Codes) Open()
        {
            Host.PressButton("MenuButton");
            Host.Run(.3);
            var shown = (menu.m_support_button.Active, menu.promoCodeBtn.Active);
            Host.SetMinimised(true);
            Host.Run(.3);
            Host.SetMinimised(false);
            Assert.False(menu.panelSlider.IsOpen);
            return shown;
        }

        lobby.Player.SetLevel(99, 100, 0, updateView: false);
        Assert.Equal((false, false), Open());
        lobby.Player.SetLevel(100, 100, 0, updateView: false);
        lobby.Player.User_type = CommonUser.UserType.Paying;
        Assert.Equal((false, true), Open());
    }

    [Fact]
    public void EachEntryOfTheMenuIsHeardOnce()
    {
        foreach (var entry in new[] { "HowToPlay", "Settings" })
        {
            Host.PressButton("MenuButton");
            Host.Run(3);
            Host.FindButton(entry)!.Click();
            Assert.Equal((entry, 1), (entry, Host.Sound.Sounds.Count(sound => Path.GetFileNameWithoutExtension(sound.Clip.Name) == "button")));
            Host.Run(1);
            PopupManager.Instance.RemoveAllPopups();
            Host.Run(3);
        }
    }

    [Fact]
    public void TheSearchOpensWithItsOwnSoundAlone()
    {
        PopupManager.Instance.AddPopup(Host.Templates.Open("SearchingForPlayerPopup", Host.Root), AddMode.ShowAndRemove);
        var heard = Host.Sound.Sounds.Where(sound => sound.Volume > 0);
        Assert.Equal(["search-begins", "searching"], heard.Select(sound => Path.GetFileNameWithoutExtension(sound.Clip.Name)).Order());
    }

    [Theory]
    [InlineData(null, "brisko")]
    [InlineData("rummy://tessora", "tessora")]
    [InlineData("rummy://brisko --tester", "")]
    [InlineData("file:///bin/sh", "")]
    [InlineData("", "")]
    public void OnlyTheThreeGamesOwnLinksStartAProgram(string? link, string expected)
    {
        var started = "";
        Platform.Current = Platform.Current with { SwitchToBrand = brand => started += brand };
        if (link != null)
            lobby.SetSetting("BriskoRedirectionLink_Sidebar", link);

        Host.PressButton("MoreGamesTab");
        Host.PressButton("Brisko");

        Assert.Null(Host.FindButton("Kavrels"));
        Assert.Equal((expected, expected != ""), (started, LocalNotificationController.Instance.goingOutsideNoNotification));
    }

    [Theory]
    [InlineData("LR3 LR4 LR6 LR7", "LR7 LR3")]
    [InlineData("LR2 LR5 LR7", "LR7 LR2")]
    [InlineData("LR5 LR7", "LR7 LR5")]
    [InlineData("LR2 LR3 LR4 LR5 LR6", "LR6 LR3 LR4")]
    [InlineData("LR2 LR3 LR5 LR6", "LR6 LR2 LR3")]
    [InlineData("LR2 LR3 LR4 LR5", "LR2 LR3 LR4 LR5")]
    public void ALargeBannerPushesSmallOnesOutAfterTheSixthReport(string sent, string kept)
    {
        var column = lobby.Root.GetBelow<LobbyRightPanelPriority>()!;
        IEnumerable<string> Shown() => column.Node.Children.Where(slot => slot.Active).Select(slot => slot.Name);
        column.Node.Children.Each(slot => slot.Active = sent.Contains(slot.Name));
        for (var report = 1; report < 6; report++)
            column.OnBannersActivated();
        Assert.Equal(sent.Split(' '), Shown().Order());
        column.OnBannersActivated();
        Assert.Equal(kept.Split(' '), Shown());
    }

    [Fact]
    public void TheVariantRoomListsOrderedZonesFirstAndKeepsOneOfferInView()
    {
        VariantRoomPopupScene.AddZone("plain", "gVt=O");
        VariantRoomPopupScene.AddZone("empty", table: null);
        VariantRoomPopupScene.AddZone("ordered", "gVt=J", order: -1);
        CardGamesPopupManager.Instance.ShowVariantRoom(AddMode.ShowAndRemove, close_delegate: null);
        var room = Assert.IsType<RummyVariantRoomPopup>(PopupManager.Instance.GetOpenPopup);
        Node[] offers = [new(room.m_contentPlaceholder, "offer-plain"), new(room.m_contentPlaceholder, "offer-ordered")];
        var rows = room.Node.AllBelow<VariantCategoryItem>().ToList();
        string Chosen() => $"{Assert.Single(rows, row => row.m_selectedItem.Active).Node.Name} {Assert.Single(offers, offer => offer.Y == 0).Name}";
        Host.Run(1);

        Assert.Equal(["Jokers", "Oklahoma", "", "", ""], rows.Select(row => row.caption.Content));
        Assert.Equal([2, 0], rows.Take(2).Select(row => row.Banner.Index));
        Assert.Equal("room-ordered offer-ordered", Chosen());
        Host.PressButton("room-plain");
        Assert.Equal("room-plain offer-plain", Chosen());
    }

    [Fact]
    public void TheOverlayShowsTheThreeDearestTablesAndATapOnOneOnlyClosesIt()
    {
        var parser = RummyCommManager.Instance.GetRummyModelParser();
        var tables = new[] { 5000, 100, 2500, 500, 1000 }.Select(buyIn => parser.ParseRummyMatch(lobby.Table($"'bICns':{buyIn},'wId':'1'"))).ToList();
        tables.ForEach(table => table.World_id = "1");
        var closings = 0;
        RummyPopupManager.Instance.ShowTableUnlockedOverlay(tables, () => closings++);
        var overlay = Assert.IsType<OverlayTableUnlocked>(PopupManager.Instance.GetOpenPopup);
        Host.Run(1.2);
        var tiles = overlay.Node.AllBelow<MatchView>().ToList();

        Assert.Equal([1000, 2500, 5000], tiles.Select(tile => tile.RummyMatch.Buy_in));
        Host.Click(tiles[1].Node.Middle);
        Host.Run(.5);
        Assert.Equal((1, 0, false), (closings, PopupManager.Instance.ActivePopupCount, LobbyController.Instance.m_duringTableClick));
    }

    [Fact]
    public void NoTableOpensAtALevelThatAnnouncesAFeature()
    {
        RummyModelManager.Instance.Worlds = [.. RummyCommManager.Instance.GetRummyModelParser().ParseLobbyRooms(LocalServer.Rooms.Describe(LocalServer.Brand.Kavrels))];
        Assert.Equal([2, 2, 5], new[] { 2, 4, 5 }.Select(level => LobbyController.TablesUnlockedBetween(level - 1, level).Count));
        Assert.DoesNotContain(LocalServer.Rooms.Tables, table => table.MinLevel is 3 or 6 or 8 or 10 or 13 or 16 or 17);
    }
}
