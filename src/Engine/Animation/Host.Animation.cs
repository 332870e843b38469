namespace Engine;

public abstract partial class Host
{
    private Tweens? tweens;

    public Tweens Tweens => tweens ??= new(this);

    partial void Animate()
    {
        tweens?.Step();
    }
}
