using cardGames.controllers;
using cardGames.models;
using common;
using common.controllers.social.inviter;
using common.facebook;
using Engine;
using platform;

namespace cardGames.views.popups;

/// <summary>Invites friends over four channels of the web, and closes with the choice.</summary>
public sealed class PWF_WEB_InvitePopup : PopupBase
{
    private string m_title = "";

    /// <summary>A format: 0 is the channel's name, 1 the player's id, 2 his code.</summary>
    private string m_body = "";
    private int m_user_id;
    private string m_ref_code = "";

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        var user = ModelManager.Instance.GetUser()!;
        m_user_id = user.GetID();
        m_ref_code = user.GetReferralCode() ?? "";
        m_title = SocialController.Instance.InviteTitle;
        m_body = SocialController.Instance.InviteBodyAndLink;
    }

    public override void CloseButtonClicked() => Leave();

    public void FacebookClicked()
    {
        FacebookController.Instance.SendInviteFriends(m_user_id, BodyFor(FacebookInviter.Name), _ => { });
        CloseButtonClicked();
    }

    public void MailClicked() => OpenAndClose(ShareLinks.Mail(m_title, BodyFor(MailInviter.Name)));

    public void GMAilClicked() => OpenAndClose(ShareLinks.WebMail(m_title, BodyFor(GMailInviter.Name)));

    public void TwitterClicked() => OpenAndClose(ShareLinks.ShortMessage(BodyFor(TwitterInviter.Name)));

    private string BodyFor(string channel) => string.Format(m_body, channel, m_user_id, m_ref_code);

    private void OpenAndClose(string address)
    {
        WebExternalController.Instance.OpenUrl(address);
        CloseButtonClicked();
    }
}

/// <summary>Tells how to play with friends.</summary>
public sealed class PlayWithFriendsInfoPopup : PopupBase
{
    private string m_url = "";

    /// <summary>Leads to a page with a film, if there is one.</summary>
    public Node m_howItWorksGroup = null!;

    public override void CloseButtonClicked() => Leave();

    public void Button_HowItWorksClicked() => WebExternalController.Instance.OpenUrl(m_url);

    protected override void OnStarted()
    {
        base.OnStarted();
        m_url = LocalDataController.instance.GetSetting("PWF_HowItWorks_Video_URL", "");
        m_howItWorksGroup.Active = m_url != "";
    }
}
