using common.ims.model;
using common.models;
using Engine;

namespace common.ims.views;

/// <summary>Brings a banner's content to life: texts, countdown, sound and clicks. A subclass fills what is its own in <see cref="BannerInject"/>.</summary>
public abstract class IMSBannerInjector
{
    /// <summary>Only injectors that are chosen by location have one.</summary>
    public CommonUser? User { get; set; }

    public Cashier? Cashier { get; set; }

    protected IMSBannerView_v2 m_bannerView { get; set; } = null!;

    protected IMSInteractionZone m_iZone { get; set; } = null!;

    /// <summary>The content of a bundle banner.</summary>
    protected Node m_loaded_asset { get; private set; } = null!;

    /// <summary>The scale at which the content was drawn.</summary>
    protected float scaleFactorValue { get; private set; } = 1;

    /// <summary>True for a banner whose offers have a button each.</summary>
    protected virtual bool HasOwnButtons => false;

    private bool IsClickable => m_iZone.Action.Kind != IMSActionKind.Close;

    /// <summary>Runs when a load begins, on an injector that is not kept.</summary>
    public virtual void Init(IMSBannerView_v2 bannerView) => m_bannerView = bannerView;

    /// <param name="bannerImage">Null if the view's linked button takes the clicks.</param>
    public virtual void InjectGraphics(IMSBannerView_v2 bannerView, Picture? bannerImage, IMSInteractionZone zone)
    {
        m_bannerView = bannerView;
        m_iZone = zone;
        if (IsClickable)
            MessageClick.OnPress(bannerImage?.Node, () => Clicked());
    }

    public virtual void Inject(IMSBannerView_v2 bannerView, Node loaded_asset, IMSInteractionZone zone)
    {
        m_bannerView = bannerView;
        m_loaded_asset = loaded_asset;
        m_iZone = zone;
        BannerInject();
        bannerView.RegisterSound(loaded_asset);
        scaleFactorValue = loaded_asset.UndoScaleFactor(loaded_asset);
        HandleClick();
        HandleNickname();
        // The countdown comes last, because a zone that has ended during the load takes the content away.
        StartCountdown();
    }

    /// <summary>A press and its release can both come here; the view's click block lets only the first one act.</summary>
    public virtual void Clicked(int index = 0)
    {
        if (TakeClick())
            IMSController.Instance.ExecuteAction(m_iZone, index);
    }

    public virtual void OnBannerEnable() { }

    public virtual void OnBannerDisable() { }

    /// <summary>The content is about to be replaced or destroyed: end all subscriptions here.</summary>
    public virtual void OnBannerDestroy() { }

    protected abstract void BannerInject();

    /// <summary>Without a part "ActionButton" the whole banner takes the click, unless it has buttons of its own: a click beside them must not buy.</summary>
    protected virtual void HandleClick()
    {
        if (IsClickable)
            MessageClick.OnClick(m_loaded_asset.Find("ActionButton") ?? (HasOwnButtons ? null : m_loaded_asset), () => Clicked());
    }

    protected virtual void HandleNickname()
    {
        if (User != null)
            m_loaded_asset.WriteNickname(User);
    }

    /// <summary>Returns false during the view's click block, and starts it otherwise.</summary>
    protected bool TakeClick()
    {
        if (m_bannerView.duringDelay)
            return false;
        m_bannerView.CancelDoubleClick();
        return true;
    }

    /// <summary>Lets the part "ActionButton" act as soon as it is pressed, if the zone has content.</summary>
    protected void ActOnPress() => MessageClick.OnPress(m_loaded_asset.Find("ActionButton"), () =>
    {
        if (m_iZone.DynamicContent.Content.Count > 0)
            Clicked();
    });

    private void StartCountdown()
    {
        if (m_iZone.ViewLimit == null)
            return;
        if (m_loaded_asset.FindEither("TimerBG", "TimerText") == null)
            IMSInjectorFactory.Instance.AddCountdown(m_loaded_asset);
        if (m_loaded_asset.Find("TimerText") is { } timerText)
            m_bannerView.ManageTimer(m_loaded_asset.Find("TimerBG"), timerText);
        else
            LoggerController.Warning("IMSBanner timer was set, but there is no timer text gameobject in banner");
    }
}

/// <summary>For banners that need nothing filled in.</summary>
public sealed class IMSEmptyBannerInjector : IMSBannerInjector
{
    protected override void BannerInject() { }
}
