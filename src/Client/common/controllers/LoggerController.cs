using System.Collections;
using System.Globalization;
using Engine;

namespace common;

/// <summary>
/// The app's log: the latest lines in memory, all of them on the engine's console, those of a match in a file. Logs go to
/// the server on request, after a crash and when a match stands still.
/// </summary>
public abstract class LoggerController : Component
{
    public enum Module { General = 0, Game = 1, Comm = 2, AI = 3, Contest = 4, TableChat = 5, Anim = 6, IMS = 7, IAP = 8 }

    public enum LogLevel { Log = 0, Warning = 1, Error = 2 }

    private const int MAX_LINES = 1000;
    private const int MAX_CHUNK_LONG_STRING_SPLIT = 8000;
    private const int LongestCrashAge = 120;

    private static readonly PerHost<LogSecrets> secrets = new(() => new());

    private readonly Queue<string> m_log_lines = [];
    private readonly HashSet<string> m_clientLogTypesToSend = [];
    private readonly HashSet<string> logsThatWereLogedOnce = [];
    private int m_maxLineSize = int.MaxValue;
    private int timeuntilstall = 30;
    private double TimeToSendLog;
    private LocalDataController? settings;
    private MatchLogFile file = null!;
    private Routine? stallWatch;
    private bool isCrashChecked;

    public bool m_SendGeneral = true;
    public bool m_SendGame = true;
    public bool m_SendComm = true;
    public bool m_SendAI = true;
    public bool m_SendAnim = true;
    public bool m_SendContest = true;

    public static LoggerController Instance => Singles.Get<LoggerController>();

    /// <summary>What no log may show whole. Whoever learns such a text tells it here first.</summary>
    public static LogSecrets Secrets => secrets.Value;

    public bool ActivateLogFile { get; private set; }

    public bool LogInGame { get; private set; }

    /// <summary>For code that can run before there is a logger: it writes to the engine's console then, and nowhere without a host, as in a server.</summary>
    public static void Write(string message, Module module = Module.General, LogLevel logLevel = LogLevel.Log)
    {
        if (Engine.Host.CurrentIfAny is not { } host)
            return;
        if (Singles.Find<LoggerController>() is { } logger)
            logger.AddToLog(message, logLevel, module);
        else
            Echo(host.Log, Secrets.Hide(message), logLevel);
    }

    public static void Warning(string message, Module module = Module.General) => Write(message, module, LogLevel.Warning);

    public static void Error(string message, Module module = Module.General) => Write(message, module, LogLevel.Error);

    protected override void OnCreated()
    {
        Singles.Newest(this);
        file = new(Path.Combine(Host.DataFolder.Data, "datalog.txt"), Host.Log);
        Host.BackgroundChanged += NoteBackground;
        Host.MemoryLow += NoteLowMemory;
        Host.Quitting += NoteEnd;
        AtEnd(() =>
        {
            Host.BackgroundChanged -= NoteBackground;
            Host.MemoryLow -= NoteLowMemory;
            Host.Quitting -= NoteEnd;
        });
    }

    protected override void OnStarted()
    {
        settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
    }

    protected override void OnDestroyed() => settings?.RemoveRemoteSettingsLoadedListener(ReadSettings);

    public virtual void Log(Module module, string message) => AddToLog(message, LogLevel.Log, module);

    public virtual void Log(string message) => AddToLog(message, LogLevel.Log, Module.General);

    public virtual void LogFormat(Module module, string format, params object?[] args) => Log(module, Fill(format, args));

    public virtual void LogFormat(string format, params object?[] args) => Log(Fill(format, args));

    public void LogWarning(Module module, string message) => AddToLog(message, LogLevel.Warning, module);

    public void LogWarning(string message) => AddToLog(message, LogLevel.Warning, Module.General);

    public void LogWarningFormat(Module module, string format, params object?[] args) => LogWarning(module, Fill(format, args));

    public void LogWarningFormat(string format, params object?[] args) => LogWarning(Fill(format, args));

    public virtual void LogError(Module module, string message) => AddToLog(message, LogLevel.Error, module);

    public virtual void LogError(string message) => AddToLog(message, LogLevel.Error, Module.General);

    public void LogErrorFormat(Module module, string format, params object?[] args) => LogError(module, Fill(format, args));

    public void LogErrorFormat(string format, params object?[] args) => LogError(Fill(format, args));

    public virtual void LogExceptionFormat(Exception e) => LogError(e.ToString());

    public virtual void LogErrorOnce(string message)
    {
        bool isNew;
        lock (logsThatWereLogedOnce)
            isNew = logsThatWereLogedOnce.Add(message);
        if (isNew)
            LogError(message);
    }

    public string GetListLog()
    {
        lock (m_log_lines)
            return string.Concat(m_log_lines);
    }

    public abstract void SendLogDataToServer(string logType, string send_data_reason, bool LogLocal);

    public abstract void SendLogToCrashReporter(string logType, string exception, string log);

    public abstract void SendLogFileToServer(string logType, IEnumerable<string> data);

    protected IEnumerable<string> PrefixesOf(string logType) => m_clientLogTypesToSend.Where(prefix => logType.StartsWith(prefix, StringComparison.Ordinal));

    /// <summary>Sends the log of a match that the last run did not end. Called at every login; only a run's first can follow a crash.</summary>
    public void CheckGameCrashLog()
    {
        ActivateLogFile = LocalDataController.instance.GetSettingAsBool("ActivateLogFile", false);
        if (!ActivateLogFile)
            return;
        var lines = isCrashChecked ? [] : file.ReadLines();
        isCrashChecked = true;
        if (lines.Length > 1 && !lines[^1].EndsWith("Application Closed", StringComparison.Ordinal)
            && MatchLogFile.TryReadTime(lines[^1], out var time) && (Now - time).TotalSeconds < LongestCrashAge)
            SendLogFileToServer("CrashReport", lines);
        file.Clear();
    }

    public void StartGameLogging()
    {
        if (!ActivateLogFile)
            return;
        if (file.Exists)
        {
            file.Clear();
            GameLoggingReset();
            stallWatch?.Stop();
            stallWatch = Run(WatchForStall());
        }
        LogInGame = true;
    }

    public void StopGameLogging()
    {
        stallWatch?.Stop();
        EndFile();
        if (ActivateLogFile && file.Exists)
            file.Clear();
    }

    /// <summary>The player has moved, so the match isn't stalled.</summary>
    public void GameLoggingReset() => TimeToSendLog = timeuntilstall;

    public void SendTextLogToServer(string logType, bool clearLog)
    {
        if (!ActivateLogFile)
            return;
        if (file.Exists)
            SendLogDataToServer(logType, "", false);
        if (clearLog)
            ResetLog();
    }

    public void ResetLog() => file.Clear();

    private DateTime Now => Host.Time.Now.LocalDateTime;

    // A text with braces that stand for nothing must not break whoever logs it.
    private static string Fill(string format, object?[] args)
    {
        try { return string.Format(CultureInfo.InvariantCulture, format, args); }
        catch (FormatException) { return $"{format} {string.Join(", ", args)}"; }
    }

    private void AddToLog(string? data, LogLevel logLevel, Module module)
    {
        if (string.IsNullOrEmpty(data))
            return;
        data = Secrets.Hide(data).Max(m_maxLineSize);
        var at = 0;
        do
            AddLine(data.Substring(at, Math.Min(MAX_CHUNK_LONG_STRING_SPLIT, data.Length - at)), logLevel, module);
        while ((at += MAX_CHUNK_LONG_STRING_SPLIT) < data.Length);
    }

    private void AddLine(string text, LogLevel logLevel, Module module)
    {
        var heading = Heading(logLevel.ToString(), module);
        // Lines come from the network's threads too.
        lock (m_log_lines)
        {
            if (PassesFilter(module))
            {
                var line = $"{heading}{text}\n";
                m_log_lines.Enqueue(line);
                if (LogInGame)
                    file.Append(line);
            }
            if (m_log_lines.Count >= MAX_LINES)
                m_log_lines.Dequeue();
        }
        Echo(Host.Log, text, logLevel, heading);
    }

    private string Heading(string level, Module module) => $"{MatchLogFile.WriteTime(Now)} - {level} - {module} - ";

    private bool PassesFilter(Module module) => module switch
    {
        Module.General => m_SendGeneral,
        Module.Game => m_SendGame,
        Module.Comm => m_SendComm,
        Module.AI => m_SendAI,
        Module.Contest => m_SendContest,
        Module.Anim => m_SendAnim,
        Module.IAP => true,
        _ => false,
    };

    private static void Echo(Log console, string text, LogLevel level, string? heading = null)
    {
        var consoleLevel = level switch
        {
            LogLevel.Error => Engine.LogLevel.Error,
            LogLevel.Warning => Engine.LogLevel.Warning,
            _ => Engine.LogLevel.Info,
        };
        console.Write(new(consoleLevel, text, null) { Heading = heading });
    }

    private void ReadSettings()
    {
        timeuntilstall = settings!.GetSettingAsInt("TimeUntilStall", 30);
        m_clientLogTypesToSend.UnionWith(settings.GetSetting("ClientLogTypesToSend", "").Split(','));
        var size = settings.GetSettingAsInt("logMaxLineSize", -1);
        m_maxLineSize = size < 0 ? int.MaxValue : size;
    }

    private IEnumerator WatchForStall()
    {
        while (TimeToSendLog > 0)
        {
            yield return null;
            // Minimised, nobody is expected to move.
            if (!Host.IsInBackground)
                TimeToSendLog -= Host.Time.RealStep;
        }
        SendTextLogToServer("GameStalled", false);
    }

    private void NoteBackground(bool isInBackground) => NoteLife(isInBackground ? "Application Paused" : "Application UnPaused");

    private void NoteLowMemory() => LogWarning("Low Memory Warning");

    // What components say while they are taken down must not follow: the next start looks at the last line.
    private void NoteEnd()
    {
        NoteLife("Application Closed");
        ActivateLogFile = false;
        EndFile();
    }

    /// <summary>When it returns, no other thread is about to add a line.</summary>
    private void EndFile()
    {
        lock (m_log_lines)
            LogInGame = false;
        file.Close();
    }

    private void NoteLife(string what)
    {
        if (LogInGame)
            file.Append($"{Heading("Log ", Module.Game)}{what}\n");
    }
}
