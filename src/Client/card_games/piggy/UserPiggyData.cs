using common.ims.model;
using Engine;

namespace cardGames.models;

public enum PiggyState { Accumulating, Full, Cooldown }

/// <summary>A bank that fills with the player's matches, and can be bought.</summary>
public sealed class UserPiggyData
{
    private const string PlaceholderId = "dummy piggy";

    public UserPiggyData(PiggyState state, int endDateInterval, float coinsMultiplier, int coinsMultiplierStartDateInterval, int coinsMultiplierEndDateInterval)
    {
        var now = Now;
        var isBoosted = coinsMultiplierEndDateInterval > 0 && coinsMultiplier > 1;
        PiggyState = PrevState = state;
        EndDateInterval = endDateInterval;
        EndDate = now.AddSeconds(endDateInterval);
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
    public int EndDateInterval { get; private set; }

    public DateTime EndDate { get; private set; }

    public float CoinsMultiplier { get; private set; }

    public DateTime CoinsMultiplierStartDate { get; private set; }

    public DateTime CoinsMultiplierEndDate { get; private set; }

    public long CoinsBalance { get; set; }

    /// <summary>From here its filling counts.</summary>
    public long InitialCoins { get; set; }

    public long Cap { get; set; }

    /// <summary>Percentages of the filling.</summary>
    public List<List<int>> CapReminderList { get; set; } = [];

    public List<PiggyGoodsRange> GoodsRanges { get; init; } = [];

    /// <summary>In US dollars.</summary>
    public float Cost { get; set; }

    public string PackageID { get; set; } = "";

    public string ExternalPackageID { get; init; } = "";

    public string PackageMetaData { get; set; } = "";

    public int PiggyPlanID { get; set; }

    public bool IsAsleep => PiggyState == PiggyState.Cooldown;

    /// <summary>Negative after the end of its state.</summary>
    public TimeSpan TimeLeft => EndDate - Now;

    private static DateTime Now => Host.Current.Time.Now.UtcDateTime;

    /// <summary>Returns a piggy that stands in where none has been fetched.</summary>
    public static UserPiggyData SleepingPlaceholder() => new(PiggyState.Cooldown, endDateInterval: -1, coinsMultiplier: 1, -1, -1)
    {
        GoodsRanges = [new(0, 100, new(), coinsBalance: 0)],
        Cap = 10,
        Cost = 4.04f,
        PackageID = PlaceholderId,
        ExternalPackageID = PlaceholderId,
        PiggyPlanID = -1,
    };

    /// <summary>Not a number, or infinite, if the piggy has no room above its initial coins.</summary>
    public float GetPiggyFillPercentage() => (float)((double)(CoinsBalance - InitialCoins) / (Cap - InitialCoins) * 100);

    public bool IsPiggyFillWithinRange(float min, float max) => GetPiggyFillPercentage() is var fill && min <= fill && fill <= max;

    /// <summary>Returns the own list of the first range that fits, whose coins are those of the fetch. Without one it returns the coins alone.</summary>
    public IMSGoodsList GetGoods() =>
        GoodsRanges.Find(range => IsPiggyFillWithinRange(range.RangeMin, range.RangeMax))?.Goods ?? new() { CoinsValue = CoinsBalance };

    /// <summary>Returns what a purchase brings now. The server works a boost out in the same way: in single precision, with halves to even.</summary>
    public IMSGoodsList GetPrize() => new(GetGoods()) { CoinsValue = IsBoostActive() ? (long)MathF.Round(CoinsMultiplier * CoinsBalance) : CoinsBalance };

    public bool IsBoostActive() => CoinsMultiplier > 1 && CoinsMultiplierStartDate <= Now && Now < CoinsMultiplierEndDate;

    /// <summary>True if the piggy bank is full enough for a reminder. Without a threshold it never is.</summary>
    public bool ShowCapacityReminder() =>
        CapReminderList is [.., [var percent, ..]] && (float)(CoinsBalance - InitialCoins) / (Cap - InitialCoins) >= percent / 100f;

    /// <summary>Turns this object into a sleeping placeholder. It keeps its ranges, its product id and the dates of its boost.</summary>
    public void OverrideToCooldownStateWhileRefreshing()
    {
        PiggyState = PrevState = PiggyState.Cooldown;
        CoinsBalance = InitialCoins = Cap = 0;
        CoinsMultiplier = 0;
        Cost = 0;
        CapReminderList = [];
        EndDateInterval = 0;
        EndDate = Now.AddSeconds(-1);
        PackageID = PlaceholderId;
        PackageMetaData = "";
        PiggyPlanID = -1;
    }

    public void DebugOverrideState(PiggyState state)
    {
        PrevState = PiggyState;
        PiggyState = state;
    }

    public void DebugInjectBoost()
    {
        CoinsMultiplier = 2;
        CoinsMultiplierStartDate = Now;
        CoinsMultiplierEndDate = Now.AddMinutes(30);
    }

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
