using static cardGames.MissionController;

namespace cardGames.models;

/// <summary>How far a mission was when the player last looked at it. It is stored as JSON, so the names of its members must stay.</summary>
public sealed record AdHocMissionProgress(MissionStatus MissionStatus, int[] ChallengeProgress, ChallengeStatus[] ChallengeStatus, int activeChallengeIndex)
{
    /// <summary>The state of a mission that has just begun.</summary>
    public static AdHocMissionProgress Fresh(int numChallenges) => new(
        MissionStatus.InProgress,
        new int[numChallenges],
        [.. Enumerable.Range(0, numChallenges).Select(index => index == 0 ? MissionController.ChallengeStatus.InProgress : MissionController.ChallengeStatus.Locked)],
        activeChallengeIndex: 0);

    public static AdHocMissionProgress Of(Mission mission) => new(
        mission.Status,
        [.. mission.GetChallenges.Select(challenge => challenge.Progress)],
        [.. mission.GetChallenges.Select(challenge => challenge.Status)],
        mission.Active_challenge_index);

    /// <summary>True if it has an entry for each challenge, and one of them is the active one. A stored record may lack its lists.</summary>
    public bool Covers(int numChallenges) =>
        ChallengeProgress?.Length >= numChallenges && ChallengeStatus?.Length >= numChallenges
        && activeChallengeIndex >= 0 && activeChallengeIndex < numChallenges;
}
