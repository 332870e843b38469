namespace LocalServer;

public sealed partial class MiniGame
{
    private const int OpenGemStore = 93;

    /// <summary>None brings more than one ticket. The store shows when there is no room for any, but not that only some would fit.</summary>
    private static readonly ZoneOffer[] gemOffers =
    [
        new(new("gems-1", "20 gems", 0.99m, new() { Gems = 20 })),
        new(new("gems-2", "120 gems", 4.99m, new() { Gems = 120, Tickets = 1 }), More: 20),
        new(new("gems-3", "300 gems", 9.99m, new() { Gems = 300, Tickets = 1 }), More: 50),
    ];

    /// <summary>The second page of the store.</summary>
    internal static Zone GemPage { get; } = new("gems") { Template = "POG", Action = ZoneAction.Buy, Offers = gemOffers };

    private static Zone GemPageWithoutTickets { get; } = GemPage with
    {
        Offers = [.. gemOffers.Select(offer => offer with { Package = offer.Package with { Goods = offer.Package.Goods with { Tickets = 0 } } })],
    };

    public override void AddMessages(Delivery delivery)
    {
        var visit = delivery.Visit;
        if (!IsOpenTo(visit))
            return;
        delivery.Add(WonTickets(visit) > 0 && !HasRoomForTicket(visit) ? GemPageWithoutTickets : GemPage);
        if (delivery.Occasion == Occasion.MissingGems)
            delivery.Open(MessageEvent.MissingGems, new(OpenGemStore, []));
        if (PlanFor(visit) is { IsOfLobby: false } && FreeTicket(visit) is { } ticket)
            delivery.Add(ticket);
    }

    private static int WonTickets(Visit visit) => visit.Player.Of<State>().Run?.Won.Tickets ?? 0;

    /// <summary>Prizes that he has yet to collect need theirs.</summary>
    private static bool HasRoomForTicket(Visit visit) => visit.Player.Belongings.Tickets + WonTickets(visit) < Belongings.MostTickets;

    /// <summary>Returns the day's ticket, or null if the player has taken it or has no room for it.</summary>
    private static Zone? FreeTicket(Visit visit)
    {
        var id = $"free-ticket-{DateOnly.FromDateTime(visit.Now.UtcDateTime).DayNumber}";
        return !HasRoomForTicket(visit) || Presents.HasTakenGift(visit, id)
            ? null
            : Presents.Offer(visit, new(id) { Location = "EB1", Source = "Messages/free-ticket.bundle", Action = ZoneAction.ClaimBonus }, new() { Tickets = 1 });
    }
}
