using common;

namespace rummy.views;

/// <summary>Shown while the server looks for an opponent.</summary>
public class SearchingForPlayerPopup : PopupBase
{
    public void DisableCancelButtonAndListenToSocket() => NotBuilt.Yet();
}
