using Engine;

namespace rummy.views;

/// <summary>Keeps the menu, the players' profiles and the rules shut while a meld, a hunt or a going out is shown.</summary>
[Element]
public sealed class Rummy51SpecialLinker : Component
{
    public GameMenuView? gameMenuView;
    public PlayerView? player;
    public PlayerView? opponent;

    protected override void OnStarted()
    {
        if (Node.GetBelow<TableAnimationsViewRummy51>() is not { } table)
            return;
        Func<bool> isAllowed = table.IsNotInMeldingAnimation;
        gameMenuView?.ExternalAllowToQuit += isAllowed;
        player?.ExternalAllowToClick += isAllowed;
        opponent?.ExternalAllowToClick += isAllowed;
        var popups = RummyPopupManager.Instance;
        popups.ExternalAllowToClick += isAllowed;
        AtEnd(() => popups.ExternalAllowToClick -= isAllowed);
    }
}
