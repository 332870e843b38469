using cardGames;
using common;
using common.ims.model;
using common.models;
using Engine;
using rummy.comm;
using rummy.models;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Goods.Views;
using Velmora.Bits.Minigame;
using FrameworkFilter = Velmora.Bits.Goods.Models.TableFilterData;

namespace rummy.controllers;

// The framework's goods in the game's own form.
public sealed partial class RummyAdapter : IGoodsViewGameAdapter
{
    /// <summary>The avatar items whose pictures are shown, by inventory id. A picture leaves the memory with the last instance of its bundle's items.</summary>
    private readonly Dictionary<int, Node> picturedItems = [];

    public override void PopulateGoods(VelmoraGoodsList goods, Action<List<Node>?>? callback, string location) =>
        GetContentContainer<Velmora.Bits.SharedAssets.SharedContentContainer>(shared =>
        {
            var views = new List<Node>();
            for (var i = 0; i < goods.Goods.Count; i++)
            {
                var view = shared!.GoodView.Open<VelmoraGoodView>(Node);
                view.Init(goods, this, i);
                views.Add(view.Node);
            }
            callback?.Invoke(views);
        });

    /// <summary>Credits the goods. The tickets are left out: the mini-game has counted them already.</summary>
    public override void OnGoodsClaimed(VelmoraGoodsList goodsList, Node parent, Action? callback)
    {
        var goods = GetImsGoodsFromVelmora(goodsList);
        var balance = MiniGameModel.Instance.Coins;
        goods.GiveToPlayer(balance, except: GoodsListType.MiniGameTickets);
        if (balance == null)
            Player.Add_Coins(goods.TotalCoinsValue);
        callback?.Invoke();
    }

    /// <summary>Goods that the game doesn't know are left out.</summary>
    public static IMSGoodsList GetImsGoodsFromVelmora(VelmoraGoodsList goods)
    {
        var converted = new IMSGoodsList();
        foreach (var good in goods.Goods)
            Add(good, converted);
        return converted;
    }

    public static RummyTableFilterData GetRummyTableFilterData(FrameworkFilter filter)
    {
        var game = RummyModelParser.GetGameType(filter.GameModeType);
        return new()
        {
            SpecialOnly = filter.IsSpecialOnly,
            MinBuyIn = filter.MinBuyIn,
            MaxBuyIn = filter.MaxBuyIn,
            GameType = game,
            PlayingVariants = RummyModelParser.ParseVariantsFromString(filter.Variants, game),
            PlayingSubVariants = RummyModelParser.ParseSubVariantsFromString(filter.SubVariants),
        };
    }

    public void GetAvatarItemSprite(int itemID, Action<string?> callback)
    {
        MAvatarController.Instance.GetPrefabByInventoryID(itemID, Node, Player.GetMAvatar()!.Gender, Answer, shopDisplay: true);

        void Answer(Node? item)
        {
            var picture = item?.AllBelow<Picture>(onlyActive: true).FirstOrDefault()?.Art;
            if (item != null)
                Keep(itemID, item);
            callback(picture);
        }
    }

    /// <summary>The game has no pictures for them.</summary>
    public void GetFakeGoodSprite(int goodID, Action<string?> callback) { }

    public void GetCardDeckSkinSprite(string cardDeckSkinPath, Action<string?> callback) =>
        RemoteAssetManager.instance.GetImage(RemoteAssetManager.instance.CdnBase, cardDeckSkinPath, userData: null, (sprite, _, _) =>
        {
            if (sprite == null)
                LoggerController.Write("Can't find deck image with path: " + cardDeckSkinPath);
            callback(sprite);
        });

    private void Keep(int itemID, Node item)
    {
        item.Active = false;
        if (picturedItems.Remove(itemID, out var before))
            before.Destroy();
        picturedItems[itemID] = item;
    }

    private static void Add(VelmoraGood good, IMSGoodsList goods)
    {
        switch (good)
        {
            case GoodAdditionalCoins: goods.AdditionalCoins.Add(new() { Value = good.Quantity }); break;
            case GoodAvatarItem: goods.InventoryItems.Add(good.ID); break;
            case GoodCardDeckSkin deck:
                goods.Decks.Add(new($"{deck.ID}", deck.BundleAddress, deck.GoodsViewAddr, deck.InventoryTitleAddr, deck.Name));
                break;
            case GoodCoins: goods.Coins.Add(good.Quantity); break;
            case GoodCollectiblePack pack:
                goods.Packs.Add(new(pack.PackId, pack.AlbumId, (int)pack.Quantity, pack.NumCardInPack, pack.MaxRarity, pack.MaxRarityNumCards,
                    pack.NumberOfBonusCards, pack.IsJoker, pack.RarityManiaBonus));
                break;
            case GoodFake: goods.FakeGoods.Add(new($"{good.ID}", (int)good.Quantity)); break;
            case GoodGem: goods.MiniGameGems.Add(new(good.ID, good.Quantity)); break;
            case GoodTicket: goods.MiniGameTickets.Add(new(good.ID, good.Quantity)); break;
            case GoodVoucher voucher: AddVouchers(voucher, goods.Vouchers); break;
        }
    }

    private static void AddVouchers(GoodVoucher good, List<VouchersGroup> groups)
    {
        var filter = GetRummyTableFilterData(good.TableFilterData);
        var group = groups.Find(group => group.VouchersValue == good.EntryCost && group.TableFilterData == filter && group.VoucherType == good.VoucherType);
        if (group == null)
            groups.Add(group = new() { TableFilterData = filter, VoucherType = good.VoucherType ?? "" });
        for (var left = Math.Min(good.Quantity, common.utils.JsonExtensions.LargestQuantity); left > 0; left--)
            group.AddVoucher(new($"{good.ID}", good.ExpiryDateTime, good.EntryCost));
    }
}
