using System.Numerics;
using cardGames.quests.models;
using common;
using Engine;

namespace rummy;

/// <summary>The overlays of this game.</summary>
public sealed class RummyOverlaysManager : OverlaysManager
{
    private const int Coins = 5;

    public override void FixCoinBoxDepth(bool show, bool isGems) => NotBuilt.Yet();

    public override void FlyStandardCoinsComet(Node start, long amount)
    {
        if (RummyPopupManager.Instance.Lobby_flight_target is { } target)
            ShowCometOverlay().FlyComets(Coins, start, target, path_points: new Vector2(.6f, -.3f));
    }

    public override OverlayBase? ShowQuestAwardOverlay(QuestBoostAward award, Action<QuestBoostAward>? Callback, OverlayClosedDelegate? close_delegate) =>
        NotBuilt.YetReturns<OverlayBase?>(null);
}
