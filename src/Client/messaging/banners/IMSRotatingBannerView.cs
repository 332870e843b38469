using Engine;

namespace common.ims.views;

/// <summary>The lobby's carousel, whose pages are the banners of one location.</summary>
[Element]
public class IMSRotatingBannerView : Component
{
    protected override void OnStarted() => NotBuilt.Yet();
}
