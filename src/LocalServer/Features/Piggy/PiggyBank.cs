using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Fills each player's <see cref="Piggy"/> with his matches, reports it, and sells it.</summary>
public sealed class PiggyBank : Feature
{
    private const string LevelSetting = "MinPiggyLevel";
    private const int DefaultLevel = 6;
    private const int OfferDecision = 23;
    private const int ReminderDecision = 30;

    /// <summary>More than the largest deposit, and less than two of the smallest.</summary>
    private const long TwoMatches = 5_500;

    private static readonly TimeSpan Minute = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan ReminderBeforeEnd = TimeSpan.FromHours(12);

    [Switch("The next piggy that is fetched or fed is awake and filled to this percentage.")]
    public double? Filling { get; set; }

    [Switch("The next piggy that is fetched or fed falls asleep.")]
    public bool FallsAsleep { get; set; }

    [Switch("The next piggy that is fetched or fed ends in a minute.")]
    public bool EndsInAMinute { get; set; }

    [Switch("The next piggy that is fetched or fed gets a boost that begins in one minute and ends in two.")]
    public bool BoostInAMinute { get; set; }

    [Switch("The messages hold no banner at PG, so nobody has a piggy bank.")]
    public bool HasNoBanner { get; set; }

    [Switch("Fetching the piggy fails.")]
    public bool FetchFails { get; set; }

    public override void Map(Commands commands)
    {
        commands.Signed("piggy/getPiggy", (visit, _) => FetchFails ? Failure(NotThere, "Fetching is switched off.") : SuccessWith(OnSale(visit).Describe(visit)));
        // The match's end has made the deposit. These only report it, so they agree with a fetch in either order.
        commands.Signed("piggy/endGameSingle", ReportDeposit);
        commands.Signed("piggy/endGameArena", ReportDeposit);
    }

    public override void DefaultSettings(Brand brand, JsonObject settings) => settings[LevelSetting] = DefaultLevel;

    public override void AtFirstLogin(Visit visit)
    {
        if (!visit.Player.IsSample)
            return;
        var piggy = visit.Player.Of<Piggy>();
        piggy.CatchUp(visit);
        piggy.Fill(Piggy.Capacity - TwoMatches, visit.Now);
    }

    public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData)
    {
        // The match that brings the piggy's level only unlocks it.
        var hadPiggy = visit.Player.Of<Piggy>().Number > 0;
        var piggy = Current(visit);
        piggy.LastDeposit = 0;
        if (hadPiggy && HasPiggy(visit) && !piggy.IsAsleep && match.Outcome != MatchOutcome.Quit)
            piggy.Deposit(match.BuyIn, visit.Now);
        // Otherwise the report would change the offer. Its answer would be kept for a retry, which may be that of the next match's report.
        OnSale(visit);
    }

    public override void AfterPurchase(Visit visit, Package package)
    {
        var piggy = visit.Player.Of<Piggy>();
        if (package.Id != piggy.PackageId())
            return;
        Shop.Withdraw(visit.Player, package.Id);
        if (!piggy.IsAsleep)
            piggy.Sleep(visit.Now < piggy.Ends ? visit.Now : piggy.Ends);
    }

    public override void AddMessages(Delivery delivery)
    {
        if (HasNoBanner)
            return;
        delivery.Add(new Zone("piggy") { Location = "PG" });
        // After a login the reminder could run before the client has fetched the piggy, and would be lost. Below its level there is none.
        if (delivery.Occasion != Occasion.MatchEnd || !HasPiggy(delivery.Visit))
            return;
        var piggy = delivery.Visit.Player.Of<Piggy>();
        var isDue = piggy.Percent() >= Piggy.ReminderPercent || piggy.Ends - delivery.Visit.Now <= ReminderBeforeEnd;
        if (isDue && piggy is { IsAsleep: false, HasReminded: false })
            delivery.Suggest(new(ReminderDecision, []) { Sells = true }, () => piggy.HasReminded = true);
    }

    public override IEnumerable<MessageSample> MessageSamples() =>
    [
        new("piggy-offer", "The piggy bank opens after the login.", delivery => delivery.Open(MessageEvent.Login, new(OfferDecision, []))),
        new("piggy-banners", "Banners that open the piggy bank and its info page.", delivery =>
        {
            delivery.Add(new Zone("to-piggy") { Location = "LR2", Source = "Messages/banner-piggy.bundle", Action = ZoneAction.Piggy });
            delivery.Add(new Zone("to-piggy-info") { Location = "LR3", Source = "Messages/banner-piggy-info.bundle", Action = ZoneAction.PiggyInfo });
        }),
    ];

    private JsonObject ReportDeposit(Visit visit, Request request) => SuccessWith(OnSale(visit).DescribeDeposit());

    private bool HasPiggy(Visit visit)
    {
        var setting = Get<Settings>().Of(visit.Brand)[LevelSetting];
        return !HasNoBanner && visit.Player.Level >= (int.TryParse(setting?.ToString(), out var level) ? level : DefaultLevel);
    }

    /// <summary>Offers the piggy as the answer describes it. The offer outlasts its falling asleep, because a payment may have begun by then.</summary>
    private Piggy OnSale(Visit visit)
    {
        var piggy = Current(visit);
        if (!piggy.IsAsleep)
            Get<Shop>().Offer(visit, piggy.ToPackage(visit.Player));
        return piggy;
    }

    /// <summary>Brings the piggy up to the present. Below its level it sleeps.</summary>
    private Piggy Current(Visit visit)
    {
        var piggy = visit.Player.Of<Piggy>();
        if (!HasPiggy(visit) && piggy.IsAsleep)
            return piggy;
        if (Filling != null && piggy.IsAsleep)
            piggy.Ends = visit.Now;
        var previous = piggy.PackageId();
        if (piggy.CatchUp(visit))
            Shop.Withdraw(visit.Player, previous);
        ApplySwitches(piggy, visit.Now);
        return piggy;
    }

    private void ApplySwitches(Piggy piggy, DateTimeOffset now)
    {
        if (Filling is { } percent)
            piggy.Fill(Piggy.InitialCoins + (long)((Piggy.Capacity - Piggy.InitialCoins) * Math.Clamp(percent, 0, 100) / 100), now);
        if (FallsAsleep)
            piggy.Sleep(now);
        if (EndsInAMinute)
            piggy.Ends = now + Minute;
        if (BoostInAMinute)
            piggy.Boost(now + Minute, Minute);
        Filling = null;
        FallsAsleep = EndsInAMinute = BoostInAMinute = false;
    }
}
