/*
 * Counts down one seat's time in two phases. StartTimer runs RunTimer, which empties the ring step
 * by step and then, if the table has a global timer, goes on to StartGlobalTimer;
 * RefreshGlobalTimer enters that second phase directly. There a TimeBank drives the rim and the
 * seconds, while bankStates watches the table and returns to the first phase through
 * StopGlobalTimer. A table must have been given before a countdown runs. A going out or a round's
 * end keeps either phase from starting.
 */
using System.Collections;
using System.Numerics;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The ring around one portrait of the tile table. It empties in the seat's turn, and then fills in red while the time bank runs out.</summary>
[Element]
public sealed class TessoraTimerView : Component
{
    /// <summary>Shown while the seat is on turn. A timer whose holder is hidden doesn't start.</summary>
    public Node timerHolder = null!;
    public Group canvasGroup = null!;
    public TimeRing filledImageTimer = null!;
    public Shape globalTimerRim = null!;
    public Group globalTimerPlate = null!;
    public Text globalTimerCountdown = null!;
    public float fadeDuration = .2f;
    public float punchAmount = 1.1f;
    public float punchTime = .1f;

    private readonly TableStateListener bankStates;
    private readonly TurnAlert alert = new();
    private RummyTable? table;
    private TimeBank? bank;
    private Routine? timerCoro;
    private Routine? globalTimerCoro;
    private Tween? SecondPhaseTween;
    private Tween? bankFade;
    private Tween? fade;
    private bool isQuited;
    /// <summary>
    /// Not reset, so the toast comes once in the life of this view.
    /// </summary>
    private bool firstGlobalWarningShown;

    /// <summary>A going out can stop early, and the next turn then needs the timer back.</summary>
    private bool isFadedForGoingOut;

    /// <summary>
    /// Set here because a field initialiser can't refer to an instance method.
    /// </summary>
    public TessoraTimerView() => bankStates = new(StopGlobalTimer);

    private RummyTable Table => table ?? throw new InvalidOperationException("The timer is to run, but it has no table.");

    // A meld that waits for its answer is no reason to stop: the server's clock runs on.
    private bool IsRoundEnding =>
        Table.State >= RummyGameState.EndRound
        || TableAnimationsViewRummy51.IsGoingOut;

    public void Init(RummyTable? rummyTable) => table = rummyTable;

    /// <summary>
    /// Stops nothing by itself: RunTimer sees the flag at its next step, and StartTimer refuses to
    /// run while it is set.
    /// </summary>
    public void SetIsQuited(bool quited) => isQuited = quited;

    public void EndRoundFade() => FadeForGoingOut(immediate: false);

    /// <inheritdoc cref="BaseTimerView.StartTimer"/>
    public void StartTimer(bool resumingRound, RummyTable? rummyTable)
    {
        if (isQuited || !timerHolder.Active)
            return;
        table = rummyTable ?? table;
        ResetToFirstPhase(animate: false);
        StopTimer();
        if (IsRoundEnding)
        {
            FadeForGoingOut(immediate: true);
            return;
        }
        // Only a fade for a going out is undone here; one asked for through Fade stays as it is.
        if (isFadedForGoingOut)
            Fade(1, immediate: false, action: null);
        // Right after the deal the animation's time comes off both values, so the ring still
        // starts full: 30 seconds with 4 of animation give 26 of 26. A resumed round with 12 of 30
        // left starts at 0.4.
        var roundTime = Table.Total_time_on_timer;
        if (Table.PrevState == RummyGameState.Deal && !resumingRound)
            roundTime -= Node.GetAbove<BaseTableContentsView>()?.GetDealAnimationTime() ?? 0;
        timerCoro = Run(RunTimer(resumingRound ? Table.Time_left_on_timer : roundTime, roundTime));
    }

    public void StopTimer()
    {
        StopTurn();
        StopSecondPhase();
    }

    /// <inheritdoc cref="BaseTimerView.RefreshGlobalTimer"/>
    public void RefreshGlobalTimer(RummyTable currTable, bool opponentTurn)
    {
        table = currTable;
        StopTimer();
        // StopTimer leaves the listener running, so it is ended here before StartGlobalTimer
        // listens anew.
        bankStates.Stop();
        if (timerHolder.Active)
            StartGlobalTimer(opponentTurn);
    }

    public void ReturnTimerToNormal(bool animate)
    {
        StopSecondPhase();
        bankStates.Stop();
        ResetToFirstPhase(animate);
    }

    /// <summary>Replaces a fade that is running, whose action then doesn't run.</summary>
    public void Fade(float endValue, bool immediate, Action? action)
    {
        isFadedForGoingOut = false;
        fade?.Cancel();
        fade = canvasGroup.FadeTo(endValue, fadeDuration).Then(() => action?.Invoke());
        if (immediate)
            fade.Finish();
    }

    protected override void OnCreated()
    {
        var game = GameController.Instance;
        game.OnKnockPressed += EndRoundFade;
        AtEnd(() => game.OnKnockPressed -= EndRoundFade);
    }

    protected override void OnDisabled()
    {
        StopTurn();
        bankStates.Stop();
    }

    private void StopTurn()
    {
        // A stopped routine doesn't reach the alert.End() at its own end, so the alert is ended
        // here too.
        timerCoro?.Stop();
        alert.End();
    }

    private void FadeForGoingOut(bool immediate)
    {
        Fade(0, immediate, action: null);
        // Must follow Fade, which clears the flag.
        isFadedForGoingOut = true;
    }

    private IEnumerator RunTimer(float remainingTime, float roundTime)
    {
        while (remainingTime > 0 && !isQuited)
        {
            filledImageTimer.Left = remainingTime / roundTime;
            alert.Update(remainingTime, roundTime, isDecided: IsRoundEnding);
            yield return Wait.Step;
            // Counts real time.
            remainingTime -= (float)Host.Time.RealStep;
        }
        if (remainingTime <= 0)
            filledImageTimer.Left = 0;
        alert.End();
        if (!Table.HasGlobalTimer)
            yield break;
        // The flag is used up here, so that the next turn can start. A going out before EndRound
        // takes the other branch, where StartGlobalTimer fades the view.
        if (isQuited || Table.State >= RummyGameState.EndRound)
            isQuited = false;
        else
            StartGlobalTimer(Table.IsOpponentTurn);
    }

    private void StartGlobalTimer(bool isOpponent)
    {
        if (isQuited || IsRoundEnding)
        {
            FadeForGoingOut(immediate: true);
            isQuited = false;
            return;
        }
        // The callback below keeps this local, so it draws its own bank even after the field holds
        // another. The field is set before listening begins, since StopGlobalTimer relies on it.
        var running = bank = new(Table, isOpponent);
        TransitionToSecondPhase();
        if (running.IsPlayers && !firstGlobalWarningShown)
        {
            TimeBank.Warn(GlobalTimerToast.GLOBAL_TIMER_TOAST_1);
            firstGlobalWarningShown = true;
        }
        bankStates.Listen(table);
        globalTimerCoro = Run(running.CountDown(Host, () =>
        {
            globalTimerRim.Arc = running.Used;
            globalTimerCountdown.Content = running.WholeSeconds;
        }));
    }

    private void StopGlobalTimer(RummyGameState enterState)
    {
        // The bank judges whether the entered state closes it; otherwise the countdown goes on.
        if (bank!.TryClose(enterState))
            ReturnTimerToNormal(animate: true);
    }

    private void TransitionToSecondPhase()
    {
        filledImageTimer.Left = 0;
        globalTimerRim.Node.Active = globalTimerPlate.Node.Active = true;
        // A fade-out still running would hide the rim and the plate again at its end.
        bankFade?.Cancel();
        bankFade = globalTimerPlate.FadeTo(1, fadeDuration);
        SecondPhaseTween = globalTimerCountdown.ScaleTo(punchAmount, punchTime, Ease.Sine.InOut).Loop(Looping.BackAndForth);
    }

    private void StopSecondPhase()
    {
        globalTimerCoro?.Stop();
        SecondPhaseTween?.Cancel();
        // The cancelled pulse can leave the text at any size between 1 and punchAmount.
        globalTimerCountdown.Node.Scale = Vector2.One;
    }

    private void ResetToFirstPhase(bool animate)
    {
        bankFade?.Cancel();
        // The nodes are hidden only after the fade, so it can be seen. The ring isn't refilled
        // here; the first step of RunTimer does that.
        bankFade = globalTimerPlate.FadeTo(0, fadeDuration).Then(() => globalTimerRim.Node.Active = globalTimerPlate.Node.Active = false);
        if (!animate)
            bankFade.Finish();
    }
}
