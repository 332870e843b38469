using cardGames.models;
using cardGames.topicals.models;
using common;
using common.utils;
using rummy;
using rummy.models;
using rummy.views;

namespace cardGames;

// The event at the table. Awards are shown one after another; those that can't be shown now wait for the strip.
public sealed partial class NewTopicalsController
{
    /// <summary>Stands in an award for points that no move has earned.</summary>
    public const int NoTableEvent = -1;

    private const int NoPoints = -1;

    private readonly Queue<TopicalAward> awardsQueue = new();
    private readonly List<TopicalAward> _topicalInGameAwardsList = [];
    private IGameTopicalPanelView? _topicalInGamePanel;

    /// <summary>True if the running match counts for the event.</summary>
    public bool IsTopicalActiveOnTable { get; private set; }

    /// <summary>The awards of the running match.</summary>
    public IReadOnlyList<TopicalAward> TopicalInGameAwardsList => _topicalInGameAwardsList;

    /// <summary>The points of the running match, as the server counts them.</summary>
    public int TopicalAwardSum { get; private set; }

    /// <summary>The award whose animation plays, or played last.</summary>
    public TopicalAward? TopicalAward { get; private set; }

    public bool animationPlaying { get; private set; }

    /// <summary>The points for kavrels, which only the match's summary shows.</summary>
    public TopicalAward? kavrelsTopicalAward { get; private set; }

    public Action<bool>? OnIntroAnimDoneCallback
    {
        get => _topicalInGamePanel?.OnIntroAnimDone;
        set => _topicalInGamePanel?.OnIntroAnimDone = value;
    }

    private static TopicalsInGameView? PanelOnScreen => TableBannerView.Instance?.topicalsInGameView is { Node.IsActive: true } panel ? panel : null;

    public static bool IsKavrelsEvent(int eventId) => new RummyTopicalEvent(eventId, 0, 0).IsKavrels;

    /// <summary>Returns the first of the event's filters that the match fits; null if the match doesn't count.</summary>
    public TopicalDefilteredData? GetActiveLobbyTableDataForMatch(Match? match) => match is RummySitAndGoMatch table
        ? CurrentlyActiveTopical?.DefilteredData.FirstOrDefault(filter => LevelsUtils.IsMatchInFilter(table, filter))
        : null;

    /// <summary>Forgets what the last match has earned, also if the event has ended meanwhile.</summary>
    public void NewMatchStarted()
    {
        IsTopicalActiveOnTable = false;
        _topicalInGameAwardsList.Clear();
        TopicalAwardSum = 0;
        awardsQueue.Clear();
        kavrelsTopicalAward = null;
        animationPlaying = false;
        PanelOnScreen?.SetEventAnimatorState(false);
    }

    /// <summary>Fills the table's panel if the match counts for the event.</summary>
    public void NewRoundStarted(bool newGame, bool missionsPresent)
    {
        if (newGame)
            NewMatchStarted();
        IsTopicalActiveOnTable = IsActive && GetActiveLobbyTableDataForMatch(Store.GetActiveMatch()?.Match) != null;
        if (!IsTopicalActiveOnTable)
        {
            TopicalAwardSum = 0;
            return;
        }
        // Every table has a strip of its own, so the panel of an earlier one is never kept.
        TableBannerView.Instance?.UpdateGamePanelReference(isQuest: false);
        _topicalInGamePanel = TableBannerView.Instance?.InGamePanel as IGameTopicalPanelView;
        if (_topicalInGamePanel == null)
            return;
        _topicalInGamePanel.Node.Active = true;
        _topicalInGamePanel.InitPanel(CurrentlyActiveTopical, missionsPresent, newGame);
    }

    /// <param name="currentGameTotalTopicalReward">All points of the match. It includes awards that a lost connection has kept away, so they come with this one.</param>
    public void InGameEventCompleted(TopicalAward award, int currentGameTotalTopicalReward)
    {
        if (award.AwardedTopicalPoints != NoPoints)
        {
            var points = currentGameTotalTopicalReward - _topicalInGameAwardsList.Sum(earlier => earlier.AwardedTopicalPoints);
            _topicalInGameAwardsList.Add(award with { AwardedTopicalPoints = Math.Max(points, award.AwardedTopicalPoints) });
            TopicalAwardSum = currentGameTotalTopicalReward;
            LoggerController.Write($"{currentGameTotalTopicalReward} Total topical items awarded in current game");
        }
        if (IsKavrelsEvent(award.GameEventId))
        {
            kavrelsTopicalAward = award;
            return;
        }
        CurrentlyActiveTopical?.ProgressData.TopicalPoints = award.TopicalPointsBalance;
        if (award.GameEventId == NoTableEvent)
        {
            PanelOnScreen?.AddTopicalPoints(award);
            PanelOnScreen?.TopicalsDataUpdated(CurrentlyActiveTopical);
            return;
        }
        awardsQueue.Enqueue(award);
        PlayRewardAnimations();
    }

    /// <summary>Shows the next award, unless one is being shown or the panel is away. The strip and the panel call it when it is back.</summary>
    public void PlayRewardAnimations()
    {
        if (animationPlaying || awardsQueue.Count == 0 || PanelOnScreen is not { } panel || TableBannerView.Instance is not { HasRoomForAwards: true })
            return;
        animationPlaying = true;
        TopicalAward = awardsQueue.Dequeue();
        panel.SetEventAnimatorState(true);
        panel.SetEventAnimatorID(TopicalAward.GameEventId);
    }

    /// <summary>Follows an award's animation, however it has ended.</summary>
    public void EndOfRewardAnimations()
    {
        if (!animationPlaying)
            return;
        animationPlaying = false;
        TableBannerView.Instance?.topicalsInGameView.AddTopicalPoints(TopicalAward!);
        // The panel's clip is still ending inside this call.
        InvokingUtils.InvokeNextFrame(PlayRewardAnimations, this);
    }

    /// <summary>The summary has counted the match's points, so those for kavrels reach the bar too.</summary>
    public void TriggerKavrelsEvent()
    {
        if (kavrelsTopicalAward is not { } award)
            return;
        kavrelsTopicalAward = null;
        CurrentlyActiveTopical?.ProgressData.TopicalPoints = award.TopicalPointsBalance;
        awardsQueue.Enqueue(award);
        PlayRewardAnimations();
    }

    /// <param name="emptyEndgameExtraData">Forgets the match's awards afterwards.</param>
    public void PlayEndGameAnimation(bool showOnlyOnMovingStage, bool emptyEndgameExtraData)
    {
        if (!IsTopicalActiveOnTable || TableBannerView.Instance is not { } strip)
            return;
        strip.Node.Active = true;
        strip.topicalsInGameView.ShowUnclaimedCounter();
        strip.topicalsInGameView.MoveToEndGamePosition();
        strip.topicalsInGameView.PlayEndGameFlow(CurrentlyActiveTopical, showOnlyOnMovingStage);
        if (emptyEndgameExtraData)
            _topicalInGameAwardsList.Clear();
    }
}
