using cardGames.ims;
using common;

namespace rummy.ims;

/// <summary>A promotional world made of banners.</summary>
public sealed class RummyIMSPromoRoomInjector : CardGamesIMSPromoRoomInjector
{
    protected override void BannerInject() => NotBuilt.Yet();
}

/// <summary>A promotional world that offers tables.</summary>
public sealed class RummyIMSOTPromoRoomInjector : CardGamesIMSPromoRoomInjector
{
    protected override void BannerInject() => NotBuilt.Yet();
}
