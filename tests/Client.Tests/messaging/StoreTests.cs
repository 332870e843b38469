using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.controllers;
using common.ims.views;
using common.views;
using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class StoreTests : MessageRun
{
    private IMSCashierPopup Open(string sample, OpenType openType = OpenType.OTHER, bool onGemPage = false)
    {
        ClosePopups();
        Game.GiveSample(sample);
        var store = (IMSCashierPopup)SampleMessages.OpenStore(openType, onGemPage)!;
        AwaitContent();
        World.Run(.6);
        return store;
    }

    private static string Slot(IMSCashierPopup store, int number) => TextsOf(store.Node.Find($"CashierItem{number}")!);

    [Fact]
    public void ARefreshRenewsTheOpenStoreAndNotOneThatIsClosing()
    {
        var first = Popups.ShowCashierIMSPopup(AddMode.ShowAndRemove, openGemsStore: false, openGemsStoreFromMiniGame: false, OpenType.OTHER)!;
        World.Run(1);
        var isOver = false;
        Popups.OnLastPopupClosed += () => isOver = true;
        Popups.RefreshCashier();
        World.Run(1);
        Assert.True(Popups.GetOpenPopup is IMSCashierPopup renewed && renewed != first && !isOver);

        Popups.HidePopup();
        Popups.RefreshCashier();
        World.Run(1);
        Assert.Equal(0, Popups.ActivePopupCount);
    }

    [Fact]
    public void EachLayoutShowsThePackages()
    {
        (string Sample, string First, string Third)[] cases =
        [
            ("", "20,000 | $1.99", "1000 | x2 | 150,000 | WAS 100,000 | $9.99 | 50% MORE"),
            ("store-version-1", "20,000 | $1.99", "150,000 | 1000 | 2 | $9.99 | 50% | MORE"),
            ("store-oldest", "20,000 | $1.99", "150,000 | + | 2 | × | 1000 | 50% | MORE | $9.99"),
        ];
        Assert.Equal(cases, cases.Select(entry => Open(entry.Sample) is var store ? (entry.Sample, Slot(store, 1), Slot(store, 3)) : default));

        var levels = new[] { 19, 20, 219, 220 }.Select(level =>
        {
            ModelManager.Instance.GetUser()!.SetLevel(level, 10, 0, updateView: false);
            return ((IMSCashierPopup)Popups.GetOpenPopup!).GetLevelText();
        });
        Assert.Equal(["1-19", "20-59", "180-219", "220+"], levels);
    }

    /// <summary>Returns what the server offers for money in normal play and in each sample.</summary>
    private List<(string Sample, JsonNode Offer)> AllOffers()
    {
        var messages = World.Backend.Get<Messages>();
        var offers = new List<(string, JsonNode)>();
        foreach (var sample in messages.Samples.Select(sample => sample.Name).ToList())
        {
            var answer = new JsonObject();
            messages.Sample = sample;
            World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => messages.AtLogin(visit, answer));
            var entries = answer["ims"]!["iZMp"]!.AsObject().SelectMany(zone => zone.Value!["dCt"]!["cot"]!.AsArray());
            offers.AddRange(entries.Where(entry => entry!["cot"] != null && entry["gds"] != null).Select(entry => (sample, entry!)));
        }
        return offers;
    }

    /// <summary>Offers say how much more they give, so nobody may find more coins for the same money in the store.</summary>
    [Fact]
    public void NoOfferGivesFewerCoinsThanTheStore() => Assert.All(AllOffers().Where(entry => (long)entry.Offer["gds"]! > 0), entry =>
    {
        var inStore = Shop.Packages.Where(package => package.Price <= (decimal)entry.Offer["cot"]!).Max(package => package.Goods.Coins);
        Assert.True((long)entry.Offer["gds"]! >= inStore, $"{entry.Sample}: {entry.Offer["gds"]} coins for ${entry.Offer["cot"]}, and {inStore} in the store");
    });

    /// <summary>Tickets for which there is no room are lost, and the store can only show that none fits.</summary>
    [Fact]
    public void NoOfferSellsTicketsOfWhichOnlySomeMayFit()
    {
        var tickets = AllOffers().SelectMany(entry => entry.Offer["gLt"]?.AsArray().OfType<JsonObject>() ?? []).Where(good => (string?)good["gTe"] == "T").ToList();
        Assert.NotEmpty(tickets);
        Assert.All(tickets, good => Assert.Equal(1, (int)good["quy"]!));
    }

    [Fact]
    public void TurningThePagesLeavesNothingOfTheOtherOne()
    {
        var store = Open("banner-store", onGemPage: true);
        var coinPage = TextsOf(store.Node.Find("ItemsHolder")!);
        Assert.Contains("WAS", coinPage);
        Assert.False(store.Node.Find("GemStoreButtons")!.Active);

        Send("gems", $$""" "tId":"POG",{{Selling(("""{"gTe":"G","id":1,"quy":20}""", 0), (Coins500, 10))}} """);
        ClosePopups();
        store = (IMSCashierPopup)SampleMessages.OpenStore(onGemPage: true)!;
        for (var turn = 0; turn < 2; turn++)
        {
            World.Run(.6);
            Assert.Equal("20x | $0.99 | 500 | $1.99 | 10% MORE", TextsOf(store.Node.Find("Page")!));
            Game.Press("CoinStore");
            World.Run(.6);
            Assert.Equal(coinPage, TextsOf(store.Node.Find("ItemsHolder")!));
            Assert.Single(store.Node.AllBelow<IMSBannerView_v2>());
            Assert.All(store.Node.FindDeepChildren("GV_Placeholder"), place => Assert.True(place.AllBelow<GoodsListView>().Count() <= 1));
            Game.Press("GemStore");
        }
    }

    [Fact]
    public void TheCloseButtonWaitsAfterOpeningAndDuringAPurchase()
    {
        var store = Open("", OpenType.ACTION);
        Game.Press("CloseButton");
        Assert.False(store.IsClosing);
        ClosePopups();

        var seller = new Seller();
        store = Host.Templates.Open<IMSCashierPopup>(Popups.m_popups.Node);
        store.InitPopup(seller, ModelManager.Instance.GetCashier()!, user: null, openGemsStore: false, openGemsStoreFromMiniGame: false, shouldWait: false);
        Popups.AddPopup(store.Node);
        World.Run(.6);
        Game.Press("$9.99");
        store.OnBackButtonClicked();
        Assert.False(store.IsClosing);
        Assert.Equal(["3 from cashier"], seller.Bought);
        Assert.Equal("3", Assert.Single(Reported(MessageTracking.Click)).Parameters["pId"]);
        World.Step(15);
        Game.Press("CloseButton");
        Assert.True(store.IsClosing);
    }

    [Fact]
    public void ClosingTheStoreIsAnEventUnlessTheMiniGameOpenedIt()
    {
        Open("event-6").CloseButtonClicked();
        World.RunUntil(() => Popups.GetOpenPopup is IMSPOPopup);
        ClosePopups();

        Ims.ExecuteDecision(new(93, 0, [], []));
        Popups.HidePopup();
        World.Run(.6);
        Assert.Equal(0, Popups.ActivePopupCount);
    }

    private sealed class Seller : ICashierController
    {
        public List<string> Bought { get; } = [];

        public Template DefaultCashierTemplate => CashierController.Instance.DefaultCashierTemplate;

        public event Action<string, common.ims.model.IMSGoodsList>? PurchaseCompleted { add { } remove { } }

        public event Action<string>? PurchaseCanceled { add { } remove { } }

        public void BuyPackage(string packageId, PurchaseTrackingData origin, bool showPurchasePopup, AddMode addMode) => Bought.Add($"{packageId} from {origin.imsMetaData}");
    }
}
