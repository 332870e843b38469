using common;
using common.ims;
using Engine;
using rummy.controllers;
using Velmora.Bits.Minigame;

namespace rummy.views;

public sealed partial class LobbyFooterView
{
    public LobbyButtonFace miniGame = null!;

    /// <summary>Shown only on an open button. Each container follows its own banner, which looks for news only after it was shown once.</summary>
    public Node miniGameBanners = null!;

    /// <summary>The server's banner in it takes the place of the button's own click.</summary>
    public Node miniGameBannerContainer = null!;

    /// <summary>The day's free ticket, which leads into the game.</summary>
    public Node miniGameGiftContainer = null!;

    public Node MiniGameHolder => miniGame.Node;

    private static RummyMiniGameController MiniGameBridge => RummyMiniGameController.Instance;

    public void MiniGameButtonUpdate()
    {
        var model = MiniGameModel.Instance;
        miniGame.Clear();
        miniGame.buttonRegIcon.Art = model.MiniGameLobbyIcon ?? miniGame.buttonRegIcon.Art;
        if (Level < MiniGameBridge.minLevel)
        {
            MiniGameButtonLocked();
            return;
        }
        miniGameBanners.Active = true;
        // A place that is empty only until the plan has come would let all the others step aside and back.
        if (MiniGameBridge.IsAwaitingPlan)
            return;
        var hasPlan = model.ActivePlan != null;
        miniGame.comingSoonImage.Active = !hasPlan;
        MiniGameHolder.Active = hasPlan;
        if (hasPlan)
            MiniGameButtonCounterUpdate();
    }

    public void MiniGameButtonLocked()
    {
        miniGame.ShowLock(LobbyButtonFace.LevelText(MiniGameBridge.minLevel));
        miniGame.comingSoonImage.Active = false;
        miniGameBanners.Active = false;
    }

    public void MiniGameButtonClicked()
    {
        if (Level < MiniGameBridge.minLevel)
            Popups.ShowContentLocked(MiniGameBridge.minLevel);
        else if (MiniGameModel.Instance.ActivePlan != null)
            MiniGameBridge.OpenMiniGame();
        else
            Popups.ShowMessagePopup("Stay tuned,\nthe new 'MINI GAME' is coming soon!", AddMode.ShowAndRemove);
    }

    public void MiniGameOnBannerDataArrived() => ShowInPlaceOfMiniGame(miniGameBannerContainer, true);

    public void MiniGameOnNoBanner() => ShowInPlaceOfMiniGame(miniGameBannerContainer, false);

    public void MiniGameOnGiftArrived() => ShowInPlaceOfMiniGame(miniGameGiftContainer, true);

    public void MiniGameOnNoGift() => ShowInPlaceOfMiniGame(miniGameGiftContainer, false);

    private static void InitMiniGameButton()
    {
        MiniGameBridge.Initialize();
        MiniGameBridge.CheckMiniGameUnlocked();
    }

    private void ShowInPlaceOfMiniGame(Node banner, bool isShown)
    {
        banner.Active = isShown;
        miniGame.button.Enabled = !miniGameBannerContainer.Active && !miniGameGiftContainer.Active;
    }

    private void ListenToMiniGame()
    {
        var model = MiniGameModel.Instance;
        model.onMainCurrecyBalanceChanged += MiniGameButtonCounterUpdate;
        model.onItemCurrecyBalanceChanged += MiniGameButtonUpdateFix;
        model.onGameQuit += MiniGameQuitEvent;
        AtEnd(() =>
        {
            model.onMainCurrecyBalanceChanged -= MiniGameButtonCounterUpdate;
            model.onItemCurrecyBalanceChanged -= MiniGameButtonUpdateFix;
            model.onGameQuit -= MiniGameQuitEvent;
        });
    }

    private void MiniGameButtonUpdateFix(long amount) => MiniGameButtonUpdate();

    private void MiniGameButtonCounterUpdate()
    {
        var model = MiniGameModel.Instance;
        miniGame.ShowCount(model.MainCurrency.balance > 0 || model.SecondaryItemCurrency.isSufficientBalance ? 1 : 0);
    }

    // The game's popup closes itself. Closing the top popup here could hit the gem store or a prize above it.
    private void MiniGameQuitEvent()
    {
        MiniGameButtonCounterUpdate();
        IMSController.Instance.TriggerEvent(IMSController.EVENT_MINIGAME_CLOSE, deleteAfterTriggering: false);
    }
}
