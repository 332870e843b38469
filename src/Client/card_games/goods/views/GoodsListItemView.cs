/*
 * Fills one cell with one good of a bundle. Init stores the bundle and the index, ShowHolder turns
 * on the one holder for the kind, and a handler then writes its pictures and texts; an icon-only
 * cell loses its texts last. Avatar items, decks and timed-event items have empty handlers here,
 * which a derived cell overrides, reading the stored fields. Kind is the index into m_holders, so
 * it must be set before Holder or ShowArt is used.
 */
using cardGames.collectibles.controllers;
using common.ims.model;
using common.models;
using common.utils;
using Engine;
using rummy.views;
using Velmora.Bits.Minigame;

namespace common.views;

/// <summary>One good of a bundle. Its square face has a holder for each kind, and is scaled to fit the cell.</summary>
[Element]
public class GoodsListItemView : Component
{
    /// <summary>
    /// Lists of these are searched from the start, so the first of two equal keys wins.
    /// </summary>
    public sealed class KeyedArt
    {
        public string Key = "";
        public string Art = "";
    }

    private const string PlainPackKey = "1";
    private const int BonusPackKeyOffset = 5;
    private const int WildPackKeyOffset = 9;

    protected IMSGoodsList m_imsGoodsList = new();
    protected int m_itemIndex;
    protected bool m_shopDisplay;

    public Node m_face = null!;

    /// <summary>In the order of <see cref="GoodsListType"/>; the last one stands for more goods than fit.</summary>
    public Node[] m_holders = null!;
    public Node[] m_moreSmall = null!;

    /// <summary>Hides the amounts and all other texts.</summary>
    public bool m_iconOnly;

    /// <summary>The pictures of fake goods by their ids. The first one also stands for unknown ids.</summary>
    public List<KeyedArt> m_spritesDictionary = [];
    /// <summary>
    /// Keys are those that KeyOf builds. The entry "1" also serves packs that have no picture of
    /// their own.
    /// </summary>
    public List<KeyedArt> m_packsDictionary = [];

    public Picture m_voucherImage = null!;
    public Text m_voucherValue = null!;
    public Text m_voucherQuantity = null!;
    public string m_classicVoucher = "";
    public string m_pwfVoucher = "";
    public Text m_fakeGoodsQuantity = null!;
    public Text m_packQuantity = null!;
    public Text m_numOfCardsInPack = null!;
    public Text m_minOfAmount = null!;
    public Node m_packCountIndication = null!;
    public Node m_cardCount = null!;
    public Node m_cardCountWithBonus = null!;
    public Node m_acPercentageOnly = null!;
    public Text m_acPercentageText = null!;
    public Node m_acWithPrizeValue = null!;
    public Text m_acValueText = null!;
    public Text m_acMiniPercentageText = null!;
    public Text m_removeAdsDurationText = null!;
    public Text m_topicalHeartQuantity = null!;
    public Text m_minigameTicketsAmountText = null!;
    public Text? m_minigameTicketsFullText;
    public Text m_minigameGemsAmountText = null!;
    public Text m_coinsGoodTextAmount = null!;

    /// <summary>The kind that is shown.</summary>
    public GoodsListType Kind { get; private set; } = GoodsListType.Invalid;

    /// <param name="itemIndex">The good's place among those of its kind.</param>
    /// <param name="shopdisplay">An avatar item shows its picture for shops, not the one that is worn.</param>
    public void Init(IMSGoodsList goodsList, GoodsListType goodsListType, int itemIndex, bool shopdisplay)
    {
        // Stored before the switch because the overridable handlers take no arguments and read
        // these fields instead.
        m_imsGoodsList = goodsList;
        m_itemIndex = itemIndex;
        m_shopDisplay = shopdisplay;
        // Must precede the handlers: ShowArt looks for its picture inside the holder that this
        // call selects.
        ShowHolder(goodsListType);
        switch (goodsListType)
        {
            case GoodsListType.Vouchers: HandleVouchers(goodsList.Vouchers[itemIndex]); break;
            case GoodsListType.Items: HandleItems(); break;
            case GoodsListType.FakeGoods: HandleFakeGoods(goodsList.FakeGoods[itemIndex]); break;
            case GoodsListType.Packs: HandlePacks(goodsList.Packs[itemIndex]); break;
            case GoodsListType.Decks: HandleDecks(); break;
            case GoodsListType.AdditionalCoins: HandleAdditionalCoins(goodsList.AdditionalCoins[itemIndex]); break;
            case GoodsListType.RemoveAds: m_removeAdsDurationText.Content = goodsList.RemoveAds[itemIndex].DurationText; break;
            case GoodsListType.TopicalPoints: HandleTopicalItems(); break;
            case GoodsListType.TopicalHearts: m_topicalHeartQuantity.Content = goodsList.TopicalHearts[itemIndex] + "x"; break;
            // The only case that ignores the index, since a bundle has a single value of coins.
            // Elsewhere an index outside the kind's list throws.
            case GoodsListType.CoinsGood: m_coinsGoodTextAmount.Content = FormatUtils.FormatBuyInWithCoinSprite(goodsList.CoinsValue); break;
            case GoodsListType.MiniGameGems: m_minigameGemsAmountText.Content = goodsList.MiniGameGems[itemIndex].Amount + "x"; break;
            case GoodsListType.MiniGameTickets: HandleTickets(goodsList.MiniGameTickets[itemIndex]); break;
        }
        if (!m_iconOnly)
            return;
        // Has to follow the switch, because HandlePacks turns this node on again for packs that
        // are not jokers.
        m_packCountIndication.Active = false;
        Holder.AllBelow<Text>().Each(text => text.Node.Active = false);
    }

    /// <summary>
    /// Relies on the number of Invalid being the place of the last holder.
    /// </summary>
    public void InitMore() => ShowHolder(GoodsListType.Invalid);

    /// <summary>
    /// Leaves Kind and the holder alone, so the good stays visible beside the marks, whereas
    /// InitMore replaces it.
    /// </summary>
    public void InitSmallMore() => m_moreSmall.Each(mark => mark.Active = true);

    /// <summary>The holder of the kind that is shown.</summary>
    protected Node Holder => m_holders[(int)Kind];

    protected virtual void HandleItems() { }

    protected virtual void HandleDecks() { }

    protected virtual void HandleTopicalItems() { }

    protected override void OnResized() => FitFace();

    /// <summary>
    /// One piece needs no number: 1 gives an empty text, 3 gives "x3" and 0 gives "x0".
    /// </summary>
    private static string Times(long quantity) => quantity == 1 ? "" : "x" + quantity;

    /// <summary>
    /// Null means that no entry has the key, which lets callers chain a fallback with ??. An entry
    /// whose art is empty still counts as found and stops that fallback.
    /// </summary>
    private static string? ArtOf(List<KeyedArt> pictures, string? key) => pictures.Find(picture => picture.Key == key)?.Art;

    /// <summary>
    /// Jokers are tested first, so bonus cards don't affect their key. A joker of rarity 5 gives
    /// "14", a joker of rarity 3 gives null and so the plain picture, a bonus pack of rarity 3
    /// gives "8", and an ordinary one "3".
    /// </summary>
    private static string? KeyOf(PackModel pack) => pack switch
    {
        { isJoker: true, maxRarity: >= 4 and <= 6 } => $"{pack.maxRarity + WildPackKeyOffset}",
        { isJoker: true } => null,
        { numberOfBonusCards: > 0 } => $"{pack.maxRarity + BonusPackKeyOffset}",
        _ => $"{pack.maxRarity}",
    };

    /// <summary>
    /// The face is square, so its height stands for both sides: a face of 240 in a cell of 200 by
    /// 120 is scaled to 0.5.
    /// </summary>
    private void FitFace() => m_face.Scale = new(Math.Min(Node.Width, Node.Height) / m_face.Height);

    private void ShowHolder(GoodsListType kind)
    {
        // Set first, because the next line compares each holder with Holder, which is looked up by
        // Kind.
        Kind = kind;
        m_holders.Each(holder => holder.Active = holder == Holder);
        FitFace();
    }

    /// <summary>
    /// Holders of fake goods and packs need a node "ItemBG" with a Picture; without it this throws.
    /// </summary>
    private void ShowArt(string? art) => Holder.Find("ItemBG")!.Get<Picture>()!.Art = art;

    private void HandleVouchers(VouchersGroup group)
    {
        // Any type other than P is shown as a classic voucher, with its value.
        var isForFriends = group.VoucherType == nameof(VouchersGroup.VoucherTypes.P);
        m_voucherImage.Art = isForFriends ? m_pwfVoucher : m_classicVoucher;
        m_voucherValue.Content = isForFriends ? "" : FormatUtils.FormatBuyIn(group.VouchersValue);
        m_voucherQuantity.Content = Times(group.Count);
    }

    private void HandleFakeGoods(FakeGoods good)
    {
        // An unknown id needs at least one entry in the list, or the index throws.
        ShowArt(ArtOf(m_spritesDictionary, good.Id) ?? m_spritesDictionary[0].Art);
        m_fakeGoodsQuantity.Content = Times(good.Quantity);
    }

    private void HandlePacks(PackModel pack)
    {
        ShowArt(ArtOf(m_packsDictionary, KeyOf(pack)) ?? ArtOf(m_packsDictionary, PlainPackKey));
        m_packQuantity.Content = Times(pack.quantity);
        m_numOfCardsInPack.Content = $"{pack.numCardInPack}";
        var albums = CardGamesCollectiblesController.Instance;
        // To whoever can't open packs yet, the level says more than what they hold at least.
        m_minOfAmount.Content = albums.IsBelowLevel ? LobbyButtonFace.LevelText(albums.Basecontroller.MinCollectiblesLevel) : "min " + pack.maxRarityNumCards;
        m_packCountIndication.Active = !pack.isJoker;
        // Exactly one of the two card counts is on; zero bonus cards select the plain one.
        m_cardCount.Active = pack.numberOfBonusCards <= 0;
        m_cardCountWithBonus.Active = pack.numberOfBonusCards > 0;
    }

    private void HandleAdditionalCoins(AdditionalCoins coins)
    {
        m_acWithPrizeValue.Active = coins.IsValueSet;
        m_acPercentageOnly.Active = !coins.IsValueSet;
        // All three texts are written in either case; only the two nodes switched above decide
        // which are seen.
        m_acValueText.Content = "<sprite=1>" + FormatUtils.FormatPrice(coins.Value);
        m_acMiniPercentageText.Content = coins.Percentage + "%";
        m_acPercentageText.Content = coins.Percentage + "%";
    }

    private void HandleTickets(MiniGameTicket tickets)
    {
        // The answer recorded at crediting goes first, because the credited tickets may themselves
        // have filled the balance to its cap. The model is asked only while FoundRoom is null.
        // Templates without this text skip the line.
        m_minigameTicketsFullText?.Node.Active = !(tickets.FoundRoom ?? MiniGameModel.Instance.HasRoomForTickets);
        m_minigameTicketsAmountText.Content = tickets.Amount + "x";
    }
}
