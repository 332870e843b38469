using System.Net;
using System.Xml.Linq;

namespace LocalServer;

/// <summary>The rules of a game as a web page: those of the book that the game shows, and some for which it has no room.</summary>
internal static class RuleBook
{
    public static string Html(Brand brand)
    {
        var pages = ((string[])[$"HowToPlay{brand}Popup.xml", "RuleBook.xml"]).SelectMany(PagesOf);
        return string.Join('\n', [.. pages, Section("Also good to know", MoreRules(brand))]);
    }

    private static string MoreRules(Brand brand) => string.Join(' ',
        brand == Brand.Kavrels ? "Both may pass the first open card. At tables with jokers, a run of three takes one." : "A run of three takes one joker.",
        "When your time is up, the game plays for you" + (brand == Brand.Tessora ? "; once a time reserve is used up, you lose." : "."),
        "For a mission, a win at 3x counts as three kavrels, and one without a multiplier as one.");

    private static IEnumerable<string> PagesOf(string template)
    {
        using var stream = typeof(RuleBook).Assembly.GetManifestResourceStream(template)
            ?? throw new FileNotFoundException($"The template '{template}' with a game's rules isn't embedded in the server.", template);
        return [.. XDocument.Load(stream).Descendants("RulePage").Select(page =>
            Section((string?)page.Attribute("title"), $"{(string?)page.Attribute("first")} {(string?)page.Attribute("second")}"))];
    }

    private static string Section(string? title, string text) => $"<h2>{WebUtility.HtmlEncode(title)}</h2>\n<p>{WebUtility.HtmlEncode(text)}</p>";
}
