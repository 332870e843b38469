/*
 * Shows the day's challenges as cards, or a countdown once they are all awarded. Show calls Fill,
 * which discards the old cards, reads the store, chooses the state, creates new cards and may then
 * start the tutorial or scroll to the next useful card. A timer counts down to the mission's end
 * and then polls the store until a mission that has not expired lets Fill run again. HasEntered
 * links this to the entrance animation: scrolling and the cards' bar fill look at it.
 */
using cardGames.models;
using common;
using common.utils;
using Engine;
using static cardGames.MissionController;

namespace cardGames.views.popups;

/// <summary>Lists the day's challenges, or counts down to the next day when nothing is left to do.</summary>
public partial class DailyMissionPopup : PopupBase
{
    private const int ItemsWithoutScrolling = 3;

    /// <summary>
    /// Holds either the countdown or the polling that follows it, so cancelling this one timer
    /// stops whichever is running.
    /// </summary>
    private Engine.Timer? counter;
    private bool refreshesWhenShown;

    public Picture m_background = null!;
    public Picture m_logo = null!;
    public Picture m_joker = null!;
    public Node m_activeState = null!;
    public Node m_completedState = null!;
    public Text m_activeCounter = null!;
    public Text m_completedCounter = null!;
    public Node m_challengeList = null!;
    public Template m_item = null!;
    public Node m_blocker = null!;
    public ScrollView m_scrollView = null!;
    public Node m_scrollBar = null!;
    public Node m_superUnlockedOverlay = null!;

    /// <summary>The overlay shows the super challenge here.</summary>
    public Node m_superPlace = null!;

    /// <summary>The one challenge whose bar fills; null if none does.</summary>
    public Challenge? ChallengeToAnimate { get; private set; }

    /// <summary>
    /// In display order. The super challenge comes first when it is listed, and the tutorial treats
    /// index 0 as the card to explain.
    /// </summary>
    public List<DailyChallengeItem> Items { get; } = [];

    /// <summary>False while the popup is still growing.</summary>
    public bool HasEntered { get; private set; }

    private static ModelManager Store => ModelManager.Instance;

    private static ServerPlayerStateController Flags => ServerPlayerStateController.Instance;

    /// <summary>Builds the list anew each time, also when the popup comes back from under a prize.</summary>
    public override void Show(PopupManager manager)
    {
        HasEntered = false;
        base.Show(manager);
        Fill();
        if (!refreshesWhenShown)
            return;
        // Cleared before the request, so one call of RefreshWhenShownAgain leads to one request.
        // The list has already been filled from the store and is built again if the answer is a
        // success.
        refreshesWhenShown = false;
        MissionController.Instance.MissionPopupTimerFinished(success =>
        {
            if (success && this.IsAlive())
                Fill();
        });
    }

    /// <summary>Asks for the missions when the popup comes back from under a refusal.</summary>
    public void RefreshWhenShownAgain() => refreshesWhenShown = true;

    public override void OnEnterAnimDone()
    {
        // Must be set before the next call, which keeps scrolling off until the popup has entered.
        HasEntered = true;
        ShowScrollBarIfNeeded();
        base.OnEnterAnimDone();
    }

    public override void CloseButtonClicked() => Leave();

    public void SetBlocker(bool enabled) => m_blocker.Active = enabled;

    public void Button_HideSuperUnlockedOverlay()
    {
        m_superUnlockedOverlay.Active = false;
        m_superPlace.DestroyChildren();
    }

    public void SetDynamicImages(string background, string logo, string jokerit)
    {
        m_background.Art = background;
        m_logo.Art = logo;
        m_joker.Art = jokerit;
    }

    public void SwitchStates() => ShowState(isActive: !m_activeState.Active);

    private static Challenge? ChooseChallengeToAnimate(Challenge? super, List<Challenge> regular)
    {
        // With the super challenge finished no bar moves. Otherwise it is tried first, then the
        // regular ones in order: a super at 0 and a regular one at 3 of 10, both in progress,
        // choose the regular one.
        if (super != null && IsChallengeFinished(super.Status))
            return null;
        return regular.Prepend(super).FirstOrDefault(challenge => challenge is { Status: ChallengeStatus.InProgress, Progress: > 0 });
    }

    private void Fill()
    {
        // Has to precede the clearing of Items: it stops the tutorial's loop over that list and
        // resets cards that must still exist.
        HideFTUE();
        Button_HideSuperUnlockedOverlay();
        Items.ForEach(item => item.Node.DestroyNow());
        Items.Clear();
        if (Store.DailyMissions is not [var mission, ..])
        {
            LoggerController.Warning("DailyMissionPopup -- no Daily Missions were found -- Hiding popup");
            Leave();
            return;
        }
        var isActive = !Store.DailyMissionAwarded;
        ShowState(isActive);
        if (isActive)
            CreateItems(mission);
        else
            ResetSuperMissionSeen();
        ShowScrollBarIfNeeded();
        CheckFTUE();
        // The tutorial keeps the list where it is. Without it, a prize waiting to be collected
        // takes precedence over a challenge in progress.
        if (!m_ftueOverlay.Active && (Items.Find(IsOf(ChallengeStatus.Completed)) ?? Items.Find(IsOf(ChallengeStatus.InProgress))) is { } next)
            m_scrollView.Show(next.Node, atOnce: true);

        static Predicate<DailyChallengeItem> IsOf(ChallengeStatus status) => item => item.Status == status;
    }

    /// <summary>
    /// Called after a fill and after the entrance, since either may come last. Three cards fit; a
    /// fourth turns scrolling on.
    /// </summary>
    private void ShowScrollBarIfNeeded() => m_scrollBar.Active = m_scrollView.Enabled = HasEntered && Items.Count > ItemsWithoutScrolling;

    private void CreateItems(Mission mission)
    {
        var regular = Store.DailyMissionChallenges.Where(challenge => !challenge.IsSuper).OrderBy(challenge => challenge.Order).ToList();
        var super = Store.DailyMissionChallenges.Find(challenge => challenge.IsSuper);
        // Chosen before any card is made, because AddItem compares each challenge with it.
        ChallengeToAnimate = ChooseChallengeToAnimate(super, regular);
        // The super challenge is left out of the list until every regular one is finished, and
        // then leads it.
        if (super != null && regular.TrueForAll(challenge => IsChallengeFinished(challenge.Status)))
        {
            AddItem(super);
            AnnounceSuperChallenge(mission, super);
        }
        regular.ForEach(AddItem);

        void AddItem(Challenge challenge)
        {
            var item = m_item.Open<DailyChallengeItem>(m_challengeList);
            item.Init(this, mission, challenge, animateProgress: challenge == ChallengeToAnimate);
            item.Node.Name = $"{mission.Mission_id}_{challenge.Order}";
            Items.Add(item);
        }
    }

    private void AnnounceSuperChallenge(Mission mission, Challenge super)
    {
        if (Flags.GetInt(SuperUnlockedFlag, -1) != 0)
            return;
        // Stored before the status is checked, so a super challenge that is not in progress uses
        // up the announcement without showing it.
        Flags.Set(SuperUnlockedFlag, 1);
        if (super.Status != ChallengeStatus.InProgress)
            return;
        m_superUnlockedOverlay.Active = true;
        // This extra card is not added to Items, so the tutorial and the scrolling pass over it.
        // Hiding the overlay destroys it.
        m_item.Open<DailyChallengeItem>(m_superPlace).Init(this, mission, super, animateProgress: false);
    }

    private void ShowState(bool isActive)
    {
        m_activeState.Active = isActive;
        m_completedState.Active = !isActive;
        counter?.Cancel();
        // Needs at least one mission in the store. AwaitNextDay can't run within this call; if it
        // did, the assignment would overwrite the polling timer it had just stored.
        counter = this.CountDown(isActive ? m_activeCounter : m_completedCounter, Store.DailyMissions[0].End_date, AwaitNextDay);
        if (!isActive)
            HideFTUE();
    }

    /// <summary>The controller asks for them.</summary>
    private void AwaitNextDay() => counter = Repeat(1, 1, () =>
    {
        // Only looks at the store. Once a current mission is there, Fill reaches ShowState, which
        // cancels this polling and starts the new countdown.
        if (Store.DailyMissions is [var mission, ..] && !mission.IsExpired())
            Fill();
    }, Clock.Real);
}
