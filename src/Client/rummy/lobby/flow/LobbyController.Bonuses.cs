using System.Collections;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.views.popups;
using common;
using common.controllers;
using common.ims.model;
using common.models;
using Engine;

namespace rummy.controllers;

/// <summary>Bonuses that come from outside: for a friend's code in the launch link, and for a watched video.</summary>
public sealed partial class LobbyController
{
    private const int VideoChecks = 5;

    /// <summary>The reward for an invitation's link is on its way.</summary>
    private bool isClaimingInvitation;

    private Engine.Timer? nextClaimOfInvitation;

    public void CheckForURLInvite()
    {
        try
        {
            var code = ExternalParamsManager.Instance.GetParam(ExternalParamsManager.REFERRAL_REDEEM_CODE_PARAM, deleteAfterGet: false);
            if (!string.IsNullOrEmpty(code))
                ClaimInvitation(code.ToLowerInvariant(), losses: 0);
        }
        // The login goes on after this step, whatever a link holds.
        catch (Exception error)
        {
            LoggerController.Error("Cannot claim redeem bonus. " + error.Message);
        }
    }

    /// <summary>The link is soon forgotten, and nobody else asks for its reward. So a claim without an answer is made again.</summary>
    private void ClaimInvitation(string code, int losses)
    {
        nextClaimOfInvitation?.Cancel();
        if (!SocialPopup.CanLookForRedeemCode())
            return;
        LoggerController.Write("Got redeem code on back from background: " + code);
        isClaimingInvitation = true;
        var player = Player?.GetID();
        SocialPopup.ClaimRedeemBonus(code, AfterClaimRedeem, unanswered: _ =>
        {
            isClaimingInvitation = false;
            nextClaimOfInvitation = Delay(GrowingPause.After(losses + 1), TryAgain, Clock.Real);
        });

        // Another player may have logged in, who has followed no link.
        void TryAgain()
        {
            if (Player?.GetID() == player)
                ClaimInvitation(code, losses + 1);
        }
    }

    private void AfterClaimRedeem(bool success, BonusAwarded? awarded)
    {
        isClaimingInvitation = false;
        if (!success)
            return;
        SocialPopup.redeemClaimedThisSession = true;
        if (awarded?.GoodsList != null)
            PopupTiming.Instance.Owe(ShowInvitationReward, comesOnce: true);
    }

    private static void ShowInvitationReward() =>
        Popups.ShowReferRedeemBonusPopup(Bonus.BonusTypes.Redeem, AddMode.DontShowIfPopupShown, close_delegate: null, hasExitButton: false, android_link_invitee: true);

    private static void VideoRewardsBonus(Bonus.BonusTypes bonusType, IMSInteractionZone? originIZone)
    {
        LoggerController.Write("Rewarding user for watching video with bonus: " + bonusType);
        if (!IsEntitledTo(bonusType))
        {
            LoggerController.Error("Video bonus does not exist for: " + bonusType);
            return;
        }
        var awarded = originIZone?.DynamicContent.Content is [var content, ..]
            ? new BonusAwarded { GoodsList = CardGamesCommManager.Parser.ParseGoodsList(content["gLt"] as JsonArray ?? []) }
            : null;
        var session = CardGamesCommManager.Instance.LoginToken;
        PopupTiming.Instance.ShowAnswer(() =>
        {
            // A login greets the player with what he hasn't collected before it.
            if (session == CardGamesCommManager.Instance.LoginToken)
                Popups.ShowGeneralBonusPopup(bonusType, AddMode.ShowAndKeep, close_delegate: null, autoClose: false, awarded, originIZone);
        }, VideoAdController.Instance.AskedFrom);
    }

    private static IEnumerator WaitForVideo(Bonus.BonusTypes bonusType, IMSInteractionZone? originIzone)
    {
        var notice = Popups.ShowAutoMessagePopup("Please wait, your video is still loading...", VideoChecks, AddMode.ShowAndRemove, override_depth: Depths.Notice);
        var adverts = VideoAdController.Instance;
        for (var check = 0; check < VideoChecks; check++)
        {
            yield return Wait.Seconds(1);
            if (adverts.isAgentInitialized && adverts.VideosAreAvailable)
            {
                Popups.HidePopup(notice);
                adverts.ShowRewardedVideo(bonusType, originIzone, isRetryAfterNotAvailable: true);
                yield break;
            }
        }
        PopupTiming.Instance.ShowAnswer(() => Popups.ShowMessagePopup("Videos are not available yet.\nPlease try again later.", AddMode.ShowAndKeep), askedFrom: notice);
    }

    private void OnVideosNotAvailable(Bonus.BonusTypes bonusType, IMSInteractionZone? originIzone) => Run(WaitForVideo(bonusType, originIzone));
}
