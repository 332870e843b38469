using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers;
using common.controllers.purchase;
using common.ims;
using common.models;
using LocalServer;
using rummy;

namespace Client.Tests;

/// <summary>Purchases from the cashier to the server and back. Package 3 brings 150,000 coins and two vouchers.</summary>
public sealed class PurchaseTests : IDisposable
{
    private const string Late = CashierController.LatePaymentMessage;
    private const string Restored = "Purchase restored!";

    private static readonly (long, int) before = (25_000, 3);
    private static readonly (long, int) after = (175_000, 5);
    private static readonly string credit = Target.Command("validatePurchase");

    private readonly TestWorld world = new();

    private Shopper Buyer => field ??= Begin();

    private PlayShop Store => world.Backend.Get<PlayShop>();

    private Purchases Purchases => world.Backend.Get<Purchases>();

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public void Dispose() => world.Dispose();

    [Fact]
    public void APurchaseIsCreditedOnceThenConfirmedAndReported()
    {
        Purchases.UsesInvoices = true;
        Buyer.Ask("3");
        Buyer.Ask("1", showsPopup: false);
        var order = new List<string>();
        IMSController.Instance.IMSEventDataChanged += () => order.Add("messages");
        CashierController.Instance.PurchaseCompleted += (_, _) => order.Add($"completed, confirmed: {!IsPending()}");
        Buyer.Game.Press("Pay");
        Settle();
        AssertEnd("Thank you!", after, "completed 3");
        Assert.Equal(["messages", "completed, confirmed: False"], order);
        Assert.Equal(Purchases.Invoice.Paid, world.Backend.Visit(Buyer.Id, visit => visit.Player.Of<Purchases.State>().Invoices.Single().Status));

        Buyer.Game.Press("OK");
        Settle();
        Pay("1");
        // The answers are kept for a client that has missed them, but not the lobby's messages, which are long and soon out of date.
        Assert.DoesNotContain("\"ims\"", File.ReadAllText(Path.Combine(world.Backend.Folder, "state", $"player-{Buyer.Id}.json")));
        var sent = world.Backend.Get<Events>().Latest.Select(tracked => $"{tracked.Kind} {tracked.Name} {tracked.Parameters.GetValueOrDefault("af_revenue")}".Trim());
        string[] expected =
        [
            "analytics First_deposit", "analytics Purchase_start", "analytics Purchase_start", "analytics Purchase_success", "analytics Purchase_success",
            "attribution af_purchase 1.99", "attribution af_purchase 9.99", "attribution First_deposit",
        ];
        Assert.Equal(expected.Order(), sent.Order());
        var user = Buyer.Game.LogIn().User;
        Assert.Equal((CommonUser.UserType.Paying, 11.98f, 2), (user.User_type, user.Total_Deposits, user.NumberofPurchases));
    }

    [Fact]
    public void AStoreThatWasNotThereAtTheLoginIsThereForTheFirstPurchase()
    {
        world.Faults.Add(Fault.Missing(Target.Web("*/products")));
        _ = Buyer;
        world.Run(1);
        Assert.Contains(Buyer.Game.Host.TakeErrors(), error => error.Text.Contains("Purchasing will be unavailable"));
        world.Faults.Clear();
        Buyer.Ask("3");
        world.Run(3);
        Assert.NotNull(Buyer.Dialog);
    }

    [Fact]
    public void WhoPaysAfterALongWhileAlsoSeesThatHisPurchaseIsUnderWay()
    {
        Buyer.Ask("3");
        world.Run(40);
        world.Faults.Add(Fault.Delay(credit, seconds: 4));
        Buyer.Game.Press("Pay");
        world.Run(3);
        Assert.True(Popups.IsWaitingIndicationOn());
        world.Run(3);
        Assert.Equal((false, after), (Popups.IsWaitingIndicationOn(), Buyer.OnClient));
    }

    [Fact]
    public void ACancelledPaymentCanBeCompletedAndTheThirdOffersHelp()
    {
        Buyer.Ask("3");
        // The lock refuses this one, so it must not become the package of the next try.
        Buyer.Ask("1");
        for (var tries = 1; tries < 3; tries++)
        {
            Buyer.Game.Press("Cancel");
            Buyer.Game.Press("Complete purchase");
        }
        Buyer.Game.Press("Cancel");
        Settle();
        AssertEnd("Purchase Canceled", before, "canceled 3", "canceled 3", "canceled 3");
        Assert.Equal(["Help", "OK"], Buyer.Game.Host.ReachableButtons().Select(button => button.Node.Name));

        Buyer.Game.Press("OK");
        Settle();
        Store.Failure = PaymentFailure.PaymentDeclined;
        Pay("3");
        Store.Failure = null;
        Buyer.Game.Press("Try again");
        Buyer.Game.Press("Pay");
        Settle();
        Assert.Equal(("Thank you!", after), (Buyer.Popup, Buyer.OnClient));
    }

    [Theory]
    [InlineData("closed", "internet connection", 7)]
    [InlineData("missing product", "cannot be completed", 0)]
    [InlineData("unknown package", "cannot be completed", 1)]
    [InlineData("refused invoice", "restart", 1)]
    [InlineData("lost invoice", "restart", 1)]
    public void APurchaseThatCannotBeginEndsOnceWithItsReason(string trouble, string words, int errors)
    {
        Store.IsClosed = trouble == "closed";
        Store.MissingProduct = trouble == "missing product" ? "9.99_coins_3" : "";
        Purchases.UsesInvoices = trouble.EndsWith("invoice");
        Purchases.RefusesInvoices = trouble == "refused invoice";
        if (trouble == "lost invoice")
            world.Faults.Add(Fault.Silence(Target.Command("createPurchaseInvoice")));
        var package = trouble == "unknown package" ? "77" : "3";
        Buyer.Ask(package);
        Settle(40);
        Assert.Contains(words, Assert.IsType<PurchaseFailedPopup>(Popups.GetOpenPopup).m_body.Content);
        Assert.Equal((1, null), (Popups.ActivePopupCount, Buyer.Dialog));
        AssertEnd(Buyer.Popup, before, "canceled " + package);
        AssertErrors(errors);
    }

    [Fact]
    public void TheNoticeOfALoginElsewhereStaysOnTheScreenWhenThePurchaseFailsByIt()
    {
        Purchases.UsesInvoices = true;
        _ = Buyer;
        world.Faults.Add(Fault.Error(Target.Command("createPurchaseInvoice"), 801));
        Buyer.Ask("3");
        Settle();
        Assert.StartsWith("Another device", Assert.IsType<MessagePopup>(Popups.GetOpenPopup).Message);
        AssertEnd(Buyer.Popup, before, "canceled 3");
        AssertErrors(1);
    }

    [Fact]
    public void ASellerHearsOfARefusalUnlessAnOutcomeIsStillToCome()
    {
        Pay("3", showsPopup: false, seconds: .5);
        Popups.ShowWaitingIndication(CashierController.Instance, true);
        Buyer.Ask("1");
        AssertEnd("Thank you!", after, "completed 3", "canceled 1");

        Popups.RemovePopups();
        Purchases.IsBanned = true;
        Buyer.LogIn();
        Settle();
        Buyer.Ask("2");
        Assert.Equal((typeof(BanUserPopup), "canceled 2", false), (Popups.GetOpenPopup!.GetType(), Buyer.Events[^1], CashierController.Instance.IsPurchaseLocked));
    }

    [Theory]
    [InlineData("late")]
    [InlineData("payment lost")]
    [InlineData("receipt lost")]
    [InlineData("request lost")]
    [InlineData("answer lost")]
    [InlineData("answer damaged")]
    [InlineData("no answer")]
    public void APaymentWithoutItsCreditIsLateAndThenRestored(string trouble)
    {
        var payment = Target.Web(PlayShop.Path + "/pay");
        Store.LateSeconds = trouble == "late" ? 12 : 0;
        Fault? fault = trouble switch
        {
            "payment lost" => Fault.Cut(payment, times: 3),
            "receipt lost" => Fault.CutAfter(payment, times: 3),
            "request lost" => Fault.Cut(credit, times: 3),
            "answer lost" => Fault.CutAfter(credit, times: 3),
            "answer damaged" => Fault.Damage(credit, times: 3) with { After = true },
            "no answer" => Fault.Silence(credit, times: 1),
            _ => null,
        };
        if (fault != null)
            world.Faults.Add(fault);
        Pay("3", seconds: trouble == "no answer" ? 11 : 1);
        Assert.Equal((Late, before, false), (Buyer.Popup, Buyer.OnClient, Popups.IsWaitingIndicationOn()));
        Settle(40);
        AssertEnd(Restored, after, "canceled 3", "completed 3");
        Assert.Equal(1, Popups.ActivePopupCount);
        AssertErrors(trouble == "answer damaged" ? 3 : 0, "Cannot parse");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnOfferDoesNotComeBackOnceItsLatePaymentIsRestored(bool readsNews)
    {
        _ = Buyer;
        Popups.ShowMessagePopup("Offer", AddMode.ShowAndRemove);
        world.Faults.Add(Fault.CutAfter(credit, times: 3));
        Pay("3");
        Assert.Equal(Late, Buyer.Popup);
        if (readsNews)
            Buyer.Game.Press("OK");
        Settle(40);
        Assert.Equal((Restored, 1), (Buyer.Popup, Popups.ActivePopupCount));
    }

    [Fact]
    public void NewsOfALatePaymentWaitsUntilNoOpponentIsSearchedFor()
    {
        Store.LateSeconds = 12;
        Buyer.Ask("3");
        var search = ((RummyPopupManager)Popups).ShowGinSearchingForPlayers();
        Buyer.Game.Press("Pay");
        AssertWaitsFor(search, seconds: 2, Late);
        AssertWaitsFor(((RummyPopupManager)Popups).ShowGinSearchingForPlayers(), seconds: 25, Restored);
        Assert.Equal(after, Buyer.OnClient);

        void AssertWaitsFor(PopupBase search, double seconds, string news)
        {
            Settle(seconds);
            Assert.Same(search, Popups.GetOpenPopup);
            Popups.HidePopup(search);
            Settle();
            Assert.Equal(news, Buyer.Popup);
        }
    }

    [Theory]
    [InlineData("before the credit", Restored)]
    [InlineData("after the credit", "")]
    [InlineData("before the confirmation", "")]
    public void ARestartFinishesThePurchase(string moment, string popup)
    {
        world.Faults.Add(moment switch
        {
            "before the credit" => Fault.Delay(credit, 8),
            "after the credit" => Fault.CutAfter(credit),
            _ => Fault.Cut(Target.Web(PlayShop.Path + "/confirm")),
        });
        Pay("3");
        Assert.True(IsPending());
        world.Faults.Clear();
        Buyer.Events.Clear();
        // What has been paid for doesn't wait until a clock that was ahead shows that time again.
        world.SetClock(TimeSpan.FromHours(-1));
        Buyer.Restart();
        Settle(10);
        AssertEnd(popup, after, popup == "" ? [] : ["completed 3"]);
    }

    [Fact]
    public void AnAnswerThatALoginHasOvertakenCreditsNothingTwiceAndIsShown()
    {
        world.Faults.Add(Fault.Delay(credit, 4, times: 1) with { After = true });
        Pay("3");
        Buyer.LogIn();
        Settle(10);
        AssertEnd(Restored, after, "canceled 3");
    }

    [Fact]
    public void APaymentWaitsForThePlayerWhoMadeIt()
    {
        world.Faults.Add(Fault.Cut(credit));
        Pay("3");
        Buyer.LogIn(otherDevice: "guest");
        world.Faults.Clear();
        Settle(10);
        Assert.Equal((before, before), (Buyer.OnClient, Buyer.OnServer));
        Pay("1");
        Assert.Equal(45_000, Buyer.OnClient.Coins);

        Buyer.LogIn();
        Settle();
        AssertEnd(Restored, after, "canceled 3", "completed 1", "completed 3");
    }

    [Fact]
    public void ARefusedReceiptIsNeitherConfirmedNorCalledUncharged()
    {
        world.Faults.Add(Fault.Error(credit, LocalServer.Answers.NotAllowed));
        Pay("3", seconds: 10);
        Assert.Equal(("Something went wrong", true), (Buyer.Popup, IsPending()));
        AssertErrors(1, "refused");
        world.Faults.Clear();
        Buyer.Restart();
        Settle();
        AssertEnd(Restored, after, "canceled 3", "completed 3");
    }

    [Fact]
    public void TheOfferForMissingCoinsLeadsToTheTableAndItsCoinsFlyOnce()
    {
        const long Rich = 3_000_000_000;
        world.Backend.Visit(Buyer.Id, visit => visit.Player.Coins = Rich);
        Buyer.LogIn();
        SampleLobby.OpenOnStore(Buyer.Game.Host.Root);
        Settle();
        Popups.OfferMissingCoins(20_000);
        Buyer.Game.Press("$4.99");
        Buyer.Game.Press("Pay");
        world.RunUntil(() => Buyer.Game.Host.Root.GetBelow<CometOverlay>() != null);
        Assert.Null(Buyer.Game.Host.FindButton("OK"));
        var cover = Popups.ShowMessagePopup("Cover", AddMode.ShowAndKeep);
        Settle(4);
        Popups.HidePopup(cover);
        Settle(1.5);
        Assert.Null(Buyer.Game.Host.Root.GetBelow<CometOverlay>());
        Assert.Equal(Rich + 60_000, Popups.Lobby_coins_balance!.Amount);
        Buyer.Game.Press("OK");
        Settle();
        AssertEnd("", (Rich + 60_000, 3), "completed 2");
    }

    [Fact]
    public void DecliningLeadsToTheFreeCoinsAndWithoutPackagesOnlyAMessageWaits()
    {
        var game = Buyer.Game;
        Popups.OfferMissingCoins(100);
        game.Press("CloseButton");
        Settle();
        Assert.Equal(("Free coins", 1), (Buyer.Popup, Popups.ActivePopupCount));

        ModelManager.Instance.SetCashier(new());
        Popups.OfferMissingCoins(100);
        Settle();
        Assert.Equal(("Free coins", 2), (Buyer.Popup, Popups.ActivePopupCount));
        game.Press("OK");
        Settle();
        Assert.Equal("Not enough coins to play", Buyer.Popup);
        AssertErrors(1, "no cashier loaded");
    }

    [Theory]
    [InlineData(1_500, 0, 2_000)]
    [InlineData(2_000, 0, 5_000)]
    [InlineData(10_000, 0, 5_000)]
    [InlineData(500, 2, 5_000)]
    [InlineData(2_000, 1, 2_000)]
    [InlineData(2_001, 1, 5_000)]
    [InlineData(500, 3, 1_000)]
    [InlineData(500, -1, 1_000)]
    public void TheOfferedPackageCoversTheGap(long missing, int optimum, long offered)
    {
        var packages = new[] { 1_000, 2_000, 5_000 }.Select(coins => new CashierItem { GoodsList = new() { CoinsValue = coins } });
        var cashier = new Cashier { Cashier_packages = [.. packages], Optimum_group = optimum };
        Assert.Equal(offered, InsufficientFundsPopup.ChoosePackage(cashier, missing)!.GoodsList!.CoinsValue);
    }

    [Fact]
    public void ProductsAreFetchedAgainAfterAFailureAndPricesAreTheStores()
    {
        Store.PricesInEuros = true;
        var package = new Package("piggy", "Piggy bank", 2.99m, new() { Coins = 7 });
        world.Backend.Visit(Buyer.Id, visit => world.Backend.Get<Shop>().Offer(visit, package));
        var purchases = PurchaseController.Instance;
        purchases.AddExternalPackage("piggy", package.StoreId());
        world.Faults.Add(Fault.Error(Target.Web(PlayShop.Path + "/products"), 500, times: 1));
        foreach (var price in new[] { "$2.99", "2,99 €" })
        {
            purchases.UpdatePurchaser(null);
            Settle();
            Assert.Equal(price, purchases.GetLocalizedPrice("2.99", "piggy"));
        }
        AssertErrors(1, "initialization failed");

        // The payment brings what was on offer when it was made.
        Store.LateSeconds = 3;
        Pay("piggy");
        world.Backend.Visit(Buyer.Id, visit => world.Backend.Get<Shop>().Offer(visit, package with { Goods = new() { Coins = 999 } }));
        Settle(8);
        Assert.Equal(25_007, Buyer.OnClient.Coins);

        ExperimentsManager.Instance.OverrideValue("16", 2);
        Buyer.Game.StartPurchaser();
        Assert.Equal("$2.99", purchases.GetLocalizedPrice("2.99", "piggy"));
        Assert.Equal(["4.99", "4.99", null], new[] { "4.99_a_b", "game.rummy.kavrels.4.99_a_b", "4.99_a" }.Select(PurchaseControllerMobile.ExtractPriceFromExternalId));
    }

    [Fact]
    public void TheCashierIsRefreshedByTheWallClockButNotDuringAPurchase()
    {
        world.Backend.Get<Shop>().RefreshAfterAMinute = true;
        var game = Buyer.Game;
        var first = ModelManager.Instance.GetCashier();
        Assert.InRange(PurchaseController.Instance.TimeUntilUpdate, 68, 114);
        world.Skip(TimeSpan.FromSeconds(PurchaseController.Instance.TimeUntilUpdate - 4));
        Buyer.Ask("3");
        Settle(12);
        Assert.Same(first, ModelManager.Instance.GetCashier());

        // The lock opens by time, although the dialog is still there.
        world.Faults.Add(Fault.Error(Target.Web("/api/ims"), 500, times: 1));
        Settle(6);
        game.Press("Cancel");
        game.Press("CloseButton");
        Settle();
        Assert.Equal((common.comm.ConnectionErrorHandler.Message, 1), (Buyer.Popup, Popups.ActivePopupCount));
        game.Press("OK");
        Settle();
        Assert.NotSame(first, ModelManager.Instance.GetCashier());
        Assert.InRange(PurchaseController.Instance.TimeUntilUpdate, 68, 114);
    }

    [Fact]
    public void TheEditorsStoreRestoresAndTheSocialNetworkSells()
    {
        Purchases.UsesInvoices = true;
        var game = Buyer.Game;
        OtherStores.UseEditorStore(game);
        Settle();
        Buyer.Ask("3");
        world.RunUntil(() => Buyer.Dialog != null);
        Buyer.Dialog!.m_outcome.Chosen = 1;
        game.Press("Pay");
        Settle(3);
        Assert.Equal((Late, before), (Buyer.Popup, Buyer.OnServer));
        foreach (var _ in new[] { "restores", "has nothing left" })
        {
            Buyer.LogIn();
            Settle();
            Assert.Equal((Restored, after, after), (Buyer.Popup, Buyer.OnClient, Buyer.OnServer));
        }

        Popups.RemovePopups();
        OtherStores.UseSocialNetwork(game);
        Settle();
        foreach (var answer in new[] { "Cancel", "Yes" })
        {
            Buyer.Ask("1");
            game.Press(answer);
            Settle(3);
        }
        Assert.Equal(("Thank you!", 195_000), (Buyer.Popup, Buyer.OnClient.Coins));
        Assert.Equal([1, 4, 1], world.Backend.Visit(Buyer.Id, visit => visit.Player.Of<Purchases.State>().Invoices.Select(invoice => invoice.Status).ToList()));
    }

    private Shopper Begin()
    {
        var buyer = new Shopper(world);
        Settle();
        return buyer;
    }

    private void Settle(double seconds = 1)
    {
        const double Step = .1;
        for (var left = seconds; left > Step / 2; left -= Step)
            world.Step(Step);
    }

    private void Pay(string packageId, bool showsPopup = true, double seconds = 1)
    {
        Buyer.Ask(packageId, showsPopup);
        Buyer.Game.Press("Pay");
        Settle(seconds);
    }

    private void AssertErrors(int count, string words = "")
    {
        var errors = Buyer.Game.Host.TakeErrors();
        Assert.Equal(count, errors.Count);
        Assert.All(errors, error => Assert.Contains(words, error.Text));
    }

    private bool IsPending() => world.Backend.Run(() => Store.Payments.Exists(payment => !payment.IsConfirmed));

    private void AssertEnd(string popup, (long, int) owned, params string[] events)
    {
        Assert.Equal(events, Buyer.Events);
        Assert.Equal((popup, owned, owned), (Buyer.Popup, Buyer.OnClient, Buyer.OnServer));
        Assert.Equal((false, false), (IsPending(), Popups.IsWaitingIndicationOn()));
    }
}
