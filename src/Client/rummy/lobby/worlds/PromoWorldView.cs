using cardGames.ims;
using cardGames.models;
using common.ims.views;
using Engine;

namespace rummy.views;

/// <summary>A world that an in-app message fills: a banner in place of pages.</summary>
public sealed class PromoWorldView : WorldView
{
    public PromoRoomItemView room = null!;

    /// <summary>Takes the place of the name once the banner has brought one.</summary>
    public Picture header = null!;

    public override void SetWorld(World world)
    {
        base.SetWorld(world);
        worldName.Content = "Special offer";
        room.SetWorld(world, (_, art) =>
        {
            header.Art = art;
            header.Node.Active = art != null;
            worldName.Node.Parent!.Active = art == null && room.Node.Find("Header") is not { IsActive: true };
        });
    }

    public override void UpdateContestData() => room.UpdateContestsHats();

    public override void UpdateVouchers() => room.UpdateVouchers();
}

/// <summary>Holds the banner of a promotional room. The banner's injector finds it among its parents.</summary>
[Element]
public sealed class PromoRoomItemView : Component
{
    private IMSBannerInjector? m_injector;

    public IMSBannerView_v2 m_IMSPromoRoomBanner = null!;

    public Node BgPanel { get; set; } = null!;

    /// <param name="onPromoRoomInjectionCompleted">Gets the zone's location and the art of the room's name.</param>
    public void SetWorld(World world, Action<string, string?>? onPromoRoomInjectionCompleted)
    {
        var location = world.Promo_iZone!.Location;
        m_IMSPromoRoomBanner.OnInjectionCompleted += injector =>
        {
            if (injector is not CardGamesIMSPromoRoomInjector roomInjector)
                return;
            onPromoRoomInjectionCompleted?.Invoke(location, roomInjector.HeaderImageSprite);
            m_injector = injector;
        };
        m_IMSPromoRoomBanner.Location = location;
    }

    public void UpdateContestsHats() => (m_injector as ICardGamesOTPromoRoomInjector)?.UpdateContestsHats();

    public void UpdateVouchers() => (m_injector as ICardGamesOTPromoRoomInjector)?.UpdateVouchers();
}

/// <summary>A picture with a caption inside a promotional room's template.</summary>
[Element]
public sealed class PromoView : Component
{
    public Picture? Bg_image { get; private set; }

    public Text? Text { get; private set; }

    public void Init()
    {
        Bg_image = Node.Find("Image")?.Get<Picture>();
        Text = Node.Find("Text")?.Get<Text>();
    }
}
