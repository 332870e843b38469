using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace LocalServer;

/// <summary>Stands in for the web pages through which players share, and shows the page to which an invitation's link leads.</summary>
public sealed class SharePages : Feature
{
    public const string Invitation = "/invitation";

    public override void Map(IEndpointRouteBuilder web)
    {
        web.MapGet("/share/intent/tweet", (HttpRequest request) => SupportPages.Page("A short message", request));
        web.MapGet("/share/mail/u/0/", (HttpRequest request) => SupportPages.Page("A new mail", request));
        web.MapGet(Invitation + "/{brand}", Invite);
    }

    private static IResult Invite(HttpRequest request, Brand brand) => SupportPages.Page("You are invited!", request,
        $"Start the game with the link rummy://{brand.ToString().ToLowerInvariant()} and the part of this address that begins with the question mark. The code brings you free coins:");
}
