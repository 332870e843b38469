using System.Numerics;
using common.ims.model;
using Engine;

namespace common;

/// <summary>Shows the goods of a bundle beside its coins: a cell for each kind, as large as their place allows.</summary>
[Element]
public class GoodsListView : Component
{
    private const float Gap = 16;
    private const float LargestScale = 1.4f;

    public Template m_cell = null!;

    /// <param name="placeholder">The place that the cells fill, centred.</param>
    /// <param name="activeTooltip">Explains each kind while the pointer rests on it.</param>
    public void InitGoodsListView(IMSGoodsList goodsList, Node placeholder, bool activeTooltip)
    {
        Clear();
        var goods = Good.KindsOf(goodsList).ToArray();
        if (goods.Length == 0)
            return;
        var cell = AddCell(Node, goods[0], activeTooltip);
        float ScaleWith(int rows)
        {
            var needed = new Vector2(InEachOf(rows), rows) * (cell.Size + new Vector2(Gap)) - new Vector2(Gap);
            return Math.Min(LargestScale, Math.Min(placeholder.Width / needed.X, placeholder.Height / needed.Y));
        }
        int InEachOf(int rows) => (goods.Length + rows - 1) / rows;

        var best = Enumerable.Range(1, goods.Length).MaxBy(ScaleWith);
        Node.Scale = new(ScaleWith(best));
        Clear();
        foreach (var some in goods.Chunk(InEachOf(best)))
        {
            var row = new Node(Node, "Row", node => node.Add<Row>(row => row.Gap = Gap));
            some.Each(good => AddCell(row, good, activeTooltip));
        }
    }

    private protected void Clear() => Node.Children.ToArray().Each(child => child.DestroyNow());

    private protected Node AddCell(Node parent, Good good, bool activeTooltip)
    {
        var cell = m_cell.Open<GoodsCell>(parent);
        cell.Show(good);
        if (activeTooltip)
            cell.Node.Add<Tooltip>(tooltip => tooltip.Text = $"{good.Amount} {good.Name}".Trim());
        return cell.Node;
    }
}
