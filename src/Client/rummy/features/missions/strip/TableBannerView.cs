using System.Numerics;
using cardGames;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using cardGames.topicals.models;
using cardGames.views;
using common;
using common.utils;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>
/// The strip beside the table: the panels of the daily mission, the quest and the timed event, and two places for the server's
/// banners. It only places, shows and hides them; each fills itself. Its heights count upwards.
/// </summary>
[Element]
public sealed partial class TableBannerView : Component
{
    public enum Item { Banner1, Banner2, Missions, Quests, Topicals }

    /// <summary>
    /// The height to which the other panels slide, out of the open mission panel's way. On the end screen a boost quest has its
    /// momentum and its prizes below it, and none of them may stop over the coins.
    /// </summary>
    public const float ICONS_POS_Y = 400;

    /// <summary>Moves the panels below the end screen's coin box, to its right edge.</summary>
    public static readonly Vector2 EndGameShift = new(40, 20);

    private const float HolderHeight = -10;
    private const float MissionHeight = -25;
    private const float ParkedQuestHeight = 400;
    private const double SecondsToRest = .8;
    private const double SecondsAside = .2;

    private readonly List<Motion> slides = [];
    private Action? closeMissionTooltip;
    private Node? m_quest;
    private Tween? fade;

    /// <summary>A beginner at a Gin table sees the panels only when the match is over.</summary>
    private bool sparesBeginner;

    /// <summary>Holds the panels of the upper right corner.</summary>
    public Group m_panels = null!;

    /// <summary>Its first child is for the daily mission, the second for the mission with friends.</summary>
    public Node m_missionParent = null!;

    public Node m_mission = null!;

    /// <summary>Its first child is for an original quest, the second for a boost quest.</summary>
    public Node m_questParent = null!;

    public Node m_questBoostTransform = null!;
    public Node m_topicalsParent = null!;
    public Node m_topicals = null!;

    public DailyMissionInGameView dailyMissionInGameView = null!;
    public TopicalsInGameView topicalsInGameView = null!;

    /// <summary>The drawing order of the quest and mission panels during a match.</summary>
    public int startingLayer = 21000;

    public float TopicalYStartingLocation = -25;
    public float QuestYStartingLocation = -20;

    /// <summary>A strip at the left side has no mission panel, and shows its first banner only after the match.</summary>
    public bool isTopBanner = true;

    public static TableBannerView? Instance => Singles.Find<TableBannerView>();

    /// <summary>Which panels are active, by <see cref="Item"/>. Empty until <see cref="Init"/>.</summary>
    public bool[] ActivePanel { get; private set; } = [];

    /// <summary>The panel of the quest or of the timed event, whichever was bound last.</summary>
    public ITopHeaderInTablePanel? InGamePanel { get; private set; }

    /// <summary>Null unless the quest panel in use is the boost one.</summary>
    public GameQuestBoostPanelView? GameQuestBoostPanelView => m_quest?.Get<GameQuestBoostPanelView>();

    public bool IsQuestPanelActive { get; set; }

    public bool IsTopicalPanelActive { get; set; }

    /// <summary>False while the event's panel has made way for that of the mission.</summary>
    public bool HasRoomForAwards => m_topicals.Y > 0;

    private static MissionController Missions => MissionController.Instance;

    private static NewTopicalsController Topicals => NewTopicalsController.instance;

    /// <summary>True if no quest or event stands beside the daily mission. The end screen shows a quest of the original kind below it.</summary>
    public bool IsMissionAlone => !m_topicalsParent.Active && !(m_questParent.Active && GameQuestBoostPanelView != null);

    private bool IsSetUp => ActivePanel.Length > 0;

    /// <summary>False while a lesson has its buttons in the same corner.</summary>
    public bool ShowsPanels { get; set { field = value; FadePanels(); } } = true;

    /// <summary>True while the opponent's open hand needs the panels' place.</summary>
    public bool IsHandOpen { get; set { field = value; FadePanels(); } }

    /// <summary>Sets the strip up for a new match, a rematch or a rebuilt table. The argument changes nothing.</summary>
    public void Init(bool isFromLoseFocus)
    {
        ActivePanel = new bool[Enum.GetValues<Item>().Length];
        IsHandOpen = false;
        sparesBeginner = GinFTUERulesController.Instance is { IsForBeginner: true };
        FadePanels(seconds: 0);
        HandleBannerClearButton(false);
        ShownBanners = true;
        HandleMissions();
        HandleQuest();
        HandleTopical();
        SetBanners();
        ResetAll();
    }

    public void EndGame()
    {
        sparesBeginner = false;
        FadePanels();
        if (!isTopBanner)
        {
            m_banner2.Active = false;
            ShowBanner(m_banner1, BANNER1);
        }
        HandleEndGameFromTop();
    }

    public void HandleEndGameFromTop()
    {
        if (!IsSetUp)
            return;
        IsHandOpen = false;
        m_missionParent.Active = ActivePanel[(int)Item.Missions] = Missions.ShouldShowDailyMissionButtonInGame();
        if (QuestsController.Instance.IsPanelAtTable)
            m_questParent.Active = ActivePanel[(int)Item.Quests] = true;
        if (!Topicals.IsActive || !Topicals.IsTopicalActiveOnTable)
            return;
        m_topicalsParent.Active = ActivePanel[(int)Item.Topicals] = true;
        topicalsInGameView.Clickable = false;
    }

    /// <summary>Missions may open with the level that the match has brought, and those of a new day may come during it.</summary>
    public void ShowNewMission()
    {
        if (!IsSetUp || dailyMissionInGameView.Node.IsActive)
            return;
        m_missionParent.Active = ActivePanel[(int)Item.Missions] = Missions.ShouldShowDailyMissionButtonInGame();
        // The panel switches itself off at the end of its day.
        dailyMissionInGameView.Node.Active = true;
    }

    /// <summary>The open panel needs the whole strip, so the others fold and move up until it closes.</summary>
    public void HandleMissionPanel(bool show)
    {
        if (show)
            InGamePanel?.CloseIfOpen();
        SetOpenPanel(Item.Missions, show);
    }

    public void HandleQuestPanel(bool show) => SetOpenPanel(Item.Quests, show);

    /// <summary>Shows the panel of the active quest, or that of the timed event, and makes it the <see cref="InGamePanel"/>.</summary>
    public void UpdateGamePanelReference(bool isQuest)
    {
        if (isQuest && QuestsController.Instance.GetActiveQuest() is { } quest)
        {
            m_quest = SetSinglePanelAsActive(quest.QuestVersion == QuestVersion.Boost ? 1 : 0);
            m_questParent.Active = true;
            InGamePanel = m_quest.Get<ITopHeaderInTablePanel>();
        }
        else if (!isQuest && Topicals.IsTopicalActiveOnTable)
        {
            m_topicalsParent.Active = true;
            InGamePanel = topicalsInGameView;
        }
    }

    public void UpdateUnclaimedDaily() => dailyMissionInGameView.ShowUnclaimedCounter();

    public void TurnOff() => Node.Active = false;

    public void HideAllPanels() => m_bannersHolder.Active = m_missionParent.Active = m_topicalsParent.Active = false;

    public Node GetQuestBannerLocation() => m_questParent;

    public Vector2 GetQuestBoostWorldPosition() => m_questBoostTransform.CanvasPosition;

    public void OverrideSortingOrderForQuestAndMission() => OverrideSortingOrderForQuestAndMission(startingLayer);

    /// <summary>The canvases below each parent keep their order among themselves.</summary>
    public void OverrideSortingOrderForQuestAndMission(int sortingOrder)
    {
        foreach (var parent in new[] { m_questParent, m_missionParent, m_topicalsParent })
        {
            var canvases = parent.AllBelow<Canvas>().ToList();
            var shift = sortingOrder - (canvases.FirstOrDefault()?.Order ?? 0);
            canvases.ForEach(canvas => canvas.Order += shift);
        }
    }

    /// <summary>Moves the panels of the daily mission and of a boost quest to their places on the end screen, and shows the counter of unclaimed prizes.</summary>
    public void MovePanelsToEndGamePositions()
    {
        dailyMissionInGameView.ShowUnclaimedCounter();
        dailyMissionInGameView.MoveToEndGamePosition();
        GameQuestBoostPanelView?.MoveToEndGamePosition();
        m_quest?.Get<GameQuestPanelView>()?.LeaveWithoutReport();
    }

    public void MakeTopicalPanelClickable() => topicalsInGameView.Clickable = true;

    /// <summary>Puts both panels back in their places and hides their counters of unclaimed prizes.</summary>
    public void ResetMissionAndTopicalPanels()
    {
        dailyMissionInGameView.ResetPosition();
        dailyMissionInGameView.HideUnclaimedCounter();
        topicalsInGameView.ResetPosition();
        topicalsInGameView.HideUnclaimedCounter();
    }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        this.CloseWithBackKey(() => m_closeBanner.Active, Button_CloseTooltip);
        var topicals = Topicals;
        topicals.OnTopicalsDataReceived += HideEndedTopical;
        AtEnd(() => topicals.OnTopicalsDataReceived -= HideEndedTopical);
    }

    private void HideEndedTopical(TopicalModel? topical)
    {
        if (topical == null)
            m_topicalsParent.Active = false;
    }

    private void FadePanels(double seconds = SecondsAside)
    {
        var isShown = ShowsPanels && !IsHandOpen && !sparesBeginner;
        // A click must not open a panel that nobody sees.
        m_panels.Blocks = isShown;
        fade?.Cancel();
        fade = m_panels.FadeTo(isShown ? 1 : 0, seconds);
    }

    private void HandleMissions()
    {
        // Switching the panel off first makes it read the mission anew, also for a rematch.
        m_missionParent.Active = false;
        ActivePanel[(int)Item.Missions] = isTopBanner && Missions.ShouldShowDailyMissionButtonInGame();
        if (!ActivePanel[(int)Item.Missions])
            return;
        var isDaily = Missions.GetCurrMissionType() != Mission.MissionTypes.PWF;
        m_missionParent.Children[0].Active = dailyMissionInGameView.Node.Active = isDaily;
        m_missionParent.Children[1].Active = !isDaily;
        m_missionParent.Active = true;
        if (!isDaily || ModelManager.Instance.GetTable()?.GetRoundNumber() != 1)
            return;
        closeMissionTooltip = dailyMissionInGameView.CloseIfOpen;
        dailyMissionInGameView.ShowAndHideTooltip();
    }

    private void HandleQuest()
    {
        // A rematch finds the panels of the match before it.
        m_questParent.Active = ActivePanel[(int)Item.Quests] = QuestsController.Instance.IsQuestPlayedAtTable;
        if (m_questParent.Active)
            UpdateGamePanelReference(isQuest: true);
    }

    private void HandleTopical()
    {
        var counts = Topicals.IsActive && Topicals.GetActiveLobbyTableDataForMatch(ModelManager.Instance.GetActiveMatch()?.Match) != null;
        m_topicalsParent.Active = topicalsInGameView.Node.Active = ActivePanel[(int)Item.Topicals] = counts;
        if (counts)
            Topicals.NewRoundStarted(newGame: false, ActivePanel[(int)Item.Missions]);
    }

    private Node SetSinglePanelAsActive(int panelNum)
    {
        m_questParent.Children.Each((panel, index) =>
        {
            panel.Active = index == panelNum;
            panel.Y = -(index == panelNum ? QuestYStartingLocation : ParkedQuestHeight);
        });
        return m_questParent.Children[panelNum];
    }

    private void SetOpenPanel(Item panel, bool isOpen)
    {
        // Whoever has given way to another panel closes too, and must not move that one.
        if (!IsSetUp || (!isOpen && !ActivePanel[(int)panel]))
            return;
        ActivePanel[(int)Item.Missions] = ActivePanel[(int)Item.Quests] = ActivePanel[(int)Item.Topicals] = false;
        ActivePanel[(int)panel] = isOpen;
        UpdateTableFeatures();
    }

    private void UpdateTableFeatures()
    {
        if (ActivePanel[(int)Item.Missions])
        {
            CloseAllTooltips();
            Slide(SecondsAside, (m_quest, ICONS_POS_Y), (m_topicals, ICONS_POS_Y));
        }
        else if (ActivePanel[(int)Item.Quests])
        {
            CloseAllTooltips();
            closeMissionTooltip?.Invoke();
            // At the first deal both open by themselves, and the mission has just sent the quest away.
            ResetAll(SecondsAside);
        }
        else
        {
            ShownBanners = true;
            ResetAll();
        }
    }

    private void ResetAll(double seconds = SecondsToRest)
    {
        Slide(seconds, (m_bannersHolder, HolderHeight), (m_quest, QuestYStartingLocation), (m_mission, MissionHeight), (m_topicals, TopicalYStartingLocation));
        // Awards may have waited for the event's panel, which is the last of these.
        slides[^1].Then(Topicals.PlayRewardAnimations);
    }

    /// <summary>A slide cuts off the one before, or the slow way back would outlast a quick way out.</summary>
    private void Slide(double seconds, params (Node? Panel, float Height)[] targets)
    {
        slides.ForEach(slide => slide.Cancel());
        slides.Reset(targets.Select(target => target.Panel?.MoveYTo(-target.Height, seconds, Ease.In)).NotNull());
    }
}
