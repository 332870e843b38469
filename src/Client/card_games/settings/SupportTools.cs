using cardGames.models;
using common;

namespace cardGames;

/// <summary>Tools for the players whose ids the support has listed in a remote setting.</summary>
public static class SupportTools
{
    public static bool MaySendLog => IsPlayerListedIn("UserLogEnabledIds");

    public static bool MayLogInAsOtherUser => IsPlayerListedIn("LoginAsOtherUserEnabledIds");

    private static bool IsPlayerListedIn(string setting) =>
        ModelManager.Instance.GetUser() is { } user && LocalDataController.instance.GetSetting(setting, "").Split(',').Contains($"{user.GetID()}");
}
