using static LocalServer.ChallengeKind;

namespace LocalServer;

/// <summary>Lays out new missions. Bets, coin goals and prizes are measured in the cheapest buy-in of the player's room.</summary>
internal static class MissionPlans
{
    public const int MostStages = 5;

    private const int DayTurnsAtUtcHour = 8;
    private const int AdditionalPercent = 20;

    private static readonly TimeSpan AdHocLifetime = TimeSpan.FromDays(3);

    /// <summary>Every day begins with three matches. These follow, the last as the super challenge: together about fifteen matches.</summary>
    private static readonly (ChallengeKind Kind, int Goal)[][] week =
    [
        [(Win, 1), (EarnCoins, 3), (WinRounds, 2), (WinInARow, 2)],
        [(BuyIns, 2), (Win, 1), (WinRoundsWithGin, 1), (WinWithMultiplier, 2)],
        [(WinRounds, 2), (Kavrels, 2), (Win, 1), (WinWithMultiplierInARow, 2)],
        [(EarnCoins, 3), (WinWithMultiplier, 1), (BuyIns, 2), (Win, 3)],
        [(Kavrels, 3), (WinRounds, 2), (Win, 1), (EarnCoins, 10)],
        [(Win, 1), (BuyIns, 3), (EarnCoins, 3), (WinInARow, 2)],
        [(BuyIns, 2), (WinRounds, 2), (WinWithMultiplier, 1), (Kavrels, 8)],
    ];

    private static readonly (ChallengeKind Kind, int Goal)[] stages = [(Play, 2), (Win, 2), (WinRounds, 4), (EarnCoins, 8), (Win, 4)];

    public static PlayerMission Daily(Visit visit)
    {
        var day = visit.Now.AddHours(-DayTurnsAtUtcHour);
        var tasks = week[(int)day.DayOfWeek].Prepend((Play, 3));
        var bet = Rooms.Of(visit.Player).CheapestBuyIn;
        var challenges = tasks.Select((task, index) => ToPlay(task, bet, buyInsAsPrize: index + 1)).ToList();
        challenges[2].Prize = challenges[2].Prize with { Packs = [new(Count: 1, Rarity: 2)] };
        challenges[^1].Prize = challenges[^1].Prize with { Packs = [new(Count: 1, Rarity: 4)] };
        challenges[^1].IsSuper = true;
        return new() { Kind = MissionKind.Daily, Ends = day.NextMidnight().AddHours(DayTurnsAtUtcHour), Challenges = challenges };
    }

    /// <summary>The client doesn't say from which stake on such a mission counts, so it counts at every table.</summary>
    /// <param name="withAdditionalCoins">The last stage and the mission promise a share of the winnings on top.</param>
    public static PlayerMission AdHoc(Visit visit, MissionKind kind, int length, bool withAdditionalCoins)
    {
        var bet = Rooms.Of(visit.Player).CheapestBuyIn;
        var percent = withAdditionalCoins ? AdditionalPercent : 0;
        var challenges = Enumerable.Range(0, length).Select(Stage).ToList();
        challenges[^1].Prize = challenges[^1].Prize with { MoreCoinsPercent = percent };
        var prize = new Reward { Coins = 5L * bet, Packs = [new(Count: 1, Rarity: 3)], MoreCoinsPercent = percent };
        return new() { Kind = kind, Ends = visit.Now + AdHocLifetime, Challenges = challenges, Prize = prize };

        PlayerChallenge Stage(int index) => kind switch
        {
            // "Make 3 purchases" counts those of the stages before.
            MissionKind.PurchaseOnly => ToBuy(Purchase + index, index, made: index),
            MissionKind.PurchaseAndPlay when index % 2 == 0 => ToBuy(Purchase, index, made: 0),
            _ => ToPlay(stages[index], bet, buyInsAsPrize: index + 1, countsFrom: Rooms.All[0].CheapestBuyIn),
        };

        PlayerChallenge ToBuy(ChallengeKind purchase, int index, int made) =>
            new() { Kind = purchase, Goal = made + 1, Progress = made, Prize = new() { Coins = (index + 1L) * bet } };
    }

    private static PlayerChallenge ToPlay((ChallengeKind Kind, int Goal) task, int bet, int buyInsAsPrize, int? countsFrom = null) => new()
    {
        Kind = task.Kind,
        Goal = task.Kind is EarnCoins or BuyIns ? task.Goal * bet : task.Goal,
        Bet = countsFrom ?? bet,
        Prize = new() { Coins = (long)buyInsAsPrize * bet },
    };
}
