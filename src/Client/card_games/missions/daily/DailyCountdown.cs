using Engine;

namespace cardGames.views;

internal static class DailyCountdown
{
    /// <summary>Writes the hours, minutes and seconds that are left, now and once a second.</summary>
    /// <param name="end">In UTC.</param>
    /// <param name="ended">Runs once, and never within this call.</param>
    public static Engine.Timer CountDown(this Component owner, Text text, DateTime end, Action ended)
    {
        Engine.Timer? ticks = null;
        Write();
        ticks = owner.Repeat(1, 1, () =>
        {
            if (Write() > TimeSpan.Zero)
                return;
            ticks!.Cancel();
            ended();
        }, Clock.Real);
        return ticks;

        TimeSpan Write()
        {
            var left = TimeSpan.FromTicks(Math.Max(0, (end - owner.Host.Time.Now.UtcDateTime).Ticks));
            text.Content = left.ToString(@"hh\:mm\:ss");
            return left;
        }
    }
}
