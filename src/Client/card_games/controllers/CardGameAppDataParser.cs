using System.Text.Json.Nodes;
using common;
using common.utils;
using Engine;
using platform;
using rummy;

namespace cardGames;

/// <summary>Reads the running app's entry of the application data that travels with the program.</summary>
public static class CardGameAppDataParser
{
    /// <summary>Sets the app model. Without an entry the program can't know its servers and ends.</summary>
    public static void Parse() => Parse(EmbeddedFiles.ReadText("AppData.json"));

    internal static void Parse(string? text)
    {
        var packageId = Platform.Current.PackageId;
        if (text == null || JsonNode.Parse(text)?[packageId] is not JsonObject entry)
        {
            Host.Current.Log.Error("missing App Json");
            throw new MissingAppDataException($"The application data has no entry for '{packageId}'. Install the game anew, or start it with a brand that it knows.");
        }
        MultiAppManager.SetAppModel(Read(entry));
    }

    private static AppModel Read(JsonObject entry) => new()
    {
        DBParameter = Number(entry, "DBParameter"),
        AppName = Text(entry, "AppName"),
        CDNFolder = Text(entry, "CDNFolder"),
        SigningConstant = Text(entry, "SigningConstant"),
        WordListKey = Text(entry, "WordListKey"),
        WordListIV = Text(entry, "WordListIV"),
        Environments = new()
        {
            QA = ReadEnvironment(entry["Environments"]?["QA"]),
            Staging = ReadEnvironment(entry["Environments"]?["Staging"]),
            Prod = ReadEnvironment(entry["Environments"]?["PROD"]),
        },
        IDS = ReadIds(entry["IDS"]),
    };

    private static AppDataEnvironment ReadEnvironment(JsonNode? node) => new()
    {
        ServerApi = Text(node, "API"),
        ServerGame = Text(node, "Game"),
        ServerFeatures = Text(node, "Features"),
        GameServerPort = Number(node, "GameServerPort"),
        GameServerPortWeb = Number(node, "GameServerPortWeb"),
    };

    private static AppDataIDS ReadIds(JsonNode? node) => new()
    {
        LoaderTracking = Text(node, "LoaderTracking"),
        SupportSiteUrl = Text(node, "SupportSiteUrl"),
        WebSiteUrl = Text(node, "WebSiteUrl"),
        StoreUrl = Text(node, "StoreUrl"),
        AttributionAppKey = Text(node, "AttributionAppKey"),
        IosAppId = Text(node, "IosAppId"),
        PushAppId = Text(node, "PushAppId"),
        SocialAppId = Text(node, "SocialAppId"),
        GoogleWebClientId = Text(node, "GoogleWebClientId"),
        AdMediationAndroidAppKey = Text(node, "AdMediationAndroidAppKey"),
        AdMediationIOSAppKey = Text(node, "AdMediationIOSAppKey"),
    };

    // The program meets its servers at an address that is known only when it starts.
    private static string? Text(JsonNode? node, string key)
    {
        var servers = Platform.Current.Servers;
        return node?[key]?.ToString().Replace("{web}", servers.Web).Replace("{game}", servers.GameHost).Replace("{gamePort}", servers.GamePort.ToString());
    }

    private static int Number(JsonNode? node, string key) => Text(node, key).ToIntOrDefault(0);
}

/// <summary>The program can't start; the message is for the person who started it.</summary>
public sealed class MissingAppDataException(string message) : Exception(message);
