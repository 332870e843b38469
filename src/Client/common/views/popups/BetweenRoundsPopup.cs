using System.Collections;
using Engine;

namespace common;

/// <summary>Counts down the seconds until the next round, then closes itself.</summary>
public sealed class BetweenRoundsPopup : PopupBase
{
    private int m_timeLeft;

    public Text m_message = null!;

    public void Init(float timeLeft) => m_timeLeft = (int)timeLeft;

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        // Show runs again when a popup that covered this one closes; only one countdown may run.
        StopRoutines();
        Run(CountDown());
    }

    private IEnumerator CountDown()
    {
        for (; m_timeLeft >= 1; m_timeLeft--)
        {
            m_message.Content = $"Next round starts in {m_timeLeft} sec.";
            yield return Wait.Seconds(1);
        }
        Leave();
    }
}
