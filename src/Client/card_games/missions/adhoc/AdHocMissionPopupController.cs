/*
 * Runs one ad-hoc mission message from start to expiry. On start it looks for a popup above its
 * node, binds the mission and lets the view pick a layout, then takes one of three paths: the
 * expired look, the replay in a popup, or the mission as it stands. If the data or the layout
 * fails, it hides the popup, or shows the expired look where there is none. Later the view's
 * countdown calls back into MissionExpired.
 */
using cardGames.models;
using common;
using Engine;
using static cardGames.MissionController;

namespace cardGames.views;

/// <summary>Binds a message's template to an ad-hoc mission. In a popup it replays what the player has not seen; elsewhere it shows the mission as it is.</summary>
public sealed class AdHocMissionPopupController() : AdHocMissionBinding(Mission.MissionTypes.PlayOnly)
{
    /// <summary>Stages fill a bar as they move on; stamps don't.</summary>
    public enum ChallengeDisplayType { Stages, Stamps }

    private const double SecondsBeforeReplay = .85;

    private AdHocMissionViewPopup? view;

    /// <summary>Null unless the template lies on the popup stack.</summary>
    private PopupBase? popup;

    public ChallengeDisplayType challengeDisplayType;
    public bool isBuyinFormat;
    public bool isCoinSpriteInjected;

    private PrizeFormat Format => new(isBuyinFormat, isCoinSpriteInjected);

    public void CloseView()
    {
        if (popup != null)
            PopupManager.Instance.HidePopup(popup);
        else
            view?.SetToExpiredView();
    }

    public void MissionExpired()
    {
        MarkExpired(Mission);
        ShowExpired();
    }

    protected override void OnStarted()
    {
        popup = Node.GetAbove<PopupManager>() == null ? null : Node.GetAbove<PopupBase>();
        view = Node.Get<AdHocMissionViewPopup>();
        if (view == null)
            LoggerController.Error("A reference is missing in the ad-hoc-mission popup");
        // Mission is read only once Bind has succeeded, and the comparison with true catches both
        // a missing view and a layout that Init refuses. Beyond this check Init has run, which
        // SetMissionView and the replay need.
        if (!IsDataValid() || view?.Init(this, Mission.GetNumChallenges(), AdditionalCoinsText()) != true)
        {
            CloseView();
            return;
        }
        if (Mission.IsExpired())
        {
            ShowExpired();
            return;
        }
        if (IsMissionFinished(Mission.Status))
            view.ResetBCIndicator(false);
        if (popup != null)
            PlayAnimations(view);
        else
            view.SetMissionView(Mission, Format);
    }

    private bool IsDataValid()
    {
        if (!Bind())
            return false;
        if (Mission.GetNumChallenges() == 0)
            LoggerController.Error("An Ad-Hoc-Mission was configured without challenges");
        return Mission.GetNumChallenges() > 0;
    }

    /// <summary>
    /// Of several bonuses the last in challenge order counts: 10 and then 25 give "%25". The empty
    /// text makes Init hide the header.
    /// </summary>
    private string AdditionalCoinsText() =>
        Mission.GetChallenges.SelectMany(challenge => challenge.GoodsList?.AdditionalCoins ?? []).LastOrDefault() is { } coins ? $"%{coins.Percentage}" : "";

    private void PlayAnimations(AdHocMissionViewPopup shown)
    {
        var lastViewed = GetLastViewedAdHocMission(missionType);
        shown.SetMissionView(lastViewed, Format);
        // lastViewed is fixed before the delay, but Mission is read when the delay ends, so the
        // replay leads to the state of that moment.
        Delay(SecondsBeforeReplay, () => shown.PlayAnimationIfNeeded(lastViewed, Mission), Clock.Real);
    }

    private void ShowExpired()
    {
        view?.ResetBCIndicator(false);
        view?.SetToExpiredView();
    }
}
