using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>The layer of the face. A face template has two children: the usual face, and one for fat heads.</summary>
public sealed class MAvatarStaticFaceView : MAvatarLayer
{
    private Picture? face;
    private string? calmArt;
    private string? expression;

    public void SetData(MAvatarModel avatarModel, GenderType gender, bool onlyDestroy)
    {
        Clear();
        face = null;
        var isFat = avatarModel.HeadShape == HeadShapeType.Fat;
        if (!onlyDestroy)
            Load(avatarModel.Face?.ID, ItemType.Face, gender, instance => ChooseFace(instance, isFat));
    }

    /// <summary>Shows the face's picture for a mood, such as "angry". A face that has none stays calm, as it does with null.</summary>
    public void ShowExpression(string? mood)
    {
        expression = mood;
        var art = $"{calmArt}-{mood}";
        if (face.IsAlive())
            face.Art = mood != null && Host.Pictures.Has(art) ? art : calmArt;
    }

    private void ChooseFace(Node instance, bool isFat)
    {
        var faces = instance.Children.Take(2).ToArray();
        var shown = isFat && faces is [_, { Visual: Picture { Art: not null } } fat] ? fat : faces.FirstOrDefault();
        foreach (var child in faces)
            child.Active = child == shown;
        face = shown?.Visual as Picture;
        calmArt = face?.Art;
        ShowExpression(expression);
    }
}
