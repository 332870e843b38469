using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers.purchase;
using common.ims;
using common.ims.views;
using Engine;
using LocalServer;

namespace Client.Tests;

/// <summary>Purchases of the marked package, which brings 150,000 coins, and of the offer that follows them.</summary>
public sealed class MultiplierTests : IDisposable
{
    private const int TimesTwo = 3;

    private readonly TestWorld world = new(seed: 7);
    private readonly Shopper buyer;

    /// <summary>The coins of each result popup.</summary>
    private readonly List<PurchasePopup> results = [];

    public MultiplierTests()
    {
        world.Backend.Get<Multiplier>().IsAlwaysDue = true;
        world.Backend.Get<Draws>().Outcome = TimesTwo;
        buyer = new(world);
        buyer.Game.Host.ComponentCreated += component =>
        {
            if (component is PurchasePopup result)
                results.Add(result);
        };
    }

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static IMSMGAPPopup? Offer => Popups.GetOpenPopup as IMSMGAPPopup;

    public void Dispose() => world.Dispose();

    private void BuyMarkedPackage()
    {
        buyer.Ask("3");
        buyer.Game.Press("Pay");
        world.RunUntil(() => Popups.GetOpenPopup != null);
    }

    private void RunToOffer()
    {
        BuyMarkedPackage();
        world.RunUntil(() => Popups.GetOpenPopup is AutoMessagePopup message && message.m_message.Content.StartsWith("Wait for it..."));
        world.RunUntil(() => Offer != null && buyer.Game.Host.FindButton("buyBtn") != null);
        world.Run(1);
    }

    private void Spin()
    {
        RunToOffer();
        buyer.Game.Press("buyBtn");
        world.RunUntil(() => buyer.Dialog != null);
    }

    private void SpinAndPay()
    {
        Spin();
        buyer.Game.Press("Pay");
    }

    [Theory]
    [InlineData("the message is closed", 150_000)]
    [InlineData("left while it loads", 150_000)]
    [InlineData("left", 150_000)]
    [InlineData("left by the back key", 150_000)]
    [InlineData("left after a late payment", 150_000)]
    [InlineData("payment cancelled, then left", 150_000)]
    [InlineData("taken away under the message", 150_000)]
    [InlineData("taken away", 150_000)]
    [InlineData("taken away under its question", 150_000)]
    [InlineData("taken away before the payment", 150_000, 300_000)]
    [InlineData("taken away before a cancelled payment", 150_000)]
    [InlineData("taken away during the reveal", 450_000)]
    [InlineData("collected", 450_000)]
    [InlineData("broken template", 150_000)]
    [InlineData("no event", 150_000)]
    public void HoweverTheOfferEndsWhatWasBoughtIsShownOnce(string end, params int[] coins)
    {
        var before = buyer.OnServer.Coins;
        switch (end)
        {
            case "the message is closed":
                BuyMarkedPackage();
                Popups.HidePopup();
                world.RunUntil(() => Offer != null);
                Popups.HidePopup();
                break;
            case "left while it loads":
                world.Faults.Add(Fault.Delay(Target.Content("*/Messages/multiplier.bundle"), seconds: 4));
                BuyMarkedPackage();
                Popups.HidePopup();
                world.RunUntil(() => Offer != null);
                Offer!.OnBackButtonClicked();
                Assert.Empty(buyer.Game.Host.TakeErrors());
                break;
            case "left":
                RunToOffer();
                buyer.Game.Press("closeBtn");
                buyer.Game.Press("Stay");
                buyer.Game.Press("closeBtn");
                buyer.Game.Press("Leave");
                break;
            case "left after a late payment":
                world.Backend.Get<PlayShop>().LateSeconds = 12;
                RunToOffer();
                buyer.Game.Press("closeBtn");
                buyer.Game.Press("Leave");
                break;
            case "left by the back key":
                RunToOffer();
                // It asks, takes the question away, and asks again.
                for (var presses = 0; presses < 3; presses++)
                    Offer!.OnBackButtonClicked();
                buyer.Game.Press("Leave");
                break;
            case "payment cancelled, then left":
                Spin();
                buyer.Game.Press("Cancel");
                world.RunUntil(() => Popups.GetOpenPopup is PurchaseFailedPopup);
                Popups.HidePopup();
                world.RunUntil(() => Offer != null);
                buyer.Game.Press("closeBtn");
                buyer.Game.Press("Leave");
                break;
            case "taken away under the message":
                BuyMarkedPackage();
                Popups.RemovePopups();
                break;
            case "taken away":
                RunToOffer();
                Popups.RemovePopups();
                break;
            case "taken away under its question":
                RunToOffer();
                buyer.Game.Press("closeBtn");
                Popups.RemovePopups();
                world.Step();
                Assert.False(Popups.Node.Find("over_popups")!.Active);
                break;
            case "taken away before the payment":
                Spin();
                Popups.RemovePopups();
                world.Run(1);
                buyer.Game.Press("Pay");
                break;
            case "taken away before a cancelled payment":
                Spin();
                Popups.RemovePopups();
                buyer.Game.Press("Cancel");
                world.RunUntil(() => Popups.GetOpenPopup is PurchaseFailedPopup);
                Popups.HidePopup();
                break;
            case "taken away during the reveal":
                SpinAndPay();
                world.Run(2);
                Popups.RemovePopups();
                break;
            case "collected":
                SpinAndPay();
                buyer.Game.Host.Run(5);
                buyer.Game.Press("collectBtn");
                break;
            case "broken template":
                world.Backend.Get<Multiplier>().HasBrokenTemplate = true;
                BuyMarkedPackage();
                break;
            case "no event":
                // The event that opens the offer doesn't come.
                IMSController.Instance.IMSEventDataChanged += IMSController.Instance.ClearEvents;
                BuyMarkedPackage();
                break;
        }
        world.RunUntil(() => results.Count > 0);
        world.Run(8);
        buyer.Game.Host.TakeErrors();
        Assert.Same(results[^1], Popups.GetOpenPopup);
        Assert.Equal(coins, results.Select(CoinsIn));
        Assert.Equal(before + coins.Sum(), buyer.OnServer.Coins);
        Assert.Equal(buyer.OnServer, buyer.OnClient);
    }

    // The last outcome is an amount that the offer doesn't have.
    [Theory]
    [InlineData("", 1, "Spin1", "150,000")]
    [InlineData("", 2, "Spin1.5", "225,000")]
    [InlineData("", 6, "Spin5", "750,000")]
    [InlineData("", 7, "Won", null)]
    [InlineData("multiplier-version-1", 4, "Spin2.5", "375,000")]
    [InlineData("multiplier-version-1", 7, "Won", null)]
    [InlineData("multiplier-version-2", 5, "Spin3", "450,000")]
    [InlineData("multiplier-version-2", 7, "Won", null)]
    public void TheRevealShowsTheFactorThatWasCredited(string sample, int outcome, string reveal, string? sum)
    {
        world.Backend.Get<Draws>().Outcome = outcome;
        world.Backend.Get<Draws>().CreditsNoOutcome = outcome == 7;
        if (sample != "")
            buyer.Game.Do(() => buyer.Game.GiveSample(sample));
        SpinAndPay();
        var content = Offer!.m_content.Children[0];
        world.RunUntil(() => content.Get<Animator>()!.State == reveal);
        world.RunUntil(() => buyer.Game.Host.FindButton("collectBtn") != null);
        Assert.Equal(sum, content.FindDeepChildren("Win").Find(text => text.IsActive)?.Get<Text>()!.Content.Replace("<sprite=1>", ""));
        buyer.Game.Press("collectBtn");
        world.RunUntil(() => results.Count == 1);
        Assert.Equal(buyer.OnServer, buyer.OnClient);
    }

    [Theory]
    [InlineData(60_000, 2.1f, 126_000)]
    [InlineData(3_000_000_001, 1.5f, 4_500_000_002)]
    public void TheSumIsExact(long coins, float factor, long sum) => Assert.Equal(sum, IMSMGAPPopup.Multiply(coins, factor));

    [Fact]
    public void ThePackageIsMarkedOnceADayFromTheThirdMatchOn()
    {
        world.Backend.Get<Multiplier>().IsAlwaysDue = false;
        for (var match = 0; match < 3; match++)
        {
            Assert.False(IsMarked());
            world.Backend.Visit(buyer.Id, visit => visit.EndMatch(new(MatchOutcome.Won, "G", BuyIn: 100)));
        }
        Assert.True(IsMarked());
        RunToOffer();
        Assert.False(ModelManager.Instance.GetCashier()!.Cashier_packages.Exists(package => package.GoodsList!.MGAP));
        Popups.RemovePopups();
        Assert.False(IsMarked());
        world.Skip(TimeSpan.FromDays(1));
        Assert.True(IsMarked());

        bool IsMarked()
        {
            buyer.LogIn();
            return ModelManager.Instance.GetCashier()!.Cashier_packages.Exists(package => package.GoodsList!.MGAP);
        }
    }

    [Fact]
    public void ARefreshThatIsOlderThanThePurchaseDoesNotMarkThePackageAgain()
    {
        world.Backend.Get<Multiplier>().IsAlwaysDue = false;
        for (var match = 0; match < 3; match++)
            world.Backend.Visit(buyer.Id, visit => visit.EndMatch(new(MatchOutcome.Won, "G", BuyIn: 100)));
        buyer.LogIn();
        world.Faults.Add(Fault.Delay(Target.Command("ims"), seconds: 10, times: 1) with { After = true });
        PurchaseController.Instance.TestUpdateIMS();
        world.Step();
        BuyMarkedPackage();
        world.Run(12);
        Assert.False(ModelManager.Instance.GetCashier()!.Cashier_packages.Exists(package => package.GoodsList!.MGAP));
    }

    private static int CoinsIn(PurchasePopup popup)
    {
        var amount = popup.m_goods.Node.AllBelow<Text>(onlyActive: true).First(text => text.Content.Contains("000")).Content;
        return int.Parse(amount.Replace("<sprite=1>", "").Replace("<sprite=0>", "").Replace(",", ""));
    }
}
