using Engine;

namespace rummy.utils;

/// <summary>Logs when a browser throttles the game's hidden tab to one frame a second. No desktop host raises its events.</summary>
public sealed class WebBackgroundController : Component
{
    public Action? AppGoneToOneFPS { get; set; }

    public Action? AppGoneToNormalFPS { get; set; }

    protected override void OnStarted()
    {
        AppGoneToOneFPS += () => Host.Log.Info("gone 1 fps yo");
        AppGoneToNormalFPS += () => Host.Log.Info("back to normal yo");
    }
}
