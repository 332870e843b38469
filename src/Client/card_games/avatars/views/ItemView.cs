using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>The root of an avatar item's template. Levels, order and chances count as the catalogue has them, not as they stand here.</summary>
[Element]
public sealed class ItemView : Component
{
    public Node? shopImage;
    public Node? mainImage;
    public Node? mainImageMale;
    public Node? mainImageFemale;

    public string Id { get; set; } = "";
    public string InventoryID { get; set; } = "";
    public int MinLevel { get; set; } = 1;
    public int StoreOrder { get; set; }
    public bool Featured { get; set; }
    public bool Animated { get; set; }
    public float BotRandomPercentage { get; set; }

    /// <summary>The picture that an avatar wears.</summary>
    public Node WornPicture => new[] { mainImage, mainImageMale, mainImageFemale }.FirstOrDefault(picture => picture is { Active: true }) ?? Node;

    public void ShowPictureFor(GenderType gender, bool shopDisplay)
    {
        var shown = PictureFor(gender, shopDisplay);
        foreach (var picture in new[] { shopImage, mainImage, mainImageMale, mainImageFemale })
            picture?.Active = picture == shown;
    }

    private Node? PictureFor(GenderType gender, bool shopDisplay)
    {
        if (shopDisplay && shopImage != null)
            return shopImage;
        if (mainImageMale == null || mainImageFemale == null)
            return mainImage;
        return gender switch
        {
            GenderType.Male => mainImageMale,
            GenderType.Female => mainImageFemale,
            _ => mainImage,
        };
    }
}

/// <summary>Names the bundle to which a template belongs.</summary>
[Element]
public sealed class BundleView : Component
{
    public string BundleID { get; set; } = "";
}
