using System.Collections;
using System.Numerics;
using cardGames;
using cardGames.quests;
using cardGames.quests.models;
using cardGames.views;
using common;
using common.ims.model;
using common.models;
using common.utils;
using common.views;
using Engine;
using QuestBar = cardGames.quests.views.ProgressView;

namespace rummy.views;

/// <summary>
/// The table's panel for a quest of the original kind. At a round's start it unfolds, shows momentum and stage, and folds again. On
/// the end screen it replays what the match has brought.
/// </summary>
[Element]
public sealed partial class GameQuestPanelView : Component, IGameQuestPanelView
{
    private const double SecondsOpen = 5;
    private const double FadeSeconds = .5;
    private const double SPIN_FADE = .55;
    private const double QUEST_PANEL_MOVE_TIME = .35;
    private const float MOMENTUM_BAR_GROW_TIME_MAX = .25f;
    private const float PROGRESS_BAR_GROW_TIME_MAX = 4;
    private const double PUNCH_TEXT_ANIM_TIME = .5;
    private const float PunchSize = .05f;
    private const float PANEL_OUT_POS_X = 25;
    private const float HiddenX = 500;

    /// <summary>Where the panel lies on the end screen: at the right edge, clear of the opponent and below the strip.</summary>
    private static readonly Vector2 endPlace = new(120, 144);

    private QuestStage m_startQuestStage = new();
    private QuestStage? m_endQuestStage;

    /// <summary>The quest's own record: what lapses or grows here does so for all views.</summary>
    private Momentum m_startMomentumData = new();

    private Momentum? m_endMomentumData;
    private Quest? m_updateQuestData;
    private EndGameQuestData? m_endGameQuestData;
    private Routine? sequence;
    private Routine? m_quest_momentum_timer_routine;
    private Engine.Timer? folding;
    private Motion? barMotion;
    private bool m_isEndScreen;

    /// <summary>Beside a second quest this panel may get one of the other kind. Its prizes wait until they are collected.</summary>
    private bool isBoostQuest;

    /// <summary>Presses do nothing meanwhile. The button itself stays enabled, or the whole panel would turn grey.</summary>
    private bool isMoving;

    /// <summary>Unfolded during play, the panel covers that of the mission.</summary>
    private bool isAboveMission;

    private bool hasOpened;
    private bool hasClosed;
    private int questBoostCount;

    /// <summary>What the match has paid for its stage, until it flies.</summary>
    private CoinHold? unseenPrize;

    public Group m_entirePanelCanvas = null!;
    public Group m_miniPanelCanvasGroup = null!;
    public GoodsListItemView m_questPrize = null!;
    public Group m_momentumPanelCanvasGroup = null!;
    public QuestBar m_momentumProgressBarView = null!;

    /// <summary>Stands on the panel's edge, whether it is open or folded.</summary>
    public Text m_factorText = null!;

    public Text m_momentumTimer = null!;
    public Node m_momentumTitle = null!;
    public Node m_maxMomentumTitle = null!;
    public Node m_maxMomentumParticles = null!;
    public Text m_stageNumber = null!;
    public Text m_questName = null!;
    public Group m_progressIndicationGroup = null!;
    public Text m_progress_text = null!;
    public ProgressBar m_progressBar_image = null!;
    public Node m_panelItemsHolder = null!;
    public Group m_sidePanelCanvasGroup = null!;
    public Group m_collectStageCoinsCanvasGroup = null!;
    public Group m_collectPartCanvasGroup = null!;
    public Button m_collectButton = null!;
    public Text m_stageCoinsText = null!;
    public GoodsListView m_goodsListView = null!;
    public Node m_flight_source = null!;
    public QuestBoostSummary questBoostHolder = null!;

    public Action<bool>? OnIntroAnimDone { get; set; }

    public bool IsOpen { get; private set; }

    private static QuestsController Quests => QuestsController.Instance;

    private static CardGamesSoundsController Sounds => CardGamesSoundsController.Instance;

    private Animator Animator => Node.Get<Animator>()!;

    public void InitPanel(Quest? quest, bool missionPanelPresent, bool newgame)
    {
        questBoostHolder.Node.Active = false;
        if (newgame)
            questBoostCount = 0;
        m_updateQuestData = null;
        // From the second round on it is there already, and fading in anew it would blink.
        var opacity = Node.IsActive ? m_entirePanelCanvas.Opacity : 0;
        Node.Active = true;
        m_entirePanelCanvas.Node.Position = default;
        ResetToStart();
        if (quest == null)
            return;
        m_entirePanelCanvas.Opacity = opacity;
        m_isEndScreen = false;
        isBoostQuest = quest.QuestVersion == QuestVersion.Boost;
        m_startQuestStage = quest.CurrentStageData.Copy();
        m_stageNumber.Content = $"Stage {m_startQuestStage.CurrentStageNum}";
        m_questName.Content = quest.QuestName;
        ShowFinalPrize(quest.Stages[^1].MainImsGoodsList ?? new());
        m_startMomentumData = quest.CurrentMomentumData;
        m_endMomentumData = null;
        m_endGameQuestData = null;
        m_startMomentumData.ResetIfLapsed();
        WriteFactor(m_startMomentumData.Factor);
        RunTimer(m_startMomentumData);
        sequence = Run(Unfold(isEndGame: false, FadeSeconds));
        folding = Delay(SecondsOpen, Close);
    }

    public void HideQuestView() => Node.Active = false;

    public void AddQuestBoost(QuestBoostAward award)
    {
        var isFirst = questBoostCount == 0;
        questBoostCount += QuestBoostSummary.BagsOf(award);
        questBoostHolder.Node.Active = true;
        if (isFirst)
            questBoostHolder.Show(award);
        else
            questBoostHolder.ChangeCount(questBoostCount, playPulseAnime: true);
    }

    public void SetQuestBoost(QuestBoostAward totalAward, bool endgame)
    {
        var hadBags = questBoostCount != 0;
        questBoostCount = QuestBoostSummary.BagsOf(totalAward);
        if (hadBags)
        {
            questBoostHolder.ChangeCount(questBoostCount, playPulseAnime: true);
            return;
        }
        questBoostHolder.Node.Active |= !endgame;
        questBoostHolder.Show(totalAward);
    }

    /// <summary>Has no effect here: this panel knows the end screen by its data.</summary>
    public void SetEndGame(bool value) { }

    public void EndGameDataArrived(Quest quest, EndGameQuestData endGameQuestData, bool skipping)
    {
        LoggerController.Write("Quest Data Update arrived");
        m_endQuestStage = quest.CurrentStageData;
        m_endMomentumData = quest.CurrentMomentumData;
        m_updateQuestData = quest;
        m_endGameQuestData = endGameQuestData;
        Node.Active = true;
        m_entirePanelCanvas.Node.Position = endPlace;
        ResetToStart();
        m_startMomentumData.ResetIfLapsed();
        m_startMomentumData.LeadTo(m_endMomentumData);
        // The old record's time may be up, and must not clear what the match has brought.
        RunTimer(m_endMomentumData);
        if (!isBoostQuest)
            unseenPrize = CardGamesPopupManager.Instance.HoldCoins(this, endGameQuestData.CoinsDelta);
        sequence = Run(Unfold(isEndGame: true, skipping ? 0 : FadeSeconds));
    }

    /// <summary>If the report of the match is late or lost, the panel would stay folded on the end screen, half behind that of the daily mission.</summary>
    public void LeaveWithoutReport()
    {
        if (m_endGameQuestData == null)
            HideQuestView();
    }

    public void ButtonPanelClicked()
    {
        LoggerController.Write("ButtonPanelClicked");
        if (isMoving || EndGameController.Instance.waitingForRematch)
            return;
        if (m_isEndScreen)
        {
            Quests.OpenQuestPopup();
            return;
        }
        questBoostHolder.Node.Active = false;
        if (IsOpen)
        {
            Close();
        }
        else
        {
            sequence?.Stop();
            sequence = Run(Open(isEndGame: false));
        }
    }

    public void ButtonCollecClicked()
    {
        if (!m_collectButton.Reacts || EndGameController.Instance.waitingForRematch)
            return;
        Sounds.CollectGlitter();
        Quests.ShowQuestAwardPopup();
        m_collectButton.Reacts = false;
        m_collectButton.Node.Active = m_collectPartCanvasGroup.Blocks = false;
        // If the prize isn't claimed now, the panel still leads to it.
        Run(CrossFade(m_collectPartCanvasGroup, m_sidePanelCanvasGroup));
    }

    public void CloseIfOpen()
    {
        if (!IsOpen || m_isEndScreen || !Node.IsActive)
            return;
        folding?.Cancel();
        sequence?.Stop();
        sequence = Run(Fold());
    }

    /// <summary>The clip that opens the panel calls it at its end.</summary>
    public void OpenDone() => hasOpened = true;

    /// <summary>The clip that closes the panel calls it at its end.</summary>
    public void CloseDone() => hasClosed = true;

    /// <summary>Clearing the table switches the strip off in the middle of anything. When it is back, the panel is folded.</summary>
    protected override void OnDisabled()
    {
        ResetToStart();
        m_entirePanelCanvas.Opacity = 1;
    }

    /// <summary>Folds the panel, and lets the strip's other panels go back to their places.</summary>
    private void Close()
    {
        CloseIfOpen();
        TableBannerView.Instance?.HandleQuestPanel(false);
    }

    private void ResetToStart()
    {
        folding?.Cancel();
        sequence?.Stop();
        barMotion?.Cancel();
        m_quest_momentum_timer_routine?.Stop();
        this.CancelTweens();
        unseenPrize?.Coins = 0;
        m_panelItemsHolder.X = HiddenX;
        m_miniPanelCanvasGroup.Opacity = m_sidePanelCanvasGroup.Opacity = 1;
        m_collectPartCanvasGroup.Opacity = m_collectStageCoinsCanvasGroup.Opacity = m_entirePanelCanvas.Opacity = 0;
        m_collectPartCanvasGroup.Blocks = false;
        m_progressIndicationGroup.Opacity = m_momentumTimer.Opacity = 0;
        m_questPrize.Node.Scale = m_momentumTitle.Scale = new(1);
        m_momentumPanelCanvasGroup.Node.Active = false;
        m_maxMomentumTitle.Active = m_maxMomentumParticles.Active = false;
        m_momentumTitle.Active = true;
        IsOpen = false;
        m_goodsListView.DeleteCurrGoodsList();
        isMoving = false;
        RaiseAboveMission(false);
        Animator.ClearTrigger("Open");
        Animator.ClearTrigger("OpenAtEnd");
        Animator.ClearTrigger("Close");
        Animator.SetTrigger("Reset");
    }

    private void ShowFinalPrize(IMSGoodsList prize)
    {
        var sorted = new IMSGoodsList(prize) { Packs = [.. prize.Packs.OrderByDescending(pack => pack.maxRarity)] };
        m_questPrize.Node.Active = !sorted.IsEmpty;
        if (!sorted.IsEmpty)
            m_questPrize.Init(sorted, sorted.GetTypeFromGoods(out _), itemIndex: 0, shopdisplay: true);
    }

    private void WriteFactor(double factor) => m_factorText.Content = $"{factor:0.##}X";

    private void RunTimer(Momentum momentum)
    {
        m_quest_momentum_timer_routine?.Stop();
        if (momentum.HasLapsed)
            MomentumTimerExpired(momentum);
        else if (Node.IsActive)
        {
            var left = TimeSpan.FromSeconds(DateUtils.TotalSeconds(momentum.EndDate));
            m_quest_momentum_timer_routine = Run(QuestsController.RunTimer(left, m_momentumTimer, "Reset: ", () => MomentumTimerExpired(momentum)));
        }
    }

    /// <param name="momentum">May belong to an object of the quest that a newer list has replaced.</param>
    private void MomentumTimerExpired(Momentum momentum)
    {
        momentum.ResetIfLapsed();
        m_momentumTimer.Opacity = 0;
        WriteFactor(1);
        m_momentumProgressBarView.UpdateProgresBar(0);
        Quests.ClearQuestMomentumData();
        Quests.FireEmptyDataReceivedEvent();
    }

    private IEnumerator Unfold(bool isEndGame, double fadeSeconds)
    {
        yield return null;
        TableBannerView.Instance?.HandleQuestPanel(true);
        yield return m_entirePanelCanvas.FadeTo(1, fadeSeconds);
        yield return null;
        yield return Open(isEndGame);
    }

    private IEnumerator Open(bool isEndGame)
    {
        TableBannerView.Instance?.HandleQuestPanel(true);
        isMoving = true;
        RaiseAboveMission(!isEndGame);
        WriteFactor(m_startMomentumData.Factor);
        m_momentumProgressBarView.UpdateProgresBar(0);
        m_momentumPanelCanvasGroup.Opacity = 0;
        m_momentumPanelCanvasGroup.Node.Active = true;
        m_momentumPanelCanvasGroup.FadeTo(1, SPIN_FADE, Ease.Circ.InOut);
        m_miniPanelCanvasGroup.FadeTo(0, SPIN_FADE, Ease.Circ.InOut);
        Sounds.QuestSpin(slider: false);
        hasOpened = false;
        Animator.SetTrigger(isEndGame ? "OpenAtEnd" : "Open");
        yield return Wait.Until(() => hasOpened);

        m_momentumTimer.Opacity = (m_endMomentumData ?? m_startMomentumData).HasLapsed ? 0 : 1;
        if (isEndGame)
            questBoostHolder.Node.Active = false;
        yield return FillMomentum();
        Sounds.MomentumNumber();
        yield return m_factorText.PunchScale(PunchSize, PUNCH_TEXT_ANIM_TIME);
        IsOpen = true;
        m_isEndScreen = isEndGame;
        // On the end screen the bar fills anew once it is in sight.
        if (isEndGame)
            m_progressBar_image.Amount = 0;
        else
            yield return ShowStage(secondsPerBar: 0);
        Sounds.QuestSpin(slider: true);
        yield return m_panelItemsHolder.MoveXTo(PANEL_OUT_POS_X, QUEST_PANEL_MOVE_TIME, Ease.Linear);
        m_progressIndicationGroup.FadeTo(1, .25);
        if (isEndGame)
            yield return ShowStage(PROGRESS_BAR_GROW_TIME_MAX);
        else if (questBoostCount > 0)
            ShowBoostCounter();
    }

    private IEnumerator Fold()
    {
        m_progressIndicationGroup.FadeTo(0, .25);
        isMoving = true;
        Sounds.QuestSpin(slider: true);
        yield return m_panelItemsHolder.MoveXTo(HiddenX, QUEST_PANEL_MOVE_TIME, Ease.Linear, delay: .25);
        Sounds.QuestSpin(slider: false);
        hasClosed = false;
        Animator.SetTrigger("Close");
        m_momentumPanelCanvasGroup.FadeTo(0, .1);
        m_miniPanelCanvasGroup.FadeTo(1, SPIN_FADE, Ease.Circ.InOut);
        yield return Wait.Until(() => hasClosed);
        m_momentumPanelCanvasGroup.Node.Active = false;
        if (questBoostCount > 0)
            ShowBoostCounter();
        IsOpen = false;
        isMoving = false;
        RaiseAboveMission(false);
    }

    private void RaiseAboveMission(bool value)
    {
        if (isAboveMission == value)
            return;
        isAboveMission = value;
        Node.Get<Canvas>()?.Order += value ? 1 : -1;
    }

    private void ShowBoostCounter()
    {
        questBoostHolder.Node.Active = true;
        questBoostHolder.Node.Get<Animator>()?.SetTrigger("Show");
    }
}
