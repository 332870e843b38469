/*
 * Passes the timer calls on to two rings, the player's and the opponent's, and decides which of
 * them is shown. A ring's timerHolder is the switch: while it is hidden, StartTimer does nothing
 * to that ring, and RefreshGlobalTimer only stops it. So a turn has to be handed over, or
 * SetState(true) called, before StartTimer can have an effect. Init supplies the table and hides
 * both rings.
 */
using rummy.models;

namespace rummy.views;

/// <summary>The timer of the tile table: a ring for each seat, of which only that of the seat on turn is shown.</summary>
public sealed class TessoraMultipleTimerView : BaseTimerView
{
    public TessoraTimerView playerTimer = null!;
    public TessoraTimerView opponentTimer = null!;

    private RummyTable? table;

    public override void Init(RummyTable? rummyTable)
    {
        table = rummyTable;
        ForBoth(timer => timer.Init(rummyTable));
        SetState(false);
    }

    public override void TurnTimerPointerToClient(bool animateFromOtherState) => HandOver(from: opponentTimer, to: playerTimer);

    public override void TurnTimerPointerToOpponent(bool animateFromOtherState) => HandOver(from: playerTimer, to: opponentTimer);

    public override void StartTimer(bool resumingRound, RummyTable? rummyTable) => ForBoth(timer => timer.StartTimer(resumingRound, rummyTable));

    public override void StopTimer() => ForBoth(timer => timer.StopTimer());

    public override void RefreshGlobalTimer(RummyTable currTable, bool opponentTurn) => ForBoth(timer => timer.RefreshGlobalTimer(currTable, opponentTurn));

    public override void ReturnTimerToNormal(bool animate) => ForBoth(timer => timer.ReturnTimerToNormal(animate));

    public override void SetState(bool state)
    {
        if (!state || table == null)
        {
            ForBoth(timer => timer.timerHolder.Active = false);
            return;
        }
        // Only adds: a ring that is already shown stays so, even if its seat is not on turn.
        // HandOver or SetState(false) hides it.
        playerTimer.timerHolder.Active |= table.IsPlayerTurn;
        opponentTimer.timerHolder.Active |= table.IsOpponentTurn;
    }

    /// <param name="action">Runs once for each ring.</param>
    public override void Fade(float endValue, bool immediate, Action? action) => ForBoth(timer => timer.Fade(endValue, immediate, action));

    public override void SetIsQuited(bool isQuited) => ForBoth(timer => timer.SetIsQuited(isQuited));

    /// <summary>
    /// Starts no countdown. The ring that is shown now waits for the next StartTimer.
    /// </summary>
    private static void HandOver(TessoraTimerView from, TessoraTimerView to)
    {
        from.StopTimer();
        from.timerHolder.Active = false;
        to.timerHolder.Active = true;
    }

    private void ForBoth(Action<TessoraTimerView> action)
    {
        action(playerTimer);
        action(opponentTimer);
    }
}
