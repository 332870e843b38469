/*
 * Shows a prize and blinks the lit ground in three phases. SlotPopup calls Attract while the
 * handle waits, GoOut once it is pulled, and BlinkAsWinner on the line that won. GoOut and
 * BlinkAsWinner cancel the motion in the shared blinking field before they store their own.
 */
using cardGames;
using common.utils;
using Engine;

namespace rummy.views.screens;

/// <summary>One line of the slot machine's pay table.</summary>
[Element]
public sealed class SlotLineView : Component
{
    private const int AttractBlinks = 1000;
    private const int WinBlinks = 5;
    private const double WinFadeSeconds = .3;

    private Engine.Timer? start;
    private Motion? blinking;

    public Text m_amount = null!;

    /// <summary>The lit ground, which lies over the plain one.</summary>
    public Visual m_lit = null!;

    public void SetCoins(long coins) => m_amount.Content = FormatUtils.FormatBalance(coins);

    /// <summary>Blinks slowly until the handle is pulled.</summary>
    public void Attract(double delay) => start = Delay(delay, BlinkSlowly, Clock.Real);

    public void GoOut()
    {
        // Attract's timer may still be pending; left alone, it would start the slow blink after
        // the pull.
        start?.Cancel();
        blinking?.Cancel();
        blinking = m_lit.FadeTo(0, .75, Ease.Linear);
    }

    public void BlinkAsWinner()
    {
        blinking?.Cancel();
        // Five blinks of .3 s up and .3 s down take 3 s, the time that GenerateWinnerReport waits
        // for them.
        blinking = m_lit.Sequence(blink => blink
            .Call(CardGamesSoundsController.Instance.PlaySlotWinIndicator)
            .Append(m_lit.FadeTo(1, WinFadeSeconds, Ease.Linear))
            .Append(m_lit.FadeTo(0, WinFadeSeconds, Ease.Linear))).Loop(times: WinBlinks).On(Clock.Real);
    }

    private void BlinkSlowly() => blinking = m_lit.Sequence(blink => blink
        .Append(m_lit.FadeTo(1, 1, Ease.Linear))
        .Delay(.1)
        .Append(m_lit.FadeTo(0, 1, Ease.Linear))
        .Delay(.5)).Loop(times: AttractBlinks);
}
