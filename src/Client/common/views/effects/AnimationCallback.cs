using Engine;

namespace common;

/// <summary>Lets code wait for a moment of a clip, which calls <see cref="OnAnimationDone"/>.</summary>
[Element]
public sealed class AnimationCallback : Component
{
    private Action? callback;
    private bool isForOnce;

    public void Init(Action? callback, bool andRemove) => (this.callback, isForOnce) = (callback, andRemove);

    public void OnAnimationDone()
    {
        var told = callback;
        if (isForOnce)
            callback = null;
        Host.Raise(told);
    }
}
