using common;
using common.facebook;
using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>Draws a player as layers of items, as a picture from the social network, or as both. It follows the changes of its model.</summary>
[Element]
public partial class MAvatarView : Component
{
    /// <summary>The value of the load counter while no layer is waiting.</summary>
    private const int AllLoaded = 5;
    private const int SocialPictureSize = 200;

    /// <summary>The drawing order of the lowest layer, the trophy, before any offset.</summary>
    private const int LowestOrder = 30;
    private const double OffsetDelay = .1;

    public MAvatarItemView m_trophyView = null!;
    public MAvatarItemView m_outfitView = null!;
    public MAvatarItemView m_accessoryView = null!;
    public MAvatarHairView m_hairView = null!;
    public MAvatarStaticFaceView m_staticFaceView = null!;
    public MAvatarBodyItemView m_bodyItemView = null!;
    public MAvatarCostumeView m_costumeView = null!;
    public MAvatarFaceView? m_dynamicFaceView;
    public Template? m_dynamicFacePrefab;
    public Node m_faceParent = null!;
    public Node m_facebookDisplayLarge = null!;
    public Picture m_facebookImageLarge = null!;
    public Node m_facebookDisplaySmall = null!;
    public Picture m_facebookImageSmall = null!;
    public Node loadingIndication = null!;
    public Group avatarBody = null!;

    /// <summary>The view shows an item in a cell: it has no trophy, and a costume hides no layer.</summary>
    public bool m_isItem;

    /// <summary>The view is the large one of the avatar creator.</summary>
    public bool m_avatarCreateionPreview;

    private int loadedAvatarItems = AllLoaded;
    private int latestRedraw;

    // A view that was never shown gets no OnDestroyed, and may have a model all the same.
    public MAvatarView() => AtEnd(() => MAvatarModel?.OnModelChanged -= UpdateViewFromModel);

    public MAvatarModel? MAvatarModel { get; private set; }

    /// <summary>Lifts the creator's preview, and an avatar whose bubbles go south, in the drawing order. With 0 it keeps its place in the tree.</summary>
    public int BaseSortingOrder { get; set; }

    /// <summary>True while a layer waits for its item.</summary>
    public bool IsLoading => loadedAvatarItems != AllLoaded;

    /// <summary>Draws the model, and again after each of its changes. Null changes nothing.</summary>
    public void SetAvatarModel(MAvatarModel? model, bool fullChange = false)
    {
        if (model == null || !this.IsAlive())
            return;
        MAvatarModel?.OnModelChanged -= UpdateViewFromModel;
        MAvatarModel = model;
        try
        {
            UpdateViewFromModel(model, fullChange);
        }
        catch (Exception e)
        {
            MavatarItem?[] items = [model.Body, model.Face, model.Hair, model.Outfit, model.Trophy, model.Accessory, model.Costume];
            LoggerController.Error($"Cannot update avatar view with model:\n{string.Concat(items.Select(item => $"{item}\n"))}{e}");
            LoggerController.Instance.SendLogDataToServer("ShowLobbyFailed", "Update avatar model failed", true);
        }
        model.OnModelChanged += UpdateViewFromModel;
    }

    public virtual void UpdateViewFromModel(MAvatarModel model, bool fullChange)
    {
        if (!this.IsAlive())
            return;
        latestRedraw++;
        ShowSocialPicture(model);
        var isPictureOnly = model.Mode == MAvatarMode.Facebook;
        if (!m_isItem)
            m_trophyView.SetData(model.Trophy, model.Gender, onlyDestroy: false);
        DrawPerson(model, hasCostume: model.Costume is { ID: not "" }, isPictureOnly);
        // Last, because a costume that is missing draws the person again, perhaps within this call.
        m_costumeView.SetData(model.Costume, isPictureOnly, model.Gender, onMissing: () => DrawPerson(model, hasCostume: false, isPictureOnly));
        ApplyBaseSortingOrder();
    }

    /// <summary>Layers call with -1 when they ask for an item, and with +1 when they have their answer. The avatar is hidden in between.</summary>
    public void AvatarLoadedAssetsCounter(int delta)
    {
        loadedAvatarItems += delta;
        avatarBody.Opacity = IsLoading ? 0 : 1;
        loadingIndication.Active = IsLoading;
    }

    public void ShowHideFBSmallWindow(bool show) => m_facebookDisplaySmall.Active = show;

    /// <summary>Draws the avatar above everything with a lower order. It leaves the masks around it then.</summary>
    public void OffsetSortingLayersToMinimum(int minimumLayer) => SetOrder(minimumLayer);

    /// <summary>Draws the avatar below everything with a higher order. It leaves the masks around it then.</summary>
    public void OffsetSortingLayersToMaximum(int maximumLayer) => SetOrder(maximumLayer);

    public Node? CreateDynamicFaceObject() => m_dynamicFacePrefab?.Open(m_faceParent);

    protected override void OnEnabled()
    {
        // Hiding an avatar cancels its mood, and with it the call that lets it react again.
        m_isIdleStateActive = true;
        Singles.Find<MAvatarController>()?.ReportAvatarShown();
    }

    protected override void OnDisabled()
    {
        m_dynamicFaceView?.Node.Destroy();
        m_dynamicFaceView = null;
    }

    private void DrawPerson(MAvatarModel model, bool hasCostume, bool isPictureOnly)
    {
        if (!m_isItem)
        {
            foreach (var layer in new MAvatarLayer[] { m_staticFaceView, m_hairView, m_accessoryView, m_outfitView })
                layer.Node.Active = !hasCostume;
            m_costumeView.Node.Active = hasCostume;
        }
        m_staticFaceView.SetData(model, model.Gender, isPictureOnly);
        m_hairView.SetData(model.Hair, model.Gender, hasCostume || isPictureOnly);
        m_accessoryView.SetData(model.Accessory, model.Gender, isPictureOnly);
        m_outfitView.SetData(model.Outfit, model.Gender, isPictureOnly);
        m_bodyItemView.SetData(model, hasCostume || isPictureOnly);
    }

    private void ShowSocialPicture(MAvatarModel model)
    {
        m_facebookDisplayLarge.Active = model.Mode == MAvatarMode.Facebook;
        m_facebookDisplaySmall.Active = model.Mode == MAvatarMode.FacebookAndAvatar;
        if (!m_facebookDisplayLarge.Active && !m_facebookDisplaySmall.Active)
            return;
        var frame = m_facebookDisplayLarge.Active ? m_facebookImageLarge : m_facebookImageSmall;
        var redraw = latestRedraw;
        SocialPicture.Default.ShowIn(frame);
        if (string.IsNullOrEmpty(model.FB_ID))
            return;
        FacebookController.Instance.GetUserPicture(model.FB_ID, SocialPictureSize, SocialPictureSize, useCache: true, picture =>
        {
            if (this.IsAlive() && redraw == latestRedraw)
                picture.ShowIn(frame);
        });
    }

    private void ApplyBaseSortingOrder()
    {
        if (BaseSortingOrder == 0)
            return;
        var redraw = latestRedraw;
        if (m_avatarCreateionPreview)
            SetOrder(LowestOrder + BaseSortingOrder);
        else if (m_messageDirection == MessageDirection.South)
            Delay(OffsetDelay, ApplyIfCurrent, Clock.Real);

        void ApplyIfCurrent()
        {
            if (redraw == latestRedraw)
                SetOrder(LowestOrder + BaseSortingOrder);
        }
    }

    /// <summary>One canvas carries all layers, so nothing can come between them.</summary>
    private void SetOrder(int order) => Node.GetOrAdd<Canvas>().Order = order;
}
