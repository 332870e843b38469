using cardGames;
using cardGames.models;
using common;
using LocalServer;
using rummy.views;
using Velmora.Bits.Minigame;

namespace Client.Tests;

/// <summary>The mini-game from the lobby's button to the prizes, played with the pointer on the real server.</summary>
public sealed class MiniGameRunTests : IDisposable
{
    private readonly TestWorld world = new(seed: 5);

    private static MiniGameModel Model => MiniGameModel.Instance;

    private static (long Coins, long Gems, long Tickets) OnClient =>
        (ModelManager.Instance.GetUser()!.GetCoins(), Model.SecondaryItemCurrency.balance, Model.MainCurrency.balance);

    private (long Coins, long Gems, long Tickets) OnServer => world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(),
        visit => (visit.Player.Coins, visit.Player.Belongings.Gems, (long)visit.Player.Belongings.Tickets));

    public void Dispose() => world.Dispose();

    [Fact]
    public void TheDaysFreeTicketLeadsFromTheLobbyIntoTheGameAndThePrizesBackOut()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        game.Press("ActionButton");
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is RummyVelmoraOverlayWrapper);
        Assert.Equal(4, Model.MainCurrency.balance);
        world.Run(1);
        game.Press("Start");
        world.Run(1);
        for (var stage = 1; stage <= 3; stage++)
        {
            game.GoToStage(stage);
            game.Lift();
        }
        Assert.Equal(3, Model.CurrentStage);
        var before = OnServer;
        game.Press("Collect");
        game.Press("Collect");
        game.Press("Collect");
        world.Run(2);
        Assert.Equal("P", Model.State);
        Assert.True(OnServer.Coins > before.Coins);
        Assert.Equal(OnServer, OnClient);
        game.Press("CloseButton");
        world.Run(1);
        Assert.False(PopupManager.Instance.IsPopupShown);
        Assert.Equal(OnServer.Coins, CardGamesPopupManager.Instance.Lobby_coins_balance!.Amount);
    }
}
