using common;
using common.ims;
using common.ims.views;

namespace cardGames.ims;

/// <summary>A strip of offers inside the store. Their buttons run the zone's own action.</summary>
public sealed class IMSBannerInBuyPageInjector : IMSBannerInjector
{
    protected override bool HasOwnButtons => true;

    protected override void BannerInject() => new BannerOffers(m_loaded_asset, m_iZone)
    {
        Layout = static (goods, item) => OfferPanels.GetPurchasedItemType(goods, OfferPanels.FitsSmallGrid(goods, item)),
        Clicked = ButtonClicked,
        ShowsMarks = true,
    }.Fill();

    private void ButtonClicked(int index)
    {
        LoggerController.Write("IMSBannerInBuyInPage button clicked: " + index);
        IMSController.Instance.ExecuteAction(m_iZone, index);
    }
}
