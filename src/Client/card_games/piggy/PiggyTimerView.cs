using cardGames.models;
using cardGames.piggy.controllers;
using Engine;

namespace cardGames.piggy.views;

/// <summary>A badge with the controller's countdown. A full piggy shows it at once, a filling one only when its end is near.</summary>
[Element]
public sealed class PiggyTimerView : Component
{
    private Engine.Timer? appearance;

    public Text m_time = null!;

    public void SetTimer(UserPiggyData piggy)
    {
        Hide();
        var controller = PiggyController.Instance;
        var left = controller.Timer;
        var untilReminder = left - TimeSpan.FromMinutes(controller.IntervalForReminder);
        if (untilReminder > TimeSpan.Zero && piggy.PiggyState == PiggyState.Accumulating)
            appearance = Delay(untilReminder.TotalSeconds, () => SetTimer(piggy), Clock.Wall);
        else
            Node.Active = left > TimeSpan.Zero;
    }

    public void Hide()
    {
        appearance?.Cancel();
        Node.Active = false;
    }

    protected override void OnEnabled() => ReadTimer();

    protected override void OnLateUpdate() => ReadTimer();

    private void ReadTimer() => m_time.Content = PiggyController.Instance.timer_caption;
}
