using Engine;

namespace cardGames.piggy.views;

/// <summary>The rocket beside a boosted piggy. It ignites a few times, flies, and begins again.</summary>
[Element]
public sealed class PiggyHeaderRocketView : Component
{
    private int currentCycle;
    private Engine.Timer? pause;

    public double pauseBetweenAnimations = 2;
    public int numOfIgnitesBeforeLiftOff = 2;

    private Animator RocketAnimator => Node.Get<Animator>()!;

    public void Reset()
    {
        pause?.Cancel();
        currentCycle = 0;
        RocketAnimator.ClearTrigger("fly");
        RocketAnimator.SetTrigger("reset");
        RocketAnimator.SetTrigger("ignite");
    }

    /// <summary>Called by the clips when they end.</summary>
    public void RoocketAnimCycleCompleted() => pause = Delay(pauseBetweenAnimations, StartNextCycle, Clock.Real);

    private void StartNextCycle()
    {
        var flies = ++currentCycle > numOfIgnitesBeforeLiftOff;
        if (flies)
            currentCycle = 0;
        RocketAnimator.SetTrigger(flies ? "fly" : "ignite");
    }
}
