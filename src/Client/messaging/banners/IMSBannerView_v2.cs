using common.controllers;
using common.ims.model;
using Engine;

namespace common.ims.views;

/// <summary>Shows the banner that the server has placed at a location, and has an injector bring it to life.</summary>
public class IMSBannerView_v2 : IMSBannerViewBase
{
    private IMSBannerInjector? m_injector;

    /// <summary>A popup that this banner opens replaces the shown one; otherwise it covers it.</summary>
    public bool m_addModeRemove = true;

    /// <summary>Seconds of game time after a click in which injectors ignore others.</summary>
    public float m_clickProtectionDelay = 1.5f;

    public bool duringDelay { get; private set; }

    /// <summary>Raised with the index when the content has been placed.</summary>
    public event Action<int>? OnBannerLoaded;

    /// <summary>Raised with the injector once it has filled the banner.</summary>
    public event Action<IMSBannerInjector>? OnInjectionCompleted;

    public override void UpdateModel()
    {
        Location ??= "Error";
        base.UpdateModel();
    }

    public override void UpdateView()
    {
        if (Model is not { } zone)
            return;
        MessageBundle.StampStart(zone);
        base.UpdateView();
        // This injector is thrown away: it only gets the chance to prepare the view's surroundings.
        IMSInjectorFactory.Instance.CreateByTemplate(zone.TemplateId).Init(this);
    }

    public override void NoModelAction(string? location)
    {
        Unbind();
        base.NoModelAction(location);
        ClearContent();
    }

    public override void OnGraphicLoaded(string? picture, RemoteTexture? texture, object? userData)
    {
        if (Model is not { } zone)
            return;
        MessageBundle.StampFinish(zone);
        m_loader?.Active = false;
        ClearContent();
        if (picture == null && texture == null)
            Report("IMS_load_banner_image_failed", new() { ["izone_id"] = zone.Id });
        if (picture == null && LinkedButton == null)
            return;
        var image = LinkedButton == null ? PlacePicture(picture!) : null;
        WireLinkedButton(zone);
        m_injector = IMSInjectorFactory.Instance.CreateByLocation(zone.Location);
        m_injector.InjectGraphics(this, image, zone);
        Finish(zone);
    }

    public override void OnAssetBundleLoaded(Template? loadedObject, string? error)
    {
        if (Model is not { } zone)
            return;
        MessageBundle.StampFinish(zone);
        m_loader?.Active = false;
        if (loadedObject == null || PlaceTemplate(loadedObject, out error) is not { } content)
        {
            ClearContent();
            // The host's button is seen all the same, and must not be dead.
            WireLinkedButton(zone);
            if (IsFirstTry)
            {
                LoggerController.Instance.SendLogDataToServer("IMSPopup_load", $"Cannot load popup for banner {zone.Id}, error: {error}", LogLocal: true);
                Report("IMS_load_banner_failed", new() { ["izone_id"] = zone.Id, ["error"] = error ?? "" });
            }
            // A carousel passes by a page that has hidden itself, and would show an empty one.
            if (IsRotatingBanner)
                Node.Active = false;
            else if (loadedObject == null)
                LoadAgainLater();
            return;
        }
        WireLinkedButton(zone);
        m_injector = IMSInjectorFactory.Instance.CreateByTemplate(zone.TemplateId);
        m_injector.Inject(this, content, zone);
        Finish(zone);
    }

    /// <summary>Starts the click block. It ends in time also if the click hides the view.</summary>
    public void CancelDoubleClick()
    {
        duringDelay = true;
        Delay(m_clickProtectionDelay, () => duringDelay = false);
    }

    /// <summary>Takes the content away and leaves the loading sign.</summary>
    public void DeleteChildren() => ClearContent();

    /// <summary>Takes the content and the loading sign away.</summary>
    public void DestoryBannerChildren()
    {
        ClearContent();
        m_loader?.DestroyNow();
        m_loader = null;
    }

    protected override void OnStarted() => SetUp();

    protected override void OnEnabled() => m_injector?.OnBannerEnable();

    protected override void OnDisabled() => m_injector?.OnBannerDisable();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        EndInjector();
    }

    protected override void OnBound(IMSInteractionZone zone)
    {
        zone.AddModeRemove = m_addModeRemove;
        if (LocalDataController.instance.GetSettingAsBool("SendBannerFirebase", true))
            Report("Banner_View", new() { ["source"] = zone.Source });
    }

    protected override void ClearContent()
    {
        EndInjector();
        base.ClearContent();
    }

    private void EndInjector()
    {
        m_injector?.OnBannerDestroy();
        m_injector = null;
    }

    private void Finish(IMSInteractionZone zone)
    {
        // A banner that shows no countdown still goes when its time is up.
        if (timer_routine == null)
            ManageTimer(timerBackground: null, timerText: null);
        if (m_injector == null)
            return;
        Host.Raise(OnInjectionCompleted, m_injector);
        ReportImpression(zone);
        Host.Raise(OnBannerLoaded, Index);
    }

    private void Report(string analyticsEvent, Dictionary<string, string> parameters)
    {
        parameters["location"] = Location ?? "";
        TrackingManager.Instance.LogAnalyticsEvent(analyticsEvent, parameters);
    }
}
