using common;
using Engine;

namespace cardGames;

/// <summary>The game's side of the system's notifications.</summary>
public sealed class NotificationController : Component
{
    public static NotificationController Instance => Singles.Get<NotificationController>();

    protected override void OnCreated() => Singles.First(this);

    public void CancelPendingNotifications() => NotBuilt.Yet();

    public void CancelProcessedNotifications() => NotBuilt.Yet();

    public void RequestNotificationsPermission() => NotBuilt.Yet();

    /// <summary>Null unless a notification with a bonus has opened the program.</summary>
    public string? getBonusCodeFromLocalNotification() => NotBuilt.YetReturns<string?>(null);

    public bool IsNotificationsPermissionEnabled() => NotBuilt.YetReturns(false);
}
