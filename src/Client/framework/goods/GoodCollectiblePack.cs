using System.Text.Json.Nodes;
using common.comm;
using Velmora.Bits.Goods.Parsing;
using Velmora.Bits.SocketNetworking;

namespace Velmora.Bits.Goods.Models;

public class GoodCollectiblePack(
    string typeCode, long quantity, int id, int packId = 0, int albumId = 0, int numCardInPack = 0, int maxRarity = 0, int maxRarityNumCards = 0,
    int numberOfBonusCards = 0, bool isJoker = false, int rarityManiaBonus = 0) : VelmoraGood(typeCode, quantity, id)
{
    public const string GOOD_COLLECTIBLE_PACK = "K";
    public const int PARAM_NUM_CARDS_IN_PACK = 2;
    public const int PARAM_MAX_RARITY = 3;
    public const int PARAM_MAX_RARITY_NUM_CARDS = 4;
    public const int PARAM_ALBUM_ID = 5;
    public const int PARAM_PACK_ID = 6;
    public const int PARAM_NUM_BONUS_CARDS = 7;
    public const int PARAM_RARITY_MANIA_BONUS = 8;
    public const int PARAM_IS_JOKER = 9;

    public GoodCollectiblePack() : this(0, 0) { }

    public GoodCollectiblePack(long quantity, int id) : this(GOOD_COLLECTIBLE_PACK, quantity, id) { }

    public int PackId { get; set; } = packId;
    public int AlbumId { get; set; } = albumId;
    public int NumCardInPack { get; set; } = numCardInPack;

    /// <summary>The highest rarity that the pack can hold.</summary>
    public int MaxRarity { get; set; } = maxRarity;

    /// <summary>How many of its cards have that rarity.</summary>
    public int MaxRarityNumCards { get; set; } = maxRarityNumCards;
    public int NumberOfBonusCards { get; set; } = numberOfBonusCards;
    public int RarityManiaBonus { get; set; } = rarityManiaBonus;

    /// <summary>The pack holds a wild card.</summary>
    public bool IsJoker { get; set; } = isJoker;

    public static void AddAndStackInList(GoodCollectiblePack newPack, VelmoraGoodsList velmoraGoodsList) => StackInPlace(newPack, velmoraGoodsList,
        pack => pack.PackId == newPack.ID && pack.AlbumId == newPack.AlbumId && pack.MaxRarity == newPack.MaxRarity && pack.IsJoker == newPack.IsJoker);

    protected override void PutInto(VelmoraGoodsList list) => AddAndStackInList(this, list);

    protected override void Read(JsonObject item)
    {
        ReadCounted(item, missingId: 0);
        PackId = ID;
        // The JSON form doesn't name the album.
        AlbumId = ID == 0 ? 0 : 1;
        NumCardInPack = item.StrictInt("cQy");
        MaxRarity = item.StrictInt("cMRy");
        MaxRarityNumCards = item.StrictInt("qCMRy");
        NumberOfBonusCards = item.StrictInt("nCb");
        RarityManiaBonus = item.StrictInt("rMb");
        IsJoker = item.StrictInt("iJr") == 1;
    }

    protected override void Read(CompositeParam item)
    {
        Quantity = item.TryGetInt(PARAM_QUANTITY);
        ID = PackId = item.TryGetInt(PARAM_PACK_ID);
        AlbumId = item.TryGetInt(PARAM_ALBUM_ID);
        NumCardInPack = item.TryGetInt(PARAM_NUM_CARDS_IN_PACK);
        MaxRarity = item.TryGetInt(PARAM_MAX_RARITY);
        MaxRarityNumCards = item.TryGetInt(PARAM_MAX_RARITY_NUM_CARDS);
        NumberOfBonusCards = item.TryGetInt(PARAM_NUM_BONUS_CARDS);
        RarityManiaBonus = item.TryGetInt(PARAM_RARITY_MANIA_BONUS);
        IsJoker = item.TryGetBool(PARAM_IS_JOKER);
    }
}
