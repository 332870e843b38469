using cardGames;
using Engine;

namespace common.comm;

/// <summary>An exchange that came to nothing, also at the second try.</summary>
/// <param name="Status">The HTTP status; 0 when no answer came.</param>
public sealed record NetworkError(string Command, int Status, string Text);

/// <summary>
/// Sends commands to one web server and hands each answer to whoever asked. It lies beside its manager. What concerns the
/// player and not a single request is told by events.
/// </summary>
public sealed partial class RestClient : Component
{
    /// <summary>Stands for the token from the moment of a login until its answer. With it, only a login gets through.</summary>
    public const string INVALID_LOGIN_TOKEN = RestEnvelope.InvalidToken;

    private const double SLOW_CONN_THRESHOLD_SEC = 5;
    private const double CONN_TIMEOUT_SEC = 30;
    private const double SHORT_CONN_TIMEOUT_SEC = 5;

    /// <summary>
    /// How long a lost claim is sent again. The player waits behind locked buttons meanwhile. The second try follows at once, the others
    /// after a pause. If the first try has no answer after this time, a second one joins it: after a change of network none comes on the old connection.
    /// </summary>
    private const double LONGEST_CLAIM_SEC = 15;
    private const double CLAIM_PAUSE_SEC = 2;

    private LocalDataController? settings;
    private Engine.Timer? slowConnectionCheck;
    private string m_url = "";

    /// <summary>The server of the features, not of the main interface.</summary>
    public bool IsGlb;

    /// <summary>The remote setting that can name another server.</summary>
    public string prodUrlConfigKey = "";

    public event Action<NetworkError>? NetworkErrorCallback;

    /// <summary>The account is in use elsewhere.</summary>
    public event Action? DuplicateLoginCallback;
    public event Action? BannedUserCallback;
    public event Action? MaintainanceProcedureCallback;

    /// <summary>True after a while without an answer, false when one arrived or a new request went out.</summary>
    public event Action<bool>? SlowConnectionCallback;

    /// <summary>With the command.</summary>
    public event Action<string>? ConnectionTimeoutCallback;

    /// <summary>Goes into the digest of signed requests.</summary>
    public string? SigningConstant { get; set; }

    public string? Login_token { get; set; }

    /// <summary>Seconds of real time since the start at which the latest answer came.</summary>
    public double Last_communication { get; private set; }

    public string APIServerUrl => m_url;

    protected override void OnCreated() => NetworkErrorCallback += ConnectedFromAnotherDevice;

    protected override void OnStarted()
    {
        settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
    }

    protected override void OnDestroyed() => settings?.RemoveRemoteSettingsLoadedListener(ReadSettings);

    /// <summary>For features with requests of their own, which learn of it from their server.</summary>
    public void ReportDuplicateLogin() => Host.Raise(DuplicateLoginCallback);

    /// <summary>For testers: 4 is no server, 3 the staging environment, all others are the testers' own.</summary>
    public void UpdateQAUrlByEnvIndex(int index)
    {
        Log("UpdateQAUrlByEnvIndex: " + index);
        m_url = index switch
        {
            4 => "",
            3 => AddressIn(MultiAppManager.AppModel?.Environments.Staging),
            _ => AddressIn(MultiAppManager.AppModel?.Environments.QA),
        };
        Log("after UpdateQAUrlByEnvIndex m_url: " + m_url);
    }

    private void ConnectedFromAnotherDevice(NetworkError error)
    {
        if (error.Status != 401)
            return;
        CardGamesPopupManager.Instance.EndWaits();
        PopupManager.Instance.ShowForceDisconnectedPopup(Command.Reason.ConnectedFromAnotherDevice);
    }

    private void ReadSettings()
    {
        Log("Rest Client LDC arrived");
        m_url = settings!.GetSetting(prodUrlConfigKey, AddressIn(MultiAppManager.AppModel?.Environments.Prod));
        Log("Using Server URL: " + m_url);
    }

    private string AddressIn(rummy.AppDataEnvironment? environment) => (IsGlb ? environment?.ServerFeatures : environment?.ServerApi) ?? "";

    private void CommRequestSent()
    {
        CommResponseReceived();
        slowConnectionCheck = Delay(SLOW_CONN_THRESHOLD_SEC, () => Host.Raise(SlowConnectionCallback, true), Clock.Real);
    }

    private void CommResponseReceived()
    {
        slowConnectionCheck?.Cancel();
        Host.Raise(SlowConnectionCallback, false);
    }

    private static void Log(string text, LoggerController.LogLevel level = LoggerController.LogLevel.Log) =>
        LoggerController.Write(text, LoggerController.Module.Comm, level);
}
