using common;
using common.ims;
using common.ims.views;
using Engine;

namespace rummy.views;

// The two places for the server's banners, and the tooltips that open from the strip.
public sealed partial class TableBannerView
{
    public const string BANNER1 = "T1";
    public const string BANNER2 = "T2";

    public Node m_bannersHolder = null!;
    public Node m_banner1 = null!;
    public Node m_banner2 = null!;

    /// <summary>Lies over the table while a banner's tooltip is open, and closes it.</summary>
    public Node m_closeBanner = null!;

    /// <summary>The view that a place gets. A banner may destroy it, so each match has a new one.</summary>
    public Template BannerView { get; set; } = null!;

    /// <summary>Asks every open tooltip of the strip to close.</summary>
    public event Action? OnCloseClicked;

    /// <summary>The banners' tooltips open only while this is true.</summary>
    public bool ShownBanners { get; set; }

    public void RaiseCloseClicked() => Host.Raise(OnCloseClicked);

    public void HandleBannerClearButton(bool flag) => m_closeBanner.Active = flag;

    public void Button_CloseTooltip()
    {
        RaiseCloseClicked();
        HandleBannerClearButton(false);
    }

    public void Button_T1ToolTipClicked() => CloseAllTooltips();

    /// <summary>Loads both banners anew, which drops their tooltips.</summary>
    public void CloseAllTooltips() => m_bannersHolder.AllBelow<IMSBannerView_v2>(onlyActive: true).ToList().ForEach(view => view.UpdateModel());

    public void DisableBanners()
    {
        Button_CloseTooltip();
        m_bannersHolder.AllBelow<Button>().Each(button => button.Reacts = false);
    }

    public void EnableBanners() => m_bannersHolder.AllBelow<Button>().Each(button => button.Reacts = true);

    public void ShowHide(bool flag) => m_bannersHolder.Active = flag;

    private void SetBanners()
    {
        m_bannersHolder.Active = true;
        if (isTopBanner)
            SetBanner(m_banner1, BANNER1);
        SetBanner(m_banner2, BANNER2);
    }

    private void SetBanner(Node slot, string location)
    {
        if (IMSController.Instance.HasBannerByLocation(location))
            ShowBanner(slot, location);
        else
            slot.Active = false;
    }

    private void ShowBanner(Node slot, string location)
    {
        slot.GetBelow<IMSBannerView_v2>()?.Node.DestroyNow();
        slot.Active = true;
        BannerView.Open<IMSBannerView_v2>(slot).Location = location;
    }
}
