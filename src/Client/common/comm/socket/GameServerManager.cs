using System.Collections;
using Engine;
using platform;
using static common.LoggerController;

namespace common.comm;

/// <summary>
/// Owns the one connection to the game server: connects, sends, hands received messages to their commands, and watches the
/// connection with an echo every second. All its waits are in real time, so it also works while the game is paused or minimised.
/// </summary>
public abstract partial class GameServerManager : Component
{
    /// <summary>Seconds without an echo answer after which the connection counts as slow.</summary>
    public const int SLOW_THRESH = 3;
    public const int DEFAULT_DISCONNECT_THRESH = 6;

    /// <summary>Seconds after which an attempt to connect has failed, if the server neither accepts nor refuses it.</summary>
    public const int CONNECT_TIMEOUT = 10;

    private const double SecondsBetweenEchoes = 1;

    private MMessage echoCommand = null!;
    private int m_disconnectThreshold = DEFAULT_DISCONNECT_THRESH;
    private Routine? keepAlive;
    private Engine.Timer? connectTimeout;
    private Action<bool>? pendingConnect;

    // Real time in whole seconds; null while no echo waits for its answer.
    private int? m_echo_sent_time;

    /// <summary>Null until the remote settings have loaded.</summary>
    protected Connector? m_connector;

    public static GameServerManager Instance => Singles.Get<GameServerManager>();

    /// <summary>Raised every second while an echo is overdue by <see cref="SLOW_THRESH"/> seconds or more.</summary>
    public event Action? SlowConnection_Event;

    public CommandsManager Commands_manager { get; private set; } = null!;

    /// <summary>Stays true after the server has closed the connection, until the missing echo is noticed.</summary>
    public bool IsConnected { get; private set; }

    /// <summary>Counts the connections of this run, so that whoever waits can tell whether his own is still the one.</summary>
    public int ConnectionNumber { get; private set; }

    protected override void OnCreated()
    {
        Singles.First(this);
        Commands_manager = new(this);
        RegisterCommands();
        echoCommand = CommandsBuilder.Instance.BuildEchoCommand("");
        var settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
        AtEnd(() => settings.RemoveRemoteSettingsLoadedListener(ReadSettings));
    }

    // The engine runs updates before routines: all that has arrived is handled before the echo is judged, however long the frame was.
    protected override void OnUpdate() => m_connector?.OnUpdate();

    protected override void OnDestroyed() => m_connector?.Disconnect();

    /// <summary>Disconnects, then connects anew.</summary>
    /// <param name="ConnectCallback">Gets the result exactly once; false also if the attempt is ended by another call of this or of <see cref="Disconnect"/>.</param>
    public virtual void Connect(Action<bool>? ConnectCallback)
    {
        StopAttempts();
        Open(ConnectCallback);
    }

    /// <summary>Closes the connection, ends any attempt to connect or reconnect, and empties and enables all command queues.</summary>
    public virtual void Disconnect()
    {
        StopAttempts();
        Close();
    }

    /// <summary>A message that can't be sent is logged and dropped.</summary>
    public virtual void Send(MMessage message)
    {
        if (message.Code != CommandsBuilder.ECHO_CODE)
            Platform.Current.CrashReporter.Log(Secrets.Hide("Sending - " + message));
        if (m_connector == null)
            Error($"The message {message.Code} is dropped: the settings that name the game server have not loaded yet.", Module.Comm);
        else
            m_connector.Send(message);
    }

    public void ConnectionCheckAnswerReceived() => m_echo_sent_time = null;

    private void ReadSettings()
    {
        var settings = LocalDataController.instance;
        Commands_manager.LockReleaseTime = settings.GetSettingAsInt("CommandsGameQueueReleaseTime", 10_000);
        m_disconnectThreshold = settings.GetSettingAsInt("SocketConnectionDisconnectThreashold", DEFAULT_DISCONNECT_THRESH);
        // Host and port are those of production whatever environment a tester chooses, and hold until the next start.
        if (m_connector != null)
            return;
        var production = MultiAppManager.AppModel!.Environments.Prod;
        var host = settings.GetSetting("MainGamerServerUrlOverride", production.ServerGame ?? "");
        var port = settings.GetSettingAsInt("GameServerManagerPort", production.GameServerPort);
        m_connector = new SocketConnectorV2(host, port, Commands_manager);
        m_connector.Client_connected += () =>
        {
            IsConnected = true;
            ConnectionNumber++;
            keepAlive = Run(KeepAlive());
        };
    }

    private void Open(Action<bool>? callback)
    {
        Write("GameServerManager connecting...", Module.Comm);
        Close();
        // The caller whose attempt has just been ended may have connected again. Both then get the result of this attempt.
        pendingConnect += callback;
        connectTimeout?.Cancel();
        connectTimeout = Delay(CONNECT_TIMEOUT, () =>
        {
            Warning($"The game server has not answered within {CONNECT_TIMEOUT} seconds.", Module.Comm);
            Close();
        }, Clock.Real);
        if (!TryTwice(StartConnector, "connection", "during second attempt. ceasing trying to connect."))
            Close();
    }

    private void StartConnector()
    {
        var connector = m_connector ?? throw new InvalidOperationException("The settings that name the game server have not loaded yet.");
        connector.Connect(EndConnect);
    }

    private void EndConnect(bool connected)
    {
        connectTimeout?.Cancel();
        if (connected)
        {
            m_connect_attempts = 0;
            Write("GameServerManager connected successfully", Module.Comm);
        }
        // The callback may connect again, which stores the next one.
        var callback = pendingConnect;
        pendingConnect = null;
        Host.Raise(callback, connected);
    }

    private void Close()
    {
        Write("SOCKET DISCONNECTED_________________________________________________________________________");
        keepAlive?.Stop();
        keepAlive = null;
        m_echo_sent_time = null;
        m_connector?.Disconnect();
        IsConnected = false;
        Commands_manager.ClearCommandsQueues();
        EndConnect(false);
    }

    /// <returns>False if <paramref name="start"/> threw both times.</returns>
    private static bool TryTwice(Action start, string what, string givingUp)
    {
        foreach (var outcome in (string[])[". trying again fresh", " " + givingUp])
        {
            try
            {
                start();
                return true;
            }
            catch (Exception e)
            {
                Error($"exception of type {e.GetType().Name} caught during {what}{outcome} ({e.Message})");
            }
        }
        return false;
    }

    private IEnumerator KeepAlive()
    {
        while (true)
        {
            if (m_echo_sent_time is not { } sent)
            {
                m_echo_sent_time = (int)Host.Time.Real;
                Send(echoCommand);
            }
            else
            {
                var elapsed = Host.Time.Real - sent;
                Write($"Connection check, no response for: {elapsed:0.##} seconds");
                if (elapsed >= m_disconnectThreshold)
                {
                    DropSilentConnection();
                    yield break;
                }
                if (elapsed >= SLOW_THRESH)
                    Host.Raise(SlowConnection_Event);
            }
            yield return Wait.Seconds(SecondsBetweenEchoes, Clock.Real);
        }
    }
}
