using common;
using common.controllers;
using Engine;
using static sideGames.SlotStructureClass;

namespace sideGames;

/// <summary>A spin, from the press of the button to the last reel's stop.</summary>
public sealed partial class SlotGameManager
{
    private const double BetweenStarts = .15;

    private static readonly int[] spinMilestones = [20, 50];

    /// <summary>Spins once, or begins or goes on with automatic spins.</summary>
    public void StartSlots(bool IsAutoSpin)
    {
        if (IsSpinning && !AutoSpin)
            return;
        if (IsSpinning && HasFiveReels && SpinButton.isForceFullyStop && !isAlreadyButtonDisable)
        {
            DefaultWaitTime = 0;
            SpinButton.SetButtonActive(false);
            return;
        }
        if (InitialisedData is not { bLt.Count: > 0 })
        {
            AutoSpin = false;
            SpinButton.SetButtonActive(false);
            Initialise();
            return;
        }
        AutoSpin = IsAutoSpin;
        // Free games are played whatever the player has left.
        if (MyCoinBalance < SelectedBet && !IsFreeSpinAvailable)
        {
            RunOutOfCoins();
            return;
        }
        SpinButton.SetButtonActive(false, AutoSpin);
        if (IsSpinning)
            return;
        PaylineResultText.Content = "";
        AmountIncrementCor?.Stop();
        AmountIncrementCor = null;
        ShowTotal(null);
        Footer.SetAllButtons(false);
        IsSpinning = true;
        CheckBool1 = CheckBool2 = false;
        foreach (var line in ScoreLinesParent.Children)
            line.Active = false;
        foreach (var (place, reel) in AllReelClasses.Index())
            Delay(place * BetweenStarts, reel.StartSlotMove);
        TrackSpin();
        PlayRunSound(true);
        Host.Raise(spinAwaited.Value, true);
        Server.SpinSlots(SelectedBet);
    }

    /// <summary>True if every name of the answer can be put on a reel.</summary>
    public bool CanShow(SpinThreeReelsSlot answer)
    {
        var isComplete = answer.sRt.Count == 3 * AllReelClasses.Count
            && answer.sRt.Index().All(name => AllImagesName.Contains(name.Item) || (name.Item == Between && !HasFiveReels && name.Index % 3 == 1));
        if (!isComplete)
            LoggerController.Error($"The slot server's result doesn't fit this machine: {answer.sRt.Join(" ")}.");
        return isComplete;
    }

    /// <summary>The server has booked the spin. The bet leaves the balance now, and the win comes when the reels have stopped.</summary>
    public void TakeSpin(int bet, SpinThreeReelsSlot answer)
    {
        TempFinalBalance = new(answer.cBe, answer.cBNr, Host.Time.Real);
        Host.Raise(spinAwaited.Value, false);
        // A free game is shown with its bet too.
        Host.Raise(transactionStarted.Value, TempFinalBalance, answer.tPt + (IsFreeSpinAvailable ? bet : 0L));
        SpinData = answer;
        AnswerReelValues.Reset([.. answer.sRt.Chunk(3).Select(names => new RealValueClass(names))]);
        TotalPayOut = answer.tPt;
        AllScoreLineScores = answer.lPts;
        CheckBool2 = true;
        CheckIfCanStop();
        if (HasFiveReels)
            TakeFreeGames(answer.fSLt);
    }

    /// <summary>The reels stand still without a result, and no coins are taken.</summary>
    public void OnSlotSpinFailed(int reason)
    {
        Host.Raise(spinAwaited.Value, false);
        foreach (var reel in AllReelClasses)
            reel.StopRealError(isError: true);
        IsSpinning = AutoSpin = isAlreadyButtonDisable = false;
        SpinButton.SetButtonActive(true);
        Footer.SetAllButtons(true);
        ShowError(reason);
    }

    /// <summary>The last reel has reached its full speed.</summary>
    public void StopSlots()
    {
        CheckBool1 = true;
        CheckIfCanStop();
    }

    /// <summary>A press during automatic spins: the reels of this one stop without pauses.</summary>
    public void StopReelInAutospin()
    {
        if (!IsSpinning || isAlreadyButtonDisable)
            return;
        isAlreadyButtonDisable = true;
        DefaultWaitTime = 0;
        SpinButton.SetButtonActive(false);
    }

    public void ResetPauses() => DefaultWaitTime = PauseBetweenReels;

    private void TakeFreeGames(int left)
    {
        IsFreeSpinAvailable = left >= 1;
        if (SpinButton.isForceFullyStop)
            return;
        if (isAlreadyButtonDisable)
            isAlreadyButtonDisable = false;
        else
            SpinButton.SetButtonActive(false, AutoSpin);
        SpinButton.isForceFullyStop = true;
    }

    private void TrackSpin()
    {
        var tracking = TrackingManager.Instance;
        tracking.TrackIncrementalEvent("SlotSpins", 1, spinMilestones);
        if (SelectedBetIndex == InitialisedData!.bLt.Count - 1)
            tracking.TrackOneTimeEvent("SlotMaxBet");
    }

    private void CheckIfCanStop()
    {
        if (!CheckBool1 || !CheckBool2)
            return;
        foreach (var (reel, names) in AllReelClasses.Zip(AnswerReelValues))
            reel.SetSlotsAnswer(names);
        AllReelClasses[0].StopSlots();
    }
}
