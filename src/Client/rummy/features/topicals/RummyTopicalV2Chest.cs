using cardGames;
using cardGames.topicals.models;
using cardGames.views;
using common;
using common.ims.model;
using Engine;

namespace rummy;

/// <summary>A chest on the timed event's bar. While it is shown it follows the event's progress.</summary>
[Element]
public sealed class RummyTopicalV2Chest : Component
{
    private const double PrizeSeconds = 4;

    private ProgressBarCheckpoint _checkpointData;
    private IMSGoodsList _goodsList = new();
    private Engine.Timer? prizeTimer;

    public Text amountText = null!;
    public TopicalChestRewardLine? topicalTooltip;
    public Picture? chestImage;

    private static NewTopicalsController Events => NewTopicalsController.instance;

    /// <summary>Shows the checkpoint's state, amount and prize.</summary>
    public void Initialize(ProgressBarCheckpoint checkpointData)
    {
        _checkpointData = checkpointData;
        ShowState(checkpointData.state);
        amountText.Content = checkpointData.progressBarValue == 0
            ? LocalDataController.instance.GetSetting("topicla_free_chest_text", "Free")
            : $"{checkpointData.progressBarValue}";
        _goodsList = Events.GetGoodsListForCheckpoint(checkpointData);
    }

    /// <returns>The name of the chest's art.</returns>
    public string? GetChestSprite() => chestImage?.Art;

    public void OnCollectButtonClicked()
    {
        if (Events.isCurrentlyCollecting)
            return;
        Events.isCurrentlyCollecting = true;
        Events.ClaimTopicalReward(_checkpointData);
    }

    /// <summary>Shows the chest's prize for a while.</summary>
    public void ShowPrize()
    {
        if (topicalTooltip == null || _goodsList.IsEmpty)
            return;
        topicalTooltip.Node.Active = true;
        topicalTooltip.Show(_goodsList);
        prizeTimer?.Cancel();
        prizeTimer = Delay(PrizeSeconds, () => topicalTooltip.Node.Active = false);
    }

    protected override void OnEnabled() => Events.OnTopicalProgressUpdated += OnProgressUpdated;

    protected override void OnDisabled() => Singles.Find<NewTopicalsController>()?.OnTopicalProgressUpdated -= OnProgressUpdated;

    private void OnProgressUpdated(TopicalModel topical)
    {
        var chest = topical.TopicalProgressBarCheckpoints.FirstOrDefault(chest => chest.OrderId == _checkpointData.orderID);
        if (chest.IsInitialized)
            ShowState(chest.GetParsedState);
    }

    /// <summary>The clips have the names of the states.</summary>
    private void ShowState(ProgressBarCheckpointState state) => Node.Get<Animator>()?.SetTrigger($"{state}");
}
