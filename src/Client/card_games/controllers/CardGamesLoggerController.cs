using cardGames.comm;
using common;
using platform;

namespace cardGames;

/// <summary>The game's logger, which can upload logs to the server and the crash reporter.</summary>
public class CardGamesLoggerController : LoggerController
{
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
        PopupManager.Instance.ShowAutoMessagePopup("Log Sent", 1, AddMode.ShowAndRemove, override_depth: Depths.Notice);
    }

    protected virtual void Upload(string logType, string log) => CardGamesCommManager.Instance.SendLoggingData(logType, log);

    // A secret may have been registered after a line that contains it was logged.
    private void Send(string logType, string log) => Upload(logType, Secrets.Hide(log));
}
