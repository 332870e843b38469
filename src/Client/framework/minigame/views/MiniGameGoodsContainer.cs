using Engine;
using Velmora.Bits.Goods.Models;

namespace Velmora.Bits.Minigame.View;

/// <summary>Shows goods with the game's own views.</summary>
[Element]
public class MiniGameGoodsContainer : Component
{
    /// <summary>The parent of the views; this node if there is no other.</summary>
    public Node? _container;

    /// <summary>A ground for each view.</summary>
    public Template? _cell;

    private Node Holder => _container ?? Node;

    /// <returns>Null if so many aren't shown.</returns>
    public Node? ViewAt(int place) => Holder.Children.ElementAtOrDefault(place);

    public virtual void CreateGoods(VelmoraGoodsList? goodsList)
    {
        DestroyGoodsObjects();
        if (goodsList != null)
            MiniGamesController.Instance.GoodsGameAdapter.PopulateGoods(goodsList, views => views?.ForEach(Place), Node.Name);
    }

    private void Place(Node view) => (_cell?.Open(Holder) ?? Holder).Attach(view);

    /// <summary>Shows the goods in a view that scrolls only if there are more than fit.</summary>
    /// <param name="isCentred">Few goods stand in the middle.</param>
    public void CreateGoodsIn(ScrollView view, VelmoraGoodsList goodsList, int fitting, bool isCentred)
    {
        CreateGoods(goodsList);
        view.Enabled = fitting < goodsList.Goods.Count;
        if (view.Enabled)
            return;
        view.Position = default;
        if (isCentred)
            Holder.X = (view.Node.Width - Holder.Width) / 2;
    }

    public virtual void DestroyGoodsObjects()
    {
        foreach (var child in Holder.Children.ToArray())
            child.DestroyNow();
    }

    /// <summary>Takes away the goods that the player has got.</summary>
    public void DeliverGoods(Action onCompleted)
    {
        DestroyGoodsObjects();
        onCompleted();
    }
}
