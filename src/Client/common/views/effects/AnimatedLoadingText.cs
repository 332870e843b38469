using System.Collections;
using Engine;

namespace common;

/// <summary>Puts dots after its text, one after the other, while something is awaited.</summary>
[Element]
public sealed class AnimatedLoadingText : Component
{
    private const double TimeOfDot = .2;
    private const int MostDots = 3;

    protected override void OnStarted() => Run(Count(Node.Get<Text>()!));

    private static IEnumerator Count(Text text)
    {
        var waiting = text.Content;
        for (var dots = 1; ; dots = (dots + 1) % (MostDots + 1))
        {
            text.Content = waiting + new string('.', dots);
            yield return Wait.Seconds(TimeOfDot);
        }
    }
}
