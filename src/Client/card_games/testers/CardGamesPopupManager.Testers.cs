using cardGames.views.popups;
using common;
using platform;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    /// <summary>Appears only on an empty stack.</summary>
    public void ShowCheatPopup() => Show<PopupBase>(addMode: null, template: "CheatMenuPopup");

    /// <inheritdoc cref="ShowCheatPopup"/>
    public void ShowCheatPopup_ModeC() => Show<PopupBase>(addMode: null, template: "CheatMenuPopup_ModeC");

    /// <summary>Only for testers: players must not find it.</summary>
    public void ShowQA_AdminPanel()
    {
        if (Platform.Current.IsTester)
            Show<QAAdminPanelPopup>(AddMode.ShowAndRemove);
    }

    /// <param name="callback">Gets the account id that the tester enters, or an empty text if the tester chooses failure.</param>
    public void ShowFakeGoogleConnect(Action<string> callback) => Show<FakeGoogleConnectPopup>(AddMode.ShowAndRemove, fill: popup => popup.Callback = callback);
}
