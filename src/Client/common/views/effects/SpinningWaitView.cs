using System.Collections;
using Engine;

namespace common;

/// <summary>Turns its first child in jerks, while what lies around that stands still.</summary>
[Element]
public sealed class SpinningWaitView : Component
{
    private const double TimeOfJump = .15;

    public int num_jumps = 8;

    protected override void OnEnabled() => Run(Spin(Node.Children[0]));

    protected override void OnDisabled() => StopRoutines();

    private IEnumerator Spin(Node spinner)
    {
        while (true)
        {
            yield return Wait.Seconds(TimeOfJump);
            spinner.Turn = (spinner.Turn + 360 / num_jumps) % 360;
        }
    }
}
