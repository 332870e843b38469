using common.ims.model;
using common.utils;
using Engine;
using Velmora.Bits;

namespace common.collectibles;

/// <summary>A themed collection of cards in sets. Times are in seconds since 1970.</summary>
public sealed class CollectiblesAlbumModel
{
    /// <summary>Those of the wild cards that are in the count.</summary>
    private readonly Dictionary<CollectiblesPackModel, Engine.Timer> expiryTimers = [];

    private List<CollectiblesPackModel> _packs = [];
    private int _numberOfPacks;

    /// <summary>Raised with the set that is shown from now on.</summary>
    public event Action<CollectiblesSetModel>? onAlbumPageChange;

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

    /// <summary>In the order of the pages; empty until the album's data have been fetched.</summary>
    public List<CollectiblesSetModel> sets { get; set; } = [];

    /// <summary>The index of the set that is shown.</summary>
    public int page { get; private set; }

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

    /// <summary>Unopened packs and wild cards.</summary>
    public List<CollectiblesPackModel> packs
    {
        get => _packs;
        set
        {
            _packs = value;
            numberOfPacks = GetNonExpiredPacksCount();
            UpdateExpiredCards();
        }
    }

    /// <summary>The count on buttons. Packs that were won after the last fetch are in it, but not yet in <see cref="packs"/>.</summary>
    public int numberOfPacks
    {
        get => _numberOfPacks;
        set
        {
            _numberOfPacks = value;
            Host.Current.Raise(onPacksAmountChanged, value);
        }
    }

    /// <summary>The coins of all sets that are complete.</summary>
    public long collectedPrizesAmount => sets.Where(set => set.IsCompleted).Sum(set => set.prizes.CoinsValue);

    /// <summary>True if no set lacks a card. An album whose sets are not known counts as complete.</summary>
    public bool IsCompleted => sets.TrueForAll(set => set.IsCompleted);

    public CollectiblesSetModel? GetSet(int id) => sets.Find(set => set.id == id);

    /// <summary>Shows another set; the present one and one that doesn't exist change nothing.</summary>
    public void SetPage(int value)
    {
        if (value == page || value < 0 || value >= sets.Count)
            return;
        page = value;
        Host.Current.Raise(onAlbumPageChange, sets[value]);
    }

    /// <summary>Puts those first that are opened first: with bonus cards, then improved ones.</summary>
    public void SortPacks() => _packs = [.. _packs.OrderByDescending(pack => pack.numberOfBonusCards).ThenByDescending(pack => pack.rarityManiaBonus)];

    public int GetNonExpiredPacksCount() => GetNonJokerPacksCount() + CountJokers();

    public int GetNonJokerPacksCount() => packs.Count(pack => !pack.isJoker);

    /// <summary>Counts the wild cards that have not expired.</summary>
    public int CountJokers() => packs.Count(pack => pack.isJoker && !pack.IsExpired);

    /// <summary>Returns the wild card that expires first, or has done so; null if there is none.</summary>
    public CollectiblesPackModel? GetEarliestPackExpiration() => packs.Where(pack => pack.isJoker).MinBy(pack => pack.packExpiration);

    /// <summary>Takes each wild card from the count one second after it has expired.</summary>
    public void UpdateExpiredCards()
    {
        StopExpiryTimers();
        foreach (var wildCard in packs.Where(pack => pack.isJoker && !pack.IsExpired))
        {
            var left = (wildCard.packExpirationDateTime - Host.Current.Time.Now.UtcDateTime).TotalSeconds;
            expiryTimers[wildCard] = MainThreadDispatcher.Instance.Delay(Math.Max(0, left + 1), () => TakeFromCount(wildCard), Clock.Wall);
        }
    }

    /// <summary>Takes away a pack that has been opened, or a wild card that has been used.</summary>
    public void Remove(CollectiblesPackModel pack)
    {
        if (packs.Remove(pack))
            TakeFromCount(pack);
    }

    // Packs that were won since the last fetch are in the count alone, so it can't be made anew from the list.
    private void TakeFromCount(CollectiblesPackModel pack)
    {
        if (expiryTimers.Remove(pack, out var timer))
            timer.Cancel();
        else if (pack.isJoker)
            return;
        numberOfPacks--;
    }

    /// <summary>For an album that another record has replaced.</summary>
    public void StopExpiryTimers()
    {
        foreach (var timer in expiryTimers.Values)
            timer.Cancel();
        expiryTimers.Clear();
    }

    public int CardsLeftWithRarity(int rarity) => sets.Sum(set => set.CardsLeftWithRarity(rarity));

    /// <summary>Counts the missing cards below this rarity, so ask with one more than a wild card has.</summary>
    public int CardsLeftUnderRarity(int rarity) => sets.Sum(set => set.CardsLeftUnderRarity(rarity));
}
