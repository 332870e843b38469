using Engine;

namespace common.ims.views;

/// <summary>Shows the banner that the server has placed at a location.</summary>
[Element]
public class IMSBannerView_v2 : Component
{
    public string Location { get; set; } = "";

    /// <summary>Raised with the injector once it has filled the banner.</summary>
    public event Action<IMSBannerInjector>? OnInjectionCompleted { add => NotBuilt.Yet(); remove { } }
}

/// <summary>Fills a banner's template with the data of its zone.</summary>
public abstract class IMSBannerInjector;
