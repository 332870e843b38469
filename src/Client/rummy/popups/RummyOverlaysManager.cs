using System.Numerics;
using cardGames;
using cardGames.quests.models;
using cardGames.views;
using common;
using common.ims.model;
using common.ims.views;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.views;
using rummy.views.overlays;

namespace rummy;

/// <summary>The overlays of this game.</summary>
public sealed class RummyOverlaysManager : OverlaysManager
{
    private const int Coins = 5;

    public List<TutorialOverlayEntry> tutorialOverlays = [];

    public static new RummyOverlaysManager Instance => Singles.Get<RummyOverlaysManager>();

    protected override bool IsLobbyOpen => LobbyController.Instance.IsLobbyScene && !RummyPopupManager.Instance.IsPopupShown;

    protected override void OnStarted() => OnOverlayShown += DisableBlockers;

    public WelcomeOverlay ShowWelcomeOverlay(OverlayClosedDelegate? close_delegate)
    {
        var overlay = Host.Templates.Open<WelcomeOverlay>(m_layer.Node);
        ShowOverlay(overlay.Node, first: false, close_delegate);
        return overlay;
    }

    /// <summary>Shows the end screen. Its phases begin when the end-of-game controller plays them.</summary>
    public ModularEndGameOverlay GetModularEndGame(EndAs endAs, bool isKavrelsMatch, (int Client, int Opponent) score)
    {
        var colors = GameScenes.TableColors(Host);
        var overlay = Host.Templates.Find(nameof(ModularEndGameOverlay), colors).Open<ModularEndGameOverlay>(m_layer.Node);
        overlay.Init(endAs, isKavrelsMatch, score, TableViewBase.Instance?.GetTableBG());
        overlay.m_endGameBannerView.Node.GetBelow<IMSBannerView_v2>()!.Colors = colors;
        ShowOverlay(overlay.Node, first: false);
        return overlay;
    }

    /// <summary>Shows the overlay of a lesson of the game in play.</summary>
    /// <returns>Null if the lesson has none.</returns>
    public OverlayBase? ShowFTUEOverlay(GameController.FTUEType ftueType)
    {
        var game = RummyModelManager.Instance.GetCurrGameType();
        if (tutorialOverlays.FindLast(entry => entry.ftueType == ftueType && entry.game == game) is not { } found)
        {
            LoggerController.Error("Couldn't open FTUE because of missing reference");
            return null;
        }
        var overlay = found.tutorialOverlay.Open<OverlayBase>(m_layer.Node);
        ShowOverlay(overlay.Node, first: true);
        return overlay;
    }

    public override void FixCoinBoxDepth(bool show, bool isGems)
    {
        var popups = RummyPopupManager.Instance;
        // In the open lobby nothing lies over the boxes.
        var lifts = show && !IsLobbyOpen;
        if (popups.Lobby_coins_box != null && !(lifts && isGems))
            popups.SetCoinBoxOnTop(lifts);
        if (popups.m_lobby_Gems != null && !(lifts && !isGems))
            popups.SetGemOnTop(lifts);
    }

    public override void FlyStandardCoinsComet(Node start, long amount)
    {
        var popups = RummyPopupManager.Instance;
        if (popups.Lobby_flight_target is not { } target)
            return;
        ShowCometOverlay().FlyComets(popups.CoinTrail, Coins, start, target, text_object: popups.Lobby_coins_balance, amount: amount,
            animation_controller: popups.Lobby_coins_animator, comet_scale_timing: .2, path_points: new Vector2(.6f, .3f));
    }

    /// <param name="close_delegate">Never runs.</param>
    public override OverlayBase ShowQuestAwardOverlay(QuestBoostAward award, Action<QuestBoostAward>? Callback, OverlayClosedDelegate? close_delegate)
    {
        var overlay = MultiAppManager.GetApp() == MultiAppManager.App.Tessora
            ? Host.Templates.Open<QuestBoostRewardOverlayTessora>(m_layer.Node)
            : Host.Templates.Open<QuestBoostRewardOverlay>(m_layer.Node);
        ShowOverlay(overlay.Node, first: false);
        overlay.SetData(award, Callback);
        return overlay;
    }

    public void ShowTopicalAwardOverlay(IMSGoodsList award, OverlayClosedDelegate? close_delegate)
    {
        var overlay = Host.Templates.Open<TopicalRewardOverlay>(m_layer.Node);
        overlay.Init(award);
        ShowOverlay(overlay.Node, first: false, close_delegate);
    }

    public OverlayBase ShowCollectibleDeckOverlay(int rarity, bool hasCardBoom, int rarityManiaBonus, OverlayClosedDelegate? overlayClosedDelegate)
    {
        var overlay = Host.Templates.Open<CollectibleDeckOverlay>(m_layer.Node);
        ShowOverlay(overlay.Node, first: false, overlayClosedDelegate);
        overlay.SetData(rarity, hasCardBoom, rarityManiaBonus);
        return overlay;
    }

    /// <summary>While a round is being played, the table stays usable beside an overlay.</summary>
    private void DisableBlockers(bool isShown)
    {
        var isAtTable = BaseAsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game;
        if (isShown && isAtTable && RummyModelManager.Instance.GetTable()?.State < RummyGameState.EndRound)
            PassRayCasting();
    }
}
