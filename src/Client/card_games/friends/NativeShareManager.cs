using common.controllers;

namespace cardGames;

public static class NativeShareManager
{
    /// <summary>Opens the platform's share sheet.</summary>
    public static void ShowNativeAndroidShare(string body, string title) => CommonSocialController.Instance.Sharing.ShowSheet(title, body);
}
