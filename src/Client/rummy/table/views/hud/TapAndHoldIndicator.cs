using Engine;

namespace rummy.views;

/// <summary>The ring that fills while the player holds a meld of his hand.</summary>
[Element]
public sealed class TapAndHoldIndicator : Component
{
    /// <summary>Seconds of the clip "Progress".</summary>
    public const float ClipLength = 1.5f;

    public Node indicator = null!;

    public void ShowIndicator(float showTime)
    {
        indicator.Active = true;
        var animator = Node.Get<Animator>()!;
        animator.Speed = ClipLength / showTime;
        animator.Play("Progress");
    }

    public void HideIndicator() => indicator.Active = false;

    protected override void OnCreated() => HideIndicator();
}
