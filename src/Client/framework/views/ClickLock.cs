using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>
/// Keeps a button from taking clicks for a while. It works through a group, so the button's own switch and its look stay
/// as its view has set them, during the lock and after it.
/// </summary>
public sealed class ClickLock(Component owner)
{
    private Engine.Timer? end;

    public bool IsLocked { get; private set; }

    public void Lock()
    {
        IsLocked = true;
        owner.Node.GetOrAdd<Group>().Reacts = false;
    }

    public void LockFor(float seconds)
    {
        Lock();
        ReleaseAfter(seconds, null);
    }

    /// <param name="seconds">Of game time; 0 releases within this call.</param>
    /// <param name="onTimeOver">Runs after the release, unless that came early.</param>
    public void ReleaseAfter(float seconds, Action? onTimeOver)
    {
        end?.Cancel();
        end = owner.Delay(seconds, () =>
        {
            if (Release())
                onTimeOver?.Invoke();
        });
    }

    /// <returns>False if there was no lock.</returns>
    public bool Release()
    {
        if (!IsLocked)
            return false;
        IsLocked = false;
        end?.Cancel();
        owner.Node.Get<Group>()?.Reacts = true;
        return true;
    }
}
