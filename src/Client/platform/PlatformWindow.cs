using Engine;

namespace platform;

/// <summary>A window of the platform or of an outside service. It lies above all of the game and keeps the keys while it is open.</summary>
[Element]
public abstract class PlatformWindow : Component, IKeys
{
    private Action? onCancel;

    public static bool IsAnyOpen => Singles.Find<PlatformWindow>() != null;

    public void Cancel() => onCancel?.Invoke();

    bool IKeys.OnKeyDown(KeyPress key)
    {
        if (key.Key != KeyCode.Escape)
            return false;
        Cancel();
        return true;
    }

    protected override void OnCreated() => Singles.Newest(this);

    /// <param name="cancel">Runs for the cancel button and for Escape.</param>
    protected void Open(Action cancel)
    {
        onCancel = cancel;
        Host.Input.Select(Node);
    }

    /// <summary>Without the keys, Escape would close what lies below the window.</summary>
    protected override void OnUpdate()
    {
        if (onCancel != null && Host.Input.Selected?.IsWithin(Node) != true)
            Host.Input.Select(Node);
    }
}
