namespace LocalServer;

/// <summary>
/// A round whose cards are known beforehand. The files in <c>Deals</c> have one "key: value" on a line, and comments behind "#".
/// Blanks between cards don't count. Against another client, "player" is whoever asked for the table first.
/// </summary>
public sealed record PreparedDeal
{
    private const string Extension = ".deal";

    /// <summary>"seat": the player's seat, W or N. It counts only in the first round of a match; empty leaves the choice to the server.</summary>
    public string Seat { get; init; } = "";

    /// <summary>"starts": player or opponent. The other one deals.</summary>
    public bool PlayerStarts { get; init; } = true;

    /// <summary>"player"</summary>
    public string Hand { get; init; } = "";

    /// <summary>"opponent"</summary>
    public string OpponentHand { get; init; } = "";

    /// <summary>"open"</summary>
    public string OpenCard { get; init; } = "";

    /// <summary>"deck": its top cards, in the order in which they are drawn. The other cards lie shuffled below them.</summary>
    public string Deck { get; init; } = "";

    /// <summary>"deck size": cuts the deck short. A client learns of that only with the first move. 0 leaves it whole.</summary>
    public int DeckSize { get; init; }

    /// <summary>
    /// "moves": the opponent's first moves, between commas: draw, pickup, discard CARD, draw-discard, or wait, which lets the turn's
    /// time run out. Gin also has pass, knock and pickup-discard; Contract has meld CARDS, add CARD MELD left, add CARD MELD right, switch CARD MELD
    /// and undo, where MELD is a meld's place on the table, counted from 1.
    /// "..." repeats the move before it. After the last one the opponent plays by itself.
    /// </summary>
    public IReadOnlyList<string> Moves { get; init; } = [];

    /// <summary>
    /// "taught": the moves that a lesson asks of the player, between commas and with their cards, such as "draw or pickup" and "meld 2H3H4H".
    /// If he makes another one, the opponent drops his own moves and plays by himself.
    /// </summary>
    public IReadOnlyList<string> Taught { get; init; } = [];

    /// <summary>The names of the deals that come with the server.</summary>
    public static IEnumerable<string> Names =>
        typeof(PreparedDeal).Assembly.GetManifestResourceNames().Where(name => name.EndsWith(Extension)).Select(name => name[..^Extension.Length]).Order();

    public static PreparedDeal Named(string name)
    {
        using var file = new StreamReader(typeof(PreparedDeal).Assembly.GetManifestResourceStream(name + Extension)
            ?? throw new ArgumentException($"There is no prepared deal '{name}'. Take one of: {string.Join(", ", Names)}."));
        return Parse(file.ReadToEnd());
    }

    public static PreparedDeal Parse(string text)
    {
        var deal = new PreparedDeal();
        foreach (var line in text.Split('\n').Select(line => line.Split('#')[0].Trim()).Where(line => line != ""))
        {
            deal = line.Split(':', StringSplitOptions.TrimEntries) switch
            {
                ["seat", ("W" or "N") and var seat] => deal with { Seat = seat },
                ["starts", ("player" or "opponent") and var who] => deal with { PlayerStarts = who == "player" },
                ["player", var cards] => deal with { Hand = cards },
                ["opponent", var cards] => deal with { OpponentHand = cards },
                ["open", var card] => deal with { OpenCard = card },
                ["deck", var cards] => deal with { Deck = cards },
                ["deck size", var size] => deal with { DeckSize = int.Parse(size) },
                ["moves", var moves] => deal with { Moves = moves.Split(',', StringSplitOptions.TrimEntries) },
                ["taught", var moves] => deal with { Taught = moves.Split(',', StringSplitOptions.TrimEntries) },
                _ => throw new FormatException($"A prepared deal can't have the line '{line}'. {nameof(PreparedDeal)} lists the keys and their values."),
            };
        }
        return deal;
    }
}
