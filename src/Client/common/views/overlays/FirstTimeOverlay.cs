namespace common;

/// <summary>Explains something of the lobby when it is there for the first time.</summary>
public sealed class FirstTimeOverlay : OverlayBase
{
    public void CloseOverlay() => OverlaysManager.Instance.HideOverlay(this);
}
