namespace platform;

/// <summary>The platform's service for achievements.</summary>
public interface IGameCenter
{
    /// <summary>Null until the player is signed in.</summary>
    string? UserName { get; }

    void Authenticate(Action<bool> done);

    void ShowAchievements();

    void ReportProgress(string achievementId, double percent);
}
