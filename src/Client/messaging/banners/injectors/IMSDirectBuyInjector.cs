namespace common.ims.views;

/// <summary>A banner with the coins and the price of one package.</summary>
public sealed class IMSDirectBuyInjector : IMSBannerInjector
{
    protected override void BannerInject()
    {
        ActOnPress();
        new BannerOffer(m_loaded_asset).Show(m_iZone);
    }
}
