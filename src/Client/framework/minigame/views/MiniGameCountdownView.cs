/*
 * Keeps one routine that writes the time left until the model's EndDate into countdownText. A new
 * or refreshed model replaces it with one measured from the current time.
 */
using Engine;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.Minigame.View;

/// <summary>Counts down to the end of the plan.</summary>
public sealed class MiniGameCountdownView : MiniGamePart
{
    private const int DaysBeforeSeconds = 3;

    private Routine? timerRoutine;

    public Text countdownText = null!;

    public override void OnClose()
    {
        // SetModel calls OnClose as well, so there is no routine yet when the first model arrives.
        timerRoutine?.Stop();
        base.OnClose();
    }

    protected override void Listen(MiniGameModel model, bool isOn) => Wire(ref model.onRefreshModel, Restart, isOn);

    protected override void OnModelSet(MiniGameModel model) => Restart();

    private void Restart()
    {
        timerRoutine?.Stop();
        var left = DateTimeOffset.FromUnixTimeSeconds(_model!.EndDate) - Host.Time.Now;
        timerRoutine = Run(FormatUtilsExtension.RunTimerDaysFormat(left, DaysBeforeSeconds, countdownText));
    }
}
