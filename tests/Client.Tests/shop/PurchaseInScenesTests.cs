using cardGames;
using cardGames.views.popups;
using common.controllers;
using LocalServer;

namespace Client.Tests;

/// <summary>Payments that complete while the game is busy with something else.</summary>
public sealed class PurchaseInScenesTests
{
    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    [Fact]
    public void ARestoredPurchaseWaitsForTheLobbyAndFliesIntoItsHeader()
    {
        using var world = new TestWorld();
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        var buyer = new Shopper(world);
        buyer.PayWithoutCredit("1");
        buyer.Game.Dispose();

        var game = world.Launch("buyer").RunToLobby();
        world.RunUntil(() => Popups.GetOpenPopup is PurchasePopup);
        Assert.Equal(("Purchase restored!", 25_000), (((PurchasePopup)Popups.GetOpenPopup!).m_title.Content, Popups.Lobby_coins_balance!.Amount));
        game.Press("OK");
        Assert.Equal(45_000, Popups.Lobby_coins_balance.Amount);
    }

    [Fact]
    public void AtATableTheResultIsShownAndTheMatchGoesOn()
    {
        using var match = LiveMatch.AtOwnTurn();
        CashierController.Instance.BuyPackage("1", default);
        match.Game.Press("Pay");
        match.World.RunUntil(() => Popups.GetOpenPopup is PurchasePopup);
        match.Game.Press("OK");
        match.World.RunUntil(() => Popups.ActivePopupCount == 0);
        match.PlayOn();
        match.AssertBalanceAgrees();
    }
}
