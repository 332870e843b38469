using common;
using common.ims.views;

namespace cardGames.ims;

/// <summary>Fills a promotional world of the lobby.</summary>
public abstract class CardGamesIMSPromoRoomInjector : IMSBannerInjector
{
    /// <summary>The art of the room's name.</summary>
    public string? HeaderImageSprite => NotBuilt.YetReturns<string?>(null);
}

/// <summary>The injector of a promotional world that offers tables.</summary>
public interface ICardGamesOTPromoRoomInjector
{
    void UpdateContestsHats();

    void UpdateVouchers();
}
