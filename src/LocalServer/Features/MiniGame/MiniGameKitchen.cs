namespace LocalServer;

/// <summary>Draws the dishes. Prizes grow with the stage, and with the stake that suits the player.</summary>
internal static class MiniGameKitchen
{
    private const int JackpotInBuyIns = 10;
    private const int FirstStageOfRareDishes = 6;
    private const int OneRareDishIn = 12;

    /// <summary>Avatar items that can only be won. Their art fills its square; that of a wreath or a pair of glasses would be a speck in a cell.</summary>
    private static readonly int[] rareItems = [4101, 4104, 4201];

    public static Reward Jackpot(int buyIn) => new() { Coins = (long)JackpotInBuyIns * buyIn, Packs = [new(Count: 3, Rarity: 3)] };

    /// <summary>The stake of the middle table in the player's room.</summary>
    public static int BuyInFor(Player player) => Rooms.Of(player).BuyIns is var buyIns ? buyIns[buyIns.Length / 2] : 0;

    /// <param name="wanted">A tester's wish for the chosen dome.</param>
    /// <param name="isRevived">The player has just paid for another try, so this time the bomb is not under his dome.</param>
    public static Course Draw(Visit visit, MiniGamePlan plan, MiniGameRun run, bool isRevived, DishKind? wanted)
    {
        var (random, stage, buyIn) = (visit.Random, run.Stage, run.BuyIn);
        var isLast = stage == plan.Stages;
        var isSafe = plan.SafeStages.Contains(stage);
        var isSuper = plan.SuperStages.Contains(stage);
        var count = isSafe ? 3 : isLast || isSuper ? 4 : random.Next(3, 5);
        var dishes = new List<Dish> { Dish.Of(Coins(buyIn, stage)) };
        if (!isSafe)
            dishes.Add(Dish.Bomb);
        // What is beyond the most tickets would be lost when the player collects his prizes.
        var roomForTickets = MiniGame.RoomForTickets(visit);
        var others = Menu(visit, plan, run).Where(dish => dish.Prize.Tickets * (isSuper ? 2 : 1) <= roomForTickets).ToArray();
        random.Shuffle(others);
        dishes.AddRange(others.Take(count - dishes.Count));
        if (isSuper)
            dishes = [.. dishes.Select(dish => dish with { Prize = dish.Prize + dish.Prize })];
        var choices = isRevived ? dishes.FindAll(dish => dish.Kind != DishKind.Bomb) : dishes;
        var place = dishes.IndexOf(choices[random.Next(choices.Count)]);
        if (wanted is { } kind && dishes[place].Kind != kind)
            dishes[place] = kind switch
            {
                DishKind.Prize => Dish.Of(Coins(buyIn, stage)),
                DishKind.Bomb => Dish.Bomb,
                _ => new(kind, new(), Stages: kind == DishKind.Skip ? 2 : 0),
            };
        var chosen = dishes[place];
        dishes.RemoveAt(place);
        return new(isLast && chosen.Kind != DishKind.Bomb ? Dish.Of(Jackpot(buyIn)) : chosen, dishes);
    }

    /// <summary>What may lie beside coins and bomb. The last stage has only prizes, because nothing is left to leap to.</summary>
    private static IEnumerable<Dish> Menu(Visit visit, MiniGamePlan plan, MiniGameRun run)
    {
        var (stage, buyIn) = (run.Stage, run.BuyIn);
        yield return Dish.Of(Coins(buyIn, stage + 3));
        yield return Dish.Of(new() { Vouchers = [new(Count: 1, Rooms.Of(visit.Player).CheapestBuyIn)] });
        yield return Dish.Of(new() { Gems = 1 + stage / 2 });
        yield return Dish.Of(new() { Tickets = 1 });
        yield return Dish.Of(new() { Packs = [new(Count: 1 + stage / 5, Rarity: Math.Min(3, 1 + stage / 3))] });
        if (stage >= FirstStageOfRareDishes && visit.Random.Next(OneRareDishIn) == 0 && Rare(visit, run) is { } rare)
            yield return Dish.Of(rare);
        if (stage == plan.Stages)
            yield break;
        yield return new(DishKind.EveryDish, new());
        if (stage < plan.Stages - 1)
            yield return new(DishKind.Skip, new(), Stages: stage < plan.Stages - 2 ? visit.Random.Next(1, 3) : 1);
    }

    private static Reward Coins(int buyIn, int stage) => new() { Coins = (long)buyIn * (1 + stage) / 10 };

    /// <summary>Something that the player neither has nor has won in this run; null if there is nothing left.</summary>
    private static Reward? Rare(Visit visit, MiniGameRun run)
    {
        Reward[] missing =
        [
            .. rareItems.Except(visit.Player.Belongings.Items).Except(run.Won.Items).Select(item => new Reward { Items = [item] }),
            .. DeckDesign.All.Where(design => Decks.CanBeGiven(visit, design) && !run.Won.Decks.Contains(design.Id)).Select(design => new Reward { Decks = [design.Id] }),
        ];
        return missing.Length == 0 ? null : missing[visit.Random.Next(missing.Length)];
    }
}
