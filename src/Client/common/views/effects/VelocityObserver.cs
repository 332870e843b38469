using System.Collections;
using Engine;

namespace common;

/// <summary>Tells how fast its node moves sideways.</summary>
[Element]
public sealed class VelocityObserver : Component
{
    private const float INTERVAL = .1f;

    /// <summary>Units a second, to the right.</summary>
    public event Action<float>? OnSpeedUpdated;

    protected override void OnEnabled() => Run(Measure());

    protected override void OnDisabled() => StopRoutines();

    private IEnumerator Measure()
    {
        while (true)
        {
            var before = (int)Node.X;
            yield return Wait.Seconds(INTERVAL, Clock.Real);
            Host.Raise(OnSpeedUpdated, ((int)Node.X - before) / INTERVAL);
        }
    }
}
