using cardGames.controllers;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.ims;
using common.ims.views;
using common.models;
using Engine;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.utils;

namespace Client.Tests;

/// <summary>Through the real login and lobby.</summary>
public sealed class BonusLobbyTests : IDisposable
{
    private readonly TestWorld world = new();

    public BonusLobbyTests() => world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    private long Coins => world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins);

    public void Dispose() => world.Dispose();

    [Fact]
    public void ALaunchCodeFiveVideosAndTheFirstSignInPayOnceEach()
    {
        world.Backend.Get<VideoBonuses>().SkipsLevelUp = false;
        var game = world.Launch(configure: platform => platform with { LaunchUrl = "rummy://kavrels?bc=WELCOME" }).RunToLobby();
        Collect(game, total: 30_000);

        for (var video = 1; video <= Adverts.VideosADay; video++)
        {
            game.Press("Video");
            Await(() => Popups.GetOpenPopup is GeneralBonusPopup);
            Collect(game, total: 30_000 + 500 * video);
        }
        Assert.Null(game.Host.FindButton("Video"));
        Assert.DoesNotContain(["F5", "V1", "V2", "V3"], IMSController.Instance.HasBannerByLocation);

        LobbyController.Instance.FBLogin(callback: null);
        game.Press(SampleAccounts.Of(Provider.Social).First(account => account != SampleAccounts.Veteran).Name);
        Await(() => Popups.GetOpenPopup is GeneralBonusPopup);
        Collect(game, total: 42_500);
        game.MoveBonusClock(hours: 0);
        Assert.Null(ModelManager.Instance.FindBonus(Bonus.BonusTypes.FacebookConnect, subType: 0));
    }

    [Fact]
    public void TheLobbyCanBeUsedWhileTheHourlyCoinsFly()
    {
        var game = world.Launch().RunToLobby();
        game.Ask<bool>(done => BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Daily, claimedDelegate: (success, _) => done(success)));
        game.Press("HourlyBonus");
        Await(() => OverlaysManager.Instance.IsOverlayOfTypeShown<CometOverlay>());
        Assert.NotEqual(Coins, Popups.Lobby_coins_balance!.Amount);
        // A press would wait for the coins to land.
        Assert.NotNull(game.Host.FindButton("DefaultStore"));
        game.Press("DefaultStore");
        world.Step();
        Assert.Equal((true, Coins), (Popups.IsPopupShown, Popups.Lobby_coins_balance.Amount));
    }

    /// <summary>After a lost answer the coins are offered again. The claims of two videos look alike, and the server repeats its answer to one that it knows.</summary>
    [Fact]
    public void EachVideoPaysOnceWhateverBecomesOfItsClaim()
    {
        var game = world.Launch().RunToLobby();
        Watch();
        LoseTheAnswer();
        Collect(game, total: 25_500);
        Watch();
        LoseTheAnswer();
        Popups.HidePopup();
        Watch();
        Collect(game, total: 26_500);

        void Watch()
        {
            game.Press("Video");
            Await(() => Popups.GetOpenPopup is GeneralBonusPopup);
        }

        void LoseTheAnswer()
        {
            world.Faults.Add(Fault.CutAfter(Target.Command("claim*")));
            game.Press("Collect");
            Await(() => Popups.GetOpenPopup is GenericMessagePopup);
            world.Faults.Clear();
            game.Press("OK");
            Await(() => Popups.GetOpenPopup is GeneralBonusPopup);
        }
    }

    [Fact]
    public void AVideoWhosePrizeWasNotCollectedGreetsTheNextStart()
    {
        var game = world.Launch().RunToLobby();
        game.Press("Video");
        Await(() => Popups.GetOpenPopup is GeneralBonusPopup);
        game.Dispose();
        game = world.Launch().RunToLobby();
        Await(() => Popups.GetOpenPopup is GeneralBonusPopup);
        Collect(game, total: 26_000);
    }

    /// <summary>It is confirmed when he already searches for an opponent, and so it waits for the lobby.</summary>
    [Fact]
    public void AVideoWhosePrizeStillWaitsIsOfferedOnlyOnceAfterALogin()
    {
        world.Backend.Get<Matchmaking>().OpponentAfterSeconds = -1;
        var game = world.Launch().RunToLobby();
        world.Faults.Add(Fault.Cut(Target.Web("/adverts/watched"), times: 9));
        game.Press("Video");
        world.Run(21);
        LobbyController.Instance.ConnectToTable(game.FetchTable(TestTables.SingleRound));
        world.Run(4);
        LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();
        Await(() => Popups.GetOpenPopup is GeneralBonusPopup);
        Collect(game, total: 26_000);
    }

    [Theory]
    [InlineData("kavrels")]
    [InlineData("brisko")]
    [InlineData("tessora")]
    public void TheGiftLeavesTheCarouselAndTheTableOfTheDayCanBePlayed(string brand)
    {
        var game = world.Launch(brand: brand).RunToLobby();
        var carousel = game.Host.Root.GetBelow<IMSRotatingBannerView>()!;
        Tap("welcome-gift-banner");
        world.Faults.Add(Fault.Delay(Target.Command("claimDynamicBonus"), seconds: 8, times: 1));
        game.Press("Collect");
        world.Run(7);
        Assert.True(Popups.IsWaitingIndicationOn());
        Await(() => Popups.ActivePopupCount == 0);
        Assert.Equal((27_000, 27_000), (Coins, Popups.Lobby_coins_balance!.Amount));
        Assert.DoesNotContain(IMSController.Instance.BannersByLocations["L1"], zone => zone.Id == "welcome-gift-banner");

        Tap("table-of-the-day-banner");
        game.Press("Button_1");
        Await(() => AsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game);
        Assert.Contains(world.Backend.Get<Tables>().Look(ModelManager.Instance.GetUser()!.GetID())!.Table.Id, SpecialTables.All.Select(table => table.Id));

        void Tap(string zone)
        {
            Await(() => carousel.CurrentBanner?.Model?.Id == zone && game.Host.CanClick(carousel.Node));
            game.Host.Click(carousel.Node);
        }
    }

    [Fact]
    public void TheVideoAfterALostMatchPays()
    {
        world.Backend.Get<Messages>().Sample = "video-after-losses";
        var game = world.Launch().RunToLobby();
        var player = ModelManager.Instance.GetUser()!.GetID();
        SampleMessages.Deliver(world.Backend.Visit(player, visit => visit.EndMatch(new(MatchOutcome.Lost, "G", BuyIn: 100))["ims"]!.ToJsonString()));
        var before = Coins;
        IMSController.Instance.TriggerEvent($"{(int)MessageEvent.BackInLobby}", deleteAfterTriggering: true);
        game.Press("actionBtn");
        Await(() => Popups.GetOpenPopup is GeneralBonusPopup);
        Collect(game, total: before + 1_000);
    }

    [Fact]
    public void TheGiftOfADeckIsUnwrappedAndFoundChosen()
    {
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        Popups.RemoveAllPopups();
        var carousel = game.Host.Root.GetBelow<IMSRotatingBannerView>()!;
        world.RunUntil(() => carousel.CurrentBanner?.Model?.Id == "deck-gift-banner" && game.Host.CanClick(carousel.Node), gameSeconds: 90);
        game.Host.Click(carousel.Node);
        foreach (var button in new[] { "Collect", "ClickToOpen", "ClickToContinue", "CloseButton" })
        {
            world.Run(3);
            game.Press(button);
        }
        Await(() => cardGames.DeckController.Instance.lastLoadedDeckID == DeckDesign.Orchard.Id);
        Assert.DoesNotContain(IMSController.Instance.BannersByLocations["L1"], zone => zone.Id == "deck-gift-banner");
    }

    private void Collect(TestGame game, long total)
    {
        game.Press("Collect");
        Await(() => Popups.ActivePopupCount == 0);
        Assert.Equal((total, total), (Coins, Popups.Lobby_coins_balance!.Amount));
    }

    private void Await(Func<bool> condition)
    {
        for (var steps = 0; !condition(); steps++)
        {
            Assert.True(steps < 400, $"Waited in vain; the open popup is {Popups.GetOpenPopup}.");
            world.Step(.1);
        }
    }
}
