/*
 * Init hands straight over to NotBuilt.Yet and does nothing else.
 */
using common;

namespace cardGames.views.popups;

public class VariantRoomPopup : PopupBase
{
    public void Init() => NotBuilt.Yet();
}
