using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The pages of the lobby's carousel, and the tables behind the variant room, the jokers' tab and the challenge button.</summary>
public sealed class Promotions : Feature
{
    private const string Carousel = "L1";
    private const string WelcomeGift = "welcome-gift";
    private const string DeckGift = "deck-gift";
    private const int DeckGiftLevel = 7;

    /// <summary>No player gets this far.</summary>
    private const int Never = 10_000;

    private sealed class State
    {
        /// <summary>The gift of a deck has been earned, and the player has not seen it yet.</summary>
        public bool IsDeckNew;
    }

    public override void DefaultSettings(Brand brand, JsonObject settings)
    {
        settings["MinLevelJokerRoom"] = 5;
        settings["MinLevelWildJokerRoom"] = brand == Brand.Kavrels ? Never : 20;
        settings["MinLevelVariantRoom"] = 7;
        settings["SpecialRoomTitle"] = "Game Room";
        settings["PromoPopupLoadTimeout"] = 20;
        settings["VideoHostToken"] = "local";
    }

    public override void AddMessages(Delivery delivery)
    {
        delivery.Add(Page("tip", order: 3, new("tip") { Source = Bundle("tip") }));
        if (!Presents.HasTakenGift(delivery.Visit, WelcomeGift))
            delivery.Add(Page("gift", order: 2, Gift(delivery.Visit, WelcomeGift, "gift", new() { Coins = 2_000 })));
        OfferDeck(delivery);
        TableZones(delivery.Visit).ToList().ForEach(delivery.Add);
    }

    public override void WhenSeen(Visit visit, string zone)
    {
        if (zone == DeckGift)
            visit.Player.Of<State>().IsDeckNew = false;
    }

    /// <summary>A popup that offers these tables.</summary>
    internal static Zone Offering(string id, string bundle, IEnumerable<TableOffer> tables) => new(id)
    {
        Template = "OT",
        Source = Bundle(bundle),
        Action = ZoneAction.OpenTable,
        Content = [.. tables.Select(table => table.DescribeWithWorld())],
    };

    /// <summary>A popup that gives these goods away, once.</summary>
    internal static Zone Gift(Visit visit, string id, string bundle, Reward goods) =>
        Presents.Offer(visit, new(id) { Template = "BO", Source = Bundle(bundle), Action = ZoneAction.ClaimBonus }, goods);

    internal static string Bundle(string name) => $"Messages/{name}.bundle";

    /// <summary>The gift of a deck waits in the carousel until it is taken. Whoever has reached its level by a match also sees it open by itself, once.</summary>
    private static void OfferDeck(Delivery delivery)
    {
        var visit = delivery.Visit;
        if (visit.Player.Level < DeckGiftLevel || !Decks.CanBeGiven(visit, DeckDesign.Orchard))
            return;
        var gift = Gift(visit, DeckGift, "gift", new() { Coins = 1_000, Decks = [DeckDesign.Orchard.Id] });
        delivery.Add(Page("deck", order: 4, gift));
        var state = visit.Player.Of<State>();
        state.IsDeckNew |= delivery.Match is { BringsLevel: true } && visit.Player.Level == DeckGiftLevel;
        if (state.IsDeckNew)
            delivery.Suggest(Decision.Popup(gift));
    }

    /// <summary>A page of the carousel that leads to this popup.</summary>
    internal static Zone Page(string name, int order, Zone popup) => Leading(Carousel, popup) with { Source = Bundle("page-" + name), Order = order };

    private static Zone Leading(string location, Zone popup) => new(popup.Id + "-banner") { Location = location, Action = ZoneAction.OpenChild, Children = [popup] };

    private IEnumerable<Zone> TableZones(Visit visit)
    {
        var room = Rooms.Of(visit.Player);
        var variants = SpecialTables.VariantsOf(visit.Brand);
        var todays = variants[DateOnly.FromDateTime(visit.Now.UtcDateTime).DayNumber % variants.Length];
        yield return Page("table", order: 1, Offering("table-of-the-day", "table-of-the-day", TablesOf(todays)[..1]));

        if (HasReached("MinLevelJokerRoom"))
        {
            var jokers = HasReached("MinLevelWildJokerRoom") && visit.Brand != Brand.Kavrels ? SpecialTables.WildJokers : SpecialTables.JokersOf(visit.Brand);
            yield return Leading("JKR1", Offering("jokers", "tables-jokers", TablesOf(jokers)));
        }
        if (HasReached("MinChallengeLevel"))
            yield return Leading("F2", Offering("challenge", "table-challenge", TablesOf(SpecialTables.Challenge)[^1..]));
        if (!HasReached("MinLevelVariantRoom"))
            yield break;

        yield return new("variant-room") { Location = "F6", Source = Bundle("blank"), Action = ZoneAction.VariantRoom };
        foreach (var (index, kind) in variants.Index())
        {
            var row = Leading("M1", Offering("variant-" + kind.Name, "room-" + kind.Name, TablesOf(kind)));
            yield return row with { Source = Bundle("row-" + kind.Name), Action = ZoneAction.VariantRoomTables, Order = variants.Length - index };
        }

        TableOffer[] TablesOf(TableKind kind) => SpecialTables.Of(visit.Brand, kind, room);

        bool HasReached(string setting) => int.TryParse(Get<Settings>().Text(visit.Brand, setting), out var level) && visit.Player.Level >= level;
    }
}
