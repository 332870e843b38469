using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>The layer of the hair, whose back lies behind the bust and whose front falls over the accessory.</summary>
public sealed class MAvatarHairView : MAvatarLayer
{
    public const int BACK_SORT = 33;
    public const int FRONT_SORT = 39;

    /// <summary>Where the back of the hair is drawn. Without it the back gets a drawing order of its own, and so leaves every mask.</summary>
    public Node? m_staticBackHair;

    /// <summary>Where the front is drawn. With a holder for the back alone, the front stays in this layer.</summary>
    public Node? m_staticFrontHair;

    public void SetData(MavatarItem? avatarItem, GenderType gender, bool onlyDestroy)
    {
        Clear();
        if (!onlyDestroy)
            Load(avatarItem?.ID, ItemType.Hair, gender, SetHairObjects);
    }

    private void SetHairObjects(Node hair)
    {
        var picture = hair.Get<ItemView>()?.WornPicture;
        Place(picture?.FindPath("BackHairHolder"), m_staticBackHair, BACK_SORT);
        Place(picture?.FindPath("FrontHairHolder"), m_staticFrontHair, FRONT_SORT);
    }

    private void Place(Node? part, Node? holder, int order)
    {
        if (part == null)
            return;
        if (m_staticBackHair == null)
            part.GetOrAdd<Canvas>().Order = order;
        else if (holder != null)
            MoveTo(holder, part);
    }
}
