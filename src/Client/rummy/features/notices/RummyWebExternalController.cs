/*
 * Picks the support form's address by the running app, with null for an app that the switch does
 * not list.
 */
using common;

namespace rummy;

/// <summary>Knows where each brand has its support form.</summary>
public sealed class RummyWebExternalController : WebExternalController
{
    public override string? GetBaseUrl() => MultiAppManager.GetApp() switch
    {
        MultiAppManager.App.Kavrels => base.GetBaseUrl(),
        MultiAppManager.App.Brisko or MultiAppManager.App.Tessora => MultiAppManager.AppModel!.IDS.SupportSiteUrl,
        _ => null,
    };
}
