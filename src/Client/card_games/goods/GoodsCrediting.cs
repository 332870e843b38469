using cardGames.collectibles.controllers;
using common.ims.model;
using Velmora.Bits.Minigame;

namespace cardGames;

/// <summary>Hands each kind of goods to the model that keeps it. Coins are never credited from a bundle: the balance comes from the server.</summary>
public static class GoodsCrediting
{
    private static MiniGameModel MiniGame => MiniGameModel.Instance;

    /// <summary>Counts packs by their quantities, not by entries.</summary>
    public static int PackCount(this IMSGoodsList goods) => goods.Packs.Sum(pack => pack.quantity);

    /// <param name="except">Kinds that somebody else credits.</param>
    public static void Credit(this IMSGoodsList goods, params GoodsListType[] except)
    {
        foreach (var kind in Enum.GetValues<GoodsListType>().Except(except))
            goods.CreditKind(kind);
    }

    public static void CreditKind(this IMSGoodsList goods, GoodsListType kind)
    {
        if (goods.CountOf(kind) == 0)
            return;
        switch (kind)
        {
            case GoodsListType.Vouchers:
                CardGamesVoucherController.Instance.NewVouchersReceived(goods.Vouchers, clearFirst: false);
                break;
            case GoodsListType.Items:
                MAvatarController.Instance.NewInventoryItemsArrived(goods.InventoryItems);
                break;
            case GoodsListType.Packs:
                CardGamesCollectiblesController.Instance.NewPacksAdded(goods.PackCount());
                break;
            case GoodsListType.Decks:
                // Further decks are not announced.
                DeckController.Instance.NewDeckAwarded(goods.Decks[0]);
                break;
            case GoodsListType.TopicalPoints:
                NewTopicalsController.instance.ClaimTopicalItems(goods.TopicalItems);
                break;
            case GoodsListType.TopicalHearts:
                NewTopicalsController.instance.NewTopicalKeysReceived(goods.TopicalHearts);
                break;
            case GoodsListType.MiniGameGems:
                MiniGame.AddToItemCurrency(goods.MiniGameGems.Sum(gem => gem.Amount));
                break;
            case GoodsListType.MiniGameTickets:
                // Tickets beyond the capacity are lost.
                var tickets = MiniGame.MainCurrency.balance + goods.MiniGameTickets.Sum(ticket => ticket.Amount);
                MiniGame.UpdateMainCurrencyBalance(Math.Min(MiniGame.MainCurrencyMaxCapacity, tickets));
                break;
        }
    }
}
