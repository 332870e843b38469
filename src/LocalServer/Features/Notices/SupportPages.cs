using System.Net;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>Stands in for the web pages to which the game sends a player. Each shows the fields that it received.</summary>
public sealed class SupportPages : Feature
{
    private static readonly Dictionary<string, string> labels = new()
    {
        ["uid"] = "Player",
        ["name"] = "Name",
        ["email"] = "E-mail",
        ["did"] = "Device",
        ["plt"] = "Platform",
        ["lang"] = "Language",
        ["subject"] = "Subject",
        ["message"] = "Message",
        ["v"] = "Version of the form",
        ["id"] = "App",
        ["iNTn"] = "Code",
    };

    public override void Map(WebRoutes web)
    {
        web.Get("/support", (HttpRequest request) => Page("Help", request));
        web.Get("/support/support.html", (HttpRequest request) => Page("Support", request));
        web.Get("/site/support.html", (HttpRequest request) => Page("Support", request));
        web.Get("/support/privacy", (HttpRequest request) => Page("Privacy Policy", request));
        web.Get("/support/account-deletion", (HttpRequest request) => Page("Deleting your account", request));
        foreach (var brand in Enum.GetValues<Brand>())
        {
            web.Get($"/support/rules/{brand}", () => Html($"The rules of {brand}", RuleBook.Html(brand)));
            foreach (var network in (string[])["YouTube", "Facebook", "Instagram", "TikTok"])
                web.Get($"/site/follow/{brand}/{network}", (HttpRequest request) => Page($"{brand} on {network}", request));
        }
        web.Get("/store/apps/details", (HttpRequest request) => Page("Store", request));
    }

    /// <param name="note">Plain text above the fields.</param>
    internal static IResult Page(string title, HttpRequest request, string note = "This page is on your own computer. Nothing leaves it.")
    {
        var rows = request.Query.Select(field =>
            $"<tr><th>{WebUtility.HtmlEncode(labels.GetValueOrDefault(field.Key, field.Key))}</th><td>{WebUtility.HtmlEncode(field.Value)}</td></tr>");
        return Html(title, $"<p>{WebUtility.HtmlEncode(note)}</p>\n<table>\n{string.Join('\n', rows)}\n</table>");
    }

    private static IResult Html(string title, string body) => Results.Content($$"""
        <!DOCTYPE html>
        <html lang="en">
        <meta charset="utf-8">
        <title>{{title}}</title>
        <style>
          body { max-width: 40em; margin: 3em auto; padding: 0 1em; background: #0b241a; color: #fbf4dc; font: 18px/1.5 system-ui, sans-serif }
          h1, h2 { color: #ffd97a }
          h2 { margin-bottom: 0; font-size: 1.2em }
          p { margin-top: .2em }
          table { width: 100%; border-collapse: collapse }
          th, td { padding: .5em; border-top: 1px solid #2c5a44; text-align: left; white-space: pre-wrap }
          th { width: 11em; color: #b9d3c2; font-weight: normal }
        </style>
        <h1>{{title}}</h1>
        {{body}}
        </html>
        """, "text/html; charset=utf-8");
}
