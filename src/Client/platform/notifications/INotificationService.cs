namespace platform;

/// <summary>Shows notifications on the device at a later time, also while the game is in the background.</summary>
public interface INotificationService
{
    bool IsPermitted { get; }

    void RequestPermission();

    /// <param name="id">The game's own number, by which it can cancel the notification.</param>
    void Schedule(int id, TimeSpan delay, string header, string body);

    void Cancel(int id);

    void CancelAll();
}
