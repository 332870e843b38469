using Engine;

namespace common.utils;

public static class BackKeyExtensions
{
    /// <summary>From now on the back key closes with this action what the owner has open, unless a popup lies over it.</summary>
    public static void CloseWithBackKey(this Component owner, Func<bool> isOpen, Action close) => owner.Host.Input.HandleBack(owner, () =>
    {
        if (!isOpen() || (Singles.Find<PopupManager>()?.GetOpenPopup is { } popup && !owner.Node.IsWithin(popup.Node)))
            return false;
        close();
        return true;
    });
}
