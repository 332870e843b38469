/*
 * Shows either the field for a user id or the way out, depending on the mode LoginAsUserController
 * is in when the popup starts, and passes the click on to it.
 */
using common;
using Engine;

namespace cardGames.views.popups;

/// <summary>For support staff: asks whose game to look at, or offers the way back to one's own.</summary>
public sealed class LoginAsUserPopupView : PopupBase
{
    public TextField m_userID = null!;
    public Node LogInView = null!;
    public Node LogOutView = null!;

    protected override void OnStarted()
    {
        base.OnStarted();
        LogOutView.Active = LoginAsUserController.Instance.IsInLoginAsOtherUSerMode();
        LogInView.Active = !LogOutView.Active;
    }

    public void LogInClicked()
    {
        // Text such as "12a", an empty field or a number beyond the int range gets the message.
        if (int.TryParse(m_userID.Text, out var id))
            LoginAsUserController.Instance.LoginAsOtherUser(id);
        else
            PopupManager.Instance.ShowMessagePopup("Illegal UserID", AddMode.ShowAndKeep, button_text: "OK");
        // Closes without waiting for the server, whose refusal appears in a popup of its own.
        Leave();
    }

    public void LogOutClicked()
    {
        LoginAsUserController.Instance.LogoutFromOtherUserMode();
        Leave();
    }

    public override void CloseButtonClicked() => Leave();
}
