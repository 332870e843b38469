using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.topicals.models;
using common;
using common.ims.model;
using common.models;
using common.utils;
using rummy;
using rummy.controllers;

namespace cardGames;

// The chests along the event's bar: how far the player has come, and what he claims.
public sealed partial class NewTopicalsController
{
    private const float LongestWaitingSeconds = 15;

    /// <summary>True from the click on a chest until its answer has come, and while its prize is shown.</summary>
    public bool isCurrentlyCollecting { get; set; }

    /// <summary>Returns the points that the last chest needs.</summary>
    public int GetCurrentBarThreshold(TopicalProgressData progressData)
    {
        if (progressData.TopicalProgressPoints is { Count: > 0 } chests)
            return chests.Max(chest => chest.Threshold);
        LoggerController.Error("Failed to retrieve checkpoints from progress data");
        return _currentMaxThreshold;
    }

    /// <summary>Points that are exactly at a chest have it as both, until it is collected. Then they lead to the one after it.</summary>
    public (TopicalProgressBarCheckpoint Last, TopicalProgressBarCheckpoint Next) GetLastAndNextCheckpoints()
    {
        if (CurrentlyActiveTopical is not { } topical)
            return default;
        var chests = topical.TopicalProgressBarCheckpoints.OrderBy(chest => chest.OrderId).ToList();
        return (
            chests.LastOrDefault(chest => chest.Threshold <= topical.TopicalPoints),
            chests.FirstOrDefault(chest => chest.Threshold >= topical.TopicalPoints && chest.GetParsedState != ProgressBarCheckpointState.Collected));
    }

    /// <param name="relativeProgression">True counts from the last chest on, false from the beginning of the bar.</param>
    public (long Points, long Target) GetCurrentRelativeProgression(bool relativeProgression)
    {
        if (CurrentlyActiveTopical is not { } topical)
            return default;
        var (last, next) = GetLastAndNextCheckpoints();
        if (!next.IsInitialized)
            return (last.Threshold, last.Threshold);
        return relativeProgression ? (topical.TopicalPoints - last.Threshold, next.Threshold - last.Threshold) : (topical.TopicalPoints, next.Threshold);
    }

    /// <param name="formatted">Large numbers become short ones.</param>
    public string GetCurrentProgressionText(bool formatted)
    {
        var (points, target) = GetCurrentRelativeProgression(relativeProgression: false);
        return formatted ? $"{FormatUtils.ShortenedFormat(points)}/{FormatUtils.ShortenedFormat(target)}" : $"{points}/{target}";
    }

    public List<TopicalProgressBarCheckpoint> GetCheckpointsWithState(ProgressBarCheckpointState state) =>
        [.. CurrentlyActiveTopical?.TopicalProgressBarCheckpoints.Where(chest => chest.GetParsedState == state) ?? []];

    /// <summary>Returns the prize of a chest; empty if the event has no such chest.</summary>
    public IMSGoodsList GetGoodsListForCheckpoint(ProgressBarCheckpoint checkpoint)
    {
        var goods = CurrentlyActiveTopical?.TopicalProgressBarCheckpoints.FirstOrDefault(chest => chest.OrderId == checkpoint.orderID).GoodsList ?? [];
        return IMSGoodsListUtils.MinimizeGoods(CardGamesCommManager.Parser.ParseGoodsList(new JsonArray([.. goods.Select(good => good.Entry?.DeepClone())])));
    }

    /// <summary>Whoever calls it has set <see cref="isCurrentlyCollecting"/>.</summary>
    public void ClaimTopicalReward(ProgressBarCheckpoint checkpoint)
    {
        // The last chest's claim brings a new row, in which another chest has this one's place.
        var prize = GetGoodsListForCheckpoint(checkpoint);
        var popups = CardGamesPopupManager.Instance;
        var endWait = popups.AwaitAnswer(LongestWaitingSeconds);
        var progress = CurrentlyActiveTopical?.ProgressData;
        Server.ClaimTopicalRewards(checkpoint.orderID, (success, answer, reason) =>
        {
            endWait();
            isCurrentlyCollecting = false;
            if (success)
            {
                prize.GiveToPlayer(CoinBalance.FindIn(answer));
                progress?.NoteCollected(checkpoint.orderID);
                if (CurrentlyActiveTopical is { } topical)
                    Host.Raise(OnTopicalProgressUpdated, topical);
                UpdateTopicalProgress();
                PopupTiming.Instance.ShowAnswer(() => RummyOverlaysManager.Instance.ShowTopicalAwardOverlay(prize, close_delegate: null));
                return;
            }
            LoggerController.Error("Failed to claim prize");
            popups.ShowClaimFailure(reason);
        });
    }
}
