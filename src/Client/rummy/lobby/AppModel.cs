namespace rummy;

/// <summary>One brand's entry of the application data.</summary>
public sealed class AppModel
{
    /// <summary>The app's id at the servers; it selects the brand.</summary>
    public int DBParameter;
    public string? AppName;
    public string? CDNFolder;

    /// <summary>Goes into the digest of signed requests.</summary>
    public string? SigningConstant;

    /// <summary>The AES key (32 characters) and initialisation vector (16) of the list of unwanted words. All brands share the list.</summary>
    public string? WordListKey;
    public string? WordListIV;
    public AppDataEnvironments Environments = new();
    public AppDataIDS IDS = new();
}

public sealed class AppDataEnvironments
{
    public AppDataEnvironment QA = new();
    public AppDataEnvironment Staging = new();
    public AppDataEnvironment Prod = new();
}

public sealed class AppDataEnvironment
{
    public string? ServerApi;
    public string? ServerGame;
    public string? ServerFeatures;
    public int GameServerPort;
    public int GameServerPortWeb;
}

/// <summary>Ids and addresses of outside services.</summary>
public sealed class AppDataIDS
{
    public string? LoaderTracking;
    public string? SupportSiteUrl;

    /// <summary>The game's own page on the web.</summary>
    public string? WebSiteUrl;

    /// <summary>The store from which new versions come; it ends with a slash.</summary>
    public string? StoreUrl;
    public string? AttributionAppKey;
    public string? IosAppId;
    public string? PushAppId;
    public string? SocialAppId;
    public string? GoogleWebClientId;
    public string? AdMediationAndroidAppKey;
    public string? AdMediationIOSAppKey;
}
