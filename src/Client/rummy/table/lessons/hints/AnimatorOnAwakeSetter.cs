using Engine;

namespace rummy.views;

/// <summary>Tells the clips of its node when the window has the shape of a tablet.</summary>
[Element]
public sealed class AnimatorOnAwakeSetter : Component
{
    private const float WidestTablet = 1.4333334f;

    protected override void OnCreated()
    {
        if (Host.Root.Width / Host.Root.Height <= WidestTablet)
            Node.Get<Animator>()?.SetSwitch("Ipad", true);
    }
}
