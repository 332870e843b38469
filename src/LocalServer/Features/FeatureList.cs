namespace LocalServer;

internal static class FeatureList
{
    /// <summary>
    /// Hooks are called in this order. <see cref="Profiles"/> and <see cref="Messages"/> come last, so that a login's balance and its
    /// messages follow from whatever the others did.
    /// </summary>
    public static Feature[] Create() =>
    [
        new Accounts(),
        new Adverts(),
        new Albums(),
        new Avatars(),
        new Bonuses(),
        new ChestEvents(),
        new Contests(),
        new Decks(),
        new Draws(),
        new Events(),
        new Flags(),
        new Funnel(),
        new GameCenter(),
        new Gifts(),
        new Goods(),
        new Invitations(),
        new Lobby(),
        new Lessons(),
        new Matchmaking(),
        new MatchPromises(),
        new MessageShowcase(),
        new MessageTracking(),
        new Missions(),
        new Multiplier(),
        // Of two suggested offers the first is chosen, and the piggy's reminder is the rarer one.
        new PiggyBank(),
        new Offers(),
        new PlayShop(),
        new Presents(),
        new Promotions(),
        new PromotionShowcase(),
        new PromoWorlds(),
        new Push(),
        new Purchases(),
        new Quests(),
        new Raffle(),
        new Reminders(),
        new Rewards(),
        new Settings(),
        new SharePages(),
        new Shop(),
        new SignIns(),
        new Slots(),
        new SocialGraph(),
        new Statistics(),
        new SupportPages(),
        new TableEvents(),
        new TableOffers(),
        new Tables(),
        new Testers(),
        new TimedBonuses(),
        new Turns(),
        new Unbuilt(),
        new VideoBonuses(),
        new WordList(),
        new Profiles(),
        new Messages(),
    ];
}
