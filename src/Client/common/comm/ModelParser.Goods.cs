/*
 * Reads the goods that offers and packages contain, and collects them in an IMSGoodsList. The list
 * methods pass each entry to ParseGoods, which goes by the code in "gTe" and adds to the bundle it
 * is given, so entries gather there in the order in which they come. Small public methods read one
 * thing each and serve both ParseGoods and callers that have such JSON by itself. Vouchers are the
 * exception to plain adding: their number is checked after each group, and too many end the whole
 * parse with a JsonException.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using common.ims.model;
using common.models;
using common.utils;
using Engine;

namespace common.comm;

public abstract partial class ModelParser
{
    private const int YearsOfLastingVouchers = 100;
    private const int CurrentAlbum = 1;

    /// <summary>The kinds of goods by the servers' codes. Coins count as a share paid on top here.</summary>
    public static IReadOnlyDictionary<string, GoodsListType> goodsMapping { get; } = new Dictionary<string, GoodsListType>
    {
        ["C"] = GoodsListType.AdditionalCoins,
        ["K"] = GoodsListType.Packs,
        ["V"] = GoodsListType.Vouchers,
        ["I"] = GoodsListType.Items,
        ["BM"] = GoodsListType.MiniGameTickets,
        ["BC"] = GoodsListType.CoinsGood,
        ["BF"] = GoodsListType.FakeGoods,
        ["AR"] = GoodsListType.RemoveAds,
        ["CD"] = GoodsListType.Decks,
        ["AC"] = GoodsListType.AdditionalCoins,
        ["PH"] = GoodsListType.TopicalHearts,
        ["G"] = GoodsListType.MiniGameGems,
        ["T"] = GoodsListType.MiniGameTickets,
    };

    public IMSGoodsList ParseGoodsList(JsonArray entries)
    {
        var goods = new IMSGoodsList();
        entries.Objects().Each(entry => ParseGoods(entry, goods));
        return goods;
    }

    /// <summary>All goods of several lists in one bundle.</summary>
    public IMSGoodsList ParseNewGoodsList(JsonArray lists)
    {
        // One bundle takes the entries of all lists, so [[a, b], [c]] gives a, b and c together.
        // The limit on vouchers therefore holds across the lists, whereas ParseMultipleGoodsLists
        // applies it to each list.
        var goods = new IMSGoodsList();
        lists.Arrays().SelectMany(JsonExtensions.Objects).Each(entry => ParseGoods(entry, goods));
        return goods;
    }

    /// <summary>A bundle for each list, with things of one kind as one entry.</summary>
    public List<IMSGoodsList> ParseMultipleGoodsLists(JsonNode? json) =>
        [.. json.Array("gSLt").Arrays().Select(entries => new IMSGoodsList() + ParseGoodsList(entries))];

    /// <summary>
    /// "gSLt", a list of lists, goes before "gLt", a single list, which is read only if the former
    /// is missing.
    /// </summary>
    public IMSPODynamicContent ParsePODynamicContent(JsonNode? json) => new(
        json.Has("gSLt") ? ParseNewGoodsList(json.Array("gSLt")) : ParseGoodsList(json.Array("gLt")),
        json.Float("cot"),
        json.Int("pMe"));

    /// <summary>
    /// An entry becomes one group with as many vouchers as "quy" says. With a quantity of 0 the
    /// group is still returned, but empty.
    /// </summary>
    public VouchersGroup ParseVouchersGroup(JsonNode? json)
    {
        var now = Host.Current.Time.Now.UtcDateTime;
        // The server sends the seconds that are left, not a date, so the expiry counts from the
        // moment of parsing, in UTC. With 3600 the voucher ends an hour from now; with 0 or less
        // it counts as lasting and gets a date 100 years ahead.
        var secondsLeft = json.Int("tLt");
        var voucher = new Voucher(
            json.TextOrNull("vId") ?? json.Text("id"),
            secondsLeft > 0 ? now.AddSeconds(secondsLeft) : now.AddYears(YearsOfLastingVouchers),
            json.Int("vae"));
        var group = new VouchersGroup { TableFilterData = ParseTableFilterData(json), VoucherType = json.Text("vTe") };
        // All vouchers of the group are added from the same one, so they share id, expiry and
        // value.
        for (var left = json.Quantity("quy"); left > 0; left--)
            group.AddVoucher(voucher);
        return group;
    }

    public List<VouchersGroup> ParseVouchersList(JsonArray vouchers)
    {
        var groups = new List<VouchersGroup>();
        vouchers.Objects().Each(entry => AddVouchers(entry, groups));
        return groups;
    }

    public AdditionalCoins ParseAdditionalCoinsData(JsonNode? json) => new((AdditionalCoins.ACType)json.Int("id"), json.Int("quy"), 0, 0);

    public RemoveAds ParseRemoveAds(JsonNode? json) => new(json.Int("quy"));

    public MiniGameGem ParseMiniGameGems(JsonNode? json) => new(json.Int("id"), json.Long("quy"));

    public MiniGameTicket ParseMiniGameTickets(JsonNode? json) => new(json.Int("id"), json.Long("quy"));

    /// <summary>
    /// The addresses lie in an object of their own, "cDASs". All texts but the id lose their
    /// surrounding quotation marks; the id is kept as it came and may be null.
    /// </summary>
    public CardDeckModel ParseCardDeckModelData(JsonNode? json)
    {
        var addresses = json.Object("cDASs");
        return new()
        {
            ID = json.TextOrNull("id"),
            Name = Unquoted(json, "cDNe"),
            BundleAddress = Unquoted(addresses, "bue"),
            InventoryViewAddr = Unquoted(addresses, "iny"),
            GoodsViewAddr = Unquoted(addresses, "gVw"),
            InventoryTitleAddr = Unquoted(addresses, "tie"),
            BackPlayerCards = Unquoted(addresses, "cDOBSe"),
        };
    }

    /// <summary>
    /// Changes the bundle it is given and returns nothing. A new code needs a case here, and
    /// goodsMapping is a separate table that isn't consulted: "C" is additional coins there, but
    /// goes to ParseCoins here.
    /// </summary>
    private void ParseGoods(JsonObject entry, IMSGoodsList goods)
    {
        switch (entry.TextOrNull("gTe"))
        {
            case "C": ParseCoins(entry, goods); break;
            case "AC": AddToFirst(goods.AdditionalCoins, ParseAdditionalCoinsData(entry)); break;
            case "K": goods.Packs.Add(ParsePack(entry)); break;
            case "V": AddVouchers(entry, goods.Vouchers); break;
            case "I": goods.InventoryItems.Add(entry.Int("id")); break;
            case "BF": goods.FakeGoods.Add(new(entry.Text("id"), entry.Int("quy"))); break;
            // This kind and "BM" only set a mark on the bundle; no quantity is read from the
            // entry.
            case "BC": goods.BC = true; break;
            case "BM": goods.MGAP = true; break;
            case "T": goods.MiniGameTickets.Add(ParseMiniGameTickets(entry)); break;
            case "G": goods.MiniGameGems.Add(ParseMiniGameGems(entry)); break;
            case "PH": goods.TopicalHearts.Add(entry.Int("quy")); break;
            case "AR": goods.RemoveAds.Add(ParseRemoveAds(entry)); break;
            case "CD": goods.Decks.Add(ParseCardDeckModelData(entry)); break;
            // Also reached when "gTe" is missing. The entry is skipped with a warning, and the
            // rest of the bundle is still read.
            case var unknown: LoggerController.Warning("unknown good type of type: " + unknown); break;
        }
    }

    /// <summary>Each voucher takes memory, so the limit also holds for all groups of a list together.</summary>
    private void AddVouchers(JsonObject entry, List<VouchersGroup> groups)
    {
        // The new group is added first so that the check counts it too. Groups are counted as well
        // as vouchers, because empty groups would never raise the sum.
        groups.Add(ParseVouchersGroup(entry));
        if (groups.Count > JsonExtensions.LargestQuantity || groups.Sum(group => group.Count) > JsonExtensions.LargestQuantity)
            throw new JsonException($"The server's answer has more than {JsonExtensions.LargestQuantity} vouchers in {entry.Parent?.GetPath()}.");
    }

    /// <summary>
    /// Each entry adds one factor and one amount, so Factors and Coins grow in step. Without "eDa"
    /// the amount is "quy". With it, "quy" is ignored and the coins come in two parts: "oc" 1000
    /// and "ac" 200 put 1000 into Coins and set the Value of the first additional coins to 200.
    /// </summary>
    private static void ParseCoins(JsonObject entry, IMSGoodsList goods)
    {
        goods.Factors.Add(entry.Float("far"));
        if (!entry.Has("eDa"))
        {
            goods.Coins.Add(entry.Long("quy"));
            return;
        }
        var parts = entry.Object("eDa");
        goods.Coins.Add(parts.Long("oc"));
        // An earlier entry may already have made the one element that is used for additional
        // coins, so a new one is added only to an empty list.
        if (goods.AdditionalCoins.Count == 0)
            goods.AdditionalCoins.Add(new());
        goods.AdditionalCoins[0].Value = parts.Long("ac");
    }

    /// <summary>
    /// Keeps the additional coins of a bundle in a single element: the first entry is stored, and
    /// later ones are joined to it with the + operator.
    /// </summary>
    private static void AddToFirst(List<AdditionalCoins> known, AdditionalCoins coins)
    {
        if (known.Count == 0)
            known.Add(coins);
        else
            known[0] += coins;
    }

    private static PackModel ParsePack(JsonObject entry)
    {
        // A pack with id 0 belongs to no album and gets album 0; any other id gets the current
        // one.
        var id = entry.Int("id");
        return new(
            id, albumId: id == 0 ? 0 : CurrentAlbum, entry.Quantity("quy"), numCardInPack: entry.Quantity("cQy"),
            maxRarity: entry.Int("cMRy"), maxRarityNumCards: entry.Quantity("qCMRy"),
            numberOfBonusCards: entry.Quantity("nCb"), isJoker: entry.Flag("iJr"), rarityManiaBonus: entry.Int("rMb"));
    }

    /// <summary>Some texts come with quotation marks of their own.</summary>
    private static string Unquoted(JsonNode? json, string key) => json.Text(key).Trim('"');
}
