using System.Globalization;
using common;
using common.utils;

namespace rummy.views;

// The steps of a round's end, played one after another. Each step calls AnimationEventDone exactly once, possibly before it returns.
public sealed partial class TableView
{
    private readonly List<Action> m_animTimingManager = [];
    private int m_currAnimIndex;

    /// <summary>Empties the queue. A step that is running is not stopped.</summary>
    public void ResetAnimationSequence()
    {
        LoggerController.Write("ResetAnimationSequence");
        m_animTimingManager.Clear();
        m_currAnimIndex = 0;
    }

    /// <summary>Appends a step. A queue that has reached its end stays there until <see cref="PlayNextAnimationEvent"/>.</summary>
    public void AddAnimationEvent(Action animEvent) => m_animTimingManager.Add(animEvent);

    /// <param name="delay">Seconds of real time.</param>
    public void AddDelayBetweenAnimationEvents(float delay) => AddAnimationEvent(() =>
        InvokingUtils.InvokeActionWithDelay(inFrames: false, delay, () => AnimationEventDone(delay.ToString(CultureInfo.InvariantCulture) + "delay"), this));

    /// <summary>Plays the step at the cursor, inside this call. There must be one.</summary>
    public void PlayNextAnimationEvent() => m_animTimingManager[m_currAnimIndex]();

    /// <param name="caller">Names the step in the log.</param>
    public void AnimationEventDone(string caller)
    {
        var now = Host.Time.Now.UtcDateTime.ToString("yyyy-MM-dd HH:mm:ss.fff", CultureInfo.InvariantCulture);
        LoggerController.Write($"-----------------------------------------------------AnimationEventDone: currIndex: {m_currAnimIndex} {caller}  {now}");
        m_currAnimIndex++;
        if (m_currAnimIndex < m_animTimingManager.Count)
        {
            PlayNextAnimationEvent();
            return;
        }
        // In spite of this line nothing is released here: the match controller and the views release the Game queue themselves.
        LoggerController.Write("Release Game Queue -------------------------------------------------------------------");
    }

    public bool DidAnimationQueueEnded() => m_currAnimIndex == m_animTimingManager.Count;
}
