using common;
using common.ims.model;
using Engine;

namespace cardGames.models;

public enum PiggyState { Accumulating, Full, Cooldown }

/// <summary>A bank that fills with the player's matches, and can be bought.</summary>
public sealed class UserPiggyData
{
    public UserPiggyData(PiggyState state, int endDateInterval, float coinsMultiplier, int coinsMultiplierStartDateInterval, int coinsMultiplierEndDateInterval)
    {
        var now = Host.Current.Time.Now.LocalDateTime;
        var isBoosted = coinsMultiplierEndDateInterval > 0 && coinsMultiplier > 1;
        (PiggyState, PrevState) = (state, state);
        (EndDateInterval, EndDate) = (endDateInterval, now.AddSeconds(endDateInterval));
        CoinsMultiplier = coinsMultiplier;
        // Without a boost its time is over already.
        CoinsMultiplierStartDate = now.AddSeconds(isBoosted ? coinsMultiplierStartDateInterval : -1);
        CoinsMultiplierEndDate = now.AddSeconds(isBoosted ? coinsMultiplierEndDateInterval : -1);
    }

    /// <summary>Raised with the coins that a match has brought.</summary>
    public event Action<long>? OnPiggyUpdated;

    public PiggyState PiggyState { get; private set; }

    public PiggyState PrevState { get; private set; }

    /// <summary>Seconds from when it was read to the end of its state.</summary>
    public int EndDateInterval { get; }

    public DateTime EndDate { get; }

    public float CoinsMultiplier { get; }

    public DateTime CoinsMultiplierStartDate { get; }

    public DateTime CoinsMultiplierEndDate { get; }

    public long CoinsBalance { get; set; }

    /// <summary>From here its filling counts.</summary>
    public long InitialCoins { get; init; }

    public long Cap { get; init; }

    /// <summary>Percentages of the filling.</summary>
    public List<List<int>> CapReminderList { get; init; } = [];

    public List<PiggyGoodsRange> GoodsRanges { get; init; } = [];

    /// <summary>In US dollars.</summary>
    public float Cost { get; init; }

    public string PackageID { get; init; } = "";

    public string ExternalPackageID { get; init; } = "";

    public string PackageMetaData { get; init; } = "";

    public int PiggyPlanID { get; set; }

    /// <summary>True if the piggy bank is full enough for a reminder.</summary>
    public bool ShowCapacityReminder() => NotBuilt.YetReturns(false);

    /// <returns>True when this match has filled it.</returns>
    public bool UpdateAfterMatch(EndGamePiggyData match)
    {
        PrevState = PiggyState;
        PiggyState = match.PiggyState;
        PiggyPlanID = match.PiggyPlanID;
        CoinsBalance = match.PiggyTotalCoins;
        Host.Current.Raise(OnPiggyUpdated, match.PiggyCoinsDelta);
        return (PrevState, PiggyState) == (PiggyState.Accumulating, PiggyState.Full);
    }
}

/// <summary>What a match has done to the piggy bank.</summary>
public sealed record EndGamePiggyData(long PiggyCoinsDelta, int PiggyPlanID, PiggyState PiggyState, long PiggyTotalCoins);

/// <summary>What the bank holds while its filling, in percent, lies in a range.</summary>
public sealed class PiggyGoodsRange(float rangeMin, float rangeMax, IMSGoodsList goodsList, long coinsBalance)
{
    public float RangeMin => rangeMin;

    public float RangeMax => rangeMax;

    public IMSGoodsList Goods { get; } = new(goodsList) { CoinsValue = coinsBalance };
}
