using cardGames.views.popups;
using Engine;
using static cardGames.ACCategorySection;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>The avatar creator's shelf, which shows the panel of one category at a time.</summary>
[Element]
public sealed class ACContent : Component
{
    public ScrollView m_shelf = null!;
    public ACFeaturedContent m_featuredPanel = null!;
    public ACBodyContent m_bodyPanel = null!;
    public ACCategoryContent m_categoryPanel = null!;

    private AvatarCreationPopup? m_avatarCreation;

    public ItemType CurrentCategory { get; private set; } = ItemType.None;

    public void SetData(AvatarCreationPopup avatarCreation, ItemType selectedItem)
    {
        m_avatarCreation = avatarCreation;
        SelectCategoryToShow(selectedItem);
    }

    public void SelectCategoryToShow(ItemType selectedItem)
    {
        if (selectedItem == CurrentCategory)
            return;
        m_avatarCreation?.HandleWatchedCategory(CurrentCategory);
        CurrentCategory = selectedItem;
        m_featuredPanel.Node.Active = selectedItem == ItemType.Featured;
        m_bodyPanel.Node.Active = selectedItem == ItemType.Body;
        m_categoryPanel.Node.Active = selectedItem is >= ItemType.Face and <= ItemType.Costume;
        if (m_featuredPanel.Node.Active)
            m_featuredPanel.SetData();
        else if (m_bodyPanel.Node.Active)
            m_bodyPanel.SetData();
        else if (m_categoryPanel.Node.Active)
            m_categoryPanel.SetData(selectedItem);
        m_shelf.Stop();
        m_shelf.Position = default;
    }
}

[Element]
public sealed class ACBodyContent : Component
{
    public ACCategorySection m_genderSection = null!;
    public ACCategorySection m_skinToneSection = null!;
    public ACCategorySection m_shapeSection = null!;

    public void SetData()
    {
        m_genderSection.SetData(SectionType.GenderSection, ItemType.Body);
        m_skinToneSection.SetData(SectionType.SkinToneSection, ItemType.Body);
        m_shapeSection.SetData(SectionType.ShapeSection, ItemType.Body);
    }
}

/// <summary>The items of one type: those that the player can wear, and those of higher levels.</summary>
[Element]
public sealed class ACCategoryContent : Component
{
    public ACCategorySection m_categorySectionOwned = null!;
    public ACCategorySection m_categorySectionLocked = null!;
    public Node emptyCategoryText = null!;

    public void SetData(ItemType item)
    {
        emptyCategoryText.Active = m_categorySectionLocked.Node.Active = false;
        // One after the other: each row of the first section would push the second one down before the player's eyes.
        m_categorySectionOwned.OnDoneLoading = _ => m_categorySectionLocked.SetData(SectionType.ManikinLockedSection, item);
        m_categorySectionLocked.OnDoneLoading = showsItems => emptyCategoryText.Active = !showsItems && !m_categorySectionOwned.ItemsShowing;
        m_categorySectionOwned.SetData(SectionType.ManikinOwnedSection, item);
    }
}

/// <summary>The featured items of all types. The banner above them shows and hides itself.</summary>
[Element]
public sealed class ACFeaturedContent : Component
{
    public ACCategorySection m_categorySection = null!;
    public Node emptyCategoryText = null!;

    public void SetData()
    {
        emptyCategoryText.Active = false;
        m_categorySection.OnDoneLoading = showsItems => emptyCategoryText.Active = !showsItems;
        m_categorySection.SetFeaturedData();
    }
}
