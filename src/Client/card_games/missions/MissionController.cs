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
    public virtual bool UserOverMissionMinLevel() =>
        ModelManager.Instance.GetUser()?.GetLevel() >= LocalDataController.instance.GetSettingAsInt("MinDailyMissionsLevel", 6);
}
