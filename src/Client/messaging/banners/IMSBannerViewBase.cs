using common.ims.model;
using Engine;

namespace common.ims.views;

/// <summary>
/// What both generations of banner view share: a view shows the zone at its location and index, and loads it again whenever the
/// messages change. The old content stays until the new one is there, and only the answer to the latest load is placed.
/// </summary>
[Element]
public abstract class IMSBannerViewBase : Component
{
    private MessageBundle? shownBundle;
    private MessageBundle? comingBundle;
    private int latestLoad;
    private int losses;
    private Engine.Timer? nextTry;

    /// <summary>Shown while the view has no content yet. Without one of its own the view makes the usual one.</summary>
    public Node? m_loader;

    /// <summary>A button of the host that runs the action in place of the content.</summary>
    public Button? LinkedButton { get; set; }

    public string? Location { get; set; }

    /// <summary>The colours of the table to which the banner belongs; null for the brand's own.</summary>
    public string? Colors { get; set; }

    /// <summary>The place in the location's list of banners.</summary>
    public int Index { get; set; }

    /// <summary>The pages of a rotating banner are refreshed by it, and don't listen for changes themselves.</summary>
    public bool IsRotatingBanner { get; set; }

    /// <summary>Only the first generation goes with its banner. The second empties itself and stays, for the location's next one.</summary>
    public bool DestroyOnTimerExpired { get; set; }

    /// <summary>Null while there is no banner.</summary>
    public IMSInteractionZone? Model { get; private set; }

    public MessageCountdown? timer_routine { get; private set; }

    /// <summary>The content's part "SFX", whose sound follows the player's volume.</summary>
    public Node? sounds_object { get; private set; }

    /// <summary>False while content that was lost is loaded again.</summary>
    protected bool IsFirstTry => losses == 0;

    /// <summary>Raised with the index when there is no zone to show, or no longer.</summary>
    public event Action<int>? OnNoBanner;

    /// <summary>Raised with the index when a zone has been bound and its load has begun.</summary>
    public event Action<int>? OnBannerDataArrived;

    public event Action<int>? OnTimerExpired;

    /// <summary>Binds the view to its zone and loads it. Hosts call this after they have set location and index.</summary>
    public virtual void UpdateModel()
    {
        var zone = IMSController.Instance.GetBannersIzoneListByLocation(Location ?? "")?.ElementAtOrDefault(Index);
        if (zone == null || HasEnded(zone))
        {
            if (Location != "")
                NoModelAction(Location);
            return;
        }
        Model = zone;
        losses = 0;
        LetParentReact(true);
        OnBound(zone);
        UpdateView();
        if (Model == zone)
            Host.Raise(OnBannerDataArrived, Index);
    }

    public virtual void UpdateView()
    {
        if (Model is not { } zone)
            return;
        DropLoad();
        m_loader?.Active = !ContentParts().Any();
        IMSController.Log("Loading graphics for banner with location: " + Location);
        if (!zone.IsAssetBundle)
        {
            LoadPicture(zone);
            return;
        }
        comingBundle = new(zone.Source);
        comingBundle.Load(OnAssetBundleLoaded);
    }

    public virtual void NoModelAction(string? location)
    {
        LoggerController.Write("No IMS banner location: " + location);
        DropLoad();
        LetParentReact(false);
        Host.Raise(OnNoBanner, Index);
        m_loader?.Active = false;
    }

    /// <param name="picture">The picture's name; null if it could not be loaded.</param>
    public abstract void OnGraphicLoaded(string? picture, RemoteTexture? texture, object? userData);

    public abstract void OnAssetBundleLoaded(Template? loadedObject, string? error);

    public void TimerExpireFunction() => LoggerController.Write("Timer Expired Function");

    /// <summary>Counts down to the zone's end in these parts of the content, and takes the banner away then.</summary>
    public void ManageTimer(Node? timerBackground, Node? timerText)
    {
        timer_routine?.Stop();
        timer_routine = null;
        if (Model?.ViewLimit is not { Expires: > 0 } limit)
            return;
        timerText?.Active = true;
        if (limit.IsVIsible)
            timerBackground?.Active = true;
        timer_routine = new(this, limit.Expires, timerText?.Get<Text>(), Expire);
    }

    public void RegisterSound(Node content)
    {
        sounds_object = content.Find("SFX");
        if (sounds_object?.Get<SoundSource>() is { } source)
            SoundsController.Instance.AddIMSBannerAudioSource(source);
    }

    internal static bool HasEnded(IMSInteractionZone zone) => zone.ViewLimit is { Expires: > 0 } && IMSController.IsIZoneExpired(zone);

    protected virtual void OnBound(IMSInteractionZone zone) { }

    protected virtual void Expire()
    {
        Host.Raise(OnTimerExpired, Index);
        // An offer that is on its way is not the one that has ended.
        if (Model == null || HasEnded(Model))
            NoModelAction(Location);
        ClearContent();
    }

    /// <summary>Listens for changes, and binds at once if there are messages already.</summary>
    protected void SetUp()
    {
        var messages = IMSController.Instance;
        if (!IsRotatingBanner)
        {
            messages.IMSEventDataChanged += UpdateModel;
            AtEnd(() => messages.IMSEventDataChanged -= UpdateModel);
        }
        if (m_loader == null)
        {
            m_loader = PopupManager.Instance.Loader.Open(Node);
            m_loader.Name = "Loader";
        }
        m_loader.Active = false;
        if (messages.HasEvents)
            UpdateModel();
    }

    protected void Unbind() => Model = null;

    /// <summary>Loads the same content again after a pause, which grows with each loss: the line may be back by then.</summary>
    protected void LoadAgainLater()
    {
        if (++losses < GrowingPause.MostForContent)
            nextTry = Delay(GrowingPause.After(losses), UpdateView, Clock.Real);
    }

    /// <summary>Takes the content away, with its countdown, its sound and its share of a bundle. The loading sign stays.</summary>
    protected virtual void ClearContent()
    {
        ReleaseContent();
        MessageClick.Silence(LinkedButton?.Node);
        foreach (var part in ContentParts().ToArray())
            part.DestroyNow();
    }

    /// <summary>Puts the template in place of the old content. Returns null, and the reason, if it has mistakes.</summary>
    protected Node? PlaceTemplate(Template template, out string? error)
    {
        ClearContent();
        shownBundle = comingBundle;
        comingBundle = null;
        return MessageBundle.TryOpen(Colors == null ? template : Host.Templates.Find(template.Name, Colors), Node, out error);
    }

    /// <summary>Puts the picture in place of the old content, at its own size.</summary>
    protected Picture PlacePicture(string art)
    {
        ClearContent();
        var picture = new Node(Node, "Image").Add<Picture>(image => image.Art = art);
        picture.SetNativeSize();
        return picture;
    }

    protected void WireLinkedButton(IMSInteractionZone zone) => MessageClick.OnClick(LinkedButton?.Node, () => IMSController.Instance.ExecuteAction(zone));

    protected static void ReportImpression(IMSInteractionZone zone)
    {
        if (IMSController.TracksBanners)
            IMSController.Instance.FireImpressionTracking(zone);
    }

    protected override void OnDestroyed()
    {
        DropLoad();
        ReleaseContent();
    }

    private IEnumerable<Node> ContentParts() => Node.Children.Where(child => child != m_loader);

    private void LetParentReact(bool reacts) => Node.Parent?.Get<Button>()?.Reacts = reacts;

    private void LoadPicture(IMSInteractionZone zone)
    {
        if (zone.Source == "")
        {
            OnGraphicLoaded(picture: null, texture: null, zone.Id);
            return;
        }
        var load = latestLoad;
        var assets = RemoteAssetManager.instance;
        assets.GetImage(assets.CdnBase, zone.Source, zone.Id, (picture, texture, userData) =>
        {
            if (load == latestLoad)
                OnGraphicLoaded(picture, texture, userData);
        });
    }

    private void DropLoad()
    {
        latestLoad++;
        nextTry?.Cancel();
        comingBundle?.Dispose();
        comingBundle = null;
    }

    private void ReleaseContent()
    {
        timer_routine?.Stop();
        timer_routine = null;
        if (sounds_object?.Get<SoundSource>() is { } source)
            Singles.Find<SoundsController>()?.RemoveIMSBannerAudioSource(source);
        sounds_object = null;
        shownBundle?.Dispose();
        shownBundle = null;
    }
}
