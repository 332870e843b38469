/*
 * Fills a loaded template with the zone's offers and sells the one whose button is clicked. The
 * template's version picks the path: 1 and 2 fill items here, 3 uses the base class's goods view.
 * Both paths record the filled items in one list, which then decides which mission indicators
 * show, at once and after each status change of the purchase mission.
 */
using cardGames;
using cardGames.models;
using common.ims.model;
using Engine;

namespace common.ims.views;

/// <summary>An offer of one or more packages for money.</summary>
public class IMSPOPopup : IMSGoodsViewPopup
{
    /// <summary>
    /// Holds just the items that were filled, so an offer skipped for want of a price lights no
    /// indicator.
    /// </summary>
    private readonly List<(Node Item, IMSGoodsList Goods)> offeredItems = [];

    /// <summary>The real time at which the content was built.</summary>
    private double wake = double.NegativeInfinity;

    /// <summary>True while purchases can still count for a mission of the player.</summary>
    internal static bool IsPurchaseMissionRunning =>
        PurchaseMission is { Status: not (MissionController.MissionStatus.Completed or MissionController.MissionStatus.Awarded) } mission && !mission.IsExpired();

    internal static Mission? PurchaseMission => ModelManager.Instance.GetMission(Mission.MissionTypes.PurchaseOnly);

    public override void ButtonClicked(int index) => Buy(index);

    public override void CloseButtonClicked()
    {
        // With a wait of 1 second, content built at 20.0 ignores the button until 21.0. Before it
        // is built, wake is negative infinity, so a popup that still loads can be closed.
        if (!shouldWaitBeforeCloseButton || Host.Time.Real - wake >= CloseButtonWait)
            base.CloseButtonClicked();
    }

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        wake = Host.Time.Real;
        m_version = Node.ReadVersion(otherwise: m_version);
        if (m_version is 1 or 2)
            Version1();
        else if (m_version == 3)
            HandleGoodsView();
        else
            return;
        // Has to come after the items are filled, because it reads the recorded offers.
        BcIndicatorControll();
        if (PurchaseMission is not { } mission)
            return;
        mission.MissionStatusChanges += BcIndicatorControll;
        // The mission comes from the model and can outlast the popup, so the handler must be
        // removed.
        AtEnd(() => mission.MissionStatusChanges -= BcIndicatorControll);
    }

    protected override void OnItemFilled(int index, Node panel) => offeredItems.Add((FindItem(index)!, m_dynamicContentPOs[index].Goods));

    private void Version1()
    {
        var count = Node.Find("Container")?.Children.Count ?? 0;
        for (var index = 0; index < count; index++)
        {
            // A missing item is skipped and the loop goes on, whereas HandleGoodsView stops at the
            // first gap.
            if (FindItem(index) is { } item)
                item.Active = TryFillOlderItem(index, item);
            else
                LoggerController.Warning($"The offer {index} of the zone '{Zone.Id}' is skipped: its template has no item for it.");
        }
    }

    private bool TryFillOlderItem(int index, Node item)
    {
        if (index >= Zone.DynamicContent.Content.Count)
        {
            IMSController.Log($"{item} is hidden: the zone '{Zone.Id}' has no offer for it.");
            return false;
        }
        // The field must be set before HandlePanels, which reads the offer from there.
        var offer = m_dynamicContentPO = ParseOffer(Zone.DynamicContent.Content[index]);
        if (PriceOf(offer, Zone, index) is not { } price)
            return false;
        OfferPanels.ShowIndicators(item, offer.Goods);
        HandlePanels(item.Find("Panels"));
        // The selected panel may still belong to an earlier item, whose text must not be
        // overwritten.
        if (offer.Goods.CoinsValue > 0 && m_selectedPanel?.IsWithin(item) == true)
            m_selectedPanel.Find("CoinsText").WriteCoins(offer.Goods.CoinsValue);
        item.Find("CostText").Write(price);
        item.Find("BonusText").Write($"{offer.PercentageMore}%");
        MessageClick.OnClick(item.FindEither($"Button_{index + 1}", "Button"), () => ButtonClicked(index));
        offeredItems.Add((item, offer.Goods));
        return true;
    }

    /// <summary>While the purchase mission runs, each indicator follows its own item. One outside all items shows if any of them counts.</summary>
    private void BcIndicatorControll()
    {
        var isRunning = IsPurchaseMissionRunning;
        foreach (var indicator in Node.FindDeepChildren("BCIndicator"))
        {
            var own = offeredItems.FindAll(offered => indicator.IsWithin(offered.Item));
            // If only the second of two items has BC goods, the first item's indicator hides,
            // while the second's and one outside both show.
            indicator.Active = isRunning && (own.Count > 0 ? own : offeredItems).Exists(offered => offered.Goods.BC);
        }
    }
}
