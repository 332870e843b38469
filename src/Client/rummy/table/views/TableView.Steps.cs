using System.Globalization;
using common;
using Engine;

namespace rummy.views;

// The steps of a round's end, played one after another. Each step calls AnimationEventDone exactly once, possibly before it returns.
public sealed partial class TableView
{
    private readonly List<Action> m_animTimingManager = [];
    private int m_currAnimIndex;
    private bool isStepRunning;
    private Engine.Timer? stepPause;

    /// <summary>Empties the queue. The animation of a step that is running is not stopped, but its report is ignored.</summary>
    public void ResetAnimationSequence()
    {
        LoggerController.Write("ResetAnimationSequence");
        m_animTimingManager.Clear();
        m_currAnimIndex = 0;
        isStepRunning = false;
        stepPause?.Cancel();
    }

    /// <summary>Appends a step. A queue that has reached its end stays there until <see cref="PlayNextAnimationEvent"/>.</summary>
    public void AddAnimationEvent(Action animEvent) => m_animTimingManager.Add(animEvent);

    /// <param name="delay">Seconds of real time.</param>
    public void AddDelayBetweenAnimationEvents(float delay) => AddAnimationEvent(() =>
        stepPause = Delay(delay, () => AnimationEventDone(delay.ToString(CultureInfo.InvariantCulture) + "delay"), Clock.Real));

    /// <summary>Plays the step at the cursor, inside this call, unless it is running already or there is none. A step that fails counts as done.</summary>
    public void PlayNextAnimationEvent()
    {
        if (isStepRunning || DidAnimationQueueEnded())
            return;
        isStepRunning = true;
        var index = m_currAnimIndex;
        try
        {
            m_animTimingManager[index]();
        }
        catch (Exception e)
        {
            LoggerController.Error($"Step {index} of the round's end has failed and is skipped: {e}");
            if (index == m_currAnimIndex)
                AnimationEventDone("a failed step");
        }
    }

    /// <param name="caller">Names the step in the log.</param>
    public void AnimationEventDone(string caller)
    {
        if (!isStepRunning)
            return;
        var now = Host.Time.Now.UtcDateTime.ToString("yyyy-MM-dd HH:mm:ss.fff", CultureInfo.InvariantCulture);
        LoggerController.Write($"-----------------------------------------------------AnimationEventDone: currIndex: {m_currAnimIndex} {caller}  {now}");
        isStepRunning = false;
        m_currAnimIndex++;
        // In spite of this line nothing is released here: the match controller and the views release the Game queue themselves.
        if (DidAnimationQueueEnded())
            LoggerController.Write("Release Game Queue -------------------------------------------------------------------");
        PlayNextAnimationEvent();
    }

    public bool DidAnimationQueueEnded() => m_currAnimIndex == m_animTimingManager.Count;
}
