using common.controllers;
using common.utils;
using Engine;
using static common.LoggerController;

namespace common.comm;

/// <summary>Brings a lost connection back, with up to three attempts.</summary>
public abstract partial class GameServerManager
{
    public const int NUM_CONNECT_ATTEMPS = 3;

    /// <summary>Seconds between two attempts, and between a success and <see cref="Socket_Reconnected_Event"/>.</summary>
    public const float ATTEMPS_TIMEOUT = 1;

    private int m_connect_attempts;
    private Routine? nextAttempt;

    // Stands for the attempt whose result still counts; null once the game has ended the attempts.
    private object? currentAttempt;

    /// <summary>Raised with true when the connection is dropped and the attempts begin, and with false when all of them have failed.</summary>
    public event Action<bool>? Socket_Disconnected_Event;

    public event Action? Socket_Reconnected_Event;

    public bool IsAttemptingToReconnect => m_connect_attempts > 0;

    /// <returns>-1 while no player is loaded.</returns>
    public abstract int GetGamesPlayedInThisApp();

    /// <summary>Starts an attempt at once, in place of one that is under way. After a failure the next one follows by itself.</summary>
    public void TryReconnecting()
    {
        var attempt = new object();
        currentAttempt = attempt;
        nextAttempt?.Stop();
        m_connect_attempts++;
        var hasStarted = TryTwice(ReportAttempt, "reconnection", "for second time. ceasing trying to reconnect.");
        if (!hasStarted)
        {
            GiveUp();
            return;
        }
        Open(connected =>
        {
            if (currentAttempt == attempt)
                OnAttemptEnded(connected);
        });
    }

    private void DropSilentConnection()
    {
        Write($"Disconnect after {m_disconnectThreshold} seconds passed since last echo", Module.Comm);
        m_echo_sent_time = null;
        Host.Raise(Socket_Disconnected_Event, true);
        // A listener that has disconnected, or has begun to connect by itself, wants no attempt of ours.
        if (IsConnected)
            TryReconnecting();
    }

    private void OnAttemptEnded(bool connected)
    {
        currentAttempt = null;
        Host.Guard(() => Track("restore_connection"), this, "reporting an attempt to reconnect");
        if (connected)
            After(() => Host.Raise(Socket_Reconnected_Event));
        else if (m_connect_attempts >= NUM_CONNECT_ATTEMPS)
            GiveUp();
        else
            nextAttempt = After(TryReconnecting);
    }

    private void GiveUp()
    {
        // First, because a listener may begin the next three attempts.
        StopAttempts();
        Host.Raise(Socket_Disconnected_Event, false);
    }

    private void StopAttempts()
    {
        currentAttempt = null;
        nextAttempt?.Stop();
        m_connect_attempts = 0;
    }

    private Routine After(Action action) => InvokingUtils.InvokeInSeconds(ATTEMPS_TIMEOUT, action, host: this);

    private void ReportAttempt()
    {
        var text = "Game Server Manager trying to Connect. Attempt " + m_connect_attempts;
        Write(text, Module.Comm);
        LoggerController.Instance.SendLogToCrashReporter("lost_connection", "Lost connection", text);
        Track("lost_connection");
    }

    private void Track(string name) => TrackingManager.Instance.LogAnalyticsEvent(name, new Dictionary<string, string>
    {
        ["attempt"] = m_connect_attempts.ToString(),
        ["game"] = GetGamesPlayedInThisApp().ToString(),
    });
}
