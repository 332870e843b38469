/*
 * Writes the balance of the model's secondary currency as text. A balance event counts up or down
 * to the new number, while a refresh, a new model or enabling jumps to it. Both ways stop the
 * running count first, so that two routines don't write to the same text.
 */
using System.Collections;
using Engine;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.Minigame.View;

/// <summary>Shows the player's gems, and counts to a new balance.</summary>
public sealed class MiniGameGemsButton : MiniGamePart
{
    private const float CountingSeconds = 1;
    private const float ShortestCounting = .2f;

    private long _balance;
    private Routine? counting;

    public Text _text = null!;

    /// <summary>Counts in this text, with other texts around the number.</summary>
    public IEnumerator CountNumbers(Text text, long fromNum, long toNum, float duration, string leftAddition = "", string rightAddition = "")
    {
        // Keeps the divisor above zero: a duration of 0 counts for 0.2 seconds.
        var seconds = Math.Max(ShortestCounting, duration);
        for (var progress = 0.0; progress < 1; progress += Host.Time.GameStep / seconds)
        {
            // From 100 to 200, a progress of 0.5 writes 150. The loop ends without reaching toNum,
            // so it is written afterwards.
            Write(fromNum + (long)(progress * (toNum - fromNum)));
            yield return Wait.Step;
        }
        Write(toNum);

        void Write(long number) => text.Content = leftAddition + FormatUtilsExtension.FormatBalance(number) + rightAddition;
    }

    protected override void OnEnabled()
    {
        if (_model != null)
            UpdateText();
    }

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onItemCurrecyBalanceChanged, CountTo, isOn);
        Wire(ref model.onRefreshModel, UpdateText, isOn);
    }

    protected override void OnModelSet(MiniGameModel model) => UpdateText();

    private void UpdateText()
    {
        counting?.Stop();
        _balance = _model!.SecondaryItemCurrency.balance;
        _text.Content = FormatUtilsExtension.FormatBalance(_balance);
    }

    private void CountTo(long balance)
    {
        counting?.Stop();
        counting = Run(CountNumbers(_text, _balance, balance, CountingSeconds));
        // Holds the target at once, not the number on screen: if 300 arrives while counting from
        // 100 to 200, the new count starts at 200.
        _balance = balance;
    }
}
