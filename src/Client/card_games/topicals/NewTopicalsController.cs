using System.Collections;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.quests;
using cardGames.topicals.models;
using common;
using common.comm;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;
using Velmora.Bits;

namespace cardGames;

/// <summary>
/// Runs the timed events that follow a plan: builds the event from three answers, keeps its points and chests current, and tells
/// views of every change. The server counts the points; awards only say what it has counted.
/// </summary>
public sealed partial class NewTopicalsController : SingletonBehaviour<NewTopicalsController>
{
    private const string FirstTimeFlag = "Topical_FTUE_Shown";
    private const string AlreadyShownKey = "TopicalAlreadyShown";

    private int _currentMaxThreshold;
    private Routine? expiry;
    private Routine? lostPictures;

    /// <summary>The latest build. An earlier one may belong to another player, so its answers no longer count.</summary>
    private object? currentBuild;

    /// <summary>Raised when the event's time is up. The event is dropped afterwards, or at the end of the running match.</summary>
    public event Action<TopicalModel>? OnTopicalExpired;

    /// <summary>Raised after new points or chests have been stored.</summary>
    public event Action<TopicalModel>? OnTopicalProgressUpdated;

    /// <summary>Raised when an event has been built and its art has come, and with null when there is no event any more.</summary>
    public event Action<TopicalModel?>? OnTopicalsDataReceived;

    /// <summary>The chest that the event's bar reaches next. The bar writes it.</summary>
    public ProgressBarCheckpoint? _upcomingProgressBarCheckpoint;

    public int MinTopicalLevel { get; private set; } = 17;

    public TopicalModel? CurrentlyActiveTopical => Store.TopicalModel;

    /// <summary>True if there is an event, and no quest that hides it.</summary>
    public bool IsActive => CurrentlyActiveTopical != null && !QuestsController.Instance.IsQuestActive;

    private static ModelManager Store => ModelManager.Instance;

    private static CommManagerJava Server => CommManagerJava.Instance;

    /// <summary>True from the level at which timed events begin.</summary>
    public bool IsTopicalRequirementsFilled() => Store.GetUser()?.GetLevel() >= MinTopicalLevel;

    /// <summary>Fetches the event anew. Below its level there is none, also if the player before had one.</summary>
    public void InitializeTopical()
    {
        if (IsTopicalRequirementsFilled())
        {
            BuildTopicalModel(OnTopicalBuilt);
            return;
        }
        currentBuild = null;
        DropModel();
    }

    /// <param name="onTopicalBuilt">Isn't called if another build or login begins before this one has ended.</param>
    public void BuildTopicalModel(Action<bool, TopicalModel?> onTopicalBuilt)
    {
        var build = currentBuild = new();
        RequestActivePlans((success, plans) =>
        {
            if (build != currentBuild)
                return;
            if (!success || plans is not { IsValid: true })
                Finish(null);
            else
                RequestInGameConfigurations((_, configurations) => OnConfigurations(plans, configurations));
        });

        void OnConfigurations(TopicalPlansData plans, TopicalInGameConfigurationData? configurations)
        {
            if (build != currentBuild)
                return;
            if (configurations is { GetTopicalResponseStatus: TopicalResponseStatus.Success })
            {
                RequestProgressData((_, progress) => OnProgress(plans, configurations, progress));
                return;
            }
            LoggerController.Error($"Failed to build Topical Model, no in game configurations, error code: {configurations?.ErrorCode}");
            Finish(null);
        }

        void OnProgress(TopicalPlansData plans, TopicalInGameConfigurationData configurations, TopicalProgressData? progress)
        {
            if (build != currentBuild)
                return;
            if (progress is { isValid: true })
            {
                Finish(new(plans, configurations, progress));
                return;
            }
            LoggerController.Error($"Failed to build Topical Model, no progress data, error code: {progress?.ErrorCode}");
            Finish(null);
        }

        void Finish(TopicalModel? model)
        {
            currentBuild = null;
            onTopicalBuilt(model != null, model);
        }
    }

    /// <param name="onReceived">Hears false at once below the level of timed events.</param>
    public void RequestActivePlans(Action<bool, TopicalPlansData?> onReceived)
    {
        if (!IsTopicalRequirementsFilled())
        {
            onReceived(false, null);
            return;
        }
        Server.GetTopicalPlans((success, answer) =>
        {
            var plans = Read(success, answer, json => new TopicalPlansData(json));
            if (plans == null)
                LoggerController.Error("getActivePlans request failed, response: " + answer?.ToJsonString());
            // While a quest has its turn there is no event, so this is no error.
            else if (!plans.HasActivePlans)
                LoggerController.Write("No Topical active plans received");
            onReceived(plans != null, plans);
        });
    }

    public void RequestInGameConfigurations(Action<bool, TopicalInGameConfigurationData?> onReceived) => Server.GetTopicalDefilter((success, answer, reason) =>
    {
        if (reason == NoAnswer.SessionOver)
            return;
        var configurations = Read(success, answer, json => new TopicalInGameConfigurationData(json));
        // An event that has just ended has no filters any more.
        if (configurations == null)
            LoggerController.Error("Got topical without defilter data, response: " + answer?.ToJsonString());
        onReceived(configurations != null, configurations);
    });

    /// <param name="keepsTrying">Nobody would ask again, so a lost request goes out until its answer has come. The callback hears of each loss.</param>
    public void RequestProgressData(Action<bool, TopicalProgressData?> onReceived, bool keepsTrying = false)
    {
        var request = Server.GetTopicalProgressData(Take, shouldSendRequest: false);
        Server.SendRequest(request with { Tries = keepsTrying ? Tries.UntilAnswered : Tries.Twice });

        void Take(bool success, JsonNode? answer, NoAnswer? reason)
        {
            if (reason == NoAnswer.SessionOver)
                return;
            var progress = Read(success, answer, json => new TopicalProgressData(json));
            if (progress == null)
                LoggerController.Error("Failed to get topical progress data, error number: " + RestEnvelope.ErrorNumber(answer));
            onReceived(progress != null, progress);
        }
    }

    /// <summary>Reads the points and chests again. A new row of chests opens the event's popup anew.</summary>
    public void UpdateTopicalProgress() => RequestProgressData((_, progress) =>
    {
        if (progress is not { isValid: true })
        {
            LoggerController.Warning($"Failed to update Topical progression, error: {progress?.ErrorCode ?? 0}");
            return;
        }
        if (CurrentlyActiveTopical is not { } topical)
            return;
        topical.UpdateProgress(progress);
        var highest = GetCurrentBarThreshold(progress);
        if (highest != _currentMaxThreshold)
        {
            _currentMaxThreshold = highest;
            ReopenPopup();
        }
        Host.Raise(OnTopicalProgressUpdated, topical);
    }, keepsTrying: true);

    /// <summary>Hearts have been credited, so the event is built anew.</summary>
    public void NewTopicalKeysReceived(IReadOnlyList<int> hearts) => InitializeTopical();

    /// <summary>Items have been credited, so the progress is read again from the server.</summary>
    public void ClaimTopicalItems(IReadOnlyList<TopicalItem> items) => UpdateTopicalProgress();

    /// <summary>Follows every login: the first one owes the player an explanation of timed events.</summary>
    public void SetFtueState()
    {
        isCurrentlyCollecting = false;
        wishedUntil = 0;
        if (PreferencesWrapper.GetBool(AlreadyShownKey))
            return;
        PreferencesWrapper.SetBool(AlreadyShownKey, true);
        var flags = ServerPlayerStateController.Instance;
        if (flags.GetInt(FirstTimeFlag, -1) == -1)
            flags.Set(FirstTimeFlag, 0);
    }

    protected override void OnStarted()
    {
        var lobby = LobbyController.Instance;
        lobby.OnLogin += SetFtueState;
        var settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
        AtEnd(() =>
        {
            lobby.OnLogin -= SetFtueState;
            settings.RemoveRemoteSettingsLoadedListener(ReadSettings);
        });
    }

    private static T? Read<T>(bool success, JsonNode? answer, Func<JsonNode?, T> read) where T : class =>
        Answers.TryRead(success, () => read(answer), out var result) ? result : null;

    private void ReadSettings() => MinTopicalLevel = LocalDataController.instance.GetSettingAsInt("MinTopicalLevel", 17);

    private void OnTopicalBuilt(bool success, TopicalModel? model)
    {
        if (model == null)
        {
            DropModel();
            return;
        }
        Store.TopicalModel = model;
        _currentMaxThreshold = GetCurrentBarThreshold(model.ProgressData);
        expiry?.Stop();
        expiry = Run(Expire(model));
        LoadTopicalBundles(_ =>
        {
            if (CurrentlyActiveTopical != model)
                return;
            rummy.views.TableBannerView.Instance?.UpdateGamePanelReference(isQuest: false);
            Host.Raise(OnTopicalsDataReceived, model);
            Host.Raise(OnTopicalProgressUpdated, model);
            if (Host.Time.Real < wishedUntil)
                PopupTiming.Instance.Owe(OpenOwed);
            wishedUntil = 0;
            lostPictures?.Stop();
            lostPictures = Run(FetchLostPictures(model));
        });
    }

    private void DropModel()
    {
        expiry?.Stop();
        if (CurrentlyActiveTopical == null)
            return;
        Store.TopicalModel = null;
        Host.Raise(OnTopicalsDataReceived, null);
        // Another turn has begun, or the answer was lost and the event still runs.
        TurnsController.Instance.AwaitNext();
    }

    /// <summary>
    /// A running match still shows what it has earned, and its end asks for what follows. An event that has ended before it arrives is kept
    /// until the server has something else, as an overdue quest is.
    /// </summary>
    private IEnumerator Expire(TopicalModel topical)
    {
        var seconds = DateUtils.TotalSeconds(topical.EndDate);
        if (seconds <= 0)
        {
            TurnsController.Instance.AwaitNext();
            yield break;
        }
        LoggerController.Write($"Ticking: {seconds}");
        yield return Wait.Seconds(seconds, Clock.Wall);
        LoggerController.Write("Ticking: End");
        Host.Raise(OnTopicalExpired, topical);
        // Only a login brings the prizes of chests that nobody has collected in time.
        if (topical.HasUncollectedPrize)
            LobbyController.Instance.LogInAtRest();
        if (!LobbyController.Instance.IsLobbyScene && !GameController.Instance.GameEnded)
            yield break;
        DropModel();
        TurnsController.Instance.FetchNext();
    }
}
