/*
 * Handles two buttons: one opens the address found under a key of the local settings, the other
 * asks for permission to show notifications.
 */
using common;
using Engine;

namespace cardGames.views.popups;

/// <summary>The testers' buttons for the system's settings of notifications.</summary>
[Element]
public sealed class OpenAppSettingsQAadminPanel : Component
{
    public void OnClickAppStngs1() =>
        WebExternalController.Instance.OpenUrl(LocalDataController.instance.GetSetting("NotificationRoute_IOS", "app-settings:notifications"));

    public void OnClickAppStngs2() => NotificationController.Instance.RequestNotificationsPermission();
}
