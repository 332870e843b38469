using cardGames;
using cardGames.controllers;
using cardGames.models;
using cardGames.views;
using Engine;

namespace common.controllers.social.inviter;

/// <summary>The prize for an invitation, and the channels over which one can be sent.</summary>
[Element]
public sealed class InviteSocialView : Component
{
    private const float WaitingSeconds = 3;

    public SelectionDisplayHolder m_selection_display = null!;
    public InviterBase[] m_inviters = [];

    public void Init()
    {
        m_selection_display.Init();
        var user = ModelManager.Instance.GetUser()!;
        var social = SocialController.Instance;
        foreach (var inviter in m_inviters)
        {
            inviter.Init(user.GetID(), social.InviteTitle, social.InviteBodyAndLink, user.GetReferralCode() ?? "");
            inviter.InviterClick -= ShowWaitingOnClick;
            inviter.InviterClick += ShowWaitingOnClick;
        }
    }

    public void UnregisterFromEvents() => m_inviters.Each(inviter => inviter.InviterClick -= ShowWaitingOnClick);

    /// <summary>The other program takes a moment to come.</summary>
    private static void ShowWaitingOnClick() => CardGamesPopupManager.Instance.AwaitAnswer(WaitingSeconds);
}
