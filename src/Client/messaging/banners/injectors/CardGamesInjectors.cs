using common;
using common.ims.views;

namespace cardGames.ims;

/// <summary>Offers inside the store.</summary>
public sealed class IMSBannerInBuyPageInjector : IMSBannerInjector
{
    protected override void BannerInject() => NotBuilt.Yet();
}

/// <summary>An offer at the table.</summary>
public sealed class IMSTablePOInjector : IMSBannerInjector
{
    protected override void BannerInject() => NotBuilt.Yet();
}

/// <summary>A bonus offer at the table.</summary>
public sealed class IMSTableBonusInjector : IMSBannerInjector
{
    protected override void BannerInject() => NotBuilt.Yet();
}

/// <summary>A banner at the table that sells nothing.</summary>
public sealed class IMSNoneBannerInjector : IMSBannerInjector
{
    protected override void BannerInject() => NotBuilt.Yet();
}

/// <summary>The contest with the highest prize.</summary>
public sealed class IMSBestPrizeContestInjector : IMSBannerInjector
{
    protected override void BannerInject() => NotBuilt.Yet();
}

/// <summary>The progress of the running quest.</summary>
public sealed class CardGamesIMSQuestBannerInjector : IMSBannerInjector
{
    protected override void BannerInject() => NotBuilt.Yet();
}
