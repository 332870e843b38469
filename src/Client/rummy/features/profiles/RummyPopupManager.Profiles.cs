using common;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public void ShowPlayerProfile(AddMode addMode, bool editable) => NotBuilt.Yet();
}
