using common;
using Engine;

namespace platform;

/// <summary>Keeps the schedule in the running program, and hands each notification to the desktop when it is due.</summary>
public sealed class LocalNotifications : Component, INotificationService
{
    private sealed record Pending(int Id, DateTimeOffset Due, string Header, string Body);

    private readonly List<Pending> schedule = [];

    /// <summary>Desktops ask for no permission.</summary>
    public bool IsPermitted => true;

    public void RequestPermission() { }

    public void Schedule(int id, TimeSpan delay, string header, string body) => schedule.Add(new(id, Host.Time.Now + delay, header, body));

    public void Cancel(int id) => schedule.RemoveAll(pending => pending.Id == id);

    public void CancelAll() => schedule.Clear();

    protected override void OnUpdate()
    {
        for (var index = 0; index < schedule.Count; index++)
        {
            var pending = schedule[index];
            if (pending.Due > Host.Time.Now)
                continue;
            schedule.RemoveAt(index--);
            LoggerController.Write($"Notification: {pending.Header} {pending.Body}");
            Platform.Current.ShowNotification?.Invoke(pending.Header, pending.Body);
        }
    }
}
