using common.ims.model;
using Velmora.Bits.Minigame;

namespace cardGames;

/// <summary>
/// Hands each kind of goods to the model that keeps it. Purchases, claims and a message's claim each pick their own kinds.
/// Coins are never credited from a bundle: the balance comes from the server.
/// </summary>
public static class GoodsCrediting
{
    private static MiniGameModel MiniGame => MiniGameModel.Instance;

    /// <summary>Counts packs by their quantities, not by entries.</summary>
    public static int PackCount(this IMSGoodsList goods) => goods.Packs.Sum(pack => pack.quantity);

    /// <summary>The avatar controller adds them to the inventory, and marks them as new.</summary>
    public static void CreditItems(this IMSGoodsList goods) => MAvatarController.Instance.NewInventoryItemsArrived(goods.InventoryItems);

    public static void CreditVouchers(this IMSGoodsList goods) => CardGamesVoucherController.Instance.NewVouchersReceived(goods.Vouchers, clearFirst: false);

    /// <summary>Further decks are not announced.</summary>
    public static void AnnounceFirstDeck(this IMSGoodsList goods)
    {
        if (goods.Decks.FirstOrDefault() is { } deck)
            DeckController.Instance.NewDeckAwarded(deck);
    }

    /// <summary>Tickets beyond the mini-game's capacity are lost.</summary>
    public static void CreditTickets(this IMSGoodsList goods)
    {
        foreach (var ticket in goods.MiniGameTickets)
            MiniGame.UpdateMainCurrencyBalance(Math.Min(MiniGame.MainCurrencyMaxCapacity, MiniGame.MainCurrency.balance + ticket.Amount));
    }

    public static void CreditGems(this IMSGoodsList goods)
    {
        foreach (var gem in goods.MiniGameGems)
            MiniGame.AddToItemCurrency(gem.Amount);
    }
}
