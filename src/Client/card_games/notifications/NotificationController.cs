using common;
using Engine;
using platform;

namespace cardGames;

/// <summary>The game's side of the system's notifications.</summary>
public sealed class NotificationController : Component
{
    public const int DEAD_HOURS_START = 23;
    public const int DEAD_HOURS_END = 7;
    public const int QA_PUSH_LOCAL_NOTIFICATION = 22;

    private static readonly TimeSpan NewUserTestDelay = TimeSpan.FromSeconds(15);

    /// <summary>What a new player would be told on each of his first days. Only testers get to see it.</summary>
    private static readonly (int Id, string Header, string Body)[] newUserScheduler =
    [
        (10, "Your table is waiting", "Come back for another match!"),
        (11, "Free coins!", "Your daily bonus is ready."),
        (12, "Try a new look", "There is more in your wardrobe with every level."),
    ];

    public static NotificationController Instance => Singles.Get<NotificationController>();

    public INotificationService Service { get; set; } = null!;

    private DateTime Now => Host.Time.Now.LocalDateTime;

    public void CancelPendingNotifications() => Service.CancelAll();

    public void CancelPendingNotifications(int notification_id) => Service.Cancel(notification_id);

    /// <summary>The desktop takes shown notifications away by itself.</summary>
    public void CancelProcessedNotifications() { }

    public void RequestNotificationsPermission() => Service.RequestPermission();

    public bool IsNotificationsPermissionEnabled() => Service.IsPermitted;

    /// <summary>Always null, because no notification of this platform can open the program.</summary>
    public string? getBonusCodeFromLocalNotification() => null;

    public bool IsInDeadHours(TimeSpan span) => (Now + span).Hour is >= DEAD_HOURS_START or < DEAD_HOURS_END;

    /// <summary>Returns the delay, or a longer one that ends in the morning if it would end at night.</summary>
    public TimeSpan CheckDeadHours(TimeSpan span)
    {
        if (!IsInDeadHours(span))
            return span;
        var due = Now + span;
        var morning = due.Date.AddHours(DEAD_HOURS_END);
        return (morning < due ? morning.AddDays(1) : morning) - Now;
    }

    public void TestNotification(string header, string body, int time_minut) => Reschedule(QA_PUSH_LOCAL_NOTIFICATION, TimeSpan.FromMinutes(time_minut), header, body);

    public void SheduleNewUSerNotificationForQA(int day)
    {
        if (day < 0 || day >= newUserScheduler.Length)
            return;
        var (id, header, body) = newUserScheduler[day];
        Reschedule(id, NewUserTestDelay, header, body);
        LoggerController.Write($"QA-NOTIFICATION: {header} : {body} registrate");
    }

    protected override void OnCreated()
    {
        if (Singles.First(this))
            CancelPendingNotifications();
    }

    private void Reschedule(int id, TimeSpan delay, string header, string body)
    {
        Service.Cancel(id);
        Service.Schedule(id, CheckDeadHours(delay), header, body);
    }
}
