using System.Collections;
using Engine;

namespace cardGames.views;

/// <summary>An amount that counts up or down one by one, with a pulse of its icon at each step. After counting down its text is empty.</summary>
/// <param name="write">Shows an amount; null clears its text.</param>
public sealed class PulsingCount(Component owner, Visual icon, Action<int?> write)
{
    private const double CountSeconds = 2;
    private const double LongestPulse = .18;
    private const float PulseSize = 1.15f;

    private Routine? counting;

    public int Count { get; private set; }

    /// <summary>Ends a count that is still running, and goes on from where it was. On a hidden owner the amount is there at once.</summary>
    public void ChangeCount(int count, bool playPulseAnime)
    {
        counting?.Stop();
        if (owner.Node.IsActive && playPulseAnime)
        {
            counting = owner.Run(CountTo(count));
            return;
        }
        Count = count;
        write(count);
    }

    private IEnumerator CountTo(int target)
    {
        if (target == Count)
            yield break;
        var isDown = target < Count;
        var step = CountSeconds / Math.Abs(target - Count);
        while (Count != target)
        {
            yield return Wait.Seconds(step);
            icon.Node.Scale = new(PulseSize);
            icon.Node.ScaleTo(1, Math.Min(step, LongestPulse));
            Count += isDown ? -1 : 1;
            write(Count);
        }
        yield return Wait.Seconds(step);
        if (isDown)
            write(null);
    }
}
