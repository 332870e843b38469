using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>Keeps the button of its node from being pressed twice: after a click it takes none for a while.</summary>
[Element]
public sealed class ButtonDoubleClickProtection : Component
{
    private readonly ClickLock clickLock;

    /// <summary>Seconds of game time.</summary>
    public float m_clickProtectionDelay = 1.5f;

    public ButtonDoubleClickProtection() => clickLock = new(this);

    public Button Button => field ??= Node.Get<Button>() ?? throw new InvalidOperationException($"{this} needs a button on its node.");

    protected override void OnStarted() => Button.Clicked += Protect;

    protected override void OnDisabled() => clickLock.Release();

    private void Protect()
    {
        if (IsRunning)
            clickLock.LockFor(m_clickProtectionDelay);
    }
}
