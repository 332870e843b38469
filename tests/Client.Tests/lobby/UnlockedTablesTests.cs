using cardGames.models;
using common;
using common.models;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using rummy.views.popups;
using MatchView = rummy.views.MatchView;

namespace Client.Tests;

public sealed class UnlockedTablesTests
{
    [Fact]
    public void ALevelUpShowsItsTablesAtTheEndScreenAndNotAgainInTheLobby()
    {
        using var match = new LiveMatch("gin", TestTables.SingleRound, seat: "W");
        match.World.RunUntil(() => LiveMatch.Surface != null);
        match.World.Backend.Visit(LiveMatch.PlayerId, visit => { visit.Player.Level = 21; });
        match.World.Backend.Get<Rewards>().AlmostLevelUp(LiveMatch.PlayerId);
        var vouchers = new VouchersGroup { TableFilterData = new RummyTableFilterData { MinBuyIn = 100_000, MaxBuyIn = 100_000 } };
        vouchers.AddVoucher(new("later", DateTime.MaxValue, 100_000));
        ModelManager.Instance.Vouchers.Add(vouchers);
        var popups = PopupManager.Instance;

        match.World.RunUntil(() => popups.GetOpenPopup is OverlayTableUnlocked, gameSeconds: 120);
        var overlay = (OverlayTableUnlocked)popups.GetOpenPopup!;
        match.World.Run(3);

        var controls = OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()!.EndGameUserControls;
        Assert.False(controls.Node.Active);
        var tile = Assert.Single(overlay.m_container.Children).Get<MatchView>()!;
        Assert.Equal(100_000, tile.RummyMatch!.Buy_in);
        // It names the price, and has no button on which the number of vouchers could hang.
        Assert.NotNull(RummyVoucherController.Instance.GetVouchersByRummyMatch(tile.RummyMatch));
        Assert.False(tile.m_voucherView.Node.Active);
        // The tile takes no click, so this tap on it closes the overlay.
        match.Game.Host.Click(overlay.Node);
        match.World.RunUntil(() => controls.Node.Active);
        match.Game.Press("Lobby");
        match.World.RunUntil(() => LiveMatch.IsInLobby);
        match.World.Run(1);
        Assert.IsNotType<OverlayTableUnlocked>(popups.GetOpenPopup);
    }

    [Fact]
    public void WhoClosesTheWindowBeforeHeIsToldIsToldAfterTheNextLogin()
    {
        using var match = new LiveMatch("gin", TestTables.SingleRound, seat: "W");
        match.World.Backend.Visit(LiveMatch.PlayerId, visit => { visit.Player.Level = 21; });
        match.World.Backend.Get<Rewards>().AlmostLevelUp(LiveMatch.PlayerId);
        match.World.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null, gameSeconds: 120);

        match.Game.Dispose();
        match.World.Launch(SamplePlayer.Device).RunToLobby();
        match.World.RunUntil(() => PopupManager.Instance.GetOpenPopup is OverlayTableUnlocked);
    }
}
