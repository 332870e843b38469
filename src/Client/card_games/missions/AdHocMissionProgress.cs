namespace cardGames.models;

/// <summary>How far a mission was when the player last looked at it.</summary>
public sealed record AdHocMissionProgress(
    MissionController.MissionStatus MissionStatus, int[] ChallengeProgress, MissionController.ChallengeStatus[] ChallengeStatus, int activeChallengeIndex);
