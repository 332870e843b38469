/*
 * Draws the cells with which the player changes the working copy of the avatar: items, gender,
 * skin tone, faces and head shapes. SetData or SetShapeData fills a cell, then Follow compares it
 * with the copy and sets its mark. A click only hands the choice to the controller; the marks move
 * when ACCategorySection passes the changed copy to Follow.
 */
using cardGames.models;
using common.models;
using Engine;
using rummy;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>A cell of the avatar creator: one choice with its marks.</summary>
[Element]
public abstract class ACItem : Component
{
    public Node m_animatedIcon = null!;
    public Text m_minLevel = null!;
    public Node m_minLevelContainer = null!;
    public Node m_notification = null!;
    public Node m_activeIndication = null!;
    public Node m_lockedGround = null!;

    /// <summary>Null in the cells for gender, skin and head shape.</summary>
    public MavatarItem? Item { get; private set; }

    protected static MAvatarController Avatars => MAvatarController.Instance;

    /// <summary>
    /// The level itself is enough: an item with MinLevel 5 is locked at level 4 and open at level
    /// 5. Without a user the level counts as 1.
    /// </summary>
    public static bool IsLocked(MavatarItem item) => item.MinLevel > (ModelManager.Instance.GetUser()?.GetLevel() ?? 1);

    public virtual void SetData(MavatarItem item)
    {
        Item = item;
        m_animatedIcon.Active = item.Animated;
        m_minLevel.Content = $"LVL {item.MinLevel}";
        var isLocked = IsLocked(item);
        m_minLevelContainer.Active = m_lockedGround.Active = isLocked;
        // Cells are reused for other items, so each mark and the sound are set for both cases. A
        // locked cell still sounds, though its click selects nothing.
        Node.Get<Button>()!.Sound = isLocked ? nameof(RummySoundsController.PlayFooterButtonLocked) : nameof(RummySoundsController.PlaySelectAvatar);
        m_notification.Active = Avatars.GetNewAvatarItemIdsForCategory(item.ItemType).Contains(item.ID);
    }

    /// <summary>Shows what the working copy has become.</summary>
    public virtual void Follow(MAvatarModel copy) => SetActiveIndication(Item != null && (copy[Item.ItemType]?.ID ?? "") == Item.ID);

    public void SetActiveIndication(bool show) => m_activeIndication.Active = show;

    public virtual void Button_Select_Item()
    {
        if (Item != null && !IsLocked(Item))
            Avatars.SelectItem(Item);
    }
}

public sealed class ACGenderItem : ACItem
{
    public bool m_isMale;

    /// <summary>
    /// A gender other than Male marks the cell that isn't male.
    /// </summary>
    public override void Follow(MAvatarModel copy) => SetActiveIndication(m_isMale == (copy.Gender == GenderType.Male));

    public override void Button_Select_Item() => Avatars.SelectGender(m_isMale);
}

public sealed class ACSkinToneItem : ACItem
{
    public Picture m_head = null!;
    public Picture m_bust = null!;

    public SkinColorType SkinColorType { get; set; }

    public override void Follow(MAvatarModel copy)
    {
        var gender = copy.Gender == GenderType.Male ? GenderType.Male : GenderType.Female;
        // The head is drawn in the Medium shape whatever shape the copy has, so the cells differ
        // only in skin: "Male_Medium_Light" is looked up as "avatar/head/male-medium-light".
        m_head.Art = Avatars.GetStaticSprite(head: true, $"{gender}_{HeadShapeType.Medium}_{SkinColorType}");
        m_bust.Art = Avatars.GetStaticSprite(head: false, $"{gender}_{SkinColorType}");
        SetActiveIndication(copy.SkinColor == SkinColorType);
    }

    public override void Button_Select_Item() => Avatars.SelectSkinTone(SkinColorType);
}

/// <summary>Shows a face or a head shape on the player's own avatar.</summary>
public sealed class ACFaceItem : ACItem
{
    public MAvatarView m_mavatarView = null!;

    /// <summary>
    /// Null in a face cell, which then acts by its Item; once set, the cell stands for a head shape
    /// and Item stays null.
    /// </summary>
    private HeadShapeType? shape;

    public MAvatarModel MavatarModel { get; } = new();

    public override void SetData(MavatarItem item)
    {
        base.SetData(item);
        Preview(Avatars.TempAvatarModel);
    }

    public void SetShapeData(HeadShapeType headShape)
    {
        shape = headShape;
        Follow(Avatars.TempAvatarModel);
    }

    public override void Follow(MAvatarModel copy)
    {
        if (shape == null)
        {
            base.Follow(copy);
            return;
        }
        // A shape cell wears the copy's face, so it is drawn anew at each change; a face cell
        // above only moves its mark.
        Preview(copy);
        SetActiveIndication(copy.HeadShape == shape);
    }

    public override void Button_Select_Item()
    {
        if (shape is { } chosen)
            Avatars.SelectItem(MavatarModel.Face ?? new(""), ACCategorySection.SectionType.ShapeSection, chosen);
        else
            base.Button_Select_Item();
    }

    /// <summary>
    /// Works on the cell's own model, so that trying on a face or shape leaves the working copy
    /// alone. The copying must come first, or it would overwrite the choices set below it.
    /// </summary>
    private void Preview(MAvatarModel copy)
    {
        Avatars.CopyMavatarModel(copy, MavatarModel);
        MavatarModel.Face = Item ?? copy.Face;
        MavatarModel.HeadShape = shape ?? copy.HeadShape;
        // Taken off so that the face stays in view.
        MavatarModel.Accessory = MavatarModel.Trophy = MavatarModel.Costume = new("");
        MavatarModel.Mode = MAvatarMode.Avatar;
        m_mavatarView.SetAvatarModel(MavatarModel);
        m_mavatarView.Node.Get<Animator>()!.Enabled = false;
    }
}
