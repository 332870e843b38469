/*
 * Declares the popups of a timed event, both built on PopupBase.
 */
using common;

namespace cardGames.views.popups;

public class TopicalPopup : PopupBase;

public class TopicalInfoPopup : PopupBase
{
    public void SetDynamicContent(string firstPageDynamicImage, string secondPageDynamicImage) => NotBuilt.Yet();
}
