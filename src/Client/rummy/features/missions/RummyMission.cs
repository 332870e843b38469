using cardGames.models;

namespace rummy.models;

public sealed class RummyMission : Mission
{
    public RummyMission(DateTime end_date) : base(end_date) { }

    /// <summary>Makes a copy of the live mission as the player last saw it. It has no type.</summary>
    /// <param name="viewed">Must have an entry for each challenge.</param>
    public RummyMission(Mission live, AdHocMissionProgress viewed) : base(live.End_date)
    {
        Mission_id = live.Mission_id;
        GoodsList = live.GoodsList;
        Status = viewed.MissionStatus;
        Active_challenge_index = viewed.activeChallengeIndex;
        foreach (var (index, challenge) in live.GetChallenges.Index())
            AddChallenge(new RummyChallenge((RummyChallenge)challenge) { Progress = viewed.ChallengeProgress[index], Status = viewed.ChallengeStatus[index] });
    }
}
