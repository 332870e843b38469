using common.comm;
using common.controllers.purchase;
using LocalServer;

namespace Client.Tests;

/// <summary>What the server credits for the receipts that it is shown.</summary>
public sealed class ReceiptTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyThePayersOwnReceiptCountsAndOnlyOnce(bool isTestMode)
    {
        using var world = new TestWorld(configure: options => options with { IsTestMode = isTestMode });
        var buyer = new Shopper(world);
        buyer.PayWithoutCredit("1");
        var receipt = world.Backend.Run(() => world.Backend.Get<PlayShop>().Payments.Single().Receipt);
        var stranger = world.Join("stranger");
        stranger.LogIn();

        Assert.Equal("Refused 25000", Show(buyer.Game, "0123456789ABCDEF0123456789ABCDEF", "1"));
        Assert.Equal("Refused 25000", Show(buyer.Game, "", "1"));
        Assert.Equal("Refused 25000", Show(buyer.Game, receipt, "6"));
        Assert.Equal("Refused 25000", Show(stranger, receipt, "1"));
        Assert.Equal("Credited 45000", Show(buyer.Game, receipt, ""));
        Assert.Equal("Credited 45000", Show(buyer.Game, receipt, "1"));
        world.StartServer();
        buyer.Game.LogIn();
        Assert.Equal("CreditedEarlier 45000", Show(buyer.Game, receipt, "1"));
        for (var times = 0; times < 2; times++)
            Assert.Equal(isTestMode ? "Credited 105000" : "Refused 45000", Show(buyer.Game, StoreControllerEditor.TestReceipt, "2"));

        string Show(TestGame game, string shown, string packageId)
        {
            var answer = game.Ask<CreditAnswer>(done => CommManager.Instance.ValidatePurchase(new(shown, "7", packageId, InvoiceId: null, default), done));
            return $"{answer.GetType().Name} {buyer.OnServer.Coins}";
        }
    }
}
