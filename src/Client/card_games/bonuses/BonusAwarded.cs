using common.ims.model;

namespace common.models;

/// <summary>What the player has just been given.</summary>
public sealed class BonusAwarded
{
    public Bonus.BonusTypes Type { get; set; }

    public IMSGoodsList GoodsList { get; set; } = new();

    /// <summary>Seconds until the bonus comes again.</summary>
    public int Interval { get; set; }

    public int NextStep { get; set; }

    /// <summary>The entry on which the wheel or the reels stop.</summary>
    public int GoodsIndex { get; set; }

    public int FriendsFactor { get; set; }

    public int SubType { get; set; }

    /// <summary>The server pays no further bonus of this kind.</summary>
    public bool IsLast { get; set; }
}

/// <summary>A level that the player has reached.</summary>
public sealed class LevelData
{
    public int level { get; set; }

    public int xpThreshold { get; set; }

    public BonusAwarded? levelBonus { get; set; }

    /// <summary>The bonuses that this level opens.</summary>
    public List<Bonus> newBonuses { get; set; } = [];
}
