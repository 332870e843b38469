namespace LocalServer;

// A client shows ad-hoc missions only through messages, whose templates are made for one kind of mission each.
public sealed partial class Missions
{
    private static readonly MissionKind[] preferredAtTable = [MissionKind.PurchaseAndPlay, MissionKind.PlayOnly, MissionKind.PurchaseOnly];

    private static readonly Zone challengeOfTheDay =
        new("challenge-of-the-day") { Template = "CH", Source = "Messages/challenge-of-the-day.bundle", Action = ZoneAction.DailyMissions };

    public override void AddMessages(Delivery delivery)
    {
        var visit = delivery.Visit;
        var running = Running(visit);
        // After a match the client still has to ask for a new mission, and its banner would be there first.
        var known = running.FindAll(mission => !mission.IsDaily && (delivery.Occasion != Occasion.MatchEnd || mission.Began < visit.Now));
        foreach (var mission in known)
        {
            delivery.Add(Banner(mission, "page", "L1"));
            delivery.Add(Banner(mission, "prize", PrizeLocation(mission.Kind)) with { Action = ZoneAction.Close, Children = [] });
        }
        // The table and the end screen have room for one. The client drops both after use, so every delivery names them.
        if (known.MinBy(mission => Array.IndexOf(preferredAtTable, mission.Kind)) is { } first)
        {
            delivery.Add(Banner(first, "table", "T1") with { Action = ZoneAction.Close, Children = [] });
            var end = Banner(first, "end", "E2");
            delivery.Add(PlayAgain(delivery, first) is { } popup ? end with { Children = [popup] } : end);
        }
        foreach (var mission in running.Where(mission => !mission.IsDaily && !mission.IsAnnounced && mission.Active != null))
            delivery.Suggest(Decision.Popup(Popup(mission)));
        // Between two logins a mission begins with its announcement, or the player would first hear of it by a prize.
        if (delivery.Occasion == Occasion.MatchEnd && IsDue(visit, MissionKind.PlayOnly))
            delivery.Suggest(Decision.Popup(Popup(new() { Kind = MissionKind.PlayOnly })), () => Begin(visit, MissionKind.PlayOnly));
        var today = running[0];
        if (delivery.Occasion == Occasion.Login && today is { IsAnnounced: false, Active: not null } && IsOpen(today, visit, visit.Player.Level))
            delivery.Suggest(Decision.Popup(challengeOfTheDay));
    }

    public override void WhenSeen(Visit visit, string zone)
    {
        if (visit.Player.Of<State>().Missions.Find(mission => (mission.IsDaily ? challengeOfTheDay : Popup(mission)).Id == zone) is { } seen)
            seen.IsAnnounced = true;
    }

    public override IEnumerable<MessageSample> MessageSamples() =>
    [
        new("challenge-of-the-day", "The daily mission's active challenge.", delivery => delivery.Open(MessageEvent.Login, Decision.Popup(challengeOfTheDay))),
        SampleOf(MissionKind.PlayOnly),
        SampleOf(MissionKind.PurchaseOnly),
        SampleOf(MissionKind.PurchaseAndPlay),
    ];

    private static MessageSample SampleOf(MissionKind kind) => new($"mission-{NameOf(kind)}", $"The popup of the player's {kind} mission, if he has one.", delivery =>
    {
        if (Find(delivery.Visit, kind) is { } mission)
            delivery.Open(MessageEvent.Login, Decision.Popup(Popup(mission)));
    });

    /// <summary>A stamp card's button names the store, also when the card is full.</summary>
    private static Zone Popup(PlayerMission mission) =>
        Part(mission, "popup") with { Action = mission is { Kind: MissionKind.PurchaseOnly } or { Active.IsPurchase: true } ? ZoneAction.Store : ZoneAction.Close };

    /// <summary>In the lobby "Play" uncovers the tables. The end screen has none, so there it leads to a new game at the table that has just counted.</summary>
    private Zone? PlayAgain(Delivery delivery, PlayerMission mission) =>
        delivery is { Occasion: Occasion.MatchEnd, Match: { } match } && mission.Active?.CountsAt(match.BuyIn, match.TopMultiplier) == true
        && Get<Tables>().Look(delivery.Visit.Player.Id) is { } played
            ? Popup(mission) with { Id = $"mission-{NameOf(mission.Kind)}-again", Action = ZoneAction.OpenTable, Content = [played.Table.DescribeWithWorld()] }
            : null;

    private static Zone Banner(PlayerMission mission, string part, string location) =>
        Part(mission, part) with { Location = location, Action = ZoneAction.OpenChild, Children = [Popup(mission)] };

    private static Zone Part(PlayerMission mission, string part) =>
        new($"mission-{NameOf(mission.Kind)}-{part}") { Source = $"Messages/missions/{NameOf(mission.Kind)}-{part}.bundle" };

    private static string NameOf(MissionKind kind) => kind switch
    {
        MissionKind.PlayOnly => "play",
        MissionKind.PurchaseOnly => "purchase",
        _ => "mixed",
    };

    /// <summary>The place at the head of the popup that hands a prize out.</summary>
    private static string PrizeLocation(MissionKind kind) => kind switch
    {
        MissionKind.PlayOnly => "W1",
        MissionKind.PurchaseAndPlay => "W2",
        _ => "W3",
    };
}
