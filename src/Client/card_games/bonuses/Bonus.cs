using common.ims.model;
using Engine;

namespace common.models;

/// <summary>Something that the server gives away, now or later.</summary>
public abstract class Bonus
{
    public enum BonusTypes
    {
        Hourly = 1,
        LevelUp = 3,
        FacebookConnect = 4,
        GeneralBonus = 5,
        Collectible = 6,
        Achievement = 7,
        Gift = 8,
        Invite = 10,
        RateUs = 11,
        Daily = 12,
        RewardedVideoBonus = 16,
        RewardedSlotVideoBonus = 19,
        RewardedHourlyVideoBonus = 20,
        RewardedVideoLevelUp = 23,
        RewardedVideoLoseInARow = 24,
        Redeem = 25,
    }

    private bool isEntitled;

    /// <summary>Raised with the new value, also when it is the old one.</summary>
    public event Action<bool>? OnIsEntitledChange;

    public abstract BonusTypes Type { get; }

    public virtual int SubType => 0;

    public IMSGoodsList IMSGoodsListValue { get; set; } = new();

    /// <summary>The player can claim it now.</summary>
    public bool IsEntitled
    {
        get => isEntitled;
        set
        {
            isEntitled = value;
            Host.Current.Raise(OnIsEntitledChange, value);
        }
    }

    /// <summary>Bonuses are equal when they are of one kind, whatever they give.</summary>
    public override bool Equals(object? obj) => obj is Bonus other && other.GetType() == GetType() && (other.Type, other.SubType) == (Type, SubType);

    public override int GetHashCode() => (Type, SubType).GetHashCode();
}
