using Engine;
using platform;

namespace common;

/// <summary>Keeps what the addresses said that launched the app: a bonus code, a messenger's id, an invitation.</summary>
public sealed class ExternalParamsManager : Component
{
    public const string BONUS_CODE_PARAM = "bc";
    public const string MESSENGER_ID_PARAM = "mesID";
    public const string REFERRAL_REDEEM_CODE_PARAM = "iNTn";
    public const string INVITE_CODE_PARAM = "ic";

    /// <summary>A preference, because the program may end before the code has counted: at a table none is claimed.</summary>
    private const string WaitingBonusKey = "WaitingBonusCode";

    private readonly HashSet<string> m_processedAppUrls = [];
    private Dictionary<string, string>? m_queryParams;

    public static ExternalParamsManager Instance => Singles.Get<ExternalParamsManager>();

    protected override void OnCreated() => Singles.First(this);

    public void Init()
    {
        var url = Platform.Current.LaunchUrl;
        LoggerController.Write("ExternalParamsManager: Got Android launch url: " + url);
        Process(url);
    }

    public void InitParamsWithPushUrl(string launchUrl)
    {
        LoggerController.Write("Init external params with launch URL: " + launchUrl);
        Process(launchUrl);
    }

    /// <summary>Null when the launch address had no such parameter, or when it was taken before.</summary>
    public string? GetParam(string name, bool deleteAfterGet)
    {
        var value = m_queryParams?.GetValueOrDefault(name);
        if (deleteAfterGet)
            m_queryParams?.Remove(name);
        return value;
    }

    /// <summary>The bonus code that waits, perhaps since an earlier run; null if there is none.</summary>
    public string? WaitingBonus
    {
        get => Host.Preferences.GetText(WaitingBonusKey) is { Length: > 0 } code ? code : null;
        set => Host.Preferences.SetText(WaitingBonusKey, value ?? "");
    }

    /// <summary>Returns the bonus code that waits, and forgets it.</summary>
    public string? GetBonus()
    {
        LoggerController.Write("OnDeepLink getting bonus code");
        var code = WaitingBonus;
        WaitingBonus = null;
        return code;
    }

    public void ClearParams() => m_queryParams?.Clear();

    // An address counts once a run: seen again on the way back from the background, it must not bring back what was taken.
    private void Process(string? url)
    {
        if (string.IsNullOrEmpty(url) || m_processedAppUrls.Contains(url))
            return;
        try
        {
            m_queryParams = HttpUtils.ParseQueryParams(url);
            m_processedAppUrls.Add(url);
            if (GetParam(BONUS_CODE_PARAM, deleteAfterGet: true) is { Length: > 0 } code)
                WaitingBonus = code;
        }
        catch (UriFormatException e)
        {
            LoggerController.Warning("Cannot init params from External URL\n" + e);
        }
    }
}
