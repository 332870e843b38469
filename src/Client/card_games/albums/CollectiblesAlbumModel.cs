using common.ims.model;
using common.utils;
using Engine;

namespace common.collectibles;

/// <summary>A themed collection of cards in sets. Times are in seconds since 1970.</summary>
public sealed class CollectiblesAlbumModel
{
    private List<CollectiblesPackModel> _packs = [];
    private int _numberOfPacks;

    public event Action<int>? onPacksAmountChanged;

    public int id { get; set; }

    public string? albumName { get; set; }

    /// <summary>I: in progress, C: complete, A: prize collected, R: over.</summary>
    public string? state { get; set; }

    public int clientDisplayOrder { get; set; }

    /// <summary>The number of its art.</summary>
    public int clientAsset { get; set; }

    public bool isAssignedByClientAlbum { get; set; }

    public long startDate { get; set; }

    public long endDate { get; set; }

    public bool isAlbumEnded() => endDate < DateUtils.UnixTimestamp();

    public long previewDate { get; set; }

    public long postViewDate { get; set; }

    public int numberOfSets { get; set; }

    public List<CollectiblesSetModel> sets { get; set; } = [];

    public int totalNumberOfCards { get; set; }

    public int collectedNumberOfCards { get; set; }

    public IMSGoodsList? AlbumAndSetsGoods { get; set; }

    public IMSGoodsList? AlbumGoods { get; set; }

    /// <summary>Kavrels from cards that the player had already. Enough of them buy a gift.</summary>
    public int disposedKavrels { get; set; }

    public int kavrelsThreshold { get; set; }

    /// <summary>When the next gift can be opened.</summary>
    public long cooldownEndDate { get; set; }

    public int giftLevel { get; set; }

    public int currentGiftPoints { get; set; }

    public int targetGiftPoints { get; set; }

    /// <summary>The most coins that a gift can hold.</summary>
    public long maxPrize { get; set; }

    public IMSGoodsList? giftGoodsPrize { get; set; }

    /// <summary>Packs to open. Setting them counts those that still hold.</summary>
    public List<CollectiblesPackModel> packs
    {
        get => _packs;
        set
        {
            _packs = value;
            numberOfPacks = value.Count(pack => !pack.isJoker || pack.packExpirationDateTime > Host.Current.Time.Now.LocalDateTime);
        }
    }

    public int numberOfPacks
    {
        get => _numberOfPacks;
        set
        {
            _numberOfPacks = value;
            Host.Current.Raise(onPacksAmountChanged, value);
        }
    }
}
