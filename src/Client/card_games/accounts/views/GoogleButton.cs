namespace common.google;

public sealed class GoogleButton : SignInButton
{
    public const string SIGN_IN_TEXT = "Google";

    public enum ButtonMode { Connect = 0, SignOut = 1, Waiting = 2 }

    public ButtonMode currentMode { get; private set; }

    public void SetMode(ButtonMode mode)
    {
        if (Button.Label == null)
            return;
        currentMode = mode;
        Show(mode == ButtonMode.SignOut ? SIGN_OUT_TEXT : SIGN_IN_TEXT, isWaiting: mode == ButtonMode.Waiting);
    }
}
