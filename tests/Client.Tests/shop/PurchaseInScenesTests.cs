using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common.controllers;
using common.ims;
using Gallery.missions;
using Gallery.quests;
using LocalServer;
using rummy.controllers;
using rummy.views;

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

        var game = world.Launch("buyer");
        world.RunUntil(() => Popups.GetOpenPopup is PurchasePopup);
        Assert.False(LobbyController.Instance.IsLoggingIn);
        game.RunToLobby();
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

    [Fact]
    public void GemsAloneLeadToTheMiniGameAfterThePaymentsResult()
    {
        using var world = new TestWorld();
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.RunUntil(() => PopupTiming.Instance.IsLobbyAtRest);
        CashierController.Instance.BuyPackage("gems-1", default);
        PressWhenThere(game, "Pay");
        world.RunUntil(() => Popups.GetOpenPopup is PurchasePopup);
        world.Run(2);
        Assert.IsType<PurchasePopup>(Popups.GetOpenPopup);
        game.Press("OK");
        world.RunUntil(() => Popups.GetOpenPopup is RummyVelmoraOverlayWrapper);
    }

    [Fact]
    public void GemsThatComeDuringTheMiniGameDontOpenItOnceMore()
    {
        using var world = new TestWorld();
        world.Backend.Get<PlayShop>().LateSeconds = 12;
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.RunUntil(() => PopupTiming.Instance.IsLobbyAtRest);
        CashierController.Instance.BuyPackage("gems-1", default);
        PressWhenThere(game, "Pay");
        PressWhenThere(game, "OK");
        game.OpenMiniGame();
        world.RunUntil(() => Popups.GetOpenPopup is PurchasePopup);
        PressWhenThere(game, "OK");
        world.RunUntil(() => Popups.GetOpenPopup is RummyVelmoraOverlayWrapper);
        PressWhenThere(game, "CloseButton");
        world.Run(3);
        Assert.Null(Popups.GetOpenPopup);
    }

    /// <summary>Being away for so long ends the session, and with it the raffle that sells.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ARafflesPrizeIsShownAlsoAfterItHasGone(bool isCreditedBefore)
    {
        using var world = new TestWorld();
        world.Faults.Add(Fault.Delay(Target.Command("validatePurchase"), seconds: 4, times: 1) with { After = true });
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        game.GiveSample("");
        IMSController.Instance.ExecuteAction(IMSController.Instance.FindIZoneById("raffle-banner")!);
        PressWhenThere(game, "buyBtn_1");
        world.RunUntil(() => game.Host.FindButton("Pay") != null);
        if (isCreditedBefore)
        {
            game.Press("Pay");
            world.Run(.3);
        }
        game.Host.SetMinimised(true);
        world.Skip(TimeSpan.FromMinutes(6));
        game.Host.SetMinimised(false);
        world.RunUntil(() => LobbyController.Instance.IsLoggingIn);
        game.RunToLobby();
        if (!isCreditedBefore)
            game.Press("Pay");
        AssertShowsResult(game);
    }

    /// <summary>The game goes on while it is minimised, and a long absence takes away what has opened.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(6)]
    [InlineData(6, PaymentFailure.PaymentDeclined)]
    public void AResultThatComesWhileTheWindowIsMinimisedIsSeenAfterwards(int minutes, PaymentFailure? failure = null)
    {
        using var world = new TestWorld();
        world.Backend.Get<PlayShop>().Failure = failure;
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        var game = world.Launch("buyer").RunToLobby();
        CashierController.Instance.BuyPackage("1", default);
        PressWhenThere(game, "Pay");
        game.Host.SetMinimised(true);
        world.Run(5);
        world.Skip(TimeSpan.FromMinutes(minutes));
        game.Host.SetMinimised(false);
        world.Step();
        game.RunToLobby();
        if (failure == null)
            AssertShowsResult(game);
        else
            world.RunUntil(() => Popups.GetOpenPopup is PurchaseFailedPopup);
    }

    [Fact]
    public void ANewDeckWaitsBelowTheResultThatBringsIt()
    {
        using var world = new TestWorld();
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        world.Backend.Get<PlayShop>().LateSeconds = 12;
        var game = world.Launch("buyer").RunToLobby();
        CashierController.Instance.BuyPackage("5", default);
        PressWhenThere(game, "Pay");
        AssertShowsResult(game);
        world.RunUntil(() => Popups.GetOpenPopup is NewDeckOpeningPopup);
    }

    [Fact]
    public void ALatePaymentAndTheMissionsPrizeThatItWinsCoverNoTable()
    {
        using var world = new TestWorld();
        world.Backend.Get<PlayShop>().LateSeconds = 40;
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        game.BeginMission(MissionKind.PurchaseOnly);
        CashierController.Instance.BuyPackage("1", default);
        PressWhenThere(game, "Pay");
        world.Run(12);
        game.PlayToEndScreen(Rooms.Tables.First(table => table is { Game: "G", World: 3, Rounds: 1 }), end: _ =>
        {
            var player = ModelManager.Instance.GetUser()!;
            var before = player.GetCoins();
            world.RunUntil(() => player.GetCoins() > before, gameSeconds: 60);
            world.Run(2);
            Assert.Equal(0, Popups.ActivePopupCount);
            SampleQuests.Win(game);
        });
        game.ReturnToLobby();
        AssertShowsResult(game);
        world.RunUntil(() => Popups.GetOpenPopup is AdHocMissionClaimPopup);
        game.TakePrize();
        Assert.Null(game.DifferenceInBalances());
    }

    private static void PressWhenThere(TestGame game, string button)
    {
        game.World.RunUntil(() => game.Host.FindButton(button) != null, what: button);
        game.Press(button);
    }

    private static void AssertShowsResult(TestGame game)
    {
        game.World.RunUntil(() => Popups.GetOpenPopup is PurchasePopup);
        game.World.Run(5);
        game.Press("OK");
        var player = ModelManager.Instance.GetUser()!;
        var onServer = game.World.Backend.Visit(player.GetID(), visit => visit.Player.Coins);
        Assert.Equal((onServer, onServer), (player.GetCoins(), Popups.Lobby_coins_balance!.Amount));
    }
}
