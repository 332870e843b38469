using cardGames;
using cardGames.views.popups;
using common;
using common.controllers;
using common.ims;
using common.ims.views;
using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class RaffleTests : IDisposable
{
    private readonly TestWorld world = new(seed: 7);
    private readonly Shopper buyer;

    public RaffleTests() => buyer = new(world, SamplePlayer.Device);

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static RafflePOPopup? Raffle => Popups.GetOpenPopup as RafflePOPopup;

    public void Dispose() => world.Dispose();

    private Node Open(string sample = "")
    {
        buyer.Game.GiveSample(sample);
        IMSController.Instance.ExecuteAction(IMSController.Instance.FindIZoneById("raffle-banner")!);
        world.RunUntil(() => buyer.Game.Host.FindButton("closeBtn") != null);
        return Raffle!.m_content.Children[0];
    }

    private void Buy(string button)
    {
        buyer.Game.Press(button);
        world.RunUntil(() => buyer.Dialog != null);
    }

    [Theory]
    [InlineData("", "buyBtn_1", 1, "Chest1Holds1", "60,000")]
    [InlineData("", "buyBtn_3", 4, "Chest3Holds4", "300,000")]
    [InlineData("raffle-version-0", "buyBtn", 2, "animTrigger_2", "90,000")]
    [InlineData("raffle-version-1", "buyBtn", 4, "animTrigger_4", "300,000")]
    [InlineData("raffle-version-2", "buyBtn_2", 3, "btn2_index3_anim1", "120,000")]
    [InlineData("raffle-version-3", "buyBtn_3", 2, "btn3_index2_anim1", "90,000")]
    public void TheRevealShowsWhatWasCreditedAndItsCoinsFly(string sample, string button, int outcome, string reveal, string coins)
    {
        world.Backend.Get<Draws>().Outcome = outcome;
        var content = Open(sample);
        var flights = new List<long>();
        Raffle!.OnPrizeAwarded += flights.Add;
        Buy(button);
        buyer.Game.Press("Pay");
        world.RunUntil(() => content.Get<Animator>()!.State == reveal);
        world.RunUntil(() => buyer.Game.Host.Sound.Sounds.Any(sound => sound.Clip.Name == "cues/wheel-prize"), gameSeconds: 3);
        world.RunUntil(() => flights.Count > 0);
        Assert.Equal(coins, content.FindDeepChildren("Reward_Amount_Text").Find(text => text.IsActive)!.Get<Text>()!.Content.Replace("<sprite=1>", ""));
        Assert.Equal(long.Parse(coins.Replace(",", "")), Assert.Single(flights));
        buyer.Game.Press("closeBtn");
        world.RunUntil(() => Popups.ActivePopupCount == 0);
        Assert.Equal(buyer.OnServer, buyer.OnClient);
    }

    [Fact]
    public void ThePrizeIsDrawnOnceEvenIfTheAnswerIsLost()
    {
        world.Backend.Get<Draws>().Outcome = 2;
        world.Faults.Add(Fault.CutAfter(Target.Command("validatePurchase"), times: 1));
        var before = buyer.OnServer.Coins;
        Open();
        Buy("buyBtn_1");
        buyer.Game.Press("Pay");
        world.RunUntil(() => buyer.OnServer.Coins != before);
        world.Backend.Get<Draws>().Outcome = 4;
        world.RunUntil(() => buyer.Events.Contains("completed raffle"));
        Assert.Equal(before + 90_000, buyer.OnClient.Coins);
        Assert.Equal(buyer.OnServer, buyer.OnClient);
    }

    [Fact]
    public void APrizeThatWasPaidLateIsShownOnce()
    {
        world.Backend.Get<PlayShop>().LateSeconds = 12;
        Open();
        var flights = 0;
        Raffle!.OnPrizeAwarded += _ => flights++;
        Buy("buyBtn_1");
        buyer.Game.Press("Pay");
        world.RunUntil(() => Popups.GetOpenPopup is PurchasePopup);
        Popups.HidePopup();
        world.Run(8);
        Assert.Equal((0, 0), (Popups.ActivePopupCount, flights));
        Assert.Equal(buyer.OnServer, buyer.OnClient);
    }

    [Fact]
    public void ItAsksOnceBeforeItIsLeftUnlessAPurchaseHasBegun()
    {
        Open();
        buyer.Game.Press("closeBtn");
        world.RunUntil(() => buyer.Game.Host.FindButton("Stay") != null);
        Raffle!.OnBackButtonClicked();
        Assert.False(Popups.Node.Find("over_popups")!.Active);
        buyer.Game.Press("closeBtn");
        buyer.Game.Press("Leave");
        world.RunUntil(() => Popups.ActivePopupCount == 0);

        Open();
        Buy("buyBtn_1");
        buyer.Game.Press("Cancel");
        world.RunUntil(() => Popups.GetOpenPopup is PurchaseFailedPopup);
        Popups.HidePopup();
        world.RunUntil(() => Raffle != null);
        buyer.Game.Press("closeBtn");
        world.RunUntil(() => Popups.ActivePopupCount == 0);
    }

    [Fact]
    public void AnAmountThatIsNoOutcomeAndAnotherPackageRevealNothing()
    {
        var content = Open();
        CashierController.Instance.BuyPackage("1", default, purchasePopupAddMode: AddMode.ShowAndKeep);
        buyer.Game.Press("Pay");
        world.RunUntil(() => Popups.GetOpenPopup is PurchasePopup);
        Popups.HidePopup();
        world.RunUntil(() => Raffle != null);
        world.Run(1);
        Assert.Equal("Appear", content.Get<Animator>()!.State);
        Popups.RemovePopups();

        world.Backend.Get<Draws>().CreditsNoOutcome = true;
        Open();
        Buy("buyBtn_1");
        buyer.Game.Press("Pay");
        world.RunUntil(() => Popups.GetOpenPopup is PurchaseFailedPopup);
        Assert.Equal("Something went wrong", buyer.Popup);
        Assert.Equal(buyer.OnServer, buyer.OnClient);
        buyer.Game.Host.TakeErrors();
    }
}
