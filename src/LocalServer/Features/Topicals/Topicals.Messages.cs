namespace LocalServer;

// The tables in the event's popup are a message, which names no event. So a client has it before it has fetched one.
public sealed partial class Topicals
{
    private const int TablesOnOffer = 4;

    /// <summary>A table is offered to those who can pay it a few times.</summary>
    private const int BuyInsToPlay = 4;

    public override void AddMessages(Delivery delivery)
    {
        if (delivery.Visit.Player.Level >= Turns.FirstEventLevel)
        {
            var tables = TablesFor(delivery.Visit).Select(table => table.DescribeWithWorld());
            delivery.Add(new("event-tables") { Template = "TT", Action = ZoneAction.OpenTable, Content = [.. tables] });
        }
    }

    public override IEnumerable<MessageSample> MessageSamples() =>
    [
        new("timed-event", "A decision opens the popup of the timed event.", delivery => delivery.Open(MessageEvent.Login, new(Decision.TimedEvent, []))),
        new("timed-event-second", "The other decision that opens it.", delivery => delivery.Open(MessageEvent.Login, new(Decision.TimedEventSecond, []))),
    ];

    /// <summary>Tables of the player's room and the one before it, from cheap to dear, so that their multipliers differ. The cheapest of all is always offered.</summary>
    private static IEnumerable<TableOffer> TablesFor(Visit visit)
    {
        var player = visit.Player;
        var room = Rooms.Of(player).Number;
        var tables = Rooms.Tables
            .Where(table => table.Game == visit.Brand.Game() && table.World >= room - 1 && table.World <= room && table.MinLevel <= player.Level)
            .Where(table => !table.IsForPoints)
            .Where(table => table.BuyIn == Rooms.All[0].CheapestBuyIn || (long)table.BuyIn * BuyInsToPlay <= player.Coins)
            .OrderBy(table => table.Rounds == 1)
            .DistinctBy(table => table.BuyIn)
            .OrderBy(table => table.BuyIn)
            .ToList();
        var shown = Math.Min(TablesOnOffer, tables.Count);
        return Enumerable.Range(0, shown).Select(place => tables[place * (tables.Count - 1) / Math.Max(1, shown - 1)]);
    }
}
