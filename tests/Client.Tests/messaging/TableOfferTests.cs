/*
 * Plays real matches against the local server to check the coin offer that a poor player sees in
 * the banner beside the table. SitDownPoor brings a match to the player's own turn and lowers his
 * coins, and waits until the offer's button is there. One test then buys coins in mid-turn or at
 * the round's end and plays the match out, the other opens and closes the offer's panel in several
 * ways. Both work through singletons such as the popup manager and the banner strip, so the match
 * must exist before they are read.
 */
using cardGames;
using cardGames.views.popups;
using common.controllers;
using common.controllers.purchase;
using common.ims.views;
using Engine;
using LocalServer;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The offer beside a real table.</summary>
public sealed class TableOfferTests
{
    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static TableBannerView Strip => TableBannerView.Instance!;

    private static Group Panel => Strip.m_banner2.Find("Panel")!.Get<Group>()!;

    /// <summary>
    /// The match stands still because Plays is false, so the turn does not pass while a test
    /// handles the offer. The coins are lowered inside the same visit that builds the messages, so
    /// these are chosen for a balance of 150.
    /// </summary>
    private static LiveMatch SitDownPoor(string deal)
    {
        var match = new LiveMatch(deal) { Plays = false };
        match.RunToOwnTurn();
        // The next deal's messages, for a player who has lost most of his coins.
        SampleMessages.Deliver(match.World.Backend.Visit(LiveMatch.PlayerId, visit =>
        {
            visit.Player.Coins = 150;
            return match.World.Backend.Get<Messages>().Deliver(visit, Occasion.Deal).ToJsonString();
        }));
        PurchaseController.Instance.UpdatePurchaser(null);
        Strip.Init(isFromLoseFocus: false);
        match.World.RunUntil(() => match.Game.Host.FindButton("btn_tooltip") != null);
        return match;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CoinsAreBoughtDuringTheMatchWhichGoesOn(bool atRoundEnd)
    {
        using var match = SitDownPoor(atRoundEnd ? "knock" : "passes");
        match.Game.Press("btn_tooltip");
        match.World.RunUntil(() => match.Game.Host.FindButton("Button") != null);
        // At the round's end the purchase starts from the cashier while the end-of-round overlay
        // is open, otherwise from the button in the panel. Both ways meet again at "Pay".
        if (atRoundEnd)
        {
            match.Plays = true;
            match.World.RunUntil(() => Popups.GetOpenPopup is OverlayEndRound, gameSeconds: 120);
            match.Plays = false;
            CashierController.Instance.BuyPackage("1", default);
        }
        else
        {
            match.Game.Press("Button");
        }
        match.Game.Press("Pay");
        match.World.RunUntil(() => Popups.GetOpenPopup is PurchasePopup);
        match.Game.Press("OK");
        match.World.RunUntil(() => Popups.ActivePopupCount == 0);
        var round = LiveMatch.Model!.GetRoundNumber();
        // The next round may have begun by now, in which case its number no longer rises. The
        // state below EndRound ends the wait then.
        if (atRoundEnd)
            match.World.RunUntil(() => LiveMatch.Model.GetRoundNumber() > round || LiveMatch.Model.State < RummyGameState.EndRound, gameSeconds: 60);
        match.PlayOn();
        match.AssertBalanceAgrees();
        // With enough coins for two more matches there is no offer.
        Assert.Null(Strip.m_banner2.Find("btn_tooltip"));
    }

    [Fact]
    public void ThePanelLeavesWithAClickBesideItWithTheAppAndWithItsBanner()
    {
        using var match = SitDownPoor("passes");
        Open();
        // A second press on the button leaves the open panel open: its opacity is still 1.
        match.Game.Press("btn_tooltip");
        match.World.Run(.5);
        Assert.Equal(1, Panel.Opacity);

        Strip.Button_CloseTooltip();
        AssertClosed();
        Open();
        // Escape must be used up by the panel and bring up no popup.
        match.Game.Host.PressKey(KeyCode.Escape);
        AssertClosed();
        Assert.False(Popups.IsPopupShown);
        Open();
        match.Game.Host.SetMinimised(true);
        match.World.Step();
        Assert.False(Strip.m_closeBanner.Active);
        match.Game.Host.SetMinimised(false);
        match.World.Run(3);
        Open();
        // Destroying the banner under an open panel must also switch off m_closeBanner. Minimising
        // once more then runs without that banner, and the match must still play to its end.
        Strip.m_banner2.GetBelow<IMSBannerView_v2>()!.Node.Destroy();
        match.World.Run(.5);
        Assert.False(Strip.m_closeBanner.Active);
        match.Game.Host.SetMinimised(true);
        match.World.Step();
        match.Game.Host.SetMinimised(false);
        match.PlayOn();

        void Open()
        {
            match.Game.Press("btn_tooltip");
            match.World.Run(.5);
            Assert.Equal((1, true), (Panel.Opacity, Strip.m_closeBanner.Active));
        }

        void AssertClosed()
        {
            match.World.Run(.5);
            Assert.Equal((0, false), (Panel.Opacity, Strip.m_closeBanner.Active));
        }
    }
}
