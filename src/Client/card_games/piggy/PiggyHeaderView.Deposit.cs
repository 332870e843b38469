using System.Collections;
using cardGames.models;
using common;
using Engine;

namespace cardGames.piggy.views;

// The piggy's phase at the end of a match, with a clip or without.
public sealed partial class PiggyHeaderView
{
    private const double LongestWaitForData = 5;

    private Routine? waitForData;
    private Action? deposited;

    /// <summary>While the clip plays, answers of the server must not redraw the pig: that would cut the clip off before it reports its end.</summary>
    private bool isDepositing;

    /// <summary>Keeps the pointer from the header during the deposit.</summary>
    public Node? Blocker { get; set; }

    public void AnimatePiggyDeposit(Action done)
    {
        deposited = done;
        if (Controller.IsLocked)
            ResetPiggy();
        if (Node.IsActive && !Controller.IsLocked && Controller.IsPiggyActiveForUser)
            waitForData = Run(DepositWhenDataIsThere());
        else
            EndPhase();
    }

    /// <summary>Ends the wait and frees the header. A clip that is playing goes on.</summary>
    public void LeavePhase()
    {
        waitForData?.Stop();
        Blocker?.Active = false;
    }

    public void PlayPiggyDepositSFX() => CardGamesSoundsController.Instance.PlayPiggyDeposit(true);

    public void PlayPiggyDepositRejectedSFX() => CardGamesSoundsController.Instance.PlayPiggyDeposit(false);

    public void OnPiggyAnimationDone()
    {
        isDepositing = false;
        UpdatePiggyGraphics();
        SetBoost();
        EndPhase();
    }

    private IEnumerator DepositWhenDataIsThere()
    {
        Blocker?.Active = true;
        for (var waited = 0.0; piggyData == null && waited < LongestWaitForData; waited += Host.Time.StepOf(Clock.Game))
            yield return Wait.Step;
        if (piggyData == null)
            LoggerController.Error("Piggy header tried to query piggy model and it's null, Maybe just got unlocked");
        if (piggyData is not { IsAsleep: false })
        {
            EndPhase();
            yield break;
        }
        AnimateRocket(false);
        Trigger(piggyData.PiggyState == PiggyState.Full ? "reject" : "deposit");
        isDepositing = true;
    }

    private void EndPhase()
    {
        LeavePhase();
        deposited?.Invoke();
    }
}
