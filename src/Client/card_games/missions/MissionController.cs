using System.Collections;
using cardGames.comm;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.views;

namespace cardGames;

/// <summary>
/// Keeps the player's missions current. Only the server counts progress. Each of its answers replaces the mission objects,
/// so whoever keeps one asks <see cref="ModelManager.Latest"/> before reading it again.
/// </summary>
public abstract partial class MissionController : Component
{
    /// <summary>Completed means that the prize still waits, Awarded that it has been handed out.</summary>
    public enum MissionStatus { Uninitialized, InProgress, Completed, Expired, Awarded }

    /// <inheritdoc cref="MissionStatus"/>
    public enum ChallengeStatus { Uninitialized, Init, InProgress, Completed, Swapped, Locked, Awarded }

    /// <summary>How a challenge's bet limits the buy-in of the matches that count.</summary>
    public enum BetOperator { Max, Min, Exact }

    /// <summary>The player's flag that is 0 until he has been shown that the super challenge is open.</summary>
    public const string SuperUnlockedFlag = "SUPER_MISSION_UNLOCKED";

    private const float LongestWaitingSeconds = 20;

    /// <summary>In the order in which they are preferred.</summary>
    private static readonly Mission.MissionTypes[] adHocTypes =
        [Mission.MissionTypes.PlayOnly, Mission.MissionTypes.PurchaseOnly, Mission.MissionTypes.PurchaseAndPlay];

    private Mission.MissionTypes m_currMissionType = Mission.MissionTypes.Standard;
    private Routine? dailyCountdown;
    private Routine? adHocCountdown;
    private Engine.Timer? fetchOfNextDay;

    /// <summary>How often in a row the next day's missions have been asked for.</summary>
    private int timesOverdue;

    /// <summary>The index of the challenge for which an end screen's banner has last slid out and in.</summary>
    public int m_lastShownAdHocChallengeIndex = -1;

    public static MissionController Instance => Singles.Get<MissionController>();

    /// <summary>Raised when the end screen's banner has come into view.</summary>
    public event Action? OnShowAdHocBanner;

    /// <summary>Raised when the lobby finds that the daily mission has expired.</summary>
    public event Action? DailyMissionExpired;

    /// <summary>The daily challenges whose prizes have been asked for and not been answered, by their missions' ids and their places.</summary>
    public HashSet<(string MissionId, int Order)> ClaimsUnderWay { get; } = [];

    /// <summary>Missions begin at this level.</summary>
    public int Min_daily_mission_level => LocalDataController.instance.GetSettingAsInt("MinDailyMissionsLevel", 6);

    /// <summary>In local time; null until the server has sent it.</summary>
    public DateTime? NextDailyMissionDate { get; set; }

    /// <summary>True while the current match counts for the daily challenge.</summary>
    public bool Show_daily_mission_button_in_game { get; protected set; }

    protected static ModelManager Store => ModelManager.Instance;

    protected static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public static bool IsMissionFinished(MissionStatus missionStatus) => missionStatus is MissionStatus.Completed or MissionStatus.Awarded;

    public static bool IsChallengeFinished(ChallengeStatus challengeStatus) => challengeStatus is ChallengeStatus.Completed or ChallengeStatus.Awarded;

    public static void ResetSuperMissionSeen() => ServerPlayerStateController.Instance.Set(SuperUnlockedFlag, 0);

    /// <summary>The mission's time is up. A finished mission keeps its status.</summary>
    public static void MarkExpired(Mission mission)
    {
        if (!IsMissionFinished(mission.Status))
            mission.Status = MissionStatus.Expired;
        LoggerController.Write("Mission Timer Expired");
        mission.FireMissionStatusChanges();
    }

    public abstract void ValidateMissionActiveForLobby(Challenge? challenge);

    /// <returns>The name of the art that stands for the challenge.</returns>
    public abstract string GetMissionIcon(Challenge challenge);

    public abstract string GetDescriptionFromChallenge(Challenge challenge);

    public abstract string GetTitleFromChallenge(Challenge challenge);

    public abstract string GetTitleFromDailyChallenge(Challenge challenge);

    public abstract string GetDescriptionFromDailyChallenge(Challenge challenge);

    /// <param name="match">Null for the match that is being played.</param>
    public abstract bool IsChallengeActiveInActiveMatch(Challenge? challenge, Match? match);

    public abstract bool ShouldShowDailyMissionButtonInGame();

    public abstract void DailyMissionButtonClicked(Mission.MissionTypes missionType, bool claim, AddMode addmode);

    /// <summary>The kind of mission that the lobby's icons and the table's panel stand for.</summary>
    public Mission.MissionTypes GetCurrMissionType() => m_currMissionType;

    public void SetCurrMissionType(Mission.MissionTypes missionType) => m_currMissionType = missionType;

    public virtual bool UserOverMissionMinLevel() => Store.GetUser()?.GetLevel() >= Min_daily_mission_level;

    /// <summary>Also true if no mission of the current type is held.</summary>
    public virtual bool IsMissionExpired() => Store.GetMission(m_currMissionType)?.IsExpired() != false;

    public Mission? GetAdHocMissionFromModelManager() => adHocTypes.Select(Store.GetMission).NotNull().FirstOrDefault();

    /// <summary>Asks for the missions behind the waiting sign, which doesn't cover a search or a match.</summary>
    /// <param name="OnMissionLoadingComplete">Gets whether the request has succeeded.</param>
    public void MissionPopupTimerFinished(Action<bool>? OnMissionLoadingComplete) => RequestNewChallenges(OnMissionLoadingComplete, silent: false);

    /// <param name="OnMissionLoadingComplete">Gets whether the request has succeeded.</param>
    public void RefreshDailyMission(Action<bool>? OnMissionLoadingComplete) => RequestNewChallenges(OnMissionLoadingComplete, silent: true);

    /// <param name="mission_request_done">Gets false also if nothing had to be asked for.</param>
    public void RequestMissionIfNeeded(Action<bool>? mission_request_done)
    {
        if (UserOverMissionMinLevel() && IsMissionExpired())
            RequestNewChallenges(mission_request_done, silent: true);
        else
            mission_request_done?.Invoke(false);
    }

    /// <param name="mission_contribute">The id of a mission for which the new match counts.</param>
    public void RefreshMissionData(int mission_contribute)
    {
        if (Store.GetMission(mission_contribute) == null)
            RequestMissionIfNeeded(null);
    }

    public void RequestNewChallengesIfNeeded()
    {
        if (adHocTypes.Any(type => Store.GetMission(type)?.IsExpired() == true))
            RequestNewChallenges(null, silent: true);
    }

    public virtual void NewMissionArrived(Mission? mission)
    {
        if (mission == null)
            return;
        mission.Active_challenge_index = mission.GetChallenges.FindLastIndex(challenge => challenge.Status == ChallengeStatus.InProgress);
        StartMissionCountdown(mission);
    }

    /// <summary>Replaces the countdown of the mission's family, which is the daily or the ad-hoc one.</summary>
    public void StartMissionCountdown(Mission mission)
    {
        if (mission.TimeLeft > TimeSpan.Zero && !Mission.IsAdHocMission(mission.MissionType))
            timesOverdue = 0;
        ref var countdown = ref Mission.IsAdHocMission(mission.MissionType) ? ref adHocCountdown : ref dailyCountdown;
        countdown?.Stop();
        countdown = Run(CountToEnd(mission));
    }

    public void UpdateDailyMissionLobbyIcons()
    {
        if (Store.GetMission(m_currMissionType) is { } mission)
            ValidateMissionActiveForLobby(mission.Status is MissionStatus.Completed or MissionStatus.Expired ? null : mission.GetActiveChallenge());
    }

    public void RaiseShowAdHocBanner() => Host.Raise(OnShowAdHocBanner);

    protected void RaiseDailyMissionExpired() => Host.Raise(DailyMissionExpired);

    protected override void OnCreated() => Singles.Newest(this);

    protected override void OnStarted() => CardGamesCommManager.Instance.OnMissionUpdatedFromPurchase += UpdateAdHocMissionFromPurchase;

    protected override void OnDisabled()
    {
        Singles.Find<CardGamesCommManager>()?.OnMissionUpdatedFromPurchase -= UpdateAdHocMissionFromPurchase;
        Singles.Find<PopupManager>()?.OnPopupDestroyed -= ShowCashierIfNeeded;
    }

    private IEnumerator CountToEnd(Mission mission)
    {
        yield return mission.WaitForEnd();
        MarkExpired(Store.Latest(mission));
        UpdateDailyMissionLobbyIcons();
        ResetSuperMissionSeen();
        if (!Mission.IsAdHocMission(mission.MissionType))
            FetchNextDay();
    }

    /// <summary>
    /// Brings the next day's missions wherever the player is, also at a table, whose match counts for them. The server's day may begin some moments after
    /// the device's, so it asks again until they have come.
    /// </summary>
    private void FetchNextDay()
    {
        fetchOfNextDay?.Cancel();
        fetchOfNextDay = Delay(GrowingPause.After(++timesOverdue), Ask, Clock.Real);

        void Ask()
        {
            if (UserOverMissionMinLevel() && IsMissionExpired())
                RequestNewChallenges(success =>
                {
                    if (!success)
                        FetchNextDay();
                }, silent: true, isQuiet: true);
        }
    }

    /// <param name="isQuiet">Tells the player of no failure.</param>
    private void RequestNewChallenges(Action<bool>? mission_received_callback, bool silent, bool isQuiet = false)
    {
        // A prize may come so late that the player is at a table again, and there the sign would take his moves.
        var endWait = silent || PopupTiming.Instance.IsPlayerOccupied ? null : Popups.AwaitAnswer(LongestWaitingSeconds);
        LoggerController.Write("Requesting Get Challenges for daily mission");
        CardGamesCommManager.Instance.GetChallengesMission(swap: false, (success, nextDate) =>
        {
            LoggerController.Write("Get Challenges success: " + success);
            if (success)
            {
                NextDailyMissionDate = nextDate;
                UpdateDailyMissionLobbyIcons();
                TableBannerView.Instance?.ShowNewMission();
            }
            else
            {
                LoggerController.Write("Requesting new missions failed");
            }
            endWait?.Invoke();
            mission_received_callback?.Invoke(success);
            CardGamesNotificator.Instance.SetUserMissionTags();
        }, isQuiet);
    }
}
