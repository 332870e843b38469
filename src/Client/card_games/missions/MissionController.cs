using cardGames.comm;
using cardGames.models;
using common;
using Engine;

namespace cardGames;

/// <summary>The player's missions.</summary>
public class MissionController : Component
{
    public enum MissionStatus { Uninitialized, InProgress, Completed, Expired, Awarded }

    public enum ChallengeStatus { Uninitialized, Init, InProgress, Completed, Swapped, Locked, Awarded }

    /// <summary>How a challenge's bet limits the buy-in of the matches that count.</summary>
    public enum BetOperator { Max, Min, Exact }

    public static MissionController Instance => Singles.Get<MissionController>();

    protected override void OnCreated() => Singles.Newest(this);

    /// <summary>Missions begin at this level.</summary>
    public int m_min_mission_level => LocalDataController.instance.GetSettingAsInt("MinDailyMissionsLevel", 6);

    public virtual bool UserOverMissionMinLevel() => ModelManager.Instance.GetUser()?.GetLevel() >= m_min_mission_level;

    /// <summary>Counts down to the end of the daily mission.</summary>
    public void StartMissionCountdown(Mission mission) => NotBuilt.Yet();

    public void HandleClaimData(List<ClaimMissionData> missionsToClaim) => NotBuilt.Yet();

    /// <summary>Opens the cashier for a mission that asks for a purchase, once no popup is left.</summary>
    public void ShowCashierIfNeeded(int count) => NotBuilt.Yet();

    public void RefreshMissionData(int id) => NotBuilt.Yet();

    /// <param name="match">Null for the match that is being played.</param>
    public bool IsChallengeActiveInActiveMatch(Challenge? challenge, Match? match) => NotBuilt.YetReturns(false);

    /// <summary>The prizes that wait, in the order of their arrival.</summary>
    public List<ClaimMissionData> ToClaimMissions { get; } = [];

    /// <summary>In local time; null until the server has sent it.</summary>
    public DateTime? NextDailyMissionDate { get; set; }

    /// <summary>The kind of mission that the lobby's icons stand for.</summary>
    public Mission.MissionTypes GetCurrMissionType() => NotBuilt.YetReturns(Mission.MissionTypes.Standard);

    public bool ShowDailyMissionCollectIndication() => ToClaimMissions.Exists(prize => !Mission.IsAdHocMission(prize.MissionType));

    /// <summary>Opens the daily missions, whatever the arguments say.</summary>
    public void DailyMissionButtonClicked(Mission.MissionTypes missionType, bool claim, AddMode addmode) =>
        CardGamesPopupManager.Instance.ShowDailyMissionsPopup(AddMode.ShowAndRemove, close_delegate: null);

    public void HandleAdHocMissionCollectFromLogin() => NotBuilt.Yet();

    public void UpdateMissionEndGame(MissionEndGameExtraData? missionEndGameExtra) => NotBuilt.Yet();

    /// <param name="OnMissionLoadingComplete">Gets whether the request has succeeded.</param>
    public void RefreshDailyMission(Action<bool>? OnMissionLoadingComplete) => NotBuilt.Yet();

    /// <summary>Collects the prizes of the ad-hoc missions that a match has finished.</summary>
    public void HandleAdHocMissionsCollectFromEndGame(MissionEndGameExtraData? missionEndGameExtraData, Action onPhaseCompleted)
    {
        NotBuilt.Yet();
        onPhaseCompleted();
    }

    public void RaiseShowAdHocBanner() => NotBuilt.Yet();
}
