using System.Text;
using System.Text.Json.Nodes;
using common.utils;
using Engine;

namespace common;

/// <summary>How long an answer from somebody's cache may serve.</summary>
public enum CahceRefreshInterval { Always = 0, EveryMinute = 1, EveryHour = 2, EveryDay = 3, Never = 4 }

public sealed partial class RemoteAssetManager
{
    private const int FailuresUntilError = 3;

    // Answers that wait until the player wants to try again.
    private readonly List<Action<bool, JsonNode?>> LoadComplete = [];
    private int retrying;

    /// <summary>A document that takes longer has failed.</summary>
    public TimeSpan LongestWait { get; set; } = TimeSpan.FromSeconds(20);

    /// <summary>Shows or hides an error, with what its button does.</summary>
    public event Action<bool, Action?>? ShowErrorMessageFromLoader;

    /// <summary>Loads a document for which the player waits: after some failures he is asked before the next try.</summary>
    /// <param name="path">Below the content host's address, without a query.</param>
    /// <param name="loadComplete">Is called again with failure if it fails itself.</param>
    /// <param name="owner">If it is destroyed, the request is cancelled and gets no answer.</param>
    public void LoadJSON(string path, Action<bool, JsonNode?> loadComplete, CahceRefreshInterval cahceRefreshInterval, TreeObject? owner = null) => Fetch(
        path,
        cahceRefreshInterval,
        owner ?? this,
        document =>
        {
            loadComplete(true, document);
            retrying = 0;
        },
        reason => Fail(loadComplete, reason));

    /// <summary>
    /// Loads a document for which nobody waits. The player hears of no failure: it is asked for again after a growing pause, until it has come or
    /// its owner is destroyed.
    /// </summary>
    /// <param name="path">Below the content host's address, without a query.</param>
    /// <param name="loaded">If it fails, the document counts as damaged and is asked for again.</param>
    /// <param name="failed">Is called after each try that has failed, for callers that can go on without the document.</param>
    public void LoadInBackground(string path, CahceRefreshInterval interval, Component owner, Action<JsonNode> loaded, Action? failed = null)
    {
        Try(failures: 0);

        void Try(int failures) => Fetch(path, interval, owner, loaded, _ =>
        {
            owner.Delay(GrowingPause.After(failures + 1), () => Try(failures + 1), Clock.Real);
            failed?.Invoke();
        });
    }

    /// <param name="loaded">An error that it raises is a failure too.</param>
    /// <param name="failed">Gets the reason.</param>
    private async void Fetch(string path, CahceRefreshInterval interval, TreeObject owner, Action<JsonNode> loaded, Action<string> failed)
    {
        var file = path + QueryFor(interval);
        LoggerController.Write($"Requesting JSON file from: {m_cdnBase}{file}");
        var answer = await Host.Web.Send(new WebMessage(m_cdnBase, file) { TimeOut = LongestWait }, Read).For(owner);
        if (answer.Result == WebResult.Cancelled)
            return;
        if (!answer.Succeeded && answer.Result != WebResult.DataError)
        {
            LoggerController.Error($"Cannot load remote config '{path}': {answer.Error}");
            failed("login has failed");
            return;
        }
        LoggerController.Write("Remote JSON raw text: " + Encoding.UTF8.GetString(answer.Bytes));
        try
        {
            var document = answer.Value ?? throw new InvalidDataException(answer.Error);
            LoggerController.Write("Remote JSON file received: " + document.ToJsonString());
            loaded(document);
        }
        catch (Exception e)
        {
            LoggerController.Warning($"The remote config '{path}' is damaged: {e.Message}");
            failed("login has failed: " + e.Message);
        }
    }

    private static JsonNode Read(byte[] body) =>
        JsonUtils.Parse(new StreamReader(new MemoryStream(body)).ReadToEnd()) ?? throw new InvalidDataException("The file holds nothing.");

    private string QueryFor(CahceRefreshInterval interval) => interval switch
    {
        CahceRefreshInterval.Always => Query(1),
        CahceRefreshInterval.EveryMinute => Query(TimeSpan.TicksPerMinute),
        CahceRefreshInterval.EveryHour => Query(TimeSpan.TicksPerHour),
        CahceRefreshInterval.EveryDay => Query(TimeSpan.TicksPerDay),
        _ => "",
    };

    private string Query(long ticks) => "?c=" + Host.Time.Now.UtcTicks / ticks;

    /// <summary>Whoever asked asks again after a failure; after some of them the player is asked first.</summary>
    private void Fail(Action<bool, JsonNode?> loadComplete, string reason)
    {
        if (retrying == FailuresUntilError)
            LoggerController.Instance.SendLogDataToServer("LoginFailed", reason, true);
        // There may have been more failures before the screen came that can show the error.
        if (retrying >= FailuresUntilError && ShowErrorMessageFromLoader != null)
        {
            LoadComplete.Add(loadComplete);
            Host.Raise(ShowErrorMessageFromLoader, true, Retry);
            return;
        }
        retrying++;
        Host.Guard(() => loadComplete(false, null), this, "the answer to a failed load");
    }

    private void Retry()
    {
        retrying = 1;
        var held = LoadComplete.ToArray();
        LoadComplete.Clear();
        foreach (var complete in held)
            Host.Guard(() => complete(false, null), this, "the answer to a failed load");
    }
}
