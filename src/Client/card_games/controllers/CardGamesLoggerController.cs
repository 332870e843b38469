using common;
using platform;

namespace cardGames;

/// <summary>The logger that the scenes hold, with its ways to the server.</summary>
public sealed class CardGamesLoggerController : LoggerController
{
    /// <summary>Posts a log under its type; nobody hears back.</summary>
    public Action<string, string>? SendLoggingData;

    /// <summary>Shows a message that goes by itself after some seconds.</summary>
    public Action<string, float>? ShowAutoMessage;

    public override void SendLogDataToServer(string logType, string send_data_reason, bool LogLocal)
    {
        if (LogLocal)
            LogWarning(send_data_reason);
        if (PrefixesOf(logType).Any())
            Send(logType, GetListLog());
    }

    public override void SendLogFileToServer(string logType, IEnumerable<string> data)
    {
        if (PrefixesOf(logType).Any())
            Send(logType, string.Concat(data.Select(line => line + "\n")));
    }

    public override void SendLogToCrashReporter(string logType, string exception, string log)
    {
        foreach (var _ in PrefixesOf(logType))
        {
            Platform.Current.CrashReporter.Log(Secrets.Hide(log));
            Platform.Current.CrashReporter.ReportNonFatal(new InvalidOperationException(Secrets.Hide(exception)));
        }
    }

    public void SendLogButtonClick()
    {
        SendLogDataToServer("User", "User log sent from button", true);
        ShowAutoMessage?.Invoke("Log Sent", 1);
    }

    // A line can be older than the knowledge that it holds a secret.
    private void Send(string logType, string log) => SendLoggingData?.Invoke(logType, Secrets.Hide(log));
}
