using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>The head and the bust, in the model's shape and skin colour.</summary>
[Element]
public sealed class MAvatarBodyItemView : Component
{
    public Picture m_skullRight = null!;
    public Picture m_skullLeft = null!;
    public Picture m_baseRight = null!;
    public Picture m_baseLeft = null!;

    public void SetData(MAvatarModel model, bool onlyDestroy)
    {
        foreach (var picture in new[] { m_skullRight, m_skullLeft, m_baseRight, m_baseLeft })
            picture.Node.Active = !onlyDestroy;
        if (onlyDestroy)
            return;
        // The numbers come from other players' data and can be anything; a person without a head would look worse than a wrong one.
        var gender = model.Gender == GenderType.Male ? GenderType.Male : GenderType.Female;
        var shape = Enum.IsDefined(model.HeadShape) ? model.HeadShape : HeadShapeType.Medium;
        var skin = Enum.IsDefined(model.SkinColor) ? model.SkinColor : SkinColorType.Light;
        var avatars = MAvatarController.Instance;
        m_skullRight.Art = m_skullLeft.Art = avatars.GetStaticSprite(head: true, $"{gender}_{shape}_{skin}");
        m_baseRight.Art = m_baseLeft.Art = avatars.GetStaticSprite(head: false, $"{gender}_{skin}");
    }
}
