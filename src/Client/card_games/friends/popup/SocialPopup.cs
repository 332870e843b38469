using cardGames.controllers;
using cardGames.models;
using common;
using common.controllers.social.inviter;
using common.facebook;
using common.facebook.views;
using Engine;

namespace cardGames.views.popups;

/// <summary>The player's friends: inviting them, sending them gifts and collecting theirs. Without a sign-in only the invitations work.</summary>
public abstract partial class SocialPopup : PopupBase
{
    public enum SocialTab { Invite = 0, Send = 1, App_requests = 2 }

    private Node? m_active_tab;
    private Button? m_active_button;

    /// <summary>The tab that the popup was opened for.</summary>
    private SocialTab m_selected_tab;

    public Node m_invite_object = null!;
    public Node m_app_friends_object = null!;
    public Node m_app_requests_object = null!;
    public Button m_invite_button = null!;
    public Button m_send_gift_button = null!;
    public Button m_receive_gift_button = null!;

    /// <summary>Stands in the place of the lists until the player has signed in.</summary>
    public Node m_connect_button = null!;

    public FacebookButton m_facebookConnectBtn = null!;

    /// <summary>The lit ground for a prize, and the plain one.</summary>
    public Node m_coinsBG = null!;
    public Node m_heartsBG = null!;

    private static SocialController Social => SocialController.Instance;

    private static ModelManager Store => ModelManager.Instance;

    private static CardGamesSoundsController Sounds => CardGamesSoundsController.Instance;

    /// <summary>Runs again when the player has signed in from here.</summary>
    public void Init(SocialTab tab)
    {
        Social.Register(this);
        SetTabActive(m_invite_object, false);
        SetTabActive(m_app_friends_object, false);
        SetTabActive(m_app_requests_object, false);
        m_selected_tab = tab;
        m_invite_refer_object.Get<InviteSocialView>()!.Init();
        PickInvitePanelBackground(null);
        InitCodes();
        if (!FacebookController.Instance.IsLoggedIn())
        {
            ShowConnectHideRest();
            InviteClicked();
            return;
        }
        m_connect_button.Active = false;
        InitLists();
        switch (tab)
        {
            case SocialTab.App_requests:
                GiftClicked();
                break;
            case SocialTab.Send:
                SendClicked();
                break;
            default:
                InviteClicked();
                break;
        }
    }

    public void InviteClicked()
    {
        SelectTab(m_invite_object, m_invite_button);
        SelectSubtab(refer: true);
        m_connect_button.Active = false;
    }

    public void SendClicked() => ShowList(m_app_friends_object, m_send_gift_button);

    public void GiftClicked() => ShowList(m_app_requests_object, m_receive_gift_button);

    /// <summary>Invites over the social network, whose dialog lets the player choose.</summary>
    public void InviteFriendsToPlay() => Social.InviteButtonClicked();

    public void BT_ConnectToFBClicked()
    {
        m_facebookConnectBtn.SetMode(FacebookButton.ButtonMode.Waiting);
        HandleClickConnectToFacebook(success =>
        {
            if (!this.IsAlive())
                return;
            m_facebookConnectBtn.SetMode(FacebookButton.ButtonMode.Connect);
            if (success)
                Init(m_active_tab == m_app_requests_object ? SocialTab.App_requests : SocialTab.Send);
        });
    }

    public override void CloseButtonClicked() => Leave();

    public override void Close()
    {
        m_invite_refer_object.Get<InviteSocialView>()!.UnregisterFromEvents();
        base.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_redeemInputField.Submitted += _ => RedeemCodeEntered();
    }

    /// <summary>Signs in and logs in with the account.</summary>
    protected abstract void HandleClickConnectToFacebook(Action<bool> done);

    /// <summary>A hidden panel stays where it is, and is only seen and touched no more.</summary>
    private static void SetTabActive(Node panel, bool active)
    {
        var group = panel.GetOrAdd<Group>();
        group.Opacity = active ? 1 : 0;
        group.Reacts = group.Blocks = active;
    }

    private static void ShowAsChosen(Button? tab, bool isChosen) => tab?.Node.Find("Chosen")!.Active = isChosen;

    private void ShowList(Node panel, Button button)
    {
        SelectTab(panel, button);
        if (FacebookController.Instance.IsLoggedIn())
            m_connect_button.Active = false;
        else
            ShowConnectHideRest();
    }

    private void SelectTab(Node panel, Button button)
    {
        // The first tab opens with the popup, which has a sound of its own.
        if (m_active_tab != null)
        {
            SetTabActive(m_active_tab, false);
            Sounds.TabsSFX();
        }
        ShowAsChosen(m_active_button, false);
        m_active_tab = panel;
        m_active_button = button;
        ShowAsChosen(button, true);
        SetTabActive(panel, true);
    }

    private void ShowConnectHideRest()
    {
        m_connect_button.Active = true;
        m_app_friends_object.Active = m_app_requests_object.Active = false;
    }

    /// <param name="hasPrize">Null for neither ground.</param>
    private void PickInvitePanelBackground(bool? hasPrize)
    {
        m_coinsBG.Active = hasPrize == true;
        m_heartsBG.Active = hasPrize == false;
    }
}
