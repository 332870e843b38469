using Engine;
using SkiaSharp;

namespace common.facebook.views;

public sealed class FacebookButton : SignInButton
{
    public const string SIGN_IN_TEXT = "Facebook";

    public enum ButtonMode { Connect = 0, SignOut = 1, Waiting = 2 }

    private (string? Art, string? PressedArt, SKColorF Ink) signInLook;

    public Node? giftImage;

    /// <summary>The look while it signs out, so that a screen's main button need not be bright for that. Null keeps the look.</summary>
    [Names(ContentKind.Picture)]
    public string? signOutArt;

    [Names(ContentKind.Picture)]
    public string? signOutPressedArt;
    public SKColorF signOutInk;

    /// <param name="showGift">Promises a reward for connecting.</param>
    public void SetMode(ButtonMode buttonText, bool showGift = false)
    {
        Show(buttonText == ButtonMode.SignOut ? SIGN_OUT_TEXT : SIGN_IN_TEXT, isWaiting: buttonText == ButtonMode.Waiting);
        giftImage?.Active = showGift && buttonText == ButtonMode.Connect;
        if (signOutArt != null)
            Wear(buttonText == ButtonMode.SignOut ? (signOutArt, signOutPressedArt, signOutInk) : signInLook);
    }

    protected override void OnCreated() => signInLook = (Button.Face!.Art, Button.PressedArt, Button.Label!.Color);

    private void Wear((string? Art, string? PressedArt, SKColorF Ink) look)
    {
        Button.Face!.Art = look.Art;
        Button.PressedArt = look.PressedArt;
        Button.Label!.Color = look.Ink;
    }
}
