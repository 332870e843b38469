/*
 * Buys the piggy through the lobby's button and popup and checks the money on both sides: the
 * balance on the simulated server and the amount in the lobby's coin box. The constructor logs in,
 * opens the lobby header in an empty scene and notes the server's balance, against which later
 * balances are measured. Tests prepare the bank, the shop or a fault first, then call Open, which
 * fills the popup field the others rely on. From there they press buttons by name and let time run
 * until the purchase flow is over.
 */
using cardGames;
using cardGames.models;
using cardGames.piggy.controllers;
using cardGames.piggy.views;
using cardGames.views.popups;
using common;
using common.controllers;
using common.models;
using Engine;
using LocalServer;
using rummy.views;

namespace Client.Tests;

/// <summary>The piggy's button and popup in the lobby, with real purchases. The sample player's piggy holds 85,500 coins.</summary>
public sealed class PiggyPopupTests : IDisposable
{
    private const long Saved = 85_500;
    /// <summary>
    /// The saved coins with the boost of 50%: 85,500 × 1.5.
    /// </summary>
    private const long Boosted = 128_250;

    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly PiggyHeaderView button;
    private readonly long before;
    private PiggyPopup popup = null!;

    public PiggyPopupTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogInWithPiggy();
        var header = game.Host.Templates.Open<LobbyHeaderView>(game.Host.Scenes.Open("Lobby", SceneContent.From(_ => { })).Root);
        // Puts the current balance into the coin box, which the tests compare with the server's.
        header.RefreshHeaderBalance();
        button = header.Node.GetBelow<PiggyHeaderView>()!;
        before = OnServer;
    }

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    /// <summary>
    /// What the player sees. It may lag behind the server while coins are being counted up.
    /// </summary>
    private static long Box => Popups.Lobby_coins_balance!.Amount;

    private long OnServer => world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins);

    /// <summary>
    /// Evaluated anew whenever it is enumerated, so the same property serves before, during and
    /// after the popup.
    /// </summary>
    private IEnumerable<string> Music =>
        game.Host.Root.AllBelow<SoundSource>().Where(source => source is { IsPlaying: true, Cue: not null }).Select(source => source.Cue!).Where(IsMusic);

    public void Dispose() => world.Dispose();

    [Fact]
    public void ASleepingPiggyWakesWhileTheLobbyIsOpen()
    {
        game.FetchPiggy(bank => bank.FallsAsleep = true);
        Assert.True(ModelManager.Instance.GetPiggy()!.IsAsleep);
        world.Skip(TimeSpan.FromHours(6));
        // The test fetches nothing itself: the client has to notice the end of the six hours.
        world.RunUntil(() => !ModelManager.Instance.GetPiggy()!.IsAsleep, gameSeconds: 5);
    }

    [Theory]
    [InlineData("waits")]
    [InlineData("leaves during the break")]
    [InlineData("loses the popup while paying")]
    [InlineData("pays after it has fallen asleep")]
    [InlineData("pays while an older fetch is under way")]
    public void APaidPiggyIsCreditedOnceAndSleeps(string player)
    {
        game.FetchPiggy(bank => bank.EndsInAMinute = true);
        // Kept to check at the end that this cue is back and plays alone.
        var music = Assert.Single(Music);
        Open();
        Assert.Equal(("Last Chance", "break for $2.99", true), (popup.title.Content, popup.breakButton.Caption, popup.timer.Node.Active));
        Assert.Equal(["Active_piggy_music_loop"], Music);
        game.Press("BreakButton");
        popup.OnBackButtonClicked();
        // Once the purchase has begun, the back button must not close the popup.
        Assert.False(popup.IsClosing);
        // The payment is still open, and its coins must arrive even though no popup is left to
        // show them.
        if (player == "loses the popup while paying")
            Popups.RemoveAllPopups();
        if (player == "pays after it has fallen asleep")
        {
            // Goes past the minute that the piggy had left, so the payment meets a piggy that is
            // already asleep.
            Wait(62);
            Assert.True(popup.lightsBoardCooldown.Active);
        }
        if (player == "pays while an older fetch is under way")
        {
            // This fetch starts before the payment and its answer is held back for four seconds.
            // The check for "Asleep" below shows that it does not undo the purchase.
            world.Faults.Add(Fault.Delay(Target.Command("piggy/getPiggy"), seconds: 4, times: 1) with { After = true });
            PiggyController.Instance.RefreshPiggy();
            world.Step();
        }
        game.Press("Pay");
        world.RunUntil(() => !PiggyController.Instance.IsPiggyPurchaseFlow);
        if (player == "leaves during the break")
            popup.OnBackButtonClicked();
        for (var step = 0; step < 70; step++)
        {
            world.Step(.1);
            // Checked for seven seconds at each tenth: the box may neither drop below the old
            // balance nor pass the single credit, even for a moment.
            Assert.InRange(Box, before, before + Saved);
        }
        Assert.Equal((before + Saved, before + Saved, "Asleep"), (OnServer, Box, button.Animator.State));
        // The popup may have been removed or left by now, and then there is no button to press.
        if (popup.IsAlive())
            game.Press("CloseButton");
        world.Run(.5);
        Assert.Equal([music], Music);

        // The piggy has been paid and sleeps, so buying it again must fail although the shop takes
        // the payment.
        CashierController.Instance.BuyPackage("piggy-1", default);
        game.Press("Pay");
        world.RunUntil(() => Popups.GetOpenPopup is PurchaseFailedPopup);
    }

    [Theory]
    [InlineData("cancelled")]
    [InlineData("locked")]
    [InlineData("banned")]
    [InlineData("late")]
    [InlineData("overtaken")]
    public void AfterAnyOtherOutcomeThePopupIsWholeAndCanBeLeft(string outcome)
    {
        var shop = world.Backend.Get<PlayShop>();
        shop.LateSeconds = outcome is "late" or "overtaken" ? 20 : 0;
        // An ordinary purchase comes first. When "locked" it is cancelled just before the piggy's;
        // when "overtaken" it is paid, and its late answer arrives during the piggy's purchase.
        if (outcome is "locked" or "overtaken")
        {
            CashierController.Instance.BuyPackage("1", default);
            game.Press(outcome == "locked" ? "Cancel" : "Pay");
            world.RunUntil(() => Popups.IsPopupShown);
            world.Run(outcome == "locked" ? 0 : 1.5);
            Popups.RemovePopups();
        }
        if (outcome == "banned")
            ModelManager.Instance.GetUser()!.Account_Status = CommonUser.AccountStatus.BanFromPurchase;
        Open();
        popup.OnPurchaseClicked();
        if (outcome is "cancelled" or "late")
            game.Press(outcome == "late" ? "Pay" : "Cancel");
        if (outcome == "overtaken")
        {
            // Longer than the shop's 20 seconds, so the older purchase is through. It ends the
            // piggy's flow while the piggy's own payment is still waiting to be cancelled.
            Wait(30);
            Assert.False(PiggyController.Instance.IsPiggyPurchaseFlow);
            game.Press("Cancel");
        }
        Wait(outcome == "late" ? 30 : 1);
        // The piggy's popup is spared, since the checks below still use it.
        Popups.RemovePopups(typeof(PiggyPopup));
        Wait(4);

        // A late payment counts in full. When overtaken, the 20,000 coins of the ordinary package
        // arrive and the piggy stays unbroken.
        var paid = outcome switch { "late" => Saved, "overtaken" => 20_000, _ => 0 };
        Assert.Equal((before + paid, outcome == "late"), (OnServer, ModelManager.Instance.GetPiggy()!.IsAsleep));
        Assert.False(Popups.IsWaitingIndicationOn() || PiggyController.Instance.IsPiggyPurchaseFlow);
        if (outcome == "banned")
            return;
        // After the late payment the piggy sleeps and has nothing to break; after the others the
        // offer is there again.
        Assert.Equal((false, outcome != "late"), (popup.purchaseScreen.Active, game.Host.FindButton("BreakButton") != null));
        game.Press("CloseButton");
        world.RunUntil(() => Popups.ActivePopupCount == 0);
    }

    [Theory]
    [InlineData("the info page is open", 0)]
    [InlineData("the payment began during it", Boosted)]
    [InlineData("the payment began before it", Saved)]
    public void ABoostIsPaidAsShownAndItsEndClosesOnlyTheOffer(string when, long credit)
    {
        game.FetchPiggy(bank => bank.BoostInAMinute = true);
        Open();
        Assert.False(button.boostBadge.Node.Active);
        // The credit also tells the cases apart: Saved starts the payment before the boost,
        // Boosted during it, and 0 pays nothing.
        if (credit == Saved)
            game.Press("BreakButton");
        Wait(70);
        // The boost begins after a minute. The button shows it in all cases, but a payment already
        // under way keeps the popup on the price and prize it began with.
        Assert.Equal((true, credit != Saved), (button.boostBadge.Node.Active, popup.lightBoardBoost.Active));
        if (credit != Saved)
        {
            Assert.Equal(("+50%", Boosted), (popup.bonusAmount.Content, popup.m_goodsBoost.GoodsList!.CoinsValue));
            game.Press(credit == 0 ? "InfoButton" : "BreakButton");
            // Passes the end of the boost. The info page or the payment that is open must survive
            // this.
            Wait(60);
            Assert.False(button.boostBadge.Node.Active);
        }
        if (when == "the info page is open")
            game.Press("Got it");
        else
        {
            game.Press("Pay");
            world.RunUntil(() => popup.closeButton.Active);
            Assert.Equal(credit, popup.m_goodsPurchase.GoodsList!.CoinsValue);
            Assert.All(popup.m_goodsPurchase.Node.AllBelow<common.views.GoodsListView>(), goods => Assert.True(game.Host.CanClick(goods.m_tooltipButton!.Node)));
        }
        world.Run(2);
        // The end of the boost closes the offer behind the info page, so no popup is left there.
        // After a payment the popup stays.
        Assert.Equal((before + credit, credit != 0), (OnServer, Popups.IsPopupShown));
    }

    [Fact]
    public void TheButtonShowsCountdownAndRocketInTheirTimeAndAFailedFetchIsRepeated()
    {
        world.Skip(TimeSpan.FromHours(107.9));
        // 12.1 of the sample's 120 hours are left here and 11.9 after the next skip: the countdown
        // appears below 12 hours.
        Assert.False(button.timer.Node.Active);
        world.Skip(TimeSpan.FromHours(.2));
        Assert.StartsWith("11:5", button.timer.m_time.Content);

        PiggyController.Instance.SetFakeBoostPiggy();
        var rocket = button.boostBadge.Node.Get<Animator>()!;
        var clips = new List<Playback>();
        for (var step = 0; step < 190; step++)
        {
            world.Step(.1);
            clips.Add(rocket.Current!);
        }
        // The clips were sampled at each tenth for 19 seconds. Distinct leaves one entry per
        // Playback, so a repeated "Ignite" counts as a new one.
        Assert.Equal("Ignite Ignite Ignite Fly Ignite Ignite Fly", clips.Distinct().Select(played => played.Clip.Name).Join(" "));

        // The jump of the clock has brought the notice about inactivity.
        Popups.RemovePopups();
        game.FetchPiggy(bank => bank.FetchFails = true);
        Assert.False(button.timer.Node.Active || button.sparks.Node.Active);
        world.Backend.Get<PiggyBank>().FetchFails = false;
        // The button of the error message repeats the fetch, which now succeeds: timer and sparks
        // return and no message stays open.
        game.Press("OK");
        world.Run(1);
        Assert.Equal((true, true, null), (button.timer.Node.Active, button.sparks.Node.Active, (Popups.GetOpenPopup as MessagePopup)?.Message));

        world.Backend.Get<PiggyBank>().HasNoBanner = true;
        game.GiveSample("");
        // Without a banner the call must return false and the button must be gone.
        Assert.False(PiggyController.Instance.ShowOrDeactivatePiggy() || button.Node.Active);
    }

    private static bool IsMusic(string cue) => cue.Contains("music", StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Has to come before a test uses the popup field, which is null until then.
    /// </summary>
    private void Open()
    {
        game.Press("Piggy");
        popup = Assert.IsType<PiggyPopup>(Popups.GetOpenPopup);
    }

    /// <summary>
    /// Moves in quarter seconds, so that what falls due on the way happens in order: 62 seconds are
    /// 248 steps. A length between two quarters is rounded up.
    /// </summary>
    private void Wait(double seconds)
    {
        for (var time = 0.0; time < seconds; time += .25)
            world.Step(.25);
    }
}
