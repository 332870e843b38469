using System.Collections;
using System.Numerics;
using cardGames;
using cardGames.models;
using cardGames.topicals.models;
using common;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The table's panel for a timed event: the next chest, the points towards it, and on a tap what earns points here.</summary>
[Element]
public sealed class TopicalsInGameView : OpeningStripPanel, IGameTopicalPanelView
{
    private const float FillPerSecond = .2f;
    private const double SlideSeconds = .25;

    /// <summary>On the end screen the opponent's crown needs its usual place, so it takes the quest's.</summary>
    private static readonly Vector2 endGameShift = TableBannerView.EndGameShift + new Vector2(160, 0);

    private TopicalModel? rummyTopical;
    private TableBannerView? strip;
    private Routine? filling;
    private Motion? slide;

    /// <summary>What the bar is still counting to. Where the panel is hidden meanwhile, as at a match's end, the count begins again with the panel.</summary>
    private (long Progress, long Threshold)? due;

    private long counted;
    private int lifted;
    private bool countsUnclaimed;
    private bool isAside;

    public Node tooltipContainer = null!;
    public ProgressBar progressBarFill = null!;
    public Text progressBarText = null!;

    /// <summary>The multiplier stands in several places.</summary>
    public Text[] multiplierTexts = null!;
    public Picture chestImage = null!;
    public Node unclaimedCounterContainer = null!;
    public Text unclaimedCounterText = null!;
    public Node eventsListContainer = null!;
    public Template eventListItemPrefab = null!;
    public Animator eventAnimator = null!;

    /// <summary>This panel has no intro, and never calls it.</summary>
    public Action<bool>? OnIntroAnimDone { get; set; }

    /// <summary>False on the end screen, until the player has its buttons.</summary>
    public bool Clickable { get; set; } = true;

    public bool IsTooltipOpen => tooltipContainer.IsActive;

    private static NewTopicalsController Events => NewTopicalsController.instance;

    private static Match? Table => ModelManager.Instance.GetActiveMatch()?.Match;

    private static TopicalDefilteredData? Filter => Events.GetActiveLobbyTableDataForMatch(Table);

    public void InitPanel(TopicalModel? topicalModel, bool missionPanelPresent, bool newGame)
    {
        rummyTopical = topicalModel;
        SetChestImage();
        ShowProgression();
        if (Filter is { } filter)
            SetMultiplier(filter.Amount);
        CreateEvents();
        if (!MissionController.Instance.ShouldShowDailyMissionButtonInGame())
            ShowAndHideTooltip();
        Clickable = true;
    }

    /// <summary>Shows points that came without a move at the table.</summary>
    public void TopicalsDataUpdated(TopicalModel? topical)
    {
        SetChestImage();
        if (topical == null)
            return;
        rummyTopical = topical;
        ShowProgression();
    }

    public void AddTopicalPoints(TopicalAward award)
    {
        var (points, target) = Events.GetCurrentRelativeProgression(relativeProgression: false);
        SetChestImage();
        if (award.GameEventId != NewTopicalsController.NoTableEvent)
            SetFillAndText(points < target ? award.TopicalPointsBalance : points, target);
    }

    public void SetTopicalPoints(TopicalAward totalAward, bool endGame) { }

    public void PlayEndGameFlow(TopicalModel? newTopicalData, bool skipping) { }

    public void HideTopicalView()
    {
        if (!LobbyController.Instance.IsLobbyScene)
            Node.Active = false;
    }

    /// <summary>Explains what earns points here. After the match it leads to the chests.</summary>
    public void Button_OnClick()
    {
        if (!Clickable)
            return;
        if (!EndGameController.Instance.waitingForRematch && GameController.Instance.GameEnded)
        {
            Events.OpenTopicalPopup(AddMode.ShowAndKeep);
            return;
        }
        var wasOpen = IsTooltipOpen;
        CloseIfOpen();
        if (wasOpen)
            return;
        strip?.RaiseCloseClicked();
        ShowAndHideTooltip();
    }

    /// <summary>The clips call it when the panel begins to open. Open, it lies over its neighbours, and needs the width of its usual place.</summary>
    public void OnTooltipShown()
    {
        Lift(1);
        if (isAside)
            slide = Node.MoveXTo(0, SlideSeconds);
    }

    /// <summary>The clips call it when the panel is closed.</summary>
    public void OnTooltipHidden()
    {
        Lift(0);
        if (isAside)
            slide = Node.MoveXTo(endGameShift.X, SlideSeconds);
    }

    /// <summary>From now on the counter follows the chests that are collected.</summary>
    public void ShowUnclaimedCounter()
    {
        countsUnclaimed = true;
        // Nobody is led to an event that has ended meanwhile.
        var count = Events.CurrentlyActiveTopical is { IsOver: false } ? Events.GetCheckpointsWithState(ProgressBarCheckpointState.ReadyToCollect).Count : 0;
        unclaimedCounterContainer.Active = count > 0;
        unclaimedCounterText.Content = $"{count}";
    }

    public void HideUnclaimedCounter() => countsUnclaimed = unclaimedCounterContainer.Active = false;

    public void MoveToEndGamePosition() => Place(aside: true);

    public void ResetPosition() => Place(aside: false);

    /// <summary>Shows or hides the key that brings an award's points. Shown again, it begins anew.</summary>
    public void SetEventAnimatorState(bool active)
    {
        eventAnimator.Node.Active = false;
        eventAnimator.Node.Active = active;
    }

    public void SetEventAnimatorID(int eventID) => eventAnimator.SetNumber("EventID", eventID);

    public void SetChestImage() => chestImage.Art = Events.GetCurrentChestSprite() ?? Events.GetDefaultChest() ?? chestImage.Art;

    public void SetMultiplier(float multi) => multiplierTexts.Each(text => text.Content = $"{multi}x");

    public void SetFillAndText(long progress, long threshold)
    {
        // What was shown by then is where the next fill begins.
        if (filling is { IsRunning: true })
            Events.SetActiveTopicalProgress(rummyTopical?.ID ?? 0, $"{counted}");
        filling?.Stop();
        due = threshold == 0 ? null : (progress, threshold);
        if (threshold == 0)
            ShowAtOnce("FREE!", 1);
        else if (Node.IsActive)
            filling = Run(Fill(progress, threshold));
    }

    protected override void OnEnabled()
    {
        Events.OnTopicalProgressUpdated += OnProgressUpdated;
        strip = Node.GetAbove<TableBannerView>();
        strip?.OnCloseClicked += CloseIfOpen;
        if (due is var (progress, threshold))
            SetFillAndText(progress, threshold);
        // Awards may have waited for the strip. It is still being switched on inside this call.
        InvokingUtils.InvokeNextFrame(() => Events.PlayRewardAnimations(), this);
    }

    protected override void OnDisabled()
    {
        Singles.Find<NewTopicalsController>()?.OnTopicalProgressUpdated -= OnProgressUpdated;
        strip?.OnCloseClicked -= CloseIfOpen;
        Lift(0);
    }

    private static string TextOf(long points, long target) => $"{FormatUtils.ShortenedFormat(points)}/{FormatUtils.ShortenedFormat(target)}";

    private void OnProgressUpdated(TopicalModel topical)
    {
        if (!countsUnclaimed)
            return;
        ShowUnclaimedCounter();
        TopicalsDataUpdated(topical);
    }

    private void Place(bool aside)
    {
        isAside = aside;
        slide?.Cancel();
        Node.Position = aside ? endGameShift : default;
    }

    private void ShowProgression()
    {
        var (points, target) = Events.GetCurrentRelativeProgression(relativeProgression: false);
        SetFillAndText(points, target);
    }

    private void Lift(int layers)
    {
        Node.Get<Canvas>()?.Order += layers - lifted;
        lifted = layers;
    }

    private void ShowAtOnce(string text, float fill)
    {
        progressBarText.Content = text;
        progressBarFill.Amount = fill;
    }

    /// <summary>A filter is for all tables of its stakes, but only some of them pay kavrels.</summary>
    private void CreateEvents()
    {
        eventsListContainer.DestroyChildren();
        var hasKavrels = Table is SingleMatch { IsKavrelsMatch: true };
        foreach (var earning in Filter?.TopicalEvents.Select(earning => earning.ToEvent()).OrderBy(earning => earning.Value) ?? Enumerable.Empty<RummyTopicalEvent>())
        {
            if (hasKavrels || !earning.IsKavrels)
                eventListItemPrefab.Open<TopicalEventListItem>(eventsListContainer).Init(earning, smallTopicalItemIcon: null);
        }
    }

    /// <summary>Goes on from what the table has shown last, which may be another player's progress.</summary>
    private IEnumerator Fill(long newProgress, long threshold)
    {
        yield return null;
        var planId = rummyTopical?.ID ?? 0;
        var stored = long.TryParse(Events.GetActiveTopicalProgress(planId), out var shown) ? shown : 0;
        if (rummyTopical?.TopicalProgressBarCheckpoints.Any(chest => chest.GetParsedState == ProgressBarCheckpointState.Unreached) != true)
        {
            due = null;
            ShowAtOnce(TextOf(threshold, threshold), 1);
            yield break;
        }
        var goal = Math.Min((float)newProgress / threshold, 1);
        counted = stored;
        if (newProgress >= stored)
        {
            var fill = (float)stored / threshold;
            ShowAtOnce(TextOf(stored, threshold), fill);
            while (fill < goal)
            {
                yield return null;
                fill = Math.Min(fill + (float)Host.Time.GameStep * FillPerSecond, goal);
                counted = Math.Max(stored, Math.Min((long)(fill * threshold), newProgress));
                ShowAtOnce(TextOf(counted, threshold), fill);
            }
        }
        due = null;
        ShowAtOnce(TextOf(newProgress, threshold), goal);
        Events.SetActiveTopicalProgress(planId, $"{newProgress}");
    }
}
