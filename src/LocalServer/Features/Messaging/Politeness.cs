using System.Text.RegularExpressions;

namespace LocalServer;

/// <summary>
/// The rules for what a player sees without asking for it. Nothing opens by itself before the third finished match, during a match
/// or after a loss. Otherwise one popup may open after a login or on the way back to the lobby. It is an offer at most once a day,
/// and never before the tenth match. After a level-up that opens something offers wait, and so does news, but only once: almost every
/// win of a newcomer is such a level-up. The lobby shows at most two banners that sell.
/// </summary>
internal static partial class Politeness
{
    private const int MatchesBeforeFirstPopup = 3;

    /// <summary>A newcomer may play his first matches in a row. Whatever he meets in the lobby then, it should not be an offer.</summary>
    private const int MatchesBeforeFirstOffer = 10;
    private const int SellingBannersInLobby = 2;

    private static readonly TimeSpan BetweenOffers = TimeSpan.FromDays(1);

    private sealed class State
    {
        public int FinishedMatches;

        /// <summary>The player's level at the previous delivery.</summary>
        public int Level;

        public DateTimeOffset? LastOffer;
        public bool HasNewsWaited;
    }

    /// <summary>Counts the match that has ended with this delivery, so that all features see the new number.</summary>
    public static void Count(Delivery delivery)
    {
        if (delivery.Match is { Outcome: not MatchOutcome.Quit })
            delivery.Visit.Player.Of<State>().FinishedMatches++;
    }

    /// <summary>False for a newcomer, whom nothing may distract.</summary>
    public static bool MayInterrupt(Player player) => player.Of<State>().FinishedMatches >= MatchesBeforeFirstPopup;

    /// <summary>Turns one of the suggestions into a decision, if any may open, and drops the banners that are too many.</summary>
    public static void Apply(Delivery delivery, Backend backend)
    {
        var state = delivery.Visit.Player.Of<State>();
        if (delivery.Suggestions.Count > 0 && QuietMoment(delivery, backend) is { } moment)
            ChooseOne(delivery, state, moment, OpensSomething(delivery.Visit.Player, state, backend));
        state.Level = delivery.Visit.Player.Level;
        var surplus = delivery.Zones.Where(zone => zone.Sells && LobbyLocation().IsMatch(zone.Location)).Skip(SellingBannersInLobby).ToList();
        delivery.Zones.RemoveAll(surplus.Contains);
    }

    /// <summary>Returns the event at which a popup would not disturb the player; null if this delivery leads to none.</summary>
    private static MessageEvent? QuietMoment(Delivery delivery, Backend backend)
    {
        var player = delivery.Visit.Player;
        if (!MayInterrupt(player))
            return null;
        if (delivery.Occasion == Occasion.Login)
            return backend.Get<Tables>().RunningMatchOf(player) == null ? MessageEvent.Login : null;
        return delivery.Match is { Outcome: MatchOutcome.Won } ? MessageEvent.BackInLobby : null;
    }

    private static bool OpensSomething(Player player, State state, Backend backend) =>
        player.Level > state.Level && OpeningLevels(player.Brand, backend).Any(level => level > state.Level && level <= player.Level);

    /// <summary>News goes before an offer.</summary>
    private static void ChooseOne(Delivery delivery, State state, MessageEvent moment, bool afterOpening)
    {
        var now = delivery.Visit.Now;
        var mayOffer = !afterOpening && state.FinishedMatches >= MatchesBeforeFirstOffer && (state.LastOffer is not { } last || now - last >= BetweenOffers);
        var allowed = delivery.Suggestions.Where(suggestion => mayOffer || !suggestion.Decision.IsOffer).OrderBy(suggestion => suggestion.Decision.IsOffer);
        if (allowed.ToList() is not [var (decision, whenChosen), ..])
            return;
        state.HasNewsWaited = afterOpening && !state.HasNewsWaited;
        if (state.HasNewsWaited)
            return;
        // An offer counts even if the player goes straight on to another match and never sees it. News is suggested until he has seen it.
        if (decision.IsOffer)
            state.LastOffer = now;
        delivery.Open(moment, decision);
        whenChosen?.Invoke();
    }

    /// <summary>The levels at which tables open, and those of all settings that name a feature's lowest level.</summary>
    private static IEnumerable<int> OpeningLevels(Brand brand, Backend backend)
    {
        var settings = backend.Get<Settings>().Of(brand).Where(setting => LevelSetting().IsMatch(setting.Key));
        var features = settings.Select(setting => int.TryParse(setting.Value?.ToString(), out var level) ? level : 0);
        return Rooms.All.SelectMany(room => room.Levels).Concat(features);
    }

    [GeneratedRegex("Min.*Level")]
    private static partial Regex LevelSetting();

    /// <summary>The carousel, the right column, header, footer, the jokers' tab and the promotional worlds.</summary>
    [GeneratedRegex(@"^(L|LR|H|F|JKR|R)\d+$")]
    private static partial Regex LobbyLocation();
}
