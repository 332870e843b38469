using System.Collections;
using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers;
using common.controllers.social.inviter;
using common.facebook;
using common.facebook.models;
using common.utils;
using Engine;
using platform;

namespace cardGames.controllers;

/// <summary>
/// Keeps the player's friends on the social network and the gifts that they have sent him. Whatever belongs to an account ends with its
/// sign-out: an answer that comes later is dropped.
/// </summary>
public sealed partial class SocialController : CommonSocialController
{
    private const int GIFT_SEND_INTERVAL_SEC = 86_400;
    private const double APP_REQUEST_REFRESH_SEC = 30;

    private JsonObject m_sent_gifts_Json = [];
    private Routine? m_check_app_requests_routine;

    /// <summary>Counts the sign-outs.</summary>
    private int session;

    public static new SocialController Instance => Singles.Get<SocialController>();

    public string InviteTitle { get; private set; } = "";

    /// <summary>A format: 0 is the channel's name, 1 the player's id, 2 his code for friends.</summary>
    public string InviteBody { get; private set; } = "";

    /// <summary>A format with the same places.</summary>
    public string InviteLink { get; private set; } = "";

    public string InviteBodyAndLink => InviteBody + "\n" + InviteLink;

    /// <summary>The popup of friends that was opened last; null if it has gone.</summary>
    public SocialPopup? Social_popup { get; private set; }

    /// <summary>True until the answer to a claim has come.</summary>
    public bool Gift_being_claimed { get; private set; }

    private static FacebookController Facebook => FacebookController.Instance;

    private static CardGamesStateController State => CardGamesStateController.Instance;

    private static SocialModel Model => ModelManager.Instance.Social_model;

    /// <summary>Every popup of friends calls it, whoever has opened it.</summary>
    public void Register(SocialPopup popup)
    {
        if (Social_popup == popup)
            return;
        Social_popup = popup;
        popup.AtEnd(() =>
        {
            if (Social_popup == popup)
                Social_popup = null;
        });
    }

    /// <param name="starting_tab">Null for the gifts, or for the invitations if there are none.</param>
    public void ShowSocialPopup(AddMode add_mode, SocialPopup.SocialTab? starting_tab = null)
    {
        const string Needed = FacebookController.Permissions.USER_FRIENDS;
        if (Facebook.IsLoggedIn() && !Facebook.CheckPermission(Needed))
        {
            Facebook.GrantPermission(Needed, isGranted =>
            {
                if (!isGranted)
                    return;
                RequestFacebookSocialData();
                ShowSocialPopup(add_mode, starting_tab);
            });
            return;
        }
        CardGamesPopupManager.Instance.ShowSocialPopup(
            add_mode, starting_tab ?? (Model.App_Requests.Count > 0 ? SocialPopup.SocialTab.App_requests : SocialPopup.SocialTab.Invite));
    }

    public void RequestFacebookSocialData()
    {
        m_sent_gifts_Json = HandleSendGiftsJson();
        RequestAppFriends();
        var askedIn = session;
        Facebook.GetUserInviteFriends(friends => WhileSignedIn(askedIn, () => Model.InvitableFriends = friends));
    }

    /// <summary>Each login calls it. The poll of the one before ends then.</summary>
    public void StartAppRequestCheck()
    {
        m_check_app_requests_routine?.Stop();
        m_check_app_requests_routine = Run(CheckAppRequests());
    }

    /// <summary>The player signs out.</summary>
    public void StopAppRequestCheck()
    {
        session++;
        m_check_app_requests_routine?.Stop();
        Model.AppFriends = [];
        Model.InvitableFriends = [];
        Model.RemoveAllAppRequests();
    }

    /// <summary>A friend can be sent one gift a day. One from a later day was sent while the machine's clock was ahead.</summary>
    public bool CanSendGift(string friend_id)
    {
        if (!m_sent_gifts_Json.Has(friend_id))
            return true;
        if (Math.Abs(DateUtils.UnixTimestamp() - m_sent_gifts_Json.Long(friend_id)) <= GIFT_SEND_INTERVAL_SEC)
            return false;
        m_sent_gifts_Json.Remove(friend_id);
        return true;
    }

    public void InviteButtonClicked()
    {
        LoggerController.Write("Invite Button Clicked");
        var user = ModelManager.Instance.GetUser()!;
        var text = string.Format(InviteBody, FacebookInviter.Name, user.GetID(), user.GetReferralCode());
        Facebook.SendInviteFriends(user.GetID(), text, recipients =>
        {
            LoggerController.Write($"Received results from app request : {recipients?.Count}");
            recipients?.ForEach(DeleteInviteItem);
        });
    }

    /// <param name="done">Runs at once: the player answers the network's dialog later.</param>
    public void SendGiftButtonClicked(Action? done)
    {
        LoggerController.Write("send gift Button Clicked");
        List<string> ids = [.. Model.AppFriends.Where(friend => friend.selected).Select(friend => friend.user_id!)];
        if (ids.Count > 0)
            SendGifts(ids);
        done?.Invoke();
    }

    public void CheckSelectAllIndication() => Social_popup?.ShowAllSelected(Model.AppFriends.TrueForAll(friend => friend.selected));

    public void UpdateSendGiftButton() => Social_popup?.AllowSending(Model.AppFriends.Exists(friend => friend.selected));

    /// <summary>Offers the invitation to other programs of the player's.</summary>
    public void ShowNativeInviteWithDefaults()
    {
        var user = ModelManager.Instance.GetUser()!;
        NativeShareManager.ShowNativeAndroidShare(string.Format(InviteBody, "Native", user.GetID(), user.GetReferralCode()), InviteTitle);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
        AtEnd(() => settings.RemoveRemoteSettingsLoadedListener(ReadSettings));
    }

    private static void DeleteInviteItem(string item_key) => Model.InvitableFriends.RemoveAll(friend => friend.user_id == item_key);

    private static JsonObject HandleSendGiftsJson() => JsonText.ParseObject(State.LoadSendGiftsJson()) ?? [];

    private void HandleSaveSendGiftsJson() => State.SaveSendGiftsJson(m_sent_gifts_Json);

    private void ReadSettings()
    {
        var settings = LocalDataController.instance;
        InviteTitle = settings.GetSetting("InviteTitleV2", "");
        InviteBody = settings.GetSetting("InviteBodyV2", "");
        InviteLink = settings.GetSetting("InviteLinkV2", "");
    }

    private void WhileSignedIn(int askedIn, Action take)
    {
        if (askedIn == session && Facebook.IsLoggedIn())
            take();
    }

    private void RequestAppFriends()
    {
        var askedIn = session;
        Model.AwaitsAppFriends = true;
        Facebook.GetUserAppFriends(friends => WhileSignedIn(askedIn, () => UserAppFriendCallback(friends)));
    }

    private void UserAppFriendCallback(List<FacebookData> friends)
    {
        var free = friends.FindAll(friend => CanSendGift(friend.user_id!));
        free.ForEach(friend => friend.selected = Model.AppFriends.Exists(known => known.selected && known.user_id == friend.user_id));
        Model.AwaitsAppFriends = false;
        Model.AppFriends = free;
        Social_popup?.BuildUserAppFriendstList("");
    }

    private IEnumerator CheckAppRequests()
    {
        var askedIn = session;
        while (true)
        {
            if (Facebook.IsLoggedIn())
            {
                Model.AwaitsAppRequests = true;
                Facebook.GetUserAppRequests(requests => WhileSignedIn(askedIn, () => UserAppRequestCallback(requests)));
            }
            yield return Wait.Seconds(APP_REQUEST_REFRESH_SEC, Clock.Real);
            // The answer may have been lost.
            if (Model.AwaitsAppFriends && Facebook.IsLoggedIn())
                RequestAppFriends();
        }
    }

    /// <param name="sent">Runs only if the player has confirmed the network's dialog.</param>
    private void SendGifts(List<string> ids, Action? sent = null)
    {
        var askedIn = session;
        Facebook.SendGiftToFriends(Facebook.UserFacebookData?.first_name ?? "", ids, count => WhileSignedIn(askedIn, () =>
        {
            LoggerController.Write($"Received results from app request for gifts : {count}");
            if (count < 1)
                return;
            var now = DateUtils.UnixTimestamp();
            ids.ForEach(id => m_sent_gifts_Json[id] = now);
            HandleSaveSendGiftsJson();
            Model.AppFriends.RemoveAll(friend => ids.Contains(friend.user_id!));
            UpdateSendGiftButton();
            Social_popup?.BuildUserAppFriendstList("");
            sent?.Invoke();
        }));
    }
}
