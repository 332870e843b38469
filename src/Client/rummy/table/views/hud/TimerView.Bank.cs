using System.Collections;
using common;
using Engine;
using rummy.controllers;
using rummy.models;
using static rummy.models.RummyGameState;

namespace rummy.views;

// The global timer: the time bank that a player uses up when the time of his turn has run out.
public partial class TimerView
{
    private const float WarningSeconds = 2.5f;

    /// <summary>A bank with more seconds than this warns twice, a smaller one once.</summary>
    private const float AlmostFullBank = 50;

    public Visual timerRegularGlass = null!;
    public Shape globalTimerRim = null!;
    public Visual globalTimerBloodOrb = null!;
    public Text globalTimerCountdown = null!;
    public Group globalTimerPlate = null!;

    /// <summary>Seconds of one swing of the red pulse.</summary>
    public float bloodShiftTideTime = 7;

    private readonly TableStateListener bankStates;
    private Routine? globalTimerCoro;
    private Tween? bloodTide;
    private Tween? bankFade;
    private float globalRemainingTime;
    private bool playerInGlobalTimer;
    private bool firstGlobalWarningShown;

    private int BankSeat => Table.LocalToServerPos(playerInGlobalTimer ? GameController.CLIENT : 1);

    public override void RefreshGlobalTimer(RummyTable currTable, bool opponentTurn)
    {
        table = currTable;
        StopTimer();
        filledImageTimer.Left = 0;
        bankStates.Stop();
        StartGlobalTimer(opponentTurn);
    }

    public override void ReturnTimerToNormal(bool animate)
    {
        StopBloodOrb();
        bankStates.Stop();
        globalTimerCoro?.Stop();
        bankFade?.Cancel();
        bankFade = this.Sequence(fades => fades
            .Join(globalTimerBloodOrb.FadeTo(0, fadeDuration))
            .Join(timerRegularGlass.FadeTo(1, fadeDuration))
            .Join(globalTimerRim.FadeTo(0, fadeDuration))
            .Join(globalTimerPlate.FadeTo(0, fadeDuration)));
        if (!animate)
            bankFade.Finish();
    }

    public void StopBloodOrb() => bloodTide?.Cancel();

    private static void Warn(string message) => ToastManager.Instance.ShowOneLinerToast(message, WarningSeconds);

    private void StartGlobalTimer(bool isOpponent)
    {
        if (Table.State is EndRound or EndGame || is_quited_from_match)
        {
            is_quited_from_match = false;
            return;
        }
        playerInGlobalTimer = !isOpponent;
        globalRemainingTime = Table.GlobalTimers[BankSeat];
        ShowBankLook();
        Play(isOpponent ? "Table_Timer_Op" : "Table_Timer_Player");
        if (playerInGlobalTimer && !firstGlobalWarningShown && !IsHuntRunning)
        {
            Warn(GlobalTimerToast.GLOBAL_TIMER_TOAST_1);
            firstGlobalWarningShown = true;
        }
        bankStates.Listen(table);
        globalTimerCoro = Run(RunGlobalTimer());
    }

    private void ShowBankLook()
    {
        bankFade?.Cancel();
        bankFade = this.Sequence(fades => fades.Join(globalTimerRim.FadeTo(1, fadeDuration)).Join(globalTimerPlate.FadeTo(1, fadeDuration)));
        bloodTide = this.Sequence(tide => tide
            .Join(globalTimerBloodOrb.FadeTo(1, bloodShiftTideTime, Ease.Sine.InOut))
            .Join(timerRegularGlass.FadeTo(0, bloodShiftTideTime, Ease.Sine.InOut))).Loop(Looping.BackAndForth);
    }

    private IEnumerator RunGlobalTimer()
    {
        var warnings = new Queue<(float SecondsLeft, string Message)>();
        if (globalRemainingTime > AlmostFullBank)
        {
            warnings.Enqueue((globalRemainingTime * .5f, GlobalTimerToast.GLOBAL_TIMER_TOAST_2));
            warnings.Enqueue((globalRemainingTime * .25f, GlobalTimerToast.GLOBAL_TIMER_TOAST_3));
        }
        else
        {
            warnings.Enqueue((globalRemainingTime * .3f, GlobalTimerToast.GLOBAL_TIMER_TOAST_3));
        }
        while (globalRemainingTime >= 0)
        {
            globalTimerRim.Arc = 1 - globalRemainingTime / Table.GlobalTimerInitialValue;
            globalTimerCountdown.Content = $"{(int)globalRemainingTime}";
            if (playerInGlobalTimer)
            {
                StopLastThirdTimer();
                if (warnings.TryPeek(out var next) && globalRemainingTime <= next.SecondsLeft)
                    Warn(warnings.Dequeue().Message);
            }
            yield return Wait.Step;
            globalRemainingTime -= (float)Host.Time.GameStep;
        }
    }

    /// <summary>When the turn leaves the bank's owner, stores what is left for his next use.</summary>
    private void StopGlobalTimer(RummyGameState enterState)
    {
        var hasTurnPassed = playerInGlobalTimer ? enterState is OppoPass or OppoTurnDraw : enterState is PlayerPass or PlayerTurnDraw;
        if (!hasTurnPassed && enterState is not (EndRound or EndGame))
            return;
        ReturnTimerToNormal(animate: true);
        Table.GlobalTimers[BankSeat] = Math.Max(0, globalRemainingTime);
    }
}
