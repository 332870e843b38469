using System.Numerics;
using Engine;

namespace common;

/// <summary>Shows one short message at a time. What comes while one is shown, or shortly after, is refused: nobody could read it.</summary>
[Element]
public class ToastManager : Component
{
    public const float OPEN_TIME = .35f;
    public const float SHOW_TIME = 1.5f;
    public const float CLOSE_TIME = .2f;
    public const float MIN_TIME_BETWEEN_TOASTS = 2;
    public const float DEFAULT_CHAR_WIDTH = 26.2f;
    public const float DEFAULT_MARGINS_WIDTH = 107;
    public const float ERROR_IMAGE_DEFAULT_MARGINS_WIDTH = 50;

    private static readonly PerHost<Action?> opened = new(), denied = new(), closed = new();

    private readonly List<Engine.Timer> timers = [];
    private ToastBase? activeToast, outdated;
    private Engine.Timer? refusal;

    public Template m_toast = null!;
    public Template m_toast_with_image = null!;

    public static ToastManager Instance => Singles.Get<ToastManager>();

    public static event Action ToastOpen { add => opened.Value += value; remove => opened.Value -= value; }

    /// <summary>A toast was asked for that can't be shown now.</summary>
    public static event Action ToastDenied { add => denied.Value += value; remove => denied.Value -= value; }
    public static event Action ToastClose { add => closed.Value += value; remove => closed.Value -= value; }

    public bool IsToastShown => activeToast.IsAlive();

    public bool CanShowToast { get; set; } = true;

    protected override void OnCreated() => Singles.Newest(this);

    protected override void OnStarted()
    {
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += RemoveToast;
        AtEnd(() => background.OnGoingToBackground -= RemoveToast);
    }

    /// <param name="time">Seconds; 0 for the usual time.</param>
    public void ShowOneLinerToast(string message, float time = 0) => ShowIfFree(m_toast, toast => toast.AutoSetup(message), time);

    public void ShowMultiLineToast(string message, float width, float heigth, Vector2? position = null, float time = 0) =>
        ShowIfFree(m_toast, toast => toast.Setup(message, width, position, heigth), time);

    public void ShowOneLinerToastWithImage(string message, string? image, float textWidth = 0, float textHeight = 0, Vector2? position = null, float time = 0)
    {
        if (image == null)
            ShowOneLinerToast(message, time);
        else
            ShowIfFree(m_toast_with_image, toast => toast.AutoSetupWithImage(message, image, textWidth, textHeight, position), time);
    }

    /// <summary>Takes the place of a toast that is there.</summary>
    /// <param name="forceCleanUp">Removes everything from this layer after the usual time.</param>
    public void ShowInstantToast(string message, float time = 0, bool forceCleanUp = false)
    {
        if (IsToastShown)
        {
            HideToast();
            CancelTimers();
            CanShowToast = true;
        }
        activeToast = m_toast.Open<ToastBase>(Node);
        activeToast.AutoSetup(message);
        activeToast.ShowImmediately(this);
        Begin(time);
        if (forceCleanUp)
            After(SHOW_TIME, ForceDestroyToast);
    }

    public void HideToast()
    {
        if (!activeToast.IsAlive())
            return;
        LoggerController.Write("TOAST --- Closing Toast: " + activeToast.Text);
        activeToast.Close();
    }

    /// <summary>Ends the toast early if it has this text, which is no longer true or has been read. The next one can follow immediately.</summary>
    public void HideToast(string text)
    {
        if (!IsToastShown || activeToast!.Text != text)
            return;
        outdated = activeToast;
        HideToast();
    }

    /// <summary>Ends any toast at once; the next one can follow immediately.</summary>
    public virtual void RemoveToast()
    {
        CancelTimers();
        activeToast?.Node.DestroyNow();
        activeToast = null;
        CanShowToast = true;
    }

    public void ForceDestroyToast() => Node.DestroyChildren();

    /// <summary>For toasts that have closed.</summary>
    public void OnToastClosed(ToastBase toast)
    {
        toast.Node.Destroy();
        if (activeToast == toast)
            activeToast = null;
        Host.Raise(closed.Value);
        CanShowToast = toast == outdated;
        // An earlier toast's time must not end the one of this toast.
        refusal?.Cancel();
        refusal = After(MIN_TIME_BETWEEN_TOASTS, () => CanShowToast = true);
    }

    private void ShowIfFree(Template template, Action<ToastBase> setUp, float time)
    {
        if (IsToastShown || !CanShowToast)
        {
            Host.Raise(denied.Value);
            return;
        }
        activeToast = template.Open<ToastBase>(Node);
        setUp(activeToast);
        activeToast.Show(this);
        Begin(time);
    }

    private void Begin(float time)
    {
        After(time > 0 ? time : SHOW_TIME, activeToast!.Close);
        Host.Raise(opened.Value);
    }

    private Engine.Timer After(float seconds, Action action)
    {
        var timer = Delay(seconds, action);
        timers.RemoveAll(known => !known.IsPending);
        timers.Add(timer);
        return timer;
    }

    private void CancelTimers()
    {
        timers.ForEach(timer => timer.Cancel());
        timers.Clear();
    }
}
