using static LocalServer.Promotions;

namespace LocalServer;

/// <summary>Samples of the promotional popups that normal play doesn't bring.</summary>
public sealed class PromotionShowcase : Feature
{
    /// <summary>The item of the sample of avatar items that the player has.</summary>
    public const int OwnedItem = 4101;

    private const int OtherItem = 4102;
    private const string ItemsSample = "avatar-items";

    private static readonly ZoneOffer[] offers =
    [
        Offers.Coins("picture-1", 4.99m, more: 60, new() { Vouchers = [new(Count: 2, BuyIn: 1_000)] }),
        Offers.Coins("picture-2", 2.99m, more: 20),
        Offers.Coins("picture-3", 9.99m, more: 100, new() { Vouchers = [new(Count: 3, BuyIn: 10_000)] }),
        Offers.Coins("picture-4", 19.99m, more: 150),
    ];

    private static readonly (string Id, string Name)[] layouts =
        [("S1", "simple"), ("S2", "simple-2"), ("S3", "simple-3"), ("L1", "single-line-1"), ("L2", "single-line-2"), ("T1", "two-lines"), ("B1", "offers-1")];

    public override IEnumerable<MessageSample> MessageSamples() => [.. Bundles(), .. Pictures(), .. Adverts()];

    /// <summary>The item must be in the inventory that this login lists.</summary>
    public override void BeforeLogin(Visit visit, LoginDetails login)
    {
        if (Get<Messages>().Sample == ItemsSample)
            visit.Give(new() { Items = [OwnedItem] });
    }

    private static IEnumerable<MessageSample> Bundles() =>
    [
        MessageSample.AtLogin("bonus-version-3", "A gift (BO) in layout 3.",
            delivery => Gift(delivery.Visit, "sample-gift-3", "gift", new() { Coins = 1_000, Vouchers = [new(Count: 2, BuyIn: 500)] })),
        MessageSample.AtLogin("bonus-version-1", "A gift (BO) in layout 1.", delivery => Gift(delivery.Visit, "sample-gift-1", "gift-version-1", new() { Coins = 1_000 })),
        MessageSample.AtLogin("open-cashier", "A popup (OC) that leads to the store.", _ => new("open-cashier") { Template = "OC", Source = Bundle("open-cashier") }),
        MessageSample.AtLogin(ItemsSample, "Two avatar items (APO). The player is given the first, so that it reads as owned.", AvatarItems),
        MessageSample.AtLogin("tables-version-1", "Two tables (OT) in layout 1.", delivery => Offering("sample-tables", "tables-version-1", Tables(delivery.Visit).Take(2))),
        MessageSample.AtLogin("tables-version-2", "Three tables (OT) in layout 2.", delivery => Offering("sample-tables", "tables-jokers", Tables(delivery.Visit))),
        MessageSample.AtLogin("plain-bundle", "A bundle without a template code.", _ => new("sample-tip") { Source = Bundle("tip") }),
    ];

    private static IEnumerable<MessageSample> Pictures() =>
    [
        .. layouts.Select(layout => MessageSample.AtLogin(
            "picture-" + layout.Name, $"A picture with one offer, in the text layout {layout.Id}.", delivery => Selling(delivery, 1) with { Template = layout.Id })),
        .. Enumerable.Range(2, 3).Select(count => MessageSample.AtLogin($"picture-offers-{count}", $"A picture with {count} offers.", delivery => Selling(delivery, count))),
        MessageSample.AtLogin("picture-bonus", "A picture that gives coins away.",
            delivery => Presents.Offer(delivery.Visit, Picture("gift") with { Action = ZoneAction.ClaimPictureBonus }, new() { Coins = 1_500 })),
        MessageSample.AtLogin("picture-item", "A picture that offers an item for coins. This game has no screen that would sell it.",
            _ => Picture("item") with { Action = ZoneAction.BuyItem, Values = [$"{OtherItem}"], Content = [new() { ["cot"] = 12_000 }] }),
        MessageSample.AtLogin("picture-close-l", "A picture with a button to decline.", delivery => Selling(delivery, 1) with { CloseButton = "L" }),
        MessageSample.AtLogin("picture-close-w", "A picture without a close button, which leads to the store.",
            _ => Picture("news") with { CloseButton = "W", Action = ZoneAction.Store }),
        MessageSample.AtLogin("picture-close-n", "A picture without a close button, whose action closes it.", _ => Picture("news") with { CloseButton = "N" }),
    ];

    private static IEnumerable<MessageSample> Adverts() =>
    [
        new("video-after-losses", "A video is offered on the way back from each lost match.", OfferVideoAfterLoss),
        new("interstitial", "An interstitial plays on the way back from each match.",
            delivery => delivery.Open(MessageEvent.BackInLobby, Decision.Popup(new("interstitial") { Template = "IA" }))),
    ];

    private static void OfferVideoAfterLoss(Delivery delivery)
    {
        if (delivery.Match is { Outcome: not MatchOutcome.Won })
            delivery.Open(MessageEvent.BackInLobby, Decision.Popup(new("video-after-losses") { Source = Bundle("video-offer"), Action = ZoneAction.LosingStreakVideo }));
    }

    private static TableOffer[] Tables(Visit visit) =>
        [.. Rooms.Tables.Where(table => table.Game == visit.Brand.Game() && table.World == 1 && table.MinLevel <= 1)
            .DistinctBy(table => (table.Rounds, table.Target)).Take(3)];

    private static Zone Picture(string name) => new("picture-" + name) { Source = $"Messages/pictures/{name}.svg" };

    private static Zone Selling(Delivery delivery, int count) =>
        Picture(count == 1 ? "offer" : "offers") with { Action = ZoneAction.Buy, Offers = offers[..count], Ends = delivery.LoggedIn.AddHours(26) };

    private static Zone AvatarItems(Delivery delivery)
    {
        ZoneOffer[] items = [.. new[] { OwnedItem, OtherItem }.Select(item => new ZoneOffer(new($"item-{item}", "An avatar item", 1.99m, new() { Items = [item] })))];
        return new(ItemsSample) { Template = "APO", Source = Bundle("offer-items"), Action = ZoneAction.Buy, Offers = items };
    }
}
