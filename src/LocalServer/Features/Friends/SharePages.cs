using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>Stands in for the web pages through which players share, and shows the page to which an invitation's link leads.</summary>
public sealed class SharePages : Feature
{
    public const string Invitation = "/invitation";

    public override void Map(WebRoutes web)
    {
        web.Get("/share/intent/tweet", (HttpRequest request) => SupportPages.Page("A short message", request));
        web.Get("/share/mail/u/0/", (HttpRequest request) => SupportPages.Page("A new mail", request));
        foreach (var brand in Enum.GetValues<Brand>())
            web.Get($"{Invitation}/{brand}", (HttpRequest request) =>
                SupportPages.Page("You are invited!", request, "Type this code under Invite Friends to get free coins:"));
    }
}
