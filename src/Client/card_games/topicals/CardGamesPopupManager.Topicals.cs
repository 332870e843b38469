using cardGames.views.popups;
using common;
using Engine;
using rummy.views.popups;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    /// <summary>The template of the timed event's popup.</summary>
    public string m_topicalPopup = nameof(RummyTopicalsPopupV2);

    /// <param name="popup">One that the caller has opened from the event's bundle; null for the game's own.</param>
    public void ShowTopicalPopup(AddMode add_mode, Node? popup)
    {
        if (popup != null)
            AddPopup(popup, add_mode, unloadAssetsOnClose: true);
        else
            Show<PopupBase>(add_mode, template: m_topicalPopup, unloadAssets: true);
    }

    /// <summary>For an event whose time runs out while its popup is open.</summary>
    public void ShowTopicalEndedPopup() => ShowGenericPopup(AddMode.ShowAndRemove, "WHOOPS!", "This event has ended...\nDon't worry, more Chests are coming soon",
        subTitleText: null, regularButtonText: null, regularAction: null, ctaBtnText: "OK", ctaAction: null, quitBtnText: null, quitAction: null);

    /// <param name="page1Sprite">The name of a picture. Unless both are given, the pages keep their own content.</param>
    public void ShowTopicalInfoPopup(AddMode add_mode, PopupClosedDelegate? close_delegate, string? page1Sprite, string? page2Sprite) =>
        Show<TopicalInfoPopup>(add_mode, close_delegate, popup =>
        {
            if (page1Sprite != null && page2Sprite != null)
                popup.SetDynamicContent(page1Sprite, page2Sprite);
        });
}
