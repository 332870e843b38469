using Engine;

namespace common;

/// <summary>Tells that the servers are being worked on. Nothing closes it.</summary>
public sealed class MaintenancePopup : PopupBase
{
    public Text gameText = null!;

    public override int Depth => Depths.Notice;

    protected override void OnStarted()
    {
        base.OnStarted();
        var game = MultiAppManager.GetApp() is var app and not MultiAppManager.App.None ? app.ToString() : "the game";
        gameText.Content = $"We're working hard to bring {game} back real soon!";
    }

    /// <summary>It has a screen of its own behind it.</summary>
    public override float GetBGDarkness() => 0;
}
