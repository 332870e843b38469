using common;
using common.ims.model;
using common.ims.views;
using Engine;
using rummy.views;

namespace cardGames.ims;

/// <summary>Fills a promotional world of the lobby. The world's content must not keep the lobby from being swiped, so the game decides what each gesture does.</summary>
public abstract class CardGamesIMSPromoRoomInjector : IMSBannerInjector
{
    private const string NestedBanner = "banner_";

    /// <summary>The art of the room's name; null if the content shows it itself.</summary>
    public string? HeaderImageSprite { get; protected set; }

    public override void Init(IMSBannerView_v2 bannerView)
    {
        base.Init(bannerView);
        HandleClick();
    }

    public override void InjectGraphics(IMSBannerView_v2 bannerView, Picture? bannerImage, IMSInteractionZone zone)
    {
        m_bannerView = bannerView;
        m_iZone = zone;
        Follow(bannerImage?.Node, ExecuteAction);
    }

    public override void Inject(IMSBannerView_v2 bannerView, Node loaded_asset, IMSInteractionZone zone)
    {
        base.Inject(bannerView, loaded_asset, zone);
        // A zone that has ended during the load has taken its content away.
        if (!loaded_asset.IsAlive())
            return;
        HandleNestedBanners();
        HandlePromoRoomHeader();
    }

    public virtual void HandlePromoRoomHeader()
    {
        if (m_loaded_asset.Find("Header") is not { } header)
            return;
        header.Active = false;
        HeaderImageSprite = header.Get<Picture>()?.Art;
    }

    public abstract void StartSwipe();

    /// <summary>For the press on a banner that is a picture.</summary>
    public abstract void ExecuteAction();

    public abstract void EndSwipe();

    public abstract void DragEvent();

    /// <summary>The whole room takes part in the swipe.</summary>
    protected override void HandleClick() => Follow(FindPromoRoomItemView(m_bannerView.Node)?.Node, StartSwipe);

    /// <summary>Only banners of a promotional world have one above them.</summary>
    protected static PromoRoomItemView? FindPromoRoomItemView(Node start) => start.GetAbove<PromoRoomItemView>();

    /// <summary>Each part whose name begins so gets the banner of the location that the rest of the name says.</summary>
    protected void HandleNestedBanners()
    {
        var places = new List<Node>();
        m_loaded_asset.FindDeepChildsContains(NestedBanner, places);
        foreach (var place in places)
        {
            place.Scale = new(scaleFactorValue);
            place.Visual?.Enabled = false;
            IMSInjectorFactory.Instance.BannerView.Open<IMSBannerView_v2>(place).Location = place.Name.Replace(NestedBanner, "");
        }
    }

    protected void Follow(Node? part, Action pressed)
    {
        if (part?.GetOrAdd<PromoRoomGestures>() is not { } gestures)
            return;
        gestures.Pressed = pressed;
        gestures.Dragged = DragEvent;
        gestures.Released = EndSwipe;
    }
}

/// <summary>The injector of a promotional world that offers tables.</summary>
public interface ICardGamesOTPromoRoomInjector
{
    void UpdateContestsHats();

    void UpdateVouchers();
}
