namespace common.ims.views;

/// <summary>A banner with the store's highest bonus. It opens the store, whatever its zone's action is, and reports no click.</summary>
public sealed class IMSBestCashierOfferInjector : IMSBannerInjector
{
    private const int RoundingStep = 50;

    public override void Clicked(int index = 0)
    {
        if (TakeClick())
            PopupManager.Instance.ShowCashierIMSPopup(AddMode.ShowAndKeep, openGemsStore: false, openGemsStoreFromMiniGame: false, OpenType.OTHER);
    }

    protected override void BannerInject()
    {
        if (Cashier == null)
        {
            LoggerController.Warning("Cashier did not configured. Please Check Configuration");
            return;
        }
        if (Cashier.Cashier_packages.MaxBy(package => package.Bonus) is not { } best)
            return;
        MessageClick.OnPress(m_loaded_asset.Find("ActionButton"), () => Clicked());
        var offer = new BannerOffer(m_loaded_asset);
        offer.ShowCoins(best.GoodsList?.CoinsValue ?? 0);
        offer.ShowPrice(best.Price, best.Id);
        offer.ShowMore($"{best.Bonus}");
        m_loaded_asset.Find("CoinsMoreRoundedText").Write($"{Math.Ceiling((double)best.Bonus / RoundingStep) * RoundingStep}%");
    }
}
