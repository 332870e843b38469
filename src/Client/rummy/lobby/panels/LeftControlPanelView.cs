/*
 * Switches a side menu between three panels and marks one button in the open panel and one among
 * the tabs. The Set...Panel methods go through ShowTab, which stores the open type, swaps the
 * panels and has the subclass mark the tab. Marking a button looks up the list by that stored
 * type, so the panel must be set before its button.
 */
using common;
using Engine;

namespace rummy.views;

/// <summary>Three panels of buttons, of which one is shown with one button marked.</summary>
[Element]
public abstract class LeftControlPanelView : Component
{
    public enum LeftPanelType { Body, Inventory, Store }

    /// <summary>
    /// Indexes count from 0, so this is the fifth button. With fewer in the list none is marked and
    /// an error is logged.
    /// </summary>
    private const int FirstBodyButton = 4;

    public Node m_bodyPanel = null!;
    public Node m_inventoryPanel = null!;
    public Node m_storePanel = null!;
    public List<Node> m_bodyPanelButtonsList = [];
    public List<Node> m_inventoryPanelButtonsList = [];
    public List<Node> m_storePanelButtonsList = [];
    public List<Node> m_tabButtonsList = [];

    [Names(ContentKind.Picture)]
    public string m_leftControlPanelButtonOnSprite = "";

    [Names(ContentKind.Picture)]
    public string m_leftControlPanelButtonOffSprite = "";

    public LeftPanelType CurrentOpenLeftPanelType { get; private set; }
    public int ActiveLeftControlPanelButtonIndex { get; private set; }

    /// <summary>While it is set, presses of the panels' buttons are ignored.</summary>
    public bool IsPanelsScrolling { get; set; }

    public void SetBodyPanel()
    {
        ShowTab(LeftPanelType.Body);
        InitLeftControlPanelButtons(FirstBodyButton);
    }

    public void SetInventoryPanel()
    {
        ShowTab(LeftPanelType.Inventory);
        InitLeftControlPanelButtons(0);
    }

    /// <summary>
    /// Marks no button and keeps the index of the panel before; InitLeftControlPanelButtons can
    /// mark one afterwards.
    /// </summary>
    public void SetStorePanel() => ShowTab(LeftPanelType.Store);

    /// <summary>
    /// Leaves the tab buttons as they are. All panels are hidden first, so at most one of them
    /// shows, and none for a type that PanelOf doesn't know.
    /// </summary>
    public void SetLeftPanelByType(LeftPanelType type)
    {
        CurrentOpenLeftPanelType = type;
        InitPanelsActiveStateFalse();
        PanelOf(type).Panel?.Active = true;
    }

    public void InitPanelsActiveStateFalse() => m_bodyPanel.Active = m_inventoryPanel.Active = m_storePanel.Active = false;

    public void InitLeftControlPanelButtons(int activeIndex)
    {
        ActiveLeftControlPanelButtonIndex = activeIndex;
        InitButtonsForPanel(activeIndex, PanelOf(CurrentOpenLeftPanelType).Buttons);
    }

    /// <summary>
    /// A press during scrolling is dropped, not kept for later.
    /// </summary>
    public void SetActiveButton(int activeIndex)
    {
        if (!IsPanelsScrolling)
            InitLeftControlPanelButtons(activeIndex);
    }

    /// <summary>
    /// Repaints the whole list, so the button marked before needs no separate reset. An index
    /// outside the list, such as -1, turns all of them off and logs an error.
    /// </summary>
    public void InitButtonsForPanel(int activeIndex, List<Node> buttons)
    {
        foreach (var (index, button) in buttons.Index())
            button.GetBelow<Picture>()?.Art = index == activeIndex ? m_leftControlPanelButtonOnSprite : m_leftControlPanelButtonOffSprite;
        if (buttons.ElementAtOrDefault(activeIndex) == null)
            LoggerController.Error("Missing LeftControlPanel Button / Link Inspector");
    }

    protected abstract void InitTabButtons(int activeTabButtonIndex);

    /// <summary>
    /// The enum's value serves as the tab's index: Body 0, Inventory 1, Store 2. The tab list must
    /// keep that order.
    /// </summary>
    private void ShowTab(LeftPanelType type)
    {
        SetLeftPanelByType(type);
        InitTabButtons((int)type);
    }

    private (Node? Panel, List<Node> Buttons) PanelOf(LeftPanelType type) => type switch
    {
        LeftPanelType.Body => (m_bodyPanel, m_bodyPanelButtonsList),
        LeftPanelType.Inventory => (m_inventoryPanel, m_inventoryPanelButtonsList),
        LeftPanelType.Store => (m_storePanel, m_storePanelButtonsList),
        _ => (null, []),
    };
}

/// <summary>Marks its active tab like the active button of a panel.</summary>
public sealed class RummyLeftControlPanelView : LeftControlPanelView
{
    protected override void OnStarted() => SetBodyPanel();

    protected override void InitTabButtons(int activeTabButtonIndex) => InitButtonsForPanel(activeTabButtonIndex, m_tabButtonsList);
}
