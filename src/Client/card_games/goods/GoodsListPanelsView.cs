using common.ims.model;
using Engine;

namespace common;

/// <summary>Shows a whole bundle, with its coins, in a row.</summary>
[Element]
public sealed class GoodsListPanelsView : GoodsListView
{
    private const float WidthOfCell = 180;

    /// <param name="showTooltip">Explains each kind while the pointer rests on it.</param>
    /// <param name="fromClient">The bundle was made here and not by the server; only larger panels treat it differently.</param>
    /// <param name="dontReduceSize">Otherwise many kinds get smaller cells, so that all lie in one row.</param>
    public void SetData(IMSGoodsList goodsList, bool showTooltip, bool fromClient, bool dontReduceSize)
    {
        Clear();
        if (goodsList.CoinsValue > 0)
            AddCell(Node, Good.Coins(goodsList.CoinsValue), showTooltip);
        Good.KindsOf(goodsList).Each(good => AddCell(Node, good, showTooltip));
        var room = Node.Parent?.Width ?? float.PositiveInfinity;
        Node.Scale = new(dontReduceSize ? 1 : Math.Min(1, room / (Node.Children.Count * WidthOfCell)));
    }
}
