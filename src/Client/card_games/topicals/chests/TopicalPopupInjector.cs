/*
 * Fits a bundle's popup with the game's own chest, reel and bar and wires its info and close
 * buttons. The constructor does all this, so the popup has its references before
 * SetSpritesForInfoPage can be called. A missing part throws, and TopicalsController.Assemble
 * catches that and destroys the popup.
 */
using cardGames.views;
using cardGames.views.popups;
using common;
using Engine;

namespace cardGames;

/// <summary>Puts chest, reel and bar into the places that the bundle's popup has for them. All its parts are known by name alone.</summary>
public sealed class TopicalPopupInjector
{
    private readonly TopicalPopup m_topicalPopup;

    public TopicalPopupInjector(TopicalPopup popup)
    {
        m_topicalPopup = popup;
        Inject();
    }

    public void SetSpritesForInfoPage(string?[] sprites) => m_topicalPopup.SetInfoPageDynamicPageSprites(sprites);

    private void Inject()
    {
        var controller = TopicalsController.Instance;
        // The node TimerText must exist but may lack a Text; SetTimer then starts no countdown.
        m_topicalPopup.SetReferences(
            Place<TopicalActiveChestView>(controller.PopupActiveChest, "ActiveChestPlaceholder"),
            Place<TopicalChestWheelView>(controller.PopupWheel, "SlotMachinePlaceholder"),
            Place<TopicalLoungeProgressBar>(controller.PopupProgressBar, "ProgressBarPlaceholder"),
            Find("TimerText").Get<Text>());
        Wire("InfoBtn", m_topicalPopup.BUTTON_InfoClicked);
        Wire("closeBtn", m_topicalPopup.BUTTON_TopicalCloseClicked);
    }

    private T Place<T>(Template template, string placeholder) where T : Component
    {
        var place = Find(placeholder);
        // Has to come before the view is opened, since that becomes a child of the same place.
        place.DestroyChildren();
        var view = template.Open<T>(place);
        view.Node.Position = default;
        return view;
    }

    private void Wire(string name, Action action)
    {
        var button = Find(name).GetOrAdd<Button>();
        // Listeners go first, so that a click runs this action alone.
        button.RemoveListeners();
        button.Clicked += action;
    }

    private Node Find(string name) => m_topicalPopup.Node.FindDeepChild(name)
        ?? throw new InvalidDataException($"The popup {m_topicalPopup.Node.Name} of a timed event has no part '{name}'.");
}
