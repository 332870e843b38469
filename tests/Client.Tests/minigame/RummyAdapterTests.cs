using cardGames.models;
using common;
using LocalServer;
using rummy.controllers;
using rummy.models;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.SharedAssets;
using FrameworkFilter = Velmora.Bits.Goods.Models.TableFilterData;

namespace Client.Tests;

public sealed class RummyAdapterTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public RummyAdapterTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void VouchersKeepTheirNumberTheirTablesAndTheirGame()
    {
        var ginOnly = new FrameworkFilter { GameModeType = "G", Variants = ["G"], MinBuyIn = 100, MaxBuyIn = 250 };
        var contract = new FrameworkFilter { GameModeType = "5", Variants = ["K"], MinBuyIn = 100, MaxBuyIn = 100 };
        var goods = new VelmoraGoodsList
        {
            Goods =
            {
                Voucher(2, 100, ginOnly), Voucher(1, 100, ginOnly), Voucher(3, 100, contract), Voucher(1, 200, ginOnly),
                new GoodCoins(500, 0), new GoodAdditionalCoins(100, 0), new GoodGem(30, 1), new GoodTicket(2, 1), new GoodDice(1, 1),
            },
        };
        var converted = RummyAdapter.GetImsGoodsFromVelmora(goods);
        Assert.Equal(["100 x3 GinOnly 100-250", "100 x3 Kalooki51 100-100", "200 x1 GinOnly 100-250"], converted.Vouchers.Select(group =>
        {
            var tables = (RummyTableFilterData)group.TableFilterData!;
            return $"{group.VouchersValue} x{group.Count} {tables.PlayingVariants.Single()} {tables.MinBuyIn}-{tables.MaxBuyIn}";
        }));
        Assert.Equal((600, 30, 2), (converted.TotalCoinsValue, converted.MiniGameGems.Single().Amount, converted.MiniGameTickets.Single().Amount));
    }

    [Fact]
    public void ClaimedGoodsAreCreditedBeforeTheCallbackAndTicketsAreNot()
    {
        var model = Velmora.Bits.Minigame.MiniGameModel.Instance;
        var user = ModelManager.Instance.GetUser()!;
        (long Coins, long Gems, long Tickets, int Vouchers) Held() => (
            user.GetCoins(), model.SecondaryItemCurrency.balance, model.MainCurrency.balance, ModelManager.Instance.Vouchers.Sum(group => group.Count));
        var before = Held();
        var voucher = Voucher(2, 250, new() { MinBuyIn = 250, MaxBuyIn = 250 });
        var claimed = new VelmoraGoodsList { Goods = { new GoodCoins(500, 0), new GoodGem(3, 1), new GoodTicket(2, 1), voucher } };
        var seen = 0L;
        GameAdapter.Instance.OnGoodsClaimed(claimed, game.Host.Root, () => seen = user.GetCoins());
        Assert.Equal((before.Coins + 500, before.Gems + 3, before.Tickets, before.Vouchers + 2), Held() with { Coins = seen });
        // They join those that the login has brought, and a match uses either up by the same id.
        Assert.Single(ModelManager.Instance.Vouchers.Single(group => group.VouchersValue == 250).Vouchers.Select(voucher => voucher.Id).Distinct());
    }

    [Fact]
    public void APrizeShowsItsAvatarItemAlsoFromABundleThatNobodyHasLoaded()
    {
        game.LoadWardrobe();
        // A costume has two pictures, and its head is the one to show.
        foreach (var (item, art) in new[] { (4101, "trophy/aces"), (4101, "trophy/aces"), (4201, "costume/lion") })
        {
            string? picture = null;
            ((RummyAdapter)GameAdapter.Instance).GetAvatarItemSprite(item, found => picture = found);
            world.RunUntil(() => picture != null);
            world.Run(1);
            Assert.EndsWith(art, picture);
            Assert.True(game.Host.Pictures.Has(picture!));
        }
    }

    [Theory]
    [InlineData(VelmoraPopupAddMode.ShowImmediatelyAndRemoveOther, AddMode.ShowAndRemove)]
    [InlineData(VelmoraPopupAddMode.ShowImmediatelyAndKeepOther, AddMode.ShowAndKeep)]
    [InlineData(VelmoraPopupAddMode.AddToQueueEnd, AddMode.DontShowIfPopupShown)]
    public void AddModesKeepTheirMeaning(VelmoraPopupAddMode asked, AddMode given) => Assert.Equal(given, RummyAdapter.AddModeFromVelmoraPopupAddMode(asked));

    private static GoodVoucher Voucher(long count, int value, FrameworkFilter filter) => new(count, value, value, "C", new(2030, 1, 1), filter);
}
