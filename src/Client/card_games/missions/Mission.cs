using common.ims.model;
using Engine;

namespace cardGames.models;

/// <summary>Challenges to be met one after another.</summary>
public class Mission
{
    public enum MissionTypes { Standard = 1, PWF = 2, PurchaseOnly = 3, PurchaseAndPlay = 4, PlayOnly = 5 }

    private int m_active_challenge_index;
    private MissionController.MissionStatus m_status;

    public Mission() { }

    public Mission(DateTime end_date) => End_date = end_date;

    /// <summary>Another status, or another challenge to play.</summary>
    public event Action? ModelChanged;

    /// <summary>Whoever changes the status tells it by <see cref="FireMissionStatusChanges"/>; setting it does not.</summary>
    public event Action? MissionStatusChanges;

    public DateTime End_date { get; }

    public string Mission_id { get; set; } = "";

    /// <summary>The id as claims name it; 0 if it is no number.</summary>
    public int Number => int.TryParse(Mission_id, out var id) ? id : 0;

    /// <summary>Negative after the end.</summary>
    public TimeSpan TimeLeft => End_date - Host.Current.Time.Now.UtcDateTime;

    public MissionTypes MissionType { get; set; }

    public IMSGoodsList? GoodsList { get; set; }

    public List<Challenge> GetChallenges { get; } = [];

    /// <summary>The challenge being played, from 0; -1 for none.</summary>
    public int Active_challenge_index
    {
        get => m_active_challenge_index;
        set => Change(ref m_active_challenge_index, value);
    }

    public MissionController.MissionStatus Status
    {
        get => m_status;
        set => Change(ref m_status, value);
    }

    public bool IsPurchaseMission => MissionType is MissionTypes.PurchaseOnly or MissionTypes.PurchaseAndPlay;

    /// <summary>Missions for one occasion, beside the daily one.</summary>
    public static bool IsAdHocMission(MissionTypes missionType) =>
        missionType is MissionTypes.PurchaseOnly or MissionTypes.PurchaseAndPlay or MissionTypes.PlayOnly;

    public int GetNumChallenges() => GetChallenges.Count;

    public void AddChallenge(Challenge item) => GetChallenges.Add(item);

    public void SetChallenge(int index, Challenge challenge) => GetChallenges[index] = challenge;

    public Challenge? GetChallenge(int index) => GetChallenges.ElementAtOrDefault(index);

    public Challenge? GetActiveChallenge() => GetChallenge(Active_challenge_index);

    public void IncreaseActiveChallenge()
    {
        if (Active_challenge_index + 1 < GetNumChallenges())
            Active_challenge_index++;
    }

    public bool IsExpired() => TimeLeft < TimeSpan.Zero;

    /// <summary>For routines. For a mission that has ended, it waits for the next step.</summary>
    public Wait WaitForEnd() => TimeLeft > TimeSpan.Zero ? Wait.Seconds(TimeLeft.TotalSeconds, Clock.Wall) : Wait.Step;

    /// <summary>Nobody hears of <see cref="ModelChanged"/> any more until he listens again.</summary>
    public void ForgetModelListeners() => ModelChanged = null;

    public void FireMissionStatusChanges() => Host.Current.Raise(MissionStatusChanges);

    private void Change<T>(ref T field, T value)
    {
        field = value;
        Host.Current.Raise(ModelChanged);
    }
}
