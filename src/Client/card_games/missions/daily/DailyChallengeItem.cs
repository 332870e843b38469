/*
 * Draws one daily challenge as a card and handles its buttons. Init stores the popup, mission and
 * challenge, fills in the texts and the prize, and picks the state node by the challenge's status.
 * The status properties and the click handling read those stored objects, so Init must come first.
 * While the tutorial holds the button, a click goes to the popup; otherwise it opens the lobby or
 * runs the subclass's CollectRewards.
 */
using cardGames.models;
using cardGames.views.popups;
using common;
using common.ims.model;
using common.utils;
using common.views;
using Engine;
using rummy.views;
using static cardGames.MissionController;

namespace cardGames.views;

/// <summary>One card of the daily missions' popup: locked, to be played, to be collected, or collected.</summary>
[Element]
public abstract class DailyChallengeItem : Component
{
    private const float WidthPerGood = 76;
    private const double GlowSeconds = 3;

    private bool advancesTutorial;

    public Node m_lockedState = null!;
    public Node m_activeState = null!;
    public Node m_awardedState = null!;
    public Visual m_completedGlow = null!;
    public Visual m_buttonGlow = null!;
    public Node m_ftueGlow = null!;
    public Node m_ftueBackground = null!;
    public Text[] m_titles = null!;
    public Picture[] m_icons = null!;
    public Text m_description = null!;
    public Node m_regularContainer = null!;
    public Node m_superContainer = null!;

    /// <summary>They are light, for the dark cards, and take <see cref="InkOnPaper"/> on a card of paper.</summary>
    public Text[] m_onCard = null!;

    public Button m_button = null!;
    public Button m_collectButton = null!;
    public ProgressBar m_progressBarFill = null!;
    public Text m_progressBarText = null!;
    public GoodsListView m_goodsView = null!;
    public Node m_coinsContainer = null!;
    public Text m_coinsText = null!;

    public SkiaSharp.SKColorF InkOnPaper { get; set; }

    public bool IsSuper => m_challenge.IsSuper;

    public ChallengeStatus Status => m_challenge.Status;

    protected DailyMissionPopup m_popup { get; private set; } = null!;

    protected Mission m_mission { get; private set; } = null!;

    protected Challenge m_challenge { get; private set; } = null!;

    private Animator Animator => Node.Get<Animator>()!;

    public void Init(DailyMissionPopup popup, Mission mission, Challenge challenge, bool animateProgress)
    {
        m_popup = popup;
        m_mission = mission;
        m_challenge = challenge;
        var missions = MissionController.Instance;
        var title = missions.GetTitleFromDailyChallenge(challenge);
        m_titles.Each(text => text.Content = title);
        m_icons.Each(icon => icon.Art = missions.GetMissionIcon(challenge));
        m_description.Content = missions.GetDescriptionFromDailyChallenge(challenge);
        // A collected card passes null, which hides both the coins and the goods.
        ShowPrize(challenge.Status == ChallengeStatus.Awarded ? null : challenge.GoodsList);
        switch (challenge.Status)
        {
            case ChallengeStatus.InProgress:
                Animator.SetTrigger("Active");
                // Only a super challenge in progress gets the dark card. A regular one in
                // progress, and any completed one, lies on paper.
                ShowActive(onPaper: !IsSuper, animateProgress);
                break;
            case ChallengeStatus.Completed:
                ShowActive(onPaper: true, animateProgress);
                SetActiveStateToCompleted();
                break;
            case ChallengeStatus.Locked:
                EnableState(m_lockedState);
                break;
            case ChallengeStatus.Awarded:
                EnableState(m_awardedState);
                break;
            default:
                // The three state nodes stay as they were here, though the texts and the prize are
                // already set.
                LoggerController.Warning("DailyChallengeItem -- error in switch -- challenge.Status");
                break;
        }
    }

    /// <summary>
    /// Phase 1 plays the first clip and any other number the second. The glow stays on until
    /// StopFtueAnimation.
    /// </summary>
    public void PlayFtueAnimation(int _phase)
    {
        m_ftueGlow.Active = true;
        Animator.Play(_phase == 1 ? "Phase_One" : "Phase_Two");
    }

    public void StopFtueAnimation()
    {
        Animator.Play("DailyMissionFTUEAnimation");
        m_ftueGlow.Active = false;
    }

    public void Set_ftue_background(bool active) => m_ftueBackground.Active = active;

    /// <param name="isFTUE">True lets the button advance the tutorial in place of its own action.</param>
    public void SetButtonState(bool isFTUE) => advancesTutorial = isFTUE;

    public void Button_ActiveStateClicked()
    {
        // This path leaves the buttons usable, because the same button is needed again once the
        // tutorial has moved on or ended.
        if (advancesTutorial)
        {
            m_popup.NextButton();
            return;
        }
        // Blocks both buttons before acting, so that a second click can't open the lobby or
        // collect twice. A subclass can release them through the same method.
        SetButtonsUsable(false);
        if (m_challenge.Status == ChallengeStatus.InProgress)
        {
            OpenLobby();
            return;
        }
        m_popup.HideFTUE();
        CollectRewards();
    }

    /// <summary>Closes the popup; in the lobby it also shows a world with tables that count.</summary>
    public void OpenLobby()
    {
        LobbyMainPanelView.Instance?.ShowWorldWith(table => MissionController.Instance.IsChallengeActiveInActiveMatch(m_challenge, table));
        PopupManager.Instance.HidePopup(m_popup);
    }

    protected abstract void CollectRewards();

    protected void SetButtonsUsable(bool usable) => m_button.Reacts = m_collectButton.Reacts = usable;

    /// <summary>
    /// The argument must be one of the three state nodes: that one goes on and the other two go
    /// off, so the states never overlap.
    /// </summary>
    private void EnableState(Node state)
    {
        m_lockedState.Active = state == m_lockedState;
        m_activeState.Active = state == m_activeState;
        m_awardedState.Active = state == m_awardedState;
    }

    private void ShowActive(bool onPaper, bool animateProgress)
    {
        EnableState(m_activeState);
        m_regularContainer.Active = onPaper;
        m_superContainer.Active = !onPaper;
        // Nothing in this class restores the light colour, so a card can't go from paper back to
        // dark. This works because the popup builds new cards at each fill.
        if (onPaper)
            m_onCard.Each(text => text.Color = InkOnPaper);
        var bar = new ChallengeBar(m_progressBarFill, m_progressBarText);
        // The animated fill is given a check that turns true once the popup has finished entering;
        // without animation the bar shows its final value at once.
        if (animateProgress)
            Run(FillFromLastShown(m_mission, m_challenge, bar, isSeen: () => m_popup.HasEntered));
        else
            bar.Show(m_challenge.Progress, m_challenge.TotalProgress);
    }

    /// <summary>
    /// Swaps the play button for the collect button and fades both glows in. No method swaps them
    /// back; a card for another status has to be a new one.
    /// </summary>
    private void SetActiveStateToCompleted()
    {
        m_button.Node.Active = false;
        m_collectButton.Node.Active = true;
        foreach (var glow in new[] { m_completedGlow, m_buttonGlow })
        {
            glow.Node.Active = true;
            glow.FadeTo(1, GlowSeconds, Ease.Out);
        }
    }

    private void ShowPrize(IMSGoodsList? goods)
    {
        // For null goods the comparison is false, so the container is hidden and the text below it
        // merely becomes a formatted 0.
        m_coinsContainer.Active = goods?.CoinsValue > 0;
        m_coinsText.Content = FormatUtils.FormatBuyInRoundDown(goods?.CoinsValue ?? 0);
        m_goodsView.Node.Active = goods is { HasNonCoinsItems: true };
        if (goods is not { HasNonCoinsItems: true })
            return;
        // The width has to be set before the next call, which is handed the node's size. Three
        // goods give 76 * 3 = 228.
        m_goodsView.Node.Width = WidthPerGood * goods.CountOfGoods;
        m_goodsView.InitGoodsListView(goods, m_goodsView.Node.Size, goods.CountOfGoods, row: 1, centerMode: false, activeTooltip: true, GoodsListType.AdditionalCoins);
    }
}
