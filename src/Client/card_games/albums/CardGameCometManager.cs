using cardGames.models;
using common;
using common.collectibles;
using common.utils;
using Engine;

namespace cardGames;

/// <summary>Flies the coins that an album pays to the player's balance. Whoever starts a flight credits them himself.</summary>
[Element]
public sealed class CardGameCometManager : Component
{
    private const int Coins = 5;

    private Action? OnTrailComplete;
    private Subscription? subscription;

    public CollectiblesView m_collectiblesView = null!;

    /// <summary>Where the coins land. Older screens lack it, and repeat the lobby's box at its place.</summary>
    public Node? m_coin;

    public void FlyComets(long new_balance, Node coins_emmiter)
    {
        var popups = CardGamesPopupManager.Instance;
        var user = ModelManager.Instance.GetUser()!;
        if ((m_coin ?? popups.Lobby_flight_target) is not { } target)
        {
            TrailCompleted();
            return;
        }
        OverlaysManager.Instance.ShowCometOverlay().FlyComets(popups.CoinTrail, Coins, coins_emmiter, target, text_object: popups.Lobby_coins_balance,
            amount: new_balance - user.GetCoins(), animation_controller: popups.Lobby_coins_animator, CometsFlightDone: TrailCompleted);

        void TrailCompleted()
        {
            popups.Lobby_coins_balance?.Amount = user.GetCoins();
            var extra = OnTrailComplete;
            OnTrailComplete = null;
            extra?.Invoke();
        }
    }

    /// <summary>The action runs once, after the next flight.</summary>
    public void AddExtraActionOnComplete(Action action) => OnTrailComplete += action;

    protected override void OnEnabled()
    {
        subscription?.Dispose();
        var view = m_collectiblesView;
        view.OnFlyComets += FlyComets;
        view.OnCometsTrailExtraActionSet += AddExtraActionOnComplete;
        subscription = new(this, () =>
        {
            view.OnFlyComets -= FlyComets;
            view.OnCometsTrailExtraActionSet -= AddExtraActionOnComplete;
        });
    }
}
