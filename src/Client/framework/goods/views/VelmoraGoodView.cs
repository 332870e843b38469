using Engine;
using Velmora.Bits.Goods.Models;

namespace Velmora.Bits.Goods.Views;

/// <summary>One face of a <see cref="VelmoraGoodView"/>.</summary>
public interface IVelmoraGoodView
{
    void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter);
}

/// <summary>The pictures that only the game knows. Each callback gets a name for <see cref="Picture.Art"/> or null, at once or frames later.</summary>
public interface IGoodsViewGameAdapter
{
    void GetAvatarItemSprite(int itemID, Action<string?> callback);

    void GetFakeGoodSprite(int goodID, Action<string?> callback);

    void GetCardDeckSkinSprite(string cardDeckSkinPath, Action<string?> callback);
}

/// <summary>Shows one good as an icon with its amount. It has a child for each kind that can be shown, and switches on the one that fits.</summary>
[Element]
public class VelmoraGoodView : Component
{
    public VelmoraGoodAvatarItemView avatarView = null!;
    public VelmoraGoodCardDeckSkinView cardDeckSkinView = null!;
    public VelmoraGoodCoinsView coinsView = null!;
    public VelmoraGoodCollectiblePackView collectiblePackView = null!;
    public VelmoraGoodFakeView fakeGoodView = null!;
    public VelmoraGoodTicketView ticketView = null!;
    public VelmoraGoodVoucherView voucherView = null!;
    public VelmoraGoodGemsView gemsView = null!;
    public VelmoraGoodBagView bagView = null!;

    private IVelmoraGoodView? activeView;

    public string GoodTypeCode { get; private set; } = "";

    public virtual void Init(VelmoraGoodsList goodsList, IGoodsViewGameAdapter? goodsViewGameAdapter, int index)
    {
        var good = goodsList.Goods[index];
        GoodTypeCode = good.TypeCode;
        activeView = GetActiveView(GoodTypeCode);
        EnableView(GoodTypeCode);
        activeView?.Init(good, goodsViewGameAdapter);
    }

    public virtual IVelmoraGoodView? GetActiveView(string? goodTypeCode)
    {
        var face = FaceOf(goodTypeCode);
        if (face == null)
            Host.Log.Error($"View of type code {goodTypeCode} is not supported");
        return face;
    }

    public virtual void EnableView(string? goodTypeCode)
    {
        var shown = FaceOf(goodTypeCode);
        ReadOnlySpan<GoodFace> faces = [avatarView, cardDeckSkinView, coinsView, collectiblePackView, fakeGoodView, ticketView, voucherView, gemsView, bagView];
        foreach (var face in faces)
            face.Node.Active = face == shown;
    }

    private GoodFace? FaceOf(string? code) => code switch
    {
        GoodAvatarItem.GOOD_AVATAR_ITEM => avatarView,
        GoodCardDeckSkin.GOOD_CARD_DECK_SKIN => cardDeckSkinView,
        GoodCoins.GOOD_COINS => coinsView,
        GoodCollectiblePack.GOOD_COLLECTIBLE_PACK => collectiblePackView,
        GoodFake.GOOD_FAKE => fakeGoodView,
        GoodTicket.GOOD_TICKET => ticketView,
        GoodVoucher.GOOD_VOUCHER => voucherView,
        GoodGem.GOOD_GEM or GoodGem.GOOD_GEM_ALT => gemsView,
        GoodBag.GOOD_BAG => bagView,
        _ => null,
    };
}
