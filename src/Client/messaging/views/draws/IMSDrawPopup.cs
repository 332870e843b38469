using System.Globalization;
using cardGames;
using common.comm;
using common.controllers;
using common.controllers.purchase;
using common.ims.model;
using common.models;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>
/// Sells one package whose coins the server draws among the offer's outcomes. The popup finds the outcome by the coins that were
/// credited, and reveals it with a clip of its template. It asks before it lets the offer go.
/// </summary>
public abstract class IMSDrawPopup : IMSPopup
{
    private const int QuestionDepth = 32110;

    private ICashierController m_iCashierController = null!;

    /// <summary>Keeps the offer while the question is shown; null otherwise.</summary>
    private BackHandler? backKey;

    /// <summary>From the click that buys until the purchase is cancelled.</summary>
    private bool isBuying;

    /// <summary>The animator of the content.</summary>
    protected Animator? m_anim => m_templateInstance?.Get<Animator>();

    /// <summary>Its goods have an amount of coins for each outcome.</summary>
    protected IMSPODynamicContent m_dynamicContentPO { get; private set; } = new(new(), Cost: 0, PercentageMore: 0);

    protected float m_version { get; set; }

    protected string? PackageId => Zone.Action.Values.FirstOrDefault()?.Value;

    /// <summary>While another purchase runs, a click would be refused without an answer.</summary>
    protected static bool CanBuy => !CashierController.Instance.IsPurchaseLocked;

    public void InitPopup(IMSInteractionZone iZone, CommonUser? user, ICashierController iCashierController)
    {
        m_iCashierController = iCashierController;
        InitPopup(iZone, user, isInVariantRoom: false, OpenType.OTHER);
    }

    /// <summary>The question lies above the stack, so it has to go whenever its popup goes or is covered.</summary>
    public override void Close()
    {
        KeepOffer();
        base.Close();
    }

    /// <summary>The close button's picture is hidden while the question is shown.</summary>
    public void ChangeCloseAlpha(float alpha)
    {
        m_close_button?.Node.GetOrAdd<Group>().Opacity = alpha;
        m_close_button?.Reacts = alpha == 1;
    }

    protected sealed override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        m_version = Node.ReadVersion(otherwise: m_version);
        if (Zone.DynamicContent.Content is [var content, ..])
            m_dynamicContentPO = CommManager.Instance.GetModelParser().ParsePODynamicContent(content);
        if (FindFault() is { } fault)
        {
            LoggerController.Warning($"The offer of the zone '{Zone.Id}' is closed: {fault}.");
            InvokingUtils.InvokeNextFrame(Leave, this);
            return;
        }
        ShowOffer();
        FollowPurchaseMission();
        m_iCashierController.PurchaseCompleted += OnPurchaseCompleted;
        m_iCashierController.PurchaseCanceled += OnPurchaseCanceled;
        AtEnd(() =>
        {
            m_iCashierController.PurchaseCompleted -= OnPurchaseCompleted;
            m_iCashierController.PurchaseCanceled -= OnPurchaseCanceled;
        });
    }

    /// <summary>Returns why there is nothing to sell, or null.</summary>
    protected virtual string? FindFault() =>
        m_dynamicContentPO.Goods.Coins.Count == 0 ? "it has no outcomes" : PackageId == null ? "it has no action value" : null;

    protected abstract void ShowOffer();

    /// <param name="bought">Has to be shown, however the popup ends.</param>
    protected abstract void PurchaseCompleted(UnseenPurchase bought);

    protected abstract void PurchaseCanceled();

    protected abstract void ShowMissionMarks(bool isCounted);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (backKey != null && m_manager.IsAlive())
            m_manager.HideQuestionOverPopups();
    }

    protected void WritePrice(Node? part) =>
        part.Write(PurchaseController.Instance.GetLocalizedPrice(m_dynamicContentPO.Cost.ToString(CultureInfo.InvariantCulture), PackageId));

    protected void Buy()
    {
        isBuying = true;
        IMSController.Instance.ExecuteDirectBuyAction(Zone, actionParamIndex: 0, showPurchasePopup: false);
    }

    protected bool HasTrigger(string name) => m_anim?.Has(name, ParameterKind.Trigger) == true;

    protected void AskBeforeLeaving(string question, IMSGoodsList goods, Action leave)
    {
        ChangeCloseAlpha(0);
        m_manager!.ShowQuestionWithGoodsOverPopups("Are you sure?", question, "Stay", "Leave", KeepOffer, leave, goods, QuestionDepth);
        backKey = Host.Input.HandleBack(this, TryKeepOffer);
    }

    /// <summary>Takes the question away, if it is shown.</summary>
    /// <returns>False if there was none.</returns>
    protected bool TryKeepOffer()
    {
        if (backKey == null)
            return false;
        backKey.Dispose();
        backKey = null;
        ChangeCloseAlpha(1);
        m_manager!.HideQuestionOverPopups();
        return true;
    }

    private void KeepOffer() => TryKeepOffer();

    // A late payment of another package can end at any time.
    private void OnPurchaseCompleted(string packageId, IMSGoodsList goods)
    {
        if (packageId != PackageId)
            return;
        // After a late payment, and behind another popup, nobody would see the reveal. So the cashier shows the result, and the offer goes when that has come.
        if (isBuying && m_manager!.GetOpenPopup == this && CashierController.Instance.TakeResult(goods) is { } bought)
            PurchaseCompleted(bought);
        else
            InvokingUtils.InvokeNextFrame(Leave, this);
    }

    private void OnPurchaseCanceled(string packageId)
    {
        if (packageId != PackageId)
            return;
        isBuying = false;
        LoggerController.Write("Purchase Canceled packageId: " + packageId);
        PurchaseCanceled();
    }

    private void FollowPurchaseMission()
    {
        Show();
        if (IMSPOPopup.PurchaseMission is not { } mission)
            return;
        mission.MissionStatusChanges += Show;
        AtEnd(() => mission.MissionStatusChanges -= Show);

        void Show() => ShowMissionMarks(m_dynamicContentPO.Goods.BC && IMSPOPopup.IsPurchaseMissionRunning);
    }
}
