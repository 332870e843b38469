using cardGames.piggy.views;
using common;
using common.collectibles;
using common.models;
using common.utils;
using Engine;

namespace cardGames;

/// <summary>Flies the coins of an album's prize to the box.</summary>
[Element]
public sealed class CardGameCometManager : Component
{
    private const int Coins = 5;

    private Action? OnTrailComplete;
    private Subscription? subscription;

    public CollectiblesView m_collectiblesView = null!;

    /// <summary>Takes the coins in place of the lobby's box. Older screens let them fly to that.</summary>
    public CoinBoxMirror? m_coinBox;

    /// <param name="new_balance">The player's coins with the prize. What the box lacks of them flies.</param>
    public void FlyComets(CoinBalance new_balance, Node coins_emmiter)
    {
        var popups = CardGamesPopupManager.Instance;
        if (popups.Lobby_flight_target is not { } lobbyCoin)
        {
            TrailCompleted();
            return;
        }
        var comets = OverlaysManager.Instance.ShowCometOverlay();
        if (m_coinBox != null)
        {
            // The overlay has lifted the lobby's box.
            OverlaysManager.Instance.FixCoinBoxDepth(false, false);
            m_coinBox.IsOnTop = true;
        }
        var unseen = new_balance.Coins - (popups.Lobby_coins_balance?.Amount ?? 0);
        comets.FlyComets(popups.CoinTrail, Coins, coins_emmiter, m_coinBox?.coin ?? lobbyCoin, text_object: popups.Lobby_coins_balance, amount: unseen,
            animation_controller: m_coinBox?.Node.Get<Animator>() ?? popups.Lobby_coins_animator, CometsFlightDone: TrailCompleted);

        void TrailCompleted()
        {
            if (m_coinBox.IsAlive())
                m_coinBox.IsOnTop = false;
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
