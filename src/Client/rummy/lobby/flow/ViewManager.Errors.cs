using common;
using Engine;
using platform;

namespace rummy.controllers;

/// <summary>Forwards the errors of the log to the crash reporter.</summary>
public sealed partial class ViewManager
{
    /// <summary>Failures of the network, which say nothing about the program.</summary>
    private static readonly string[] harmless = ["bad request", "download failed", "same files is already loaded"];

    private ICrashReporter reporter = null!;
    private LogSecrets secrets = null!;
    private bool isReporting;

    public bool m_showErrorPopup = true;

    protected override void OnEnabled()
    {
        // Lines are also written between two steps, when no host is the current one.
        reporter = Platform.Current.CrashReporter;
        secrets = LoggerController.Secrets;
        Host.Log.Written += HandleLog;
    }

    protected override void OnDisabled() => Host.Log.Written -= HandleLog;

    private static bool IsHarmless(string text) =>
        harmless.Any(part => text.Contains(part, StringComparison.OrdinalIgnoreCase)) || text.Contains(nameof(MethodAccessException), StringComparison.Ordinal);

    private void HandleLog(LogLine line)
    {
        if (!m_showErrorPopup || isReporting || line.Level != LogLevel.Error || IsHarmless(line.Text))
            return;
        isReporting = true;
        try
        {
            reporter.ReportNonFatal(new LoggedException(secrets.Hide(line.Text), line.Exception?.StackTrace ?? ""));
        }
        // Logging this failure would only lead here again.
        catch (Exception)
        {
        }
        finally
        {
            isReporting = false;
        }
    }
}
