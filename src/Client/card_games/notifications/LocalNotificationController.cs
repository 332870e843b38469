using cardGames.models;
using common;
using Engine;

namespace cardGames;

/// <summary>Reminds a player who has left the game, a few times a day at most.</summary>
public sealed class LocalNotificationController : Component
{
    private const int LocalLoseFocusNotificationID = 1;

    /// <summary>What the game opens may come in a window beside it. An absence that begins later than this is the player's own.</summary>
    private const double SecondsToGoOutside = 10;

    private static readonly (string HeaderEnding, string Body)[] texts =
    [
        (", Ready to Play?", "Tap here and join the excitement!"),
        (", We Saved Your Spot!", "Game on ♠"),
        (", Adventure Awaits!", "Get back into action now!"),
        (", Join the Action!", "Don’t leave the game behind👇"),
        (", Don't Miss Out!", "Start playing again"),
        (", Your Move!", "Hop back in 🐰"),
        (", Tap to Play!", "Jump right back into the game!"),
        (", Game On!", "Your victory awaits 🏆"),
        (", Dive Back In!", "Adventure awaits you"),
        (", Back for More?", "Log in and relish the enjoyment once more"),
    ];

    private TimeSpan localPushIntervalTime;
    private TimeSpan localPushDelay;
    private int dailyLimit;
    private bool initilized;
    private double goingOutsideUntil;

    /// <summary>Set while a reminder of this absence can still be withdrawn: when it is due, and the time of the reminder before it.</summary>
    private (DateTime Due, DateTime Previous)? activatedNotification;

    public static LocalNotificationController Instance => Singles.Get<LocalNotificationController>();

    /// <summary>Set when the game itself sends the player out, to a web page or the store: that absence gets no reminder.</summary>
    public bool goingOutsideNoNotification
    {
        get => Host.Time.Real < goingOutsideUntil;
        set => goingOutsideUntil = value ? Host.Time.Real + SecondsToGoOutside : 0;
    }

    /// <summary>Set when the game opens the store's payment dialog, which some systems count as leaving the game.</summary>
    public bool goingOutsideFromPurchaseNoNotificationForIOS { get; set; }

    private static CardGamesStateController State => CardGamesStateController.Instance;

    private DateTime Now => Host.Time.Now.LocalDateTime;

    public void Init()
    {
        if (initilized)
            return;
        initilized = true;
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += goingToBackground;
        background.OnBackFromBackground += backFromBackground;
        AtEnd(() =>
        {
            background.OnGoingToBackground -= goingToBackground;
            background.OnBackFromBackground -= backFromBackground;
        });
        LoggerController.Write($"LOCAL NOTIFICATION INIT: local push count = {State.GetLocalPushDailyCount()}");
        var settings = LocalDataController.instance;
        localPushIntervalTime = TimeSpan.FromMinutes(settings.GetSettingAsInt("LocalPushIntervalTimeMinutes", 30));
        localPushDelay = TimeSpan.FromSeconds(settings.GetSettingAsInt("LocalPushDelayTimeSec", 10));
        dailyLimit = settings.GetSettingAsInt("LocalPushDailyLimit", 3);
    }

    public void DebugClearNotificationCount()
    {
        State.ChangeLocalPushCount(0);
        State.SetLastLocalNotificationTime(Now.AddDays(-1));
        goingOutsideNoNotification = goingOutsideFromPurchaseNoNotificationForIOS = false;
        activatedNotification = null;
    }

    protected override void OnCreated() => Singles.First(this);

    private void goingToBackground()
    {
        if (!State.GetNotificationSetting())
            return;
        var count = State.GetLocalPushDailyCount();
        // It lies ahead if it was noted while the machine's clock was ahead.
        var previous = State.GetLastLocalNotificationTime();
        if (goingOutsideNoNotification)
            LoggerController.Write("LOCAL NOTIFICATION BLOCKED ON LEAVE");
        else if (count >= dailyLimit)
            LoggerController.Write("LOCAL NOTIFICATION BLOCKED ON COUNT");
        else if ((Now - previous).Duration() <= localPushIntervalTime)
            LoggerController.Write("LOCAL NOTIFICATION BLOCKED ON TIME");
        else
            Schedule(count + 1, previous);
    }

    private void Schedule(int count, DateTime previous)
    {
        State.ChangeLocalPushCount(count);
        State.SetLastLocalNotificationTime(Now);
        activatedNotification = (Now + localPushDelay, previous);
        var (ending, body) = texts[Host.Random.Next(texts.Length)];
        var name = ModelManager.Instance.GetUser()?.Nickname;
        var header = (name is null or "" or MAvatarController.DEFAULT_AVATAR_NAME ? "Hey" : name) + ending;
        LoggerController.Write($"LOCAL NOTIFICATION SET: Header: {header}Body: {body}");
        NotificationController.Instance.Service.Schedule(LocalLoseFocusNotificationID, localPushDelay, header, body);
    }

    private void backFromBackground(bool sessionTimeout, TimeSpan pauseInterval)
    {
        goingOutsideNoNotification = false;
        if (activatedNotification is { } reminder && Now < reminder.Due)
        {
            var count = Math.Max(0, State.GetLocalPushDailyCount() - 1);
            State.ChangeLocalPushCount(count);
            State.SetLastLocalNotificationTime(reminder.Previous);
            LoggerController.Write($"LOCAL NOTIFICATION CLEARED, push count: {count}");
        }
        // It can also be overdue, after a sleep of the machine.
        NotificationController.Instance.CancelPendingNotifications(LocalLoseFocusNotificationID);
        activatedNotification = null;
    }
}
