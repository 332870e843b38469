/*
 * Opens the contests popup through the current ContestsController.
 */
using cardGames;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public void ShowContestsPopup() => ContestsController.Instance.ShowContestsPopup();
}
