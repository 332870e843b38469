/*
 * Shows a balance of points against the threshold of the current stage, as a percentage bar, a
 * points bar and a text. InitPanel and PlayEndGameFlow both reset the panel, then fade it in and
 * run PlayIntro, which opens the sliding part; a skipped end goes straight to the final values.
 * Points that arrive during play go through AddTopicalPoints, whose stage fills wait for one
 * another. All of these share the balance and threshold fields, from which Ratio and ProgressText
 * are derived, so the fields must be set before anything is drawn.
 */
using System.Collections;
using cardGames;
using cardGames.topicals.models;
using common;
using Engine;
using rummy.controllers;
using QuestProgressView = cardGames.quests.views.ProgressView;

namespace rummy.views;

/// <summary>
/// A timed event's panel for tables that have a place of their own for it. It opens for a moment when a match begins, names the ways
/// to earn points in turn, and after the match shows what it has brought. The usual strip has <see cref="TopicalsInGameView"/> instead.
/// </summary>
[Element]
public sealed class GameTopicalPanelView : Component, IGameTopicalPanelView
{
    private const float OFFSET_Y = 150;
    private const float ClosedX = 500;
    /// <summary>
    /// Used after a match when the daily mission's button is shown as well; otherwise x is 0.
    /// </summary>
    private const float BesideMissionX = 160;
    private const double SlideSeconds = .5;
    private const double FadeSeconds = .5;
    private const double TextFadeSeconds = .3;
    private const double SecondsBeforeProgress = 2;

    private readonly List<string> m_eventsTexts = [];
    private long m_topicalBalance;
    private long m_topicalStageThreshold;
    private TopicalModel? m_startTopicalData;
    /// <summary>
    /// Decides what a click on the panel does: collect after a match, open or close during it.
    /// </summary>
    private bool m_endGame;
    private bool m_isPanelOpen;
    /// <summary>
    /// Taken once at creation; ResetPanel puts the panel back here after the end of a match has
    /// moved it.
    /// </summary>
    private float m_panelStartPositionX;
    private Routine? intro;
    private Routine? events;
    /// <summary>
    /// The newest stage fill, which may itself still be waiting for an earlier one.
    /// </summary>
    private Routine? stageFill;
    private Motion? pointsFill;

    public double PROGRESS_BAR_VISUALLY_NOTICEABLE_DURATION = .4;
    public double TIME_TO_SHOW_EACH_EVENT = 5;
    public double TIME_TO_SHOW_PANEL_OPEN = 3;
    public Group entirePanelCanvas = null!;
    public QuestProgressView stagePercentProgressView = null!;
    public QuestProgressView topicalPointsProgressView = null!;

    /// <summary>Slides out from behind the panel.</summary>
    public Node topicalStatusMaskablePanelRect = null!;
    public Node inGameTopicalRect = null!;
    public Button openPanelButton = null!;
    public Text stagePercentText = null!;
    public Text stageProgressText = null!;
    public Text eventDescriptionText = null!;
    public Node collectGroup = null!;
    public Node collectButton = null!;
    public Picture topicalIcon = null!;
    public Picture topicalActiveLootboxIcon = null!;
    public Node m_expiredGameObject = null!;
    public Node m_chestFullEffect = null!;

    /// <summary>
    /// Called in the intro after a match, with false, once the stage bar has been filled. The
    /// skipped flow and the intro of a new match do not call it.
    /// </summary>
    public Action<bool>? OnIntroAnimDone { get; set; }

    private static NewTopicalsController Events => NewTopicalsController.instance;

    /// <summary>
    /// May exceed 1: 150 points of 100 give 1.5, so the bars are given at most 1. A threshold of
    /// zero counts as full, which also avoids a division by zero.
    /// </summary>
    private float Ratio => m_topicalStageThreshold == 0 ? 1 : (float)m_topicalBalance / m_topicalStageThreshold;

    private string ProgressText => m_topicalStageThreshold == 0 ? "Free Chest!" : $"{m_topicalBalance}/{m_topicalStageThreshold}";

    public void InitPanel(TopicalModel? topicalModel, bool missionPanelPresent, bool newGame)
    {
        m_endGame = false;
        m_startTopicalData = topicalModel;
        // The reset comes before the null check, so a missing topical still stops old animations
        // and closes the panel.
        ResetPanel();
        if (topicalModel == null)
        {
            LoggerController.Error("Topical panel with initialized without Topical");
            return;
        }
        // Without a loaded sprite the icon keeps its picture.
        topicalIcon.Art = Events.GetLoadedTopicalSprite("small") ?? topicalIcon.Art;
        stageProgressText.Node.Active = true;
        var (points, target) = Events.GetCurrentRelativeProgression(relativeProgression: false);
        ShowValues(points, target);
        NameEvents(topicalModel.DefilteredData.FirstOrDefault());
        FadeIn(endGame: false);
    }

    public void HideTopicalView()
    {
        // In the lobby scene the panel itself stays active and just loses its effect.
        if (!LobbyController.Instance.IsLobbyScene)
            Node.Active = false;
        m_chestFullEffect.Active = false;
    }

    public void AddTopicalPoints(TopicalAward award)
    {
        (m_topicalBalance, m_topicalStageThreshold) = (award.TopicalPointsBalance, award.StageThreshold);
        // The new balance is already stored, so it counts in the next drawing even though nothing
        // moves now.
        if (award.GameEventId == NewTopicalsController.NoTableEvent)
            return;
        if (m_isPanelOpen)
            FillPoints();
        FillStage(delay: 0);
    }

    public void SetTopicalPoints(TopicalAward totalAward, bool endGame) => ShowValues(totalAward.TopicalPointsBalance, totalAward.StageThreshold);

    public void PlayEndGameFlow(TopicalModel? newTopicalData, bool skipping)
    {
        LoggerController.Write("Topical Endgame flow started");
        // Must come before the fields are set and the panel is placed, since it also moves the
        // panel back to its starting x.
        ResetPanel();
        m_endGame = true;
        m_topicalBalance = newTopicalData?.TopicalPoints ?? 0;
        m_topicalStageThreshold = Events.GetCurrentRelativeProgression(relativeProgression: false).Target;
        var x = MissionController.Instance.ShouldShowDailyMissionButtonInGame() ? BesideMissionX : 0;
        inGameTopicalRect.Position = new(x, OFFSET_Y);
        if (!skipping)
        {
            FadeIn(endGame: true);
            return;
        }
        // Skipping shows at once what the intro would have animated.
        ShowValues(m_topicalBalance, m_topicalStageThreshold);
        if (!m_isPanelOpen)
            TogglePanel(updateTableBannerView: true);
        UpdateCollectButton();
        entirePanelCanvas.FadeTo(1, FadeSeconds);
        openPanelButton.Reacts = true;
    }

    public void CloseIfOpen()
    {
        if (m_isPanelOpen)
            TogglePanel(updateTableBannerView: false);
    }

    /// <param name="updateTableBannerView">Also makes room among the strip's panels.</param>
    public void TogglePanel(bool updateTableBannerView)
    {
        // The flag changes at once, while the slide takes half a second; it tells where the panel
        // is heading.
        m_isPanelOpen = !m_isPanelOpen;
        topicalStatusMaskablePanelRect.MoveXTo(m_isPanelOpen ? 0 : ClosedX, SlideSeconds);
        if (updateTableBannerView)
            TableBannerView.Instance?.HandleQuestPanel(m_isPanelOpen);
    }

    public void ButtonPanelClicked()
    {
        if (m_endGame)
            ButtonCollectClicked();
        else
            TogglePanel(updateTableBannerView: true);
    }

    public void ButtonCollectClicked()
    {
        Events.OpenTopicalPopup(AddMode.ShowAndRemove);
        HideTopicalView();
    }

    protected override void OnCreated() => m_panelStartPositionX = inGameTopicalRect.X;

    protected override void OnStarted()
    {
        m_chestFullEffect.Active = false;
        // Kept in a local so that the handlers are removed from the controller they were added to.
        var controller = Events;
        controller.OnTopicalsDataReceived += OnTopicalsDataReceived;
        controller.OnTopicalExpired += OnTopicalExpired;
        AtEnd(() =>
        {
            controller.OnTopicalsDataReceived -= OnTopicalsDataReceived;
            controller.OnTopicalExpired -= OnTopicalExpired;
        });
    }

    /// <summary>Ends whatever the panel was doing, and closes it.</summary>
    private void ResetPanel()
    {
        // The routine that names the events is not among these; NameEvents stops it before it
        // starts another.
        intro?.Stop();
        stageFill?.Stop();
        pointsFill?.Cancel();
        topicalStatusMaskablePanelRect.X = ClosedX;
        inGameTopicalRect.X = m_panelStartPositionX;
        m_isPanelOpen = false;
        collectGroup.Active = collectButton.Active = false;
        Node.Active = true;
        openPanelButton.Reacts = true;
        m_expiredGameObject.Active = m_chestFullEffect.Active = false;
    }

    private void NameEvents(TopicalDefilteredData? filter)
    {
        eventDescriptionText.Node.Active = true;
        events?.Stop();
        m_eventsTexts.Clear();
        // Events with the id 0 are left out, and a missing filter gives an empty list.
        m_eventsTexts.AddRange(filter?.TopicalEvents.Where(each => each.EventId != 0).Select(each => each.ToEvent().ToString()) ?? []);
        // With one event the text is simply set; the fading routine is needed from two on.
        if (m_eventsTexts.Count == 0)
            LoggerController.Error("Topicals panel Ingame was initialized without events");
        else if (m_eventsTexts.Count == 1)
            eventDescriptionText.Content = m_eventsTexts[0] + "\nto earn";
        else
            events = Run(ShowEventsInTurn());
    }

    private IEnumerator ShowEventsInTurn()
    {
        // Runs until it is stopped. With three texts the fifth showing has shown = 4, and 4 % 3
        // picks the second text.
        for (var shown = 0; ; shown++)
        {
            eventDescriptionText.Content = m_eventsTexts[shown % m_eventsTexts.Count] + "\nto earn";
            yield return eventDescriptionText.FadeTo(1, TextFadeSeconds);
            yield return Wait.Seconds(TIME_TO_SHOW_EACH_EVENT, Clock.Real);
            yield return eventDescriptionText.FadeTo(0, TextFadeSeconds);
        }
    }

    private void FadeIn(bool endGame)
    {
        var fade = entirePanelCanvas.FadeTo(1, FadeSeconds);
        // The fade starts in any case, but the intro is run just when the node is active.
        if (Node.IsActive)
            intro = Run(PlayIntro(fade, endGame));
    }

    private IEnumerator PlayIntro(Motion fade, bool endGame)
    {
        yield return fade;
        yield return null;
        m_endGame = endGame;
        // Clicks are ignored until the intro ends, so that they cannot cross its own opening and
        // closing.
        openPanelButton.Reacts = false;
        if (endGame)
        {
            TableBannerView.Instance?.HandleQuestPanel(show: true);
            UpdateCollectButton();
            FillStage(SecondsBeforeProgress);
            // With no points FillStage starts nothing, and the intro goes on without a wait.
            while (stageFill is { IsRunning: true })
                yield return null;
            OnIntroAnimDone?.Invoke(false);
            // The panel may be open already, and a toggle would then close it.
            if (!m_isPanelOpen)
                TogglePanel(updateTableBannerView: false);
            FillPoints();
        }
        else
        {
            topicalPointsProgressView.UpdateProgresBar(1);
            TogglePanel(updateTableBannerView: true);
            yield return Wait.Seconds(TIME_TO_SHOW_PANEL_OPEN, Clock.Real);
            // Closes what was opened above, after three seconds of real time by default.
            TogglePanel(updateTableBannerView: true);
        }
        openPanelButton.Reacts = true;
    }

    private void FillPoints()
    {
        // Two fills at once would both write to the bar. The new one starts from the amount now
        // shown, and the text changes when it is done.
        pointsFill?.Cancel();
        var bar = topicalPointsProgressView;
        pointsFill = this.Animate(bar.ProgressBar_image.Amount, Math.Min(Ratio, 1), PROGRESS_BAR_VISUALLY_NOTICEABLE_DURATION, bar.UpdateProgresBar, Ease.Linear)
            .Then(() => stageProgressText.Content = ProgressText);
    }

    /// <summary>Follows a fill that is still running.</summary>
    private void FillStage(double delay)
    {
        // The old routine is passed on before the field takes the new one, so quick awards form a
        // chain and fill one after another. At a ratio of 0 there is nothing to fill.
        if (Ratio != 0 && Node.IsActive)
            stageFill = Run(FillAfter(stageFill, Ratio, delay));
    }

    private IEnumerator FillAfter(Routine? before, float ratio, double delay)
    {
        while (before is { IsRunning: true })
            yield return null;
        // The delay counts from the end of the earlier fill.
        yield return Wait.Seconds(delay);
        // The ratio was fixed when the fill was asked for, whereas the text below reads the newest
        // points. It comes uncapped, and ShowStage limits what is shown.
        var fill = this.Animate(stagePercentProgressView.ProgressBar_image.Amount, ratio, PROGRESS_BAR_VISUALLY_NOTICEABLE_DURATION, ShowStage, Ease.Linear);
        yield return fill;
        stageProgressText.Content = ProgressText;
        m_chestFullEffect.Active = ratio >= 1;
    }

    private void ShowStage(float ratio)
    {
        stagePercentProgressView.UpdateProgresBar(Math.Min(ratio, 1));
        // The cast cuts off the fraction, so .456 shows 45%. Rounding to three places first keeps
        // a product such as 28.99999 from showing as 28 instead of 29. A ratio of 1.5 shows 100%.
        stagePercentText.Content = $"{Math.Min((int)MathF.Round(ratio * 100, 3), 100)}%";
    }

    /// <summary>
    /// Draws everything at once, without animation; the animated ways are FillStage and FillPoints.
    /// </summary>
    private void ShowValues(long balance, long target)
    {
        (m_topicalBalance, m_topicalStageThreshold) = (balance, target);
        ShowStage(Ratio);
        topicalPointsProgressView.UpdateProgresBar(Math.Min(Ratio, 1));
        stageProgressText.Content = ProgressText;
        m_chestFullEffect.Active = Ratio >= 1;
    }

    private void UpdateCollectButton()
    {
        var (points, target) = Events.GetCurrentRelativeProgression(relativeProgression: false);
        // A target of zero offers nothing to collect here, although Ratio treats it as full.
        var isReached = target != 0 && points >= target;
        collectGroup.Active = collectButton.Active = isReached;
        // The collect button and the two texts take turns: when one is shown, the others are
        // hidden.
        eventDescriptionText.Node.Active = stageProgressText.Node.Active = !isReached;
    }

    private void OnTopicalsDataReceived(TopicalModel? topical)
    {
        // Without a topical the last values stay on screen.
        if (topical == null)
            return;
        var (points, target) = Events.GetCurrentRelativeProgression(relativeProgression: false);
        ShowValues(points, target);
        UpdateCollectButton();
        topicalActiveLootboxIcon.Art = Events.GetCurrentChestSprite() ?? topicalActiveLootboxIcon.Art;
    }

    /// <summary>
    /// The mark stays until the next ResetPanel hides it.
    /// </summary>
    private void OnTopicalExpired(TopicalModel topical) => m_expiredGameObject.Active = true;
}
