/*
 * Keeps the player's missions in two separate stores. The general list is looked up by kind or id
 * and updated one mission at a time, while SetDailyMissions fills the daily missions together with
 * a flat list of their challenges. The daily flags and the table icon are worked out from that
 * second store on each read, so a change of a challenge's status shows without another call.
 */
using common;
using static cardGames.MissionController;

namespace cardGames.models;

public abstract partial class ModelManager
{
    private List<Mission> m_missions = [];

    public List<Mission> DailyMissions { get; private set; } = [];

    public List<Challenge> DailyMissionChallenges { get; } = [];

    public bool DailyMissionExist => DailyMissions.Count > 0;

    /// <summary>
    /// Only the first daily mission is looked at; with no missions this is false.
    /// </summary>
    public bool HasDailyMissionExpired => DailyMissions is [{ Status: MissionStatus.Expired }, ..];

    public List<Challenge> DailyMissionChallenges_InProgress => DailyChallenges(ChallengeStatus.InProgress);

    public List<Challenge> DailyMissionChallenges_Completed => DailyChallenges(ChallengeStatus.Completed);

    public List<Challenge> DailyMissionChallenges_Awarded => DailyChallenges(ChallengeStatus.Awarded);

    /// <summary>
    /// True for an empty list as well, so daily missions without challenges count as completed and
    /// awarded, and the table icon stays hidden.
    /// </summary>
    public bool DailyMissionCompleted => DailyMissionChallenges.TrueForAll(challenge => challenge.Status == ChallengeStatus.Completed);

    public bool DailyMissionAwarded => DailyMissionChallenges.TrueForAll(challenge => challenge.Status == ChallengeStatus.Awarded);

    public bool ShowDailyMissionIconOnTables =>
        MissionController.Instance.UserOverMissionMinLevel() && DailyMissionExist && !DailyMissionCompleted && !DailyMissionAwarded;

    public List<Mission> GetMissions() => m_missions;

    /// <summary>
    /// Keeps the given list itself, not a copy, so later replacements and additions also change the
    /// caller's list.
    /// </summary>
    public void SetMission(List<Mission> missions) => m_missions = missions;

    /// <summary>Takes the place of the mission of its kind, if there is one.</summary>
    public virtual void SetMission(Mission.MissionTypes missionType, Mission mission) => Replace(missionType, mission);

    /// <summary>Takes the place of the mission of its kind, or joins the others.</summary>
    public virtual void SetMission(Mission? mission)
    {
        // Replace runs first and reports whether it found the kind; adding only on false avoids a
        // second mission of that kind.
        if (mission != null && !Replace(mission.MissionType, mission))
            m_missions.Add(mission);
    }

    public virtual Mission? GetMission(Mission.MissionTypes missionType) => m_missions.Find(mission => mission.MissionType == missionType);

    /// <summary>
    /// Ids are held as text and compared as numbers, so "07" matches 7; an id that isn't a number
    /// is passed over.
    /// </summary>
    public virtual Mission? GetMission(int missionId) => m_missions.Find(mission => int.TryParse(mission.Mission_id, out var id) && id == missionId);

    /// <summary>Returns the object that a later answer has put in this mission's place, or else the mission itself.</summary>
    public Mission Latest(Mission mission) => m_missions.Find(held => held.Mission_id == mission.Mission_id) ?? mission;

    /// <summary>Missions of other kinds are left out.</summary>
    public virtual void SetDailyMissions(List<Mission> missions)
    {
        // FindAll builds a new list, so the caller's list isn't shared, though the mission objects
        // are. The general list stays untouched.
        DailyMissions = missions.FindAll(mission => mission.MissionType == Mission.MissionTypes.Standard);
        // Must follow the filter above, since the challenges are gathered from the missions just
        // kept, in their order.
        DailyMissionChallenges.Reset(DailyMissions.SelectMany(mission => mission.GetChallenges));
    }

    private List<Challenge> DailyChallenges(ChallengeStatus status) => DailyMissionChallenges.FindAll(challenge => challenge.Status == status);

    /// <summary>
    /// Swaps the first mission of the given kind in place, keeping its position, and returns false
    /// with nothing changed when there is none. The new mission's own kind isn't checked.
    /// </summary>
    private bool Replace(Mission.MissionTypes missionType, Mission mission)
    {
        var at = m_missions.FindIndex(other => other.MissionType == missionType);
        if (at >= 0)
            m_missions[at] = mission;
        return at >= 0;
    }
}
