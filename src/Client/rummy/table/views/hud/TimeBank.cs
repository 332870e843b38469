using System.Collections;
using common;
using Engine;
using rummy.controllers;
using rummy.models;
using static rummy.models.RummyGameState;

namespace rummy.views;

/// <summary>One use of a seat's time bank, from the end of its turn time to the end of its turn. It counts and warns; the timers show it.</summary>
internal sealed class TimeBank
{
    private const float WarningSeconds = 2.5f;

    /// <summary>A bank with more seconds than this warns twice, a smaller one once.</summary>
    private const float AlmostFull = 50;

    private readonly RummyTable table;
    private readonly int serverSeat;
    private float globalRemainingTime;

    public TimeBank(RummyTable table, bool isOpponent)
    {
        this.table = table;
        IsPlayers = !isOpponent;
        serverSeat = table.LocalToServerPos(isOpponent ? GameController.OPPONENT : GameController.CLIENT);
        globalRemainingTime = table.GlobalTimers[serverSeat];
    }

    public bool IsPlayers { get; }

    /// <summary>The share of the whole bank that is gone.</summary>
    public float Used => 1 - globalRemainingTime / table.GlobalTimerInitialValue;

    public string WholeSeconds => $"{(int)globalRemainingTime}";

    public static void Warn(string message) => ToastManager.Instance.ShowOneLinerToast(message, WarningSeconds);

    /// <param name="show">Runs in every frame.</param>
    public IEnumerator CountDown(Host host, Action show)
    {
        var warnings = new Queue<(float SecondsLeft, string Message)>();
        if (globalRemainingTime > AlmostFull)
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
            show();
            if (IsPlayers && warnings.TryPeek(out var next) && globalRemainingTime <= next.SecondsLeft)
                Warn(warnings.Dequeue().Message);
            yield return Wait.Step;
            globalRemainingTime -= (float)host.Time.RealStep;
        }
    }

    /// <summary>If the turn leaves the bank's owner with this state, stores what is left for his next use and returns true.</summary>
    public bool TryClose(RummyGameState enterState)
    {
        var hasTurnPassed = IsPlayers ? enterState is OppoPass or OppoTurnDraw : enterState is PlayerPass or PlayerTurnDraw;
        if (!hasTurnPassed && enterState is not (EndRound or EndGame))
            return false;
        table.GlobalTimers[serverSeat] = Math.Max(0, globalRemainingTime);
        return true;
    }
}
