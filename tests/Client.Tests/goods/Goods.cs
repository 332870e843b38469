using System.Text.Json.Nodes;
using cardGames.comm;
using common;
using common.ims.model;

namespace Client.Tests;

/// <summary>Bundles of goods as the server writes them, and as a test reads them.</summary>
internal static class Goods
{
    public static IMSGoodsList Parse(string entries) => CardGamesCommManager.Parser.ParseGoodsList(JsonNode.Parse(entries)!.AsArray());

    /// <summary>Everything that a bundle holds, without what is empty.</summary>
    public static string Describe(this IMSGoodsList goods)
    {
        (string Name, IEnumerable<object> Entries)[] parts =
        [
            ("coins", goods.Coins.Cast<object>()),
            ("factors", goods.Factors.Where(factor => factor != 0).Cast<object>()),
            ("more", goods.AdditionalCoins.Select(coins => $"{coins.Type} {coins.Percentage}% {coins.N} games {coins.Value}")),
            ("packs", goods.Packs.Select(pack => $"{pack.packId}/{pack.albumId} {pack.numCardInPack}@{pack.maxRarity}x{pack.quantity}{(pack.isJoker ? "*" : "")}")),
            ("vouchers", goods.Vouchers.Select(group => $"{group.VouchersValue}x{group.Count}{group.VoucherType}")),
            ("items", goods.InventoryItems.Cast<object>()),
            ("fake", goods.FakeGoods.Select(good => $"{good.Id}x{good.Quantity}")),
            ("decks", goods.Decks.Select(deck => $"{deck.ID}:{deck.Name}")),
            ("tickets", goods.MiniGameTickets.Select(ticket => $"{ticket.ID}x{ticket.Amount}")),
            ("gems", goods.MiniGameGems.Select(gem => $"{gem.ID}x{gem.Amount}")),
            ("hearts", goods.TopicalHearts.Cast<object>()),
            ("no ads", goods.RemoveAds.Select(ads => (object)ads.Duration)),
            ("flags", new[] { goods.BC ? "BC" : "", goods.MGAP ? "MGAP" : "" }.Where(flag => flag != "")),
        ];
        return parts.Where(part => part.Entries.Any()).Select(part => $"{part.Name} {part.Entries.Join(" ")}").Join(", ");
    }
}
