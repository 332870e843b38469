/*
 * Builds one looping sequence of punches when the component is created, and from then on only
 * plays it while the component is enabled and pauses it while disabled.
 */
using Engine;

namespace common;

/// <summary>Swells now and then, so that a button is noticed.</summary>
[Element]
public sealed class PunchingIndicator : Component
{
    private const int MostPunches = 100;

    private Tween? cycle;

    public double initialDelay = 1;
    public int numOfPunchesPerCycle = 2;
    public float punchScale = .1f;
    public double punchDuration = 1;
    public double delayBetweenCycles = 5;

    protected override void OnCreated() => cycle = Node.Sequence(punches =>
    {
        // This wait is inside the loop, so it recurs: by default 5 + 1 = 6 seconds pass between
        // cycles.
        punches.Delay(initialDelay);
        var count = this.Limited(numOfPunchesPerCycle, MostPunches);
        for (var i = 0; i < count; i++)
            punches.Append(Node.PunchScale(punchScale, punchDuration, swings: .5f));
        punches.Delay(delayBetweenCycles);
    }).Loop().Pause();

    protected override void OnEnabled() => cycle!.Play();

    protected override void OnDisabled() => cycle!.Pause();
}
