using common.ims.model;
using Engine;

namespace common.ims.views;

/// <summary>Shows the banner that the server has placed at a location.</summary>
[Element]
public class IMSBannerView_v2 : Component
{
    public string Location { get; set; } = "";

    /// <summary>The zone's place among those of the location.</summary>
    public int Index { get; set; }

    /// <summary>A button of the host, whose clicks count as the banner's.</summary>
    public Button? LinkedButton { get; set; }

    public bool DestroyOnTimerExpired { get; set; }

    /// <summary>The zone that is shown; null until it is loaded.</summary>
    public IMSInteractionZone? m_model => NotBuilt.YetReturns(IMSController.Instance.BannersByLocations.GetValueOrDefault(Location)?.ElementAtOrDefault(Index));

    public event Action<int>? OnBannerDataArrived { add => NotBuilt.Yet(); remove { } }

    public event Action<int>? OnNoBanner { add => NotBuilt.Yet(); remove { } }

    /// <summary>Raised with the injector once it has filled the banner.</summary>
    public event Action<IMSBannerInjector>? OnInjectionCompleted { add => NotBuilt.Yet(); remove { } }
}

/// <summary>Fills a banner's template with the data of its zone.</summary>
public abstract class IMSBannerInjector;
