using common;
using common.ims.views;

namespace cardGames.ims;

/// <summary>The progress of the running quest.</summary>
public sealed class CardGamesIMSQuestBannerInjector : IMSBannerInjector
{
    protected override void BannerInject() => NotBuilt.Yet();
}
