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
        delivery.Add(PromisedTickets(visit) > 0 && RoomForTickets(visit) == 0 ? GemPageWithoutTickets : GemPage);
        if (delivery.Occasion == Occasion.MissingGems)
            delivery.Open(MessageEvent.MissingGems, new(OpenGemStore, []));
        if (PlanFor(visit) is { IsOfLobby: false } && FreeTicket(visit) is { } ticket)
            delivery.Add(ticket);
    }

    /// <summary>Returns how many more tickets the player can be given. Prizes that he has yet to collect need their room.</summary>
    internal static int RoomForTickets(Visit visit) => Math.Max(0, Belongings.MostTickets - visit.Player.Belongings.Tickets - PromisedTickets(visit));

    private static int PromisedTickets(Visit visit)
    {
        var state = visit.Player.Of<State>();
        return (state.Run?.Won.Tickets ?? 0) + state.Owed.Tickets + Presents.Kept(visit).Tickets;
    }

    /// <summary>Returns the day's ticket, or null if the player has taken it or has no room for it.</summary>
    private static Zone? FreeTicket(Visit visit)
    {
        var id = $"free-ticket-{DateOnly.FromDateTime(visit.Now.UtcDateTime).DayNumber}";
        return RoomForTickets(visit) == 0 || Presents.HasTakenGift(visit, id)
            ? null
            : Presents.Offer(visit, new(id) { Location = "EB1", Source = "Messages/free-ticket.bundle", Action = ZoneAction.ClaimBonus }, new() { Tickets = 1 });
    }
}
