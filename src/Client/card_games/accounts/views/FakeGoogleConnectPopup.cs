using common;
using Engine;

namespace cardGames.views.popups;

/// <summary>Lets a tester type a Google id in the place of signing in. The back key doesn't close it: the caller waits for an answer.</summary>
public sealed class FakeGoogleConnectPopup : PopupBase
{
    private const string Placeholder = "GOOGLE ID STRING";

    public TextField googleIDStringText = null!;

    /// <summary>Gets the typed id, or an empty text for a failure.</summary>
    public Action<string>? Callback { get; set; }

    public void Connect()
    {
        if (googleIDStringText.Text is not ("" or Placeholder))
            Answer(googleIDStringText.Text);
    }

    public void Fail() => Answer("");

    private void Answer(string id)
    {
        var callback = Callback;
        Callback = null;
        Leave();
        callback?.Invoke(id);
    }
}
