namespace LocalServer;

// The popups of a quest are messages. They name no quest but the reward id that all quests share, so a client has them before it has fetched one.
public sealed partial class Quests
{
    private const int TablesOnOffer = 4;

    private static readonly Zone carouselPage = new("quest-page")
    {
        Template = "BQU",
        Location = "L1",
        Source = "Messages/quests/page.bundle",
        Action = ZoneAction.OpenChild,
        Order = 5,
        Children = [new("quest") { Template = "QU", Source = "Messages/quests/quest.bundle", Action = ZoneAction.Quest, Values = [$"{QuestPlans.RewardId}"] }],
    };

    public override void AddMessages(Delivery delivery)
    {
        var visit = delivery.Visit;
        if (visit.Player.Level < Turns.FirstQuestLevel)
            return;
        delivery.Add(WithTables(visit));
        // The client hides the page while it has no quest, as before the first one has been fetched.
        if (Get<Turns>().Running(visit) is not { Kind: TurnKind.TimedEvent })
            delivery.Add(carouselPage);
        if (Running(visit) is { Kind: QuestKind.Boost, IsComplete: true, Unpaid.Count: > 0 })
            delivery.Suggest(new(Decision.QuestAward, []));
    }

    /// <summary>The player's room follows his coins, the lowest buy-in that counts doesn't. So the tables may be those of a dearer room.</summary>
    private Zone WithTables(Visit visit)
    {
        var lowest = Running(visit)?.MinBuyIn ?? 0;
        var room = Rooms.All.Skip(Rooms.Of(visit.Player).Number - 1).First(room => room.CheapestBuyIn >= lowest);
        visit.Player.Of<State>().LowestOffered = room.CheapestBuyIn;
        var tables = Rooms.Tables.Where(table => table.Game == visit.Brand.Game() && table.World == room.Number && table.MinLevel <= visit.Player.Level);
        var highestTargets = tables.OrderByDescending(table => table.Target).DistinctBy(table => table.BuyIn);
        return new("quest-tables")
        {
            Template = "QT",
            Source = "Messages/quests/quest-tables.bundle",
            Action = ZoneAction.OpenTable,
            Options = new Dictionary<string, string> { ["diceId"] = $"{QuestPlans.RewardId}" },
            Content = [.. highestTargets.OrderBy(table => table.BuyIn).Take(TablesOnOffer).Select(table => table.DescribeWithWorld())],
        };
    }
}
