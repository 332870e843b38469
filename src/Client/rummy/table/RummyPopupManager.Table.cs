using common;
using rummy.views;

namespace rummy;

public sealed partial class RummyPopupManager
{
    /// <returns>Null if the overlay is not shown.</returns>
    public OverlayEndRound? ShowGinEndRound(bool client_win, int clientDeadwood, int opDeadwood, bool isGin, bool isUndercut, bool releaseQueue) =>
        NotBuilt.YetReturns<OverlayEndRound?>(null);
}
