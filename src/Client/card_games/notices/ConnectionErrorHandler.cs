using Engine;

namespace common.comm;

/// <summary>Shows the message about a network error, one at a time. It lives on that message's popup, so it ends however the popup goes.</summary>
public sealed class ConnectionErrorHandler : Component
{
    public const string Message = "We have encountered a network error.\nWe’ll keep trying, but please check your internet connection as well.";

    /// <summary>
    /// Does nothing while the message is on the stack: <paramref name="closePopupDelegate"/> is dropped then. Where the main server's own requests
    /// have just brought the same words, the player reads them once, and closing them serves both.
    /// </summary>
    /// <param name="success">Is not used; it lets this operation stand where the result of a request is expected.</param>
    public static void ShowInternetConnectionErrorMessage(bool success, Action? closePopupDelegate)
    {
        if (Singles.Find<ConnectionErrorHandler>() != null)
            return;
        var popup = PopupManager.Instance.NextToRead as MessagePopup;
        if (popup?.Message != Message)
            popup = PopupManager.Instance.ShowMessagePopup(Message, AddMode.ShowAndKeep, ontop: Depths.Notice);
        popup.Node.Add<ConnectionErrorHandler>();
        var others = popup.Close_delegate;
        popup.Close_delegate = () =>
        {
            others?.Invoke();
            // A popup that is only covered comes back, and closes a second time.
            if (popup.IsDismissed)
                closePopupDelegate?.Invoke();
        };
    }

    protected override void OnCreated() => Singles.First(this);
}
