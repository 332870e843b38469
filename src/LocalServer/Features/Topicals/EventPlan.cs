using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The look of a timed event. Its bundles and its tables' felt lie on the content host.</summary>
internal sealed record EventTheme(string Name)
{
    private static readonly EventTheme[] all = [new("lanterns"), new("orchard")];

    public string Bundle => $"Topicals/{Name}.bundle";

    public string PopupBundle => $"Topicals/{Name}-popup.bundle";

    public string Felt => $"RummyBrisko/tableGraphics/Dynamic/event-{Name}.jpg";

    /// <param name="number">Counts a player's events. The themes take turns.</param>
    public static EventTheme Of(int number) => all[number % all.Length];
}

/// <summary>Tables that count for a timed event. Dearer ones multiply the points.</summary>
internal sealed record EventFilter(string Game, int MinBuyIn, int MaxBuyIn, int Factor)
{
    private const int KindsPerGame = 4;

    private static readonly string[] games = ["G", "C", "T"];
    private static readonly (int MaxBuyIn, int Factor)[] stakes = [(1_000, 1), (9_999, 2), (int.MaxValue, 3)];
    private static readonly (MomentKind Kind, int Points)[] earnings =
        [(MomentKind.OpponentPickedUp, 2), (MomentKind.Kavrels, 3), (MomentKind.Knock, 5), (MomentKind.GinOrHunt, 10)];

    /// <summary>In the order in which a client looks for the one that a match fits: the brand's own game comes first.</summary>
    public static IReadOnlyList<EventFilter> For(Brand brand) =>
    [
        .. from game in games.OrderBy(game => game != brand.Game())
           from stake in stakes.Index()
           select new EventFilter(game, stake.Index == 0 ? 0 : stakes[stake.Index - 1].MaxBuyIn + 1, stake.Item.MaxBuyIn, stake.Item.Factor),
    ];

    /// <summary>On the wire Contract and tiles are one game, so whichever filter comes first serves both.</summary>
    public bool Fits(TableOffer table) => table.BuyIn >= MinBuyIn && table.BuyIn <= MaxBuyIn && table.Game == "G" == (Game == "G");

    /// <summary>Returns the client's number for a moment at these tables.</summary>
    public int IdOf(MomentKind kind) => Array.IndexOf(games, Game) * KindsPerGame + 1 + Array.FindIndex(earnings, earning => earning.Kind == kind);

    public int PointsFor(MomentKind kind) => Factor * Array.Find(earnings, earning => earning.Kind == kind).Points;

    public JsonObject Describe() => new()
    {
        ["min"] = MinBuyIn,
        ["max"] = MaxBuyIn,
        ["gMe"] = Game == "G" ? "G" : "5",
        ["gVt"] = Letters(Game == "G" ? "KOGFSJY" : "ZKMNDA"),
        ["gSVt"] = Letters("RWSPGTQ"),
        ["iSl"] = 0,
        ["ftr"] = Factor,
        ["gEs"] = new JsonArray([.. earnings.Select(earning => new JsonObject
        {
            ["eId"] = IdOf(earning.Kind),
            ["val1"] = PointsFor(earning.Kind),
            ["itms"] = PointsFor(earning.Kind),
        })]),
    };

    private static JsonArray Letters(string letters) => [.. letters.Select(letter => JsonValue.Create($"{letter}"))];
}
