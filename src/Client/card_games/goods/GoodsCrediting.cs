using cardGames.collectibles.controllers;
using cardGames.models;
using common.ims.model;
using common.models;
using Velmora.Bits.Minigame;

namespace cardGames;

/// <summary>
/// Hands each kind of goods to the model that keeps it, in the step of the answer that has brought them. Whoever shows them credits nothing: he may do
/// so much later, when a login or a match has brought whole stocks. Coins are never credited from a bundle, because the balance comes from the server.
/// </summary>
public static class GoodsCrediting
{
    private static MiniGameModel MiniGame => MiniGameModel.Instance;

    /// <summary>Counts packs by their quantities, not by entries.</summary>
    public static int PackCount(this IMSGoodsList goods) => goods.Packs.Sum(pack => pack.quantity);

    /// <summary>Only for the completion of the request that has paid the goods.</summary>
    /// <param name="balance">The player's coins by the same answer; null if it doesn't tell them.</param>
    /// <param name="except">Kinds that are counted elsewhere.</param>
    /// <returns>True if that has changed his coins.</returns>
    public static bool GiveToPlayer(this IMSGoodsList goods, CoinBalance? balance, params GoodsListType[] except)
    {
        var player = ModelManager.Instance.GetUser()!;
        var hasNewCoins = balance is { } told && player.SetCoins(told);
        if (balance is { } answer && !player.IsFirstAnswer(answer))
            return hasNewCoins;
        foreach (var kind in Enum.GetValues<GoodsListType>().Except(except))
            goods.CreditKind(kind);
        return hasNewCoins;
    }

    /// <summary>The one kind that comes when its popup closes: that shows whether there is still room for it. Tickets that have come before are left alone.</summary>
    public static void CreditTickets(this IMSGoodsList goods)
    {
        if (goods.MiniGameTickets.Exists(ticket => ticket.FoundRoom == null))
            goods.CreditKind(GoodsListType.MiniGameTickets);
    }

    private static void CreditKind(this IMSGoodsList goods, GoodsListType kind)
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
                // A count that was asked for in the meantime, as after a match, may have had them already.
                CardGamesCollectiblesController.Instance.CountPacks();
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
                goods.MiniGameTickets = [.. goods.MiniGameTickets.Select(ticket => ticket with { FoundRoom = MiniGame.HasRoomForTickets })];
                // Tickets beyond the capacity are lost.
                var tickets = MiniGame.MainCurrency.balance + goods.MiniGameTickets.Sum(ticket => ticket.Amount);
                MiniGame.UpdateMainCurrencyBalance(Math.Min(MiniGame.MainCurrencyMaxCapacity, tickets));
                break;
        }
    }
}
