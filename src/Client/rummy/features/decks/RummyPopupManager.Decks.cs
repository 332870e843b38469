using common;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public override void ShowInitialCardDecksPopup(AddMode addMode) => NotBuilt.Yet();
}
