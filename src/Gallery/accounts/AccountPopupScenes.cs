/*
 * Shows two account popups in the gallery: the one that deletes an account, which is walked
 * through by steps, and the one that offers to reconnect to a sign-in provider, with and without
 * stored avatar data.
 */
using System.Text.Json.Nodes;
using cardGames;
using cardGames.views.popups;
using common;
using LocalServer;
using rummy;

namespace Gallery.accounts;

public sealed class DeleteAccountPopupScene : GalleryScene
{
    /// <summary>Types the code that the popup shows.</summary>
    public static void TypeCode(DeleteAccountPopup popup, string suffix = "")
    {
        // The code is the last four characters of the shown text. A suffix makes the entry differ
        // from it, and the check is called directly with what was entered.
        popup.m_code_input_field.Text = string.Concat(popup.m_random_text.Content.TakeLast(4)) + suffix;
        popup.VerifyInputField(popup.m_code_input_field.Text);
    }

    public override string Player => "newcomer";

    public override void Build(Stage stage)
    {
        RummyPopupManager.Instance.ShowDeleteAccountPopup(AddMode.ShowAndRemove);
        // The cast needs the popup to be open as soon as it is asked for. The later steps share
        // this one instance.
        var popup = (DeleteAccountPopup)PopupManager.Instance.GetOpenPopup!;
        stage.Step("Go on", () => stage.Host.PressButton("Delete"));
        stage.Step("Type the code", () => TypeCode(popup));
        stage.Step("Delete", () => stage.Host.PressButton("Delete"));
        stage.Step("Repent", () => PopupManager.Instance.HidePopup(popup));
    }
}

public sealed class PlaftormsReconnectPopupScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
    }

    public override void Build(Stage stage)
    {
        // Only Google's entry is written, and before the popup opens; this scene writes none for
        // Facebook.
        var stored = new JsonObject { ["avr"] = MAvatarController.SerializeAvatarData(SampleAvatars.Mirela) };
        stage.Host.Preferences.SetText("GoogleUserData", stored.ToJsonString());
        RummyPopupManager.Instance.ShowReconnectToPlatformPopUP(SignInProviders.Google);
        stage.Step("Nothing is stored", () => RummyPopupManager.Instance.ShowReconnectToPlatformPopUP(SignInProviders.Facebook));
    }
}
