/*
 * Opens popups and fills them from an interaction zone. Most methods pass Show a callback that
 * initialises the popup, and plain messages share ShowMessage, which ends in InitMessage. Popups
 * that need the cashier, a prize event or another form of InitPopup bring their own callback. The
 * view for the variant room bypasses Show and is built straight from its template under a
 * placeholder node.
 */
using common;
using common.controllers;
using common.ims.model;
using common.ims.views;

namespace cardGames;

/// <summary>The popups whose content the server describes in an interaction zone.</summary>
public abstract partial class CardGamesPopupManager
{
    public IMSOpenTablePopup ShowIMSOpenTablePopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate) =>
        ShowMessage<IMSOpenTablePopup>(add_mode, iZone, close_delegate);

    /// <summary>Opens the view as a part of the variant room, which must be open. It does not get on the stack.</summary>
    public IMSOpenTablePopup ShowIMSOpenTableInVariantRoom(IMSInteractionZone iZone)
    {
        var place = Node.Find("OT_Placeholder")
            ?? throw new InvalidOperationException("There is no node 'OT_Placeholder' among the popups: open the variant room first.");
        var view = Host.Templates.Open<IMSOpenTablePopup>(place);
        // Calls InitPopup directly because InitMessage fixes isInVariantRoom at false.
        view.InitPopup(iZone, Player, isInVariantRoom: true, OpenType.OTHER);
        return view;
    }

    public RafflePOPopup ShowRafflePOPopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate) =>
        Show<RafflePOPopup>(add_mode, close_delegate, popup =>
        {
            popup.InitPopup(iZone, Player, CashierController.Instance);
            // The start point is read when a prize is awarded, not when the popup opens, so one
            // set in between is still used; without one the coins start from the popup's own node.
            popup.OnPrizeAwarded += amount => OverlaysManager.Instance.FlyStandardCoinsComet(popup.CometTriggerStartPoint ?? popup.Node, amount);
        });

    /// <param name="button_text">Has no effect: the zone's content brings its own button.</param>
    /// <param name="ontop">Has no effect.</param>
    public IMSBonusPopup ShowBonusIMSPopup(AddMode addMode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate, string? button_text = null, int ontop = 0) =>
        ShowMessage<IMSBonusPopup>(addMode, iZone, close_delegate);

    public IMSAPOPopup ShowIMSAPOPopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate) =>
        ShowMessage<IMSAPOPopup>(add_mode, iZone, close_delegate);

    public IMSPOPopup ShowIMSPOPopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate, OpenType openType) =>
        ShowMessage<IMSPOPopup>(add_mode, iZone, close_delegate, openType);

    public IMSMGAPPopup ShowIMSMGAPPopup(IMSInteractionZone iZone, PopupClosedDelegate? close_delegate)
    {
        // Taken before Show, since the callback below hands it to the new popup.
        var previous = CashierController.Instance.TakeMarkedResult();
        var shown = Show<IMSMGAPPopup>(AddMode.ShowAndKeep, close_delegate, popup =>
        {
            popup.Previous = previous;
            popup.InitPopup(iZone, Player, CashierController.Instance);
        });
        // The earlier seller is hidden only after Show has returned. With no marked result,
        // HidePopup receives null.
        HidePopup(previous?.Seller);
        return shown;
    }

    public IMSOpenCashierPopup ShowIMSOpenCashierPopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate) =>
        Show<IMSOpenCashierPopup>(add_mode, close_delegate, popup =>
        {
            // InitPopup runs before m_cashier is assigned, so it can't rely on the value set here.
            InitMessage(popup, iZone);
            popup.m_cashier = Store.GetCashier();
        });

    /// <summary>
    /// Only stores the zone, without calling InitPopup, and the zone may be null, as in the
    /// developers' call below.
    /// </summary>
    public IMSInterstitialPopup ShowImsInterstitialPopup(AddMode add_mode, IMSInteractionZone? iZone, PopupClosedDelegate? close_delegate) =>
        Show<IMSInterstitialPopup>(add_mode, close_delegate, popup => popup.iZone = iZone);

    /// <summary>For developers.</summary>
    public void TestShowImsInterstitialPopup() => ShowImsInterstitialPopup(AddMode.ShowAndKeep, iZone: null, close_delegate: null);

    public IMSPopup ShowIMSBundlePopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate) =>
        ShowMessage<IMSBundlePopup>(add_mode, iZone, close_delegate);

    public IMSTemplatePopup ShowIMSTemplatePopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate) =>
        Show<IMSTemplatePopup>(add_mode, close_delegate, popup => popup.InitPopup(iZone));

    /// <summary>
    /// The type of popup selects what Show opens; openType stays OTHER unless the caller passes
    /// one, as ShowIMSPOPopup does.
    /// </summary>
    private T ShowMessage<T>(AddMode addMode, IMSInteractionZone zone, PopupClosedDelegate? closed, OpenType openType = OpenType.OTHER) where T : IMSPopup =>
        Show<T>(addMode, closed, popup => InitMessage(popup, zone, openType));

    /// <summary>
    /// Takes the base type, so a popup that needs more than the zone can call this first and then
    /// set its own members, as the cashier popup does.
    /// </summary>
    protected static void InitMessage(IMSPopup popup, IMSInteractionZone zone, OpenType openType = OpenType.OTHER) =>
        popup.InitPopup(zone, Player, isInVariantRoom: false, openType);
}
