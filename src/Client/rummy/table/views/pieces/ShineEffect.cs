using Engine;

namespace rummy.views;

/// <summary>Lets a band of light pass over its node's picture again and again, while it is switched on.</summary>
[Element]
public sealed class ShineEffect : Component
{
    private const double PassTime = .8;
    private const double Period = 2.4;

    private double start;

    protected override void OnEnabled() => start = Host.Time.Game;

    protected override void OnUpdate() => Show((float)Math.Min((Host.Time.Game - start) % Period / PassTime, 1));

    protected override void OnDisabled() => Show(0);

    // Setting the same value would have every frame drawn during the pause too.
    private void Show(float place)
    {
        if (Node.Get<Picture>() is { } picture && picture.Shine != place)
            picture.Shine = place;
    }
}
