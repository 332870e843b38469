using common.ims.model;
using common.models;
using Engine;

namespace common.collectibles;

public sealed class CollectiblesSetModel
{
    public int id { get; set; }

    public string? setName { get; set; }

    /// <summary>The place in the album.</summary>
    public int orderId { get; set; }

    public int clientAssetIndex { get; set; }

    /// <summary>I: in progress, C: complete, A: prize collected.</summary>
    public string? state { get; set; }

    public IMSGoodsList prizes { get; set; } = new();

    public List<CollectiblesCardModel> setCards { get; set; } = [];

    public bool IsCompleted => state != "I";

    public bool hasNewCard => setCards.Exists(card => card.isNew);

    /// <summary>How many different cards the player has.</summary>
    public int setCounter => setCards.Count(card => card.counter > 0);

    public int CardsLeft() => setCards.Count - setCounter;

    public int CardsLeftWithRarity(int rarity) => state == "A" ? 0 : setCards.Count(card => card.rarity == rarity && card.counter == 0);

    public int CardsLeftUnderRarity(int rarity) => Enumerable.Range(1, Math.Max(0, rarity - 1)).Sum(CardsLeftWithRarity);
}

public sealed class CollectiblesCardModel
{
    public int id { get; set; }

    public string? cardName { get; set; }

    public int rarity { get; set; }

    /// <summary>How many the player has.</summary>
    public int counter { get; set; }

    /// <summary>It came with the latest packs, and the player has not left the album since.</summary>
    public bool isNew { get; set; }
}

/// <summary>Cards not yet seen, or a wild card to exchange for one that is missing.</summary>
public sealed class CollectiblesPackModel
{
    public CollectiblesPackModel() { }

    public CollectiblesPackModel(int id, int maxRarity, int numberOfBonusCards, int rarityManiaBonus) =>
        (this.id, this.maxRarity, this.numberOfBonusCards, this.rarityManiaBonus) = (id, maxRarity, numberOfBonusCards, rarityManiaBonus);

    /// <summary>The server's number for the kind of pack, so packs of one kind share it.</summary>
    public int id { get; set; }

    /// <summary>The highest rarity of its cards; of a wild card, the highest that it can replace.</summary>
    public int maxRarity { get; set; }

    public int numberOfBonusCards { get; set; }

    public int rarityManiaBonus { get; set; }

    public bool isJoker { get; set; }

    /// <summary>In seconds from when it was set.</summary>
    public int packExpiration { get; private set; }

    public DateTime packExpirationDateTime { get; private set; }

    /// <summary>Only wild cards expire.</summary>
    public bool IsExpired => packExpirationDateTime <= Host.Current.Time.Now.UtcDateTime;

    public void SetPackExpiration(int seconds) => (packExpiration, packExpirationDateTime) = (seconds, Host.Current.Time.Now.UtcDateTime.AddSeconds(seconds));
}

/// <summary>What was in a pack, and what has become of the album.</summary>
public sealed class CollectiblesOpenPackModel
{
    public enum Status { Ok, AlbumNA, PackNA, AlbumUserDateNA, PackUserDataNA, UnpackConfigNA }

    public Status status { get; set; }

    public int albumId { get; init; }

    public int packId { get; init; }

    public int disposedKavrels { get; init; }

    public int collectedNumberOfCards { get; init; }

    public string? albumState { get; init; }

    public List<CollectiblesSetState> setStates { get; init; } = [];

    public List<CollectiblesDrawingData> collectiblesDrawingsData { get; init; } = [];
}

public sealed record CollectiblesSetState(int setId, string? setState);

/// <param name="isNew">The player had none of it.</param>
public sealed record CollectiblesDrawingData(int cardId, int setId, int setOrderId, bool isNew);

public sealed class GiftModel
{
    public int albumId { get; init; }

    public IMSGoodsList receivedGoods { get; init; } = new();

    /// <summary>What was in the gifts that the player left.</summary>
    public List<IMSGoodsList> remainingGoods { get; init; } = [];

    public CoinBalance coinBalanceAfter { get; init; }

    public int disposedKavrels { get; init; }

    public int kavrelsThreshold { get; init; }

    public long cooldownEndDate { get; init; }

    public int giftLevel { get; init; }

    public int currentGiftPoints { get; init; }

    public int targetGiftPoints { get; init; }

    public long maxPrize { get; init; }
}

/// <summary>The chance of a pack at tables with certain buy-ins.</summary>
public sealed class CollectiblesConfigModel
{
    public long minBet { get; set; }
    public long maxBet { get; set; }
    public List<int> tableList { get; set; } = [];
    public List<int> maxRarity { get; set; } = [];
    public float chanceToWin { get; set; }
}
