using Engine;
using platform;

namespace common.models;

/// <summary>A player's account: balance, level and what the server knows of the person's habits.</summary>
public abstract class CommonUser
{
    public enum UserType { NonPaying = 1, Paying = 2 }

    public enum AccountStatus
    {
        BanFromLogin = 0,
        Active = 1,
        BanFromPurchase = 2,
        WarnBeforeBan = 3,
        BanFromVideo = 4,
        BanFromVideoAndPurchase = 5,
        BanFromVideoAndWarnBeforeBan = 6,
    }

    private int m_user_id;
    private long m_coins_balance;
    private CoinBalance toldBalance;
    private readonly List<CoinHold> holds = [];
    private readonly HashSet<long> creditedClaims = [];
    private int m_level;
    private long m_xp_in_level;
    private long m_total_xp_in_level;
    private string? m_country = "";
    private string? m_referral_code = "";
    private bool m_send_match_history;

    public event Action? OnXPChange;

    public event Action? OnBalanceChange;

    public UserType User_type { get; set; }

    public int Uvs_level { get; set; }

    public int Activity_level { get; set; }

    public int Days_from_reg { get; set; }

    public int Days_From_Last_Login { get; set; }

    public float Total_Deposits { get; set; }

    public float AveragePurchases { get; set; }

    public int NumberofPurchases { get; set; }

    public int ActivityDays { get; set; }

    public AccountStatus Account_Status { get; set; }

    public bool NeverPlayed => m_level == 1 && m_xp_in_level == 0;

    public abstract string? Nickname { get; }

    public abstract bool IsNeverPlayedInThisApp();

    public abstract bool IsNeverPlayedInAnyApp();

    /// <summary>0 means no user.</summary>
    public int GetID() => m_user_id;

    public void SetID(int id) => m_user_id = id;

    public long GetCoins() => m_coins_balance;

    /// <summary>What the coin box shows: the balance without the coins that have still to fly there.</summary>
    public long ShownCoins => m_coins_balance - holds.Sum(hold => hold.Coins);

    /// <summary>When the server told the balance last, in seconds of real time since the start. It contained all that had been paid until then.</summary>
    public double BalanceTime => toldBalance.ArrivedAt;

    /// <summary>Takes a balance that the server has told, unless the player has a newer one.</summary>
    /// <returns>True if that has changed his coins.</returns>
    public bool SetCoins(CoinBalance balance)
    {
        if (balance.IsOlderThan(toldBalance))
            return false;
        toldBalance = balance;
        var isNew = m_coins_balance != balance.Coins;
        ChangeBalance(balance.Coins);
        return isNew;
    }

    /// <summary>Says whether the goods of an answer are still to be credited: whoever has pressed twice for a prize gets its answer twice.</summary>
    public bool IsFirstAnswer(CoinBalance balance) => balance.Claim == 0 || creditedClaims.Add(balance.Claim);

    /// <summary>For what the server has paid without telling the balance.</summary>
    public void Add_Coins(long amount) => ChangeBalance(m_coins_balance + amount);

    /// <summary>Keeps coins out of the box. Call it in the step in which they come, or the box has shown them.</summary>
    public CoinHold HoldCoins(TreeObject owner, long coins)
    {
        var hold = new CoinHold { Coins = coins };
        holds.Add(hold);
        owner.AtEnd(() => holds.Remove(hold));
        return hold;
    }

    /// <summary>
    /// Gives a flight its coins: those that have come in this step, and for the rest those that others hold back.
    /// What the box shows already stays there, and isn't counted again.
    /// </summary>
    /// <param name="shown">What is in the box.</param>
    public CoinHold TakeUnseenCoins(TreeObject flight, long coins, long shown)
    {
        var found = Math.Max(0, Math.Min(ShownCoins - shown, coins));
        // A flight begins from the latest popup, whose own coins come first. Below it the end screen may hold those of its next flights.
        foreach (var hold in holds.Where(hold => !hold.IsFlying).Reverse())
        {
            var taken = Math.Max(0, Math.Min(coins - found, hold.Coins));
            hold.Coins -= taken;
            found += taken;
        }
        return HoldCoins(flight, found);
    }

    public int GetLevel() => m_level;

    /// <summary>The experience gained since the level began.</summary>
    public long GetXPInLevel() => m_xp_in_level;

    /// <summary>The experience at which the level ends.</summary>
    public long GetLevelTotalXP() => m_total_xp_in_level;

    public void SetLevel(int level, long total_xp_in_level, long xp_in_level, bool updateView)
    {
        m_level = level;
        m_total_xp_in_level = total_xp_in_level;
        m_xp_in_level = xp_in_level;
        TellChange(updateView ? OnXPChange : null, "level", level);
    }

    public void SetXPInLevel(long xp, bool updateView)
    {
        m_xp_in_level = xp;
        if (updateView)
            Host.Current.Raise(OnXPChange);
    }

    public string? GetCountry() => m_country;

    public void SetCountry(string? country) => m_country = country;

    /// <summary>Always in lower case.</summary>
    public string? GetReferralCode() => m_referral_code?.ToLowerInvariant();

    public void SetReferralCode(string? code) => m_referral_code = code;

    public bool GetMatchHistoryFlag() => m_send_match_history;

    public void SetMatchHistoryFlag(bool send) => m_send_match_history = send;

    private void ChangeBalance(long coins)
    {
        m_coins_balance = coins;
        TellChange(OnBalanceChange, "balance", coins);
    }

    /// <summary>Tells the listeners, and notes the value for reports of crashes.</summary>
    private protected static void TellChange(Action? listeners, string key, long value)
    {
        Host.Current.Raise(listeners);
        Platform.Current.CrashReporter.SetMetadata(key, value.ToString());
    }
}
