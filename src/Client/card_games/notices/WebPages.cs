using cardGames;

namespace common;

/// <summary>The addresses of the brand's pages on the web.</summary>
public static class WebPages
{
    private static readonly string[] networks = ["YouTube", "Facebook", "Instagram", "TikTok"];

    public static string Help => CardGamesLocalDataController.instance.SupportHomeUrl;

    public static string Privacy => LocalDataController.instance.GetSetting("PrivacyPolicyUrl", Article("privacy"));

    public static string AccountDeletion => Article("account-deletion");

    public static string Rules => Article("rules/" + BrandName);

    private static string BrandName => MultiAppManager.GetApp().ToString().ToLowerInvariant();

    /// <summary>Returns an empty address for a network on which the brand has no page.</summary>
    public static string BrandPageOn(string network) =>
        networks.Contains(network) ? $"{MultiAppManager.AppModel?.IDS.WebSiteUrl}/follow/{BrandName}/{network}" : "";

    private static string Article(string path) => $"{Help.TrimEnd('/')}/{path}";
}
