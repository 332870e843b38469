using cardGames.models;
using common;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace cardGames.views;

/// <summary>The daily challenge in the table's strip. It reads the store whenever it is switched on, which is how its bar moves on after a match.</summary>
[Element]
public sealed class DailyMissionInGameView : OpeningStripPanel, ITopHeaderInTablePanel
{
    private const double SecondsBeforeEndTooltip = 3;

    private Engine.Timer? countdown;
    private TableBannerView? strip;

    public Text m_timerText = null!;
    public Node m_tooltipContainer = null!;
    public ProgressBar m_progressBarFill = null!;
    public Text m_progressBarText = null!;
    public Text m_title = null!;
    public Text m_description = null!;
    public Node m_unclaimedContainer = null!;
    public Text m_unclaimedText = null!;

    /// <summary>This panel has no intro, and never calls it.</summary>
    public Action<bool>? OnIntroAnimDone { get; set; }

    public bool IsTooltipOpen => m_tooltipContainer.IsActive;

    public void Button_OnClick()
    {
        if (!EndGameController.Instance.waitingForRematch && GameController.Instance.GameEnded && m_unclaimedContainer.Active)
        {
            CardGamesPopupManager.Instance.ShowDailyMissionsPopup(AddMode.ShowAndKeep, close_delegate: null);
        }
        else if (IsTooltipOpen)
        {
            CloseIfOpen();
        }
        else
        {
            strip?.RaiseCloseClicked();
            ShowAndHideTooltip();
        }
    }

    /// <summary>The clips call it when the panel is closed.</summary>
    public void OnTooltipHidden()
    {
        m_tooltipContainer.Active = false;
        strip?.HandleMissionPanel(show: false);
    }

    /// <summary>The clips call it when the panel begins to open, which may be just after it has closed.</summary>
    public void OnTooltipShown() => m_tooltipContainer.Active = true;

    /// <summary>The clips call it when the panel begins to grow over its neighbours' places.</summary>
    public void TakeWholeStrip() => strip?.HandleMissionPanel(show: true);

    public void ShowUnclaimedCounter()
    {
        var count = ModelManager.Instance.DailyMissionChallenges_Completed.Count;
        m_unclaimedContainer.Active = count > 0;
        m_unclaimedText.Content = $"{count}";
    }

    public void HideUnclaimedCounter() => m_unclaimedContainer.Active = false;

    public void MoveToEndGamePosition() => Node.Position = TableBannerView.EndGameShift;

    public void ResetPosition() => Node.Position = default;

    public void StopCountdown()
    {
        countdown?.Cancel();
        Node.Active = false;
    }

    protected override void OnEnabled()
    {
        if (ModelManager.Instance.DailyMissions is not [var mission, ..] || mission.GetActiveChallenge() is not { } challenge || mission.IsExpired())
        {
            StopCountdown();
            return;
        }
        m_title.Content = MissionController.Instance.GetTitleFromDailyChallenge(challenge);
        m_description.Content = MissionController.Instance.GetDescriptionFromDailyChallenge(challenge);
        Run(MissionController.FillFromLastShown(mission, challenge, new(m_progressBarFill, m_progressBarText)));
        countdown = this.CountDown(m_timerText, mission.End_date, StopCountdown);
        strip = Node.GetAbove<TableBannerView>();
        strip?.OnCloseClicked += CloseIfOpen;
        var isAtEnd = RummyModelManager.Instance.GetTable() is RummyTable { State: RummyGameState.EndGame };
        var animator = Node.Get<Animator>();
        animator?.SetSwitch("AtEnd", isAtEnd);
        animator?.SetSwitch("IsAlone", strip?.IsMissionAlone == true);
        if (isAtEnd)
            ShowAndHideTooltip(SecondsBeforeEndTooltip);
    }

    protected override void OnDisabled()
    {
        countdown?.Cancel();
        strip?.OnCloseClicked -= CloseIfOpen;
        OnTooltipHidden();
    }
}
