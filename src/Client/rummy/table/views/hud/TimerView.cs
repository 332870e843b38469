using System.Collections;
using common;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The timer of the card tables: one ring, which moves to the portrait of the player whose turn it is.</summary>
public partial class TimerView : BaseTimerView
{
    /// <summary>The whole gauge. It travels from the top of this node, the opponent's place, to its bottom.</summary>
    public Group animatedTimer = null!;
    public TimeRing filledImageTimer = null!;
    public float fadeDuration = .4f;

    private readonly TurnAlert alert = new();
    private RummyTable? table;
    private Routine? timerCoro;
    private Tween? fade;
    private bool is_quited_from_match;

    public TimerView() => bankStates = new(StopGlobalTimer);

    /// <summary>Where the gauge is on its way, from 0 at the opponent to 1 at the player. The clips move it.</summary>
    public float Along
    {
        get;
        set
        {
            field = value;
            animatedTimer?.Node.AnchorMin = animatedTimer.Node.AnchorMax = new(.5f, value);
        }
    }

    private RummyTable Table => table ?? throw new InvalidOperationException("The timer is to run, but it has no table.");

    private BaseTableContentsView? Hud => Node.GetAbove<TableView>()?.TableContentsView;

    private bool IsHuntRunning => Hud is TableContentsViewRummy51 { IsHuntWorking: true };

    public override void Init(RummyTable? rummyTable)
    {
        table = rummyTable;
        SetState(false);
    }

    public override void SetState(bool state) => animatedTimer.Node.Active = state;

    public override void Fade(float endValue, bool immediate, Action? action)
    {
        // A fade-out that is still running would hide the timer at its end.
        fade?.Cancel();
        if (immediate)
        {
            animatedTimer.Opacity = endValue;
            action?.Invoke();
            return;
        }
        fade = animatedTimer.FadeTo(endValue, fadeDuration).Then(() => action?.Invoke());
    }

    public override void TurnTimerPointerToClient(bool animateFromOtherState) => Play(animateFromOtherState ? "Table_Timer_Op_Turn_End" : "Table_Timer_Player");

    public override void TurnTimerPointerToOpponent(bool animateFromOtherState) => Play(animateFromOtherState ? "Table_Timer_Player_Turn_End" : "Table_Timer_Op");

    public override void SetIsQuited(bool isQuited) => is_quited_from_match = isQuited;

    public override void StartTimer(bool resumingRound, RummyTable? rummyTable)
    {
        if (is_quited_from_match)
            return;
        table = rummyTable ?? table;
        StopTimer();
        var roundTime = Table.Total_time_on_timer;
        if (Table.PrevState == RummyGameState.Deal && !resumingRound)
            roundTime -= Hud?.GetDealAnimationTime() ?? 0;
        var isOwnMove = Table.State is RummyGameState.PlayerTurnDraw or RummyGameState.PlayerTurnDrawToDiscard or RummyGameState.PlayerTurnDiscard;
        var showsLastThird = isOwnMove && RummyModelManager.Instance.GetCurrGameType() != GameType.Gin;
        timerCoro = Run(RunTimer(resumingRound ? Table.Time_left_on_timer : roundTime, roundTime, showsLastThird));
    }

    public override void StopTimer()
    {
        StopTurn();
        globalTimerCoro?.Stop();
        StopBloodOrb();
    }

    /// <summary>Called in every frame of the last third of the player's own turn, except in Gin.</summary>
    protected virtual void SetLastThirdTimer(float remainingTime) { }

    protected virtual void StopLastThirdTimer() { }

    protected override void OnDisabled()
    {
        StopTurn();
        bankStates.Stop();
    }

    private void Play(string clip) => Node.Get<Animator>()!.Play(clip);

    private void StopTurn()
    {
        timerCoro?.Stop();
        alert.End();
    }

    private IEnumerator RunTimer(float remainingTime, float roundTime, bool showsLastThird)
    {
        LoggerController.Write($"remaining time = {remainingTime}   round time = {roundTime}");
        var lastThird = (int)remainingTime / 3;
        while (remainingTime > 0 && !is_quited_from_match)
        {
            filledImageTimer.Left = remainingTime / roundTime;
            if (showsLastThird && remainingTime < lastThird)
                SetLastThirdTimer(remainingTime);
            alert.Update(remainingTime, roundTime, isDecided: IsHuntRunning);
            yield return Wait.Step;
            remainingTime -= (float)Host.Time.RealStep;
        }
        if (remainingTime <= 0)
            filledImageTimer.Left = 0;
        alert.End();
        if (Table.HasGlobalTimer)
            StartGlobalTimer(Table.IsOpponentTurn);
    }
}
