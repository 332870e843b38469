using common;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public override void ShowCensorshipPopup(AddMode add_mode, PopupClosedDelegate? close_delegate) =>
        Show<PopupBase>(add_mode, close_delegate, template: "CensorshipPopup", unloadAssets: true);

    public void ShowAvatarSelectionPopup() => ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);
}
