using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>Counts down to the end of a message. It is no routine, so it goes on while its view is hidden.</summary>
public sealed class MessageCountdown
{
    private readonly long expires;
    private readonly Text? text;
    private readonly Action onEnd;
    private readonly Engine.Timer ticks;

    /// <param name="expires">In seconds since 1970.</param>
    /// <param name="text">Null for a message that ends without showing when.</param>
    /// <param name="onEnd">Runs once; within this call if the time is already up.</param>
    public MessageCountdown(Component owner, long expires, Text? text, Action onEnd)
    {
        this.expires = expires;
        this.text = text;
        this.onEnd = onEnd;
        ticks = owner.Repeat(1, 1, Tick, Clock.Real);
        Tick();
    }

    public void Stop() => ticks.Cancel();

    private void Tick()
    {
        var left = DateUtils.TotalSeconds(expires);
        if (left >= 1)
        {
            text?.Content = $"{left / 3600:00}:{left / 60 % 60:00}:{left % 60:00}";
            return;
        }
        Stop();
        onEnd();
    }
}
