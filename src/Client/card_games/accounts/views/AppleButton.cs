namespace common.apple.views;

/// <summary>There is no signing out of Apple: once the player is connected, the button is hidden.</summary>
public sealed class AppleButton : SignInButton
{
    public const string SIGN_IN_TEXT = "Apple";

    public enum ButtonMode { Connect = 0, Connected = 1, Waiting = 2 }

    public void SetMode(ButtonMode mode)
    {
        Show(SIGN_IN_TEXT, isWaiting: mode == ButtonMode.Waiting);
        Node.Active = mode != ButtonMode.Connected;
        if (mode == ButtonMode.Connected)
            Interactable = false;
    }
}
