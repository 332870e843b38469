/*
 * Adds a zone at R1 to the messages of players from level 5 on, holding three tables picked from
 * the room that suits their level and coins. AddMessages does this for each delivery it is given,
 * and World builds the zone. The samples come after the features, so they can put a second world
 * beside that zone or change it in place.
 */
using static LocalServer.Promotions;

namespace LocalServer;

/// <summary>A world of the lobby that advertises three tables of the player's room, beside the world that he is led to.</summary>
public sealed class PromoWorlds : Feature
{
    private const int LowestLevel = 5;
    private const int TablesOnOffer = 3;

    [Switch("From the next login, the lobby opens on the promotional world.")]
    public bool OpensLobby { get; set; }

    public override void AddMessages(Delivery delivery)
    {
        if (delivery.Visit.Player.Level >= LowestLevel)
        {
            var tables = TablesFor(delivery.Visit).Select(table => table.DescribeWithWorld());
            delivery.Add(World("R1", "POT", "promo-tables") with { Action = ZoneAction.OpenTable, Content = [.. tables] });
        }
    }

    public override IEnumerable<MessageSample> MessageSamples() =>
    [
        new("promo-banners", "A second promotional world, at R2, which is made of banners.", delivery =>
        {
            delivery.Add(World("R2", "PBN", "promo-banners"));
            delivery.Add(new("promo-store") { Location = "R21", Source = "Messages/promo-store.svg", Action = ZoneAction.Store });
            delivery.Add(new("promo-contests") { Location = "R22", Source = "Messages/promo-contests.svg", Action = ZoneAction.Contests });
            delivery.Add(new("promo-missions") { Location = "R23", Source = "Messages/promo-missions.svg", Action = ZoneAction.DailyMissions });
        }),
        new("promo-older-tables", "The promotional world's tables in layout 1.", delivery =>
        {
            // Below level 5 there is no zone at R1: FindIndex then gives -1 and nothing changes.
            // Otherwise a copy with another bundle takes the zone's place and keeps its tables.
            if (delivery.Zones.FindIndex(zone => zone.Location == "R1") is >= 0 and var index)
                delivery.Zones[index] = delivery.Zones[index] with { Source = Bundle("promo-older-tables") };
        }),
    ];

    /// <summary>The cheapest stakes that are open to the player, each from another page of the room.</summary>
    private static IEnumerable<TableOffer> TablesFor(Visit visit)
    {
        var room = Rooms.Of(visit.Player);
        // Rooms.Tables mixes all brands, whose rooms share their numbers, so the game must be
        // compared too.
        var open = Rooms.Tables.Where(table => table.World == room.Number && table.Game == visit.Brand.Game() && table.MinLevel <= visit.Player.Level);
        // A stake has one table per page, in page order. In room 2 of Gin, stakes 1,000, 1,500 and
        // 2,500 give tables 211, 222 and 233. The remainder keeps the index at 0 in rooms with a
        // single page, where ElementAt would otherwise throw.
        return open.GroupBy(table => table.BuyIn).OrderBy(stake => stake.Key).Take(TablesOnOffer).Select((stake, place) => stake.ElementAt(place % stake.Count()));
    }

    private Zone World(string location, string template, string bundle) => new("world-" + location)
    {
        Template = template,
        Location = location,
        Source = Bundle(bundle),
        Options = new Dictionary<string, string> { ["initialRoom"] = OpensLobby ? "1" : "0" },
    };
}
