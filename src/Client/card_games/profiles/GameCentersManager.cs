using platform;
using Velmora.Bits;

namespace common.controllers;

/// <summary>The sign-in to the platform's game center, and the reports of achievements to it.</summary>
public sealed class GameCentersManager : SingletonBehaviour<GameCentersManager>
{
    public IGameCenter Service { get; set; } = null!;

    public string UserName => Service.UserName ?? "";

    public bool IsLoggedIn() => Service.UserName != null;

    public void Login(Action<bool> login_done)
    {
        LoggerController.Write("Trying to login to Game Center...");
        Service.Authenticate(success =>
        {
            LoggerController.Write(success ? $"Game Center login success. User name: {UserName}" : "Game Center login failed");
            login_done(success);
        });
    }

    /// <summary>A game can't sign its player out of the game center, so he stays signed in.</summary>
    public void Logout() { }

    public void ShowNativeAchievementsScreen()
    {
        if (IsLoggedIn())
            Service.ShowAchievements();
    }

    /// <param name="progress">In percent.</param>
    public void UpdateAchievementProgress(string achievement_id, double progress)
    {
        if (IsLoggedIn())
            Service.ReportProgress(achievement_id, progress);
    }
}
