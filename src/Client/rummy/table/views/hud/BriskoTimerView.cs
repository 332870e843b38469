using Engine;

namespace rummy.views;

/// <summary>The timer of Contract, which also counts the last seconds of the player's own turn in figures.</summary>
public sealed class BriskoTimerView : TimerView
{
    public Node textTimerLast10 = null!;
    public Text timerTextLast10 = null!;

    public override void StopTimer()
    {
        StopLastThirdTimer();
        base.StopTimer();
    }

    protected override void SetLastThirdTimer(float remainingTime)
    {
        textTimerLast10.Active = true;
        timerTextLast10.Content = $"{MathF.Round(remainingTime)}";
    }

    protected override void StopLastThirdTimer() => textTimerLast10.Active = false;
}
