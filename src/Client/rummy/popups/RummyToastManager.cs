using common;
using Engine;

namespace rummy;

/// <summary>The toasts of this game.</summary>
public sealed class RummyToastManager : ToastManager
{
    public static new RummyToastManager Instance => Singles.Get<RummyToastManager>();
}
