/*
 * Fills the icon of a single good, with one class for each kind of look. VelmoraGoodView picks the
 * face by the good's type code, switches its node on and then calls Init, which writes the texts
 * and chooses or requests the picture. Pictures come either from the face's own list by rarity or
 * from the game's adapter through a callback, and both ways go through ShowIn. The Text, Picture
 * and Node fields must be set before Init runs, since they are used without a null test.
 */
using Engine;
using SkiaSharp;
using Velmora.Bits.Goods.Models;
using static Velmora.Bits.SharedAssets.FormatUtilsExtension;

namespace Velmora.Bits.Goods.Views;

/// <summary>What the nine children of a <see cref="VelmoraGoodView"/> share.</summary>
[Element]
public abstract class GoodFace : Component, IVelmoraGoodView
{
    /// <summary>The lists of pictures hold this many rarities of each kind.</summary>
    protected const int Rarities = 3;

    /// <summary>
    /// May run again on the same face with another good, so an implementation should set each part
    /// that depends on the good in both directions. Without an adapter the requested pictures stay
    /// as they are.
    /// </summary>
    public abstract void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter);

    /// <summary>A single good needs no number.</summary>
    protected static void ShowQuantity(Text label, VelmoraGood good, string text)
    {
        // Zero and negative quantities hide the label too; 2 is the first that shows.
        label.Node.Active = good.Quantity > 1;
        label.Content = text;
    }

    /// <summary>A callback for the adapter. The view may be gone when the picture comes; without a picture the template's own stays.</summary>
    protected static Action<string?> ShowIn(Picture image) => sprite =>
    {
        // A callback can come frames later, so the picture is tested when the name arrives and not
        // when it is requested.
        if (sprite != null && image.IsAlive())
            image.Art = sprite;
    };

    /// <summary>The place in a list of pictures; a rarity that the list lacks takes the nearest.</summary>
    protected static int PlaceOf(int rarity) => Math.Clamp(rarity, 1, Rarities) - 1;
}

public class VelmoraGoodCoinsView : GoodFace
{
    public Text coinsBalanceText = null!;

    /// <summary>
    /// The amount is written without ShowQuantity, so a single coin still shows its number.
    /// </summary>
    public override void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter) => coinsBalanceText.Content = FormatAmount(good.Quantity);
}

public class VelmoraGoodGemsView : GoodFace
{
    public Text coinsBalanceText = null!;

    public override void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter) => coinsBalanceText.Content = FormatBalance(good.Quantity);
}

public class VelmoraGoodTicketView : GoodFace
{
    public Text quantityText = null!;

    public override void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter) => ShowQuantity(quantityText, good, "X" + FormatBalance(good.Quantity));
}

public class VelmoraGoodAvatarItemView : GoodFace
{
    public Picture avatarItemImage = null!;

    public override void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter) =>
        goodsViewGameAdapter?.GetAvatarItemSprite(good.ID, ShowIn(avatarItemImage));
}

public class VelmoraGoodFakeView : GoodFace
{
    public Picture goodImage = null!;
    public Text quantityText = null!;

    public override void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter)
    {
        ShowQuantity(quantityText, good, "X" + FormatAmount(good.Quantity));
        goodsViewGameAdapter?.GetFakeGoodSprite(good.ID, ShowIn(goodImage));
    }
}

public class VelmoraGoodCardDeckSkinView : GoodFace
{
    public Text skinNameText = null!;
    public Picture skinImage = null!;

    /// <summary>The tint of the deck that is in use.</summary>
    public SKColorF darkened = new(.75f, .75f, .75f);

    public override void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter)
    {
        // The face is chosen by type code, not by class, so a good that carries this code but is
        // no GoodCardDeckSkin fails here with an InvalidCastException.
        var skin = (GoodCardDeckSkin)good;
        skinNameText.Content = skin.Name;
        // Both cases set the tint; otherwise a face used again for an unselected deck would stay
        // dark.
        skinImage.Tint = skin.IsSelected ? darkened : SKColors.White;
        goodsViewGameAdapter?.GetCardDeckSkinSprite(skin.GoodsViewAddr, ShowIn(skinImage));
    }
}

public class VelmoraGoodVoucherView : GoodFace
{
    public const string VOUCHER_TYPE_PARTY = "P";
    public const string VOUCHER_TYPE_CLASSIC = "C";

    public Text voucherValue = null!;
    public Text quantityText = null!;
    public Picture defaultVoucherImage = null!;
    public Picture partyVoucherImage = null!;

    public override void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter)
    {
        var voucher = (GoodVoucher)good;
        ShowQuantity(quantityText, good, "X" + FormatBalance(good.Quantity));
        voucherValue.Content = FormatAmount(voucher.EntryCost);
        UpdateVoucherGraphic(voucher);
    }

    /// <summary>
    /// Only type "P" gets the party picture, which hides the entry cost. Any other type, null
    /// included, shows the default picture with the cost.
    /// </summary>
    public void UpdateVoucherGraphic(GoodVoucher voucher)
    {
        var isParty = voucher.VoucherType == VOUCHER_TYPE_PARTY;
        // This switches the picture component alone, whereas the two lines below switch whole
        // nodes.
        defaultVoucherImage.Enabled = !isParty;
        partyVoucherImage.Node.Active = isParty;
        voucherValue.Node.Active = !isParty;
    }
}

public class VelmoraGoodCollectiblePackView : GoodFace
{
    public Picture packImage = null!;
    public Text quantityText = null!;

    /// <summary>The plain packs by rarity, then the wild ones.</summary>
    [Names(ContentKind.Picture)]
    public List<string> packSprites = [];

    /// <summary>The mark with the number of cards in the pack.</summary>
    public Node notificationHolder = null!;
    public Picture notificationImage = null!;
    public Text notificationText = null!;

    public override void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter)
    {
        var pack = (GoodCollectiblePack)good;
        ShowQuantity(quantityText, good, "X" + good.Quantity);
        // A pack with 0 cards hides the mark; its text is still written but not seen.
        notificationHolder.Active = pack.NumCardInPack >= 1;
        notificationText.Content = pack.NumCardInPack.ToString();
        // The wild packs follow the three plain ones: a wild pack of rarity 2 has place 1 + 3 = 4,
        // the fifth picture. If the list is too short, the name is null and ShowIn keeps the
        // present picture.
        ShowIn(packImage)(packSprites.ElementAtOrDefault(PlaceOf(pack.MaxRarity) + (pack.IsJoker ? Rarities : 0)));
    }
}

public class VelmoraGoodBagView : GoodFace
{
    public Text textAmount = null!;
    public Picture image = null!;

    /// <summary>By rarity.</summary>
    [Names(ContentKind.Picture)]
    public List<string> bagsSpritesView = [];

    public override void Init(VelmoraGood good, IGoodsViewGameAdapter? goodsViewGameAdapter)
    {
        ShowQuantity(textAmount, good, FormatAmount(good.Quantity));
        // Rarity 1 takes the first picture and rarity 5 is clamped to the third. The callback is
        // called at once, as the name is already known.
        ShowIn(image)(bagsSpritesView.ElementAtOrDefault(PlaceOf(((GoodBag)good).Rarity)));
    }
}
