using Engine;

namespace common.ims.views;

/// <summary>Shows its node only while the banner view on or below it has a banner. The node must be active at first, or the view never binds.</summary>
[Element]
public sealed class BannerSlot : Component
{
    /// <summary>Raised whenever the view has said whether it has a banner, after the node has followed.</summary>
    public event Action? Reported;

    protected override void OnCreated()
    {
        if (Node.GetBelow<IMSBannerViewBase>() is { } view)
            Follow(view);
    }

    /// <summary>For a view that is made after the slot.</summary>
    public void Follow(IMSBannerViewBase view)
    {
        view.OnBannerDataArrived += _ => Show(true);
        view.OnNoBanner += _ => Show(false);
    }

    private void Show(bool hasBanner)
    {
        Node.Active = hasBanner;
        Host.Raise(Reported);
    }
}
