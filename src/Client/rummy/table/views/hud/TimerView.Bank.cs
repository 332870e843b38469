using Engine;
using rummy.models;
using static rummy.models.RummyGameState;

namespace rummy.views;

// The global timer: the time bank that a player uses up when the time of his turn has run out.
public partial class TimerView
{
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
    private TimeBank? bank;
    private bool firstGlobalWarningShown;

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

    private void StartGlobalTimer(bool isOpponent)
    {
        if (Table.State is EndRound or EndGame || is_quited_from_match)
        {
            is_quited_from_match = false;
            return;
        }
        bank = new(Table, isOpponent);
        ShowBankLook();
        Play(isOpponent ? "Table_Timer_Op" : "Table_Timer_Player");
        if (bank.IsPlayers && !firstGlobalWarningShown && !IsHuntRunning)
        {
            TimeBank.Warn(GlobalTimerToast.GLOBAL_TIMER_TOAST_1);
            firstGlobalWarningShown = true;
        }
        bankStates.Listen(table);
        globalTimerCoro = Run(bank.CountDown(Host, ShowBank));
    }

    private void ShowBankLook()
    {
        bankFade?.Cancel();
        bankFade = this.Sequence(fades => fades.Join(globalTimerRim.FadeTo(1, fadeDuration)).Join(globalTimerPlate.FadeTo(1, fadeDuration)));
        bloodTide = this.Sequence(tide => tide
            .Join(globalTimerBloodOrb.FadeTo(1, bloodShiftTideTime, Ease.Sine.InOut))
            .Join(timerRegularGlass.FadeTo(0, bloodShiftTideTime, Ease.Sine.InOut))).Loop(Looping.BackAndForth);
    }

    private void ShowBank()
    {
        globalTimerRim.Arc = bank!.Used;
        globalTimerCountdown.Content = bank.WholeSeconds;
        if (bank.IsPlayers)
            StopLastThirdTimer();
    }

    private void StopGlobalTimer(RummyGameState enterState)
    {
        if (bank!.TryClose(enterState))
            ReturnTimerToNormal(animate: true);
    }
}
