using Engine;

namespace common.ims.views;

/// <summary>Chooses the injector for a banner, and holds the templates that messages place inside their content. Layers.xml names them.</summary>
[Element]
public abstract class IMSInjectorFactory : Component
{
    public const string IMS_DIRECT_BUY_IN_TEMPLATE = "S1";
    public const string IMS_BONUS_BANNER_TEMPLATE = "BBO";
    public const string IMS_BEST_CASHIER_OFFER_TEMPLATE = "BBP";

    public static IMSInjectorFactory Instance => Singles.Get<IMSInjectorFactory>();

    /// <summary>A grid of goods.</summary>
    public Template GoodsView { get; set; } = null!;

    /// <summary>Has an <see cref="IMSBannerView_v2"/> that fills its parent.</summary>
    public Template BannerView { get; set; } = null!;

    public Template lotteryMGAPIndicator { get; set; } = null!;

    public Template rouletteMGAPIndicator { get; set; } = null!;

    public Template multiVaultMGAPIndicator { get; set; } = null!;

    public Template multiVaultNoTextMGAPIndicator { get; set; } = null!;

    protected override void OnCreated() => Singles.First(this);

    /// <summary>For a banner from a bundle.</summary>
    public virtual IMSBannerInjector CreateByTemplate(string? templateName) => templateName switch
    {
        IMS_DIRECT_BUY_IN_TEMPLATE => new IMSDirectBuyInjector(),
        IMS_BONUS_BANNER_TEMPLATE => new IMSBonusBannerInjector(),
        IMS_BEST_CASHIER_OFFER_TEMPLATE => new IMSBestCashierOfferInjector(),
        _ => new IMSEmptyBannerInjector(),
    };

    /// <summary>For a banner that is a picture.</summary>
    public virtual IMSBannerInjector CreateByLocation(string? locationName) => new IMSEmptyBannerInjector();

    /// <summary>Gives the parts "TimerBG" and "TimerText" to content that has no countdown of its own.</summary>
    public abstract void AddCountdown(Node content);
}
