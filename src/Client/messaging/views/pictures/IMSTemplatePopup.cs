/*
 * Loads a message's picture and, once it can be seen, puts the matching layout and close control
 * over it. InitPopup stores the zone and requests the image, and must run before anything is
 * presented. Show and OnGraphicLoaded may then come in either order: each records its half in
 * m_shown, m_rawTexture or m_cantLoad, and the later one calls Present or leaves. Present sizes
 * the picture, reports the impression and fills a template by the kind of action. Clicks in the
 * templates end in OnDirectBuy, which hands the zone and the offer's index to IMSController.
 */
using System.Numerics;
using common.ims.model;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>
/// A message that is a picture from the content host, with one of the frame's own text layouts over it. The zone's action and
/// template id choose the layout. It is filled once, as soon as the popup is both shown and has its picture.
/// </summary>
public class IMSTemplatePopup : PopupBase
{
    private const string DefaultTemplate = "S1";
    private const string BuyItemTemplateName = "S30";
    private const float CloseInset = 46;

    private IMSInteractionZone m_iZone = null!;
    private RemoteTexture? m_rawTexture;
    private Engine.Timer? m_timeoutRoutine;
    private bool m_shown;
    private bool m_cantLoad;

    /// <summary>The groups of layouts for one to four offers. In each group a layout has the name of its template id.</summary>
    public Node[] m_offer_template_parents = null!;

    public Node m_bonus_template_parent = null!;
    public Node m_buy_item_template_parent = null!;
    public Picture popupImage = null!;
    public Node closeImage = null!;
    public Node noThanksBtn = null!;
    public Node noTemplateButton = null!;
    public Node m_loader = null!;

    private string TemplateId => m_iZone.TemplateId == "" ? DefaultTemplate : m_iZone.TemplateId;

    /// <summary>
    /// A texture 700 wide is shown about 1000 wide, or 1050 under a template id that starts with B.
    /// </summary>
    private float ScaleFactor => TemplateId.StartsWith('B') ? 1.5f : 1.42857f;

    public virtual void InitPopup(IMSInteractionZone iZone)
    {
        m_iZone = iZone;
        // A setting of 0 means no time limit. The timer is created before the image is requested,
        // so that OnGraphicLoaded finds it and can cancel it.
        if (LocalDataController.instance.GetSettingAsInt("PromoPopupLoadTimeout", 0) is > 0 and var seconds)
            m_timeoutRoutine = Delay(seconds, Leave, Clock.Real);
        LoggerController.Write("Loading promo popup with source image: " + iZone.Source);
        var assets = RemoteAssetManager.instance;
        assets.GetImage(assets.CdnBase, iZone.Source, userData: null, OnGraphicLoaded);
    }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (m_shown)
            return;
        m_shown = true;
        // The image came, or failed, before the popup was shown. After a failure the popup leaves
        // a frame later, not in the middle of being shown.
        if (m_rawTexture != null)
            Present(m_rawTexture);
        else if (m_cantLoad)
            InvokingUtils.InvokeNextFrame(Leave, this);
    }

    public override void OnBackButtonClicked() => OnCloseClick();

    public void OnCloseClick()
    {
        // The back key ends here too, so it does nothing while both controls are hidden, as with
        // the close types W and N.
        if (closeImage.Active || noThanksBtn.Active)
            Leave();
    }

    public void OnClick() => OnDirectBuy(0);

    public void OnDirectBuy(int index) => IMSController.Instance.ExecuteAction(m_iZone, index);

    /// <summary>
    /// Null if the group, the named child or its component is missing; callers then fill nothing.
    /// </summary>
    private static T? FindTemplate<T>(Node? group, string id) where T : class => group?.Children.FirstOrDefault(template => template.Name == id)?.Get<T>();

    private void OnGraphicLoaded(string? sprite, RemoteTexture? texture, object? userData)
    {
        // The image may arrive after the popup has gone, for instance through the timeout, and its
        // nodes must not be touched then.
        if (!this.IsAlive() || IsDismissed)
            return;
        m_timeoutRoutine?.Cancel();
        // Without a sprite name the load counts as failed, even if a texture came along.
        m_rawTexture = sprite == null ? null : texture;
        m_cantLoad = m_rawTexture == null;
        if (!m_shown)
            return;
        if (m_rawTexture != null)
            Present(m_rawTexture);
        else
            Leave();
    }

    /// <summary>The picture is shared with all who show it, and is given back with its node.</summary>
    private void Present(RemoteTexture texture)
    {
        var size = new Vector2(texture.Size.Width, texture.Size.Height) * ScaleFactor;
        m_loader.Active = false;
        popupImage.Art = texture.Name;
        popupImage.Node.Size = size;
        popupImage.Node.Active = true;
        // Keeps the button 46 inside two edges of the scaled picture: for 1000 by 600 the position
        // is (454, -254).
        closeImage.Position = new(size.X / 2 - CloseInset, CloseInset - size.Y / 2);
        closeImage.Active = m_iZone.CloseBtnType is not ("W" or "N" or "L");
        noThanksBtn.Active = m_iZone.CloseBtnType == "L";
        IMSController.Instance.FireImpressionTracking(m_iZone);

        switch (m_iZone.Action.Kind)
        {
            case IMSActionKind.DirectPurchase:
                FillOfferTemplate();
                break;
            case IMSActionKind.BuyItem:
                FindTemplate<BuyItemTemplate>(m_buy_item_template_parent, BuyItemTemplateName)?.PopulateTemplate(m_iZone, OnClick);
                break;
            case IMSActionKind.ClaimBonusSecond:
                FindTemplate<BonusTemplate>(m_bonus_template_parent, TemplateId)?.PopulateTemplate(m_iZone, OnClick);
                break;
            default:
                noTemplateButton.Active = true;
                break;
        }
    }

    private void FillOfferTemplate()
    {
        var offers = m_iZone.Action.Values.Count;
        // Groups count from 0, so three offers use the group at place 2. No offers fall back to
        // the first group, and more offers than groups give no template.
        var template = FindTemplate<PromotionTemplate>(m_offer_template_parents.ElementAtOrDefault(Math.Max(0, offers - 1)), TemplateId);
        if (template == null)
            LoggerController.Write("Missing data");
        template?.PopulateTemplate(m_iZone, offers > 0 ? OnDirectBuy : null, OnClick);

        // A countdown that is hidden still ends the popup.
        var limit = m_iZone.ViewLimit is { Expires: >= 1 } ending ? ending : null;
        // A limit that expires below 1 counts as none: the timer text is hidden and no countdown
        // starts. The countdown doesn't need a template, so it also runs when none was found.
        template?.GetTimer().Node.Active = limit is { IsVIsible: true };
        if (limit != null)
            _ = new MessageCountdown(this, limit.Expires, template?.GetTimer(), () => InvokingUtils.InvokeNextFrame(Leave, this));
    }
}
