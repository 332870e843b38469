using System.Numerics;
using common;
using Engine;

namespace cardGames;

/// <summary>A way in which coins or gems fly to their box in the header, which counts them up.</summary>
/// <param name="Swelling">How large each comet gets on its way.</param>
/// <param name="Path">The points on the way, as <see cref="CometOverlay.FlyComets"/> takes them.</param>
/// <param name="IsHeard">As in <see cref="CometOverlay.IsHeard"/>.</param>
public sealed record BalanceFlight(
    double Seconds, float Swelling, double SwellingSeconds, Vector2[] Path, double SecondsBeforeSwelling = .5, bool IsHeard = true)
{
    private const int MostComets = 5;

    /// <summary>The long way of the hourly and the daily bonus.</summary>
    public static BalanceFlight OfBonus { get; } = new(Seconds: 1.5, Swelling: 3, SwellingSeconds: 1, Path: [Vector2.Zero, new(.8f, .4f)]);

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    /// <param name="done">Runs exactly once: within the call if there is nothing to fly, or no box in this scene.</param>
    public void FlyCoins(Node start, long amount, Action? done) =>
        Fly(isGems: false, start, Popups.Lobby_flight_target, Popups.Lobby_coins_balance, amount, done);

    /// <inheritdoc cref="FlyCoins"/>
    public void FlyGems(Node start, long amount, Action? done) => Fly(isGems: true, start, Popups.Lobby_Gems_Balance?.Node, Popups.Lobby_Gems_Balance, amount, done);

    private void Fly(bool isGems, Node start, Node? target, BalanceCoinTextbox? box, long amount, Action? done)
    {
        if (amount <= 0 || target == null)
        {
            done?.Invoke();
            return;
        }
        var comets = OverlaysManager.Instance.ShowCometOverlay(showgems: isGems);
        comets.IsHeard = IsHeard;
        comets.FlyComets(
            isGems ? Popups.GemTrail : Popups.CoinTrail, (int)Math.Min(MostComets, amount), start, target,
            flight_time: Seconds, text_object: box, amount: amount, animation_controller: isGems ? null : Popups.Lobby_coins_animator,
            comet_scale_factor: Swelling, comet_scale_timing: SwellingSeconds, comet_scale_delay: SecondsBeforeSwelling, CometsFlightDone: done, path_points: Path);
    }
}
