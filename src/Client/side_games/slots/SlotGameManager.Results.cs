using System.Collections;
using Engine;

namespace sideGames;

/// <summary>What a spin has brought: the lines that pay, the total, and the next automatic spin.</summary>
public sealed partial class SlotGameManager
{
    private const int BigWinFactor = 10;
    private const double UntilNextSpin = .75;
    private const double LineTime = 1;
    private const double RepeatedLineTime = 1.5;
    private const double BigWinTime = 2;

    // Parts of the whole amount in a second.
    private const double TotalPace = 8 / 5.0;
    private const double BigWinPace = 7 / 5.0;

    private IEnumerable<int> PayingLines => Enumerable.Range(0, ScoreLinesParent.Children.Count).Where(line => AllScoreLineScores.ElementAtOrDefault(line) > 0);

    /// <summary>The last reel stands still.</summary>
    public void SlotStopped()
    {
        PlayRunSound(false);
        TakeBalance(TempFinalBalance);
        // The game may have closed the machine.
        if (this.IsAlive())
            Run(ShowScoreLines());
    }

    private IEnumerator ShowScoreLines()
    {
        if (TotalPayOut != 0)
            AmountIncrementCor = Run(ShowTotalWin(TotalPayOut));
        // The buttons follow the bet.
        SetBetAfterSpin();
        if (!AutoSpin)
            Footer.SetAllButtons(!IsFreeSpinAvailable);
        IsSpinning = false;
        SpinButton.SetButtonActive(!IsFreeSpinAvailable, AutoSpin);

        if (!AutoSpin)
        {
            foreach (var line in PayingLines)
            {
                if (IsFreeSpinAvailable)
                {
                    PaylineResultText.Content = $"FREE GAMES:{SpinData!.fSLt}/{SpinData.fSWn}";
                    yield return Wait.Seconds(LineTime);
                }
                if (IsSpinning)
                    yield break;
                foreach (var other in ScoreLinesParent.Children)
                    other.Active = false;
                ScoreLinesParent.Children[line].Active = true;
                PaylineResultText.Content = TextOf(line);
                PlayWinAnimations(line);
                yield return Wait.Seconds(LineTime);
                if (IsSpinning)
                    yield break;
            }
        }
        PaylineResultText.Content = "";
        foreach (var line in PayingLines)
        {
            var shown = ScoreLinesParent.Children[line];
            shown.Active = true;
            (HasFiveReels ? shown.Get<Animator>() : shown.GetBelow<Animator>())?.SetTrigger("Reset");
            if (AutoSpin)
                PlayWinAnimations(line);
        }
        if (!AutoSpin && TotalPayOut > 0)
        {
            Run(ShowWinCountOnLoop());
            if (HasFiveReels && TotalPayOut >= BigWinFactor * SelectedBet)
                Run(ShowBigWin(TotalPayOut));
        }
        Run(DelayForSpinAgain());
    }

    private void PlayWinAnimations(int line)
    {
        foreach (var (reel, row) in AllReelClasses.Zip(WinLineSequense[line].ItemIndex))
            reel.ShowWinItemAnimation(line, row);
    }

    private string TextOf(int line) => $"Payline {line + 1} Paid {AllScoreLineScores[line]:N0}";

    private IEnumerator ShowWinCountOnLoop()
    {
        var lines = PayingLines.ToArray();
        for (var turn = 0; lines.Length > 0 && !IsSpinning; turn++)
        {
            PaylineResultText.Content = TextOf(lines[turn % lines.Length]);
            yield return Wait.Seconds(RepeatedLineTime);
        }
    }

    private IEnumerator ShowTotalWin(int Totalwin)
    {
        PlayWinSound();
        for (double shown = 0; shown < Totalwin; shown += Host.Time.GameStep * TotalPace * Totalwin)
        {
            ShowTotal((int)shown);
            yield return null;
        }
        ShowTotal(TotalPayOut);
        AmountIncrementCor = null;
    }

    /// <param name="amount">Null for no win at all.</param>
    private void ShowTotal(int? amount)
    {
        TotalResultText.Content = amount?.ToString("N0") ?? "";
        TotalResultPicture.Active = amount != null;
    }

    private IEnumerator ShowBigWin(int WinAmount)
    {
        if (BigWinPanel is not { } panel || BigWinText is not { } text)
            yield break;
        panel.Active = true;
        for (double shown = 0; shown < WinAmount && !IsSpinning; shown += Host.Time.GameStep * BigWinPace * WinAmount)
        {
            text.Content = $"{(int)shown:N0}";
            yield return null;
        }
        text.Content = $"{TotalPayOut:N0}";
        yield return Wait.Seconds(BigWinTime);
        panel.Active = false;
    }

    private IEnumerator DelayForSpinAgain()
    {
        yield return Wait.Seconds(UntilNextSpin);
        // Whoever reads the pay table or buys coins meanwhile doesn't want to bet.
        yield return Wait.Until(() => CanRunSlots);
        // A press may have begun the next one already.
        if (!IsSpinning && (AutoSpin || IsFreeSpinAvailable))
            StartSlots(AutoSpin);
    }

    /// <summary>
    /// Goes down to the next bet that is below the balance of the last spin. The lowest one is never chosen: if no other can be paid,
    /// the next spin leads to the offer of coins.
    /// </summary>
    private void SetBetAfterSpin()
    {
        if (InitialisedData == null)
            return;
        for (var index = SelectedBetIndex; index >= 1; index--)
        {
            if (InitialisedData.bLt[index] >= TempFinalBalance.Coins)
                continue;
            SelectedBetIndex = index;
            break;
        }
        Footer.UpdateBetValues();
    }
}
