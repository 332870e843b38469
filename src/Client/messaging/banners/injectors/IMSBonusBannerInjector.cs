using common.utils;

namespace common.ims.views;

/// <summary>A banner that gives coins away.</summary>
public sealed class IMSBonusBannerInjector : IMSBannerInjector
{
    protected override void BannerInject()
    {
        ActOnPress();
        if (m_iZone.DynamicContent.Content is [var bonus, ..] && bonus.Has("gds"))
            AssetBundleUtils.SetTextForTransform(m_loaded_asset.Find("CoinsAmount"), FormatUtils.FormatPrice(bonus.Long("gds")), withCoinSymbol: true);
    }
}
