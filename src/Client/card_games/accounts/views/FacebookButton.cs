using Engine;

namespace common.facebook.views;

public sealed class FacebookButton : SignInButton
{
    public const string SIGN_IN_TEXT = "Facebook";

    public enum ButtonMode { Connect = 0, SignOut = 1, Waiting = 2 }

    public Node? giftImage;

    /// <param name="showGift">Promises a reward for connecting.</param>
    public void SetMode(ButtonMode buttonText, bool showGift = false)
    {
        Show(buttonText == ButtonMode.SignOut ? SIGN_OUT_TEXT : SIGN_IN_TEXT, isWaiting: buttonText == ButtonMode.Waiting);
        giftImage?.Active = showGift && buttonText == ButtonMode.Connect;
    }
}
