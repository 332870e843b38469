/*
 * Runs the lobby's menu: opening it refreshes the player's avatar, name and optional buttons and
 * raises a blocker, and closing it lowers the blocker again. Most entries act after a short delay,
 * and those that open a popup then close the menu too. The menu also closes when the app goes to
 * the background.
 */
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.models;
using Engine;

namespace rummy.views;

/// <summary>The lobby's menu, which slides in from the right.</summary>
public sealed class LobbyMenuView : BaseMenuView
{
    /// <summary>The press is seen before its entry acts.</summary>
    private const double SEC_TO_OPEN = .1;

    private const double BlockerFadeTime = 1;

    /// <summary>
    /// The support button is decided at the first opening only; later changes of the settings or
    /// the user type don't move it.
    /// </summary>
    private bool support_button_set;
    private Tween? blockerFade;

    public Node m_support_button = null!;
    public Node promoCodeBtn = null!;
    public Group blocker = null!;
    public MAvatarView avatar = null!;
    public Text playerName = null!;

    private static User? Player => ModelManager.Instance.GetUser();
    private static RummyPopupManager Popups => RummyPopupManager.Instance;
    private static WebExternalController Web => WebExternalController.Instance;

    /// <summary>
    /// The promo code button is judged anew at each opening and stays hidden without a player,
    /// since a null level fails the comparison. The immediate flag goes only to the base; the
    /// blocker fades either way.
    /// </summary>
    public override void OpenMenuPanel(bool immediate)
    {
        var settings = LocalDataController.instance;
        ShowBlocker(true);
        HandleAvatar();
        promoCodeBtn.Active = Player?.GetLevel() >= settings.GetSettingAsInt("PromoCodeLevel", 100);
        if (!support_button_set)
            m_support_button.Active = settings.GetSettingAsBool("ShowSupportToNonPaying", false) || Player?.User_type == CommonUser.UserType.Paying;
        support_button_set = true;
        base.OpenMenuPanel(immediate);
    }

    public override void CloseMenuPanel(bool immediate)
    {
        base.CloseMenuPanel(immediate);
        ShowBlocker(false);
    }

    /// <summary>
    /// Without a model the avatar is hidden, but the name is still written, so that an earlier
    /// player's name is not simply left standing.
    /// </summary>
    public void HandleAvatar()
    {
        var model = Player?.GetMAvatar();
        avatar.Node.Active = model != null;
        avatar.SetAvatarModel(model);
        playerName.WriteName(model?.NickName);
    }

    public void Button_MyProfile() => OpenAndClose(() => Popups.ShowPlayerProfile(AddMode.ShowAndRemove, editable: true));

    public void Button_Invite() => OpenAndClose(() => Popups.ShowSocialPopup(AddMode.ShowAndRemove, SocialPopup.SocialTab.Invite));

    public void Button_PromoCode() => OpenAndClose(() => Popups.ShowRedeemCodePopup(AddMode.ShowAndRemove, close_delegate: null));

    public void Button_RummyApps() => OpenAndClose(Popups.ShowRummyAppsPopup);

    public void Button_Help() => Open(() => Web.OpenHelpPage(WebPages.Help));

    public void Button_Support() => Open(() => Web.OpenSupportPage(WebExternalController.GeneralSubject, message: ""));

    public void Button_Privacy() => Open(() => Web.OpenHelpPage(WebPages.Privacy));

    /// <summary>
    /// Opens at once and leaves the menu open, unlike the entries that go through OpenAndClose.
    /// </summary>
    public void OpenSocialButton(string socialButton) => Web.OpenUrl(WebPages.BrandPageOn(socialButton));

    protected override void OnStarted()
    {
        base.OnStarted();
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += Close;
        AtEnd(() => background.OnGoingToBackground -= Close);
    }

    private void Close() => CloseMenuPanel(false);

    private void Open(Action open) => Delay(SEC_TO_OPEN, open, Clock.Real);

    /// <summary>
    /// The joined delegate runs in order after one shared delay: the popup opens first, then the
    /// menu starts to close.
    /// </summary>
    private void OpenAndClose(Action open) => Open(open + Close);

    private void ShowBlocker(bool isShown)
    {
        // Stops a fade still under way, or a quick open and close would leave two fades pulling at
        // the same blocker.
        blockerFade?.Cancel();
        blockerFade = blocker.FadeTo(isShown ? 1 : 0, BlockerFadeTime, Ease.Expo.Out);
        // Switched at once, not at the end of the fade, so a closing menu doesn't hold the lobby
        // for another second.
        blocker.Blocks = blocker.Reacts = isShown;
    }
}
