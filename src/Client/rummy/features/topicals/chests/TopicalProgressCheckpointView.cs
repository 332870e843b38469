using cardGames;
using cardGames.topicals.models;
using cardGames.views;
using common.ims.model;
using common.utils;
using Engine;
using static cardGames.topicals.models.TopicalProgressCheckpoint;

namespace rummy.views;

/// <summary>A prize on the bar of hearts. It can be collected once the bar has reached it.</summary>
[Element]
public sealed class TopicalProgressCheckpointView : Component
{
    /// <summary>Stays free at both sides of a bubble.</summary>
    private const float Edge = 14;

    /// <summary>At most as high as a bubble.</summary>
    private const float LargestScale = .88f;

    private TopicalChestRewardLine line = null!;

    /// <summary>For goods and coins, or for any prize if the other two are missing.</summary>
    public TopicalChestRewardLine reward = null!;
    public TopicalChestRewardLine? rewardNoCoins;
    public TopicalChestRewardLine? rewardNoGoods;
    public Text pointThreasholdText = null!;
    public Node collectButton = null!;
    public Picture checkpointNub = null!;
    public Node awardmark = null!;

    /// <summary>The bubbles behind the prize, by the names that <see cref="ShowRightTooltip"/> puts together.</summary>
    public Node tooltipcontainer = null!;

    /// <summary>The last checkpoint's own template.</summary>
    public bool isFinalCheckpoint;

    public TopicalProgressCheckpoint Point { get; private set; } = null!;

    private static TopicalsController Controller => TopicalsController.Instance;

    /// <param name="point">The view's own copy.</param>
    public void Init(TopicalProgressCheckpoint point)
    {
        Point = point;
        pointThreasholdText.Content = $"{point.Threshold}";
        var goods = IMSGoodsListUtils.MinimizeGoods(point.GoodsList);
        line = LineFor(goods);
        foreach (var other in (TopicalChestRewardLine?[])[reward, rewardNoCoins, rewardNoGoods])
            other?.Node.Active = other == line;
        line.Show(goods);
        ShowRightTooltip();
    }

    /// <summary>Shows what the server says about the checkpoint.</summary>
    public void ChangeState(CheckpointStatus status)
    {
        Point.Status = status;
        ShowRightTooltip();
    }

    /// <summary>The checkpoint counts as collected only when the server has paid it.</summary>
    public void onCollect()
    {
        if (!Controller.isCollectAnimationOver)
            return;
        Controller.isCollectAnimationOver = false;
        collectButton.Active = false;
        Controller.ClaimProgressBarReward(Point.ID, isPaid =>
        {
            if (isPaid)
                Point.Status = CheckpointStatus.Awarded;
            if (this.IsAlive())
                ShowRightTooltip();
        });
    }

    private TopicalChestRewardLine LineFor(IMSGoodsList goods) => (isFinalCheckpoint, goods.HasNonCoinsItems, goods.CoinsValue > 0) switch
    {
        (true, true, false) => rewardNoCoins ?? reward,
        (true, false, _) => rewardNoGoods ?? reward,
        _ => reward,
    };

    private void ShowRightTooltip()
    {
        var kinds = Point.GoodsList.CountOfGoods + (Point.GoodsList.CoinsValue > 0 ? 1 : 0);
        var size = kinds switch { 1 => "Small", 2 => "Med", _ => "Big" };
        var isAwarded = Point.Status == CheckpointStatus.Awarded;
        var name = $"ToolTip{size}{(isAwarded ? "UnLocked" : "Locked")}";
        foreach (var bubble in tooltipcontainer.Children)
        {
            bubble.Active = bubble.Name == name;
            if (bubble.Active)
                FitInto(bubble);
        }
        awardmark.Active = isAwarded;
        collectButton.Active = Point.Status == CheckpointStatus.Completed;
        pointThreasholdText.Node.Active = !collectButton.Active;
        checkpointNub.Art = Point.Status switch
        {
            CheckpointStatus.Awarded => "event-milestone-achieved",
            CheckpointStatus.Completed => "event-milestone-complete",
            _ => "event-milestone",
        };
    }

    private void FitInto(Node bubble)
    {
        line.Node.Scale = new(Math.Min(LargestScale, (bubble.Width - 2 * Edge) / line.Node.Width));
        awardmark.X = bubble.Width / 2 - Edge;
    }
}
