using cardGames.models;
using common;
using Engine;
using LocalServer;
using rummy.views;

namespace Client.Tests;

/// <summary>A newcomer who is logged in, with the lobby's header and left column but none of its tables.</summary>
public abstract class BonusRun : MessageRun
{
    protected BonusRun()
    {
        var root = Host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
        Host.Templates.Open<LobbyHeaderView>(root).RefreshHeaderBalance();
        Panel = Host.Templates.Find("LobbyLeftColumn").Open<LobbyLeftPanelView>(root);
        Panel.UpdateBonusView();
        World.Step();
    }

    protected LobbyLeftPanelView Panel { get; }

    protected static int PlayerId => ModelManager.Instance.GetUser()!.GetID();

    protected static long ShownCoins => Popups.Lobby_coins_balance!.Amount;

    protected long ServersCoins => World.Backend.Visit(PlayerId, visit => visit.Player.Coins);

    protected static string? Message => (Popups.GetOpenPopup as MessagePopup)?.Message;

    protected TimedBonuses Timed => World.Backend.Get<TimedBonuses>();

    /// <summary>Steps a tenth of a second at a time, because these popups take many seconds.</summary>
    protected void Await(Func<bool> condition, double seconds = 30)
    {
        for (var left = seconds; !condition(); left -= .1)
        {
            Assert.True(left > 0, $"Waited in vain; the open popup is {Popups.GetOpenPopup}.");
            World.Step(.1);
        }
    }
}
