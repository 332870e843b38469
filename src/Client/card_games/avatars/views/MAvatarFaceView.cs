using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>Keeps the pictures of a model's face for a screen that animates them. It draws nothing itself.</summary>
public sealed class MAvatarFaceView : MAvatarLayer
{
    private MAvatarModel? waitingModel;

    public string? NormalFace { get; private set; }
    public string? FatFace { get; private set; }
    public GenderType Gender { get; private set; }
    public HeadShapeType HeadShape { get; private set; }

    /// <summary>While the face is hidden, the loading waits until its avatar is shown.</summary>
    public void SetData(MAvatarModel mavatarModel, GenderType gender)
    {
        Gender = gender;
        HeadShape = mavatarModel.HeadShape;
        waitingModel = Node.IsActive ? null : mavatarModel;
        Clear();
        if (Node.IsActive)
            Load(mavatarModel.Face?.ID, ItemType.Face, gender, KeepPictures);
    }

    /// <summary>A hook for clips. Moods are drawn by <see cref="MAvatarStaticFaceView"/>.</summary>
    public void PlayAnimation(string expression) { }

    protected override void OnCreated()
    {
        var avatars = MAvatarController.Instance;
        avatars.OnAvatarShownInHierarchy += LoadIfWaiting;
        AtEnd(() => avatars.OnAvatarShownInHierarchy -= LoadIfWaiting);
    }

    private void LoadIfWaiting()
    {
        if (waitingModel != null)
            SetData(waitingModel, Gender);
    }

    private void KeepPictures(Node face)
    {
        NormalFace = face.Find("MainImage")?.Get<Picture>()?.Art;
        FatFace = face.Find("SecondaryImage")?.Get<Picture>()?.Art ?? NormalFace;
        Clear();
    }
}
