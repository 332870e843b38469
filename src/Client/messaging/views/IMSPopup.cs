using common.controllers;
using common.ims.model;
using common.models;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>
/// A popup whose content is a template from the content host, named by an interaction zone. The content is built once, as soon as
/// the popup is both shown and loaded. Subclasses fill it in <see cref="InstantiateTemplate"/>.
/// </summary>
public class IMSPopup : PopupBase
{
    private readonly List<Engine.Timer> loadingWaits = [];
    private Template? m_loadedObj;
    private MessageBundle? bundle;
    private MessageCountdown? countdown;
    private IMSLoader? m_loader;
    private bool m_isShown;
    private int failures;
    private int m_slowLoadingInterval;
    private int m_loadingAbortInterval;

    /// <summary>The content is built below it.</summary>
    public Node m_content = null!;

    /// <summary>Null in the store, which is a message without a zone.</summary>
    protected IMSInteractionZone? m_iZone { get; set; }

    protected IMSInteractionZone Zone => m_iZone ?? throw new InvalidOperationException($"{this} has no zone: call {nameof(InitPopup)} first.");

    /// <summary>The content; null until it is built.</summary>
    protected Node? m_templateInstance { get; private set; }

    protected Button? m_close_button { get; set; }

    protected CommonUser? m_user { get; set; }

    /// <summary>True if the popup is a part of the variant room, and so not on the stack.</summary>
    protected bool m_isInVariantRoom { get; private set; }

    /// <summary>True if a click has opened the popup, so that a second click could close it by mistake.</summary>
    protected bool shouldWaitBeforeCloseButton { get; private set; }

    protected static double CloseButtonWait => LocalDataController.instance.GetSettingAsInt("WaitBeforeEnablingCloseButton", 1000) / 1000.0;

    private string ZoneId => m_iZone?.Id ?? "";

    protected override void OnCreated()
    {
        base.OnCreated();
        m_slowLoadingInterval = LocalDataController.instance.GetSettingAsInt("IMSSlowLoadingInterval", 5);
        m_loadingAbortInterval = LocalDataController.instance.GetSettingAsInt("IMSLoadingAbortInterval", 5);
    }

    public void InitPopup(IMSInteractionZone iZone, CommonUser? user, bool isInVariantRoom, OpenType openType)
    {
        m_iZone = iZone;
        m_user = user;
        m_isInVariantRoom = isInVariantRoom;
        shouldWaitBeforeCloseButton = openType == OpenType.ACTION;
        MessageBundle.StampStart(iZone);
        LoadTemplate(iZone.Source);
        Node.Name = isInVariantRoom ? iZone.Id : $"{Node.Name} - {iZone.Id}";
    }

    /// <summary>Runs again whenever the popup comes back from under another one.</summary>
    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (failures > 0)
        {
            LoggerController.Write($"Loading failed for IMSPopup {ZoneId}. Hiding popup.");
            InvokingUtils.InvokeNextFrame(Leave, this);
            return;
        }
        if (m_isShown)
            return;
        m_isShown = true;
        if (m_loadedObj != null)
            Build(m_loadedObj);
        else
            WaitForTemplate(manager);
    }

    public override void CloseButtonClicked() => Leave();

    public override void OnBackButtonClicked()
    {
        if (m_close_button is null or { IsRunning: true, Reacts: true })
            CloseButtonClicked();
    }

    public void OnAssetBundleLoaded(Template? loadedObj, string? error)
    {
        MessageBundle.StampFinish(m_iZone);
        StopWaiting();
        m_loadedObj = loadedObj;
        if (loadedObj == null)
            Fail(error);
        else if ((m_isInVariantRoom || m_isShown) && !IsDismissed)
            Build(loadedObj);
    }

    /// <summary>Sets the volume of every sound below the root whose name contains the text.</summary>
    public virtual void ChangeAudioOutputToCorrectMixer(Node root, string targetObjectsNames, bool sfxOutput)
    {
        var parts = new List<Node>();
        if (!root.FindDeepChildsContains(targetObjectsNames, parts))
            LoggerController.Warning($"no audio sources to route to mixer output containing the name {targetObjectsNames} found under parent {root.Name}");
        var volume = sfxOutput ? StateController.Instance.GetSFXSetting() : StateController.Instance.GetMusicSetting();
        parts.ForEach(part => part.Get<SoundSource>()?.Volume = volume);
    }

    /// <summary>Wires the content that has just been opened. An override calls this first.</summary>
    protected virtual void InstantiateTemplate()
    {
        if (m_isInVariantRoom)
            Node.Find("closeBtn")?.Active = false;
        else
            WireCloseButton(Node.Find("closeBtn"));
        HandleNickname();
        HandleTimer();
        SoundsController.ApplyVolumesBelow(Node.Find("Sounds"));
        if (m_iZone != null)
            IMSController.Instance.FireImpressionTracking(m_iZone);
    }

    protected override void OnDestroyed()
    {
        if (m_iZone is { IsAssetBundle: true })
            LoggerController.Write("Unloading bundle for iZone " + ZoneId);
        bundle?.Dispose();
    }

    /// <summary>The popup holds the bundle until it is destroyed.</summary>
    protected void LoadTemplate(string source)
    {
        bundle = new(source);
        bundle.Load(OnAssetBundleLoaded);
    }

    protected void WireCloseButton(Node? part)
    {
        m_close_button = part?.Get<Button>() ?? m_close_button;
        MessageClick.OnClick(part, CloseButtonClicked);
    }

    protected void HandleNickname() => Node.WriteNickname(m_user);

    /// <summary>The popup closes when its zone ends, also while another one covers it.</summary>
    protected void HandleTimer()
    {
        if (m_iZone?.ViewLimit is not { } limit || Node.Find("TimerContainer") is not { } container)
            return;
        container.Active = true;
        countdown?.Stop();
        countdown = new(this, limit.Expires, container.Find("TimerText")?.Get<Text>(), Leave);
    }

    private void Build(Template template)
    {
        m_loader?.Node.Active = false;
        m_templateInstance = MessageBundle.TryOpen(template, m_content, out var error);
        if (m_templateInstance == null)
        {
            Fail(error);
            return;
        }
        m_templateInstance.UndoScaleFactor(Node);
        InstantiateTemplate();
    }

    private void WaitForTemplate(PopupManager manager)
    {
        m_loader = manager.Loader.Open<IMSLoader>(Node);
        m_loader.Node.MoveTo(0);
        loadingWaits.Add(Delay(m_slowLoadingInterval, m_loader.ShowStillLoadingText, Clock.Real));
        loadingWaits.Add(Delay(m_loadingAbortInterval, AbortLoading, Clock.Real));
    }

    private void StopWaiting() => loadingWaits.ForEach(wait => wait.Cancel());

    private void AbortLoading()
    {
        if (IsDismissed)
            return;
        Leave();
        Report("IMS_load_popup_abort", []);
    }

    private void Fail(string? error)
    {
        failures++;
        // In the variant room the player sees a circle turn, so the content must still come when the line is back.
        if (m_isInVariantRoom && m_loadedObj == null)
            Delay(GrowingPause.After(failures), () => LoadTemplate(Zone.Source), Clock.Real);
        if (failures > 1)
            return;
        if (m_isShown)
            Leave();
        LoggerController.Instance.SendLogDataToServer("IMSPopup_load", $"Cannot load popup for iZone {ZoneId}, error: {error}", LogLocal: true);
        Report("IMS_load_popup_failed", new() { ["error"] = error ?? "" });
    }

    private void Report(string analyticsEvent, Dictionary<string, string> parameters)
    {
        parameters["type"] = GetType().Name;
        parameters["izone_id"] = ZoneId;
        TrackingManager.Instance.LogAnalyticsEvent(analyticsEvent, parameters);
    }
}
