using System.Collections;
using common.controllers;
using common.controllers.purchase;
using common.ims.model;
using common.models;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>The store: the cashier's packages, and on a second page the offers of the gem zone. It is a message without a zone.</summary>
public partial class IMSCashierPopup : IMSGoodsViewPopup
{
    private const double SecondsWithoutCloseButton = 15;
    private const string PageTrigger = "GemStoreExit";

    private static readonly int[] levelBands = [1, 20, 60, 100, 140, 180, 220];

    private ICashierController m_cashierController = null!;
    private Cashier m_cashier = null!;
    private Node? m_container;
    private Engine.Timer? closeButtonReturn;
    private CurrentStore _currentStore;
    private bool openGemsStore;
    private bool shouldWaitOnCloseButton;
    private bool wasOpenedFromMiniGame;

    private enum CurrentStore { Coins = 0, Gems = 1 }

    /// <summary>Null while there is nothing to sell on the gem page.</summary>
    private static IMSInteractionZone? GemZone => IMSController.Instance.GetMiniGamePoZone() is { DynamicContent.Content.Count: > 0 } zone ? zone : null;

    /// <param name="shouldWait">A click has opened the store, so its close button works only after a moment.</param>
    public void InitPopup(ICashierController cashierController, Cashier cashier, CommonUser? user, bool openGemsStore, bool openGemsStoreFromMiniGame, bool shouldWait)
    {
        m_cashierController = cashierController;
        m_cashier = cashier;
        m_user = user;
        this.openGemsStore = openGemsStore;
        wasOpenedFromMiniGame = openGemsStoreFromMiniGame;
        shouldWaitOnCloseButton = shouldWait;
        if (cashier.Custom_bundle_path == "")
            OnAssetBundleLoaded(cashierController.DefaultCashierTemplate, error: null);
        else
            LoadTemplate(cashier.Custom_bundle_path);
    }

    public void LoadGemStore()
    {
        if (GemZone != null)
            TurnPage(CurrentStore.Gems, GemStore);
    }

    /// <summary>The way back is by layout 2, so only templates of that version may have page buttons.</summary>
    public void LoadCoinStore() => TurnPage(CurrentStore.Coins, Version2);

    /// <summary>Closes the store and opens a fresh one.</summary>
    public void ReopenPopup()
    {
        Close_delegate += () => PopupManager.Instance.ShowCashierIMSPopup(AddMode.ShowAndRemove, openGemsStore: false, openGemsStoreFromMiniGame: false, OpenType.OTHER);
        Leave();
    }

    public override void Close()
    {
        base.Close();
        m_close_button?.Reacts = true;
    }

    public string GetLevelText()
    {
        var band = Math.Max(0, Array.FindLastIndex(levelBands, lowest => lowest <= m_user?.GetLevel()));
        return band == levelBands.Length - 1 ? $"{levelBands[band]}+" : $"{levelBands[band]}-{levelBands[band + 1] - 1}";
    }

    /// <summary>The base class would wire "CloseButton" here, before its wait is over.</summary>
    protected override void OnStarted() { }

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        WirePageButtons();
        if (Node.Find("CloseButton") is { } close)
            Delay(shouldWaitOnCloseButton ? CloseButtonWait : 0, () => WireCloseButton(close), Clock.Real);
        if (Node.Find("BP_Timer")?.Find("TimerText")?.Get<Text>() is { } timer)
            Run(timerReader(timer));
        m_container = Node.Find("ItemsHolder");
        if (m_container == null)
            return;
        Node.Find("LevelGroupText").Write("LEVELS " + GetLevelText());
        m_version = Node.ReadVersion(otherwise: m_version);
        if (m_version == 1)
            Version1(m_container);
        else if (m_version == 2)
            Version2();
        LinkPOs();
        IMSController.Instance.FireImpressionTracking(m_cashier);
        if (openGemsStore && GemZone != null)
            Node.Find("GemStore")?.Get<Button>()?.Click();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // When the program ends, the layer of popups goes together with the store.
        if (!wasOpenedFromMiniGame && m_manager is { IsRunning: true })
            Singles.Find<IMSController>()?.TriggerEvent(IMSController.EVENT_CLOSE_CASHIER, deleteAfterTriggering: false);
    }

    private void WirePageButtons()
    {
        if (Node.Find("GemStoreButtons") is not { } buttons)
            return;
        MessageClick.OnClick(buttons.Find("CoinStore"), LoadCoinStore);
        MessageClick.OnClick(buttons.Find("GemStore"), LoadGemStore);
        if (GemZone == null)
            buttons.Active = false;
    }

    /// <summary>The template's clip asks for the new page when the old one can't be seen any more.</summary>
    private void TurnPage(CurrentStore page, Action layOut)
    {
        if (_currentStore == page)
            return;
        _currentStore = page;
        if (Node.GetBelow<GemStoreAnimationEvent>() is not { } turning || turning.Node.Get<Animator>() is not { } animator)
        {
            layOut();
            return;
        }
        turning.onAnimationEnd = layOut;
        animator.ClearTrigger(PageTrigger);
        animator.SetTrigger(PageTrigger);
    }

    /// <summary>Each child of "PO_Placeholder" is named after the location of its banner.</summary>
    private void LinkPOs()
    {
        foreach (var place in Node.Find("PO_Placeholder")?.Children.ToArray() ?? [])
            AddBanner(place, place.Name);
    }

    /// <summary>The view binds when it starts, which is before it is first drawn.</summary>
    private static IMSBannerView_v2 AddBanner(Node place, string location)
    {
        var banner = IMSInjectorFactory.Instance.BannerView.Open<IMSBannerView_v2>(place);
        banner.Location = location;
        place.Get<BannerSlot>()?.Follow(banner);
        return banner;
    }

    private void Buy(CashierItem package)
    {
        m_close_button?.Reacts = false;
        closeButtonReturn?.Cancel();
        closeButtonReturn = Delay(SecondsWithoutCloseButton, () => m_close_button?.Reacts = true, Clock.Real);
        IMSController.Instance.FireClickTracking(m_cashier, package);
        var origin = new PurchaseTrackingData { imsMetaData = m_cashier.ImsMetadata, imsActionValue = package.ImsActionValue };
        m_cashierController.BuyPackage(package.Id ?? "", origin, showPurchasePopup: true, AddMode.ShowAndRemove);
    }

    private static void BuyGems(IMSInteractionZone zone, int index)
    {
        LoggerController.Write("IMSPOG button clicked: " + index);
        IMSController.Instance.ExecuteDirectBuyAction(zone, index, showPurchasePopup: true);
    }

    private static IEnumerator timerReader(Text text)
    {
        while (text.IsAlive())
        {
            text.Content = DateUtils.TimespanTo72HoursDate(TimeSpan.FromSeconds(Math.Max(0, PurchaseController.Instance.TimeUntilUpdate)));
            yield return Wait.Step;
        }
    }
}
