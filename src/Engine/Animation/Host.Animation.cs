/*
 * Steps the tweens, once something has asked for them, and then the animators.
 */
namespace Engine;

public abstract partial class Host
{
    private Tweens? tweens;

    public Tweens Tweens => tweens ??= new(this);

    internal Animators Animators { get; } = new();

    partial void Animate()
    {
        tweens?.Step();
        Animators.Step();
    }
}
