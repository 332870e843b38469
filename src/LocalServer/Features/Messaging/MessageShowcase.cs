/*
 * Builds named samples that change a delivery, so that a chosen message can be seen on demand.
 * Messages collects them through MessageSamples, hands the chosen one to the next login, and
 * applies it to each delivery until the login after that. By then the features have added their
 * messages and Politeness has set its limits, so a sample can replace what is there and isn't held
 * back by those rules. Most samples only add zones built by the private factories; the store
 * samples also change the cashier, and Troubled registers a fault with the backend.
 */
using static LocalServer.Promotions;

namespace LocalServer;

/// <summary>Samples of every template, layout, event and location that the client knows, for those that normal play doesn't bring.</summary>
public sealed class MessageShowcase : Feature
{
    private static readonly TimeSpan Lifetime = TimeSpan.FromHours(30);

    private static readonly ZoneOffer[] olderOffers =
    [
        Offers.Coins("sample-1", 2.99m, more: 20),
        Offers.Coins("sample-2", 4.99m, more: 60, new() { Vouchers = [new(Count: 2, BuyIn: 1_000)] }),
    ];

    /// <summary>
    /// Names must be unique across all features: Messages picks the first match, and its listing
    /// builds a dictionary, which throws on a duplicate key.
    /// </summary>
    public override IEnumerable<MessageSample> MessageSamples() => [.. Popups(), .. Stores(), .. Banners(), .. AtEachEvent()];

    private IEnumerable<MessageSample> Popups() =>
    [
        MessageSample.AtLogin("offer-one", "An offer of one item, in layout 3.", delivery => Offers.Starter(EndOf(delivery))),
        MessageSample.AtLogin("offer-three", "An offer of three items, in layout 3.", delivery => Offers.Specials(delivery.Visit.Now)),
        MessageSample.AtLogin("offer-version-1", "An offer in layout 1, whose template names no version.", delivery => OlderOffer(delivery, "offer-version-1")),
        MessageSample.AtLogin("offer-version-2", "An offer in layout 2.", delivery => OlderOffer(delivery, "offer-version-2")),
        MessageSample.AtLogin("forced-update", "A request to update that can't be closed.",
            _ => new("forced-update") { Source = Bundle("forced-update"), Action = ZoneAction.Update, CloseButton = "N" }),
        MessageSample.AtLogin("slow-bundle", "An offer whose template takes eight seconds.",
            delivery => Troubled(Offers.Starter(EndOf(delivery)), delivery, "slow", target => Fault.Delay(target, seconds: 8))),
        MessageSample.AtLogin("broken-bundle", "An offer whose template arrives damaged.",
            delivery => Troubled(Offers.Starter(EndOf(delivery)), delivery, "broken", target => Fault.Damage(target))),
    ];

    /// <summary>
    /// The samples that only swap the template need a cashier that the features have already put
    /// into the delivery; without one they change nothing.
    /// </summary>
    private IEnumerable<MessageSample> Stores() =>
    [
        new("store-at-login", "A decision opens the store.", delivery => delivery.Open(MessageEvent.Login, Decision.OpenStore())),
        MessageSample.AtLogin("store-as-zone", "A zone of the template CR opens the store.", _ => new("store") { Template = "CR" }),
        new("store-sale", "A sale with its own store template, a countdown, and a banner that leads there.", AddSale),
        new("store-version-1", "The store in layout 1.", delivery => UseStore(delivery, "store-version-1")),
        new("store-oldest", "The store in layout 1, with a template from before there were panels.", delivery => UseStore(delivery, "store-oldest")),
        new("store-gems", "The store has a gem page.", delivery => delivery.Add(MiniGame.GemPage)),
    ];

    private static IEnumerable<MessageSample> Banners() =>
    [
        Placed("banners-small", "Four small banners at LR2 to LR5: a bonus, a video, a picture, and one without a countdown of its own.", delivery =>
        [
            Gift(delivery, "LR2"), Video("LR3"), ToStore("LR4", "Messages/more-coins.svg"), ToStore("LR5", Bundle("banner-plain")) with { Ends = EndOf(delivery) },
        ]),
        Placed("banner-best-offer", "The store's best offer at LR6.", _ => [BestOffer()]),
        Placed("banner-tall", "A banner at LR7 that sells by itself, above a small one.", delivery => [Selling(delivery, "LR7", "banner-tall"), Gift(delivery, "LR3")]),
        Placed("banner-header", "A banner of the first generation at LR1, on the header's store button.", _ => [ToStore("LR1", Bundle("banner-badge"))]),
        Placed("banner-store", "A banner at SB, at the foot of the store.", delivery => [Selling(delivery, "SB", "banner-strip")]),
        Placed("banner-avatar-creator", "A banner at AC, above the avatar creator's featured items.", delivery => [Selling(delivery, "AC", "banner-strip")]),
        Placed("banner-end-screen", "The end screen's buy button at E1, whatever the balance.", _ => [Offers.BuyButton]),
        Placed("banner-tab", "A banner at JKR2, in place of the jokers' tab.", _ => [ToStore("JKR2", Bundle("banner-tab"))]),
        Placed("banner-game-room", "A banner at F6, on the footer's button for the game room.", _ => [ToStore("F6", Bundle("banner-badge"))]),
        Placed("banner-mini-game", "A banner at F4, on the footer's button for the mini-game.", _ => [ToStore("F4", Bundle("banner-badge"))]),
        Placed("video", "A banner that plays a video.", _ => [Video("LR2")]),
    ];

    /// <summary>
    /// An event outside the lasting ones is sent only if a decision names it, so opening the offer
    /// there is enough to bring the event into the answer.
    /// </summary>
    private static IEnumerable<MessageSample> AtEachEvent() => Enum.GetValues<MessageEvent>().Select(moment => new MessageSample(
        $"event-{(int)moment}", $"An offer opens at the event {moment}.", delivery => delivery.Open(moment, Decision.Popup(Offers.Specials(delivery.Visit.Now)))));

    /// <summary>The sample has the lobby to itself, or a larger banner could push it out.</summary>
    private static MessageSample Placed(string name, string about, Func<Delivery, Zone[]> banners) => new(name, about, delivery =>
    {
        // This must come before the sample's own banners are added, as most of those lie at LR
        // too. Banners elsewhere, such as F4 or SB, stay.
        delivery.Zones.RemoveAll(zone => zone.Location.StartsWith("LR", StringComparison.Ordinal));
        delivery.Zones.AddRange(banners(delivery));
    });

    /// <summary>
    /// Counted from the login and not from now, so every delivery names the same end and the
    /// countdown doesn't start again. A login at 12:00 gives 18:00 on the next day.
    /// </summary>
    private static DateTimeOffset EndOf(Delivery delivery) => delivery.LoggedIn + Lifetime;

    private static Zone OlderOffer(Delivery delivery, string name) =>
        new(name) { Template = "PO", Source = Bundle(name), Action = ZoneAction.Buy, Offers = olderOffers, Ends = EndOf(delivery) };

    /// <summary>
    /// The location is part of the id because messages are keyed by id: LR4 and LR5 in one sample
    /// would otherwise overwrite each other.
    /// </summary>
    private static Zone ToStore(string location, string source) => new($"store-{location}") { Location = location, Source = source, Action = ZoneAction.Store };

    private static Zone BestOffer() => ToStore("LR6", Bundle("banner-best-offer")) with { Template = "BBP" };

    /// <summary>
    /// The id is fixed, so a delivery can hold only one such banner.
    /// </summary>
    private static Zone Video(string location) => new("video") { Location = location, Source = Bundle("banner-video"), Action = ZoneAction.Video };

    /// <summary>
    /// The class name is needed here, since this method hides the imported one of the same name.
    /// </summary>
    private static Zone Gift(Delivery delivery, string location) =>
        Promotions.Gift(delivery.Visit, "gift", "banner-bonus", new() { Coins = 2_000 }) with { Template = "BBO", Location = location };

    private static Zone Selling(Delivery delivery, string location, string bundle) => new($"sale-{location}")
    {
        Template = "S1",
        Location = location,
        Source = Bundle(bundle),
        Action = ZoneAction.Buy,
        Offers = [Offers.Coins("sample-3", 4.99m, more: 60)],
        Ends = EndOf(delivery),
    };

    /// <summary>
    /// Swaps only the template and leaves the rest of the cashier alone. The path is stamped here
    /// because this writes straight into the answer's JSON, while a zone's source is stamped when
    /// the zone is described.
    /// </summary>
    private void UseStore(Delivery delivery, string bundle) => delivery.Cashier?["src"] = Backend.Hosted.Stamped(Bundle(bundle));

    private void AddSale(Delivery delivery)
    {
        var end = EndOf(delivery);
        // After 30 hours in one login the sale is over, even at the exact end, and the delivery
        // keeps its usual store and banners.
        if (delivery.Visit.Now >= end)
            return;
        delivery.Cashier = Get<Shop>().Sale(delivery.Visit, end);
        // Has to follow the new cashier, which would otherwise replace the object that holds this
        // template.
        UseStore(delivery, "store-sale");
        // Clears the place for the banner that leads to the sale, which gets the same end as the
        // cashier.
        delivery.Zones.RemoveAll(zone => zone.Location == "LR6");
        delivery.Add(BestOffer() with { Ends = end });
        delivery.Add(Selling(delivery, "SP1", "banner-strip"));
    }

    /// <summary>Each login gets a path of its own, so that the client's cache can't hide the fault.</summary>
    internal Zone Troubled(Zone zone, Delivery delivery, string kind, Func<string, Fault> faultFor)
    {
        var fault = faultFor(Target.Content($"@{kind}-*"));
        // The sample runs again at each delivery, and without this check equal faults would pile
        // up.
        if (!Backend.Faults.All.Contains(fault))
            Backend.Faults.Add(fault);
        // The login's time in seconds keeps the path the same for all deliveries of one login. It
        // goes in front, so a source that ends in ".bundle" is still described as a bundle.
        return zone with { Source = $"@{kind}-{delivery.LoggedIn.ToUnixTimeSeconds()}/{zone.Source}" };
    }
}
