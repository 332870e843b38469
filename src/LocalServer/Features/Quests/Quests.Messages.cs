namespace LocalServer;

// The popups of a quest are messages. They name no quest but the reward id that all quests share, so a client has them before it has fetched one.
public sealed partial class Quests
{
    private const int TablesOnOffer = 4;

    public override void AddMessages(Delivery delivery)
    {
        var visit = delivery.Visit;
        if (visit.Player.Level < Turns.FirstQuestLevel)
            return;
        delivery.Add(WithTables(visit));
        delivery.Add(new("quest-banner")
        {
            Template = "BQU",
            Location = "LR3",
            Source = "Messages/quests/banner.bundle",
            Action = ZoneAction.OpenChild,
            Children = [new("quest") { Template = "QU", Source = "Messages/quests/quest.bundle", Action = ZoneAction.Quest, Values = [$"{QuestPlans.RewardId}"] }],
        });
        if (Running(visit) is { Kind: QuestKind.Boost, IsComplete: true, Unpaid.Count: > 0 })
            delivery.Suggest(new(Decision.QuestAward, []));
    }

    private static Zone WithTables(Visit visit)
    {
        var room = Rooms.Of(visit.Player);
        var tables = Rooms.Tables.Where(table => table.Game == visit.Brand.Game() && table.World == room.Number && table.MinLevel <= visit.Player.Level);
        return new("quest-tables")
        {
            Template = "QT",
            Source = "Messages/quests/quest-tables.bundle",
            Action = ZoneAction.OpenTable,
            Options = new Dictionary<string, string> { ["diceId"] = $"{QuestPlans.RewardId}" },
            Content = [.. tables.OrderByDescending(table => table.Target).DistinctBy(table => table.BuyIn).OrderBy(table => table.BuyIn).Take(TablesOnOffer).Select(table => table.DescribeWithWorld())],
        };
    }
}
