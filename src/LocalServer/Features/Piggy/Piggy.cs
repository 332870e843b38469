using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A player's piggy bank. Its number grows each time that it starts anew.</summary>
public sealed class Piggy
{
    /// <summary>A little more than the cashier's cheapest package gives for the price.</summary>
    public const long InitialCoins = 31_000;
    public const long Capacity = 91_000;
    public const int ReminderPercent = 80;

    private const decimal Price = 2.99m;
    private const float BoostFactor = 1.5f;
    private const int BoostedEvery = 3;
    private const int MatchesToFill = 15;

    private static readonly TimeSpan Lifetime = TimeSpan.FromDays(5);
    private static readonly TimeSpan Day = TimeSpan.FromDays(1);
    private static readonly TimeSpan Rest = TimeSpan.FromHours(6);

    /// <summary>Clients get their times rounded up and a little late, so they show a boost for a moment after its end.</summary>
    private static readonly TimeSpan BoostGrace = TimeSpan.FromSeconds(3);

    /// <summary>0 before the player's first piggy.</summary>
    public int Number;
    public bool IsAsleep = true;
    public long Coins;

    /// <summary>When it falls asleep, or when its rest is over.</summary>
    public DateTimeOffset Ends;
    public DateTimeOffset BoostBegins;
    public DateTimeOffset BoostEnds;

    /// <summary>The stake of the middle table in the player's room when this piggy began. Deposits are measured against it.</summary>
    public long UsualBuyIn;
    public long VoucherBuyIn;
    public long LastDeposit;
    public bool HasReminded;

    /// <summary>What a range of fillings holds besides the coins. Both bounds belong to it.</summary>
    private sealed record Range(int From, int To, Reward Extras);

    public string PackageId() => $"piggy-{Number}";

    public double Percent() => 100.0 * (Coins - InitialCoins) / (Capacity - InitialCoins);

    /// <summary>Lets it fall asleep if its time is up, and start anew if its rest is over.</summary>
    /// <returns>True if it has started anew.</returns>
    public bool CatchUp(Visit visit)
    {
        if (!IsAsleep && visit.Now >= Ends)
            Sleep(Ends);
        if (!IsAsleep || visit.Now < Ends)
            return false;
        var room = Rooms.Of(visit.Player);
        Number++;
        IsAsleep = HasReminded = false;
        Coins = InitialCoins;
        Ends = visit.Now + Lifetime;
        UsualBuyIn = room.BuyIns[room.BuyIns.Length / 2];
        VoucherBuyIn = room.CheapestBuyIn;
        BoostBegins = BoostEnds = default;
        if (Number % BoostedEvery == 0)
            Boost(visit.Now + Day, Day);
        return true;
    }

    public void Sleep(DateTimeOffset since)
    {
        IsAsleep = true;
        Coins = 0;
        Ends = since + Rest;
    }

    public void Boost(DateTimeOffset begins, TimeSpan duration)
    {
        BoostBegins = begins;
        BoostEnds = begins + duration;
    }

    /// <summary>The deposit grows slowly with the stake, so that any table of the room fills the piggy in about as many matches.</summary>
    public void Deposit(long buyIn, DateTimeOffset now)
    {
        const double Usual = (Capacity - InitialCoins) / MatchesToFill;
        var factor = Math.Clamp(Math.Pow((double)buyIn / UsualBuyIn, .25), .7, 1.35);
        var before = Coins;
        Fill(Coins + 10 * (long)Math.Round(Usual * factor / 10), now);
        LastDeposit = Coins - before;
    }

    /// <summary>A piggy that becomes full stays for at least a day.</summary>
    public void Fill(long coins, DateTimeOffset now)
    {
        if (Coins < Capacity && coins >= Capacity && Ends < now + Day)
            Ends = now + Day;
        Coins = Math.Clamp(coins, InitialCoins, Capacity);
    }

    /// <summary>The boosted coins are worked out as the client shows them: in single precision, with halves to even.</summary>
    public Package ToPackage(Player player)
    {
        var goods = Ranges(player).First(range => range.From <= Percent()).Extras with { Coins = Coins };
        var boosted = goods with { Coins = (long)MathF.Round(BoostFactor * Coins) };
        return new(PackageId(), "Piggy bank", Price, goods) { Promotion = BoostEnds > BoostBegins ? new(BoostBegins, BoostEnds + BoostGrace, boosted) : null };
    }

    public JsonObject Describe(Visit visit)
    {
        var hasBoost = !IsAsleep && visit.Now < BoostEnds;
        return new()
        {
            ["pPId"] = Number,
            ["pSe"] = State(),
            ["cBe"] = Coins,
            ["iCs"] = InitialCoins,
            ["cap"] = Capacity,
            ["cOt"] = Price,
            ["pId"] = PackageId(),
            ["ePId"] = new Package(PackageId(), "", Price, new()).StoreId(),
            ["pMDa"] = PackageId(),
            ["eDe"] = visit.Now.SecondsUntil(Ends),
            ["cMr"] = hasBoost ? BoostFactor : 1,
            ["cMSDe"] = hasBoost ? visit.Now.SecondsUntil(BoostBegins) : 0,
            ["cMEDe"] = hasBoost ? visit.Now.SecondsUntil(BoostEnds) : 0,
            ["cRLt"] = new JsonArray(new JsonArray(ReminderPercent)),
            ["pGDt"] = new JsonArray([.. Ranges(visit.Player).Select(Describe)]),
        };
    }

    public JsonObject DescribeDeposit() => new() { ["pCDa"] = LastDeposit, ["pPId"] = Number, ["pSe"] = State(), ["pTCs"] = Coins };

    private static JsonObject Describe(Range range) =>
        new() { ["mPe"] = range.From, ["mXPe"] = range.To, ["pGs"] = range.Extras.DescribeWrapped(alwaysWithCoins: true) };

    private int State() => this switch
    {
        { IsAsleep: true } => 2,
        { Coins: Capacity } => 1,
        _ => 0,
    };

    /// <summary>The fullest comes first, because the client takes the first that fits.</summary>
    private Range[] Ranges(Player player)
    {
        var halfFull = new Reward { Packs = player.Level >= Albums.MinLevel ? [new(Count: 1, Rarity: 3)] : [] };
        var full = halfFull with { Vouchers = Number > 0 ? [new(Count: 1, VoucherBuyIn)] : [] };
        return [new(100, 100, full), new(50, 100, halfFull), new(0, 50, new())];
    }
}
