using cardGames.controllers;
using cardGames.models;
using common;
using common.ims;
using common.ims.views;
using common.models;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.utils;

namespace Client.Tests;

public sealed class OfferFlowTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ANewPlayerBuysTheStarterOfferFromItsBannerAndThenInTheStore(bool firstAnswerIsLost)
    {
        using var world = new TestWorld();
        if (firstAnswerIsLost)
            world.Faults.Add(Fault.CutAfter(Target.Command("validatePurchase"), times: 1));
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        var game = world.Launch().RunToLobby();
        var player = ModelManager.Instance.GetUser()!;
        var coins = player.GetCoins();
        var place = game.Host.Root.Find("LR6")!;
        world.RunUntil(game.Host.Root.HasLoadedMessages);
        Assert.Equal(0, PopupManager.Instance.ActivePopupCount);

        game.Host.Click(place.ToCanvas(place.Size / 2));
        Buy("$1.99");
        Assert.Equal((coins + 30_000, false), (player.GetCoins(), place.Active));

        game.Press("DefaultStore");
        Buy("$4.99");
        Assert.Equal(coins + 90_000, player.GetCoins());
        Assert.Equal(player.GetCoins(), world.Backend.Visit(player.GetID(), visit => visit.Player.Coins));

        void Buy(string price)
        {
            foreach (var button in new[] { price, "Pay" })
            {
                world.RunUntil(() => game.Host.FindButton(button) != null, what: button);
                world.Run(.6);
                game.Press(button);
            }
            world.RunUntil(() => PopupManager.Instance.GetOpenPopup is cardGames.views.popups.PurchasePopup);
            PopupManager.Instance.RemoveAllPopups();
            world.Run(2);
        }
    }

    [Fact]
    public void ABonusWhoseAnswerIsOlderThanAPurchaseDoesNotOfferAgainWhatWasBought()
    {
        using var world = new TestWorld();
        var buyer = new Shopper(world);
        Assert.True(IMSController.Instance.HasBannerByLocation("LR6"));
        world.Faults.Add(Fault.Delay(Target.Command("claimBonus"), seconds: 5, times: 1) with { After = true });
        buyer.Game.Do(() => BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Hourly));
        world.Step();
        buyer.Ask("starter");
        buyer.Game.Press("Pay");
        world.Run(8);
        Assert.False(IMSController.Instance.HasBannerByLocation("LR6"));
        Assert.Equal(buyer.OnServer, buyer.OnClient);
    }

    [Fact]
    public void TheJokersTabFollowsItsBannerAndACappedVideoEndsInAMessage()
    {
        using var world = new TestWorld();
        world.Backend.Get<Adverts>().IsCapped = true;
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        Assert.Contains(game.Host.Root.FindDeepChildren("JokersButton"), tab => tab.Active);
        world.Backend.Get<Settings>().Set("MinLevelJokerRoom", 50);
        game.GiveSample("video");
        Assert.DoesNotContain(game.Host.Root.FindDeepChildren("JokersButton"), tab => tab.Active);

        PopupManager.Instance.RemovePopups();
        IMSController.Instance.ExecuteAction(IMSController.Instance.FindIZoneById("video")!);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is MessagePopup message && message.Message.StartsWith("Videos are not available"));
    }

    [Fact]
    public void TheTenthWinsOfferOutlastsTheChangeOfScene()
    {
        using var match = LiveMatch.AtOwnTurn();
        // News of a mission would go before the offer.
        Gallery.missions.SampleMissions.ChangeMissions(match.Game, mission => mission.IsAnnounced = true);
        // So would the reminder of a piggy that is nearly full.
        match.World.Backend.Get<PiggyBank>().Filling = 0;
        for (var win = 0; win < 10; win++)
            SampleMessages.Deliver(match.World.Backend.Visit(LiveMatch.PlayerId, visit => visit.EndMatch(new(MatchOutcome.Won, "G", BuyIn: 100))["ims"]!.ToJsonString()));
        Assert.False(PopupManager.Instance.IsPopupShown);
        AsyncSceneLoader.Instance.LoadLobbyScene(LobbyController.Instance.OnBackToLobbyAfterGame, isReconnectFromGame: false);
        match.World.RunUntil(() => LiveMatch.IsInLobby && PopupManager.Instance.GetOpenPopup is IMSPOPopup && match.Game.Host.FindButton("closeBtn") != null);
    }

    [Fact]
    public void EverySampleLoadsWhatItNames()
    {
        using var world = new TestWorld();
        var game = world.Join();
        game.LogIn();
        foreach (var sample in world.Backend.Get<Messages>().Samples)
        {
            game.GiveSample(sample.Name);
            var sources = IMSController.Instance.Zones.Select(zone => zone.Source).Append(ModelManager.Instance.GetCashier()!.Custom_bundle_path);
            Assert.All(sources.Where(source => source != ""), source => Assert.True(world.Server.Hosted.Read(source) != null, $"{sample.Name} names {source}."));
        }
    }

    [Fact]
    public void TheEndScreenGetsItsBuyButtonWhileCoinsAreLow()
    {
        using var world = new TestWorld();
        world.Join().LogIn();
        foreach (var (coins, hasButton) in new[] { (1_499, true), (1_500, false) })
        {
            SampleMessages.Deliver(world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit =>
            {
                visit.Player.Coins = coins;
                return visit.EndMatch(new(MatchOutcome.Lost, "G", BuyIn: 500))["ims"]!.ToJsonString();
            }));
            Assert.Equal(hasButton, IMSController.Instance.HasBannerByLocation("E1"));
        }
    }

    [Fact]
    public void WithoutACashierAMessageTakesTheStoresPlace()
    {
        using var run = new GameRun();
        SampleMessages.OpenStore();
        Assert.StartsWith("The store is not available", Assert.IsType<MessagePopup>(PopupManager.Instance.GetOpenPopup).Message);
    }
}
