/*
 * Shows the tabs of the avatar creator, each with a badge that counts the unseen new items of its
 * category. A click goes from the tab to the popup given in SetData, while the controller's
 * OnCategoryItemSelected event clears the mark of each living tab. Mark sets the marks from
 * outside and tells the popup nothing.
 */
using cardGames.views.popups;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>The tabs of the avatar creator.</summary>
[Element]
public sealed class ACCategory : Component
{
    private IEnumerable<ACCategoryItem> Tabs => Node.AllBelow<ACCategoryItem>();

    /// <summary>Also counts each tab's new items again.</summary>
    public void SetData(AvatarCreationPopup avatarCreation)
    {
        foreach (var tab in Tabs)
            tab.SetData(avatarCreation, MAvatarController.Instance.GetNewAvatarItemIdsForCategory(tab.Category).Count);
    }

    public void Mark(ItemType category)
    {
        foreach (var tab in Tabs)
            tab.ShowSelected(tab.Category == category);
    }
}

/// <summary>One tab, with the number of its new items.</summary>
[Element]
public sealed class ACCategoryItem : Component
{
    public Badge m_notification = null!;
    public Node m_selected = null!;
    public Text m_title = null!;
    public float unselectedAlpha = .75f;

    private AvatarCreationPopup? m_avatarCreator;

    public ItemType Category { get; set; }

    public void SetData(AvatarCreationPopup avatarCreator, int notifications)
    {
        m_avatarCreator = avatarCreator;
        m_notification.Count = notifications;
        m_notification.Node.Active = notifications > 0;
    }

    public void ResetCategoryItem() => ShowSelected(false);

    public void ShowSelected(bool isSelected)
    {
        m_selected.Active = isSelected;
        m_title.Opacity = isSelected ? 1 : unselectedAlpha;
    }

    public void Button_SelectItem()
    {
        // Until SetData has handed over the popup, a click does nothing.
        if (m_avatarCreator == null)
            return;
        m_avatarCreator.Button_Select_Category(Category);
        // Marked last, because this tab listens to OnCategoryItemSelected too and would lose its
        // mark again if the call above raises it.
        ShowSelected(true);
    }

    protected override void OnCreated()
    {
        var avatars = MAvatarController.Instance;
        avatars.OnCategoryItemSelected += ResetCategoryItem;
        // Without this the controller's event would hold on to the destroyed tab and go on calling
        // it.
        AtEnd(() => avatars.OnCategoryItemSelected -= ResetCategoryItem);
    }
}
