/*
 * Places one point of a challenge's track and decides which prize layout is visible. Init comes
 * first: it stores the collect callback, picks the layout from the coins and goods, and passes
 * points of a finished challenge that lie behind the player on to MarkAsComplete. That method,
 * also open to callers, switches the point between collectable and collected, and
 * CollectButtonClicked runs the stored callback, or does nothing if there is none.
 */
using System.Numerics;
using cardGames.models;
using common.ims.model;
using common.utils;
using common.views;
using Engine;

namespace cardGames.quests.views;

/// <summary>One point on the track of a challenge: its prize, its value, and a button once it is reached.</summary>
[Element]
public sealed class ProgressPointView : Component
{
    private const float GoodsSize = 100;

    private Action? m_collectClicked;

    public string m_signCollect = "";
    public string m_signComplete = "";
    public string m_pointCollect = "";
    public string m_pointComplete = "";
    public Picture m_signImage = null!;
    public Picture m_pointImage = null!;
    public GoodsListView m_goodsListViewStandAlone = null!;
    public GoodsListView m_goodsListViewCombined = null!;
    public Text m_prizeTextStandAlone = null!;
    public Text m_prizeTextCombined = null!;
    public Text m_pointText = null!;
    public Node m_collectButton = null!;
    public Node m_completeImage = null!;
    public Node m_goodsCoinsGroup = null!;
    public Node m_goodsOnlyGroup = null!;

    /// <param name="challengeIndex">The points before the last one that the player has seen are marked if their challenge is done.</param>
    /// <param name="shownIndex">The last one that he has seen.</param>
    public void Init(
        Vector2 position, IMSGoodsList imsGoodsList, long coins, string pointValue,
        Challenge currChallenge, int challengeIndex, int shownIndex, Action? collectClicked)
    {
        m_collectClicked = collectClicked;
        Node.Position = position;
        var hasGoods = imsGoodsList.CountOfGoods > 0;
        // With 500 coins and goods the combined group shows; with 500 coins alone both groups stay
        // off and the stand-alone text carries the prize.
        m_goodsCoinsGroup.Active = coins >= 1 && hasGoods;
        m_goodsOnlyGroup.Active = coins < 1 && hasGoods;
        if (hasGoods)
        {
            var grid = coins >= 1 ? m_goodsListViewCombined : m_goodsListViewStandAlone;
            grid.InitGoodsListView(imsGoodsList, new(GoodsSize), col: 1, row: 1, centerMode: true, activeTooltip: false, GoodsListType.AdditionalCoins);
        }
        if (coins >= 1)
        {
            var text = hasGoods ? m_prizeTextCombined : m_prizeTextStandAlone;
            text.Content = FormatUtils.FormatBuyInWithCoinSprite(coins);
            text.Node.Active = true;
        }
        m_pointText.Content = pointValue;
        // Progress equal to the first threshold counts as done even if the status doesn't say
        // finished.
        var isDone = currChallenge.Thresholds.FirstOrDefault() == currChallenge.Progress || MissionController.IsChallengeFinished(currChallenge.Status);
        // With shownIndex 3, points 0 to 2 can be marked here, while point 3 is left as it is.
        if (challengeIndex < shownIndex && isDone)
            MarkAsComplete(currChallenge.Status == MissionController.ChallengeStatus.Awarded);
    }

    public void MarkAsComplete(bool collected)
    {
        m_completeImage.Active = collected;
        m_collectButton.Active = !collected;
        m_signImage.Art = collected ? m_signComplete : m_signCollect;
        m_pointImage.Art = collected ? m_pointComplete : m_pointCollect;
        // Resizing follows the change of art, so that each picture takes the size of its new
        // image.
        m_signImage.SetNativeSize();
        m_pointImage.SetNativeSize();
    }

    public void CollectButtonClicked() => m_collectClicked?.Invoke();
}
