using System.Collections;
using cardGames;
using cardGames.models;
using cardGames.views;
using common;
using common.ims;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;
using sideGames;
using SkiaSharp;
using Velmora.Bits.Minigame;

namespace rummy.views;

/// <summary>The bar at the top of the lobby and of the end of a match: the player, his level, his coins and gems.</summary>
public sealed class LobbyHeaderView : LobbyTopPanelBase
{
    private const double BALANCE_UPDATE_TIME = .2;
    private const int BalanceSteps = 10;
    private const double SignedInNoticeTime = 5;
    private const double FadeTime = .4;
    private const int OrderAboveCover = 40;

    /// <summary>What the plates return to when support has gone back to its own game.</summary>
    private readonly Dictionary<Shape, (SKColorF Start, SKColorF? Middle, SKColorF? End)> ownColors = [];

    private Routine? counting;
    private CoinHold? uncounted;
    private Engine.Timer? noticeEnd;
    private Subscription? avatarSubscription;
    private bool isNoticeWaiting;

    public MAvatarView headerAvatar = null!;
    public Button avatarButton = null!;
    public Node editAvatarBTN = null!;
    public Badge newAvatarItemNotification = null!;
    public ProgressView progressView = null!;

    /// <summary>Its parent is the coin box at which flights aim.</summary>
    public BalanceCoinTextbox balanceCoinTextbox = null!;
    public Node HeaderGems = null!;
    public BalanceCoinTextbox HeaderGemsText = null!;
    public Node defaultStore = null!;
    public Node LR1storeBanner = null!;
    public Node endGameButton = null!;
    public Node SignedInIndicator = null!;
    public Text SignedInText = null!;

    /// <summary>The plates that turn green while support acts as another player.</summary>
    public List<Shape> sectionGrounds = [];
    public SKColorF otherUserColor;

    /// <summary>All but the coin box, which alone stays in sight above a side game.</summary>
    public List<Node> partsUnderCover = [];

    public bool isEndGameHeader;

    public override IProgressView ProgressBar => progressView;

    public bool IsHeaderGemsActive => HeaderGems.IsActive;

    private static User? Player => ModelManager.Instance.GetUser();

    private static BaseAsyncSceneLoader.ActiveScene CurrentScene => BaseAsyncSceneLoader.Instance.CurrentScene;

    protected override void OnStarted()
    {
        var popups = CardGamesPopupManager.Instance;
        var messages = IMSController.Instance;
        var miniGame = MiniGameModel.Instance;
        popups.OnLastPopupClosed += OnLastPopupClosed;
        messages.IMSEventDataChanged += ShowBuyButtonsByIMS;
        miniGame.onRefreshModel += ShowHeaderGems;
        var sideGames = SideGamesController.Instance;
        sideGames.OnSideGameBecameVisible += OnCoveringElementVisible;
        AtEnd(() =>
        {
            sideGames.OnSideGameBecameVisible -= OnCoveringElementVisible;
            popups.OnLastPopupClosed -= OnLastPopupClosed;
            messages.IMSEventDataChanged -= ShowBuyButtonsByIMS;
            miniGame.onRefreshModel -= ShowHeaderGems;
            popups.ReleaseBoxesOf(Node);
        });

        OfferBoxes(popups);
        ShowBuyButtonsByIMS();
        FollowAvatar(Player?.GetMAvatar());
        if (isEndGameHeader)
            avatarButton.Enabled = editAvatarBTN.Active = false;
    }

    public void RefreshHeaderBalance()
    {
        ShowHeaderGems();
        RefreshDataFromModel();
    }

    public void RefreshDataFromModel()
    {
        // The first lobby of a run is there before the login.
        if (Player is not { } player)
            return;
        UpdatePlayerSection(player.GetMAvatar());
    }

    /// <summary>Does nothing but <see cref="StopCounting"/>: the box follows the player's coins by itself.</summary>
    public void UpdateFunds(long coins, int diamonds = 0) => StopCounting();

    /// <summary>Shows the player's whole balance, if the box is still counting up to it.</summary>
    public void StopCounting()
    {
        counting?.Stop();
        uncounted?.Coins = 0;
    }

    /// <summary>Each step is reported to the start-up funnel, which shows how far a start came before it failed.</summary>
    public void UpdatePlayerSection(MAvatarModel? avatar, bool skip_animation = false)
    {
        static void Report(int step) => LoaderTrackerController.instance.TrackLoaderEvent(step, true);

        Report(23);
        headerAvatar.SetAvatarModel(avatar);
        FollowAvatar(avatar);
        Report(24);
        progressView.ShowName(avatar?.NickName);
        Report(25);
        progressView.ShowInitialData();
        Report(26);
        UpdateProgressBarAvatar(avatar, fullChange: false);
        Report(27);
        sectionGrounds.ForEach(PaintGround);
        Report(28);
    }

    public void UpdateProgressBarAvatar(MAvatarModel? model, bool fullChange)
    {
        if (fullChange)
            headerAvatar.SetAvatarModel(model);
        progressView.ShowName(model?.NickName);
        newAvatarItemNotification.Count = model?.NewItemCount ?? 0;
        newAvatarItemNotification.Node.Active = model?.NewItemCount > 0;
    }

    /// <summary>Counts the shown balance to the player's, for coins that arrive in this step and without a flight.</summary>
    public void UpdateCoinsWithoutComet(bool _ = true)
    {
        StopCounting();
        uncounted = Player!.HoldCoins(this, Player.ShownCoins - balanceCoinTextbox.Amount);
        counting = Run(UpdateTextAmountCount(uncounted));
    }

    /// <summary>The end screen has no room for gems: the piggy bank and the table's panels stand there.</summary>
    public void ShowHeaderGems()
    {
        if (isEndGameHeader)
            return;
        var miniGame = MiniGameModel.Instance;
        var hasPlan = miniGame.ActivePlan != null;
        HeaderGems.Active = hasPlan || Player?.GetLevel() >= RummyMiniGameController.Instance.minLevel;
        if (HeaderGems.Active)
            HeaderGemsText.Amount = miniGame.PlanId != 0 ? miniGame.SecondaryItemCurrency.balance : ServerPlayerStateController.Instance.GetInt("GemsBalance", 0);
    }

    /// <summary>The notice comes at once, or when the last popup has closed, because it would lie below them.</summary>
    public void ShowSignedInIndicatorState()
    {
        SignedInText.Content = "You're signed in with " + StateController.Instance.GetSignedInProvider();
        isNoticeWaiting = PopupManager.Instance.ActivePopupCount > 0;
        if (!isNoticeWaiting)
            ShowNotice();
    }

    public void RefreshStoreButton(bool forceOn)
    {
        if (forceOn || !LR1storeBanner.Active)
            defaultStore.Active = true;
    }

    public void ShowBuyButtonsByIMS() => endGameButton.Active = isEndGameHeader && IMSController.Instance.BannersByLocations.ContainsKey("E1");

    public void Btn_BuyCoinsClicked() =>
        PopupManager.Instance.ShowCashierIMSPopup(AddMode.ShowAndRemove, openGemsStore: false, openGemsStoreFromMiniGame: false, OpenType.OTHER);

    public void AvatarTriggerClicked()
    {
        if (CurrentScene == BaseAsyncSceneLoader.ActiveScene.Lobby)
            RummyPopupManager.Instance.ShowPlayerProfile(AddMode.ShowAndRemove, editable: true);
    }

    public void OnCoveringElementVisible(bool visible)
    {
        OverrideSortingLayer(visible, OrderAboveCover);
        foreach (var part in partsUnderCover)
        {
            var group = part.GetOrAdd<Group>();
            group.Opacity = visible ? 0 : 1;
            group.Blocks = group.Reacts = !visible;
        }
    }

    public void OverrideSortingLayer(bool overrideSorting, int order)
    {
        var canvas = Node.GetOrAdd<Canvas>();
        canvas.Enabled = overrideSorting;
        if (overrideSorting)
            canvas.Order = order;
    }

    public override void LoadProgress(LastProgress lastProgress, MAvatarModel? clientAvatarModel)
    {
        headerAvatar.SetAvatarModel(clientAvatarModel ?? Player?.GetMAvatar());
        progressView.ShowInitialData(lastProgress.XP, lastProgress.LevelXP, lastProgress.Level);
    }

    public override void ShowTop(bool show, bool animate, bool show_dots, bool isEndOfMatch, bool interactable, bool isSkip)
    {
        if (show || !isSkip)
            Node.GetOrAdd<Group>().FadeTo(show ? 1 : 0, FadeTime);
    }

    /// <summary>Coins fly to the newest header. When that of a match's end is gone, they fly to the lobby's again.</summary>
    private void OfferBoxes(CardGamesPopupManager popups)
    {
        var coinBox = balanceCoinTextbox.Node.Parent;
        popups.SetCoinBox(coinBox);
        if (isEndGameHeader)
            return;
        popups.m_lobby_coins_box = coinBox;
        popups.m_lobby_Gems = HeaderGems;
        popups.Lobby_Gems_Balance = HeaderGemsText;
    }

    // Every login brings a new model.
    private void FollowAvatar(MAvatarModel? model)
    {
        avatarSubscription?.Dispose();
        if (model == null)
            return;
        model.OnModelChanged += UpdateProgressBarAvatar;
        avatarSubscription = new(this, () => model.OnModelChanged -= UpdateProgressBarAvatar);
    }

    private void PaintGround(Shape ground)
    {
        ownColors.TryAdd(ground, (ground.Color, ground.MiddleColor, ground.EndColor));
        (ground.Color, ground.MiddleColor, ground.EndColor) = SignInProviders.IsSupportLooking ? (otherUserColor, null, null) : ownColors[ground];
    }

    private void OnLastPopupClosed()
    {
        ShowHeaderGems();
        if (isNoticeWaiting)
            ShowNotice();
    }

    private void ShowNotice()
    {
        isNoticeWaiting = false;
        SignedInIndicator.Active = true;
        noticeEnd?.Cancel();
        noticeEnd = Delay(SignedInNoticeTime, () => SignedInIndicator.Active = false);
    }

    private static IEnumerator UpdateTextAmountCount(CoinHold uncounted)
    {
        var step = uncounted.Coins / BalanceSteps;
        for (var k = 1; k <= BalanceSteps; k++)
        {
            uncounted.Coins -= step;
            yield return Wait.Seconds(BALANCE_UPDATE_TIME / BalanceSteps, Clock.Real);
        }
        uncounted.Coins = 0;
    }
}
