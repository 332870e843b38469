/*
 * Sets itself up when first enabled; the base class then binds a zone, loads its picture or
 * template and calls the matching handler here. The handler places the content, wires the action
 * to it or to the linked button, reports the impression and starts the countdown. When that ends,
 * Expire clears the content and may destroy the node.
 */
using common.ims.model;
using Engine;

namespace common.ims.views;

/// <summary>
/// The first generation of banner view, which only screen templates carry. It has no injector: it fills a few texts itself, and
/// keeps what it shows when its zone has gone or a load fails.
/// </summary>
public class IMSBannerView : IMSBannerViewBase
{
    /// <summary>
    /// SetUp can subscribe to message changes, so running it at each enabling would load the banner
    /// several times per change.
    /// </summary>
    private bool loaded;

    public override void OnGraphicLoaded(string? picture, RemoteTexture? texture, object? userData)
    {
        m_loader?.Active = false;
        if (Model is not { } zone || (picture == null && LinkedButton == null))
            return;
        if (LinkedButton == null)
        {
            var image = PlacePicture(picture!).Node;
            PositionBannerImage(image);
            ActOnPress(image, zone);
        }
        WireLinkedButton(zone);
        ReportImpression(zone);
        ManageTimer(timerBackground: null, timerText: null);
    }

    public override void OnAssetBundleLoaded(Template? loadedObject, string? error)
    {
        m_loader?.Active = false;
        if (Model is not { } zone || loadedObject == null)
            return;
        // PlaceTemplate clears the old content, which also silences the linked button, so the
        // button is wired only afterwards.
        if (PlaceTemplate(loadedObject, out error) is not { } content)
        {
            LoggerController.Warning($"The template of the banner '{zone.Id}' can't be opened: {error}");
            return;
        }
        if (LinkedButton == null)
            ActOnPress(content.Find("ActionButton"), zone);
        WireLinkedButton(zone);
        new BannerOffer(content, content.Find("CoinsText"), content.Find("PriceText")).Show(zone);
        RegisterSound(content);
        ReportImpression(zone);
        // Without an offer entry the timer text stays hidden, but a zone with a time limit still
        // counts down and expires.
        var timerText = zone.DynamicContent.Content.Count > 0 ? content.Find("TimerText") : null;
        ManageTimer(timerText == null ? null : content.Find("TimerBG"), timerText);
    }

    protected override void OnEnabled()
    {
        if (loaded)
            return;
        loaded = true;
        SetUp();
    }

    protected virtual void PositionBannerImage(Node imageRect) { }

    protected override void Expire()
    {
        base.Expire();
        if (DestroyOnTimerExpired)
            Node.Destroy();
    }

    private static void ActOnPress(Node? part, IMSInteractionZone zone) => MessageClick.OnPress(part, () => IMSController.Instance.ExecuteAction(zone));
}
